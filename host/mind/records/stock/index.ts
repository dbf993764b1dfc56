import { firstCharacters } from '../../../../api/characters'
import type { ReadItem } from '../../../../api/sentences'
import { partsOf, SURE, type Part, type Reading } from '../../parts'
import { doubtsIn, unreadIn } from '../../parts/doubts'
import { groupsOf, type Group } from '../../parts/groups'
import { NUMBER, numberOf } from '../../sentence/numbers'
import { PIECE, pieceOf, priceIn } from '../prices'
import { isBeside, nameOf, tastesLost, withoutMakers, withWholeMakers } from './called'
import { clauseOf } from '../clauses'
import { counted, givenIn } from './counted'
import { withCodes, withoutCodes } from './codes'
import { asSaid, restated } from './restated'
import { apart, dayOf } from './shelfLife'
import { bySize, isSized } from './sizes'
import { gramsOf } from './weights'
import {
  alike,
  byTaste,
  eachCounted,
  eachNamed,
  eachPriced,
  halvesIn,
  inHalves,
  isSort,
  isTaste,
  tasteFirst,
  withRest,
} from './tastes'

const number = new RegExp(NUMBER)
const numberIn = (said: string | undefined) => {
  const found = number.exec(said?.replaceAll(',', '').replace('俩', '两') ?? '')
  return found ? numberOf(found[0]) : undefined
}
export type Item = Omit<ReadItem, 'itembigclass' | 'itemclass'>

const heads = new Set(['名', '问', '出', '没'])
const SUM = /(?:一共|总共|合计|加起来|一套[，,]?)\s*$/
/** "买一罐送一罐，所以有两罐" */
const TOTAL = /(?:一共|总共|合计|加起来|所以就?|等于|相当于|到手)(?:是|有)?\s*$/
const ALL = /^(?:一共|总共|合计|加起来)/

const LOOKS = /[帮给]我(?:查|看)|查[查一]下?|^[查看](?:看|下)/
const ASKS = new RegExp(`[?？]$|(?:[没完够]了?|还有)吧$|${LOOKS.source}`)

const CAME = '(?:买|囤|补|收到|抢到|翻出|找出|[拿带]回来?)了?'
const WENT = '[扔送拆倒给完没光]|[用吃喝喂开][了掉]'
const COUNTED = new RegExp(`^(?:.*${CAME})?(${NUMBER}${PIECE})((?:(?!${WENT}).)+)$`)
/** "两袋猫粮" by itself came in, and so did "囤了两支驱跳蚤的滴剂": nothing says that it went. */
function split(part: Part): Part[] {
  // "盒马猫粮"
  if (part.is === '出' && isSort(part.said)) return [{ ...part, is: '名' }]
  const [, count, name] = (part.is === '出' && COUNTED.exec(part.said)) || []
  if (!count || !name) return [part]
  const middle = part.end - name.length
  return [
    { ...part, is: '数', said: count, at: middle - count.length, end: middle },
    { ...part, is: '名', said: name, at: middle },
  ]
}

/** What stands around a thing in its sentence. */
interface Around {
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
  if (!piece || (/[箱提]/.test(piece) && !counts.some(count => count.endsWith(piece)))) return much / stock_amount
  // "一箱24罐，每箱98" tells what a box did, and "一罐9.9" a can.
  return (each && !inside!.endsWith(piece) ? much / each : much) * paid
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

function itemOf(text: string, { head, parts }: Group, { names, isSum, boxful, today }: Around): Item {
  const isOnly = names.length < 2
  const about = (label: string) => parts.find(({ is }) => is === label)
  const said = (label: string) => about(label)?.said
  const size = said('规')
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
  const loose = /[粒颗抽张]$/.test(inside ?? '') ? inside : undefined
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
  // "两包共5公斤"
  const isOfAll = /(?:共|总共|合计|加起来)(?:是|有)?\s*$/.test(text.slice(0, about('规')?.at))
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

/** "里面牛肉和三文鱼都有" */
const MIXED = new RegExp(`^(?:(?!${NUMBER}${PIECE}).){0,8}(?:都有|混|双拼)`)

/** A taste by itself, told of the thing before it: "一包冻干，鹌鹑的", "鸡肉味的", "罐头两个，牛肉". */
function withTastes(text: string, parts: Part[]) {
  for (const [index, part] of parts.entries()) {
    const before = parts.slice(0, index).findLast(({ is }) => is === '名')
    const [from, to] = clauseOf(text, part)
    const isMixed = MIXED.test(text.slice(part.end, to))
    const isAlone = isTaste(part.said) && (isMixed || (from === part.at && to === text.length))
    const isOfBefore = part.said.endsWith('味') || (text[part.end] === '的' && part.said.length < 4) || isAlone
    // "金枪鱼加蟹肉的"
    const all = text.slice(part.at, to).replace(/的$/, '')
    const mixed = isTaste(all) ? all.replace(/[加和配拼]/g, '') : ''
    if (part.is === '名' && before && !isTaste(before.said) && (isOfBefore || mixed)) {
      part.is = '味'
      before.said = (mixed || part.said) + before.said
    }
  }
  return parts
}

/** "罐头" and "36块" are what they seem. */
const isPlain = ({ is, said }: Part) =>
  (is === '名' && (isSort(said) || isTaste(said))) || (is === '价' && new RegExp(`^${NUMBER}(?:元|块钱?)$`).test(said))

function readParts(text: string, pets: { petname: string }[]) {
  const marked = partsOf('stock', text, pets)
  const parts = marked.parts.length === 1 ? marked.parts.flatMap(split) : marked.parts
  for (const part of parts) {
    // "原味的"
    if (part.is === '名' && /^..+的$/.test(part.said))
      Object.assign(part, { said: part.said.slice(0, -1), end: part.end - 1 })
    // "鸡胸肉五块装冰箱了"
    if (part.is === '价' && /^[一二两三四五六七八九十\d]块$/.test(part.said) && text[part.end] === '装') part.is = '数'
    // "十块钱的鸡肝"
    if (part.is === '数' && part.said.endsWith('块') && text[part.end] === '钱') part.is = '价'
    // "速诺50mg的一盒"
    if (part.is === '每' && /(?:mg|毫克)$/i.test(part.said)) part.is = '规'
    if (isPlain(part)) part.sure = 1
    // "有效期写的2028.05" is no price.
    if (/^20\d\d[.年/-]\d/.test(part.said)) part.is = part.is === '产' ? '产' : '期'
    // "85g×24"
    if ((part.is === '价' || part.is === '单') && /[x×*]\s*$/i.test(text.slice(0, part.at)))
      Object.assign(part, { is: '数', said: `${part.said}个`, sure: 1 })
  }
  const told = counted(text, withTastes(text, withoutMakers(withWholeMakers(text, parts))))
  const perhaps = marked.perhaps.filter(({ at, end }) => !isBeside(text.slice(at, end)))
  // Where there is one thing, all is told of it.
  const names = told.parts.filter(({ is }) => is === '名')
  // "买猫粮送了俩罐头": how many stands right before what it counts.
  const isGift = ({ at }: Part) => /[送赠]了?$/.test(text.slice(0, at))
  const isOf = (count: Part, name: Part) =>
    count.is === '数' && name.at === count.end && (isGift(count) || marked.together(count, name) > 0.5)
  const isOther = (count: Part, name: Part) => names.some(next => next !== name && isOf(count, next))
  const together: Reading['together'] = (one, other) =>
    names.length < 2 || (names.includes(other) && isGift(one) && isOf(one, other))
      ? 1
      : isOther(one, other) || isOther(other, one)
        ? 0
        : marked.together(one, other)
  return { ...told, names, marked: parts, reading: { ...marked, perhaps, parts: told.parts, together } }
}

const plain = (name: string) => name.replace(/ .*/, '')
/** "布丁的猫粮一包，年糕的猫粮两包", but not "豆腐砂四包，豆腐砂一包19块9" */
function isMore(one: Group, other: Group) {
  const [count, again] = [one, other].map(({ parts }) => parts.find(({ is }) => is === '数')?.said)
  const [size, next] = [one, other].map(({ parts }) => parts.find(({ is }) => is === '规')?.said)
  const isPriceOfOne = /^[一1]/.test(again ?? '') && other.parts.some(({ is }) => is === '价' || is === '单')
  return !!count && !!again && (!isPriceOfOne || (!!size && !!next && size !== next))
}

/** "两包猫条，猫条是二十根装的" names one thing twice. */
const withoutTwins = (items: Item[], groups: Group[]) =>
  items.filter((item, index) => {
    const first = items.findIndex(({ itemname }) => plain(itemname) === plain(item.itemname))
    if (first === index || isMore(groups[first]!, groups[index]!)) return true
    const known = items[first]!
    if (item.itemname.length > known.itemname.length) known.itemname = item.itemname
    known.stock_amount = Math.max(known.stock_amount, item.stock_amount)
    for (const key of ['price', 'gram_weight', 'production_date', 'overdue_date', 'remind_date'] as const)
      if (known[key] < 0) known[key] = item[key]
    return false
  })

/** "猫草种子两袋加一个盆": small things that nobody marked */
const SMALL = new RegExp(`(?:加|和|还有|以及)${NUMBER}${PIECE}[^\\s，,。；;\\d]{1,3}`, 'g')

/** What can't be written down, or was left out. */
function unwritten(text: string, { parts }: Reading, groups: Group[], items: Item[]) {
  const clause = (part: Part) => text.slice(...clauseOf(text, part))
  // "猫条 罐头 冻干", where nobody marked the last
  const sorts = text
    .split(/[\s，,。；;、]+/)
    .filter(piece => isSort(piece) && !items.some(item => item.itemname.includes(piece)))
  const small = [...text.matchAll(SMALL)].filter(({ 0: said, index }) =>
    parts.every(({ at, end }) => end <= index || at >= index + said.length),
  )
  const told = groups.flatMap(({ parts: own }, index) => {
    // "有效期两年": from when?
    const keeps = items[index]!.overdue_date < 0 ? own.filter(({ is }) => is === '保' || is === '期') : []
    // "三个85克三个170克"
    const more = ['规', '期'].flatMap(label => own.filter(({ is }) => is === label).slice(1))
    return [...keeps, ...more]
  })
  return [...(items.length ? sorts : []), ...small.map(([said]) => said), ...told.map(clause), ...givenIn(text)]
}

/** What nobody marked, and yet tells something: "六十一", "开封后三个月内用完" */
const TELLS = /\d|[一二两三四五六七八九十百]{2}|[一二两三四五六七八九十半](?:个月|年|天|周)/

function readThings(text: string, today: string, pets: { petname: string }[]) {
  const { reading, names, marked, others, isGone } = readParts(text, pets)
  const groups = groupsOf(reading, heads)
  const has = (label: string) => groups.some(({ head }) => head.is === label)
  const named = groups.filter(({ head }) => head.is === '名')
  // Of "猫条20支，冻干两桶，一共99" nobody knows what each of them cost.
  const sums = reading.parts.filter(part => {
    const [from, to] = clauseOf(text, part)
    const own = named.filter(({ head }) => head.at >= from && head.end <= to)
    return named.length > 1 && own.length !== 1 && part.is === '价' && SUM.test(text.slice(0, part.at))
  })
  // "两箱牛肉一箱三文鱼，一箱24罐"
  const [inEach, ...more] = reading.parts.filter(({ is, at }) => is === '每' && /[一每]箱\s*$/.test(text.slice(0, at)))
  // "你帮我看看还有几个"
  const isCounted = reading.parts.some(({ is }) => is === '数' || is === '价')
  // "我记得囤了好多冻干，是不是吃光了"
  const isQuestion = LOOKS.test(text) || (has('问') && !isCounted)
  const things = isQuestion || isGone ? [] : named
  const items = things.map(group =>
    itemOf(text, group, {
      names,
      isSum: part => sums.some(({ at }) => at === part.at),
      boxful: more.length ? undefined : inEach?.said,
      today,
    }),
  )
  const left = [...others, ...sums].map(part => text.slice(...clauseOf(text, part)))
  const overseen = unreadIn(text, marked).filter(piece => TELLS.test(piece))
  return {
    asks: has('问') || ASKS.test(text),
    takes: has('出') || isGone,
    doubtful: [...doubtsIn(text, reading), ...left, ...overseen, ...unwritten(text, reading, things, items)],
    items: withoutTwins(items, things),
  }
}

const EACH = new RegExp(`[^\\s，,。；;]*各(?:买|拿|要|囤|来)?了?${NUMBER}${PIECE}`)

/** What a sentence wants of the cupboard: to put something in, to look there, or to take something out. */
export function readStock(said: string, today: string, pets: { petname: string }[] = []) {
  const { text: bare, codes } = withoutCodes(said)
  const { text: whole, halves } = halvesIn(withRest(bare))
  const { text, vague } = restated(tasteFirst(eachCounted(whole)), today, pets)
  const read = readThings(text, today, pets)
  const sizes = bySize(text, read.items)
  const tastes = eachPriced(text) ? undefined : (sizes ?? byTaste(text, read.items))
  const named = tastes ? undefined : eachNamed(text)
  const { asks, takes, doubtful, ...best } = named ? readThings(named, today, pets) : read
  const alikes = named ? best.items : tastes
  const all = alikes ? alike(text, alikes) : best.items
  const items = halves.length && all.length === 1 ? inHalves(all[0]!, halves) : all
  const lost = tastesLost(
    said,
    items.map(({ itemname }) => itemname),
  )
  // What all cost is shared where they are alike.
  const open = alikes && all.every(({ price }) => price >= 0) ? doubtful.filter(piece => !ALL.test(piece)) : doubtful
  const unsized = sizes ? open.filter(piece => !isSized(piece)) : open
  // "碘伏棉签纱布各一包" are several, whichever.
  const several = items.length < 2 ? (EACH.exec(text)?.[0] ?? []) : []
  const pieces = [...unsized, ...vague, ...lost, ...several].map(piece => asSaid(piece, said))
  return { items: withCodes(items, codes), asks, takes, doubtful: [...new Set(pieces)] }
}
