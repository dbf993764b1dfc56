import { partsOf, type Part, type Place, type Read } from '../../parts'
import { daysNamed } from '../../sentence/days'
import { NUMBER } from '../../sentence/numbers'
import { numbersIn } from '../amounts'
import { clauseOf } from '../clauses'

/** What is told after such words is a part of what was told before. */
export const WITHIN = /其中|里面|里头|包括/

const isOver = (one: Place, other: Place) => one.at < other.end && one.end > other.at

/** "三天前买猫粮200" as "2026年5月17日买猫粮200", where the network takes such a day for nothing. */
export function withDate(text: string, pets: { petname: string }[], today: string) {
  const then = daysNamed(text, today).find(
    ({ at, end }) => clauseOf(text, { at, end })[0] === at && /前$|^(?:上个?月|去年)$/.test(text.slice(at, end)),
  )
  if (!then || partsOf('money', text, pets).parts.some(part => isOver(part, then))) return text
  return text.slice(0, then.at) + then.span.last.replace(/(..)(..)$/, '年$1月$2日') + text.slice(then.end)
}

/** A thing, and what was paid for it. */
type Pair = [thing: Part, price: Part]

const SUM = new RegExp(`^花?了?${NUMBER}(?=[元块，,。；;\\s]|一?共|$)`)
/** "洗澡80罐头花了46元": the sums right behind things, whatever they were taken for. */
const sumsBehind = (text: string, things: Part[]) =>
  things.flatMap((thing, index): Pair[] => {
    const [said] = SUM.exec(text.slice(thing.end, things[index + 1]?.at)) ?? []
    return said ? [[thing, { ...thing, is: '价', said, at: thing.end, end: thing.end + said.length }]] : []
  })

/** "洗澡和驱虫分别是80和65": several things, and then as many prices. */
function inOrder(text: string, things: Part[], prices: Part[]): Pair[] {
  const each = things.flatMap(thing =>
    Array.from(thing.said.matchAll(/[^和跟、]+/g), ({ 0: said, index }) => {
      const at = thing.at + index
      return { ...thing, said, at, end: at + said.length }
    }),
  )
  // "一个200，一个60"
  const isNext = ({ end }: Part, at: number) =>
    /^(?:[元块和跟、，,\s]|一\S)*$/.test(text.slice(end, prices[at + 1]?.at ?? end))
  const isSo = each.length > 1 && each.length === prices.length && each.at(-1)!.end <= prices[0]!.at
  return isSo && prices.every(isNext) ? each.map((thing, at) => [thing, prices[at]!]) : []
}

/** What a sentence tells of money: as the network reads it, unless the sums themselves tell what was paid for what. */
export function readingOf(text: string, pets: { petname: string }[]): Read {
  const read = partsOf('money', text, pets)
  // "100块以下的罐头" are looked for, and not bought.
  const parts = read.parts.filter(({ said, end }) => said !== '消费' && !/^以[上下内]/.test(text.slice(end)))
  const things = parts.filter(({ is }) => is === '事')
  const prices = parts.filter(({ is }) => is === '价' || is === '单')
  const gains = parts.filter(({ is }) => is === '收')
  const behind = sumsBehind(text, things).filter(([, price]) => !gains.some(gain => isOver(gain, price)))
  const whole = behind.reduce((sum, [, { said }]) => sum + numbersIn(said)[0]!, 0)
  const isWhole = (number = 0) => Math.abs(number - whole) < 0.001
  // "挂号费30，药费120，一共150", "花了126，其中洗澡80"
  const isTold =
    behind.length === things.length && ((behind.length > 1 && numbersIn(text).some(isWhole)) || WITHIN.test(text))
  // "看病花了1200，报销了800", where only the second was heard; but "冻干68，不对，冻干是86" tells it anew
  const missed = behind.filter(
    ([thing]) => !text.includes(thing.said, thing.end) && !prices.some(price => read.together(thing, price) > 0.5),
  )
  const pairs = isTold ? behind : behind.length ? missed : inOrder(text, things, prices)
  if (!pairs.length) return { ...read, parts }
  const others = parts.filter(
    part =>
      !(prices.includes(part) && isWhole(numbersIn(part.said)[0])) && !pairs.flat().some(one => isOver(one, part)),
  )
  const thingOf = (part: Part) => pairs.find(([, price]) => price === part)?.[0] ?? part
  return {
    parts: [...others, ...pairs.flat()].toSorted((a, b) => a.at - b.at),
    together(one, other) {
      const [a, b] = [thingOf(one), thingOf(other)]
      return a === b ? 1 : a.is === '事' && b.is === '事' ? 0 : read.together(a, b)
    },
    others: pairs === missed ? read.others : [],
  }
}
