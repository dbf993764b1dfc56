import type { Context } from '../context'
import { dayAfter } from '../time'
import { addStockItem } from '.'

/** Name, class and finer class; pieces unopened, in use and used up; yuan for one. */
type Supply = [string, string, string, number, number, number, number, Details?]

interface Details {
  grams?: number
  /** Days until it expires, and how long before that to remind. */
  keeps?: number
  remind?: number
  spec?: string
  meat?: string[]
}

/** As the shelf shows them. */
const supplies: Supply[] = [
  ['室内猫粮', '食物', '猫粮', 1, 1, 3, 239, { grams: 2000, keeps: 290, remind: 30, meat: ['鸡肉', '三文鱼'] }],
  ['幼猫奶糕', '食物', '猫粮', 0, 0, 2, 128, { grams: 1500, keeps: 160, remind: 30, meat: ['鸡肉'] }],
  ['鸡肉主食罐', '食物', '罐头', 18, 0, 41, 9.9, { grams: 85, keeps: 610, remind: 30, meat: ['鸡肉', '鸡肝'] }],
  ['金枪鱼主食罐', '食物', '罐头', 11, 0, 36, 10.8, { grams: 85, keeps: 540, remind: 30, meat: ['金枪鱼'] }],
  ['鸭肉餐包', '食物', '餐包', 6, 0, 4, 6.5, { grams: 70, keeps: 12, remind: 15, meat: ['鸭肉'] }],
  ['鸡胸肉冻干', '食物', '冻干', 1, 1, 2, 45, { grams: 100, keeps: 330, remind: 30, meat: ['鸡肉'] }],
  ['三文鱼猫条', '食物', '零食', 14, 0, 22, 3.2, { grams: 14, keeps: 200, remind: 30, meat: ['三文鱼'] }],
  ['猫草种子', '食物', '零食', 3, 1, 2, 5, { keeps: 400 }],
  ['无乳糖羊奶', '食物', '饮品', 5, 1, 8, 12.5, { keeps: 75, remind: 15, spec: '200ml/盒' }],
  ['益生菌冻干粉', '保健品', '肠胃保健', 12, 1, 17, 4.8, { grams: 2, keeps: 260, remind: 30 }],
  ['鸡肉味化毛膏', '保健品', '毛球控制', 1, 1, 1, 58, { grams: 120, keeps: 420, remind: 30 }],
  ['深海鱼油', '保健品', '皮毛护理', 1, 0, 0, 89, { keeps: 9, remind: 30, spec: '60粒/瓶' }],
  ['体外驱虫滴剂', '药品', '驱虫药', 4, 0, 6, 46, { keeps: 500, remind: 30 }],
  ['体内驱虫片', '药品', '驱虫药', 2, 0, 2, 32, { keeps: 460, remind: 30 }],
  ['蒙脱石散', '药品', '肠胃药', 7, 0, 10, 2.5, { grams: 3, keeps: 380, remind: 30 }],
  ['妥布霉素滴眼液', '药品', '眼耳用药', 0, 1, 0, 18, { keeps: 14, remind: 7, spec: '5ml/支' }],
  ['豆腐猫砂', '日用品', '猫砂', 5, 1, 11, 24.9, { grams: 2500 }],
  ['饮水机滤芯', '日用品', '耗材', 3, 1, 2, 15],
  ['猫粮桶干燥剂', '日用品', '耗材', 8, 1, 3, 1.2],
  ['宠物消毒液', '日用品', '清洁', 1, 1, 0, 39, { keeps: 300, spec: '500ml/瓶' }],
  ['长毛猫香波', '日用品', '洗护', 0, 1, 0, 68, { keeps: 640, spec: '300ml/瓶' }],
  ['鸡肉味牙膏', '日用品', '洗护', 1, 1, 0, 36, { grams: 70, keeps: 350 }],
  ['洗耳液', '日用品', '洗护', 0, 1, 0, 42, { keeps: -20, remind: 15, spec: '120ml/瓶' }],
  ['羽毛逗猫棒', '玩具', '默认', 2, 1, 4, 9.9],
  ['剑麻抓板', '玩具', '默认', 1, 1, 2, 29],
]

const NEVER = 30010101
/** Days from production to expiry. */
const LIFE = 730

/** A cupboard with something for each shelf: plenty of this, the last of that, and a bottle forgotten at the back. */
export function fillCupboard({ db, now, time }: Pick<Context, 'db' | 'now' | 'time'>, owner: number) {
  const inDays = (days: number) => Number(dayAfter(time.day(now), days))
  db.transaction(() => {
    for (const [itemname, itembigclass, itemclass, stock, using, used, yuan, details = {}] of supplies.toReversed()) {
      const { grams = -1, keeps, remind = -1, spec, meat } = details
      addStockItem(db, owner, now, {
        itemname,
        itembigclass,
        itemclass,
        stock_amount: stock,
        using_amount: using,
        used_amount: used,
        price: Math.round(yuan * 100),
        gram_weight: grams,
        production_date: keeps ? inDays(keeps - LIFE) : -1,
        overdue_date: keeps ? inDays(keeps) : NEVER,
        expiration_preday: remind,
        remind_date: keeps && remind > 0 ? inDays(keeps - remind) : -1,
        qgperiod_unit: 'day',
        qgperiod_value: keeps ? LIFE : -1,
        ...((spec || meat) && { details_msg: { spec, eatmeatlist: meat } }),
        remark: '',
      })
    }
  })
}
