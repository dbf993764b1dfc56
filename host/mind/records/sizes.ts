import { NUMBER, numberOf } from '../sentence/numbers'
import { PIECE } from './prices'
import type { Item } from './stock'

const NAMED = '特?[大中小]号|(?<![a-z\\d])(?:x*[sl]|m)[号码]'
export const SIZE = new RegExp(NAMED, 'gi')

const SAID = `(${NAMED}|[大中小](?=的))的?`
const COUNT = `(${NUMBER})${PIECE}`
const ALL = new RegExp(`各${COUNT}`)

/** "大号的一个，小号的两个", "两个大号一个小号", "大号和小号的各一个" */
function countsIn(text: string) {
  const after = [...text.matchAll(new RegExp(`${SAID}\\s*${COUNT}`, 'gi'))]
  const before = [...text.matchAll(new RegExp(`${COUNT}${SAID}`, 'gi'))]
  const [, each] = ALL.exec(text) ?? []
  const alike = each ? [...text.matchAll(new RegExp(SAID, 'gi'))] : []
  return [
    after.map(([, size, count]) => ({ size: size!, count: numberOf(count!) })),
    before.map(([, count, size]) => ({ size: size!, count: numberOf(count!) })),
    alike.map(([, size]) => ({ size: size!, count: numberOf(each!) })),
  ].find(({ length }) => length > 1)
}

/** One thing in several sizes is several things, with as many of each as was said. */
export function bySize(text: string, [item, ...others]: Item[]): Item[] | undefined {
  const sizes = countsIn(text)
  if (!item || others.length || !sizes) return
  const all = sizes.reduce((sum, { count }) => sum + count, 0)
  const name = item.itemname.replace(SIZE, '').trim()
  return sizes.map(({ size, count }) => ({
    ...item,
    itemname: `${name} ${size.length < 2 ? `${size}号` : size}`,
    stock_amount: Math.max(1, Math.round(count)),
    // Told of all, it was divided by too few.
    price: item.price < 0 ? -1 : Math.round((item.price * item.stock_amount) / all),
  }))
}
