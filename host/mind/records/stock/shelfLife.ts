import { dayAfter } from '../../../core/time'
import { daysIn, monthBefore } from '../../sentence/days'
import { NUMBER, numberOf } from '../../sentence/numbers'

const N = `(${NUMBER})`
const unitDays: Record<string, number> = { 天: 1, 日: 1, 周: 7 }

/** A day so many months, or so many days, before or after another. */
function move(day: string, amount: number, unit: string) {
  // "提前半个月"
  if (unit === '月' && Math.abs(amount) < 1) return dayAfter(day, Math.round(amount * 30))
  if (unit !== '月' && unit !== '年') return dayAfter(day, Math.round(amount * unitDays[unit]!))
  const month = monthBefore(day, -Math.round(unit === '年' ? amount * 12 : amount))
  const last = dayAfter(monthBefore(month, -1), -1)
  return month.slice(0, 6) + (day.slice(6) > last.slice(6) ? last.slice(6) : day.slice(6))
}

const written = (day: string) => `${day.slice(0, 4)}年${day.slice(4, 6)}月${day.slice(6)}日`

const nearDays: Record<string, number> = { 昨天: -1, 今天: 0, 明天: 1, 后天: 2, 大后天: 3 }
const years = ['今年', '明年', '后年']
/** "还有两个月到期" */
const IN_SO_LONG = new RegExp(`还有?${N}个?(天|周|月|年)(?:就|才|快)?(?=到期|过期)`, 'g')
const NEAR = new RegExp(
  `(?:(昨天|今天|明天|大?后天)|(今年|明年|后年)年?底|(下个?月|这个月|本月|(?<![\\d一二三四五六七八九十])月)(底|${NUMBER}[号日])?)(?=[^，,。；;\\s]{0,2}(?:到期|过期|生产|出厂))`,
  'g',
)

/** Writes "后天过期", "下个月底到期", "下个月20号到期" and "今天生产" with their day. */
export const withNearDays = (text: string, today: string) =>
  text
    .replace(IN_SO_LONG, (_, much: string, unit: string) => written(move(today, numberOf(much), unit)))
    .replace(NEAR, (_, day?: string, year?: string, month?: string, end?: string) => {
      if (day) return written(dayAfter(today, nearDays[day]))
      if (year) return written(`${Number(today.slice(0, 4)) + years.indexOf(year)}1231`)
      const first = move(`${today.slice(0, 6)}01`, month!.startsWith('下') ? 1 : 0, '月')
      if (end && end !== '底') return written(dayAfter(first, numberOf(end.slice(0, -1)) - 1))
      return written(end ? dayAfter(move(first, 1, '月'), -1) : first)
    })

const two = (number: number) => String(number).padStart(2, '0')

/** Writes "明年6月到期", "6月到期" and "三个月后过期" with their year. */
function withYears(text: string, today: string) {
  const year = Number(today.slice(0, 4))
  return text
    .replace(/(?<!\d)(2\d|3\d)年(?=\d{1,2}月)/g, '20$1年')
    .replace(new RegExp(`(?<=年的?)${N}(?=月)`, 'g'), number => String(numberOf(number)))
    .replace(/(今年|明年|后年)\s*(?:的|年)?(?=\d)/g, word => ` ${year + years.indexOf(word.slice(0, 2))}年`)
    .replace(
      /(?<!年|\d)(\d{1,2})月(?:(\d{1,2})[日号])?(?=到期|过期|生产|出厂)/g,
      (said, month: string, day: string, at: number) => {
        const ends = /^[到过]/.test(text.slice(at + said.length))
        const told = two(Number(month)) + two(Number(day ?? 1))
        // What was made today can expire today.
        return `${year + (ends ? (told < today.slice(4) ? 1 : 0) : told <= today.slice(4) ? 0 : -1)}年${said}`
      },
    )
    .replace(
      new RegExp(`(?:还有)?${N}(天|周|个月|年)(?:以?后)?(?:就|才|快)?(?=到期|过期)`, 'g'),
      (_, much: string, unit: string) => written(move(today, numberOf(much), unit.replace('个', ''))),
    )
}

const DATE = /(\d{4})\s*(?:年|[-/.])?\s*(\d{1,2})\s*(?:月|[-/.])?\s*(?:(\d{1,2})[日号]?)?/
/** The day that a piece like "明年6月" tells of something that expires or was made. */
export function dayOf(told: string | undefined, what: '到期' | '生产', today: string) {
  // "保质期到明年年底"
  const said = told && withNearDays(told + what, today).slice(0, -what.length)
  // "27年底"
  const [, late] = /(\d\d)年底/.exec(said ?? '') ?? []
  if (late) return `20${late}1231`
  const spelled = said
    ?.replace('月份', '月')
    // "27.3.15"
    .replace(/^(\D*)(?=[23]\d[./-]\d{1,2}(?:[./-]|$))/, '$120')
    .replace(new RegExp(`${NUMBER}(?=[月日号])`, 'g'), number => String(numberOf(number)))
  const [, year, month, day = '1'] =
    DATE.exec(withYears(`${spelled?.replace(/(月\d{1,2})$/, '$1日').replace(/月[底末]/, '月') ?? ''}${what}`, today)) ??
    []
  // "明年八月底"
  const ends = /月底|月末/.test(said ?? '')
  const first = `${year}${month?.padStart(2, '0')}`
  if (year && Number(month) <= 12)
    return ends ? dayAfter(move(`${first}01`, 1, '月'), -1) : first + day.padStart(2, '0')
  // "上个月生产的"
  return said && what === '生产' ? daysIn(said, today)?.first : undefined
}

const long = new RegExp(`${N}\\s*个?(半)?(天|日|周|月|年)(半)?`)
/** A day so much before or after another, as "一年半" says it. */
export function apart(day: string | undefined, said: string | undefined, way: 1 | -1) {
  const [, much, half, unit, more] = long.exec(said ?? '') ?? []
  return day && much ? move(day, way * (numberOf(much) + (half || more ? 0.5 : 0)), unit!) : undefined
}
