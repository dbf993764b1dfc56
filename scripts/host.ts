import { Damaged } from '../host/core/database'
import { partsOf } from '../host/mind/parts'
import { startHost, type HostOptions } from '../host/server'
import { hostOptions } from './settings'

/** What the person at the terminal can do about it; nothing for a fault of the host's own. */
function explain(error: Error & { code?: string; errcode?: number }, port?: number) {
  if (error.code === 'EADDRINUSE')
    return `Port ${port} is taken, perhaps by another Tabiro. PORT=${port! + 1} npm start uses the next one.`
  if (error instanceof Damaged)
    return `${error.message}. Put a copy of it back, and take away the files beside it that end in -wal and -shm.`
  // SQLite's codes for what can't be written or opened.
  if (['EACCES', 'EPERM', 'EROFS'].includes(error.code!) || [8, 14].includes(error.errcode! & 255))
    return `The data in ${hostOptions.folder} can't be written to. Allow it, or name another folder: DATA=folder npm start`
}

/** Starts the host, which puts everything away when it is told to stop. */
export async function runHost(options: HostOptions = {}) {
  const host = await startHost({ ...hostOptions, ...options }).catch((error: Error) => {
    const text = explain(error, options.port)
    if (!text) throw error
    console.error(text)
    process.exit(1)
  })
  // The first note shouldn't wait for what has to be read.
  setTimeout(() => partsOf('diary', ''), 500).unref()
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const)
    process.on(signal, () => void host.close().finally(() => process.exit()))
  return host
}
