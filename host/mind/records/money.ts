/*
 * Reads a sentence about money either as entries for the ledger or as a search in it. readMoney
 * first settles corrections and products like "49.8*2", then lets spendingIn mark goods, prices,
 * counts and days. pricesIn walks these marks from left to right and joins each price with its
 * goods, and spendingIn makes amounts, remarks and categories of them. Only a sentence that yields
 * no entry goes on to questionIn. Places found in the plain text are used to cut the told text, so
 * both must keep the same length.
 */
import type { LedgerRecord } from '../../../api/ledger'
import type { LedgerReading, LedgerSearch } from '../../../api/sentences'
import { partsOf } from '../parts'
import type { Part } from '../parts/learn'
import { timeWords } from '../sentence/clock'
import { meant } from '../sentence/corrections'
import { daysIn, daysNamed, monthsAgo } from '../sentence/days'
import { NUMBER, numberOf } from '../sentence/numbers'
import { phraseReader } from '../sentence/phrases'
import { plainOf } from '../sentence/read'
import { goods } from '../sentence/words/goods'

const goodsIn = phraseReader(goods)
const INCOME =
  /收入|进账|入账|卖|转让|退款|退了|退回|退给|报销|红包|返现|赚|工资|奖金|[硬]?塞了|塞给|给了?我(?=\s*\d)|收了|还给?了?我|赔[了的]|赔付|到账|二手出|出掉|中奖|补贴|押金退/

/** An own category counts by its name, the others by what belongs there. */
export function categoryOf(text: string, names: string[]) {
  // The longest name comes first, so a category whose name contains another's wins over it. 其他 is
  // left out here, as it is only the last resort.
  const named = names.filter(name => name !== '其他' && text.includes(name)).toSorted((a, b) => b.length - a.length)
  const bought = new Set<string>(goodsIn(text).map(({ name }) => name))
  // Where the goods fit several categories, the order of the keys in goods decides.
  const fitting = Object.keys(goods).find(category => names.includes(category) && bought.has(category))
  return named[0] ?? fitting ?? (names.includes('其他') ? '其他' : '')
}

/** Numbers that are no money, whatever they look like. */
const NUMBERED =
  /(?:尾号|卡号|会员)(?:号码?)?[:：#\s]*[a-z]*\d[\w-]*|(?:快递单|订单|单号|编号|货号|条码|电话|手机|快递|运单)(?:号码?)?[:：#\s]*[a-z]*\d[\w-]{5,}|(?<![\d.])\d{7,}(?![\d.])/gi

type Place = Pick<Part, 'at' | 'end'>

/**
 * The amount is in hundredths of a yuan, and the day is YYYYMMDD.
 */
export type Spending = Pick<LedgerRecord, 'amount' | 'type' | 'category' | 'remark'> & { day: string }

const number = new RegExp(`(${NUMBER})\\s*([万wk千])?`, 'i')
const times: Record<string, number> = { 万: 10_000, w: 10_000, k: 1000, 千: 1000 }
function yuanOf(said: string) {
  // "1,299" gives 1299 and "3k" gives 3000; without a number it's 0, which spendingIn later drops.
  // NUMBER must have no capturing group of its own, or many would be read from the wrong place.
  const [, much, many] = number.exec(said.replaceAll(',', '')) ?? []
  return much ? numberOf(much) * (times[many?.toLowerCase() ?? ''] ?? 1) : 0
}

/** "24罐" counts, "24" and "24元" can be a price. */
const COUNTS =
  /^\s*(?:罐(?!头|罐)|两(?![包袋罐盒瓶个支根条箱件桶片只])|[包袋盒瓶个支根条箱件桶片粒把只针次天周月岁年号日点折层楼人斤克升颗滴勺份张卷串对双套组米台多分]|毫升|kg|ml|公斤)/i
/** It brought something in, whatever else it sounds like. */
const SOLD =
  /赔(?:了|下来)|转了?给?我|(?:让我|帮)[^，,。]{0,8}(?:喂|看|遛|照顾|带)[^，,。]{0,6}给了?$|给了?我|发了?我|塞了?我|塞给我|转让|卖了?|退款|退回|退了|报销|到账|二手出/
/** Sums up what was told one by one. */
const SUM = /(?:一共|总共|合计|加起来|拢共|共)(?:花了?|是)?\s*$/

const COUNTED = new RegExp(`^${NUMBER}[包袋罐盒瓶个支根条箱件桶次天晚针](?=\\s*$)`)
const WHOSE = new RegExp(`(?:[给带帮]?它+的?)?(?:${NUMBER}[包袋罐盒瓶个支根条箱件桶])?(?:[a-z][a-z\\d]*\\s*)?$`, 'i')

/** Writes "49.8*2" as what it makes. */
const multiplied = (text: string) =>
  text.replace(/(\d+(?:\.\d+)?)\s*(?:元|块)?\s*[*×x]\s*(\d+)/gi, (_, price, count) =>
    String(Math.round(price * count * 100) / 100),
  )

const PIECE = '[包袋罐盒瓶个支根条箱件桶只次天晚针块]'
/** "每包25.5", "一只90" */
const ONE = new RegExp(`[每一]${PIECE}\\s*$`)
/** "19.9一块" */
const ONE_AFTER = new RegExp(`^\\s*(?:元|块钱?)?([一每])(${PIECE})(?!\\s*\\d)`)
/** How many there are of what has a price of its own: "三包猫砂每包", "三只打疫苗一只". */
function manyIn(before: string, after: string) {
  // The second letter of "每包" is the piece, 包.
  const piece = ONE.exec(before)?.[0].trim()[1] ?? ONE_AFTER.exec(after)?.[2]
  // The price's own "一只" is taken out first. In "三只打疫苗一只" that leaves "三只" to be found, which
  // makes 3.
  const found = piece && new RegExp(`(${NUMBER}|俩|仨)(?:${piece}(?=.)|(?<=[俩仨]))`).exec(before.replace(ONE, ' '))
  return found ? ({ 俩: 2, 仨: 3 }[found[1]!] ?? numberOf(found[1]!)) : 1
}
const LATER = /剩下?的?|尾款|再[给付交]/
/** It isn't paid yet. */
const OWED = /(?:剩下?的?|尾款|还没[给付交]|还?欠|差)[^，,。\s]{0,4}$/

/** A price, with all that belongs to it. */
interface Price {
  /**
   * A later price may take this place, when it mends the first or tells the part of it that
   * counts.
   */
  part: Part
  bought: Part[]
  count: number
  /**
   * In yuan, taken off once after the price is multiplied by its count.
   */
  less: number
  day?: string
}

/** "冻干八十九逗猫棒" is one thing with its price, and another. */
const split = (text: string) => (part: Part) => {
  const [, first, price, second] = INNER.exec(part.is === '事' ? text.slice(part.at, part.end) : '') ?? []
  if (!first) return [part]
  // "冻干八十九逗猫棒" at 0 becomes goods from 0 to 2, a price from 2 to 5 and goods from 5 to 8.
  const [at, end] = [part.at + first.length, part.end - second!.length]
  return price
    ? [
        { is: '事', at: part.at, end: at },
        { is: '价', at, end },
        { is: '事', at: end, end: part.end },
      ]
    : [part]
}

/** Money that went out or came in. */
const isPrice = (part: Part | undefined) => part !== undefined && '价单收'.includes(part.is)

/** Each price with what it was for: that stands before it, or after it where a sentence begins with the price. */
function pricesIn(text: string, parts: readonly (Part & { day?: string })[]) {
  const said = (part: Part) => text.slice(part.at, part.end)
  const prices: Price[] = []
  const first = parts.find(part => part.is === '事' || isPrice(part))
  // When a price opens the sentence, goods are taken to follow their prices.
  const ahead = isPrice(first)
  // Goods that have no price yet. A price keeps this very array, so it must be replaced by a new
  // one and not emptied in place.
  let waiting: Part[] = []
  // Waits for the next price, which uses it up.
  let count = 1
  // Holds for the prices that follow, until another day is told.
  let day: string | undefined
  parts.forEach((part, index) => {
    const last = prices.at(-1)
    const rest = parts.slice(index + 1)
    if (part.is === '事') {
      const next = rest.find(each => each.is === '事' || isPrice(each))
      // "300块买了猫爬架"
      const apart = last && isPrice(next) && /[\s，,。；;]/.test(text.slice(last.part.end, part.at))
      // Goods go back to the last price only if it has none yet, and no pause parts them while
      // another price is coming.
      if (last && !last.bought.length && !apart && (ahead || !isPrice(next))) last.bought.push(part)
      else waiting.push(part)
    } else if (part.is === '数') {
      // "一天60寄养五天"
      if (last?.part.is === '单' && last.count === 1 && !rest.some(isPrice)) last.count = yuanOf(said(part)) || 1
      else count = yuanOf(said(part)) || 1
    } else if (part.is === '减') {
      // "138元，优惠了20" tells what was paid.
      const [before = '', price] = FULL.exec(text.slice(0, part.at)) ?? []
      // "原价268，用券减了30"
      if (!last && price) {
        // The match ends where the discount begins. If that is at 6 in "原价268，用券减了30", the price
        // lies from 2 to 5, and 238 is left to pay.
        const at = part.at - before.length + before.indexOf(price)
        prices.push({
          part: { is: '价', at, end: at + price.length },
          bought: waiting,
          count: 1,
          less: yuanOf(said(part)),
          day,
        })
        waiting = []
      }
      // "饮水机199用券减20" makes 179, but after a comma the price is taken as already reduced.
      if (last && !/[，,。]/.test(text.slice(last.part.end, part.at))) last.less += yuanOf(said(part))
    } else if (part.day) {
      const next = rest.find(isPrice)
      // "猫粮239 昨天，猫砂59"
      const ends = last && (!next || /^的?\s*[，,。；;\n]/.test(text.slice(part.end)))
      // In "猫粮239，昨天买的" the day goes back to the prices that have none; in "昨天买猫砂49.8元" it is kept
      // for those to come.
      if (!ends) ({ day } = part)
      else for (const price of prices) price.day ??= part.day
    } else if (isPrice(part)) {
      // "罐头30，牙膏20，一共50" must not give a third entry. With goods still waiting, or no price
      // before, the sum is a price itself.
      if (last && !waiting.length && SUM.test(text.slice(0, part.at))) return
      // "自动喂食器四百多，没舍得买"
      if (/^[^\d]{0,6}(?:没舍得|没买|不买了|太贵)/.test(text.slice(part.end))) return
      // "充五百送一百"
      if (OWED.test(text.slice(0, part.at)) || /[送返赠]了?\s*$/.test(text.slice(0, part.at))) return
      const before = text.slice(0, part.at)
      // "八百，先交了二百定金，剩下的再给", "买菜八十，里面二十是猫的"
      const some =
        last &&
        (/(?:里面|里头|其中)\s*$/.test(before) || (/先?[交付]了?$/.test(before) && LATER.test(text.slice(part.end))))
      if (some && waiting.length) return
      if (some) {
        // Of "买菜八十，里面二十是猫的" only the 20 is kept, with the goods and the day of the 80.
        last.part = part
        return
      }
      const about = last && /^(?:多|来|左右)/.test(text.slice(last.part.end))
      // "五十多，五十六吧" mends what was said, "五天一天60，付了300" sums it up.
      if (last && !waiting.length && (about || yuanOf(said(part)) === yuanOf(said(last.part)) * last.count)) {
        if (about) last.part = part
        return
      }
      const after = text.slice(part.at).replace(number, '')
      const one = part.is === '单' || ONE.test(before) || ONE_AFTER.test(after)
      // A count told before goes first, and manyIn searches the text only without one.
      // "三包猫砂，每包25.5" makes 3 times 25.5, or 76.5.
      prices.push({
        part,
        bought: waiting,
        count: one ? (count > 1 ? count : manyIn(before, after)) : 1,
        less: 0,
        day,
      })
      waiting = []
      count = 1
    }
  })
  return { prices, unpriced: waiting }
}

const FULL = /(?:原价|标价|本来)?\s*(\d+(?:\.\d+)?)[^\d]*$/
/**
 * A unit right after the number prevents the split, so that "十包" inside a name isn't taken for a
 * price.
 */
const INNER =
  /^([^\d一二两三四五六七八九十百]{2,})([一二两三四五六七八九]?[十百][一二三四五六七八九十百]*|\d{2,}(?:\.\d+)?)([^\d包袋罐盒瓶个支根条箱件桶片粒只克斤一二三四五六七八九十百][^\d]+)$/
/**
 * It can match nothing at the very end, so a search for it doesn't give -1.
 */
const CLAUSE = /[^，,。；;\n]*$/
/** What says nothing of what it was for. */
const AROUND =
  /^(?:\s|还有|另外|和|跟|又|再|了|的|买了?|给|在|去|个|件)+|(?:\s|花了?|付了?|用了?|给了?|要|是|就|一?共|总共|合计|才|了|：|:|[¥￥])+$/g
/** Whose it was and how many are worth keeping: "布丁看病", "两箱罐头", "罐头一箱". Where nothing was marked, all that's said. */
function remarkOf(text: string, plain: string, bought: readonly Part[], from: number, to: number) {
  const [first, last] = [bought[0], bought.at(-1)]
  // With no goods marked, the words before the price serve as the remark, cut to 20 letters.
  if (!first || !last) return text.slice(from, to).replace(timeWords, '').replace(AROUND, '').slice(0, 20)
  const [whose = ''] = WHOSE.exec(plain.slice(0, first.at)) ?? []
  // Only goods that stand before their price can have a count in between, as in "罐头一箱108".
  const many = COUNTED.exec(last.end < to ? text.slice(last.end, to) : '')?.[0] ?? ''
  return (text.slice(first.at - whose.length, last.end) + many)
    .replace(timeWords, '')
    .replace(/^\s*(?:买了?)?[件个]?(?=[一-龥]{2})/, '')
    .trim()
}

/** Reads "餐盒66，纯净水一箱30": what was bought, and what that cost. */
function spendingIn(text: string, names: string[], today: string, pets: { petname: string }[]) {
  const plain = plainOf(text, pets)
  const parts = partsOf('money', plain)
  // A wish to change an entry ends the reading at once, so its numbers don't become new entries.
  if (parts.some(({ is }) => is === '改')) return { mends: true, spending: [], missed: [] }
  const placesOf = (pattern: RegExp) =>
    [...plain.matchAll(pattern)].map(({ 0: said, index }) => ({ at: index, end: index + said.length }))
  // Places that merely touch don't overlap, as end is the first letter after a place.
  const meets = (one: Place, others: Place[]) => others.some(({ at, end }) => at < one.end && end > one.at)
  const numbered = placesOf(NUMBERED)
  // "上礼拜买的猫爬架退了" brought the money today.
  const isPast = ({ end }: Place) => /^[买订]的.*退/.test(plain.slice(end))
  // The digits of "订单号 20261230" look like a date but belong to the order.
  const days = daysNamed(plain, today).filter(each => !meets(each, numbered) && !isPast(each))
  // Neither a day nor an hour is money, whatever stands beside it.
  const others = [...days, ...numbered, ...placesOf(timeWords)]
  // Marked times are dropped here because the days are added below with their dates. Of
  // "罐头24罐，138元" the 24 goes too, since a unit follows it.
  const isMoney = (part: Part) =>
    part.is === '事' ||
    (part.is !== '时' &&
      (!isPrice(part) || number.test(plain.slice(part.at, part.end))) &&
      !meets(part, others) &&
      !(part.is === '价' && /\d$/.test(plain.slice(part.at, part.end)) && COUNTS.test(plain.slice(part.end))))
  // Sorting matters: pricesIn carries goods, counts and days from one part to the next.
  const { prices, unpriced } = pricesIn(
    text,
    [
      ...parts.flatMap(split(plain)).filter(isMoney),
      ...days.map(({ at, end, span }) => ({ is: '时', at, end, day: span.last })),
    ].toSorted((a, b) => a.at - b.at),
  )
  const spending = prices.flatMap(({ part, bought, count, less, day }, index): Spending[] => {
    const yuan = yuanOf(text.slice(part.at, part.end)) * count - less
    // Rounding removes the traces of binary fractions, so that 76.5 yuan is exactly 7650.
    const amount = Math.round(yuan * 100)
    // Written this way round, the test drops NaN as well as zero and what a discount made
    // negative.
    if (!(amount > 0)) return []
    const last = prices[index - 1]?.part.end ?? 0
    // The remark starts after the previous price or at the start of the clause, whichever is
    // later.
    const remark = remarkOf(text, plain, bought, Math.max(last, text.slice(0, part.at).search(CLAUSE)), part.at)
    const before = text
      .slice(last, part.at)
      .split(/[，,。；;\n]/)
      .at(-1)!
    return [
      {
        amount,
        type: part.is === '收' || SOLD.test(before) ? 1 : 2,
        category: categoryOf(plainOf(remark || before, pets), names),
        remark,
        day: day ?? today,
      },
    ]
  })
  const missed = unpriced.flatMap(({ at, end }) => {
    const [rest = ''] = text.slice(end).split(/[，,。；;\n]/)
    // Goods count as missed only when a short rest of their clause still has a number. "10包鸡肉冻干"
    // has none after the goods, so nothing is reported.
    return /\d|[十百千]/.test(rest) && rest.length < 12 ? text.slice(at, end) + rest : []
  })
  return { spending, missed }
}

const ASKS =
  /多少|算一下|算算|加起来|花了?几|几个?[w万千百]|几块|总共|一共|合计|统计|汇总|花销|开销|花费|支出|收入|占比|最多/
const FINDS = /最[贵大多]|哪笔|查|找|看看|哪些|什么|明细|记录|列|流水|账单|[的]账$/

/** What somebody wants to know of the book. */
function questionIn(text: string, names: string[], today: string): LedgerReading | undefined {
  const sums = ASKS.test(text)
  const latest = /最近一次|上一?次|上回|最后一次/.test(text)
  if (!sums && !latest && !FINDS.test(text)) return
  const category = categoryOf(text, names)
  // 其他 means that no category was recognised, so it must not narrow the search.
  const categories = category && category !== '其他' ? [category] : undefined
  const month = `${today.slice(0, 6)}01`
  // "Last time" looks back twelve months; otherwise it's the days named, or this month up to
  // today.
  const span = (!latest && daysIn(text, today)) || { first: latest ? monthsAgo(today, 12) : month, last: today }
  const search: LedgerSearch = {
    ...(INCOME.test(text) ? { type: 1 } : /花|买|支出|开销/.test(text) && { type: 2 }),
    ...(categories && { categories }),
    start_date: Number(span.first),
    end_date: Number(span.last),
  }
  // "上次" asks for an entry, even beside a word like 多少.
  if (!sums || latest) return { search_record: { search_params: search } }
  const found = { search_record_params: search }
  // This is the distance between two YYYYMMDD numbers, not a count of days: January 1 to May 20
  // makes 419.
  const days = Number(span.last) - Number(span.first)
  if (/年/.test(text) && days > 300)
    return {
      search_year_stat: {
        search_params: {
          start_year: Number(span.first.slice(0, 4)),
          end_year: Number(span.last.slice(0, 4)),
          categories,
        },
        ...found,
      },
    }
  // 27 is the distance from the first to the last of a February with 28 days. A month that is
  // still running counts up to today.
  const whole = span.first.endsWith('01') && (days >= 27 || span.last === today)
  if (whole)
    return {
      search_month_stat: {
        search_params: {
          start_year_month: Number(span.first.slice(0, 6)),
          end_year_month: Number(span.last.slice(0, 6)),
          categories,
        },
        ...found,
      },
    }
  return {
    search_week_stat: {
      search_params: { start_yyyymmdd: Number(span.first), end_yyyymmdd: Number(span.last), categories },
      ...found,
    },
  }
}

/** What a sentence about money wants: entries to write down, or something to look up. */
export function readMoney(said: string, names: string[], today: string, pets: { petname: string }[] = []) {
  // "疫苗是98不是89"
  const wrong = /记错|写错|输错|记重|重复记|是\d+(?:\.\d+)?不是/.test(said)
  // Corrections are settled before products are worked out, so "罐头99，不对，是89" leaves just the 89.
  const text = wrong ? '' : multiplied(meant(said, pets, today))
  // Entries are changed in the book, where one sees which.
  if (wrong || /改成|改为|改一下|删除|删掉|删了/.test(text)) return { mends: true }
  // Numbers in such sentences are limits to compare with, as in "有没有100元以下的猫粮", so spendingIn is
  // passed over.
  const wonders = /有没有|以[上下内]|加起来.{0,4}(?:多少|过|超|有)|[过有]没有\s*$|过.{1,6}没有?\s*$/.test(text)
  const { spending, missed, mends } = wonders
    ? { spending: [], missed: [], mends: false }
    : spendingIn(text, names, today, pets)
  if (mends) return { mends }
  // Missed goods are told only beside entries that were found. The question may be undefined, when
  // the sentence asks nothing either.
  return spending.length ? { spending, missed } : { question: questionIn(plainOf(text, pets), names, today) }
}
