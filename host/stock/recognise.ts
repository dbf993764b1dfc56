import type { ClassTags } from '../../api/stock'
import { findBarcode } from './barcodes'
import type { Model } from '../mind/model'
import { guessPlace, seeItems } from '../mind/supplies'
import { findProduct } from './products'

/** What a photo shows: the product whose barcode is on it, else whatever a model can see. */
export async function recognise(picture: Buffer, classTags: ClassTags, model?: Model) {
  const barcode = await findBarcode(picture)
  const product = barcode ? findProduct(barcode) : undefined
  if (!product) return { barcode, items: model ? await seeItems(picture, classTags, model) : [] }
  const { itemname } = product
  return { barcode, items: [{ itemname, stock_amount: 1, ...guessPlace(itemname, classTags) }] }
}
