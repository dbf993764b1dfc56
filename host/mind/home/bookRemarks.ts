import { daysNamed, type Span } from '../sentence/days'
import type { Named } from '../sentence/pets'
import { nameOfSpan } from './days'
import type { Home } from './diary'
import { categoryIn, thingsIn } from '../records/money/goods'
import { aboutIn, spentIn, sumOf, tells, WHOLE, type Spent } from './book'

const COMPARES = /[跟和与比]|还是/
/** "三只分开算" */
const EACH = /分开|分别|[只个]各|每[只个](?!月)|谁|哪只/

/** "看病和猫砂各花了多少" asks for all that a vet got, but not for all that isn't eaten. */
const kindsIn = (text: string, asked: readonly string[], names: string[]) =>
  asked.map(kind => {
    const things = thingsIn(text, names).filter(thing => !WHOLE.test(thing) && categoryIn(thing, names) === kind)
    const isKind = (each: Spent) =>
      each.category === kind && (!things.length || things.some(thing => tells(each, thing)))
    return { name: things.join('、') || kind, isKind }
  })

/** The book knows neither pets nor single things, but remarks do: "今年布丁看病花了多少", "猫砂花了多少". */
export function sumByRemarks(said: string, days: Span, names: string[], pets: Named[], home: Home) {
  const today = home.time.day(home.now)
  const { text, whose, asked, things, without, isOf } = aboutIn(said, names, pets, today)
  // "今年看病和吃的分别花了多少" asks for both, not for each cat.
  const isByKind = asked.length > 1 && !whose.length && !things.length
  const kinds = isByKind ? kindsIn(text, asked, names) : []
  const isEach = whose.length > 1 || (!whose.length && things.length < 2 && !isByKind && EACH.test(text))
  if (!whose.length && !without.length && !isEach && !isByKind && !things.length) return

  const spans = daysNamed(text, today).toSorted((a, b) => a.at - b.at)
  // "猫粮十一月花得多还是十二月" is about both.
  const compared = COMPARES.test(text) ? spans.map(({ span }) => span) : []
  const [first, last] = [
    [days.first, ...compared.map(each => each.first)].toSorted()[0]!,
    [days.last, ...compared.map(each => each.last)].toSorted().at(-1)!,
  ]
  const all = spentIn(home, { first, last })
  if (!all.length) return
  const own = all.filter(each => isOf(each) && (!isByKind || kinds.some(({ isKind }) => isKind(each))))
  const quoted = [...whose, ...things].map(each => `“${each}”`).join('、')
  const whole = `${whose.length || isEach ? '全家一起的' : asked.length ? '整个' : '所有的'}${asked.join('、')}`
  if (!own.length) return { told: `备注里没有${quoted || '别的'}`, whole }

  const inSpan = ({ first, last }: Span) => sumOf(own.filter(({ day }) => day >= first && day <= last))
  const partOf = (name: string, isPart: (each: Spent) => boolean) => `${name}${sumOf(own.filter(isPart))}元`
  const parts = isEach
    ? (whose.length ? whose : pets.map(({ petname }) => petname)).map(name =>
        partOf(name, ({ remark }) => remark.includes(name)),
      )
    : compared.length > 1
      ? spans.map(({ at, end, span }) =>
          partOf(text.slice(at, end), ({ day }) => day >= span.first && day <= span.last),
        )
      : isByKind
        ? kinds.map(({ name, isKind }) => partOf(name, isKind))
        : things.length > 1
          ? things.map(thing => partOf(thing, each => tells(each, thing)))
          : []
  const [one, other] = compared.length === 2 && !isEach ? compared.map(inSpan) : []
  const more =
    one !== undefined && other !== undefined && one !== other
      ? `${text.slice(spans[one > other ? 0 : 1]!.at, spans[one > other ? 0 : 1]!.end)}多${Math.round(Math.abs(one - other) * 100) / 100}元，`
      : ''
  const apart = parts.length ? `：${parts.join('，')}` : ''
  const less = without.length ? `不算${without.map(each => `“${each}”`).join('、')}，` : ''
  const when = nameOfSpan({ first, last: last < today ? last : today }, today)
  return {
    // Categories stand in the book itself.
    told: `${isByKind && kinds.every(({ name }) => names.includes(name)) ? '' : `按备注${quoted && `里的${quoted}`}算，`}${less}${more}${when}一共${sumOf(own)}元${apart}`,
    sum: sumOf(own),
    whole,
  }
}

/** The same, where the app shows all of these categories and days below. */
export function tellRemarks(...asked: Parameters<typeof sumByRemarks>) {
  const found = sumByRemarks(...asked)
  return found && `${found.told}${found.sum === undefined ? '，' : '；'}下面是${found.whole}`
}
