/**
 * Days and times between the forms that the host uses ("YYYYMMDD", seconds, milliseconds) and those that people read.
 * Everything is in the device's time zone.
 */
export type DateValue = Date | number | string | null | undefined

/** A day in text is built from its parts: the platform would take it for midnight in Greenwich, here perhaps the day before. */
export function toDate(value: DateValue) {
  if (!value) return
  const [, year, , month, day] = (typeof value === 'string' && /^(\d{4})([-/]?)(\d\d)\2(\d\d)$/.exec(value)) || []
  const date = year ? new Date(Number(year), Number(month) - 1, Number(day)) : new Date(value)
  // The platform takes the 30th of February for the 1st of March.
  const real = day ? date.getMonth() + 1 === Number(month) && date.getDate() === Number(day) : !isNaN(date.getTime())
  return real ? date : undefined
}

const two = (value: number) => String(value).padStart(2, '0')

/** Each of YYYY, MM, DD, HH, mm and ss is replaced once. Empty without a real date. */
export function formatDate(value: DateValue, pattern = 'YYYY-MM-DD') {
  const date = toDate(value)
  if (!date) return ''
  return pattern
    .replace('YYYY', String(date.getFullYear()))
    .replace('MM', two(date.getMonth() + 1))
    .replace('DD', two(date.getDate()))
    .replace('HH', two(date.getHours()))
    .replace('mm', two(date.getMinutes()))
    .replace('ss', two(date.getSeconds()))
}

export const formatDateYYYYMMDD = (value: DateValue) => formatDate(value, 'YYYYMMDD')
export const formatDateCompact = (value: DateValue = new Date()) => formatDate(value, 'YYYYMMDD')
export const formatDateTime = (value: DateValue = new Date()) => formatDate(value, 'YYYY-MM-DD HH:mm:ss')
export const getCurrentDate = () => formatDate(new Date())
export const getCurrentTime = () => formatDate(new Date(), 'HH:mm')

export function formatDateChinese(value: DateValue) {
  const date = toDate(value)
  return date ? `${date.getFullYear()}年${date.getMonth() + 1}月${date.getDate()}日` : ''
}

export const convertYYYYMMDDToYYYY_MM_DD = (text: unknown) =>
  typeof text === 'string' && text.length === 8 ? `${text.slice(0, 4)}-${text.slice(4, 6)}-${text.slice(6)}` : ''
export const convertYYYY_MM_DDToYYYYMMDD = (text?: string | null) => text?.replaceAll('-', '') ?? ''

/** Milliseconds of a stamp that may be in seconds, from 2000 to 2100; nothing for any other number. */
function stampMs(stamp: number) {
  for (const ms of [stamp * 1000, stamp]) if (ms >= 946_684_800_000 && ms <= 4_102_444_800_000) return ms
}

/** Seconds, milliseconds, or a text of digits that spells a day and perhaps its time. */
export function formatTimeFromStamp(stamp?: number | string | null) {
  if (!stamp) return ''
  const text = String(stamp)
  const ms =
    typeof stamp === 'number' || text.length < 8 || /^\d{10,13}$/.test(text) ? stampMs(Number(stamp)) : undefined
  if (ms) return formatDate(ms, 'YYYY-MM-DD HH:mm')
  if (typeof stamp === 'string' && text.length >= 8) {
    const time = text.length >= 12 ? ` ${text.slice(8, 10)}:${text.slice(10, 12)}` : ''
    return convertYYYYMMDDToYYYY_MM_DD(text.slice(0, 8)) + time
  }
  return Number.isNaN(Number(stamp)) ? formatDate(stamp, 'YYYY-MM-DD HH:mm') : text
}

export const isToday = (value: DateValue) => formatDate(value) === getCurrentDate()

/** A real day "YYYYMMDD" between 1900 and 2100. */
export function isValidDate(text: string) {
  const year = Number(text.slice(0, 4))
  return /^\d{8}$/.test(text) && year >= 1900 && year <= 2100 && toDate(text) !== undefined
}

const shapes = { YYYYMMDD: /^\d{8}$/, 'YYYY-MM-DD': /^\d{4}-\d\d-\d\d$/, 'YYYY/MM/DD': /^\d{4}\/\d\d\/\d\d$/ }

export const validateDateFormat = (text: unknown, format: keyof typeof shapes = 'YYYYMMDD') =>
  typeof text === 'string' && Boolean(shapes[format]?.test(text)) && isValidDate(text.replace(/[-/]/g, ''))

/** The first and last day of a month, 1 to 12. */
export function getMonthRange(year: number, month: number) {
  const startDate = new Date(year, month - 1, 1)
  const endDate = new Date(year, month, 0)
  return {
    start: formatDateYYYYMMDD(startDate),
    end: formatDateYYYYMMDD(endDate),
    startDate,
    endDate,
    daysInMonth: endDate.getDate(),
  }
}

/** The host writes a day as text or number, and -1 for none. */
export function parseApiDate(day?: string | number | null) {
  const text = String(day ?? '')
  return text.length === 8 ? (toDate(text) ?? null) : null
}
/** In years and months, as of today. */
export function calculateAge(birthday: DateValue) {
  const born = toDate(birthday)
  if (!born) return ''
  const today = new Date()
  let months = (today.getFullYear() - born.getFullYear()) * 12 + today.getMonth() - born.getMonth()
  if (today.getDate() < born.getDate()) months--
  if (months < 1) return '未满1个月'
  const [years, rest] = [Math.floor(months / 12), months % 12]
  return (years ? `${years}岁` : '') + (rest ? `${rest}个月` : '')
}
