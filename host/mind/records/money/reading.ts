import { partsOf, type Part, type Read, type Reading } from '../../parts'
import { daysNamed } from '../../sentence/days'
import { NUMBER } from '../../sentence/numbers'
import { numbersIn } from '../amounts'

/** A thing, and what was paid for it. */
type Pair = [thing: Part, price: Part]

const SUM = new RegExp(`^花?了?${NUMBER}`)
/** The sums right behind things, whether they were taken for prices or not: "洗澡80罐头花了46元". */
const sumsBeside = (text: string, parts: Part[]) =>
  parts.flatMap((thing): Pair[] => {
    const said = (thing.is === '事' && SUM.exec(text.slice(thing.end))?.[0]) || ''
    const end = thing.end + said.length
    const isAll = parts.some(({ at }) => at === end) || /^(?:[元块，,。；;\s]|$)/.test(text.slice(end))
    return said && isAll ? [[thing, { ...thing, is: '价', said, at: thing.end, end }]] : []
  })

/** "洗澡和驱虫分别是80和65": several things, and then as many prices. */
function inOrder(things: Part[], prices: Part[]) {
  const each = things.flatMap(thing =>
    Array.from(thing.said.matchAll(/[^和跟、]+/g), ({ 0: said, index }) => {
      const at = thing.at + index
      return { ...thing, said, at, end: at + said.length }
    }),
  )
  const isSo = each.length > 1 && each.length === prices.length && each.at(-1)!.end <= prices[0]!.at
  return isSo ? each.map((thing, at): Pair => [thing, prices[at]!]) : []
}

/** A reading of these parts in which each price belongs to its thing. */
const linked = (parts: Part[], { together }: Reading, pairs: Pair[]): Reading => ({
  parts: [...parts, ...pairs.flat()].toSorted((a, b) => a.at - b.at),
  together(one, other) {
    const [a, b] = [one, other].map(part => pairs.find(([, price]) => price === part)?.[0] ?? part) as Pair
    return a === b ? 1 : a.is === '事' && b.is === '事' ? 0 : together(a, b)
  },
})

/** How a sentence of money is read; a day that the network takes for nothing, as "三天前", is told to it. */
function withDay(text: string, pets: { petname: string }[], today: string): Read {
  const reading = partsOf('money', text, pets)
  const [then, ...more] = daysNamed(text, today).filter(({ span }) => span.last < today)
  const isKnown =
    !then || more.length || reading.parts.some(({ is, at, end }) => is === '时' || (at < then.end && end > then.at))
  // "…，上礼拜欠的" tells of no day on which something was paid.
  if (isKnown || (then.at && then.span.first < then.span.last)) return reading
  const rest = partsOf('money', text.slice(0, then.at) + '，'.repeat(then.end - then.at) + text.slice(then.end), pets)
  const day = { ...then, is: '时', said: text.slice(then.at, then.end), sure: 0 }
  const add = ({ parts, together }: Reading): Reading => ({
    parts: [day, ...parts],
    together: (one, other) => (one === day || other === day ? 1 : together(one, other)),
  })
  return { ...add(rest), others: rest.others.map(other => ({ ...other, reading: () => add(other.reading()) })) }
}

const rightly = (text: string, { parts, together }: Reading): Reading => ({
  parts: parts
    // "100块以下的罐头" are looked for, and not bought.
    .filter(({ said, end }) => said !== '消费' && !/^以[上下内]/.test(text.slice(end)))
    // What was spent never came in.
    .map(part => (part.is === '收' && /(?:消费|花)了?$/.test(text.slice(0, part.at)) ? { ...part, is: '价' } : part)),
  together,
})

/** What a sentence tells of money: as the network reads it, but for what its days and sums tell better. */
export function readingOf(text: string, pets: { petname: string }[], today: string): Read {
  const read = withDay(text, pets, today)
  const reading = rightly(text, read)
  const [things, prices] = ['事', '价单'].map(labels => reading.parts.filter(({ is }) => labels.includes(is))) as [
    Part[],
    Part[],
  ]
  const beside = sumsBeside(text, things)
  const whole = beside.reduce((sum, [, { said }]) => sum + numbersIn(said)[0]!, 0)
  // "挂号费30，药费120，一共150"
  const addsUp =
    beside.length > 1 &&
    beside.length === things.length &&
    numbersIn(text).some(number => Math.abs(number - whole) < 0.001)
  const pairs = addsUp ? beside : beside.length ? [] : inOrder(things, prices)
  if (pairs.length)
    return {
      ...linked(
        reading.parts.filter(({ is }) => !'事价单'.includes(is)),
        reading,
        pairs,
      ),
      others: [],
    }
  const others = read.others.map(other => ({ ...other, reading: () => rightly(text, other.reading()) }))
  // "花了126，其中洗澡80", where the second sum was taken for nothing. But "罐头99，不对，是89" tells it anew.
  for (const [thing, price] of beside)
    if (
      !reading.parts.some(part => part.at < price.end && part.end > price.at) &&
      !prices.some(part => part.at > price.end && reading.together(thing, part) > 0.9)
    )
      others.push({
        place: price,
        is: '价',
        reading: () =>
          linked(
            reading.parts.filter(part => part !== thing),
            reading,
            [[thing, price]],
          ),
      })
  return { ...reading, others }
}
