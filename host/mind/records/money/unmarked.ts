/*
 * Adds to a reading the sums that the sentence names but that no part marks as money yet. Parts
 * are first retagged in place, and a sum told before 其中 replaces its details. After that, small
 * finders look for numbers beside things, other prices, postage words and deposits, and each
 * passes over a place that a part already covers. Their finds are tied to their things in a new
 * reading, which goes through the same steps again until nothing more turns up. Bare sums are the
 * last resort, tried where no head stands or where money only came back.
 */
import type { Part, Reading } from '../../parts'
import { NUMBER } from '../../sentence/numbers'
import { feeOf } from './fees'
import { certain, heads, UNIT } from './paid'
import { MEASURE, PIECE, priceIn } from '../prices'

/** "本来436，用完券398": what was left to pay. */
const IN_THE_END = /(?:用[完了]券|券后|折后|优惠后|减完|到手|打完折|[\d一二三四五六七八九]折)[^\d，,。减]{0,3}$/

/** "三百三", "64", but neither "十二个" nor "5公斤" */
const MUCH = `(?:\\d+(?:\\.\\d+)?|[一二两三四五六七八九]?[十百千][零一二两三四五六七八九十百千]*)(?![\\d.零一二两三四五六七八九十百千]|\\s*(?:${UNIT}|${MEASURE}|[种样次笔人]))`
/**
 * The refusal of a further digit in MUCH matters: without it "一共12个" would give back a shorter "1"
 * once "12" had failed before 个.
 */
const ONLY_PRICE = new RegExp(
  `(?<![\\d.])\\d+(?:\\.\\d+)?(?=元|块)|(?<=(?:原价|标价|售价|充值?了?|[定订]金|[一总]共|合计)(?:是|要|给了?|花了?)?)${MUCH}`,
  'g',
)
const PAID = new RegExp(
  `${ONLY_PRICE.source}|\\d+(?:\\.\\d+)?(?=我先?[垫付])|(?<=一共|总共|合计|押金|[定订]金|[交付花]了)${NUMBER}(?![\\d十百千]|${UNIT})`,
  'g',
)
/**
 * At least two numerals are needed: "一袋五十九" gives 五十九, but "一袋五" gives nothing.
 */
const EACH_PRICE = new RegExp(`(?<=[一每]${UNIT})[一二三四五六七八九十百]{2,}(?!${PIECE}|[克毫])`, 'g')

/**
 * Group 1 is the sum, and what follows it is only looked at, so a match ends where the sum ends.
 * besideThings counts on that.
 */
const BESIDE = new RegExp(
  `^\\s*(?:费|钱)?(?:花了?|用了?|是)?\\s*(\\d+(?:\\.\\d+)?|[一二两三四五六七八九十百千]+(?=元|块))(?=(?:元|块)?(?:$|[，,。；;\\s]))(?!\\s*(?:${UNIT}|[月号点kg克斤]))`,
)

/** Prices right after things that have none, where others were marked: "猫粮199，猫砂45，合计244". */
function besideThings(text: string, { parts, together }: Reading) {
  // In "洗牙费用1380，另外付了全麻300" 全麻 stands between 洗牙 and 300, so 洗牙 still counts as having no price.
  const things = parts.filter(({ is }) => is === '事')
  // "洗牙费用1380，另外付了全麻300": the last price is that of another thing.
  const isPriced = (thing: Part) =>
    parts.some(
      part =>
        heads.has(part.is) &&
        together(thing, part) > 0.5 &&
        !things.some(other => other.at > thing.at && other.at < part.at),
    )
  return parts.flatMap(thing => {
    const found = thing.is === '事' && !isPriced(thing) && BESIDE.exec(text.slice(thing.end))
    if (!found) return []
    const end = thing.end + found[0].length
    // The sum closes the match: if 洗牙 ends at 2, "费用1380" is 6 long, so end is 8 and the sum
    // starts at 4.
    const at = end - found[1]!.length
    // A place runs from at up to, but not including, end, so two that merely touch don't overlap.
    const isTaken = parts.some(part => part.at < end && part.end > at)
    return isTaken ? [] : { thing, price: { is: '价', at, end, said: found[1]!, ...certain } }
  })
}

/** "一针60一针80", "定金20，尾款180": where the other is a price, so is this. */
const ALIKE = [
  [
    new RegExp(`[一每]${UNIT}$`),
    new RegExp(`(?<=[一每]${UNIT})\\d+(?:\\.\\d+)?(?=(?:元|块)?(?:[一每]|$|[，,。；;\\s]))`, 'g'),
  ],
  [/尾款$/, /(?<=[定订]金)\d+(?:\.\d+)?/g],
] as const

/** "寄养定金100 尾款260", "尾款700付了，300定金是上周交的": both were paid. */
const DEPOSIT = /(?<=(?:[定订]金|尾款)(?:是|[付交]了)?)\d+(?:\.\d+)?|\d+(?:\.\d+)?(?=(?:元|块)?(?:[定订]金|尾款))/g
/**
 * Takes effect only with exactly two sums, a 尾款, and none of 没, 再 or 等, which may tell of money
 * still to be paid. Both sums go to the first thing of the text, or to none if there is none.
 */
function deposits(text: string, { parts }: Reading) {
  const thing = parts.find(({ is }) => is === '事')
  const sums = [...text.matchAll(DEPOSIT)]
  if (sums.length !== 2 || !/尾款/.test(text) || /没|再|等/.test(text)) return []
  return sums.flatMap(({ 0: said, index: at }) => {
    const end = at + said.length
    const isTaken = parts.some(part => part.at < end && part.end > at)
    return isTaken ? [] : { thing, price: { is: '价', at, end, said, ...certain } }
  })
}

/** "买家砍到55包邮，顺丰花了13", but not "满59包邮" */
const POSTPAID = /(?<![\d.满够])\d+(?:\.\d+)?(?=(?:元|块)?包邮)/g
/**
 * The digit in the lookbehind is needed as well as 满: otherwise "满59包邮" would still yield 9.
 */
const postpaid = (text: string, { parts }: Reading) =>
  [...text.matchAll(POSTPAID)].flatMap(({ 0: said, index: at }) => {
    const end = at + said.length
    // The nearest thing that ends before the sum gets it.
    const thing = parts.findLast(part => part.is === '事' && part.end <= at)
    return parts.some(part => part.at < end && part.end > at)
      ? []
      : { thing, price: { is: '价', at, end, said, ...certain } }
  })

/** "罐头两箱312，运费12元" */
const FEES = /(?<=(?:[邮运]|快递|配送)费(?:另外|还要|要|是|花了?|收了?|付了?)?)\d+(?:\.\d+)?/g
/**
 * A fee gets no thing, so its place in the reading is settled by what the other parts are tied to,
 * not by a pair of its own.
 */
const fees = (text: string, { parts }: Reading) =>
  [...text.matchAll(FEES)].flatMap(({ 0: said, index: at }) => {
    const end = at + said.length
    const isKnown = parts.some(part => part.at < end && part.end > at) || !feeOf(text, { at, end })
    return isKnown ? [] : { thing: undefined, price: { is: '价', at, end, said, ...certain } }
  })

const besideOthers = (text: string, { parts }: Reading) =>
  parts
    .filter(({ is }) => heads.has(is))
    .flatMap(thing => {
      // The pattern is picked by the words right before the marked price. Without one, /$^/g
      // matches nothing in a text that has any words.
      const [, alike] = ALIKE.find(([before]) => before.test(text.slice(0, thing.at))) ?? []
      return [...text.matchAll(alike ?? /$^/g)].flatMap(({ 0: said, index: at }) => {
        const end = at + said.length
        return parts.some(part => part.at < end && part.end > at)
          ? []
          : { thing, price: { is: '价', at, end, said, ...certain } }
      })
    })

/** The same with prices of these things. */
function adding({ parts, together, ...reading }: Reading, priced: { thing: Part | undefined; price: Part }[]): Reading {
  /** "航空箱55包邮，快递花了13": what has its own price, before another thing that has none yet. */
  const isPassed = (one: Part, other: Part) =>
    heads.has(other.is) &&
    priced.some(({ thing }) => thing?.at === one.at) &&
    parts.some(({ is, at }) => is === '事' && at > one.at && at < other.at)
  // Found by position, which is enough because a new price never starts where an older part lies.
  const ownOf = (part: Part) => priced.find(({ price }) => price.at === part.at)?.thing
  return {
    ...reading,
    parts: [...parts, ...priced.map(({ price }) => price)].toSorted((a, b) => a.at - b.at),
    // Asks the together of the reading before it, so each round of withPrices lays one more layer
    // over the last.
    together(one, other) {
      const [own, its] = [ownOf(one), ownOf(other)]
      if (own && its) return 0
      const [thing, part] = own ? [own, other] : [its, one]
      if (!thing) return isPassed(one, other) || isPassed(other, one) ? 0 : together(one, other)
      // A new price takes along what belongs to its thing, but no other head. Another 事 comes
      // along only if the price was modelled on a head, as 定金 is on 尾款.
      const isFree = !heads.has(part.is) && (part.is !== '事' || heads.has(thing.is))
      return part.at === thing.at || (isFree && together(thing, part) > 0.5) ? 1 : 0
    },
  }
}

/** Adds the prices that nobody marked and that can be nothing else. */
export function withPrices(text: string, reading: Reading): Reading {
  const { parts, together } = reading
  // Object.assign writes to the parts themselves, so the caller's reading changes too. The test
  // for 收 comes after the one for 价 because it must also see a part that has just become 价.
  for (const part of parts) {
    const isInTheEnd = IN_THE_END.test(text.slice(0, part.at))
    if ((part.is === '减' && (isInTheEnd || feeOf(text, part))) || (part.is === '价' && isInTheEnd))
      Object.assign(part, { is: '价', ...certain })
    // "罐头一共96，给了同事两个收她16"
    if (part.is === '价' && /收了?(?:她|他|人家)\s*$/.test(text.slice(0, part.at)))
      Object.assign(part, { is: '收', ...certain })
    // "九块九包邮的逗猫棒"
    if (part.is === '单' && /^(?:元|块)?包邮/.test(text.slice(part.end))) Object.assign(part, certain)
  }
  // "花了四百三，其中拍片200，药是230"
  const detail = text.search(/其中/)
  // Without 其中 detail is -1, so nothing counts as told before it, and the check for detail > 0
  // below skips the case.
  const isTold = parts.some(({ is, at }) => heads.has(is) && at < detail)
  const whole = detail > 0 && !isTold ? priceIn(text.slice(0, detail)) : undefined
  if (whole)
    return {
      ...reading,
      parts: [...parts.filter(({ at }) => at < detail), { is: '价', ...whole, ...certain }],
      // Only one price is left, so all that stood before 其中 belongs to it.
      together: () => 1,
    }
  const told = parts.filter(({ is }) => heads.has(is))
  const both = deposits(text, reading)
  const unmarked = both.length
    ? both
    : [
        ...besideThings(text, reading),
        ...besideOthers(text, reading),
        ...postpaid(text, reading),
        ...fees(text, reading),
      ]
  // This ends because each price added covers its place and can't be found again. Apart from
  // deposits, finds count only where some head was marked.
  if ((told.length || both.length) && unmarked.length) return withPrices(text, adding(reading, unmarked))
  // "总共120我先付的，她转了我60": what came back was paid before.
  const isBack = told.length > 0 && told.every(({ is }) => is === '收') && !/原价|标价|售价/.test(text)
  if (told.length && !isBack) return reading
  // What stands before 元 is a price, where there is no other; and so is each of "一袋五十九，一袋七十二".
  const found = isBack ? [] : [...text.matchAll(EACH_PRICE)]
  // For money that came back, only sums before the first such head can be what was paid: 120 in
  // "总共120我先付的，她转了我60".
  const sums = found.length
    ? found
    : [...text.matchAll(isBack ? PAID : ONLY_PRICE)].filter(({ index }) => !isBack || index < told[0]!.at)
  const isFree = ({ index }: RegExpExecArray) => !parts.some(({ at, end }) => at <= index && end > index)
  // Two bare sums without "一袋" or the like are ambiguous, so neither is taken; nor is any if one
  // of them lies in a known part.
  if (!sums.every(isFree) || (sums.length > 1 && !found.length)) return reading
  const prices = sums.map(({ 0: said, index: at }) => ({ is: '价', at, end: at + said.length, said, ...certain }))
  return {
    ...reading,
    parts: [...parts, ...prices].toSorted((a, b) => a.at - b.at),
    together: (one, other) => {
      // Compares the objects themselves, so callers must hand over the parts of this reading and
      // not copies.
      const [isPrice, isOther] = [one, other].map(part => prices.includes(part as (typeof prices)[0]))
      return isPrice && isOther ? 0 : isPrice || isOther ? 1 : together(one, other)
    },
  }
}
