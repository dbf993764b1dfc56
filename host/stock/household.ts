import type { StockItem } from '../../api/stock'
import type { Context } from '../context'
import { dayAfter } from '../time'
import { addStockItem } from '.'

interface Supply {
  name: string
  /** Big class and class. */
  of: [string, string]
  /** Pieces unopened, in use and used up. */
  pieces: [stock: number, using: number, used: number]
  yuan: number
  grams?: number
  /** Days until it expires, and before that to remind. */
  keeps?: number
  remind?: number
  details?: StockItem['details_msg']
}

const supplies: Supply[] = [
  {
    ...{ name: '室内猫粮', of: ['食物', '猫粮'], pieces: [1, 1, 3], yuan: 239, grams: 2000, keeps: 290, remind: 30 },
    details: { spec: '2kg/袋', eatmeatlist: ['鸡肉', '三文鱼'], note: '开封后六周内吃完' },
  },
  {
    ...{ name: '幼猫奶糕', of: ['食物', '猫粮'], pieces: [0, 0, 2], yuan: 128, grams: 1500, keeps: 160, remind: 30 },
    details: { spec: '1.5kg/袋', eatmeatlist: ['鸡肉'] },
  },
  {
    ...{ name: '鸡肉主食罐', of: ['食物', '罐头'], pieces: [18, 0, 41], yuan: 9.9, grams: 85, keeps: 610, remind: 30 },
    details: { spec: '85g/罐', eatmeatlist: ['鸡肉', '鸡肝'] },
  },
  {
    ...{
      name: '金枪鱼主食罐',
      of: ['食物', '罐头'],
      pieces: [11, 0, 36],
      yuan: 10.8,
      grams: 85,
      keeps: 540,
      remind: 30,
    },
    details: { spec: '85g/罐', eatmeatlist: ['金枪鱼'] },
  },
  {
    ...{ name: '鸭肉餐包', of: ['食物', '餐包'], pieces: [6, 0, 4], yuan: 6.5, grams: 70, keeps: 12, remind: 15 },
    details: { spec: '70g/包', eatmeatlist: ['鸭肉'] },
  },
  {
    ...{ name: '鸡胸肉冻干', of: ['食物', '冻干'], pieces: [1, 1, 2], yuan: 45, grams: 100, keeps: 330, remind: 30 },
    details: { spec: '100g/罐', eatmeatlist: ['鸡肉'] },
  },
  {
    ...{ name: '三文鱼猫条', of: ['食物', '零食'], pieces: [14, 0, 22], yuan: 3.2, grams: 14, keeps: 200, remind: 30 },
    details: { spec: '14g/条', eatmeatlist: ['三文鱼'] },
  },
  { name: '猫草种子', of: ['食物', '零食'], pieces: [3, 1, 2], yuan: 5, keeps: 400 },
  { name: '无乳糖羊奶', of: ['食物', '饮品'], pieces: [5, 1, 8], yuan: 12.5, grams: 200, keeps: 75, remind: 15 },
  {
    name: '益生菌冻干粉',
    of: ['保健品', '肠胃保健'],
    pieces: [12, 1, 17],
    yuan: 4.8,
    grams: 2,
    keeps: 260,
    remind: 30,
  },
  { name: '鸡肉味化毛膏', of: ['保健品', '毛球控制'], pieces: [1, 1, 1], yuan: 58, grams: 120, keeps: 420, remind: 30 },
  { name: '深海鱼油', of: ['保健品', '皮毛护理'], pieces: [1, 0, 0], yuan: 89, keeps: 9, remind: 30 },
  { name: '体外驱虫滴剂', of: ['药品', '驱虫药'], pieces: [4, 0, 6], yuan: 46, keeps: 500, remind: 30 },
  { name: '体内驱虫片', of: ['药品', '驱虫药'], pieces: [2, 0, 2], yuan: 32, keeps: 460, remind: 30 },
  { name: '蒙脱石散', of: ['药品', '肠胃药'], pieces: [7, 0, 10], yuan: 2.5, grams: 3, keeps: 380, remind: 30 },
  { name: '妥布霉素滴眼液', of: ['药品', '眼耳用药'], pieces: [0, 1, 0], yuan: 18, keeps: 14, remind: 7 },
  { name: '豆腐猫砂', of: ['日用品', '猫砂'], pieces: [5, 1, 11], yuan: 24.9, grams: 2500 },
  { name: '饮水机滤芯', of: ['日用品', '耗材'], pieces: [3, 1, 2], yuan: 15 },
  { name: '猫粮桶干燥剂', of: ['日用品', '耗材'], pieces: [8, 1, 3], yuan: 1.2 },
  { name: '宠物消毒液', of: ['日用品', '清洁'], pieces: [1, 1, 0], yuan: 39, grams: 500, keeps: 300 },
  { name: '长毛猫香波', of: ['日用品', '洗护'], pieces: [0, 1, 0], yuan: 68, grams: 300, keeps: 640 },
  { name: '鸡肉味牙膏', of: ['日用品', '洗护'], pieces: [1, 1, 0], yuan: 36, grams: 70, keeps: 350 },
  { name: '洗耳液', of: ['日用品', '洗护'], pieces: [0, 1, 0], yuan: 42, grams: 120, keeps: -20, remind: 15 },
  { name: '羽毛逗猫棒', of: ['玩具', '默认'], pieces: [2, 1, 4], yuan: 9.9 },
  { name: '剑麻抓板', of: ['玩具', '默认'], pieces: [1, 1, 2], yuan: 29 },
]

const NEVER = 30010101

/** A cupboard with something for each shelf: plenty of this, the last of that, and a bottle forgotten at the back. */
export function fillCupboard({ db, now, time }: Pick<Context, 'db' | 'now' | 'time'>, owner: number) {
  const today = time.day(now)
  const inDays = (days: number) => Number(dayAfter(today, days))
  db.transaction(() => {
    for (const { name, of, pieces, yuan, grams, keeps, remind, details } of supplies)
      addStockItem(db, owner, now, {
        itemname: name,
        itembigclass: of[0],
        itemclass: of[1],
        stock_amount: pieces[0],
        using_amount: pieces[1],
        used_amount: pieces[2],
        price: Math.round(yuan * 100),
        gram_weight: grams ?? -1,
        production_date: keeps ? inDays(keeps - 730) : -1,
        overdue_date: keeps ? inDays(keeps) : NEVER,
        expiration_preday: keeps && remind ? remind : -1,
        remind_date: keeps && remind ? inDays(keeps - remind) : -1,
        qgperiod_unit: 'day',
        qgperiod_value: keeps ? 730 : -1,
        details_msg: details,
        remark: '',
      })
  })
}
