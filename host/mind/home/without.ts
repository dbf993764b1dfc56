/*
 * Splits the pets into those that have a record of something within some days and those that
 * don't, and words the answer by which of the two was asked for. The sentence yields the thing and
 * the days; the diary, and for visits the account book too, decides for each pet. Nothing is
 * returned when the question is of another sort, names no known thing, or asks who had something
 * that nobody had.
 */
import type { RecordKind } from '../../../api/diary'
import { dayAfter } from '../../core/time'
import { readDiary, type Entry } from '../../health/diary'
import type { PetRow } from '../../pets'
import type { Sentence } from '../sentence/read'
import { lookupsIn, type Thing } from '../sentence/things'
import { listed } from './alike'
import { spentIn } from './book'
import { daysFrom, nameOfSpan } from './days'
import { deeds, newest, type Home } from './diary'
import { PAUSE } from './medicines'
import { textOf } from './records'
import { visitIn } from './visits'

/** "谁最近去过医院", "昨天给谁梳毛了"; "谁喂的" asks for a person. */
const WHO_HAS = /(?<!以为[^，,。]*)(?:谁|哪[一几]?[只个]猫?)(?![^，,。]*[最更该])[^，,。\s]{0,8}[过了](?![几多])/
/** "今天谁还没吃饭", "哪只今年还没体检" */
const WHO_NOT =
  /(?:谁|哪[一几]?[只个]猫?)[^，,。\s]{0,8}?(?<!有)没(?!有?事)|没[^，,。\s]{1,6}的是?(?:谁|哪[一几]?[只个])/
/** What is done every day is asked about today. */
const daily = new Set<RecordKind>(['eat', 'drink', 'pupuniao', 'playplay', 'medication', 'health', 'weight'])
const all = (pets: PetRow[]) => listed(pets.map(({ petname }) => petname))

/** "今天谁还没吃饭", "哪只今年还没体检": who has no record of it, and who has. */
export function tellWithout(sentence: Sentence, pets: PetRow[], home: Home) {
  const { plain, clauses } = sentence
  const isNot = WHO_NOT.test(plain)
  // Where both patterns fit, the question counts as one for who lacks it.
  if (!isNot && !WHO_HAS.test(plain)) return
  // "以为谁流血了，结果是水彩" asks of no water.
  const asking = clauses.filter(({ text }) => /谁|哪/.test(text))
  const today = home.time.day(home.now)
  const sort = visitIn(plain)
  const thing: Thing | undefined = sort
    ? { kind: 'treatment' }
    : lookupsIn({ ...sentence, clauses: asking }).flatMap(({ things }) => things)[0]
  if (!thing) return
  const isDaily = daily.has(thing.kind) || thing.name === '刷牙'
  const named = clauses.find(({ span }) => span)?.span
  // With no days named, a daily thing looks at today alone, another thing with a name goes back 30
  // days, and a whole kind, such as any visit, 365.
  const span = named ?? { first: isDaily ? today : dayAfter(today, thing.name ? -30 : -365), last: today }
  const what = sort ? sort.exec(plain)![0] : (thing.name ?? deeds[thing.kind][0])

  /** "今天谁还没拉": whoever only passed urine hasn't. */
  const counts = (record: Entry) => {
    if (thing.name && record.name !== thing.name) return false
    if (thing.kind !== 'pupuniao') return !sort || sort.test(textOf(thing.kind, record as never))
    const { pupu, urinevolume } = record.content as { pupu: string; urinevolume: string }
    // "尿" in the question makes urine count, otherwise stool does; an empty field is as good as
    // none passed.
    return /尿/.test(plain) ? !['', '没有尿'].includes(urinevolume) : !['', '没有便'].includes(pupu)
  }
  // A visit may stand in the account book alone; a payment counts for a pet when its remark holds
  // both the sort of visit and the pet's name.
  const paid = sort ? spentIn(home, span).filter(({ remark }) => sort.test(remark)) : []
  const has = ({ petid, petname }: PetRow) =>
    (readDiary(home, petid, span.first, span.last, [thing.kind])[thing.kind] as Entry[]).some(counts) ||
    paid.some(({ remark }) => remark.includes(petname))

  const isMedicine = thing.kind === 'medication'
  // Only a pet whose latest dose is at most `PAUSE` days old can have missed one; without this,
  // pets that take no medicine would be listed as lacking it.
  const meant =
    isMedicine && isNot
      ? pets.filter(({ petid }) => {
          const last = newest(home, petid, thing.kind)[0]
          return last && daysFrom(home.time.day(last.at * 1000), today) <= PAUSE
        })
      : pets
  if (!meant.length) return `日记里现在没有谁在用药。要是刚开始吃，先把第一次记上。`
  const missing = meant.filter(pet => !has(pet))
  const others = meant.filter(pet => !missing.includes(pet))
  const when = nameOfSpan(span, today)
  // Who had it, if anybody: else the last times tell more.
  if (!isNot && !others.length) return
  if (!isNot)
    return `${all(others)}${when}${others.length > 1 ? '都' : ''}有${what}的记录${missing.length ? `，${all(missing)}没有` : ''}。`
  if (!missing.length) return `都有了：${all(others)}${when}都有${what}的记录。`
  // If one of three pets ate, `missing` holds two and `others` one: the two stand in bold with
  // "都", and the one follows with "有" alone.
  const rest = others.length ? `，${all(others)}${others.length > 1 ? '都' : ''}有` : ''
  const unsure = isMedicine || thing.kind === 'eat' ? '没记不等于没喂，先问问家里人。' : ''
  return `**${all(missing)}**${when}${missing.length > 1 ? '都' : ''}没有${what}的记录${rest}。${unsure}`
}
