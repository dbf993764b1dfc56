import type { HostTime } from '../../core/context'
import { daysIn } from './days'
import { NUMBER, numberOf } from './numbers'

/** Hours at which things happen of which only the part of the day is told. */
const parts: [pattern: RegExp, hour: number][] = [
  [/凌晨|半夜/, 3],
  [/早饭|早餐|早上|早晨|清晨|[今昨]早|一早/, 8],
  [/上午/, 10],
  [/午饭|午餐|中午/, 12],
  [/下午/, 15],
  [/傍晚/, 18],
  [/晚饭|晚餐/, 19],
  [/夜宵|睡前/, 22],
  [/晚上|夜里|[今昨前]晚/, 20],
]

/** "喝了一点水" tells no time; "下午一点" does. */
const little = /(?<!早上|上午|中午|下午|晚上|凌晨|半夜)一点(?!钟|半)/g
const clock = new RegExp(String.raw`(${NUMBER})\s*(?:[点时](?!间)|[:：])\s*(半|一刻|三刻|${NUMBER})?`)

/** The time of day that a sentence names, in hours. */
function hourIn(text: string) {
  const part = parts.find(([pattern]) => pattern.test(text))?.[1]
  const [, hourText, rest] = clock.exec(text.replace(little, '')) ?? []
  if (!hourText) return part
  const hour = numberOf(hourText)
  if (hour > 24) return part
  const minutes = rest ? ({ 半: 30, 一刻: 15, 三刻: 45 }[rest] ?? numberOf(rest)) : 0
  // "晚上8点" counts on from noon, and so does "中午1点", but not "中午11点".
  const later = part !== undefined && part >= 12 && hour < (part === 12 ? 10 : 12)
  return (later ? hour + 12 : hour) + minutes / 60
}

export interface Moment {
  day: string
  /** Milliseconds; never ahead of now. */
  at: number
}

/** When a sentence says that something happened. What it leaves open is as in `before`, or just now. */
export function momentIn(text: string, now: number, time: HostTime, before?: Moment): Moment | undefined {
  const [, amount, unit] = new RegExp(`(${NUMBER})\\s*个?(小时|分钟)(?:以)?前`).exec(text) ?? []
  if (amount) {
    const at = now - numberOf(amount) * (unit === '分钟' ? 60_000 : 3_600_000)
    return { day: time.day(at), at }
  }
  if (/刚刚|刚才/.test(text)) return { day: time.day(now), at: now }
  const today = time.day(now)
  const said = daysIn(text, today)?.last
  const hour = hourIn(text)
  if (!said && hour === undefined) return before
  const day = said ?? before?.day ?? today
  // Only the day is known: noon is as good as any other time.
  const at = time.start(day) + (hour ?? 12) * 3_600_000
  return { day, at: hour === undefined && day === today ? now : Math.min(at, now) }
}
