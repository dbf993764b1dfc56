import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

async function load() {
  const reader = await import('zxing-wasm/reader')
  // Left to itself, the library would fetch it from elsewhere.
  reader.prepareZXingModule({ overrides: { locateFile: () => wasm } })
  return reader
}
let loading: ReturnType<typeof load> | undefined

/** The barcode of a product in a picture or a frame of the camera; nothing where none can be read. */
export async function readBarcode(picture: Blob | ImageData) {
  const { readBarcodes } = await (loading ??= load().catch(error => {
    loading = undefined
    throw error
  }))
  const [found] = await readBarcodes(picture, { formats: ['EANUPC', 'Code128'], maxNumberOfSymbols: 1 })
  return found?.text
}
