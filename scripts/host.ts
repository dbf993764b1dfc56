import { learnMore } from '../host/mind/learn'
import { partsOf } from '../host/mind/parts'
import { startHost, type HostOptions } from '../host/server'
import { giveUp } from './mishaps'
import { hostOptions } from './settings'

/** Starts the host, which puts everything away when it is told to stop. */
export async function runHost(options: HostOptions = {}) {
  const host = await startHost({ ...hostOptions, ...options }).catch(giveUp)
  // The first question shouldn't wait for what has to be read or learned.
  const learnOn = () => void (learnMore() || setTimeout(learnOn).unref())
  setTimeout(() => {
    partsOf('diary', '')
    learnOn()
  }, 500).unref()
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const)
    process.on(signal, () => void host.close().finally(() => process.exit()))
  return host
}
