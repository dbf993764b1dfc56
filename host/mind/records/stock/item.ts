import { firstCharacters } from '../../../../api/characters'
import type { ReadItem } from '../../../../api/sentences'
import { SURE, type Part } from '../../parts'
import type { Group } from '../../parts/groups'
import { NUMBER, numberOf } from '../../sentence/numbers'
import { MEASURE, PIECE, pieceOf, priceIn } from '../prices'
import { nameOf } from './called'
import { apart, dayOf } from './shelfLife'
import { gramsOf } from './weights'

const number = new RegExp(NUMBER)
const numberIn = (said: string | undefined) => {
  const found = number.exec(said?.replaceAll(',', '').replace('俩', '两') ?? '')
  return found ? numberOf(found[0]) : undefined
}
export type Item = Omit<ReadItem, 'itembigclass' | 'itemclass'>

/** "买一罐送一罐，所以有两罐", but not "补了4包，现在一共6包" */
const TOTAL = /(?<!现在|目前|家里|这下)(?:一共|总共|合计|加起来|所以就?|等于|相当于|到手|得了)(?:是|有)?\s*$/
/** What stands around a thing in its sentence. */
export interface Around {
  /** All that the sentence names. */
  names: Part[]
  /** A price is that of several things. */
  isSum(price: Pick<Part, 'at'>): boolean
  /** How many there are in every box. */
  boxful?: string
  today: string
}

const DEAL = new RegExp(`特价|现[在价]|打折|[一二三四五六七八九]折|买${NUMBER}${PIECE}?[送赠]`)
const BOUGHT_LATER = new RegExp(`[，,。；;\\s]\\s*(?:我|就|又|一共|一次)*[买拿要囤来入抢]了?${NUMBER}${PIECE}`)
/** A price as it was said; what it is, only where it was marked. */
type Price = Pick<Part, 'at' | 'end' | 'said'> & Partial<Part>
/** "三块的猫条买了十根", but not "五百块钱的罐头" */
const SUCH = new RegExp(`^的[^，,。；;\\s]+?[，,\\s]*[我又就]?[买拿要囤]了?${NUMBER}${PIECE}`)
/** "罐头9块，买了20罐": told before how many were bought, it's the price of one. */
const isOfOne = (text: string, { end, said, is, sure = 0 }: Price) =>
  (!said.endsWith('钱') && SUCH.test(text.slice(end))) ||
  (BOUGHT_LATER.test(text.slice(end)) && ((is === '单' && sure > SURE) || DEAL.test(text)))

interface Amounts {
  counts: string[]
  inside?: string
  each?: number
  stock_amount: number
  /** How much of it was paid for: of "买两袋送一袋", two thirds. */
  paid: number
}

/** What one of them cost; nothing where no number tells it. */
function priceOfOne(text: string, part: Price, { counts, inside, each, stock_amount, paid }: Amounts) {
  const much = numberIn(part.said)
  if (much === undefined) return
  const piece = pieceOf(text, part) ?? (isOfOne(text, part) ? counts[0]?.at(-1) : undefined)
  // "两袋49.8" tells what both cost, and of "24罐，一箱165" all are in one.
  const isOfAll =
    (piece === '组' && !counts.some(count => /^[^一1].*组$/.test(count))) ||
    (piece && /[箱提]/.test(piece) && !counts.some(count => count.endsWith(piece)))
  if (!piece || isOfAll) return much / stock_amount
  // "一箱24罐，每箱98" tells what a box did, and "一罐9.9" a can.
  // "买二送一，每瓶合53" has shared it out already.
  const isShared = /合\s*$/.test(text.slice(0, part.at))
  return (each && !inside!.endsWith(piece) ? much / each : much) * (isShared ? 1 : paid)
}

/** "半箱，大概五十根" are fifty, and of "24罐装，买了半箱" there's half. */
function isWhole(text: string, inside: Part | undefined, count: Part | undefined) {
  const before = inside ? text.slice(0, inside.at) : ''
  return !inside || !count || inside.at < count.at || new RegExp(`[一每整]${PIECE}\\s*(?:有|是|装)?$`).test(before)
}

const INSIDE = new RegExp(`(${NUMBER}[只双块张颗个支条根])装`)
/** "三只装的弹力球买了两盒", where nobody marked what a box holds */
function unmarkedInside(text: string, parts: Part[]) {
  const found = INSIDE.exec(text)
  return found && parts.every(({ at, end }) => end <= found.index || at >= found.index + found[0].length)
    ? found[1]
    : undefined
}

const SIZED = new RegExp(`${NUMBER}\\s*${MEASURE}(?=装|的?那种|的(?:$|[，,。；;\\s]))`, 'i')
/** "豆腐砂四包，六升的那种", where nobody marked the size */
const unmarkedSize = (text: string) => SIZED.exec(text)?.[0]

/** A thing of the cupboard, by all that is told of it. */
export function itemOf(text: string, { head, parts }: Group, { names, isSum, boxful, today }: Around): Item {
  const isOnly = names.length < 2
  const about = (label: string) => parts.find(({ is }) => is === label)
  const said = (label: string) => about(label)?.said
  const size = said('规') ?? (isOnly ? unmarkedSize(text) : undefined)
  const amounts = parts.filter(({ is }) => is === '数')
  const counts = amounts.map(part => part.said)
  // "500克一桶，买了两桶"
  const several = counts.find(count => !/^[一1]/.test(count) && count.at(-1) === counts[0]!.at(-1))
  // "到了12个，还送了两个，总共14个"
  const total = amounts.find(part => TOTAL.test(text.slice(0, part.at)) && part.said.at(-1) === counts[0]!.at(-1))
  const [packed, piecesIn] = total ? [total.said] : several ? [several] : counts
  // "买两盒送一盒"
  const gift = new RegExp(`送了?(${NUMBER})${packed?.at(-1) ?? '$^'}(?=$|[，,。；;\\s])`).exec(text)
  // "买一盒送一盒，拿了四盒" tells the deal first.
  const isDeal = gift && amounts.some(({ at, said }) => at > gift.index + 2 && said === packed && !/^[一1]/.test(said))
  const free = isDeal ? undefined : gift?.[1]
  // "一箱，24罐"
  const inside =
    said('每') ??
    (isOnly && packed ? unmarkedInside(text, parts) : undefined) ??
    (/[箱盒提]$/.test(packed ?? '') ? (piecesIn ?? (packed!.endsWith('箱') ? boxful : undefined)) : undefined)
  // "一瓶120粒" is one bottle.
  const loose =
    /[粒颗抽张]$/.test(inside ?? '') || (packed?.endsWith('瓶') && inside?.endsWith('片')) ? inside : undefined
  const each = loose ? undefined : numberIn(inside)
  // "一箱半"
  const half = each && packed && new RegExp(`${PIECE}半$`).test(packed) ? 0.5 : 0
  const bought = (numberIn(packed) ?? 1) + half
  const packs = bought + (isOnly && free && !total ? numberOf(free) : 0)
  const isAll = packs < 1 && each && !isWhole(text, about('每'), about('数'))
  const stock_amount = Math.max(1, Math.round(isAll ? each : packs * (each ?? 1)))
  const part = about('单') ?? about('价') ?? (isOnly ? priceIn(text, amounts) : undefined)
  const price =
    part && !isSum(part)
      ? priceOfOne(text, part, { counts, inside, each, stock_amount, paid: bought / packs })
      : undefined
  const grams = gramsOf(size)
  // "两包共5公斤", "5斤生骨肉分成十盒"
  const isOfAll =
    /(?:共|总共|合计|加起来)(?:是|有)?\s*$/.test(text.slice(0, about('规')?.at)) ||
    /分[成了装]+$/.test(text.slice(about('规')?.end, about('数')?.at))
  const less = (numberIn(said('减')) ?? 0) / stock_amount
  const produced = dayOf(said('产'), '生产', today)
  const overdue = dayOf(said('期'), '到期', today) ?? apart(produced, said('保'), 1)
  return {
    // "6升" is no weight, and worth knowing.
    itemname: firstCharacters(
      [nameOf(text, head, names, packed), loose, size && grams < 0 ? size : ''].filter(Boolean).join(' '),
      24,
    ),
    stock_amount,
    price: price === undefined ? -1 : Math.round((price - less) * 100),
    gram_weight: isOfAll && grams > 0 ? Math.round(grams / stock_amount) : grams,
    production_date: Number(produced ?? -1),
    overdue_date: Number(overdue ?? -1),
    remind_date: Number(apart(overdue, said('醒'), -1) ?? -1),
  }
}
