import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { parentPort } from 'node:worker_threads'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'

// Runs in a thread of its own; see barcodes.ts.
const wasmBinary = await readFile(createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm'))
// Left to itself, the library would fetch it from elsewhere.
prepareZXingModule({ overrides: { wasmBinary: wasmBinary.buffer } })

parentPort.on('message', async ({ picture, formats }) => {
  const [found] = await readBarcodes(picture, { formats, maxNumberOfSymbols: 1 })
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a thread has none
  parentPort.postMessage(found?.text)
})
