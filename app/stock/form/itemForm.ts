import type { StockItem } from '../../../api/stock'
import { fitText } from '../../ui/text/characters'
import { DEFAULT_ITEM_CLASS_SERVER, normalizeItemClassForServer, toItemClassFormDisplay } from '../fields/classes'
import {
  calculateDateMinusDays,
  calculateDaysBetweenDates,
  isNoExpiryDate,
  normalizeApiDate,
  toServerOverdueDate,
} from '../fields/days'
import {
  buildDetailsMsgForInsert,
  buildDetailsMsgForUpdate,
  detailsMsgFormChanged,
  parseDetailsMsgForForm,
  type DetailsForm,
} from '../fields/details'
import { convertYuanToFen, formatDisplayYuanFromFen } from '../fields/price'
import type { NewItem } from '../operations'

/** An item as its fields show it. Numbers are what was typed; days are numbers "YYYYMMDD", -1 for none. */
export interface ItemFormData {
  itemname: string
  stock_amount: string
  itembigclass: string
  itemclass: string
  /** Yuan. */
  price: string
  gram_weight: string
  production_date: number
  overdue_date: number
  remind_date: number
  /** Days before it expires. */
  expiration_preday: number
  /** A file that was just cropped, or where the picture lies. */
  image_url: string
  details_msg: DetailsForm
}

/** How long a typed name may be. Older ones may be longer. */
export const NAME_LENGTH = 24
const CLASS_LENGTH = 16

export const blankItem = (): ItemFormData => ({
  itemname: '',
  stock_amount: '1',
  itembigclass: '',
  itemclass: '',
  price: '',
  gram_weight: '',
  production_date: -1,
  overdue_date: -1,
  remind_date: -1,
  expiration_preday: -1,
  image_url: '',
  details_msg: parseDetailsMsgForForm(),
})

/** What a barcode, a photo or the assistant found out. Numbers may be texts, and -1 for none. */
export interface ScanData {
  itemname?: string
  itembigclass?: string
  itemclass?: string
  stock_amount?: number | string
  /** Yuan, or with `_priceInFen` fen. */
  price?: number | string
  _priceInFen?: boolean
  gram_weight?: number | string
  production_date?: number | string
  overdue_date?: number | string
  remind_date?: number | string
  expiration_preday?: number | string
  item_pic_url?: string
  details_msg?: Partial<DetailsForm>
  /** Some say these outside of the details. */
  spec?: string
  manuname?: string
  trademark?: string
  barcode?: string
  /** Which of the assistant's entries it is. */
  _batchId?: string
}

const oneLine = (text = '') => text.replace(/\r\n|[\r\n]/g, ' ')
/** The whole number that something begins with, "" for none. */
function wholeOf(value?: number | string) {
  const number = parseInt(String(value), 10)
  return number >= 0 ? String(number) : ''
}

/** The form as far as something is known. */
export function formOfScan(scan: ScanData): ItemFormData {
  const { details_msg: details, price, _priceInFen: inFen } = scan
  const hasPrice = price !== undefined && Number(price) >= 0
  return {
    itemname: fitText(oneLine(scan.itemname).trim(), NAME_LENGTH),
    itembigclass: fitText(scan.itembigclass ?? '', CLASS_LENGTH),
    itemclass: scan.itemclass ? fitText(toItemClassFormDisplay(scan.itemclass), CLASS_LENGTH) : '',
    stock_amount: wholeOf(scan.stock_amount) || blankItem().stock_amount,
    price: inFen ? formatDisplayYuanFromFen(price) : hasPrice ? String(price) : '',
    gram_weight: wholeOf(scan.gram_weight),
    production_date: normalizeApiDate(scan.production_date),
    overdue_date: normalizeApiDate(scan.overdue_date),
    remind_date: normalizeApiDate(scan.remind_date),
    expiration_preday: Number(wholeOf(scan.expiration_preday)) || -1,
    image_url: scan.item_pic_url?.trim() ?? '',
    details_msg: {
      spec: details?.spec || scan.spec || '',
      manuname: details?.manuname || scan.manuname || '',
      trademark: details?.trademark || scan.trademark || '',
      note: details?.note || '',
    },
  }
}

export const formOfItem = (item: StockItem): ItemFormData => ({
  itemname: oneLine(item.itemname),
  itembigclass: item.itembigclass,
  itemclass: toItemClassFormDisplay(item.itemclass),
  stock_amount: wholeOf(item.stock_amount) || '0',
  price: formatDisplayYuanFromFen(item.price),
  gram_weight: item.gram_weight > 0 ? String(item.gram_weight) : '',
  production_date: normalizeApiDate(item.production_date),
  overdue_date: normalizeApiDate(item.overdue_date),
  remind_date: normalizeApiDate(item.remind_date),
  expiration_preday: calculateDaysBetweenDates(normalizeApiDate(item.remind_date), normalizeApiDate(item.overdue_date)),
  image_url: item.item_pic_url ?? '',
  details_msg: parseDetailsMsgForForm(item.details_msg),
})

/** Which fields the user has changed. */
export const changedFields = (form: ItemFormData, before: ItemFormData) =>
  (Object.keys(form) as (keyof ItemFormData)[]).filter(name =>
    name === 'details_msg' ? detailsMsgFormChanged(form[name], before[name]) : form[name] !== before[name],
  )

/** Why it can't be saved as it is. */
export function refusalOf(form: ItemFormData, before?: ItemFormData) {
  const { production_date, overdue_date, expiration_preday } = form
  const name = form.itemname.trim()
  const stock = parseInt(form.stock_amount, 10)
  const price = parseFloat(form.price || '0')
  const grams = parseInt(form.gram_weight || '1', 10)
  const rules: [broken: boolean, message: string][] = [
    [!name, '请输入物品名称'],
    [name.length > 50 && form.itemname !== before?.itemname, '物品名称不能超过50个字符'],
    [!form.stock_amount.trim(), '请输入库存数量'],
    [!(stock >= 0), '库存数量必须为非负整数'],
    [stock > 9999, '库存数量过大'],
    [form.itembigclass.trim().length > CLASS_LENGTH, '物品分类不能超过16个字符'],
    [form.itemclass.trim().length > CLASS_LENGTH, '分类标签不能超过16个字符'],
    [!(price >= 0), '价格必须为非负数'],
    [price > 9_999_999, '价格过大'],
    [!(grams > 0), '重量必须为正整数'],
    [grams > 9_999_999, '重量过大'],
    [production_date !== -1 && overdue_date !== -1 && production_date > overdue_date, '生产日期不能晚于过期日期'],
    [expiration_preday > 0 && isNoExpiryDate(overdue_date), '请先输入过期日期'],
  ]
  return rules.find(([broken]) => broken)?.[1]
}

/** As the host wants it. `picture` is where the picture lies now. */
export function itemOf(form: ItemFormData, picture: string): NewItem {
  const { production_date, overdue_date, remind_date, expiration_preday } = form
  const details_msg = buildDetailsMsgForInsert(form.details_msg)
  return {
    itemname: form.itemname.trim(),
    itembigclass: form.itembigclass.trim() || DEFAULT_ITEM_CLASS_SERVER,
    itemclass: normalizeItemClassForServer(form.itemclass),
    stock_amount: parseInt(form.stock_amount, 10),
    price: convertYuanToFen(form.price),
    gram_weight: parseInt(form.gram_weight, 10) || -1,
    production_date,
    qgperiod_unit: 'day',
    qgperiod_value: -1,
    overdue_date: toServerOverdueDate(overdue_date),
    expiration_preday,
    // A day that was picked counts before one that is reckoned.
    remind_date: remind_date === -1 ? calculateDateMinusDays(overdue_date, expiration_preday) : remind_date,
    ...(picture && { item_pic_url: picture }),
    ...(details_msg && { details_msg }),
  }
}

/** What the user changed of a stored item, and nothing else: the rest may have become somebody else's matter. */
export function changesOf(form: ItemFormData, before: ItemFormData, item: StockItem, picture: string) {
  const [now, then] = [itemOf(form, picture), itemOf(before, before.image_url)]
  const names = (Object.keys(now) as (keyof NewItem)[]).filter(
    name => name !== 'details_msg' && now[name] !== then[name],
  )
  const changes: Partial<NewItem> = Object.fromEntries(names.map(name => [name, now[name]]))
  if (detailsMsgFormChanged(form.details_msg, before.details_msg))
    changes.details_msg = buildDetailsMsgForUpdate(item.details_msg, form.details_msg)
  return changes
}
