import { partsOf } from '../host/mind/parts'
import { startHost, type HostOptions } from '../host/server'
import { giveUp } from './mishaps'
import { hostOptions } from './settings'

/** Starts the host, which puts everything away when it is told to stop. */
export async function runHost(options: HostOptions = {}) {
  const host = await startHost({ ...hostOptions, ...options }).catch(giveUp)
  // The first note shouldn't wait for what has to be read.
  setTimeout(() => partsOf('diary', ''), 500).unref()
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const)
    process.on(signal, () => void host.close().finally(() => process.exit()))
  return host
}
