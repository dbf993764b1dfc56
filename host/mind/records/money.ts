import type { LedgerRecord } from '../../../api/ledger'
import type { LedgerReading, LedgerSearch } from '../../../api/sentences'
import { daysIn } from '../sentence/days'
import { NUMBER, numberOf } from '../sentence/numbers'

/** What is bought for pets, by the category that everyone has. */
const goods: [category: string, words: RegExp][] = [
  ['医疗', /医院|看病|看诊|就诊|医生|体检|复查|化验|疫苗|驱虫|绝育|手术|滴眼|药|输液/],
  ['洗护', /洗澡|香波|沐浴|美容|剪毛|梳子|指甲|牙膏|牙刷|洗耳|湿巾/],
  ['保健', /保健|营养|益生菌|鱼油|化毛|钙|维生素|关节/],
  ['用品', /猫?砂|玩具|逗猫|猫窝|垫|食?盆|抓板|爬架|滤芯|饮水机|牵引|航空箱|消毒|尿片|碗/],
  ['食品', /粮|罐头|冻干|零食|餐|猫条|水|奶|肉|鱼|鸡|鸭|牛|虾|糕|饭|吃/],
]
const INCOME = /收入|入账|卖|转让|退款|退了|报销|红包|返现|赚|工资|奖金/

/** An own category counts by its name, the others by what belongs there. */
export function categoryOf(text: string, names: string[]) {
  const named = names.filter(name => name !== '其他' && text.includes(name)).toSorted((a, b) => b.length - a.length)
  const fitting = goods.find(([category, words]) => names.includes(category) && words.test(text))
  return named[0] ?? fitting?.[0] ?? (names.includes('其他') ? '其他' : '')
}

const AMOUNT = new RegExp(
  `(?:[¥￥]\\s*)?(${NUMBER})\\s*(万)?(元|块钱?|圆|rmb)?(${NUMBER})?\\s*(?:[。！!.]|了|包邮)*$`,
  'i',
)
const WORDS_BEFORE = /(?:总?共|一共|合计|花了?|用了?|付了?|要|是|：|:|卖了?|收入了?|\s)+$/
/** It belongs to the day, not to what was bought. */
const DAY_WORDS =
  /^(?:(?:\d{4}年)?\d{1,2}月(?:\d{1,2}[日号])?|\d{1,2}[日号]|大?前天|昨[天晚]|今[天早晚]|刚才|刚刚|上?周[一二三四五六日天])?(?:给?(?:我|它|他|她)?(?:又)?(?:买|花)了?)?/

/** "三包猫砂每包": so many times what one of them costs. */
const EACH = new RegExp(`(${NUMBER})\\s*(\\S)\\S*\\s*每\\2$`)
/** Says more about the price of what was named before. */
const MORE = /^(?:每|一?共|总共|合计)/

/** "300块买了猫爬架", "花了300给年糕看病": the amount comes first. */
const FIRST = new RegExp(
  `^(.*?)(?:花了?(${NUMBER})(?=[给买在去带帮])|(?:花了?)?(${NUMBER})(?:元|块钱?))(?!\\d)的?(.+)$`,
)
/** What was saved wasn't spent. */
const SAVED = /^(?:又|还)?(?:送|满|减|优惠|便宜|省)/

export type Spending = Pick<LedgerRecord, 'amount' | 'type' | 'category' | 'remark'> & { day: string }

/** Writes "1,299" as one number, and "49.8*2" as what it makes. */
const plain = (text: string) =>
  text
    .replace(/(?<![\d.])\d{1,3}(?:,\d{3})+(?!\d)/g, number => number.replaceAll(',', ''))
    .replace(/(\d+(?:\.\d+)?)\s*(?:元|块)?\s*[*×x]\s*(\d+)/gi, (_, price, count) =>
      String(Math.round(price * count * 100) / 100),
    )

/** Reads "餐盒66，纯净水一箱30": what was bought, and after it what that cost. */
function spendingIn(text: string, names: string[], today: string): Spending[] {
  let day = today
  let unpriced = ''
  const spending: Spending[] = []
  const asks = ASKS.test(text) || FINDS.test(text) || /[?？吗]|有没有|以[上下内]/.test(text)
  for (const part of plain(text).split(/[，,、；;。\n]|(?<=\d元?)\s+/)) {
    const more = MORE.test(part.trim())
    // The sum of what was written down already.
    if (more && !unpriced && spending.length) continue
    const joined = (more || AMOUNT.exec(part.trim())?.index === 0 ? unpriced : '') + part.trim()
    const said = asks || AMOUNT.test(joined) ? joined : joined.replace(FIRST, '$1$4$2$3元')
    unpriced = ''
    day = daysIn(said.replace(AMOUNT, ''), today)?.last ?? day
    const found = AMOUNT.exec(said)
    if (!found) {
      unpriced = said
      continue
    }
    const [whole, number, tenThousand, unit, small] = found
    const before = said.slice(0, found.index)
    // "10包" is a number of things, "两天" one of days.
    if ((!/\d/.test(number!) && !unit && !/花了?$/.test(before)) || SAVED.test(before)) continue
    const yuan = numberOf(number!) * (tenThousand ? 10_000 : 1) + (unit && small ? numberOf(small) / 10 : 0)
    const bought = before.replace(DAY_WORDS, '').replace(WORDS_BEFORE, '').trim()
    const amount = Math.round(yuan * 100 * numberOf(EACH.exec(bought)?.[1] ?? '1'))
    const remark = bought.replace(/\s*每\S$/, '')
    if (!(amount > 0) || (!remark && !unit && whole === said)) continue
    spending.push({ amount, type: INCOME.test(before) ? 1 : 2, category: categoryOf(before, names), remark, day })
  }
  return spending
}

const ASKS = /多少|几块|总共|一共|合计|统计|汇总|花销|开销|支出|占比|最多/
const FINDS = /查|找|看看|哪些|什么|明细|记录|列/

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

/** What a sentence about money wants: entries to write down, or something to look up. */
export function readMoney(text: string, names: string[], today: string) {
  // Entries are changed in the book, where one sees which.
  if (/改成|改为|删除|删掉/.test(text)) return {}
  const spending = spendingIn(text, names, today)
  return spending.length ? { spending } : { question: questionIn(text, names, today) }
}
