/*
 * Answers the phone's requests about stock: reading changes, adding, editing and deleting items,
 * opening and finishing pieces, costs, and recognising goods by barcode or picture. Each handler
 * takes the checked request and a context with the database, the user and the clock, and leaves
 * the SQL to the item and use modules. Picture addresses are turned into paths on the way in and
 * back into addresses on the way out. The user's id goes along with every read or write of stock,
 * and what can't be done is either listed in the answer or thrown as a Refusal.
 */
import type { ClassTags, stock, StockFields, StockItem } from '../../api/stock'
import { changesIn } from '../core/changes'
import { Refusal, type Context, type Handlers } from '../core/context'
import { findPlace, guessPlace } from '../mind/supplies'
import { costsOf, daySpan, monthSpan, statisticsOf } from './costs'
import {
  addStockItem,
  changeStockItem,
  findStockItem,
  isLostVersion,
  itemTables,
  readChanges,
  readClasses,
  removeStockItem,
  stockVersion,
} from './items'
import { findProduct } from './products'
import { recognise } from './recognise'
import { finishPieces, openPieces, readUsedUp, readUsing, sumUsedUp, useTables } from './uses'

export { addStockItem, changeStockItem, removeStockItem, startStock } from './items'

export const stockTables = itemTables + useTables

/**
 * Names the fields for people when changesIn refuses an edit. Unit and value of the shelf life
 * share one label, since they are two halves of one entry. The Record type demands a label for any
 * field added to StockFields.
 */
const labels: Record<keyof StockFields, string> = {
  itemname: '物品名称',
  itembigclass: '物品分类',
  itemclass: '分类标签',
  stock_amount: '库存数量',
  price: '单价',
  gram_weight: '重量',
  production_date: '生产日期',
  overdue_date: '过期日期',
  expiration_preday: '临期提醒',
  remind_date: '提醒日期',
  qgperiod_unit: '保质期',
  qgperiod_value: '保质期',
  item_pic_url: '图片',
  details_msg: '商品详情',
  remark: '备注',
}

/** Pictures travel as addresses and are kept as paths. */
const toKeep = <F extends Partial<StockFields>>(fields: F, { path }: Context): F =>
  fields.item_pic_url ? { ...fields, item_pic_url: path(fields.item_pic_url) } : fields
const toSend = (item: StockItem, { address }: Context) =>
  item.item_pic_url ? { ...item, item_pic_url: address(item.item_pic_url) } : item

/** The classes that an owner uses, each with its tags. */
function classTags({ db, user }: Context) {
  // The default class is no choice worth offering, so it is left out, and so are default tags
  // below. The pairs 食物/默认 and 食物/罐头 give { 食物: ['罐头'] }; a class with nothing but the default tag
  // keeps an empty list.
  const known = readClasses(db, user.userId).filter(({ itembigclass }) => itembigclass !== '默认')
  const tagsOf = (name: string) =>
    known.filter(each => each.itembigclass === name && each.itemclass !== '默认').map(each => each.itemclass)
  // A class stands in known once for each of its tags; the repeats merely set the same key to the
  // same list again.
  return Object.fromEntries(known.map(({ itembigclass: name }) => [name, tagsOf(name)])) as ClassTags
}

const photoOf = async (name: string, { keep, address }: Context) =>
  address(await keep('photos', new URL(`photos/${name}.jpg`, import.meta.url)))

/**
 * Spread before a guessed place, so that the guess overrides it and both keys are in the answer
 * even without one.
 */
const nowhere = { itembigclass: '', itemclass: '' }

export const stockHandlers: Handlers<typeof stock> = {
  '/item_inv_pro/get_all_item_inv'({ item_version, last_item_id }, context) {
    const { db, user } = context
    // An older version than it has tells a phone to read everything anew.
    if (isLostVersion(db, item_version)) return { item_datas: [], item_version: '0', last_item_id: '-1' }
    // Only the first page (-1) carries a version, the counter as it stood when reading began.
    // Whatever changes while later pages are fetched gets a higher one and so comes with the next
    // round. Sent with the last page instead, it would hide changes to items already read.
    const { items, next } = readChanges(db, user.userId, item_version, last_item_id)
    return {
      item_datas: items.map(item => toSend(item, context)),
      ...(last_item_id === -1 && { item_version: String(stockVersion(db, user.userId)) }),
      last_item_id: next,
    }
  },

  '/item_inv_pro/insert_item_inv'({ item_json, ...sent }, context) {
    const { db, user, now } = context
    // What is left in sent, such as entry_id, lets addStockItem recognise an item sent again, so
    // that it isn't added twice.
    const item = addStockItem(db, user.userId, now, toKeep(item_json, context), sent)
    return { item_data: toSend(item, context), item_version: item.item_version }
  },

  '/item_inv_pro/update_item'({ item_json: { item_id, ...fields }, item_before }, context) {
    const { db, user, now } = context
    const held = findStockItem(db, user.userId, item_id)
    if (!held) throw new Refusal('物品不存在或已被删除', 404)
    // The held item has a path as its picture, so both the phone's earlier copy and its new fields
    // must become paths before they are compared. The last argument of changesIn is the held item
    // in the form that phones get.
    const before = item_before && toKeep(item_before, context)
    const changes = changesIn<StockFields>(held, toKeep(fields, context), before, labels, toSend(held, context))
    // The item was found above and nothing is awaited in between, so it is still there and the
    // answer can't be undefined.
    const item = changeStockItem(db, user.userId, now, item_id, changes)!
    return { item_data: toSend(item, context), item_version: item.item_version }
  },

  '/item_inv_pro/del_item_inv'({ del_item_ids }, { db, user, now }) {
    const outcome = {
      del_success: [] as string[],
      not_exists: [] as string[],
      stock_not_empty: [] as string[],
      using_amount_not_empty: [] as string[],
    }
    db.transaction(() => {
      // An id given twice is handled once; otherwise its second turn would report the item just
      // deleted as one that doesn't exist. Stock is looked at before pieces in use, so an item
      // with both is listed under stock_not_empty alone.
      for (const id of new Set(del_item_ids)) {
        const item = findStockItem(db, user.userId, id)
        if (!item) outcome.not_exists.push(String(id))
        else if (item.stock_amount) outcome.stock_not_empty.push(item.item_id)
        else if (item.using_amount) outcome.using_amount_not_empty.push(item.item_id)
        else if (removeStockItem(db, user.userId, now, id)) outcome.del_success.push(item.item_id)
      }
    })
    // Read after the deletions, each of which raised the counter.
    return { ...outcome, item_version: String(stockVersion(db, user.userId)) }
  },

  '/item_inv_pro/start_use_items'({ use_item_ids }, context) {
    const { db, user, now } = context
    const answer = { item_datas: [] as StockItem[], no_enough_stock: [] as string[], not_exists: [] as string[] }
    db.transaction(() => {
      for (const [id, opening] of Object.entries(use_item_ids)) {
        const opened = openPieces(db, user.userId, now, Number(id), opening)
        // A string from openPieces is the name of the list that the id belongs in. One id refused
        // doesn't keep the others from being opened.
        if (typeof opened === 'string') answer[opened].push(id)
        else answer.item_datas.push(toSend(opened, context))
      }
    })
    return answer
  },

  '/item_inv_pro/use_items'({ use_items }, { db, user, now }) {
    db.transaction(() => {
      // Here, other than in start_use_items, the first entry that can't be opened ends the whole
      // request with a Refusal, thrown inside the transaction.
      for (const { item_id, ...opening } of use_items)
        if (typeof openPieces(db, user.userId, now, item_id, opening) === 'string')
          throw new Refusal('库存不足或物品不存在')
    })
    return {}
  },

  '/item_inv_pro/get_start_using_items': ({ last_using_id }, { db, user }) => readUsing(db, user.userId, last_using_id),
  '/item_inv_pro/get_usings_of_itemid': ({ item_id, last_using_id }, { db, user }) =>
    readUsing(db, user.userId, last_using_id, item_id),
  '/item_inv_pro/use_over'({ using_id_list }, { db, user, now }) {
    db.transaction(() => using_id_list.forEach(use => finishPieces(db, user.userId, now, use)))
    return {}
  },
  '/item_inv_pro/get_using_over_items': ({ last_using_over_id }, { db, user }) =>
    readUsedUp(db, user.userId, last_using_over_id),
  '/item_inv_pro/monthly_using_over_items': ({ date, last_using_over_id }, { db, user, time }) =>
    readUsedUp(db, user.userId, last_using_over_id, monthSpan(time, date)),
  '/item_inv_pro/monthly_using_over_stat': ({ date }, { db, user, time }) => ({
    stat_dict: statisticsOf(sumUsedUp(db, user.userId, monthSpan(time, date))),
  }),
  '/item_inv_pro/get_monthly_cost_msg': ({ date }, { db, user, time }) =>
    costsOf(sumUsedUp(db, user.userId, monthSpan(time, date))),
  '/item_inv_pro/get_daily_cost_msg': ({ date }, { db, user, time }) =>
    costsOf(sumUsedUp(db, user.userId, daySpan(time, date))),

  // Takes the first file sent and answers with a list of one address.
  async '/item_inv_pro/upload_file'(_, { files, keep, address }) {
    return { cdn_url_list: [address(await keep('photos', files[0]!.path))] }
  },

  async '/item_inv_pro/scan_bar_code'({ barcode, need_autoclass }, context) {
    // Looked up first, so that an unknown barcode is refused before any photo is kept. The owner's
    // classes are read only if a place is asked for; without one, spreading undefined adds
    // nothing.
    const product = findProduct(barcode)
    if (!product) throw new Refusal('未找到商品信息', 404)
    const { itemname, photo, details_msg } = product
    const place = need_autoclass ? guessPlace(itemname, classTags(context)) : undefined
    return { itemname, ...nowhere, ...place, item_pic_url: await photoOf(photo, context), details_msg }
  },

  async '/item_inv_pro/agent_autoclass_v2'({ itemname, class_tags }, { model }) {
    // The classes to choose from come with the request here, not from the owner's items as in
    // scan_bar_code.
    const place = await findPlace(itemname, class_tags, model)
    if (!place) throw new Refusal('没有找到合适的分类，请手动选择', 404)
    return place
  },

  /** By the barcode in the picture, else by what the model sees in it. */
  async '/voveruzore_cat/parse_pic2item'({ pic_url, class_tags }, { model, read }) {
    const picture = await read(pic_url)
    // The barcode comes back even if no product has it, which lets the refusal below tell three
    // cases apart: a code that is unknown, a model that saw nothing, and no code with no model to
    // ask. Of several items the first is taken, and it keeps the picture sent, not the product's
    // own photo.
    const { barcode, items } = await recognise(picture, class_tags, model)
    if (items[0]) return { item_json: { ...nowhere, ...items[0], item_pic_url: pic_url } }
    throw new Refusal(
      barcode
        ? `未找到条形码 ${barcode} 对应的商品`
        : model
          ? '未识别到物品信息'
          : '图片中没有条形码，暂时无法识别，请拍清条形码或手动录入',
      404,
    )
  },
}
