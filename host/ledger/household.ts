/*
 * Fills an owner's ledger with three months of sample entries, dated back from the day that `now`
 * falls on in Shanghai. The entries go through `addEntry`, after the one category that isn't among
 * the common ones has been added.
 */
import type { Context } from '../core/context'
import { addEntry, AHEAD } from '.'
import { addCategory } from './categories'

/** Days ago, yuan (income has a plus), category and remark: what two cats cost in three months. */
// prettier-ignore
const entries: [daysAgo: number, yuan: number | `+${number}`, category: string, remark: string][] = [
  [0, 128, '食品', '主食罐，一箱12罐'], [0, 49.8, '用品', '豆腐猫砂，两包'], [0, 36, '洗护', '鸡肉味牙膏'],
  [1, 260, '医疗', '布丁体检'], [2, 9.9, '用品', '逗猫棒，年糕又咬坏一根'], [4, 239, '食品', '室内猫粮，打折囤的'],
  [6, 57.6, '保健', '益生菌冻干粉，12包'], [9, 45, '食品', '鸡胸肉冻干'], [11, 118, '医疗', '布丁复查眼睛'],
  [13, 24.9, '用品', '豆腐猫砂'], [14, '+80', '其他', '转让穿不下的小衣服和航空箱'], [16, 129.6, '食品', '金枪鱼主食罐，12罐'],
  [18, 168, '洗护', '年糕第一次去店里洗澡'], [20, 44.8, '食品', '三文鱼猫条，14根'], [21, 29, '用品', '剑麻抓板'],
  [24, 326.5, '医疗', '布丁眼睛发红，看诊和滴眼液'], [27, 49.8, '用品', '豆腐猫砂，两包'], [29, 62.5, '食品', '无乳糖羊奶，5盒'],
  [31, 239, '食品', '室内猫粮'], [33, 92, '医疗', '体外驱虫滴剂，两只'], [35, 58, '保健', '化毛膏'],
  [37, 39, '用品', '宠物消毒液'], [40, 118.8, '食品', '鸡肉主食罐，12罐'], [42, 45, '用品', '饮水机滤芯，3片'],
  [44, 300, '寄养', '出门三天，两只一起'], [46, 24.9, '用品', '豆腐猫砂'], [48, 68, '洗护', '长毛猫香波'],
  [50, 45, '食品', '鸡胸肉冻干'], [52, '+36.5', '食品', '破损的罐头退款'], [53, 129.6, '食品', '金枪鱼主食罐，12罐'],
  [56, 215, '医疗', '年糕肠胃不舒服，化验和开药'], [58, 49.8, '用品', '豆腐猫砂，两包'], [60, 89, '保健', '深海鱼油'],
  [62, 239, '食品', '室内猫粮'], [64, 64, '医疗', '体内驱虫片，两盒'], [67, 39, '食品', '鸭肉餐包，6袋'],
  [69, 42, '洗护', '洗耳液'], [71, 118.8, '食品', '鸡肉主食罐，12罐'], [73, 159, '用品', '新的猫砂盆'],
  [76, 24.9, '用品', '豆腐猫砂'], [78, 128, '食品', '幼猫奶糕，年糕的最后一袋'], [81, 90, '医疗', '年糕补打疫苗'],
  [83, 57.6, '保健', '益生菌冻干粉，12包'], [85, 29.7, '用品', '羽毛逗猫棒，3根'], [87, 129.6, '食品', '金枪鱼主食罐，12罐'],
  [90, 49.8, '用品', '豆腐猫砂，两包'], [91, 239, '食品', '室内猫粮'],
]

const DAY = 24 * 3600

export function fillLedger({ db, now }: Pick<Context, 'db' | 'now'>, owner: number) {
  // Midnight in Shanghai, in seconds. For 1,600,000,000 the shifted time is cut to 1,599,955,200,
  // and taking the eight hours off again gives 1,599,926,400.
  const today = Math.floor((now / 1000 + AHEAD) / DAY) * DAY - AHEAD
  db.transaction(() => {
    addCategory(db, owner, '寄养')
    // Oldest first, so that ids rise with time. The ledger lists entries of the same time by
    // falling id, which shows those of one day in the order above. '+36.5' becomes 3650 of type 1
    // and 49.8 becomes 4980 of type 2; rounding removes what floating point leaves over.
    for (const [daysAgo, yuan, category, remark] of entries.toReversed())
      addEntry(db, owner, {
        // Whoever writes an entry by hand chooses its day; the time is where that begins.
        record_ts: today - daysAgo * DAY,
        amount: Math.round(Number(yuan) * 100),
        type: typeof yuan === 'string' ? 1 : 2,
        category,
        remark,
      })
  })
}
