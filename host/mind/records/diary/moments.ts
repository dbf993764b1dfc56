import { dayAfter } from '../../../core/time'
import type { HostTime } from '../../../core/context'
import { momentIn, type Moment } from '../../sentence/clock'
import { daysNamed, type DaysNamed } from '../../sentence/days'
import { NUMBER, numberOf } from '../../sentence/numbers'

const PART = /早|上午|中午|下午|晚|凌晨|夜|清晨|傍晚|前/
const CLOCK = new RegExp(`(${NUMBER})\\s*[点:：]`, 'g')
/** The hours that a text tells. */
export const hoursIn = (text: string) =>
  [...text.replace(/(?<!十)一点(?!钟|半)|半点/g, '').matchAll(CLOCK)].map(([, hour]) => numberOf(hour!))
const HOUR = new RegExp(`(?:早上?|上午|中午|下午|傍晚|晚上?|夜里|凌晨)?${NUMBER}点半?`, 'g')

/** The days of a week or less, one by one. */
function eachOf(named: DaysNamed): DaysNamed[] {
  const { first, last } = named.span
  const days = Array.from({ length: 7 }, (_, index) => dayAfter(first, index)).filter(day => day <= last)
  return days.at(-1) === last ? days.map(day => ({ ...named, span: { first: day, last: day } })) : [named]
}

/** "早30g午20g" and "早八": the part of the day in one character. */
const plainly = (text: string) =>
  text
    .replace(/^一点$/, '一点钟')
    .replace(/^刚$/, '刚刚')
    .replace(
      /(?<=^|\s|[今昨前]天)[早午晚中](?=$|[\s和跟、])/,
      part => ({ 早: '早上', 午: '中午', 中: '中午', 晚: '晚上' })[part]!,
    )
    .replace(/([早晚])([五六七八九十]|1?\d)(?![\d点:：一二三四五六七八九十月号天次顿])/g, '$1上$2点')
    .replace(/(?<=点半?)(?:不到|过|多)一点/g, '')
    // "下午两点到四点" began at two, and "昨晚十一点到今早七点" at eleven.
    .replace(new RegExp(`(?<=点[半多]?)(?:到|至|-|~)(?:今[天早晚])?(?:早上|中午|下午|晚上)?${NUMBER}点半?`), '')

/** "周一和周三" names two days, "早八点晚八点" two hours; most often it's one. */
export function momentsIn(
  spoken: string,
  all: boolean,
  half: 'early' | 'late' | 'evening' | '',
  before: Moment | undefined,
  now: number,
  time: HostTime,
  { daily = false, noted = false } = {},
) {
  const text = plainly(spoken)
  const parts = /早晚|早中晚/.test(text) ? ['早上', ...(text.includes('中') ? ['中午'] : []), '晚上'] : []
  // "中午和六点"
  const several = text.split(/[和跟、]|还有/).map(each => momentIn(each, now, time))
  if (several.length > 1 && several.every(each => each?.hour !== undefined)) {
    const [first] = several
    return text.split(/[和跟、]|还有/).map(each => momentIn(each, now, time, first)!)
  }
  // "从昨晚到现在"
  if (/到(?:现在|这会儿)/.test(text)) return [{ day: time.day(now), at: now }]
  const said = momentIn(text, now, time, before) ?? (parts.length ? { day: time.day(now), at: now } : undefined)
  if (!said) return
  const isBare = !PART.test(text) && said.hour !== undefined && said.hour < 12
  const later = said.at + 12 * 3_600_000
  // "八点", said at ten in the evening and of nothing else, was two hours ago; and at three, hardly anybody is awake.
  const isLate =
    isBare &&
    later <= now &&
    half !== 'early' &&
    (half === 'evening' || (half === 'late' && time.day(later) === time.day(now)) || said.hour! < 6)
  const when = isLate ? { ...said, at: later, hour: said.hour! + 12 } : said
  const hours = parts.length ? parts : (text.match(HOUR) ?? [])
  if (hours.length > 1) return hours.map(said => momentIn(said, now, time, { ...when, hour: undefined }) ?? when)
  const days = daysNamed(text, time.day(now))
    .toSorted((a, b) => a.at - b.at)
    // "今天补一下昨天的药" tells of one day, too.
    .filter(({ at, end }, _, all) => all.length < 2 || !noted || !/^今[天日]$/.test(text.slice(at, end)))
    // "昨晚忘了记，昨天八点" is one day.
    .filter(({ span }, index, all) => all.findIndex(other => other.span.last === span.last) === index)
  if (days.length === 1 && (daily || /每天|天天/.test(text) || (all && !/这|最近|几天/.test(text))))
    days.splice(0, 1, ...eachOf(days[0]!))
  if (days.length < 2) return [when]
  return days.map(({ span: { last: day } }) => ({
    ...when,
    day,
    at:
      when.hour === undefined && day === time.day(now)
        ? now
        : Math.min(now, time.start(day) + (when.hour ?? 12) * 3_600_000),
  }))
}
