import { firstCharacters } from '../../../api/characters'
import type { ReadItem } from '../../../api/sentences'
import { dayAfter } from '../../core/time'
import { meant } from '../sentence/corrections'
import { monthBefore } from '../sentence/days'
import { food } from '../../lists/daily'
import { NUMBER, numberOf } from '../sentence/numbers'
import { phraseReader } from '../sentence/phrases'
import { goods } from '../sentence/words/goods'

const N = `(${NUMBER})`
const PIECE = '[包袋罐盒瓶个支根条箱件桶片粒把只]'
const date = String.raw`(\d{4})\s*(?:年|[-/.])?\s*(\d{1,2})\s*(?:月|[-/.])?\s*(?:(\d{1,2})[日号]?)?`
const unitDays: Record<string, number> = { 天: 1, 日: 1, 周: 7 }

/** A day so many months, or so many days, before or after another. */
function move(day: string, amount: number, unit: string) {
  if (unit !== '月' && unit !== '年') return dayAfter(day, Math.round(amount * unitDays[unit]!))
  const month = monthBefore(day, -Math.round(unit === '年' ? amount * 12 : amount))
  const last = dayAfter(monthBefore(month, -1), -1)
  return month.slice(0, 6) + (day.slice(6) > last.slice(6) ? last.slice(6) : day.slice(6))
}

const toDay = ([, year, month, day = '1']: RegExpExecArray) =>
  `${year}${month!.padStart(2, '0')}${day.padStart(2, '0')}`

const made = new RegExp(`${date}(?:生产|出厂|制造)|(?:生产日期|出厂日期)(?:是|为|[:：])?\\s*${date}`)
const ends = new RegExp(
  `${date}(?:到期|过期)|(?:有效期?[至到]?|保质期?(?:到|至)|到期日|过期日期?|能?[放用]到)(?:是|为|[:：])?\\s*${date}`,
)
const keeps = new RegExp(`保质期(?:是|为|[:：])?\\s*${N}\\s*个?(天|日|周|月|年)(半)?`)
const reminds = new RegExp(`(?:过期|到期)?(?:前|提前)\\s*${N}\\s*个?(天|日|周|月)`)
const each = new RegExp(
  `(?:每|一)${PIECE}\\s*${N}(?![\\d.]|\\s*[大小]?(?:kg|公斤|千克|g|克|ml|毫升|斤|${PIECE}))(?:元|块钱?)?|单价\\s*${N}|${N}\\s*(?:元|块)钱?(?:一|每|/)${PIECE}`,
)
const all = new RegExp(
  `(?:一?共|总共|合计)\\s*${N}(?![\\d.]|\\s*${PIECE})(?:元|块钱?)?|${N}\\s*(?:元|块钱?|￥)|[¥￥]\\s*${N}|(?<=[一-龥]\\s*)(?!20\\d\\d$)(\\d+(?:\\.\\d+)?)$`,
)
const grams = new RegExp(`${N}\\s*(kg|公斤|千克|g|克|斤)(?:装的?)?`, 'i')
/** "订了四包只到了三包": what came counts. */
const came = new RegExp(`(?:只|就)?(?:到|来|收到|拿|要|买|扛|搬|带)了?\\s*${N}\\s*[大小]?${PIECE}`)
const count = new RegExp(`${N}\\s*[大小]?${PIECE}`)
const saved = new RegExp(`(?:减|优惠|便宜|省)了?\\s*${N}(?:元|块钱?)?`)
/** "一包6公斤" tells how large one is. */
const size = new RegExp(`[每一]${PIECE}(?=\\s*(?:$|[，,]|${NUMBER}\\s*(?:kg|公斤|千克|g|克|ml|毫升|斤)))`, 'gi')

const dateIn = (pattern: RegExp, text: string) => {
  const found = pattern.exec(text)
  if (!found) return
  const parts = found[1] ? found.slice(0, 4) : [found[0], ...found.slice(4, 7)]
  return toDay(parts as unknown as RegExpExecArray)
}
const numberIn = (pattern: RegExp, text: string) => {
  const said = pattern.exec(text)?.slice(1).find(Boolean)
  return said === undefined ? undefined : numberOf(said)
}

/** A piece of a sentence that only says more about the thing before. */
const MORE = '(?:一?共|总共|合计|花了|单价|每|保质期|有效期|生产|出厂|到期|过期|提前|提醒)'
const onlyMore = new RegExp(
  `^(?:(?:一?共|总共|合计|花了|单价|每|(?:只|就)?(?:到|来|拿|要|买|扛|搬|带)了\\s*${N}|减了?\\d|¥|￥|保质期|有效期|生产|出厂|到期|过期|在?(?:过期|到期)?前|提前|提醒)|${N}\\s*(?:元|块)|${date}(?:生产|出厂|到期|过期))`,
)

/** What is left of the words when all that is known of a thing is taken out: its name. */
const nameIn = (text: string) =>
  firstCharacters(
    [size, made, ends, keeps, reminds, saved, each, all, grams, came, count]
      .reduce((rest, pattern) => rest.replace(pattern, ' '), text)
      .replace(
        /(?:^[一-龥]{2}(?=买的?))?(?:今天|昨天|刚刚?|又|新)?(?:买|囤|入库|进|收到|到货|添加|加|订|下单|拿|抢|屯)(?:了|到|的)?|[新刚]到的?|快递|刚放|放?门口|京东|淘宝|天猫|拼多多|一?共|总共|合计|花了|的时候|提醒我?|放进|库存|我|^的|在$/g,
        ' ',
      )
      .replace(/\s+/g, '')
      .replace(/^的|左右|没日期|大概|的$|到了?$/g, ''),
    24,
  )

/** "柜子最里头翻出来四个罐头" names tins, whatever stands before. */
function shortName(name: string) {
  const last = name
    .split(/[了来到出寄翻团晒里每得拼]的?|不能|留给|说/)
    .map(each => each.replace(/^.*(?:医院|店里?)[拿买]?的?/, ''))
    .find(each => goodsIn(each.replaceAll('吃', '')).length)
  return name.length > 6 && last ? last.replace(/^的|^[瓶包袋罐盒支个](?=[一-龥]{2})|个$/g, '') || name : name
}

export type Item = Omit<ReadItem, 'itembigclass' | 'itemclass'>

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

const goodsIn = phraseReader(goods)
const flavours = new RegExp(`^(?:${food.flavours.join('|')})(?:味|的)*$`)

/** Between things that each have a number: "3罐罐头和1袋猫砂", "98元，还有6个罐头". */
const between = new RegExp(
  `[，,。；;\\n]|还有(?=[瓶包袋罐盒支个][一-龥])|(?:、|和|跟|以及|加上|还有|另外|再加)(?=\\s*${NUMBER}\\s*${PIECE})|(?<=元)\\s+|(?<=\\d)\\s+(?=[一-龥]+\\s*\\d)(?!${MORE})|\\s+(?=${NUMBER}\\s*${PIECE}[^\\s\\d，,])|(?<=[一-龥]\\d*\\s*(?:${PIECE}|ml|毫升|g|克|kg))\\s+(?=[一-龥])|(?<=[一-龥][^了到\\d]\\d+${PIECE})(?=[一-龥]{2,6}\\d+\\s*${PIECE})|\\s+(?=[^\\d\\s]*$)|(?<=^[^\\d\\s]+)\\s+`,
)

const packs = new RegExp(
  `${N}\\s*[大小]?([箱盒包袋提])(.*?)(?:一|每)\\2(?:有|装|是|里)?\\s*${N}\\s*([罐个包袋支条根盒片粒瓶])(?:.{0,3}送了?\\s*${N}\\s*\\5?)?`,
)
/** Writes "两箱，一箱24个，还送了3个" as 51. */
const unpacked = (text: string) =>
  // "2.5kg乘6"
  text
    .replace(/(?<=\d)(?=保质|有效期|明年|后年)/g, '，')
    .replace(/[一1][箱盒提](?=\s*(?:\d+|[二两三四五六七八九十]+)\s*[包罐袋支条])/g, '')
    .replace(/(\d(?:kg|公斤|g|克|ml|毫升|l|升|斤))\s*[*×x乘]\s*(\d+)(?!\d)(?![包袋罐盒瓶])/gi, '$1$2包')
    .replace(packs, (_, many: string, _pack, between: string, each: string, piece: string, more?: string) => {
      const all = numberOf(many) * numberOf(each) + (more ? numberOf(more) : 0)
      return `${between}${all}${piece}`
    })

/** Reads what was bought, thing by thing. */
export function readItemsToAdd(said: string, today: string): Item[] {
  const text = unpacked(withYears(meant(said, [], today), today)).replace(/[一-龥]{1,4}专用/g, '')
  const things: string[] = []
  /** "囤了猫条 鸡肉20支三文鱼15支": what the flavours are of. */
  let kind = ''
  for (const piece of text.split(between).map(each => each.replace(/^(?:还有|另外)/, '').trim())) {
    if (!piece || /没[要买货到拿]|缺货/.test(piece)) continue
    const counted = /[\d一二两三四五六七八九十半]/.test(piece)
    if (things.length && (onlyMore.test(piece) || (counted && !nameIn(piece))))
      things[things.length - 1] += `，${piece}`
    else if (!counted && !/买|囤|入库|收到/.test(piece) && (things.length || !goodsIn(piece).length)) continue
    else if (!counted) kind = nameIn(piece)
    else things.push(kind && flavours.test(nameIn(piece)) ? piece + kind : piece)
  }
  if (!things.length && kind) things.push(text)
  return things.flatMap(thing => {
    const itemname = shortName(nameIn(thing.split('，')[0]!))
    const bought =
      /买|囤|入库|收到|\d\s*(?:ml|毫升|kg|g|克|升)/i.test(thing) ||
      [count, all, made, ends, keeps].some(pattern => pattern.test(thing))
    const chatter = !goodsIn(itemname).length && /[了是我他她就]/.test(itemname)
    if (!itemname || !bought || chatter) return []
    const stock_amount = Math.max(
      1,
      Math.round(numberIn(came, thing) ?? numberIn(count, thing.replace(size, '')) ?? numberIn(count, thing) ?? 1),
    )
    const [one, whole] = [numberIn(each, thing), numberIn(all, thing.replace(saved, ''))]
    const less = (numberIn(saved, thing) ?? 0) / stock_amount
    const price = one === undefined ? (whole === undefined ? undefined : whole / stock_amount) : one - less
    const produced = dateIn(made, thing)
    const [, life, lifeUnit, half] = keeps.exec(thing) ?? []
    const overdue =
      dateIn(ends, thing) ??
      (produced && life ? move(produced, numberOf(life) + (half ? 0.5 : 0), lifeUnit!) : undefined)
    const [, ahead, aheadUnit] = reminds.exec(thing) ?? []
    const [, much, unit] = grams.exec(thing) ?? []
    return {
      itemname,
      stock_amount,
      price: price === undefined ? -1 : Math.round(price * 100),
      gram_weight: much
        ? Math.round(numberOf(much) * (/^(?:g|克)$/i.test(unit!) ? 1 : unit === '斤' ? 500 : 1000))
        : -1,
      production_date: Number(produced ?? -1),
      overdue_date: Number(overdue ?? -1),
      remind_date: overdue && ahead ? Number(move(overdue, -numberOf(ahead), aheadUnit!)) : -1,
    }
  })
}
