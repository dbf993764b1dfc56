import { phone } from '../phone'

const isPicture = (url: string) => /^\/static\/.*\.(png|jpe?g|webp|svg|woff2)$/.test(new URL(url).pathname)

/** Lets the next start do without a network. Call it when the first screen stands: it loads the rest of the app. */
export async function keepOffline() {
  // A shell brings the app along.
  if (!import.meta.env.PROD || phone.system || !('serviceWorker' in navigator)) return
  try {
    await navigator.serviceWorker.register('/worker.js')
    const { active } = await navigator.serviceWorker.ready
    // Also those that are still on their way. The worker sees the later ones itself.
    new PerformanceObserver(list => {
      const loaded = (list.getEntries() as PerformanceResourceTiming[]).filter(entry => !entry.workerStart)
      const pictures = loaded.map(entry => entry.name).filter(isPicture)
      // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a worker has none
      if (pictures.length) active?.postMessage(pictures)
    }).observe({ type: 'resource', buffered: true })
  } catch (error) {
    console.warn('[offline]', error)
  }
}
