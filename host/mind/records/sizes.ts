import { NUMBER, numberOf } from '../sentence/numbers'
import { MEASURE, PIECE } from './prices'
import type { Item } from './stock'

const NAMED = '特?[大中小]号|(?<![a-z\\d])(?:x*[sl]|m)[号码]'
export const SIZE = new RegExp(NAMED, 'gi')

const SAID = `(${NAMED}|[大中小][袋包罐盒瓶]?(?=的))的?`
const COUNT = `(${NUMBER})${PIECE}`
const ALL = new RegExp(`各${COUNT}`)

/** "大号一个50小号一个30" */
const PRICE = `(?:[\\s，,]*(${NUMBER})(?:元|块钱?)?(?![\\d.]|\\s*(?:${PIECE}|${MEASURE})))?`

interface Sort {
  size: string
  count: number
  /** What these cost, where each was told. */
  cost?: number
}

/** "大号的一个，小号的两个", "两个大号一个小号", "大号和小号的各一个" */
function sortsIn(text: string): Sort[] | undefined {
  const after = [...text.matchAll(new RegExp(`${SAID}\\s*${COUNT}${PRICE}`, 'gi'))]
  const before = [...text.matchAll(new RegExp(`${COUNT}${SAID}`, 'gi'))]
  const [, each] = ALL.exec(text) ?? []
  const alike = each ? [...text.matchAll(new RegExp(SAID, 'gi'))] : []
  return [
    after.map(([, size, count, cost]) => ({
      size: size!,
      count: numberOf(count!),
      cost: cost ? numberOf(cost) : undefined,
    })),
    before.map(([, count, size]) => ({ size: size!, count: numberOf(count!) })),
    alike.map(([, size]) => ({ size: size!, count: numberOf(each!) })),
  ].find(({ length }) => length > 1)
}

/** One thing in several sizes is several things, with as many of each as was said. */
export function bySize(text: string, [item, ...others]: Item[]): Item[] | undefined {
  const sorts = sortsIn(text)
  if (!item || others.length || !sorts) return
  const all = sorts.reduce((sum, { count }) => sum + count, 0)
  const isPriced = sorts.every(({ cost }) => cost)
  const name = item.itemname.replace(SIZE, '').trim()
  return sorts.map(({ size, count, cost }) => ({
    ...item,
    itemname: `${name} ${size.length < 2 ? `${size}号` : size}`,
    stock_amount: Math.max(1, Math.round(count)),
    // Told of all, it was divided by too few.
    price: isPriced
      ? Math.round((cost! * 100) / count)
      : item.price < 0
        ? -1
        : Math.round((item.price * item.stock_amount) / all),
  }))
}
