import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

async function load() {
  const reader = await import('zxing-wasm/reader')
  // Left to itself, the library would fetch it from elsewhere.
  reader.prepareZXingModule({ overrides: { locateFile: () => wasm } })
  return reader
}
let loading: ReturnType<typeof load> | undefined

const formats = { product: ['EANUPC', 'Code128'], qr: ['QRCode'] } as const
export type CodeKind = keyof typeof formats

/** What stands in the code of a picture or a frame of the camera; nothing where none can be read. */
export async function readBarcode(picture: Blob | ImageData, kind: CodeKind = 'product') {
  const { readBarcodes } = await (loading ??= load().catch(error => {
    loading = undefined
    throw error
  }))
  const [found] = await readBarcodes(picture, { formats: [...formats[kind]], maxNumberOfSymbols: 1 })
  return found?.text
}
