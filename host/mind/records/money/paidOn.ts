/*
 * Finds the day for each entry in a sentence. `dayIn` first sorts out the dates that tell of
 * payment, then returns a function that tries, for one group, words for paying today, the only day
 * in its clause, its own or a shared date, and other days named, and ends with today. `eachDay`
 * covers the other case, one price paid on several days.
 */
import type { Part } from '../../parts'
import type { Group } from '../../parts/groups'
import { daysIn, monthsAgo, type DaysNamed } from '../../sentence/days'
import { yuanOf } from './amounts'
import { clauseOf } from '../clauses'
import { pieceOf } from '../prices'

/** "猫抓板27，喂食器219，圣诞节那天买的" */
const BOTH = /^(?:那天)?(?:都|一起)?(?:在[^，,。；;\s]{1,8})?[买付]的/
/** Answers on which day something was spent or came in. */
export function dayIn(
  text: string,
  groups: readonly Group[],
  parts: readonly Part[],
  days: DaysNamed[],
  today: string,
) {
  // "双十二囤的，今天才想起来记"
  const dated = parts.filter(({ is, end }) => is === '时' && !/^才?(?:想起来|记|补[记上])/.test(text.slice(end)))
  // "猫粮上周买的，160，今天才收到"
  const paid = dated.filter(({ end }) => !/^才?(?:终于|刚刚?)?(?:收到|到货|[送寄]到)/.test(text.slice(end)))
  // A date of arrival is used only if there is no other: it's better than none.
  const told = paid.length ? paid : dated
  return ({ head, parts }: Group) => {
    // "双十二抢的，今天才付", "双十二囤的猫砂退了一箱"
    if (
      /今天(?:才|就|刚|提前|已经?)*[付给交]|刚刚?[付交]/.test(text) ||
      (head.is === '收' && /[囤买抢订付交]的/.test(text))
    )
      return today
    // "尾款700付了，300定金是上周交的"
    const isOfDeposit = ({ at }: Part) =>
      /(?:[定订]金|尾款)是?$/.test(text.slice(head.end, at)) && /\d/.test(text.slice(head.end, at))
    // In "尾款700付了，300定金是上周交的" a number and 定金是 stand between 700 and 上周, so that date isn't for
    // the 700. From 300 on there is no further number, so the deposit keeps it.
    const own = parts.filter(part => told.includes(part) && !isOfDeposit(part))
    // One day at the beginning is that of all.
    const [only, ...more] = told
    // A single date also holds for a group it doesn't belong to if that is the only group, if the
    // date comes before the sum, or if 买的 or 付的 follows it.
    const isOfAll =
      only && !more.length && (groups.length === 1 || only.at < head.at || BOTH.test(text.slice(only.end)))
    // "上[上周五]买的"
    const whole = ({ at, end, said }: Part) => {
      const day = text[at - 1] === '上' ? days.find(each => each.at < at && each.end >= end) : undefined
      return day ? text.slice(day.at, day.end) : said
    }
    const when = (own.length ? own : isOfAll ? told : []).map(whole).join(' ')
    // "礼拜一交了八百押金，今天退回来一百二": each has its own.
    const [from, to] = clauseOf(text, head)
    const here = days.filter(({ at, end }) => at >= from && end <= to)
    // Goes before the dates gathered in `when`, but only if several days are named and just one is
    // in this clause.
    const ownDay = days.length > 1 && here.length === 1 && !/[付买交]的$/.test(text) ? here[0]!.span : undefined
    const day =
      ownDay ||
      (when && daysIn(when, today)) ||
      days.find(
        ({ at, end }) =>
          /\d/.test(text.slice(at, end)) ||
          // "一周前看病花了300"
          (text.slice(at, end).endsWith('前') &&
            groups.length === 1 &&
            !/[，,。；;\s]/.test(text.slice(end, head.at).trim())) ||
          /记[到在]$/.test(text.slice(0, at)) ||
          // "拔牙花了六百五，是上上周六的事"
          (text[at - 1] === '是' && /^的事?(?:$|[，,。；;\s])/.test(text.slice(end))) ||
          /^(?:那天)?(?:在[^，,。；;\s\d]{1,8})?[囤买抢订]|^的?忘/.test(text.slice(end)),
      )?.span
    // "元旦的寄养付了" was today, where New Year is still ahead.
    const isAhead = day && day.last < monthsAgo(today, 9) && (!/\d|年/.test(when) || /^\d{1,2}月份?的?$/.test(when))
    // Of a longer span the last day counts. "元旦" said in December would be eleven months back, so
    // today is taken; with a year beside it the old date stands.
    return day && !isAhead ? day.last : today
  }
}

const EACH_DAY = /各|都[打洗剪买做输去滴]|又[打洗剪买做输去滴]|每[天次]|[一每]针/
/** "周一周三各打了一针，每针120": what was paid on each of these days, where only the price of one is told. */
export function eachDay(text: string, groups: readonly Group[], days: readonly DaysNamed[], cost: number) {
  // Needs at least one group: an empty list would throw here.
  const [{ head }, ...others] = groups as [Group, ...Group[]]
  // Only single days count, each once; a span such as a whole week adds nothing.
  const dates = [...new Set(days.flatMap(({ span }) => (span.first === span.last ? span.first : [])))]
  // `cost` must still be the price of one: with 每针120 a cost of 240 has been multiplied already
  // and isn't split.
  const isOne = !others.length && pieceOf(text, head) !== undefined && cost === yuanOf(head.said)
  return isOne && dates.length > 1 && EACH_DAY.test(text) && !/[付到]/.test(text) ? dates.toSorted() : undefined
}
