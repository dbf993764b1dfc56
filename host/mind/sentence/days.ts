/*
 * Finds the days a Chinese sentence speaks of and turns them into spans of "YYYYMMDD" strings,
 * reckoned from a given today. An ordered table pairs patterns with readers; daysNamed runs each
 * pattern over the sentence, hands its captures to the reader and blanks the matched text, so that
 * later, vaguer rules can't read it again. Order in that table therefore decides meaning. Where no
 * year is said, the helpers for dates, feasts and terms look backwards from today. Two spans
 * joined by a word such as "到" become one at the end, and daysIn takes the first result.
 */
import { dayAfter } from '../../core/time'
import { NUMBER, numberOf } from './numbers'

/** Days from the first to the last, "YYYYMMDD". */
export interface Span {
  first: string
  /**
   * Counts as part of the span, and may lie after today: "今年" runs to 1231 whatever the day. Fixed
   * width makes plain string comparison follow date order, which the code below relies on.
   */
  last: string
}

/**
 * Adds one capture group. Readers get captures by position, so another capturing group in a
 * pattern shifts every argument after it.
 */
const N = `(${NUMBER})`
/**
 * Not captured, so that it can stand in any pattern without moving the reader's arguments.
 */
const WEEK = '(?:周|星期|礼拜)'
/** "一周一次" and "每周三" name no day, and "下周三" is still to come. */
const THIS_WEEK = `(?<![\\d一二两三四几每半下])${WEEK}`
/**
 * Positions match weekday() below: 一 is 0 and 日 is 6.
 */
const weekdays = '一二三四五六日'

const two = (number: number) => String(number).padStart(2, '0')
const one = (day: string): Span => ({ first: day, last: day })
/** The 31st of a month without one runs over into the next. */
const real = (day: string) => one(dayAfter(day, 0))
const ago = (today: string, days: number) => one(dayAfter(today, -days))
const utc = (day: string) => Date.UTC(Number(day.slice(0, 4)), Number(day.slice(4, 6)) - 1, Number(day.slice(6)))
/**
 * getUTCDay counts from Sunday as 0; the shift makes Monday 0 and Sunday (0 + 6) % 7 = 6, so a
 * week ends on its Sunday.
 */
const weekday = (day: string) => (new Date(utc(day)).getUTCDay() + 6) % 7
const monday = (day: string) => dayAfter(day, -weekday(day))

/** A month so many before the one of a day: its first day. */
export function monthBefore(today: string, months: number) {
  // Date.UTC carries months below zero into earlier years: 20250115 less 2 gives month -2, which
  // is 20241101. Starting from day 1 keeps a short month from running over. A negative count goes
  // forward.
  const date = new Date(Date.UTC(Number(today.slice(0, 4)), Number(today.slice(4, 6)) - 1 - months, 1))
  return date.toISOString().slice(0, 10).replaceAll('-', '')
}
/**
 * The last day is the one before the next month's first, so leap years need no case: 20240201
 * gives 20240301, then 20240229.
 */
const month = (first: string): Span => ({ first, last: dayAfter(monthBefore(first, -1), -1) })
const year = (number: number): Span => ({ first: `${number}0101`, last: `${number}1231` })

/**
 * The position is the number of years to take off, so the order matters: "去年" is 1, "前年" is 2.
 */
const lately = ['今年', '去年', '前年']
/** "2025年" or "去年". */
const yearOf = (text: string, today: string) =>
  lately.includes(text) ? Number(today.slice(0, 4)) - lately.indexOf(text) : Number(text.slice(0, 4))
const YEAR = `(\\d{4}年|${lately.join('|')})`

/** A day by its numbers; what is missing comes from the latest such day that isn't ahead. */
function dated(today: string, yearText: string | undefined, monthText: string | undefined, dayText: string) {
  const day = two(numberOf(dayText))
  // A year that was said is kept even if the day is then ahead of today. Callers that pass a year
  // must pass a month too.
  if (yearText) return real(`${yearOf(yearText, today)}${two(numberOf(monthText!))}${day}`)
  const thisYear = Number(today.slice(0, 4))
  if (monthText) {
    const rest = two(numberOf(monthText)) + day
    // On 20250110, "12月28号" would be 20251228, which is ahead, so it becomes 20241228. Today
    // itself is not ahead and stays.
    return real(`${thisYear}${rest}` > today ? `${thisYear - 1}${rest}` : `${thisYear}${rest}`)
  }
  const here = today.slice(0, 6) + day
  // With only a day number, the month before steps in: on 20250305, "20号" is 20250220.
  return real(here > today ? monthBefore(today, 1).slice(0, 6) + day : here)
}

type Rule = [RegExp, (today: string, ...parts: (string | undefined)[]) => Span | undefined]
const rule = (pattern: string, read: Rule[1]): Rule => [new RegExp(pattern), read]
const until = (first: string, today: string): Span => ({ first, last: today })

/** Days that have a name: of the month, or of the Chinese calendar's. */
const feasts: Record<string, string> = {
  '元旦|新年第一天': '0101',
  情人节: '0214',
  '妇女节|三八节': '0308',
  愚人节: '0401',
  '清明节?': '0405',
  '五一|劳动节': '0501',
  '六一|儿童节': '0601',
  '618(?=活动|大促|当天|下单|[买囤抢那时])': '0618',
  '国庆节?|(?<![双月一二三])十一(?=假期|那天|当天|到现在|以来)': '1001',
  '双十一|双11': '1111',
  '双十二|双12': '1212',
  立春: '0204',
  立夏: '0505',
  立秋: '0807',
  立冬: '1107',
  冬至: '1222',
  平安夜: '1224',
  '圣诞节?': '1225',
  万圣节: '1031',
  跨年夜: '1231',
}
const lunarFeasts: Record<string, string> = {
  '春节|大年初一|过年(?!糕)': '1-1',
  '元宵节?': '1-15',
  '端午节?': '5-5',
  '七夕节?': '7-7',
  '中秋节?': '8-15',
}
const lunar = new Intl.DateTimeFormat('en-u-ca-chinese', { month: 'numeric', day: 'numeric', timeZone: 'UTC' })

/** The latest such day of the Chinese calendar that isn't ahead. */
function lunarDay(today: string, day: string, year?: string) {
  // A named year is searched from its last day, so its feast is found even when that is still
  // ahead of today.
  let found = year ? `${yearOf(year, today)}1231` : today
  // Steps back a day at a time, and a match on the starting day counts. The loop has no limit of
  // its own: `day` must be a real month and day without padding, like "8-15".
  while (lunar.format(new Date(utc(found))).replace('/', '-') !== day) found = dayAfter(found, -1)
  return found
}

/** So many months back, on the same day or the month's last. */
export function monthsAgo(day: string, months: number) {
  const month = monthBefore(day, months)
  const last = dayAfter(monthBefore(month, -1), -1)
  // Cuts the day down to the month's end where real() would run over: one month before 20250331 is
  // 20250228, not a day in March.
  return month.slice(0, 6) + (day.slice(6) > last.slice(6) ? last.slice(6) : day.slice(6))
}

/** A day written in numbers; nothing where there is no such day. */
function exactly(parts: (string | undefined)[]) {
  const day = parts.map(part => two(Number(part))).join('')
  // Moving by 0 days rewrites a day that doesn't exist, so 20250230 comes back changed and yields
  // nothing. Its text is still blanked in daysNamed, so no later rule reads a piece of it.
  return dayAfter(day, 0) === day ? one(day) : undefined
}

/** Feasts with days off, by how many: "国庆期间". */
const holidays: [names: string, days: number, first: (today: string, year?: string) => string][] = [
  ['国庆节?|(?<![双月一二三])十一', 7, (today, y) => dated(today, y, '10', '1').first],
  ['五一|劳动节', 5, (today, y) => dated(today, y, '5', '1').first],
  ['元旦', 3, (today, y) => dated(today, y, '1', '1').first],
  ['春节|过年', 7, (today, y) => lunarDay(today, '1-1', y)],
]

/** Longer times that have a name, from the first day to the last: "这学期", "去年暑假". */
const terms: [names: string, first: string, last: string][] = [
  ['暑假(?:[两二俩]个月)?', '0701', '0831'],
  ['第?一季度', '0101', '0331'],
  ['第?二季度', '0401', '0630'],
  ['第?三季度', '0701', '0930'],
  ['第?四季度', '1001', '1231'],
]

/** "去年冬天", "夏天那会儿"; "冬天怕冷" names no days. */
const seasons: typeof terms = [
  ['春[天季]', '0301', '0531'],
  ['夏[天季]', '0601', '0831'],
  ['秋[天季]', '0901', '1130'],
  ['冬[天季]', '1201', '0228'],
]

/** Such a time of a year, or the latest that has begun; `isOver`: the latest that is over. */
function termIn(today: string, [, from, to]: (typeof terms)[number], named?: string, isOver = false): Span {
  const { first } = dated(today, named, from.slice(0, 2), from.slice(2))
  // An end that sorts before its start falls in the next year: winter of 2024 is 20241201 to
  // 20250228.
  const spanOf = (year: number) => ({ first: `${year}${from}`, last: `${year + (to < from ? 1 : 0)}${to}` })
  const year = Number(first.slice(0, 4))
  const found = spanOf(year)
  // With `isOver`, a term still running is passed over: on 20250120 the winter begun in 20241201
  // hasn't ended, so the answer is 20231201 to 20240228.
  const { last } = found
  // "今年冬天", said in January, began last year.
  if (first > today || (isOver && last >= today)) return spanOf(year - 1)
  // A term still running stops at today: "暑假" on 20250715 is 20250701 to 20250715.
  return { first, last: last < today ? last : today }
}

/** The day on which the term began that somebody is in. */
const termOf = (today: string) =>
  ['0901', '0220']
    .map(day => dated(today, undefined, day.slice(0, 2), day.slice(2)).first)
    .toSorted()
    .at(-1)!

/** Tried in this order: what says more comes first. */
const rules: Rule[] = [
  rule('(?<![\\d.])(20\\d\\d)(\\d\\d)(\\d\\d)(?!\\d)', (_, ...parts) => exactly(parts)),
  rule('(?<![\\d.])(20\\d\\d)[-/.](\\d{1,2})[-/.](\\d{1,2})(?!\\d)', (_, ...parts) => exactly(parts)),
  rule('(?<![\\d./])(1[0-2]|0?[1-9])/(3[01]|[12]\\d|0?[1-9])(?![\\d/])(?!\\s*[片粒颗包袋罐])', (today, m, d) =>
    dated(today, undefined, m, d!),
  ),
  // "12.28 猫砂50", at the beginning only: elsewhere it is a price or a weight.
  rule(
    '(?<=^|[，,。；;\\n])\\s*(1[0-2]|0?[1-9])\\.(3[01]|[12]\\d|0[1-9])(?=\\s*[一-龥])(?!\\s*(?:公斤|千克|斤|元|块|克|毫升))',
    (today, m, d) => dated(today, undefined, m, d!),
  ),
  ...holidays.map(([names, days, firstOf]) =>
    // "国庆我们不在家那几天"
    rule(`(?:${YEAR}的?)?(?:${names})(?:期间|假期|长假|[^，,。；;\\d]{0,7}那几天|那会儿?|那阵子?|前后)`, (today, y) => {
      const first = firstOf(today, y)
      // The first day counts as one of the days: 7 from 20241001 end on 20241007.
      return { first, last: dayAfter(first, days - 1) }
    }),
  ),
  ...terms.map(term => rule(`(?:${YEAR}的?)?(?:${term[0]})`, (today, y) => termIn(today, term, y))),
  ...seasons.map(season =>
    rule(`(?:${YEAR}|(上个?))的?${season[0]}|${season[0]}那(?:会儿?|阵子?|时候?)`, (today, y, before) =>
      termIn(today, season, y, !!before),
    ),
  ),
  ...Object.entries(feasts).map(([names, day]) =>
    rule(`(?:${YEAR}的?)?(?<![\\d零十百千万])(?:${names})(?![只个点片袋包罐折]|前(?!一?天|后))`, (today, y) =>
      dated(today, y, day.slice(0, 2), day.slice(2)),
    ),
  ),
  ...Object.entries(lunarFeasts).map(([names, day]) =>
    rule(`(?:${YEAR}的?)?(?:${names})`, (today, y) => one(lunarDay(today, day, y))),
  ),
  rule('除夕|年三十', today => one(dayAfter(lunarDay(today, '1-1'), -1))),
  rule(
    `(?:${YEAR}的?)?${N}月${N}(?:[日号](?!个|月)|(?!周?岁|[\\d一二三四五六七八九十个月共直次笔]))`,
    (today, y, m, d) => dated(today, y, m, d!),
  ),
  rule(`(?:${YEAR}的?)?${N}月份?的?(初|上旬|中旬?(?!午))`, (today, y, m, part) =>
    dated(today, y, m, part!.startsWith('中') ? '15' : '1'),
  ),
  rule('(上+)个?月的?(初|上旬|中旬?(?!午))', (today, before, part) =>
    real(monthBefore(today, before!.length).slice(0, 6) + (part!.startsWith('中') ? '15' : '01')),
  ),
  rule('(?:这个|本|当)?月(?:初|上旬)|上旬', today => dated(today, undefined, undefined, '1')),
  rule('(?:这个|本|当)?月中旬|中旬|(?<!个)月中(?!午)', today => dated(today, undefined, undefined, '15')),
  rule(`(?:${YEAR}的?)?${N}月(?:份)?`, (today, y, m) => {
    const { first } = dated(today, y, m, '1')
    return month(first)
  }),
  rule(
    `(上+)个?月(3[01]|[12]\\d|[1-9]|[一二三十][一二三四五六七八九十]{0,2})[号日]?(?![\\d.个月元块一二三四五六七八九十共直次回笔起只天般])`,
    (today, before, d) => {
      // Each "上" is one month back, so "上上个月" goes back two.
      const first = monthBefore(today, before!.length)
      return one(first.slice(0, 6) + two(numberOf(d!)))
    },
  ),
  rule(`${N}[号日](?!粮|常|电池|楼|三餐|龄|猫?砂|盆|碗|机)`, (today, d) => dated(today, undefined, undefined, d!)),
  rule('(去年|前年)的?今天', (today, y) => one(monthsAgo(today, y === '去年' ? 12 : 24))),
  // "去年这个时候花了多少"
  rule('(去年|前年)的?(?:这个?时候|这时|这会儿?|同期|这个?月|同月)', (today, y) =>
    month(monthBefore(today, y === '去年' ? 12 : 24)),
  ),
  rule('(上+)个?月的?今天', (today, before) => one(monthsAgo(today, before!.length))),
  rule(`(上+)个?${WEEK}的?今天`, (today, before) => ago(today, 7 * before!.length)),
  rule(YEAR, (today, y) => year(yearOf(y!, today))),
  rule('大前天', today => ago(today, 3)),
  rule('前天|前晚', today => ago(today, 2)),
  rule('昨天|昨日|昨晚|昨夜|昨早|昨儿', today => ago(today, 1)),
  rule('今天|今日|今早|今晚|今儿|刚才|刚刚', today => one(today)),
  rule('(?:大约|差不多)?半年(?:以|之)?前', today => one(monthsAgo(today, 6))),
  rule('半个?月(?:以|之)?前', today => ago(today, 15)),
  rule(`${N}天(?:以|之)?前`, (today, n) => ago(today, numberOf(n!))),
  rule(`${N}个半月(?:以|之)?前`, (today, n) => one(dayAfter(monthsAgo(today, numberOf(n!)), -15))),
  rule(`${N}个?月(?:以|之)?前`, (today, n) => one(monthsAgo(today, numberOf(n!)))),
  rule(`${N}年半(?:以|之)?前`, (today, n) => one(monthsAgo(today, numberOf(n!) * 12 + 6))),
  rule(`${N}年(?:以|之)?前`, (today, n) => one(monthsAgo(today, Math.round(numberOf(n!) * 12)))),
  rule(`${N}个?${WEEK}(?:以|之)?前`, (today, n) => ago(today, numberOf(n!) * 7)),
  rule(
    `(上*)(?:个)?(?:这|本)?${THIS_WEEK}([一二三四五六日天末])(?![次顿回共直个]|只(?:猫|都|还|全|各))`,
    (today, before, name) => {
      // "末" starts on Saturday, index 5, and line-ups with "天" are looked up as "日".
      const index = name === '末' ? 5 : weekdays.indexOf(name!.replace('天', '日'))
      const day = dayAfter(monday(today), index - 7 * before!.length)
      // Without "上", a day still ahead moves back a week: on Wednesday 20250312, "周五" is 20250307,
      // not 20250314. With "上", the weeks are already taken off.
      const first = before || day <= today ? day : dayAfter(day, -7)
      return name === '末' ? { first, last: dayAfter(first, 1) } : one(first)
    },
  ),
  rule(`(上+)(?:个|一)?${WEEK}`, (today, before) => {
    const first = dayAfter(monday(today), -7 * before!.length)
    return { first, last: dayAfter(first, 6) }
  }),
  rule('(上+)(?:个|一)?月', (today, before) => month(monthBefore(today, before!.length))),
  rule(`(?:最近|近|过去|前|这)${N}(?:个)?(天|日|${WEEK}|月|年)`, (today, n, unit) => {
    // The words for a week aren't in the table and fall through to 7.
    const days = { 天: 1, 日: 1, 月: 30, 年: 365 }[unit!] ?? 7
    // Today is one of the days, hence the 1: "最近3天" on 20250312 starts on 20250310. Rounding keeps
    // the step whole when the number is a fraction.
    return until(dayAfter(today, 1 - Math.round(numberOf(n!) * days)), today)
  }),
  rule(`(?:这|本|这个)${WEEK}`, today => until(monday(today), today)),
  rule('(?:这个|本|当|这)月', today => until(monthBefore(today, 0), today)),
  rule('(?:这个?|本)学期|开学(?=到现在|以来|之?后)', today => until(termOf(today), today)),
  rule('(?:这个?|本)季度', today => until(monthBefore(today, (Number(today.slice(4, 6)) - 1) % 3), today)),
  rule('上个?学期', today => {
    const last = dayAfter(termOf(today), -1)
    // Asking again from the day before the current term gives the earlier one: on 20250312 the
    // term began 20250220, so the last one is 20240901 to 20250219.
    return { first: termOf(last), last }
  }),
  // "全年花了多少", but not "全年龄段"
  rule('全年(?!龄)|一整年|整年', today => year(Number(today.slice(0, 4)))),
  rule('上半年', today => until(`${today.slice(0, 4)}0101`, `${today.slice(0, 4)}0630`)),
  rule('下半年', today => until(`${today.slice(0, 4)}0701`, today)),
  rule('半年', today => until(dayAfter(today, -182), today)),
  rule('最近(?![几\\d一二两三四五六]+[次回])|近来|这几天|这阵子|这段时间|这两天', today =>
    until(dayAfter(today, -6), today),
  ),
]

/** Days that a sentence names, and where. */
export interface DaysNamed {
  at: number
  /**
   * Just past the last character, as `slice` takes it.
   */
  end: number
  span: Span
}

/** All that a sentence says about days; the most exact first. */
export function daysNamed(text: string, today: string): DaysNamed[] {
  let rest = text
  const found: DaysNamed[] = []
  for (const [pattern, read] of rules)
    for (let match = pattern.exec(rest); match; match = pattern.exec(rest)) {
      const [at, end] = [match.index, match.index + match[0].length]
      // Groups that took no part in the match arrive as undefined, which readers take as "not
      // said".
      const span = read(today, ...match.slice(1))
      // "12月15号到现在"
      const since = span && /^(?:开学|开始)?(?:到现在|到今天|至今|以来|[之以]后(?=.*多少))/.test(rest.slice(end))
      // "中秋前后"
      const about = span && span.first === span.last && /^(?:前后|那几天|那阵子?)/.test(rest.slice(end))
      // Only a single day is widened, by three on both sides: 20240917 becomes 20240914 to
      // 20240920.
      const around = about ? { first: dayAfter(span.first, -3), last: dayAfter(span.last, 3) } : span
      if (around) found.push({ at, end, span: since ? { ...around, last: today } : around })
      // The filler is as long as the match, so later positions still fit `text`. It also ends the
      // inner loop: the patterns aren't global and search from the start each time, so a rule must
      // never match an empty string.
      rest = rest.slice(0, at) + '\0'.repeat(end - at) + rest.slice(end)
    }
  for (const from of found) {
    const to = found.find(({ at }) => at > from.at && /^\s*(?:到|至|~|～|—|-)+\s*$/.test(text.slice(from.end, at)))
    // Both ends were dated separately and can come out reversed; such a pair stays two spans.
    if (!to || from.span.first > to.span.last) continue
    const whole = { at: from.at, end: to.end, span: { first: from.span.first, last: to.span.last } }
    // The joined span goes first because daysIn reads only that place. On 20250312, "12月20号到1月5号"
    // gives 20241220 to 20250105.
    return [whole, ...found.filter(each => each !== from && each !== to)]
  }
  // Sorted by rule, not by place in the sentence; matches of one rule keep the order they were
  // found in.
  return found
}

/** Which days a sentence speaks of; nothing when it names none. */
export const daysIn = (text: string, today: string): Span | undefined => daysNamed(text, today)[0]?.span
