/** Lets the next start do without a network. Call it when the first screen stands: it loads the rest of the app. */
export async function keepOffline() {
  if (!import.meta.env.PROD || !('serviceWorker' in navigator)) return
  try {
    await navigator.serviceWorker.register('/worker.js')
    const { active } = await navigator.serviceWorker.ready
    const loaded = performance.getEntriesByType('resource').map(entry => entry.name)
    const pictures = loaded.filter(url => /^\/static\/.*\.(png|jpe?g|webp|svg|woff2)$/.test(new URL(url).pathname))
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a worker has none
    active?.postMessage(pictures)
  } catch (error) {
    console.warn('[offline]', error)
  }
}
