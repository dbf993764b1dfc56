import { NUMBER, numberOf } from '../../sentence/numbers'
import { MEASURE, PIECE } from '../prices'
import { gramsOf } from './weights'
import type { Item } from './item'

const NAMED = '特?[大中小]号|(?<![a-z\\d])(?:x*[sl]|m)[号码]'
export const SIZE = new RegExp(NAMED, 'gi')

const COUNT = `(${NUMBER})${PIECE}`
const WEIGHT = `${NUMBER}\\s*(?:kg|公斤|千克|克|斤|g)`
const SAID = `(${NAMED}|${WEIGHT}|[大中小][袋包罐盒瓶]?(?=的|装|${COUNT.replace('(', '(?:')}))(?:的|装的?)?`
const ALL = new RegExp(`各${COUNT}`)
/** "大号一个50小号一个30" */
const PRICE = `(?:[\\s，,]*(${NUMBER})(?:元|块钱?)?(?![\\d.]|\\s*(?:${PIECE}|${MEASURE})))?`

interface Sort {
  size: string
  count: number
  /** What these cost, where each was told. */
  cost?: number
}

const isWeight = (size: string) => new RegExp(`^${WEIGHT}$`, 'i').test(size)

/** "大号的一个，小号的两个", "两个大号一个小号", "三个85克三个170克", "大号和小号的各一个" */
function sortsIn(text: string): Sort[] | undefined {
  const after = [...text.matchAll(new RegExp(`${SAID}\\s*[来买要有]?${COUNT}${PRICE}`, 'gi'))]
  const before = [...text.matchAll(new RegExp(`${COUNT}\\s*${SAID}${PRICE}`, 'gi'))]
  const [, each] = ALL.exec(text) ?? []
  const alike = each ? [...text.matchAll(new RegExp(SAID, 'gi'))] : []
  const sort = (size: string, count: string, cost?: string): Sort => ({
    size,
    count: numberOf(count),
    cost: cost ? numberOf(cost) : undefined,
  })
  return [
    after.map(([, size, count, cost]) => sort(size!, count!, cost)),
    before.map(([, count, size, cost]) => sort(size!, count!, cost)),
    alike.map(([, size]) => sort(size!, each!)),
  ].find(sorts => new Set(sorts.map(({ size }) => size)).size > 1)
}

/** "三个85克三个170克", "大罐六个" */
export const isSized = (said: string) =>
  new RegExp(`${SAID}\\s*[来买要有]?${COUNT}|${COUNT}\\s*${SAID}`, 'i').test(said)

/** One thing in several sizes is several things, with as many of each as was said. */
export function bySize(text: string, [item, ...others]: Item[]): Item[] | undefined {
  const sorts = sortsIn(text)
  if (!item || others.length || !sorts || new Set(sorts.map(({ size }) => isWeight(size))).size > 1) return
  const all = sorts.reduce((sum, { count }) => sum + count, 0)
  const isPriced = sorts.every(({ cost }) => cost)
  const name = item.itemname.replace(SIZE, '').trim()
  return sorts.map(({ size, count, cost }) => ({
    ...item,
    itemname: isWeight(size) ? name : `${name} ${size.length < 2 ? `${size}号` : size}`,
    gram_weight: isWeight(size) ? gramsOf(size) : item.gram_weight,
    stock_amount: Math.max(1, Math.round(count)),
    // Told of all, it was divided by too few.
    price: isPriced
      ? Math.round((cost! * 100) / count)
      : item.price < 0
        ? -1
        : Math.round((item.price * item.stock_amount) / all),
  }))
}
