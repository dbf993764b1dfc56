import type { Context } from '../core/context'
import { dayAfter } from '../core/time'
import { addStockItem } from './items'
import { openPieces } from './uses'

/** Photo, name, class and finer class; pieces unopened, in use and used up; yuan for one. */
type Supply = [string, string, string, string, number, number, number, number, Details?]

interface Details {
  grams?: number
  /** Days from today until it expires, and how long before that to remind. */
  keeps?: number
  remind?: number
  spec?: string
  meat?: string[]
}

/** As the shelf shows them. */
// prettier-ignore
const supplies: Supply[] = [
  ['kibble', '室内猫粮', '食物', '猫粮', 1, 1, 3, 239, { grams: 2000, keeps: 290, remind: 30, meat: ['鸡肉', '三文鱼'] }],
  ['duck-pouch', '鸭肉餐包', '食物', '餐包', 6, 0, 4, 6.5, { grams: 70, keeps: 12, remind: 15 }],
  ['chicken-tins', '鸡肉主食罐', '食物', '罐头', 18, 0, 41, 9.9, { grams: 85, keeps: 610, remind: 30, meat: ['鸡肉', '鸡肝'] }],
  ['ear-wash', '洗耳液', '日用品', '洗护', 0, 1, 0, 42, { keeps: -20, remind: 15, spec: '120ml/瓶' }],
  ['litter', '豆腐猫砂', '日用品', '猫砂', 5, 1, 11, 24.9, { grams: 2500 }],
  ['kitten-food', '幼猫奶糕', '食物', '猫粮', 0, 0, 2, 128, { grams: 1500, keeps: 160, remind: 30, meat: ['鸡肉'] }],
  ['tuna-tins', '金枪鱼主食罐', '食物', '罐头', 11, 0, 36, 10.8, { grams: 85, keeps: 540, remind: 30 }],
  ['chicken-cubes', '鸡胸肉冻干', '食物', '冻干', 1, 1, 2, 45, { grams: 100, keeps: 330, remind: 30 }],
  ['salmon-sticks', '三文鱼猫条', '食物', '零食', 14, 0, 22, 3.2, { grams: 14, keeps: 200, remind: 30 }],
  ['', '牛肉粒', '食物', '零食', 0, 0, 3, 19.9, { grams: 60, keeps: -35, remind: 15 }],
  ['cat-grass', '猫草种子', '日用品', '耗材', 3, 1, 2, 5, { keeps: 400 }],
  ['goat-milk', '无乳糖羊奶', '食物', '饮品', 5, 1, 8, 12.5, { keeps: 75, remind: 15, spec: '200ml/盒' }],
  ['probiotic', '益生菌冻干粉', '保健品', '肠胃保健', 12, 1, 17, 4.8, { grams: 2, keeps: 260, remind: 30 }],
  ['hairball-paste', '鸡肉味化毛膏', '保健品', '毛球控制', 1, 1, 1, 58, { grams: 120, keeps: 420, remind: 30 }],
  ['fish-oil', '深海鱼油', '保健品', '皮毛护理', 1, 0, 0, 89, { keeps: 9, remind: 30, spec: '60粒/瓶' }],
  ['flea-drops', '体外驱虫滴剂', '药品', '驱虫药', 4, 0, 6, 46, { keeps: 500, remind: 30 }],
  ['worm-pills', '体内驱虫片', '药品', '驱虫药', 2, 0, 2, 32, { keeps: 460, remind: 30 }],
  ['stomach-powder', '蒙脱石散', '药品', '肠胃药', 7, 0, 10, 2.5, { grams: 3, keeps: 380, remind: 30 }],
  ['eye-drops', '妥布霉素滴眼液', '药品', '眼耳用药', 0, 1, 0, 18, { keeps: 14, remind: 7, spec: '5ml/支' }],
  ['filter', '饮水机滤芯', '日用品', '耗材', 3, 1, 2, 15],
  ['dry-sachets', '猫粮桶干燥剂', '日用品', '耗材', 8, 1, 3, 1.2],
  ['', '宠物尿垫', '日用品', '耗材', 2, 1, 3, 32, { spec: '50片/包' }],
  ['disinfectant', '宠物消毒液', '日用品', '清洁', 1, 1, 0, 39, { keeps: 300, spec: '500ml/瓶' }],
  ['', '粘毛滚筒替换纸', '日用品', '清洁', 4, 1, 5, 8.8],
  ['shampoo', '长毛猫香波', '日用品', '洗护', 0, 1, 0, 68, { keeps: 640, spec: '300ml/瓶' }],
  ['toothpaste', '鸡肉味牙膏', '日用品', '洗护', 1, 1, 0, 36, { grams: 70, keeps: 350 }],
  ['feather-wand', '羽毛逗猫棒', '玩具', '默认', 2, 1, 4, 9.9],
  ['scratch-board', '剑麻抓板', '玩具', '默认', 1, 1, 2, 29],
  ['', '电动小老鼠', '玩具', '默认', 0, 1, 1, 25.9],
  ['', '备用食盆', '默认', '默认', 1, 0, 0, 19],
]

const NEVER = 30010101
const DAY = 24 * 60 * 60_000
/** Days from production to expiry. */
const LIFE = 730
/** Days over which the household used up what it did. */
const PAST = 115

/** A cupboard with something for each shelf: plenty of this, the last of that, and a bottle forgotten at the back. */
export async function fillCupboard(
  { db, now, time, keep }: Pick<Context, 'db' | 'now' | 'time' | 'keep'>,
  owner: number,
) {
  const inDays = (days: number) => Number(dayAfter(time.day(now), days))
  const photos = await Promise.all(
    supplies.map(([photo]) => (photo ? keep('photos', new URL(`photos/${photo}.jpg`, import.meta.url)) : undefined)),
  )
  db.transaction(() => {
    for (const [index, supply] of [...supplies.entries()].toReversed()) {
      const [, itemname, itembigclass, itemclass, stock, using, used, yuan, details = {}] = supply
      const { grams = -1, keeps, remind = -1, spec, meat } = details
      const item = addStockItem(db, owner, now - PAST * DAY, {
        itemname,
        itembigclass,
        itemclass,
        stock_amount: stock + using + used,
        price: Math.round(yuan * 100),
        gram_weight: grams,
        production_date: keeps ? inDays(keeps - LIFE) : -1,
        overdue_date: keeps ? inDays(keeps) : NEVER,
        expiration_preday: remind,
        remind_date: keeps && remind > 0 ? inDays(keeps - remind) : -1,
        qgperiod_unit: 'day',
        qgperiod_value: keeps ? LIFE : -1,
        item_pic_url: photos[index],
        ...((spec || meat) && { details_msg: { spec, eatmeatlist: meat } }),
        remark: '',
      })
      for (let piece = 0; piece < used + using; piece++) {
        const opened = now - Math.round((1 - piece / (used + using)) * PAST) * DAY
        openPieces(db, owner, opened, Number(item.item_id), {
          use_count: 1,
          remind_date: -1,
          use_up: piece < used ? 1 : 0,
        })
      }
    }
  })
}
