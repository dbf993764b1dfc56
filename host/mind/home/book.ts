import { categoriesIn, thingsIn } from '../records/money/goods'
import { daysNamed, monthBefore, type Span } from '../sentence/days'
import { petsIn, type Named } from '../sentence/pets'
import { plainOf } from '../sentence/read'
import { EVER } from './days'
import type { Home } from './diary'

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

export const sumOf = (spent: readonly Spent[]) => spent.reduce((sum, { amount }) => sum + amount, 0) / 100

const SNACKS = ['零食', '猫条', '冻干', '肉干', '鱼干', '饼干']
/** Whether a remark names a thing. */
export const tells = ({ remark }: Spent, thing: string) =>
  (thing.endsWith('零食') ? SNACKS : [thing]).some(each => remark.includes(each))

const SO_FAR = /(?:到现在|至今|到今天|以来|这[几些]年)|(?:[花买付]|用掉)过/
const A_YEAR = /(?<![去今前明半第每上\d])一年(?!级|四季)/
/** The days of a question that names none: "养猫到现在花了多少", "猫砂一年要花多少". */
export function daysMeant(text: string, today: string): Span | undefined {
  if (SO_FAR.test(text)) return { first: EVER, last: today }
  return A_YEAR.test(text) ? { first: monthBefore(today, 11), last: today } : undefined
}

const BEFORE = /(?:[比较]|[跟和与同](?=[^，,。]*比))(?=上个?(月|周|星期|礼拜)|去(年))/
/** "花得比上个月多吗" and "跟上个月比多了吗" are about this month as well, and "看病跟吃饭哪个烧钱" about what they eat. */
export function compared(said: string, today: string) {
  const text = said.replace(/(?<=[跟和与比]|^|[，,年月周])吃饭(?=[跟和与比，,哪谁花])/g, '吃的')
  if (daysNamed(text, today).length !== 1) return text
  return text.replace(BEFORE, (_, of?: string, year?: string) => (year ? '今年比' : `这个${of}比`))
}

/** "今年看病花了多少，疫苗不算", "不含猫砂", "除了猫粮" */
const LEFT_OUT =
  /([^，,。；;?？\s]+?)的?(?:都|也)?(?:不算|不含|不包括|除外|刨掉|刨除)(?:在内|进去)?(?=$|[，,。；;\s?？])|(?:不算|不含|不包括|除了|刨掉|刨除)([^，,。；;\s]{1,8})/

/** What of a question shouldn't count, and the question without it. */
export function leftOutIn(text: string) {
  const [whole = '', before, after] = LEFT_OUT.exec(text) ?? []
  return { out: before ?? after ?? '', rest: text.replace(whole, '') }
}

/** What names all of a category. */
export const WHOLE = /看病|看医生|医药费|医院|吃的|吃饭|用的|伙食/

/** What of the book a question is about: categories, and what only remarks tell, whose it was and single things. */
export function aboutIn(said: string, names: string[], pets: Named[], today: string) {
  const { out, rest } = leftOutIn(said)
  const text = compared(rest, today)
  const whose = petsIn(text, pets).map(({ petname }) => petname)
  // "布丁" is no food where a cat is called so.
  const plain = plainOf(text, pets)
  const asked = categoriesIn(plain, names)
  const isWhole = asked.some(name => text.includes(name)) || WHOLE.test(text)
  // "买粮"
  const things = isWhole ? [] : thingsIn(plain, names).map(thing => thing.replace(/^[买囤]|^[打做](?=..)/, ''))
  const without = thingsIn(out, names)
  // "除了看病还花了多少"
  const leftOut = categoriesIn(out, names)
  /** Whether an entry may be meant, whatever single thing it was. */
  const isLike = (each: Spent) =>
    (!asked.length || asked.includes(each.category)) &&
    (!whose.length || whose.some(name => each.remark.includes(name))) &&
    !(WHOLE.test(out) && leftOut.includes(each.category)) &&
    !without.some(thing => tells(each, thing))
  const isOf = (each: Spent) => isLike(each) && (!things.length || things.some(thing => tells(each, thing)))
  return { text, whose, asked, things, without, isLike, isOf }
}
