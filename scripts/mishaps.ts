import { Damaged } from '../host/core/database'
import { freePort } from './ports'
import { hostOptions } from './settings'

type Mishap = Error & Partial<{ code: string; errcode: number; syscall: string; port: number; address: string }>

/** What the person at the terminal can do about it; nothing for a fault of our own. */
async function explain(error: Mishap) {
  const { code = '', errcode = 0, syscall, port, address, message } = error
  const isForbidden = ['EACCES', 'EPERM', 'EROFS'].includes(code)
  if (syscall === 'listen' && (code === 'EADDRINUSE' || isForbidden))
    return `Port ${port} can't be had, perhaps because this or another Tabiro runs there. PORT=${await freePort(port! + 1, address)} npm start uses a free one.`
  if (error instanceof Damaged)
    return `${message}. Put a copy of it back, and take away the files beside it that end in -wal and -shm.`
  // SQLite's codes for a full disk, and for what can't be written or opened.
  if (errcode === 13 || /ENOSPC|No space left on device/.test(message))
    return 'The disk is full. Make some room on it, and start again.'
  if (isForbidden || [8, 14].includes(errcode & 255))
    return `The data in ${hostOptions.folder} can't be written to. Allow it, or name another folder: DATA=folder npm start`
}

/** Ends a command that can't go on. */
export async function giveUp(error: Error): Promise<never> {
  const text = await explain(error)
  if (!text) throw error
  console.error(text)
  process.exit(1)
}
