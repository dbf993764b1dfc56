import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import type { ReaderOptions } from 'zxing-wasm/reader'

let reader: Worker | undefined
let last: Promise<unknown> = Promise.resolve()

async function read(picture: Buffer, formats: ReaderOptions['formats']) {
  if (!reader) {
    reader = new Worker(new URL('./barcodeReader.js', import.meta.url))
    reader.unref()
    // Whoever waits for it hears why.
    reader.on('error', () => (reader = undefined))
  }
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a thread has none
  reader.postMessage({ picture, formats })
  const [text] = (await once(reader, 'message')) as [string | undefined]
  return text
}

/**
 * The barcode in a JPG or PNG picture: that of a product, if not said otherwise. To unfold a large one takes a while, so that
 * is done beside the host's own thread, one after another.
 */
export function findBarcode(picture: Buffer, formats: ReaderOptions['formats'] = ['EANUPC', 'Code128']) {
  const found = last.then(() => read(picture, formats))
  last = found.catch(() => {})
  return found
}
