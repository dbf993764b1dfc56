import type { LedgerReading, sentences } from '../../api/sentences'
import type { Context, Handlers } from '../core/context'
import { dataOf } from '.'
import { addEntry } from '../ledger'
import { readCategories } from '../ledger/categories'
import type { Message } from '../mind/model'
import { whole } from '../mind/thoughts'
import { readBook } from '../mind/home/money'
import { readMoney } from '../mind/records/money'
import { categoryOf } from '../mind/records/money/goods'
import type { Spending } from '../mind/records/money/spending'
import { readPets } from '../pets'
import { countQuestion } from './questions'
import { askAbout, quoted, warningFor } from './sayings'

const NOT_UNDERSTOOD = '我没看出花了或收了什么钱。可以这样告诉我：“餐盒66，纯净水一箱30”'
const CLEARLY = '说清楚是花的还是收的，比如“猫粮花了66”、“猫包卖了80”。'
const MENDS = '改账、删账要在“账本”里点开那一笔，我这里只会记和查。'
const UNSEEN = '照片我还看不懂，写几个字告诉我吧，比如“餐盒66”'

const LIST = `把主人给的内容整理成记账清单，每行一项，格式是“名称 金额”，金额以元为单位，只写数字。
只写已经付掉的和收到的，想买的、听来的价格不算。收入在名称前加“收入”。除了清单什么都不要写；没有金额时只写“无”。`

/** What a model makes of a picture, or of a text that nobody here can read. */
async function listed({ model, gone, now, ownTime: time }: Context, names: string[], text: string, picture?: string) {
  if (!model) return []
  const content = picture ? [{ type: 'image_url' as const, image_url: { url: picture } }] : text
  const messages: Message[] = [
    { role: 'system', content: LIST },
    { role: 'user', content },
  ]
  const lines = (await whole(model(messages, gone))).split('\n')
  return lines.flatMap((line): Spending[] => {
    const [, income, thing = '', yuan] = /^[-*·\s]*(收入)?\s*(.+?)\s*(\d+(?:\.\d+)?)\s*元?\s*$/.exec(line) ?? []
    const amount = Math.round(Number(yuan) * 100)
    return amount
      ? [{ amount, type: income ? 1 : 2, category: categoryOf(thing, names), remark: thing, day: time.day(now) }]
      : []
  })
}

/** What was bought today is so now, anything else when its day began, as if written by hand. */
const momentOf = ({ ownTime: time, now }: Context, day: string) =>
  Math.floor((day === time.day(now) ? now : time.start(day)) / 1000)

function write(context: Context, spending: Spending[], entryId?: string): LedgerReading {
  const { db, user } = context
  const insert_record_list = db.transaction(() =>
    spending.map(({ day, ...entry }, index) =>
      addEntry(db, user.userId, {
        ...entry,
        record_ts: momentOf(context, day),
        ...(entryId && { entry_id: `${entryId}:${index}` }),
      }),
    ),
  )
  return { insert_new_record: { insert_record_list } }
}

const total = (spending: Spending[]) => spending.reduce((sum, { type, amount }) => sum + (type === 2 ? amount : 0), 0)

/** What the app can't show of a question: single entries, months beside each other, and what only remarks tell. */
function noteOn(text: string, question: LedgerReading, context: Context) {
  if (isIncome(question)) return ONLY_SOME.test(text) ? '下面是所有的收入，我分不出哪些是你问的' : undefined
  const { says, isPlain } = readBook(text, context)
  return isPlain ? undefined : says.replaceAll('**', '').replaceAll('\n\n', '\n')
}

const ONLY_SOME = /卖|退|报销|红包|返现|理赔/
const isIncome = (question: LedgerReading) =>
  Object.values(question).some(found =>
    [found?.search_record_params, found?.search_params].some(search => search && 'type' in search && search.type === 1),
  )

export const ledgerSentences: Pick<Handlers<typeof sentences>, '/voveruzore_cat/parse_text2ledger'> = {
  async '/voveruzore_cat/parse_text2ledger'({ user_input_text: text, image_url, entry_id }, context) {
    const { db, user, now, ownTime: time } = context
    const askcount = countQuestion(context, text)
    const names = readCategories(db, user.userId).rank_class_list
    const pets = readPets(context)
    const picture = image_url && (await dataOf(image_url, context))
    const read = await readMoney(text, names, time.day(now), pets)
    const { question, mends } = read
    const list = read.spending?.length || question || mends ? [] : await listed(context, names, text, picture)
    const { spending = [], unsure = [], doubtful = [] } = list.length ? { spending: list } : read
    const doubt = unsure.length ? `${quoted(unsure)}我拿不准，没有记。` : ''
    if (spending.length) {
      const spent = total(spending)
      const rest = doubt + askAbout(doubtful)
      return {
        process_result: write(context, spending, entry_id),
        resp_text: (spent ? `记好啦，一共花了${spent / 100}元` : '记好啦') + (rest && `。${rest}`),
        askcount,
      }
    }
    const why = doubt ? doubt + CLEARLY : mends ? MENDS : image_url && !context.model ? UNSEEN : NOT_UNDERSTOOD
    const response = warningFor(text, context) || why
    const note = question && noteOn(text, question, context)
    return { process_result: question ?? { none: { response } }, ...(note && { resp_text: note }), askcount }
  },
}
