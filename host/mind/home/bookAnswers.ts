import { dayAfter } from '../../core/time'
import { daysNamed, monthBefore, type Span } from '../sentence/days'
import { NUMBER, numberOf } from '../sentence/numbers'
import type { Named } from '../sentence/pets'
import { aboutIn, spentIn, sumOf, type Spent } from './book'
import { shared } from './cupboard'
import { nameOf, nameOfSpan } from './days'
import type { Home } from './diary'

const LAST = /上一?[次回笔]|那[次回]|最近一[次回笔]|最后一[次笔]|现在.*(?:多少钱|几块)一/
const DEAREST = /最贵|最大的?一笔|哪一?笔.*最多|最多的.*(?:哪一?笔|什么|啥)/
const AVERAGE = /平均.*月|月.*平均|一个月大概|[一每]个?月[^，,。]*(?:合适|预算|[存放留]多少)/
const TIMES = /[买囤花记][^，,。；;]{0,6}几[次回笔]|几[次回].*(?:多少|花)/
/** "12月猫砂买了几袋": only remarks tell. */
const PIECES = /[买囤][^，,。；;]{0,6}几[袋包罐箱盒桶瓶个件]/
/** "昨天买了啥来着": where the app shows them itself, nothing is said besides. */
const WHICH = /买[了的]?(?:些|点|是)?(?:什么|啥|哪些)|有没有[买囤]/
const EACH_MONTH = /哪个?月|每个?月|各个?月/
const SHARE = /占|比例|百分之几/
const MONTHS = /每个?月|哪个?[月花]|比|各|分别|还是|呢|哪天/
/** "这周还没超两百吧", "今年有一万没", "说好最多花三百，我守住没" */
const LIMIT = new RegExp(
  `(?:超(?:过|了|出)*|最多花?|[有到满破]了?(?=[^，,。]{1,5}[没吗]))(${NUMBER})(?!\\s*[年月天只次])`,
)
const DAY = /哪一?天.*最/
/** What says nothing of what it was for. */
const ASKING = /上一?[次回]|最近一[次回]|最后一次|最近一笔|最后一笔|上一?笔|花了?|买的?|去|多少|钱|是|什么时候|哪天/g

const yuan = ({ amount }: Spent) => `${(amount / 100).toFixed(2)}元`
const monthOf = ({ day }: Spent) => day.slice(0, 6)

const listOf = (spent: readonly Spent[], today: string) =>
  spent
    .slice(0, 6)
    .map(each => `- ${nameOf(each.day, today)}：${each.remark}，${yuan(each)}`)
    .join('\n')

/** What can be told of single entries or months, where a sum isn't what somebody asks for. */
export function tellEntries(said: string, names: string[], pets: Named[], home: Home, asked?: Span, listed = false) {
  const today = home.time.day(home.now)
  const { text, things, asked: categories, whose, isLike, isOf } = aboutIn(said, names, pets, today)
  const until = (span: Span) => ({ ...span, last: span.last < today ? span.last : today })
  const named = daysNamed(text, today).toSorted((a, b) => a.span.first.localeCompare(b.span.first))
  const span = until(named[0]?.span ?? asked ?? { first: `${today.slice(0, 6)}01`, last: today })
  const year = named.length ? span : { first: `${today.slice(0, 4)}0101`, last: today }
  const ownIn = (days: Span) => spentIn(home, days).filter(isOf)

  if (LAST.test(text)) {
    const like = spentIn(home, { first: '20000101', last: today }).filter(isLike)
    const topic = whose.reduce((rest, name) => rest.replaceAll(name, ' '), text).replace(ASKING, ' ')
    // "上次看病" means whatever was paid there; "上次看眼睛" may be told as "复查眼睛".
    const last =
      // "最近一笔是什么"
      (things.length || (!categories.length && !/最近一笔|上一?笔|最后一笔/.test(text)) ? undefined : like[0]) ??
      (things.length ? like.find(isOf) : undefined) ??
      like.find(({ remark }) => shared(remark, topic).trim().length > 1)
    return last ? `上次是${nameOf(last.day, today)}：${last.remark}，${yuan(last)}` : '记账本里没有找到这样东西'
  }
  const quoted = [...whose, ...things].map(each => `“${each}”`).join('、')
  const by = quoted && `按备注里的${quoted}算，`
  if (AVERAGE.test(text)) {
    const own = ownIn(year)
    const months = new Set(own.map(monthOf)).size
    return months ? `${by}记了账的${months}个月平均每个月${(sumOf(own) / months).toFixed(2)}元` : undefined
  }
  if (DEAREST.test(text)) {
    const [dearest] = ownIn(span).toSorted((a, b) => b.amount - a.amount)
    const when = nameOfSpan(span, today)
    return dearest && `${when}最贵的一笔是${nameOf(dearest.day, today)}的${dearest.remark}，${yuan(dearest)}`
  }
  if (TIMES.test(text)) {
    const own = ownIn(span)
    return own.length ? `${by}${nameOfSpan(span, today)}记了${own.length}笔，一共${sumOf(own)}元` : undefined
  }
  if (WHICH.test(text) && listed) {
    const own = ownIn(span)
    const when = nameOfSpan(span, today)
    return own.length ? `${by}${when}记了${own.length}笔，一共${sumOf(own)}元：\n\n${listOf(own, today)}` : undefined
  }
  const [, limit] = LIMIT.exec(text) ?? []
  const spent = limit ? sumOf(ownIn(span)) : 0
  if (spent)
    return `${by}${nameOfSpan(span, today)}一共${spent}元，${spent > numberOf(limit!) ? '' : '没有'}超过${numberOf(limit!)}元`
  // "医疗占总开销多少"
  if (SHARE.test(text) && (by || categories.length)) {
    const [own, all] = [sumOf(ownIn(span)), sumOf(spentIn(home, span))]
    const what = by || `在${categories.join('和')}上`
    return all
      ? `${what}${nameOfSpan(span, today)}一共花了${own}元，占全部${all}元的${Math.round((own / all) * 100)}%`
      : undefined
  }
  if (PIECES.test(text)) {
    const own = ownIn(span)
    return own.length
      ? `${by}${nameOfSpan(span, today)}记了${own.length}笔，一共${sumOf(own)}元：\n\n${listOf(own, today)}`
      : undefined
  }
  if (DAY.test(text)) {
    const own = ownIn(span)
    const days = [...new Set(own.map(({ day }) => day))]
    const sums = days.map(day => ({ day, sum: sumOf(own.filter(each => each.day === day)) }))
    const [most] = sums.toSorted((a, b) => b.sum - a.sum)
    return most && `${by}${nameOfSpan(span, today)}花得最多的是${nameOf(most.day, today)}，${most.sum}元`
  }
  // What only remarks tell is added up by them.
  const isEach = /每个?月/.test(text) || (EACH_MONTH.test(text) && !named.length)
  if ((by && !isEach) || !MONTHS.test(text)) return
  const isDays = named.every(each => each.span.first === each.span.last)
  const months = named
    .map(each => until(each.span))
    .filter(({ first, last }) => isDays || first < last || last === today)
  if (months.length < 2 && !EACH_MONTH.test(text)) return
  const spans = months.length > 1 ? months : monthsOf(ownIn(year))
  const sums = spans.map(each => ({ when: nameOfSpan(each, today), sum: sumOf(ownIn(each)) }))
  const [most, next] = sums.toSorted((a, b) => b.sum - a.sum)
  if (!most?.sum) return
  const each = sums.map(({ when, sum }) => `${when}${sum}元`).join('，')
  if (!next || most.sum === next.sum) return by + each
  // Of two, who compares them wants to hear first which it was.
  return sums.length > 2
    ? `${by}${each}，${most.when}花得最多`
    : `${by}${most.when}花得多，多${Math.round((most.sum - next.sum) * 100) / 100}元：${each}`
}

const monthsOf = (spent: readonly Spent[]) =>
  [...new Set(spent.map(monthOf))].toSorted().map((month): Span => {
    const first = `${month}01`
    return { first, last: dayAfter(monthBefore(first, -1), -1) }
  })
