import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'

async function load() {
  const reader = await import('zxing-wasm/reader')
  const wasmBinary = await readFile(createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm'))
  // Left to itself, the library would fetch it from elsewhere.
  reader.prepareZXingModule({ overrides: { wasmBinary: wasmBinary.buffer as ArrayBuffer } })
  return reader
}
let loading: ReturnType<typeof load> | undefined

/** The barcode of a product in a JPG or PNG picture. */
export async function findBarcode(picture: Buffer) {
  const { readBarcodes } = await (loading ??= load())
  const [found] = await readBarcodes(picture, { formats: ['EANUPC', 'Code128'], maxNumberOfSymbols: 1 })
  return found?.text
}
