import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'

async function load() {
  const writer = await import('zxing-wasm/writer')
  const wasmBinary = await readFile(createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm'))
  // Left to itself, the library would fetch it from elsewhere.
  writer.prepareZXingModule({ overrides: { wasmBinary: wasmBinary.buffer as ArrayBuffer } })
  return writer
}
let loading: ReturnType<typeof load> | undefined

/** A text as a QR code: a PNG in which each of its squares is so many pixels wide. */
export async function qrPicture(text: string, scale = 16) {
  const { writeBarcode } = await (loading ??= load())
  const { image, error } = await writeBarcode(text, { format: 'QRCode', scale })
  if (!image) throw new Error(error)
  return Buffer.from(await image.arrayBuffer())
}
