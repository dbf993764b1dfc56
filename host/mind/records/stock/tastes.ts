/*
 * Splits a thing that was told in several tastes, so that each taste gets its own name, amount and
 * price. Some functions rewrite the text until taste, sort and count stand together; byTaste,
 * inHalves and alike work on finished items and return new ones. Their patterns share FLAVOUR,
 * TASTED and SORT, so a word added there is felt throughout. Where nothing fits, the rewriters
 * hand the text back as it came, but byTaste and eachNamed answer undefined.
 */
import { NUMBER, numberOf } from '../../sentence/numbers'
import { foodSorts } from '../../sentence/words/foods'
import { BRAND } from './brands'
import { IN_ALL, PIECE } from '../prices'
import type { Item } from './item'

export const FLAVOUR =
  '(?:鸡[肉胸]?|火鸡|牛肉?|鸭肉?|羊肉?|兔肉?|鹿肉|鹌鹑|三文鱼|金枪鱼|吞拿鱼?|鳕鱼|鲭鱼|海鱼|鱼肉?|鲜虾|虾肉?|蟹肉|原味|绿茶|玉米|奶香|无香|水蜜桃|白桃|柠檬|活性炭)'
export const TASTED = '(?:味儿?|口味)'
const TASTE = `(?<taste>${FLAVOUR})${TASTED}?的?`
/** "鸡肉的20支三文鱼的20支", "四包鸡肉的两包鱼的" */
const EACH_TASTE = [
  new RegExp(`${TASTE}(?<count>${NUMBER})${PIECE}`, 'g'),
  new RegExp(`(?<count>${NUMBER})${PIECE}${TASTE}`, 'g'),
]

/** "鸡肉味", "牛肉", "金枪鱼加蟹肉" */
export const isTaste = (said: string) =>
  new RegExp(`^${FLAVOUR}${TASTED}?(?:[加和配拼]?${FLAVOUR}${TASTED}?)*$`).test(said)

const ONE_PRICE = new RegExp(`单价|每${PIECE}`)
/** The same thing in several tastes is several things, with as many of each as was said. */
export function byTaste(text: string, items: Item[]): Item[] | undefined {
  // Both orders are tried and the one with more matches wins; on a tie the taste-first reading
  // stays, as the sort is stable. "鸡肉的20支三文鱼的20支" gives two taste-first matches but only one
  // count-first, "20支三文鱼的".
  const found = EACH_TASTE.map(pattern => [...text.matchAll(pattern)]).toSorted((a, b) => b.length - a.length)[0]!
  const tastes = found.map(({ groups }) => ({ taste: groups!.taste!, count: numberOf(groups!.count!) }))
  // Items named by nothing but a taste are set aside; exactly one real thing must remain to be
  // split.
  const [item, ...others] = items.filter(({ itemname }) => !isTaste(itemname))
  if (tastes.length < 2 || !item || others.length) return
  const sum = tastes.reduce((all, { count }) => all + count, 0)
  // The tastes may add up to more than the item's amount, or be only shares of it. With 4 in stock
  // and tastes told as 1 and 1, each becomes 1 * 4 / 2 = 2. With 20 in stock at 200 and tastes of
  // 20 and 20, there are 40, and the price falls to 200 * 20 / 40 = 100.
  const all = Math.max(item.stock_amount, sum)
  // Told of all, it was divided by too few.
  const price = item.price < 0 || ONE_PRICE.test(text) ? item.price : (item.price * item.stock_amount) / all
  // A taste goes from the front or the end of the name only if two characters or more remain, so
  // the name can't become empty.
  const name = item.itemname.replace(new RegExp(`^(?:${FLAVOUR}${TASTED}?)+(?=..)|(?<=..)${FLAVOUR}$`, 'g'), '')
  return tastes.map(({ taste, count }) => ({
    ...item,
    itemname: taste + name,
    stock_amount: Math.max(1, Math.round((count * all) / sum)),
    price: Math.round(price),
  }))
}

/**
 * Longest first, because an alternation takes the first word that fits: "湿粮" before "湿粮包" would
 * cut the latter short.
 */
const SORTS = [...Object.values(foodSorts), '湿粮包 湿粮 湿食']
  .flatMap(words => words.split(' '))
  .toSorted((a, b) => b.length - a.length)
/**
 * With the g flag, test and exec would remember a position between calls. Use this with match,
 * matchAll or search, or build a new pattern from its source as isSort does.
 */
export const SORT = new RegExp(
  `(?:${BRAND}的?)?(?:猫砂|(?:豆腐|矿|松木|水晶|膨润土|混合|木薯)砂|${SORTS.filter(word => word.length > 1).join('|')})`,
  'g',
)
/** "罐头", "猫砂" */
export const isSort = (said: string) => new RegExp(`^(?:${SORT.source})$`).test(said)
const AMOUNT = `${NUMBER}\\s*${PIECE}`
/**
 * May match nothing. It also takes the multiplication sign, so in "85g*6罐" the size is "85g*" and
 * "6罐" is left as the amount.
 */
const SIZE = `(?:${NUMBER}\\s*(?:kg|公斤|千克|g|克|斤|ml|毫升)\\s*(?:[*x×乘]\\s*)?)?`
const APART = [
  new RegExp(`${TASTE}(?=\\s*${SIZE}${AMOUNT})`, 'g'),
  new RegExp(`(?<=${AMOUNT})${TASTE}(?=$|[，,。；;\\s]|${AMOUNT})`, 'g'),
]

/** "鸡肉一罐68，兔肉一罐98": each taste has its own price. */
const PRICED = new RegExp(
  `${TASTE}${AMOUNT}\\s*${NUMBER}(?!\\s*(?:${PIECE.replace('块', '')}|kg|公斤|千克|g|克|斤|ml|毫升))`,
  'g',
)
export const eachPriced = (text: string) => (text.match(PRICED) ?? []).length > 1

/**
 * The callback takes its arguments by position, so NUMBER and PIECE must bring no capturing
 * groups. "罐头鸡肉味的三文鱼味的各十罐" becomes "罐头鸡肉味十罐三文鱼味十罐".
 */
const OF_EACH = new RegExp(
  `((?:${FLAVOUR}${TASTED}?的?[\\s、和]*){2,})(?:${NUMBER}种(?:口?味道?)?[，,\\s]*)?各(${AMOUNT})`,
)
/** "鸡肉味的三文鱼味的各十根" with how many there are of each. */
export const eachCounted = (text: string) =>
  text.replace(OF_EACH, (said, tastes: string, amount: string, at: number) =>
    // "牛肉鸡肉各一斤" is meat.
    text.slice(0, at).search(SORT) < 0
      ? said
      : tastes.replace(new RegExp(`(${FLAVOUR})${TASTED}?的?[\\s、和]*`, 'g'), `$1味${amount}`),
  )

/** "主食罐 鸡肉味 6罐 72元 鳕鱼味 6罐 78元" with its thing at each taste: so each has what is told of it. */
export function eachNamed(text: string) {
  for (const pattern of APART) {
    const tastes = [...text.matchAll(pattern)]
    const sort = [...text.matchAll(SORT)].findLast(({ index }) => index < (tastes[0]?.index ?? 0))
    // "猫条六支鸡肉味的，罐头四个牛肉的" are two things.
    const isOther = [...text.matchAll(SORT)].some(({ index }) => index > (tastes[0]?.index ?? 0))
    if (tastes.length < 2 || !sort || isOther) continue
    const end = sort.index + sort[0].length
    // The sort is cut from its place and put behind each taste: "鸡肉主食罐 6罐 72元 鳕鱼主食罐 6罐 78元".
    return text.slice(0, sort.index) + text.slice(end).replace(pattern, (_, taste: string) => taste + sort[0])
  }
}

const ELLIPTIC = new RegExp(
  `(${FLAVOUR})${TASTED}?的(?:也|是|有)*(?=\\s*${SIZE}${AMOUNT})|(?<=${AMOUNT}\\s*)(${FLAVOUR})${TASTED}?的(?=$|[，,。；;\\s])`,
  'g',
)
const TASTED_SORT = new RegExp(`${FLAVOUR}${TASTED}?的?(${SORT.source})`, 'g')
/** "羊肉罐头12罐，牛肉味的6罐" with what those are. */
export const withSorts = (text: string) =>
  text.replace(ELLIPTIC, (said, after: string | undefined, before: string | undefined, at: number) => {
    // The nearest sort with a taste before this place is borrowed, so "牛肉味的6罐" after "羊肉罐头12罐"
    // turns into "牛肉罐头6罐".
    const [, sort] = [...text.slice(0, at).matchAll(TASTED_SORT)].at(-1) ?? []
    return sort ? (after ?? before) + sort : said
  })

const BARE = new RegExp(`(${SORT.source})[：:，,\\s]+((?:${FLAVOUR}${TASTED}?的?\\s*\\d+[、，,\\s]*){2,})$`)
/** "罐头，鸡肉24，牛肉24" with what those numbers count. */
export const bareCounted = (text: string) =>
  text.replace(BARE, (_, sort: string, tastes: string) =>
    tastes.replace(new RegExp(`(${FLAVOUR})${TASTED}?的?\\s*(\\d+)`, 'g'), `$1${sort}$2个`),
  )

const REST = new RegExp(`(?:剩下|其余|其他|余下)的?(?:都|全)?是?(${FLAVOUR})${TASTED}?的?$`)
/** "三十六罐，金枪鱼二十罐，其余都是鸡肉" with how many those are. */
export function withRest(text: string) {
  const [said, taste] = REST.exec(text) ?? []
  const counts = [...text.matchAll(new RegExp(`(${NUMBER})([包袋罐盒瓶个支根条桶])`, 'g'))]
  const [all, ...told] = counts.map(([, count]) => numberOf(count!))
  // The first count is the total and the later ones are taken from it: 36 - 20 leaves 16, and the
  // ending becomes "鸡肉16罐".
  const rest = told.reduce((left, count) => left - count, all ?? 0)
  // Counts in different pieces can't be subtracted from each other, and a rest of zero or less
  // means that the first count was no total.
  if (!said || !told.length || rest <= 0 || new Set(counts.map(([, , piece]) => piece)).size > 1) return text
  const many = `${rest}${counts[0]![2]}`
  // The rest is written in the order the other tastes use, since byTaste reads one order at a
  // time. The new pattern has no g flag, so test starts at the beginning.
  const isCountFirst = new RegExp(EACH_TASTE[1]!.source).test(text)
  return text.replace(said, isCountFirst ? many + taste : `${taste}${many}`)
}

const ONE_TASTE = `${FLAVOUR}${TASTED}?的?`
const HALVES = new RegExp(
  `(?:${ONE_TASTE}[\\s、和跟]*){2}(?:各一?半|一半一半|对半)|(?:${ONE_TASTE}一半[\\s、和跟，,]*){2}|(?:一半是?${ONE_TASTE}[\\s、和跟，,]*){2}`,
)
/** "鸡肉的和金枪鱼的各一半", "一半鸡肉一半金枪鱼", and the text without it. */
export function halvesIn(text: string) {
  const [said] = HALVES.exec(text) ?? []
  // The order of the two tastes matters to inHalves, which gives the odd piece to the second: 5
  // become 2 and 3.
  return { text: said ? text.replace(said, '') : text, halves: said?.match(new RegExp(FLAVOUR, 'g')) ?? [] }
}

/** Half of a thing in each of two tastes. */
export const inHalves = (item: Item, tastes: readonly string[]) =>
  tastes.map((taste, index) => ({
    ...item,
    itemname: taste + item.itemname,
    stock_amount: Math.max(1, Math.floor((item.stock_amount + index) / 2)),
  }))

/**
 * $3 is the group inside TASTE, which holds only while SORT, NUMBER and PIECE capture nothing.
 * "罐头四个牛肉的" becomes "牛肉罐头四个".
 */
const AFTER = new RegExp(`(${SORT.source})(${AMOUNT})[\\s，,]*${TASTE}(?=$|[，,。；;\\s])`, 'g')
/** "猫条六支鸡肉味的，罐头四个牛肉的" with each taste in its name. */
export const tasteFirst = (text: string) => (new Set(text.match(SORT)).size > 1 ? text.replace(AFTER, '$3$1$2') : text)

const SUM = new RegExp(`${IN_ALL}(${NUMBER})(?=元|块|$|[，,。；;\\s])`)
/** What is told once of the same thing in several tastes is true of all: "两箱牛肉一箱三文鱼，一罐170克". */
export function alike(text: string, items: Item[]): Item[] {
  const [, sum] = SUM.exec(text) ?? []
  const pieces = items.reduce((all, { stock_amount }) => all + stock_amount, 0)
  // A sum is spread only if no item has a price yet. It is turned into hundredths and divided by
  // all pieces: 120 for 3 pieces is 4000 each.
  const price = sum && items.every(item => item.price < 0) ? { price: Math.round((numberOf(sum) * 100) / pieces) } : {}
  // A value goes to all items only if those that have one agree; two different weights stay where
  // they were told.
  const once = (['gram_weight', 'production_date', 'overdue_date', 'remind_date'] as const).flatMap(key => {
    const told = new Set(items.map(item => item[key]).filter(value => value > 0))
    return told.size === 1 ? [[key, [...told][0]]] : []
  })
  return items.map(item => ({ ...item, ...Object.fromEntries(once), ...price }))
}
