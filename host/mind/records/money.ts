import type { LedgerRecord } from '../../../api/ledger'
import type { LedgerReading, LedgerSearch } from '../../../api/sentences'
import { timeWords } from '../sentence/clock'
import { meant } from '../sentence/corrections'
import { daysIn, daysNamed } from '../sentence/days'
import { NUMBER, numberOf } from '../sentence/numbers'
import { phraseReader } from '../sentence/phrases'
import { goods } from '../sentence/words/goods'

const goodsIn = phraseReader(goods)
const INCOME =
  /收入|进账|入账|卖|转让|退款|退了|退回|退给|报销|红包|返现|赚|工资|奖金|[硬]?塞了|塞给|给了?我(?=\s*\d)|收了|还给?了?我|赔[了的]|赔付|到账|二手出|出掉|中奖|补贴|押金退/

/** An own category counts by its name, the others by what belongs there. */
export function categoryOf(text: string, names: string[]) {
  const named = names.filter(name => name !== '其他' && text.includes(name)).toSorted((a, b) => b.length - a.length)
  const bought = new Set<string>(goodsIn(text).map(({ name }) => name))
  const fitting = Object.keys(goods).find(category => names.includes(category) && bought.has(category))
  return named[0] ?? fitting ?? (names.includes('其他') ? '其他' : '')
}

const AMOUNT = new RegExp(
  `(?:[¥￥]\\s*)?(${NUMBER})\\s*(万)?(元|块钱?|圆|rmb)?(${NUMBER})?\\s*(?:[。！!.]|了|包邮)*$`,
  'i',
)
const WORDS_BEFORE = /(?:总?共|一共|合计|花了?|用了?|付了?|要|是|：|:|卖了?|收入了?|\s)+$/
/** It belongs to the buying, not to what was bought. */
const BUYING = /^(?:\s*(?:给?(?:我|它|他|她)?(?:又)?(?:买|花|付)了?|的|在|那天))+/
/** Numbers that are no money, whatever they look like. */
const NUMBERED =
  /(?:快递单|订单|单号|编号|货号|条码|电话|手机|快递|尾号|会员|卡号|运单)(?:号码?)?[:：#\s]*[a-z]*\d[\w-]*|(?<![\d.])\d{7,}(?![\d.])/gi

/** "三包猫砂每包": so many times what one of them costs. */
const EACH = new RegExp(`(${NUMBER})\\s*(\\S)\\S*\\s*每\\2$`)
/** Says more about the price of what was named before. */
const MORE = /^(?:每|一?共|总共|合计)/

/** "300块买了猫爬架", "花了300给年糕看病": the amount comes first. */
const FIRST = new RegExp(
  `^(.*?)(?:(?:花了?)?(\\d+(?:\\.\\d+)?|(?<=花了?)${NUMBER})(?=[给买在去带帮入]|拿下|抢)|(?:花了?|[¥￥])?\\s*(${NUMBER})(?:元|块钱?))(?!\\d)的?(.+)$`,
)
/** What was saved wasn't spent. */
const SAVED = /剩下|尾款|还没[给付交]|还?欠|^(?:又|还)?(?:送|满|减|优惠|便宜|省)/

export type Spending = Pick<LedgerRecord, 'amount' | 'type' | 'category' | 'remark'> & { day: string }

/** "充值500送50": what came on top or was saved isn't what was paid. */
const EXTRA = /(?<=\d(?:元|块钱?)?)\s*(?:又|还|再)?(?:送|优惠|便宜|省|返)了?\d+(?:\.\d+)?(?:元|块钱?)?/g

/** "挂四百被砍五十" brought 350, and "绝育套餐一千二，先交了三成" cost 360 so far. */
const settled = (text: string) =>
  text
    .replace(/(\d+(?:\.\d+)?)(?:元|块钱?)?[^\d，,]{0,4}?[减抵]了?(\d+(?:\.\d+)?)(?:元|块钱?)?/g, (_, price, less) =>
      String(Number(price) - Number(less)),
    )
    .replace(
      /(\d+(?:\.\d+)?)(?:元|块钱?)?[^\d，,]{0,4}?补了?(\d+(?:\.\d+)?)(?:元|块钱?)?(?:运费|邮费|差价)?/g,
      (_, price, more) => String(Number(price) + Number(more)),
    )
    // "一支280先拿了十支"
    .replace(
      /(\d+(?:\.\d+)?)(?:元|块钱?)?([^\d]{0,4}?)被?[砍抹]了?(\d+(?:\.\d+)?)(?:元|块钱?)?/g,
      (_, price, between, less) => `${Number(price) - Number(less)}${String(between).trim()}`,
    )
    .replace(
      /(\d+(?:\.\d+)?)(?:元|块钱?)?([^\d]*?先?[交付]了?)([一二三四五六七八九])成/g,
      (_, price, _between, part: string) => String((Number(price) * numberOf(part)) / 10),
    )

/** Writes "49.8*2" as what it makes. */
const multiplied = (text: string) =>
  text
    .replace(/(\d+(?:\.\d+)?)\s*(?:元|块)?\s*[*×x]\s*(\d+)/gi, (_, price, count) =>
      String(Math.round(price * count * 100) / 100),
    )
    // "三天一天50"
    .replace(
      new RegExp(`(${NUMBER})(晚|天|次)\\s*[一每]\\2\\s*(\\d+(?:\\.\\d+)?)(?:元|块钱?)?`, 'g'),
      (_, count: string, unit: string, price: string) =>
        `${count}${unit}${Math.round(Number(price) * numberOf(count) * 100) / 100}`,
    )
    // How it was paid
    .replace(/(?<=\d)(?:元|块钱?)?(?:微信|支付宝|花呗|信用卡|现金|银行卡)?(?:转|付|刷|走)的.*$/, '')
    // "住院一晚300住了两晚"
    .replace(
      new RegExp(
        `[一每](晚|天|次|针|包|袋|盒|支|瓶|罐|箱)\\s*(\\d+(?:\\.\\d+)?)(?:元|块钱?)?[^\\d，,]{0,4}?(${NUMBER})\\1`,
        'g',
      ),
      (_, unit: string, price: string, count: string) =>
        `${count}${unit}${Math.round(Number(price) * numberOf(count) * 100) / 100}`,
    )

/** Writes "猫砂59.9两袋" as "猫砂两袋59.9": what it cost comes last. */
const priceLast = (text: string) =>
  text.replace(
    /(?<=[一-龥]\s*)(\d+(?:\.\d+)?(?:元|块钱?)?)(\s+\d+|\s*[一二两三四五六七八九十]+)([包袋罐盒瓶个支根条箱件桶片])(?=\s|$|[，,、；;。])/g,
    '$2$3$1',
  )

/** "四百六" after what was bought is a price as "460" is; "三包" and "第二次" aren't. */
const COUNTED =
  '[包袋罐盒瓶个支根条箱件桶片粒把只针次天周月岁年号日点折层楼人斤两克毫升颗滴勺份张卷串对双套组米台块多分]'
const spelled = (text: string) =>
  text.replace(
    new RegExp(
      `(?<![第\\d.])[一二两三四五六七八九]?[十百千万][零一二两三四五六七八九十百千万]*(?!${COUNTED}|[\\d来几零一二两三四五六七八九十百千万])`,
      'g',
    ),
    number => String(numberOf(number)),
  )

/** "洗澡80驱虫60" has two prices; "罐头24罐168" has one. */
const TWO =
  /(?<=[一-龥]\d+(?:\.\d+)?(?:元|块钱?)?)(?=(?![包袋罐盒瓶个支根条箱件桶片粒把只针次天月岁年元块号日点折万寸层合联度楼人多左斤克毫公升两颗粒滴勺份张卷串对双套组米的送])(?:[一-龥]{2,}|[药砂粮肉鱼餐窝])[^\d]*\d)/

interface Part {
  text: string
  /** The day that it names. */
  day?: string
}

/** Pieces that can each have a price, without the days and hours in them: those aren't money. */
function partsIn(text: string, today: string): Part[] {
  return text.split(/[，,、；;。\n]|另外|外加|再加上/).flatMap(piece => {
    const parts: Part[] = []
    let rest = piece
    for (const { at, end, span } of daysNamed(piece, today).toSorted((a, b) => b.at - a.at))
      rest = `${rest.slice(0, at)}\0${span.last}\0${rest.slice(end)}`
    // Text and days take turns: a day belongs to what follows it, or to what was before where nothing does.
    const [first = '', ...others] = rest.split('\0')
    if (first.trim()) parts.push({ text: first })
    for (let at = 0; at < others.length; at += 2) {
      const day = others[at]!
      const after = others[at + 1] ?? ''
      if (after.trim() && !/^\s*买?的?$/.test(after)) parts.push({ text: after, day })
      else if (parts.length) parts.at(-1)!.day ??= day
      else parts.push({ text: '', day })
    }
    return parts.flatMap(({ text: said, day }) =>
      said
        .replace(timeWords, ' ')
        .split(/(?<=\d元?|[十百千万][一二三四五六七八九]?)\s+/)
        .flatMap(each => each.split(TWO))
        .map(each => ({ text: each.trim(), day })),
    )
  })
}

/** "猫粮268走的我妈的卡": the price, where goods stand before it and it counts nothing. */
const trailing = (text: string) => {
  const [whole, before = ''] =
    new RegExp(`^([^\\d]*[^\\d\\s第])\\d+(?:\\.\\d+)?(?:元|块钱?)?(?!${COUNTED}|[\\d.])(?=[^\\d]*$)`).exec(text) ?? []
  return whole && (goodsIn(before).length || INCOME.test(text)) ? AMOUNT.exec(whole) : null
}

/** Reads "餐盒66，纯净水一箱30": what was bought, and after it what that cost. */
function spendingIn(text: string, names: string[], today: string, pets: { petname: string }[]) {
  /** What has a number that nobody could make a price of. */
  const missed: string[] = []
  let day: string | undefined
  let unpriced = ''
  const spending: Spending[] = []
  const asks = ASKS.test(text) || FINDS.test(text) || /[?？吗]|有没有|没有$|以[上下内]|加起来/.test(text)
  for (const part of partsIn(
    priceLast(settled(multiplied(spelled(text))))
      .replace(NUMBERED, ' ')
      .replace(EXTRA, ''),
    today,
  )) {
    if (part.day && !part.text) {
      // "猫粮239，昨天"
      if (!day && !unpriced) for (const each of spending) each.day = part.day
      day = part.day
      continue
    }
    day = part.day ?? day
    const more = MORE.test(part.text)
    // The sum of what was written down already.
    if (more && !unpriced && spending.length) continue
    const joined = (more || AMOUNT.exec(part.text)?.index === 0 ? unpriced : '') + part.text
    const said = asks || AMOUNT.test(joined) ? joined : joined.replace(FIRST, '$1$4$2$3元')
    if (unpriced && joined === part.text && /[\d十百]/.test(unpriced)) missed.push(unpriced)
    unpriced = ''
    const found = AMOUNT.exec(said) ?? trailing(said)
    if (!found) {
      unpriced = said
      continue
    }
    const [whole, number, tenThousand, unit, small] = found
    const before = said.slice(0, found.index)
    // "10包" is a number of things, "两天" one of days.
    if ((!/[\d十百千万]/.test(number!) && !unit && !/花了?$/.test(before)) || SAVED.test(before)) continue
    const yuan = numberOf(number!) * (tenThousand ? 10_000 : 1) + (unit && small ? numberOf(small) / 10 : 0)
    const bought = before
      .replace(BUYING, '')
      .replace(WORDS_BEFORE, '')
      .replace(/^(?:还有|另外|以及|和)/, '')
      .trim()
    const amount = Math.round(yuan * 100 * numberOf(EACH.exec(bought)?.[1] ?? '1'))
    const remark = bought.replace(/\s*每\S$/, '')
    if (!(amount > 0) || (!remark && !unit && whole === said)) continue
    spending.push({
      amount,
      type:
        INCOME.test(before) ||
        /^[^\d，,]{0,3}(?:还我|还给我|退我|退给我|到账)/.test(said.slice(found.index + whole!.length)) ||
        /\d(?:元|块钱?)?(?:还我|还给我|退我|退给我|到账)/.test(part.text)
          ? 1
          : 2,
      category: categoryOf(unnamed(before, pets), names),
      remark,
      day: day ?? today,
    })
  }
  if (/[一-龥]{2,}.*[\d十百]/.test(unpriced)) missed.push(unpriced)
  return { spending, missed }
}

const ASKS = /多少|加起来|花了?几|几个?[w万千百]|几块|总共|一共|合计|统计|汇总|花销|开销|花费|支出|收入|占比|最多/
const FINDS = /查|找|看看|哪些|什么|明细|记录|列|流水|账单|[的]账$/

/** What somebody wants to know of the book. */
function questionIn(text: string, names: string[], today: string): LedgerReading | undefined {
  const sums = ASKS.test(text)
  if (!sums && !FINDS.test(text)) return
  const category = categoryOf(text, names)
  const categories = category && category !== '其他' ? [category] : undefined
  const month = `${today.slice(0, 6)}01`
  const span = daysIn(text, today) ?? { first: month, last: today }
  const search: LedgerSearch = {
    ...(INCOME.test(text) ? { type: 1 } : /花|买|支出|开销/.test(text) && { type: 2 }),
    ...(categories && { categories }),
    start_date: Number(span.first),
    end_date: Number(span.last),
  }
  if (!sums) return { search_record: { search_params: search } }
  const found = { search_record_params: search }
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

/** A cat called 年糕 is no food. */
const unnamed = (text: string, pets: { petname: string }[]) =>
  pets.reduce((rest, { petname }) => rest.replaceAll(petname, '它'), text)

/** What a sentence about money wants: entries to write down, or something to look up. */
export function readMoney(said: string, names: string[], today: string, pets: { petname: string }[] = []) {
  // "疫苗是98不是89"
  const wrong = /记错|写错|输错|记重|重复记|是\d+(?:\.\d+)?不是/.test(said)
  const text = wrong ? '' : meant(said, pets, today)
  // Entries are changed in the book, where one sees which.
  if (wrong || /改成|改为|改一下|删除|删掉|删了/.test(text)) return { mends: true }
  const wonders = /加起来.{0,4}(?:多少|过|超|有)|[过有]没有\s*$|过.{1,6}没有?\s*$/.test(text)
  const { spending, missed } = wonders ? { spending: [], missed: [] } : spendingIn(text, names, today, pets)
  return spending.length ? { spending, missed } : { question: questionIn(unnamed(text, pets), names, today) }
}
