import { categoriesIn, thingsIn } from '../records/goods'
import { daysNamed, type Span } from '../sentence/days'
import { petsIn, type Named } from '../sentence/pets'
import { nameOfSpan } from './days'
import type { Home } from './diary'
import { spentIn, type Spent } from './money'

const SNACKS = ['零食', '猫条', '冻干', '肉干', '鱼干', '饼干']
const tells = ({ remark }: Spent, thing: string) =>
  (thing.endsWith('零食') ? SNACKS : [thing]).some(each => remark.includes(each))
const sumOf = (spent: Spent[]) => spent.reduce((sum, { amount }) => sum + amount, 0) / 100

/** "今年看病花了多少，疫苗不算", "不含猫砂", "除了猫粮" */
const LEFT_OUT =
  /([^，,。；;?？\s]+?)的?(?:都|也)?(?:不算|不含|不包括|除外|刨掉|刨除)(?:在内|进去)?(?=$|[，,。；;\s?？])|(?:不算|不含|不包括|除了|刨掉|刨除)([^，,。；;\s]{1,8})/
const COMPARES = /[跟和与比]|还是/
/** "三只分开算" */
const EACH = /分开|分别|每[只个]|谁|哪只/

/** What of a question shouldn't count, and the question without it. */
export function leftOutIn(text: string) {
  const [whole = '', before, after] = LEFT_OUT.exec(text) ?? []
  return { out: before ?? after ?? '', rest: text.replace(whole, '') }
}

/**
 * The book knows neither pets nor single things, but remarks do: "今年布丁看病花了多少", "猫砂花了多少". What the app shows
 * below is all of the `categories` in these days.
 */
export function tellRemarks(said: string, { first, last }: Span, names: string[], pets: Named[], home: Home) {
  const { out, rest: text } = leftOutIn(said)
  const whose = petsIn(text, pets).map(({ petname }) => petname)
  const asked = categoriesIn(text, names)
  const isWhole = asked.some(name => text.includes(name)) || /看病|看医生|医药费|医院|吃的|伙食/.test(text)
  // "买粮"
  const things = isWhole ? [] : thingsIn(text, names).map(thing => thing.replace(/^[买囤]/, ''))
  const without = thingsIn(out, names)
  const isEach = whose.length > 1 || (!whose.length && things.length < 2 && EACH.test(text))
  if (!whose.length && !without.length && !isEach && !(asked.length && things.length)) return

  const all = spentIn(home, { first, last })
  if (!all.length) return
  const spent = all.filter(
    each =>
      (!asked.length || asked.includes(each.category)) &&
      (!whose.length || whose.some(name => each.remark.includes(name))) &&
      !without.some(thing => tells(each, thing)),
  )
  const own = spent.filter(each => !things.length || things.some(thing => tells(each, thing)))
  const quoted = [...whose, ...things].map(each => `“${each}”`).join('、')
  const whole = `下面是${whose.length || isEach ? '全家一起的' : asked.length ? '整个' : '所有的'}${asked.join('、')}`
  if (!own.length) return `备注里没有${quoted || '别的'}，${whole}`

  const today = home.time.day(home.now)
  const spans = daysNamed(text, today).toSorted((a, b) => a.at - b.at)
  const partOf = (name: string, isPart: (each: Spent) => boolean) => `${name}${sumOf(own.filter(isPart))}元`
  const parts = isEach
    ? (whose.length ? whose : pets.map(({ petname }) => petname)).map(name =>
        partOf(name, ({ remark }) => remark.includes(name)),
      )
    : spans.length > 1 && COMPARES.test(text)
      ? spans.map(({ at, end, span }) =>
          partOf(text.slice(at, end), ({ day }) => day >= span.first && day <= span.last),
        )
      : things.length > 1
        ? things.map(thing => partOf(thing, each => tells(each, thing)))
        : []
  const apart = parts.length ? `：${parts.join('，')}` : ''
  const less = without.length ? `不算${without.map(each => `“${each}”`).join('、')}，` : ''
  const when = nameOfSpan({ first, last: last < today ? last : today }, today)
  return `按备注${quoted && `里的${quoted}`}算，${less}${when}一共${sumOf(own)}元${apart}；${whole}`
}
