import type { HostTime } from '../../core/context'
import { daysIn } from './days'
import { NUMBER, numberOf } from './numbers'

/** Hours at which things happen of which only the part of the day is told. */
const parts: [pattern: RegExp, hour: number][] = [
  [/凌晨|半夜|后半夜/, 3],
  [/早饭|早餐|早上|早晨|清晨|[今昨]早|一早|大早|早起/, 8],
  [/上午/, 10],
  [/午饭|午餐|中饭|中午|午休|白天/, 12],
  [/下午/, 15],
  [/傍晚|下班|加班/, 18],
  [/晚饭|晚餐/, 19],
  [/夜宵|宵夜|睡前/, 22],
  [/晚上|夜里|[今昨前]晚|昨夜|晚(?=[\d一二两三四五六七八九十]+点)/, 20],
]

/** "喝了一点水" tells no time; "下午一点" and "十一点" do. */
const little = /(?<!早上|上午|中午|下午|晚上|凌晨|半夜|[昨今前]晚|十)一点(?!钟|半|多)/g
/** "8点20g猫粮" tells how much, not how many minutes. */
const GOES_ON = String.raw`[\d一二三四五六七八九十]|\s*[克gm毫勺根罐包袋个只次]`
const clock = new RegExp(
  String.raw`(?<![\d.:：])(${NUMBER})\s*(?:[点时](?!间)|[:：](?=\s*[0-5]\d))\s*(半|一刻|三刻|${NUMBER}(?!${GOES_ON}))?`,
)

/** The time of day that a piece of a sentence names, in hours from its midnight; 26 is two in the night after. */
function hourIn(text: string, before?: number) {
  const named = parts.find(([pattern]) => pattern.test(text))?.[1]
  // "昨天半夜" is in the night after, but "昨天凌晨" before it.
  const part = named === 3 && /[昨前]天后?半夜/.test(text) ? 27 : named
  const [, hourText, rest] = clock.exec(text.replace(little, '　　')) ?? []
  if (!hourText) return part
  let hour = numberOf(hourText)
  if (hour > 24) return part
  const minutes = rest ? ({ 半: 30, 一刻: 15, 三刻: 45 }[rest] ?? numberOf(rest)) : 0
  // "昨晚12点" and "昨晚两点" are in the night after the evening.
  if (part === 20 || part === 27) hour += hour === 12 || hour < 5 ? (hour === 12 ? 12 : 24) : hour < 12 ? 12 : 0
  // "下午3点" counts on from noon, and so does "中午1点", but not "中午11点".
  else if (part !== undefined && part >= 12) hour += hour < (part === 12 ? 10 : 12) ? 12 : 0
  else if (part === 3 && hour === 12) hour = 0
  // "早上7点吃了，6点又吃了": the second was in the evening.
  else if (part === undefined && before !== undefined && hour < 12 && hour + minutes / 60 < before) hour += 12
  return hour + minutes / 60
}

export interface Moment {
  day: string
  /** Milliseconds; never ahead of now. */
  at: number
  /** The hour from which a later one counts on. */
  hour?: number
  /** It was some time or other: "前几天", "上次". */
  vague?: boolean
}

const ago = new RegExp(`(${NUMBER})\\s*个?(半)?多?(小时|钟头|分钟)(?:以|之)?前`)
const after = new RegExp(`(${NUMBER})\\s*个?(半)?多?(小时|钟头|分钟)(?:以|之)?后`)
const vague =
  /前几天|前些天|前阵子|前段时间|[好多]?几(?:天|周|个月|年)(?:以|之)?前|那天|有一天|小时候|[很好]久(?:以|之)?前|早就|以前|(?<![点\d四五六七八九十班饭睡门走觉学])之前(?!的)|某天/
/** Words that tell when something was. */
export const timeWords = new RegExp(
  [
    '(?:今|昨|前|大前)(?:天|日|晚|早|儿|夜)|刚刚|刚才|刚(?=[吃喝喂拉尿吐洗玩])|早上|早晨|清晨|一大?早|上午|中午|下午|傍晚|晚上|夜里|凌晨|半夜|睡前',
    `(?:${NUMBER})\\s*个?半?多?(?:小时|钟头|分钟)(?:以|之)?前`,
    `(?<!\\d[.:：]?)${NUMBER}\\s*(?:点(?!点)|[:：](?=[0-5]\\d))(?:半|一刻|三刻|钟|${NUMBER}(?!${GOES_ON})分?)?(?!些)`,
    vague.source,
  ].join('|'),
  'g',
)

const HOUR = 3_600_000
/** Until then, some haven't gone to bed. */
const UP = 5 * HOUR

/** When a sentence says that something happened. What it leaves open is as in `before`, or just now. */
export function momentIn(spoken: string, now: number, time: HostTime, before?: Moment): Moment | undefined {
  // "比上个月重了" doesn't tell when.
  const text = spoken.replace(/比[^，,。\s]{0,6}?(?:天|月|周|年|前|时候?|次|回)|(?<=[了过完])上[次回].*$/g, '')
  const [, amount, half, unit] = ago.exec(text) ?? []
  if (amount) {
    const at = now - (numberOf(amount) + (half ? 0.5 : 0)) * (unit === '分钟' ? 60_000 : HOUR)
    return { day: time.day(at), at }
  }
  // "早上吃了药，半小时后吃了粮"
  const [, much, andHalf, of] = (before && after.exec(text)) || []
  if (much) {
    const at = Math.min(now, before!.at + (numberOf(much) + (andHalf ? 0.5 : 0)) * (of === '分钟' ? 60_000 : HOUR))
    return { day: time.day(at), at }
  }
  const today = time.day(now)
  const isJust = /刚刚|刚才|现在|这会儿|刚[吃喝喂拉尿吐洗玩]/.test(text)
  // "刚刚九点半又吃了一次" tells the hour.
  if (isJust && !clock.test(text.replace(little, '')) && !daysIn(text.replace(/刚刚|刚才/g, ''), today))
    return { day: today, at: now }
  const said = daysIn(text, today)?.last
  const hour = hourIn(text, said && said !== before?.day ? undefined : before?.hour)
  if (!said && vague.test(text)) return { day: today, at: now, vague: true }
  if (!said && hour === undefined) return before
  const day = said ?? before?.day ?? today
  // Only the day is known: noon is as good as any other time.
  const at = time.start(day) + (hour ?? 12) * HOUR
  // "夜里十一点", said at ten, was last night, and so was "早上七点", said at one; for whoever is still up, "今天" as well.
  const isNight = now < time.start(today) + UP
  // Lunch may be early, but nobody has breakfast at four.
  const isAhead = at - now > (isNight || (hour ?? 0) >= 18 ? HOUR / 2 : 3 * HOUR)
  if (hour !== undefined && (!said || (isNight && said === today)) && !before && isAhead)
    return { day: time.day(at - 24 * HOUR), at: at - 24 * HOUR, hour }
  return { day, at: hour === undefined && day === today ? now : Math.min(at, now), hour }
}
