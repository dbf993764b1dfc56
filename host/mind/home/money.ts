import { statistic } from '../../ledger'
import { readCategories } from '../../ledger/categories'
import { categoryOf } from '../records/money'
import type { Span } from '../sentence/days'
import { priceNames, priceOf } from '../../lists/prices'
import { phraseReader } from '../sentence/phrases'
import { nameOfSpan } from './days'
import type { Home } from './diary'

const yuan = (fen: number) => `${(fen / 100).toFixed(2)}元`

const pricesIn = phraseReader<string>(priceNames)

/** What the account book says of some days, of this month if none are named. */
export function tellMoney(text: string, home: Home, span?: Span) {
  // What something costs isn't in the book; what it did cost is.
  if (!/花了|花过|花我|花掉|[买付]了|开销|支出|账单|一共/.test(text) && !(span && /花/.test(text))) {
    const [known] = pricesIn(text)
    if (known) return priceOf(Number(known.name))
    return '价钱各家差得多，我说不准，打电话问一下最快。以前花过多少，切换到“记账管理”就能查。'
  }
  const today = home.time.day(home.now)
  const month = { first: `${today.slice(0, 6)}01`, last: today }
  const days = span ?? month
  const isMonth = !span || (/(?:这个?|本|当)月/.test(text) && span.first === month.first && span.last === today)
  const category = categoryOf(text, readCategories(home.db, home.user.userId).rank_class_list)
  const categories = category && category !== '其他' ? [category] : []
  const search = { start_date: days.first, end_date: days.last, categories, type: 2 }
  const { category_expense_amount, result_data } = statistic(home, search, 'year', "strftime('%Y', record_time)")
  const when = isMonth ? '这个月' : nameOfSpan(days, today)
  const on = categories.join('和')
  if (!category_expense_amount.all) return `记账本里${when}没有${on}支出。`
  const total = `${when}${on && `在${on}上`}一共花了**${yuan(category_expense_amount.all)}**`
  if (on || result_data.length < 2) return `${total}。`
  const rows = result_data.slice(0, 6).map(row => `| ${row.category} | ${yuan(row.expense_amount)} |`)
  return [`${total}：`, '', '| 类别 | 支出 |', '| --- | --- |', ...rows].join('\n')
}
