/*
 * Turns a sentence about money into entries to write down, a sign that the book is to be changed,
 * a question to look up, or an empty answer. `readMoney` decides in that order, except that
 * questions about going over a sum come first. `questionIn` then chooses between a list of records
 * and totals by year, month or exact days, depending on the words and the span they name. Days are
 * yyyymmdd strings, which sort by date as they are and become numbers only in the result.
 */
import type { LedgerReading, LedgerSearch } from '../../../../api/sentences'
import { compared, daysMeant, leftOutIn } from '../../home/book'
import { EVER } from '../../home/days'
import { amends, meant } from '../../sentence/corrections'
import { daysNamed, monthsAgo } from '../../sentence/days'
import { plainOf } from '../../sentence/read'
import { categoriesIn } from './goods'
import { reckoned } from './reckoned'
import { PIECE } from '../prices'
import { spendingIn } from './spending'

const INCOME =
  /收入|进账|入账|卖|转让|退款|退了|退回|退给|报销|红包|返现|赚|工资|奖金|[硬]?塞了|塞给|给了?我(?=\s*\d)|收了|还给?了?我|赔[了的]|赔付|理赔|报下来|到账|二手出|出掉|中奖|补贴|押金退/

const ASKS =
  /多少|算一下|算算|加起来|花了?几|几个?[w万千百]|几块|总共|一共|合计|统计|汇总|哪个?月|哪个花|费钱|几多|花销|开销|花费|支出|收入|占比|最多/
/**
 * 复查 and 检查 are visits to the vet, so their 查 doesn't ask to look something up.
 */
const FINDS = /最[贵大多]|哪笔|(?<![复检])查|找|看看|哪些|什么|明细|记录|列|流水|账单|[的]账$/

/** Whether a question is about what came in or what went out; "收入支出各多少" is about both. */
function typeIn(text: string): Pick<LedgerSearch, 'type'> {
  // Has to come first: 收入 alone would match INCOME below and hide the spending.
  if (/收入.*(?:支出|开销)|(?:支出|开销).*收入/.test(text)) return {}
  // "小黑的医药费合计，报销要用"
  if (INCOME.test(text) && !/费(?!吗)|花/.test(text)) return { type: 1 }
  // 费 by itself doesn't make it spending: the sentence above has none of these words, so its
  // search leaves the type out and covers both.
  return /花|买|支出|开销/.test(text) ? { type: 2 } : {}
}

/** What somebody wants to know of the book. */
function questionIn(said: string, names: string[], today: string, asks: boolean): LedgerReading | undefined {
  const text = compared(said, today)
  const finds = FINDS.test(text)
  // "上次洗澡花了多少" wants a record, not a total, so `latest` wins over `sums` further down. Named days
  // are then ignored, and unless `daysMeant` finds a span, the search goes back twelve months.
  const latest = /最近一次|上一?次|上回|最后一次|那[次回]|那会儿|绝育/.test(leftOutIn(text).rest)
  // "十一月看病花的多还是十二月多"
  const sums = ASKS.test(text) || (asks && !latest && !finds)
  if (!sums && !latest && !finds) return
  const asked = categoriesIn(leftOutIn(text).rest, names)
  const categories = asked.length ? asked : undefined
  const month = `${today.slice(0, 6)}01`
  const named = latest ? [] : daysNamed(text, today).map(({ span }) => span)
  // "十一月跟十二月比"
  const both = named.length > 1 && /[跟和与比呢]|还是/.test(text)
  const days = named.map(({ first }) => first).toSorted()
  // Two periods compared become one span from the earliest start to the latest end, with whatever
  // lies between them included.
  const span = (both
    ? {
        first: days[0]!,
        last: named
          .map(({ last }) => last)
          .toSorted()
          .at(-1)!,
      }
    : (named[0] ?? daysMeant(text, today))) ?? { first: latest ? monthsAgo(today, 12) : month, last: today }
  const search: LedgerSearch = {
    ...typeIn(text),
    ...(categories && { categories }),
    start_date: Number(span.first),
    end_date: Number(span.last),
  }
  if (!sums || latest) return { search_record: { search_params: search } }
  const found = { search_record_params: search }
  // A difference of yyyymmdd numbers, not a count of days: 0101 to 0131 gives 30, but 0101 to 0201
  // gives 100. More than 1000 from 1 January means an end after 1 November or in a later year.
  const length = Number(span.last) - Number(span.first)
  if (
    span.first === EVER ||
    (/年/.test(text) && span.first.endsWith('0101') && (span.last.endsWith('1231') || length > 1000))
  )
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
  // 27 is what the shortest month gives, 0201 to 0228. A month still running is shorter, but
  // counts if it ends today.
  const whole = span.first.endsWith('01') && (length >= 27 || span.last === today)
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

/**
 * With 查 or 看 later on, "买了冻干忘了多少钱，帮我查一下" remains a question.
 */
const FORGOTTEN = /买.*(?:忘|不记得|记不[清得]|不知道)[^，,。]{0,4}多少(?!.*[查看])/

/** "今年看病超没超过两千块" */
const OVER = /超没超|(?:有没有|是不是|是否)[^，,。]{0,4}超过?[了出]?[\d一二两三四五六七八九十百千万]/

const COUNTS = new RegExp(`(?:[吃喝用]|还?剩)[了掉去下完]*(?:几|多少)(?:${PIECE}|[^了\\s，,。？?吧呢啊]{2})`)

/** What a sentence about money wants: entries to write down, or something to look up. */
export function readMoney(said: string, names: string[], today: string, pets: { petname: string }[] = []) {
  const text = reckoned(meant(said, pets, today), pets)
  // Comes before `spendingIn`, to which the limit would look like a sum. `asks` is true because
  // such a question needs no word from ASKS.
  if (OVER.test(text)) return { question: questionIn(plainOf(text, pets), names, today, true) }
  const { spending, unsure, doubtful, mends, asks } = spendingIn(text, names, today, pets)
  // Entries are changed in the book, where one sees which.
  if (mends || amends(said)) return { mends: true }
  if (spending.length || unsure.length) return { spending, unsure, doubtful }
  // "买了冻干，忘了多少钱" asks for nothing, and "一个月吃掉几袋粮" not for money.
  return /预算|没[付给交]|分钱?[都也]?没花|欠/.test(text) ||
    FORGOTTEN.test(text) ||
    (COUNTS.test(text) && !/[钱花买块元账费]/.test(text))
    ? {}
    : { question: questionIn(plainOf(text, pets), names, today, asks) }
}
