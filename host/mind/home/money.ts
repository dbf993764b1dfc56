import { statistic } from '../../ledger'
import { readCategories } from '../../ledger/categories'
import { categoryIn } from '../records/goods'
import type { Span } from '../sentence/days'
import { priceNames, priceOf } from '../../lists/prices'
import { phraseReader } from '../sentence/phrases'
import { readPets } from '../../pets'
import { plainOf } from '../sentence/read'
import { shared } from './cupboard'
import { nameOf, nameOfSpan } from './days'
import type { Home } from './diary'

const yuan = (fen: number) => `${(fen / 100).toFixed(2)}元`

const pricesIn = phraseReader<string>(priceNames)

export interface Spent {
  category: string
  remark: string
  amount: number
  day: string
}
/** What was spent, the newest first. */
export const spentIn = ({ db, user }: Home, { first, last }: Span) =>
  db.all<Spent>(
    `SELECT category, remark, amount, strftime('%Y%m%d', record_time) AS day FROM ledger_entry
     WHERE owner_id = ? AND type = 2 AND strftime('%Y%m%d', record_time) BETWEEN ? AND ? ORDER BY record_ts DESC, id DESC`,
    user.userId,
    first,
    last,
  )

/** "上次买的猫砂多少钱" */
function tellLatest(text: string, home: Home, today: string) {
  const found = spentIn(home, { first: '20000101', last: today }).find(({ remark }) => shared(remark, text).length > 1)
  return found
    ? `上次是${nameOf(found.day, today)}：${found.remark}，${yuan(found.amount)}。`
    : '记账本里没有找到这样东西。'
}

/** "哪只最费钱": remarks tell for whom it was. */
function tellWho(home: Home, span: Span, when: string) {
  const spent = spentIn(home, span)
  const sums = readPets(home)
    .map(({ petname }) => {
      const own = spent.filter(({ remark }) => remark.includes(petname))
      return { petname, sum: own.reduce((sum, { amount }) => sum + amount, 0) }
    })
    .filter(({ sum }) => sum)
    .toSorted((a, b) => b.sum - a.sum)
  if (!sums.length) return '记账本里没写是给谁花的。以后在备注里带上名字，我就能比了。'
  const lines = sums.map(({ petname, sum }) => `- ${petname}：${yuan(sum)}`)
  return [`按备注里的名字算，${when}**${sums[0]!.petname}**花得最多：`, '', ...lines].join('\n')
}

/** What the account book says of some days, of this month if none are named. `spent`: it's surely about that. */
export function tellMoney(said: string, home: Home, span?: Span, spent = false) {
  const text = plainOf(said, readPets(home))
  const today = home.time.day(home.now)
  if (spent && /上[次回]|最近一次|最后一次/.test(text)) return tellLatest(text, home, today)
  if (spent && /谁|哪[只个]/.test(text)) {
    const days = span ?? { first: `${today.slice(0, 4)}0101`, last: today }
    return tellWho(home, days, span ? nameOfSpan(span, today) : '今年')
  }
  // What something costs isn't in the book; what it did cost is.
  if (!spent && !/花了|花过|花我|花掉|[买付]了|开销|支出|账单|一共/.test(text) && !(span && /花/.test(text))) {
    const [known] = pricesIn(text)
    if (known) return priceOf(Number(known.name))
    return '价钱各家差得多，我说不准，打电话问一下最快。以前花过多少，切换到“记账管理”就能查。'
  }
  const month = { first: `${today.slice(0, 6)}01`, last: today }
  const days = span ?? month
  const isMonth = !span || (/(?:这个?|本|当)月/.test(text) && span.first === month.first && span.last === today)
  const category = categoryIn(text, readCategories(home.db, home.user.userId).rank_class_list)
  const categories = category ? [category] : []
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
