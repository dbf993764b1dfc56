/*
 * Turns a sentence about supplies into items for the cupboard, flags for what the sentence wants,
 * and pieces of text that stay in doubt. The sentence is first rewritten step by step into plainer
 * wording, then split into marked parts, grouped around the things named, and each group becomes
 * an item. The same telling can run again on another reading, so that readings are compared by the
 * items they give. Afterwards one item may be split by size, taste or name, and doubts which the
 * finished items already answer are dropped.
 */
import { partsOf, type Reading } from '../../parts'
import { doubtsIn, unreadIn } from '../../parts/doubts'
import { groupsOf } from '../../parts/groups'
import { daysNamed } from '../../sentence/days'
import { NUMBER, numberOf } from '../../sentence/numbers'
import { clauseOf } from '../clauses'
import { IN_ALL, PIECE } from '../prices'
import { tastesLost } from './called'
import { withCodes, withoutCodes } from './codes'
import { itemOf, type Item } from './item'
import { readParts } from './parts'
import { asSaid, isOnlyAll, restated } from './restated'
import { bySize, isSized } from './sizes'
import {
  alike,
  bareCounted,
  byTaste,
  eachCounted,
  eachNamed,
  eachPriced,
  FLAVOUR,
  halvesIn,
  inHalves,
  SORT,
  tasteFirst,
  withRest,
  withSorts,
} from './tastes'
import { TELLS, unwritten, withoutTwins } from './unwritten'

/**
 * What may head a group: 名 can become an item, 问 makes the sentence ask, 出 and 没 make it take.
 */
const heads = new Set(['名', '问', '出', '没'])
const SUM = new RegExp(`(?:${IN_ALL}|一套[，,]?)\\s*$`)
const ALL = new RegExp(`^${IN_ALL}`)

/**
 * A match leaves the sentence without items, even where it tells counts or prices.
 */
const LOOKS =
  /[能够还][吃用喝撑][^，,。；;\s]{0,3}(?:几[天号个月周]|多久|啥时|什么时候|哪天)|对得上|对不上|数.*(?:对不对|对吗)|还有.*对吧$|跟你[^，,。]{0,6}一样|[帮给]我(?:查|看)|查[查一]下?|^[查看](?:看|下)/
const ASKS = new RegExp(`^(?:什么|啥|哪些)|[?？]$|来着$|(?:[没完够]了?|还有)吧$|${LOOKS.source}`)

/**
 * Readings are the same where their items are; flags and doubts don't matter here.
 */
const toldBy = ({ items }: { items: Item[] }) => JSON.stringify(items)

function readThings(text: string, today: string, pets: { petname: string }[]) {
  const read = partsOf('stock', text, pets)
  const { doubtful, ...told } = tell(text, read, today)
  const doubts = doubtsIn(text, read, toldBy(told), other => toldBy(tell(text, other, today)))
  return { ...told, doubtful: [...doubts, ...doubtful] }
}

/** What a reading of a text says of supplies. */
function tell(text: string, read: Reading, today: string) {
  const { reading, names, marked, others, isGone } = readParts(text, read)
  const groups = groupsOf(reading, heads)
  const has = (label: string) => groups.some(({ head }) => head.is === label)
  const named = groups.filter(({ head }) => head.is === '名')
  // Of "猫条20支，冻干两桶，一共99" nobody knows what each of them cost.
  const sums = reading.parts.filter(part => {
    const [from, to] = clauseOf(text, part)
    // A price whose own clause names exactly one thing belongs to that thing, even after "一共".
    const own = named.filter(({ head }) => head.at >= from && head.end <= to)
    // "10包冻干，共880元，两袋猫砂" tells the sum of what came before.
    const isFirst = named.filter(({ head }) => head.at < part.at).length === 1
    return named.length > 1 && own.length !== 1 && !isFirst && part.is === '价' && SUM.test(text.slice(0, part.at))
  })
  // "两箱牛肉一箱三文鱼，一箱24罐"
  const [inEach, ...more] = reading.parts.filter(({ is, at }) => is === '每' && /[一每]箱\s*$/.test(text.slice(0, at)))
  // "你帮我看看还有几个"
  const isCounted = reading.parts.some(({ is }) => is === '数' || is === '价')
  // "我记得囤了好多冻干，是不是吃光了"
  const isQuestion = LOOKS.test(text) || (has('问') && !isCounted)
  const things = isQuestion || isGone ? [] : named
  // A box content told once holds for other boxes too: at 24 to a box, "两箱" become 48. Told twice,
  // it is lent to none.
  const items = things.map(group =>
    itemOf(text, group, {
      names,
      // Compared by place, because itemOf may find a price by itself that is no part of this
      // reading.
      isSum: part => sums.some(({ at }) => at === part.at),
      boxful: more.length ? undefined : inEach?.said,
      today,
    }),
  )
  const left = [...others, ...sums].map(part => text.slice(...clauseOf(text, part)))
  // Zero is a price; -1 means that none was told.
  const isPriced = items.some(({ price }) => price >= 0)
  // "够用三四个月了"
  const isTalk = (piece: string) => (isPriced && piece.startsWith('原价')) || /^[^\d]{0,3}够[吃用喝]/.test(piece)
  // "双十二抢的罐头今天才到" tells a day.
  const undated = (piece: string) =>
    daysNamed(piece, today).reduce(
      (rest, { at, end }) => rest.slice(0, at) + ' '.repeat(end - at) + rest.slice(end),
      piece,
    )
  // Days are blanked out before TELLS looks, so a date alone raises no doubt. The blanks are as
  // long as the day, which keeps the places of later days right.
  const overseen = unreadIn(text, marked).filter(piece => TELLS.test(undated(piece)) && !isTalk(piece))
  const isTold = has('问') && !items.length && TELLS_REST.test(text) && !MAY_ASK.test(text)
  return {
    asks: !isTold && (has('问') || ASKS.test(text)),
    takes: has('出') || has('没') || isGone || isTold,
    doubtful: [...left, ...overseen, ...unwritten(text, reading, things, items)],
    items: withoutTwins(items, things),
  }
}

/** "罐头吃掉四个，还剩二十个" asks nothing. */
const TELLS_REST = new RegExp(`(?:剩|还有)[^，,。；;\\s]{0,3}${NUMBER}整?${PIECE}`)
/**
 * Wider than ASKS: a single 吗, 几 or 没 anywhere keeps a sentence with "还剩" a question.
 */
const MAY_ASK = new RegExp(`${ASKS.source}|[吗呢吧啊哪啥几没够]|什么|多少|是不是`)

/**
 * Count before taste must fill the whole piece; taste before count need only end it. Both use the
 * same group names, so isKnown can read either.
 */
const COUNT_AND_TASTE = [
  new RegExp(`^(?<count>${NUMBER})${PIECE}(?<taste>${FLAVOUR})味?的?$`),
  new RegExp(`(?<taste>${FLAVOUR})味?的?(?:也是|有)?(?<count>${NUMBER})${PIECE}$`),
]
const SUM_OF = new RegExp(`^${IN_ALL}(${NUMBER})${PIECE}$`)

const EACH = new RegExp(`[^\\s，,。；;]*各(?:买|拿|要|囤|来)?了?${NUMBER}${PIECE}`)

/** "猫条重新点了下，19根", "之前写的罐头12罐，现在10罐": put in, what stands there already would count twice. */
const COUNTED_AGAIN = new RegExp(
  `(?:之前|原来|上次|原先)[^，,。]{0,3}[写记录填]的|重新?(?:清?点|数)了|(?:其实|实际上?)[^，,。]{0,4}${NUMBER}${PIECE}[，,\\s]*不是|不是${NUMBER}${PIECE}[，,\\s]*我?数错了|(?:上次|之前|刚才)[^，,。]{0,3}说[^，,。]*[，,\\s]*(?:其实|实际上?)|数量?[写记填录]错`,
)

/** "清点了一下，罐头31", "冻干还有三桶" tell how many there are, not what came. */
const COUNTED =
  /[清盘]点|数了|快(?:[用吃]完|没)了|(?<=[^\s，,。；;])还有|剩(?!下的)|不多了|[家柜屉箱瓶袋桶盒]子?里[^，,。；;\s]{0,3}有/
/**
 * Outweighs COUNTED: "冻干还有三桶，又买了两桶" is no mere count, because of 买. The 新 of "开了一袋新的" doesn't tell
 * that anything came.
 */
const CAME =
  /[买囤补寄送拿淘抢捎带扛加翻]|(?<!开了?[一1]?[袋包罐个盒桶]?)新|[又再][叫订点]了|登记|录[一入上]|入库|[找掏]到|到[了货]|[收刚]到|快递|下单|入库|回来|来了|没[记录登]|\d(?:元|块)/

/** What a sentence wants of the cupboard: to put something in, to look there, or to take something out. */
export function readStock(said: string, today: string, pets: { petname: string }[] = []) {
  if (COUNTED_AGAIN.test(said)) return { items: [], asks: false, takes: true, counts: false, doubtful: [] }
  // Each step reads what the one before it wrote, so their order matters. Codes go out first and
  // come back only into the finished names.
  const { text: bare, codes } = withoutCodes(said)
  const { text: whole, halves } = halvesIn(withRest(bareCounted(bare)))
  const { text, vague } = restated(withSorts(tasteFirst(eachCounted(whole))), today, pets)
  const read = readThings(text, today, pets)
  const sizes = bySize(text, read.items)
  // Sizes go before tastes, and neither splits anything where each is priced by itself.
  const tastes = eachPriced(text) ? undefined : (sizes ?? byTaste(text, read.items))
  // Tried only when no split was found. Its reading then replaces the first one whole, flags and
  // doubts included.
  const named = tastes ? undefined : eachNamed(text)
  const { asks, takes, doubtful, ...best } = named ? readThings(named, today, pets) : read
  const alikes = named ? best.items : tastes
  const all = alikes ? alike(text, alikes) : best.items
  const items = halves.length && all.length === 1 ? inHalves(all[0]!, halves) : all
  // Looks in the sentence as it was said, and needs the final names, so it comes after every
  // split.
  const lost = tastesLost(
    said,
    items.map(({ itemname }) => itemname),
  )
  // "囤的餐包到了，鸡肉味24包金枪鱼味12包": what came is in every name.
  const isNamed = (piece: string) =>
    (piece.match(SORT) ?? []).some(sort => all.every(({ itemname }) => itemname.includes(sort)))
  const unnamed = alikes ? doubtful.filter(piece => !isNamed(piece)) : doubtful
  // What all cost is shared where they are alike.
  const open = alikes && all.every(({ price }) => price >= 0) ? unnamed.filter(piece => !ALL.test(piece)) : unnamed
  // "八罐牛肉的" and "一共20支" say what stands there.
  const number = items.reduce((sum, { stock_amount }) => sum + stock_amount, 0)
  // With items of 8 and 12, "一共20支" is settled, while "一共18支" stays in doubt. A taste is settled
  // only by an item that has both that taste in its name and that very amount.
  const isKnown = (piece: string) => {
    const { count = '', taste = '' } = COUNT_AND_TASTE.map(way => way.exec(piece)?.groups).find(Boolean) ?? {}
    const [, all = ''] = SUM_OF.exec(piece) ?? []
    return all
      ? numberOf(all) === number
      : items.some(
          ({ itemname, stock_amount }) => taste && itemname.includes(taste) && stock_amount === numberOf(count),
        )
  }
  const unsized = sizes ? open.filter(piece => !isSized(piece)) : open
  // "碘伏棉签纱布各一包" are several, whichever.
  const several = items.length < 2 ? (EACH.exec(text)?.[0] ?? []) : []
  // Only what was left unread or unsure can be settled by the items; vague, lost and several are
  // added after that filter and always stay.
  const pieces = [...unsized.filter(piece => !isKnown(piece)), ...vague, ...lost, ...several].map(piece =>
    asSaid(piece, said),
  )
  // Tested on the words as said, since rewriting may add or remove the very words that COUNTED and
  // CAME look for.
  const counts = isOnlyAll(said) || (COUNTED.test(said) && !CAME.test(said))
  // Duplicates go last, because different pieces may become the same once asSaid has turned them
  // back.
  return { items: withCodes(items, codes), asks, takes, counts, doubtful: [...new Set(pieces)] }
}
