/*
 * Answers what was spent, earned or is usually charged. `tellMoney` tries the narrowest reading
 * first: single entries, then which pet costs most, then the usual price of a thing, then income.
 * What is left is a sum of expenses, by the words in the remarks if they match, or else by
 * category. The order matters, since a later branch would also give an answer to a question meant
 * for an earlier one.
 */
import { statistic } from '../../ledger'
import { readCategories } from '../../ledger/categories'
import { categoryIn, thingsIn } from '../records/money/goods'
import type { Span } from '../sentence/days'
import { priceNames, priceOf } from '../../lists/prices'
import { phraseReader } from '../sentence/phrases'
import { readPets } from '../../pets'
import { plainOf } from '../sentence/read'
import { daysMeant, spentIn } from './book'
import { tellEntries } from './bookAnswers'
import { sumByRemarks } from './bookRemarks'
import { nameOfSpan } from './days'
import { tellExactly } from '../questions'
import type { Home } from './diary'

/**
 * Amounts are kept in fen: 8000 becomes 80.00元.
 */
const yuan = (fen: number) => `${(fen / 100).toFixed(2)}元`

const pricesIn = phraseReader<string>(priceNames)

/** "哪只最费钱": remarks tell for whom it was. */
function tellWho(home: Home, span: Span, when: string) {
  const spent = spentIn(home, span)
  const sums = readPets(home)
    .map(({ petname }) => {
      // A remark that names two pets counts in full for both, so these sums may exceed what was
      // spent.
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
export function tellMoney(said: string, home: Home, named?: Span, spent = false) {
  const pets = readPets(home)
  const text = plainOf(said, pets)
  const today = home.time.day(home.now)
  // Days the caller already found win. The text is searched for others only when the question is
  // surely about spending.
  const span = named ?? (spent ? daysMeant(text, today) : undefined)
  const names = readCategories(home.db, home.user.userId).rank_class_list
  const entries = spent ? tellEntries(said, names, pets, home, span, true) : undefined
  // An answer of several lines ends in a list and gets no full stop.
  if (entries) return entries.includes('\n') ? entries : `${entries}。`
  // "主食罐和猫条哪个花钱多" asks of no cat.
  if (spent && /谁|哪[只个](?!月|牌|店|类)/.test(text) && thingsIn(text, names).length < 2) {
    // Without any days the comparison runs from 1 January, since `tellWho` is then told to say 今年.
    const days = span ?? { first: `${today.slice(0, 4)}0101`, last: today }
    return tellWho(home, days, span ? nameOfSpan(span, today) : '今年')
  }
  // What something costs isn't in the book; what it did cost is.
  if (!spent && !/花了|花过|花我|花掉|[买付]了|开销|支出|账单|一共/.test(text) && !(span && /花/.test(text))) {
    // Only the first thing with a known price is answered.
    const [known] = pricesIn(text)
    if (known) return priceOf(Number(known.name))
    return tellExactly(said) ?? '价钱各家差得多，我说不准，打电话问一下最快。以前花过多少，切换到“记账管理”就能查。'
  }
  const month = { first: `${today.slice(0, 6)}01`, last: today }
  const days = span ?? month
  // A named span is called 这个月 only if the words say so and it runs exactly from the 1st to today.
  const isMonth = !span || (/(?:这个?|本|当)月/.test(text) && span.first === month.first && span.last === today)
  // "卖东西收了多少钱"
  if (/卖|收入|退款|报销/.test(text) && !/花/.test(text)) {
    // Type 1 is income; the expenses below use type 2.
    const search = { start_date: days.first, end_date: days.last, type: 1 }
    const { all } = statistic(home, search, 'year', "strftime('%Y', record_time)").category_income_amount
    return `${isMonth ? '这个月' : nameOfSpan(days, today)}一共收了**${yuan(all)}**，卖东西、退款和报销都在里面。`
  }
  const category = categoryIn(text, names)
  const categories = category ? [category] : []
  const search = { start_date: days.first, end_date: days.last, categories, type: 2 }
  const { category_expense_amount, result_data } = statistic(home, search, 'year', "strftime('%Y', record_time)")
  const when = isMonth ? '这个月' : nameOfSpan(days, today)
  // "上个月猫条花了多少", "布丁这个月花了多少"
  const found = sumByRemarks(said, days, names, pets, home)
  // Remarks win only with a sum above zero. Otherwise what they told is kept and put before the
  // total of the category or of all spending.
  if (found?.sum) return `${found.told}。`
  const on = categories.join('和')
  if (!category_expense_amount.all) return `记账本里${when}没有${on}支出。`
  const budget = /预算|超支/.test(text) ? '记账本里没有预算，还剩多少、超没超我不知道。' : ''
  const total = `${budget}${found ? `${found.told}。` : ''}${when}${on && `在${on}上`}一共花了**${yuan(category_expense_amount.all)}**`
  // With a category named, or fewer than two rows, a table would only repeat the total.
  if (on || result_data.length < 2) return `${total}。`
  const rows = result_data.slice(0, 6).map(row => `| ${row.category} | ${yuan(row.expense_amount)} |`)
  return [`${total}：`, '', '| 类别 | 支出 |', '| --- | --- |', ...rows].join('\n')
}
