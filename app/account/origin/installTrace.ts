import { phone } from '../../platform/phone'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    /** What led to the install is known, or nobody knows it: no need to ask again. */
    sharetrace_install_fetched: '1'
    sharetrace_install_poll_done: '1'
  }
}

/** When the service is asked what led to the install, in milliseconds from the start: it may still be finding out. */
const SHARETRACE_INSTALL_RETRY_DELAYS_MS = [3000, 6000, 15_000, 30_000, 60_000, 120_000]

/** Tells what led to the install, and each time what opened the app. `tell` answers whether that said anything. */
export async function startInstallTrace(tell: (source: string, data: unknown) => boolean) {
  const trace = phone.installTrace
  if (!trace) return
  await trace.startInit()
  void trace.registerWakeupTrace({}, data => void tell('sharetrace-wakeup', data))
  if (storage.has('sharetrace_install_fetched') || storage.has('sharetrace_install_poll_done')) return
  const start = Date.now()
  for (const delay of SHARETRACE_INSTALL_RETRY_DELAYS_MS) {
    await new Promise(resolve => setTimeout(resolve, start + delay - Date.now()))
    const data = await trace.getInstallTrace().catch(() => undefined)
    if (tell('sharetrace-install', data)) return storage.set('sharetrace_install_fetched', '1')
  }
  storage.set('sharetrace_install_poll_done', '1')
}
