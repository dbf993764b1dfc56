import { firstCharacters } from '../../../api/characters'
import type { ReadItem } from '../../../api/sentences'
import { dayAfter } from '../../core/time'
import { partsOf } from '../parts'
import type { Part } from '../parts/learn'
import { monthBefore } from '../sentence/days'
import { NUMBER, numberOf } from '../sentence/numbers'
import { plainOf } from '../sentence/read'

const N = `(${NUMBER})`
const unitDays: Record<string, number> = { 天: 1, 日: 1, 周: 7 }

/** A day so many months, or so many days, before or after another. */
function move(day: string, amount: number, unit: string) {
  if (unit !== '月' && unit !== '年') return dayAfter(day, Math.round(amount * unitDays[unit]!))
  const month = monthBefore(day, -Math.round(unit === '年' ? amount * 12 : amount))
  const last = dayAfter(monthBefore(month, -1), -1)
  return month.slice(0, 6) + (day.slice(6) > last.slice(6) ? last.slice(6) : day.slice(6))
}

const two = (number: number) => String(number).padStart(2, '0')

/** Writes "明年6月到期", "6月到期" and "三个月后过期" with their year. */
function withYears(text: string, today: string) {
  const year = Number(today.slice(0, 4))
  return text
    .replace(/(?<!\d)(2\d|3\d)年(?=\d{1,2}月)/g, '20$1年')
    .replace(new RegExp(`(?<=年的?)${N}(?=月)`, 'g'), number => String(numberOf(number)))
    .replace(
      /(今年|明年|后年)\s*(?:的|年)?(?=\d)/g,
      word => ` ${year + ['今年', '明年', '后年'].indexOf(word.slice(0, 2))}年`,
    )
    .replace(
      /(?<!年|\d)(\d{1,2})月(?:(\d{1,2})[日号])?(?=到期|过期|生产|出厂)/g,
      (said, month: string, day: string, at: number) => {
        const ends = /^[到过]/.test(text.slice(at + said.length))
        const past = two(Number(month)) + two(Number(day ?? 1)) < today.slice(4)
        return `${year + (ends ? (past ? 1 : 0) : past ? 0 : -1)}年${said}`
      },
    )
    .replace(
      new RegExp(`(?:还有)?${N}(天|周|个月|年)(?:以?后)?(?:就|才|快)?(?=到期|过期)`, 'g'),
      (_, much: string, unit: string) => {
        const day = move(today, numberOf(much), unit.replace('个', ''))
        return `${day.slice(0, 4)}年${day.slice(4, 6)}月${day.slice(6)}日`
      },
    )
}

const DATE = /(\d{4})\s*(?:年|[-/.])?\s*(\d{1,2})\s*(?:月|[-/.])?\s*(?:(\d{1,2})[日号]?)?/
/** The day that a piece like "明年6月" tells of something that expires or was made. */
function dayOf(said: string | undefined, what: '到期' | '生产', today: string) {
  const [, year, month, day = '1'] =
    DATE.exec(withYears(`${said?.replace(/(月\d{1,2})$/, '$1日') ?? ''}${what}`, today)) ?? []
  return year && Number(month) <= 12 ? `${year}${month!.padStart(2, '0')}${day.padStart(2, '0')}` : undefined
}

const long = new RegExp(`${N}\\s*个?(半)?(天|日|周|月|年)(半)?`)
/** A day so much before or after another, as "一年半" says it. */
function apart(day: string | undefined, said: string | undefined, way: 1 | -1) {
  const [, much, half, unit, more] = long.exec(said ?? '') ?? []
  return day && much ? move(day, way * (numberOf(much) + (half || more ? 0.5 : 0)), unit!) : undefined
}

const number = new RegExp(NUMBER)
const numberIn = (said: string | undefined) => {
  const found = number.exec(said?.replaceAll(',', '') ?? '')
  return found ? numberOf(found[0]) : undefined
}
const weight = new RegExp(`${N}\\s*(kg|公斤|千克|g|克|斤)(半)?`, 'i')
function gramsOf(said: string | undefined) {
  const [, much, unit, half] = weight.exec(said ?? '') ?? []
  const grams = /^(?:g|克)$/i.test(unit ?? '') ? 1 : unit === '斤' ? 500 : 1000
  return much ? Math.round((numberOf(much) + (half ? 0.5 : 0)) * grams) : -1
}

export type Item = Omit<ReadItem, 'itembigclass' | 'itemclass'>
type About = Partial<Record<string, string>>

const ONE_AFTER =
  /^\s*(?:元|块钱?)?\s*[一每/][包袋罐盒瓶个支根条箱件桶片粒只](?!\s*[\d.一二两三四五六七八九十百半]+\s*(?:斤|公斤|kg|g|克|[个根片罐包条支粒]))/i
const GIFT = new RegExp(`买[^，,。]*送了?\\s*${N}\\s*[包袋罐盒瓶个支根条]`)
const ONE_BEFORE = /每[包袋罐盒瓶个支根条箱件桶片粒只]\s*$/
/** What was said of each thing: how many and how large stand before or after its name, all else after it. */
function thingsIn(text: string, parts: readonly Part[]) {
  const things: { name: string; about: About; end: number }[] = []
  let waiting: About = {}
  parts.forEach((marked, index) => {
    // "10月8号生产的" never is the day on which it expires.
    const isMade =
      marked.is === '期' &&
      (/^\s*(?:生产|出厂|产的)/.test(text.slice(marked.end)) ||
        /(?:生产|出厂)日?期?(?:是|为|[:：])?\s*$/.test(text.slice(0, marked.at)))
    const part = isMade ? { ...marked, is: '产' } : marked
    const said = text.slice(part.at, part.end)
    const last = things.at(-1)
    if (part.is === '名') {
      // A brand in other letters belongs to the name.
      const [brand = ''] = /[a-z][a-z\d]*\s*$/i.exec(text.slice(0, part.at)) ?? []
      things.push({ name: brand + said, about: waiting, end: part.end })
      waiting = {}
      return
    }
    // "1袋10公斤的猫砂"
    const rest = parts.slice(index)
    const next = rest.findIndex(({ is }) => is !== '数' && is !== '规')
    const follows =
      rest[next]?.is === '名' &&
      rest.slice(0, next).every(({ end }, at) => /^[的个\s]*$/.test(text.slice(end, rest[at + 1]!.at)))
    const touches = last && /^[的了\s]*$/.test(text.slice(last.end, part.at))
    // "罐头24个猫条20根一共260": nobody knows what each of them cost.
    const sum = part.is === '价' && /(?:一共|总共|合计|加起来)\s*$/.test(text.slice(0, part.at))
    if (sum && things.length > 1 && things.every(({ about }) => !about.价 && !about.单)) return
    const counts = part.is === '数' || part.is === '规'
    // "每盒68" is a price.
    const price = part.is === '每' && /^[\d.]+(?:元|块)?$/.test(said)
    if (!last || (counts && follows && (last.about[part.is] || !touches))) waiting[part.is] ??= said
    else {
      // "两支35一支" and "6个，每个12" tell what one cost.
      const one = part.is === '价' && (ONE_AFTER.test(text.slice(part.end)) || ONE_BEFORE.test(text.slice(0, part.at)))
      // "一箱罐头，二十四个"
      const within = part.is === '数' && /[箱盒提]$/.test(last.about.数 ?? '') && !/[箱盒提]$/.test(said)
      last.about[one || price ? '单' : within ? '每' : part.is] ??= said
      last.end = part.end
    }
  })
  // "买了尿垫跟喷雾，尿垫45，喷雾29" names them twice.
  return things.filter(
    ({ name, about }, index) =>
      Object.keys(about).length > 0 ||
      !things.some((other, at) => at !== index && (name.includes(other.name) || other.name.includes(name))),
  )
}

/** What a sentence wants of the cupboard: to put something in, to look there, or to take something out. */
export function readStock(text: string, today: string, pets: { petname: string }[] = []) {
  const parts = partsOf('stock', plainOf(text, pets))
  const has = (label: string) => parts.some(({ is }) => is === label)
  const takes = /[减扣划]掉|出库/.test(text)
  // "想买点豆腐砂，家里还有没有"
  const asks = /(?:有没有?|要不要买|够不够|[剩有]多少|[剩有]几.)\s*[?？]?$/.test(text)
  // "想囤点主食罐，等过年再说"
  const plans = /再说$|^(?:想|打算|准备)[^了]*$/.test(text.trim())
  const things = takes || asks || plans ? [] : thingsIn(text, parts)
  const items = things.map(({ name, about }): Item => {
    const packs = numberIn(about.数) ?? (text.includes('买一送一') ? 2 : 1)
    const gift = packs > 1 ? numberIn(GIFT.exec(text)?.[1]) : undefined
    const each = numberIn(about.每)
    const stock_amount = Math.max(1, Math.round((packs + (gift ?? 0)) * (each ?? 1)))
    const [one, all] = [numberIn(about.单), numberIn(about.价)]
    // "一箱24罐，每箱98", "一盒二十根，39一盒"
    const box = about.数?.at(-1) ?? ''
    const pack = each && new RegExp(`[每一]${box}\\s*${about.单}|${about.单}(?:元|块)?[每一]${box}`).test(text)
    const price = one === undefined ? (all === undefined ? undefined : all / stock_amount) : pack ? one / each : one
    const less = (numberIn(about.减) ?? 0) / stock_amount
    const produced = dayOf(about.产, '生产', today)
    const overdue = dayOf(about.期, '到期', today) ?? apart(produced, about.保, 1)
    return {
      itemname: firstCharacters(name.trim(), 24),
      stock_amount,
      price: price === undefined ? -1 : Math.round((price - less) * 100),
      gram_weight: gramsOf(about.规),
      production_date: Number(produced ?? -1),
      overdue_date: Number(overdue ?? -1),
      remind_date: Number(apart(overdue, about.醒, -1) ?? -1),
    }
  })
  return { items, asks: asks || has('问'), takes: takes || has('出') }
}
