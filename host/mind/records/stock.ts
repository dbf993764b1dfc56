/*
 * Reads what a sentence says of the cupboard into items with amount, price per piece, weight and
 * dates. The marked parts are first relabelled in place, then grouped around the names, and each
 * group becomes one item; this order matters, since the relabelling decides what is a name and
 * whether there is only one. Afterwards items of the same name are merged, and a single item told
 * in several tastes is divided. Dates are YYYYMMDD strings until they are stored as numbers, and
 * -1 stands for whatever wasn't told. Clauses that couldn't be settled come back as doubtful.
 */
import { firstCharacters } from '../../../api/characters'
import type { ReadItem } from '../../../api/sentences'
import { dayAfter } from '../../core/time'
import { partsOf, type Part } from '../parts'
import { doubtsIn, unreadIn } from '../parts/doubts'
import { groupsOf, type Group } from '../parts/groups'
import { daysIn, monthBefore } from '../sentence/days'
import { NUMBER, numberOf } from '../sentence/numbers'
import { PIECE, pieceOf, priceIn } from './prices'
import { clauseOf } from './clauses'

/**
 * NUMBER may hold no capturing group of its own, as the patterns built on it read their groups by
 * position.
 */
const N = `(${NUMBER})`
const unitDays: Record<string, number> = { 天: 1, 日: 1, 周: 7 }

/** A day so many months, or so many days, before or after another. */
function move(day: string, amount: number, unit: string) {
  // Halves are rounded to whole days: "一周半" is 1.5 × 7 = 10.5, so 11 days ahead. Months and years
  // have no fixed length and are handled below.
  if (unit !== '月' && unit !== '年') return dayAfter(day, Math.round(amount * unitDays[unit]!))
  const month = monthBefore(day, -Math.round(unit === '年' ? amount * 12 : amount))
  const last = dayAfter(monthBefore(month, -1), -1)
  // The day is cut to the last one of the month arrived at: a month after 20240131 is 20240229.
  return month.slice(0, 6) + (day.slice(6) > last.slice(6) ? last.slice(6) : day.slice(6))
}

const two = (number: number) => String(number).padStart(2, '0')

/** Writes "明年6月到期", "6月到期" and "三个月后过期" with their year. */
function withYears(text: string, today: string) {
  // The steps build on each other. Numbers become digits before 明年 is replaced, because that step
  // wants a digit next, and a month that has its year by then is passed over by the step for bare
  // months.
  const year = Number(today.slice(0, 4))
  return text
    .replace(/(?<!\d)(2\d|3\d)年(?=\d{1,2}月)/g, '20$1年')
    .replace(new RegExp(`(?<=年的?)${N}(?=月)`, 'g'), number => String(numberOf(number)))
    .replace(
      /(今年|明年|后年)\s*(?:的|年)?(?=\d)/g,
      word => ` ${year + ['今年', '明年', '后年'].indexOf(word.slice(0, 2))}年`,
    )
    .replace(
      /(?<!年|\d)(\d{1,2})月(?:(\d{1,2})[日号])?(?=到期|过期|生产|出厂)/g,
      (said, month: string, day: string, at: number) => {
        const ends = /^[到过]/.test(text.slice(at + said.length))
        // Month and day are compared as four digits, with the first where no day was said. On
        // 20250910, "6月到期" is past and so means 2026, while "6月生产" means 2025 and "11月生产" 2024.
        const past = two(Number(month)) + two(Number(day ?? 1)) < today.slice(4)
        return `${year + (ends ? (past ? 1 : 0) : past ? 0 : -1)}年${said}`
      },
    )
    .replace(
      new RegExp(`(?:还有)?${N}(天|周|个月|年)(?:以?后)?(?:就|才|快)?(?=到期|过期)`, 'g'),
      (_, much: string, unit: string) => {
        const day = move(today, numberOf(much), unit.replace('个', ''))
        return `${day.slice(0, 4)}年${day.slice(4, 6)}月${day.slice(6)}日`
      },
    )
}

const DATE = /(\d{4})\s*(?:年|[-/.])?\s*(\d{1,2})\s*(?:月|[-/.])?\s*(?:(\d{1,2})[日号]?)?/
/** The day that a piece like "明年6月" tells of something that expires or was made. */
function dayOf(said: string | undefined, what: '到期' | '生产', today: string) {
  // "27年底"
  const [, late] = /(\d\d)年底/.exec(said ?? '') ?? []
  // The last day of that year, whether it expires or was made then.
  if (late) return `20${late}1231`
  const spelled = said
    ?.replace('月份', '月')
    // "27.3.15"
    .replace(/^(\D*)(?=[23]\d[./-]\d{1,2}(?:[./-]|$))/, '$120')
    .replace(new RegExp(`${NUMBER}(?=[月日号])`, 'g'), number => String(numberOf(number)))
  // `what` is appended because the steps in withYears look for 到期 or 生产 right behind the date. For
  // the same reason "6月5" first gets its 日. A missing day is read as the first.
  const [, year, month, day = '1'] =
    DATE.exec(withYears(`${spelled?.replace(/(月\d{1,2})$/, '$1日') ?? ''}${what}`, today)) ?? []
  // "明年八月底"
  const ends = /月底|月末/.test(said ?? '')
  const first = `${year}${month?.padStart(2, '0')}`
  // For the end of a month it goes one month on and one day back: 20260801, 20260901, 20260831. A
  // month above 12 is no date and falls through.
  if (year && Number(month) <= 12)
    return ends ? dayAfter(move(`${first}01`, 1, '月'), -1) : first + day.padStart(2, '0')
  // "上个月生产的"
  return said && what === '生产' ? daysIn(said, today)?.first : undefined
}

const long = new RegExp(`${N}\\s*个?(半)?(天|日|周|月|年)(半)?`)
/** A day so much before or after another, as "一年半" says it. */
function apart(day: string | undefined, said: string | undefined, way: 1 | -1) {
  const [, much, half, unit, more] = long.exec(said ?? '') ?? []
  // 半 may stand before or after the unit. "一年半" is 1.5 × 12 = 18 months, so 20250310 becomes
  // 20260910. Without a day or a number there is no result.
  return day && much ? move(day, way * (numberOf(much) + (half || more ? 0.5 : 0)), unit!) : undefined
}

const number = new RegExp(NUMBER)
const DOZEN = /[一1]打/
/**
 * Commas go first, so "1,280" is 1280 and not 1. Nothing found gives undefined, which callers keep
 * apart from 0.
 */
const numberIn = (said: string | undefined) => {
  const found = number.exec(said?.replaceAll(',', '').replace('俩', '两').replace(DOZEN, '12') ?? '')
  return found ? numberOf(found[0]) : undefined
}
const weight = new RegExp(`${N}\\s*(kg|公斤|千克|g|克|斤)(半)?`, 'i')
function gramsOf(said: string | undefined) {
  const [, much, unit, half] = weight.exec(said ?? '') ?? []
  // Whatever is neither grams nor 斤 is a kilogram here, as the pattern allows no other unit. "2斤半"
  // is 2.5 × 500 = 1250, and -1 means that no weight was told.
  const grams = /^(?:g|克)$/i.test(unit ?? '') ? 1 : unit === '斤' ? 500 : 1000
  return much ? Math.round((numberOf(much) + (half ? 0.5 : 0)) * grams) : -1
}

export type Item = Omit<ReadItem, 'itembigclass' | 'itemclass'>

const FLAVOUR =
  '(?:鸡[肉胸]?|火鸡|牛肉?|鸭肉?|羊肉?|兔肉?|鹿肉|鹌鹑|三文鱼|金枪鱼|吞拿鱼?|鳕鱼|鲭鱼|海鱼|鱼肉?|虾肉?|蟹肉|原味|绿茶|玉米|奶香|无香|水蜜桃|白桃|柠檬|活性炭)'
const TASTE = new RegExp(`(${FLAVOUR})(?:味儿?|口味)(?=的|$|[，,。；;\\s])`)
/** "鸡肉的20支三文鱼的20支", "四包鸡肉的两包鱼的" */
const EACH_TASTE = [
  new RegExp(`(?<taste>${FLAVOUR})(?:味儿?|口味)?的?(?<count>${NUMBER})${PIECE}`, 'g'),
  new RegExp(`(?<count>${NUMBER})${PIECE}(?<taste>${FLAVOUR})(?:味儿?|口味)?的?`, 'g'),
]

const ONE_PRICE = new RegExp(`单价|每${PIECE}`)
/** The same thing in several tastes is several things, with as many of each as was said. */
function byTaste(text: string, items: Item[]): Item[] {
  // The sentence is tried in both orders, taste first and count first, and the one that finds more
  // pairs is taken.
  const found = EACH_TASTE.map(pattern => [...text.matchAll(pattern)]).toSorted((a, b) => b.length - a.length)[0]!
  const tastes = found.map(({ groups }) => ({ taste: groups!.taste!, count: numberOf(groups!.count!) }))
  const isTaste = ({ itemname }: Item) => new RegExp(`^${FLAVOUR}(?:味儿?|口味)?$`).test(itemname)
  const [item, ...others] = items.filter(each => !isTaste(each))
  if (tastes.length < 2 || !item || others.length) return items
  const sum = tastes.reduce((all, { count }) => all + count, 0)
  // If 20 pieces were read at 400 each but the tastes add up to 40, the price becomes 400 × 20 /
  // 40 = 200. A price said for each piece, or an unknown one, stays as it is.
  const all = Math.max(item.stock_amount, sum)
  // Told of all, it was divided by too few.
  const price = item.price < 0 || ONE_PRICE.test(text) ? item.price : (item.price * item.stock_amount) / all
  const name = item.itemname.replace(new RegExp(`^${FLAVOUR}+(?=..)`), '')
  // The counts may be of boxes while the item counts cans. One box each of two tastes, with 48
  // cans in all, gives 1 × 48 / 2 = 24 of each.
  return tastes.map(({ taste, count }) => ({
    ...item,
    itemname: taste + name,
    stock_amount: Math.max(1, Math.round((count * all) / sum)),
    price: Math.round(price),
  }))
}

/**
 * Only 名 becomes an item. 问 and 出 are reported as `asks` and `takes`, and 没 does neither.
 */
const heads = new Set(['名', '问', '出', '没'])
const SUM = /(?:一共|总共|合计|加起来)\s*$/

const LOOKS = /[帮给]我(?:查|看)|查[查一]下?|^[查看](?:看|下)/
const ASKS = new RegExp(`[?？]$|${LOOKS.source}`)

/**
 * The name may hold no word for using up or throwing away, so "两袋吃完了" stays one part that tells of
 * taking out.
 */
const COUNTED = new RegExp(`^(${NUMBER}${PIECE})([^用吃喝扔送拆开完没光倒]+)$`)
/** "两袋猫粮" by itself came in: nothing says that it went. */
function split(part: Part): Part[] {
  const [, count, name] = (part.is === '出' && COUNTED.exec(part.said)) || []
  if (!count || !name) return [part]
  // The pattern is anchored at the start, so the length of the count gives the place of the name.
  // Both halves keep true positions in the text, which later steps slice by.
  const middle = part.at + count.length
  return [
    { ...part, is: '数', said: count, end: middle },
    { ...part, is: '名', said: name, at: middle },
  ]
}

/** What stands around a thing in its sentence. */
interface Around {
  /** It is the only one. */
  isOnly: boolean
  /** A price is that of several things. */
  isSum(price: Pick<Part, 'at'>): boolean
  /** How many there are in every box. */
  boxful?: string
  today: string
}

/** What one of them cost; nothing where no number tells it. */
function priceOfOne(
  text: string,
  part: Pick<Part, 'at' | 'end' | 'said'>,
  { counts, inside, each, stock_amount }: { counts: string[]; inside?: string; each?: number; stock_amount: number },
) {
  const much = numberIn(part.said)
  if (much === undefined) return
  // "两袋49.8" names no piece for its price: 49.8 / 2 = 24.9. "24罐，一箱165" counts no box, so 165 /
  // 24. "一箱24罐，每箱98" does count one, and the price is divided by the content alone: 98 / 24.
  // `inside` is set wherever `each` is.
  const piece = pieceOf(text, part)
  // "两袋49.8" tells what both cost, and of "24罐，一箱165" all are in one.
  if (!piece || (/[箱提]/.test(piece) && !counts.some(count => count.endsWith(piece)))) return much / stock_amount
  // "一箱24罐，每箱98" tells what a box did, and "一罐9.9" a can.
  return each && !inside!.endsWith(piece) ? much / each : much
}

/**
 * Builds one item from a group. What is said of the whole sentence, like a taste, a gift or an
 * unmarked price, is used only where the item is the only one, since otherwise it might belong to
 * another.
 */
function itemOf(text: string, { head, parts }: Group, { isOnly, isSum, boxful, today }: Around): Item {
  const about = (label: string) => parts.find(({ is }) => is === label)
  const said = (label: string) => about(label)?.said
  const size = said('规')
  const counts = parts.filter(({ is }) => is === '数').map(part => part.said)
  // "500克一桶，买了两桶"
  const several = counts.find(count => !/^[一1]/.test(count) && count.at(-1) === counts[0]!.at(-1))
  // Where a later count repeats the piece of the first with a larger number, it alone is the
  // amount. Otherwise the first count is the packs, and the second may tell what is in each.
  const [packed, piecesIn] = several ? [several] : counts
  // "买两盒送一盒"
  const [, free] = new RegExp(`送(${NUMBER})${packed?.at(-1) ?? '$^'}(?=$|[，,。；;\\s])`).exec(text) ?? []
  // No count means one. "买两盒送一盒" is 2 + 1 = 3, and the price is then spread over the free one too.
  const packs = (numberIn(packed) ?? 1) + (isOnly && free ? numberOf(free) : 0)
  // "一箱，24罐"
  const inside =
    said('每') ??
    (/[箱盒提]$/.test(packed ?? '') ? (piecesIn ?? (packed!.endsWith('箱') ? boxful : undefined)) : undefined)
  // "六个餐包，鸡肉味的"
  const name = head.said.replace(/^(?:入库|囤了?|买了?|进了?)(?=.{2})/, '')
  const [, taste = ''] = (isOnly && TASTE.exec(text)) || []
  const flavour = head.said.includes(taste) ? '' : taste
  // "一瓶120粒" is one bottle.
  const loose = /[粒颗抽张]$/.test(inside ?? '') ? inside : undefined
  const each = loose ? undefined : numberIn(inside)
  // "半箱，大概五十根" are fifty.
  const stock_amount = Math.max(1, Math.round(packs < 1 && each ? each : packs * (each ?? 1)))
  const part = about('单') ?? about('价') ?? (isOnly ? priceIn(text) : undefined)
  // A price for several things is left out, so the item gets -1 rather than a wrong share.
  const price = part && !isSum(part) ? priceOfOne(text, part, { counts, inside, each, stock_amount }) : undefined
  // A reduction is spread over all pieces: 20 off 40 pieces is 0.5 from each.
  const less = (numberIn(said('减')) ?? 0) / stock_amount
  const produced = dayOf(said('产'), '生产', today)
  // A date that was told wins; only without one is it reckoned from the day of production and how
  // long the thing keeps. The reminder counts back from here, so without this date there is none.
  const overdue = dayOf(said('期'), '到期', today) ?? apart(produced, said('保'), 1)
  return {
    // "6升" is no weight, and worth knowing.
    itemname: firstCharacters(
      [flavour + name, loose, size && gramsOf(size) < 0 ? size : ''].filter(Boolean).join(' '),
      24,
    ),
    stock_amount,
    price: price === undefined ? -1 : Math.round((price - less) * 100),
    gram_weight: gramsOf(size),
    production_date: Number(produced ?? -1),
    overdue_date: Number(overdue ?? -1),
    remind_date: Number(apart(overdue, said('醒'), -1) ?? -1),
  }
}

/** What a sentence wants of the cupboard: to put something in, to look there, or to take something out. */
export function readStock(text: string, today: string, pets: { petname: string }[] = []) {
  const marked = partsOf('stock', text, pets)
  // Only a sentence that consists of one single part is split. Beside other parts, a count with
  // its name may well tell of something taken out.
  const reading = marked.parts.length === 1 ? { ...marked, parts: marked.parts.flatMap(split) } : marked
  // "有效期写的2028.05" is no price.
  for (const part of reading.parts) if (/^20\d\d[.年/-]\d/.test(part.said)) part.is = part.is === '产' ? '产' : '期'
  // "85g×24"
  for (const part of reading.parts)
    if (part.is === '价' && /[x×*]\s*$/i.test(text.slice(0, part.at)))
      Object.assign(part, { is: '数', said: `${part.said}个` })
  // "一包冻干，鹌鹑的", "鸡肉味的"
  for (const [index, part] of reading.parts.entries()) {
    // "一包冻干，鹌鹑的" becomes "鹌鹑冻干". The taste loses its label 名, so it starts no group of its own and
    // the sentence still counts as naming one thing.
    const before = reading.parts.slice(0, index).findLast(({ is }) => is === '名')
    const isTaste = part.said.endsWith('味') || (text[part.end] === '的' && part.said.length < 4)
    if (part.is === '名' && before && isTaste) {
      part.is = '味'
      before.said = part.said + before.said
    }
  }
  // Where there is one thing, all is told of it.
  const isOnly = reading.parts.filter(({ is }) => is === '名').length < 2
  const linked = isOnly ? { ...reading, together: () => 1 } : reading
  const groups = groupsOf(linked, heads)
  const has = (label: string) => groups.some(({ head }) => head.is === label)
  const named = groups.filter(({ head }) => head.is === '名')
  // Of "猫条20支，冻干两桶，一共99" nobody knows what each of them cost.
  const sums = reading.parts.filter(part => {
    const [from, to] = clauseOf(text, part)
    const own = named.filter(({ head }) => head.at >= from && head.end <= to)
    // A total is shared unless its own clause names exactly one thing. "一共99" in a clause by
    // itself names none, so neither item gets that price.
    return named.length > 1 && own.length !== 1 && part.is === '价' && SUM.test(text.slice(0, part.at))
  })
  // "两箱牛肉一箱三文鱼，一箱24罐"
  const [inEach, ...more] = reading.parts.filter(({ is, at }) => is === '每' && /[一每]箱\s*$/.test(text.slice(0, at)))
  // "你帮我看看还有几个"
  const isCounted = reading.parts.some(({ is }) => is === '数' || is === '价')
  // "我记得囤了好多冻干，是不是吃光了"
  const isQuestion = LOOKS.test(text) || (has('问') && !isCounted)
  // A question puts nothing in. The content of a box is passed on only where the sentence tells it
  // once; with two such counts nobody knows which box is meant.
  const items = (isQuestion ? [] : named).map(group =>
    itemOf(text, group, {
      isOnly,
      // Compared by place, since a price found by priceIn is not one of the marked parts.
      isSum: part => sums.some(({ at }) => at === part.at),
      boxful: more.length ? undefined : inEach?.said,
      today,
    }),
  )
  // Names carry their size or loose count behind a space, which has to go before two of them are
  // compared.
  const plain = (name: string) => name.replace(/ .*/, '')
  // "两包猫条，猫条是二十根装的" names one thing twice.
  const merged = items.filter((item, index) => {
    const first = items.findIndex(({ itemname }) => plain(itemname) === plain(item.itemname))
    if (first === index) return true
    // The kept item is changed while the later one is filtered out. Its larger amount wins instead
    // of being added, as one thing told twice is no second purchase, and only values still unknown
    // are filled in.
    const known = items[first]!
    if (item.itemname.length > known.itemname.length) known.itemname = item.itemname
    known.stock_amount = Math.max(known.stock_amount, item.stock_amount)
    for (const key of ['price', 'gram_weight', 'production_date', 'overdue_date', 'remind_date'] as const)
      if (known[key] < 0) known[key] = item[key]
    return false
  })
  const unsplit = sums.map(part => text.slice(...clauseOf(text, part)))
  // Unread pieces are reported only if they hold a digit or two Chinese numerals in a row. A lone
  // 一 is too common in plain speech to mean an amount.
  const overseen = unreadIn(text, reading.parts).filter(piece => /\d|[一二两三四五六七八九十百]{2}/.test(piece))
  const doubtful = [...new Set([...doubtsIn(text, linked), ...unsplit, ...overseen])]
  // The tastes are divided last, because byTaste works only where one real item is left after
  // merging.
  return { items: byTaste(text, merged), asks: has('问') || ASKS.test(text), takes: has('出'), doubtful }
}
