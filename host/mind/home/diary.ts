/*
 * Answers questions about a pet's diary in ready Chinese sentences. Functions that look at days
 * fetch records with readDiary, often let lookOver condense them into findings, and word the
 * result with the names from days. Today comes from home.now, and days are YYYYMMDD strings, so
 * comparing them as text compares dates. Several answers lean on another when their own search
 * finds too little: a span without records asks for the last time, and a missing first or heaviest
 * weight falls back on the recent course.
 */
import { RecordKind } from '../../../api/diary'
import type { Context } from '../../core/context'
import { isDated } from '../../diary/records'
import { readDiary, type Entry } from '../../health/diary'
import { lookOver, type Findings } from '../../health/findings'
import type { PetRow } from '../../pets'
import { dayAfter } from '../../core/time'
import type { Span } from '../sentence/days'
import type { Thing } from '../sentence/things'
import type { Sign } from '../sentence/words/signs'
import { daysFrom, EVER, nameOf, nameOfSpan, sinceOf } from './days'
import { mentionsOf, type Sought } from './mentions'
import { clockOf, textOf } from './records'

/** What zor can look up while it answers. */
export type Home = Pick<Context, 'db' | 'time' | 'now' | 'user'>

/** What is done, as in "上次…是昨天", and what was, as in "今天…3次". */
export const deeds: Record<RecordKind, [doing: string, did?: string]> = {
  eat: ['吃东西', '吃了'],
  drink: ['喝水', '喝了'],
  health: ['吃保健品'],
  medication: ['用药'],
  treatment: ['看医生'],
  playplay: ['玩', '玩了'],
  pupuniao: ['上厕所'],
  cleaningcare: ['清洁护理'],
  cleaningdisinf: ['打扫消毒'],
  insectrepellent: ['驱虫'],
  vaccinum: ['打疫苗'],
  weight: ['称体重'],
}
/**
 * Rounds to one decimal and drops a zero after the point: 4.26 gives "4.3", 4.02 gives "4".
 */
export const one = (value: number) => String(Math.round(value * 10) / 10)
const list = (lines: string[]) => lines.map(line => `- ${line}`).join('\n')
const MOST_LINES = 10

/** What came again in some days, brought together; nothing for kinds of which every record counts. */
function sumUp(kind: RecordKind, found: Findings, today: string) {
  // Food and water share one shape, so one branch words both. An amount of 100 over 3 times is
  // told as about 33 each, and without an amount that part is left out.
  const sum = kind === 'eat' ? found.food : kind === 'drink' ? found.water : undefined
  const unit = kind === 'eat' ? 'g' : 'ml'
  if (sum)
    return {
      much: sum.average ? `，平均每天${Math.round(sum.average)}${unit}` : '',
      lines: sum.names.map(
        ({ name, times, amount }) =>
          `${name}：${times}次${amount ? `，每次约${Math.round(amount / times)}${unit}` : ''}`,
      ),
    }
  // Medicines and supplements are told by their spans. For the remaining kinds told stays
  // undefined, and tellDays then lists the records one by one.
  const spans = kind === 'medication' ? found.medicines : kind === 'health' ? found.supplements : undefined
  const told = spans?.map(span => `${span.text}：${nameOfSpan(span, today)}，${span.times}次`)
  return told && { much: '', lines: told.toReversed() }
}

/** Everything of a kind in some days. */
export function tellDays(home: Home, pet: PetRow, { kind, name }: Thing, span: Span) {
  const today = home.time.day(home.now)
  const diary = readDiary(home, pet.petid, span.first, span.last, [kind])
  const records = (diary[kind] as Entry[]).filter(record => !name || record.name === name)
  // A given name serves as both forms, and a kind without a second form reuses its first, so did
  // is set either way.
  const [doing, did = doing] = name ? [name] : deeds[kind]
  const when = nameOfSpan(span, today)
  if (!records.length) {
    // tellLast begins with the pet's name once it has found something. Its other answer, that
    // nothing was written yet, would repeat this sentence and is dropped.
    const last = tellLast(home, pet, { kind, name })
    return `${pet.petname}${when}没有${doing}的记录。${last.startsWith(pet.petname) ? last : ''}`
  }
  const found = lookOver(diary)
  const single = span.first === span.last
  // A single day is listed record by record; longer spans are summed up where the kind allows it.
  const sums = single ? undefined : sumUp(kind, found, today)
  // On a single day the date is left out because the sentence already has it, and so is a text
  // that merely repeats the name asked for. What remains may be empty and is filtered out below.
  const texts = records.map(record =>
    [single ? '' : nameOf(record.day, today), clockOf(home.time, kind, record), textOf(kind, record)]
      .filter(part => part && part !== name)
      .join(' '),
  )
  const whole = kind === 'eat' ? found.food : kind === 'drink' ? found.water : undefined
  // Adds up the daily amounts for the total. It shows on a single day, where sums is undefined; an
  // empty much in sums still wins below, because ?? passes over only null and undefined.
  const measured = [...(whole?.byDay.values() ?? [])].reduce((all, each) => all + each, 0)
  const much = sums?.much ?? (measured ? `，一共${Math.round(measured)}${kind === 'eat' ? 'g' : 'ml'}` : '')
  const lines = (sums?.lines ?? (single ? texts : texts.toReversed())).filter(Boolean)
  const more = lines.length > MOST_LINES ? '\n\n其余的在日志里。' : ''
  // The number counts records, not lines: five meals of two foods say 5次 above two lines.
  const said = `${pet.petname}${when}${did}${records.length}次${much}`
  return lines.length ? `${said}：\n\n${list(lines.slice(0, MOST_LINES))}${more}` : `${said}。`
}

/** "年糕今天便便正常吗" */
export function judgeLitter(home: Home, pet: PetRow, span: Span) {
  const today = home.time.day(home.now)
  const diary = readDiary(home, pet.petid, span.first, span.last, ['pupuniao'])
  // Without records there would be no oddities either, and the answer would wrongly be "normal".
  if (!diary.pupuniao.length) return tellDays(home, pet, { kind: 'pupuniao' }, span)
  const odd = lookOver(diary).oddities.map(sign => `${nameOfSpan(sign, today)}${sign.text}`)
  const when = `${pet.petname}${nameOfSpan(span, today)}`
  return odd.length ? `${when}**不太正常**：${odd.join('，')}。` : `${when}记的大小便**都正常**。`
}

/** All that stands in the diary of one day. */
export function tellDay(home: Home, pet: PetRow, day: string) {
  const diary = readDiary(home, pet.petid, day, day)
  const records = RecordKind.options.flatMap(kind =>
    (diary[kind] as Entry[]).map(record => ({
      clock: clockOf(home.time, kind, record),
      text: `${deeds[kind][0]} ${textOf(kind, record)}`,
    })),
  )
  // As the day went, and at its end what has no hour.
  const lines = records
    .toSorted((a, b) => (a.clock || '~').localeCompare(b.clock || '~', 'en'))
    .map(({ clock, text }) => [clock, text].filter(Boolean).join(' ').trim())
  const when = `${pet.petname}${nameOf(day, home.time.day(home.now))}`
  return lines.length ? `${when}记了${lines.length}条：\n\n${list(lines)}` : `${when}没有记录。`
}

/** How much of everything stands in the diary of some days. */
export function tellKinds(home: Home, pet: PetRow, span: Span) {
  const diary = readDiary(home, pet.petid, span.first, span.last)
  // Kinds without a record get no line, and a count of zero leads to the plain "no records"
  // sentence.
  const kinds = RecordKind.options.filter(kind => diary[kind].length)
  const when = `${pet.petname}${nameOfSpan(span, home.time.day(home.now))}`
  const count = kinds.reduce((sum, kind) => sum + diary[kind].length, 0)
  return count
    ? `${when}记了${count}条：\n\n${list(kinds.map(kind => `${deeds[kind][0]}：${diary[kind].length}条`))}`
    : `${when}没有记录。`
}

/** Where a pet's owner wrote down a sign of illness, in words of their own. */
export const tellSign = (home: Home, pet: PetRow, sign: Sign, span?: Span) =>
  tellMentions(home, pet, { signs: [sign], words: [], name: sign }, span)

/** The last days on which a sign was written down, one after another. */
function lastDaysOf(home: Home, pet: PetRow, sign: Sign) {
  const today = home.time.day(home.now)
  // Several records may fall on one day. Their distance is then 0, so duplicates never start a new
  // bout below.
  const days = mentionsOf({ signs: [sign], words: [] }, home, pet, { first: dayAfter(today, -365), last: today })
    .map(({ record }) => record.day)
    .toSorted()
  const last = days.at(-1)
  // Finds where the latest bout began: the last day that is the very first, or lies more than
  // WELL_AGAIN days after the one before. With the 1st, 3rd, 10th and 12th, the gap of 7 makes it
  // the 10th, and the bout runs to the 12th.
  const first = days.findLast((day, index) => !index || daysFrom(days[index - 1]!, day) > WELL_AGAIN)
  return first && last ? { first, last } : undefined
}
/** After so many days without a sign it was over. */
const WELL_AGAIN = 3
const unheardOf = (pet: PetRow, sign: Sign) => `${pet.petname}最近一年的日记里没有记到${sign}。`

/** "年糕最近一次拉肚子是几号" */
export function tellLastSign(home: Home, pet: PetRow, sign: Sign) {
  const span = lastDaysOf(home, pet, sign)
  if (!span) return unheardOf(pet, sign)
  const today = home.time.day(home.now)
  // A bout of one day is told with how long ago it was, a longer one by its two ends.
  const when = span.first === span.last ? sinceOf(span.last, today) : nameOfSpan(span, today)
  // tellSign opens with the pet and the span, which this sentence has already said, so everything
  // before 记了 is cut. The span came from records of this sign, so that wording is there to be
  // found.
  return `${pet.petname}上次${sign}是${when}，${tellSign(home, pet, sign, span).replace(/^.*?(?=记了)/, '')}`
}

/** "上回拉肚子是怎么好的": what was written down from its first day until it was over. */
export function tellRecovery(home: Home, pet: PetRow, sign: Sign) {
  const span = lastDaysOf(home, pet, sign)
  if (!span) return unheardOf(pet, sign)
  const today = home.time.day(home.now)
  // The days after the last sign belong to the recovery, but the span must not run past today. A
  // sign last seen yesterday ends today, not in two days.
  const until = dayAfter(span.last, WELL_AGAIN)
  return tellCondition(home, pet, { first: span.first, last: until < today ? until : today })
}

/** "我从哪天开始记的" */
export function tellBeginning(home: Home, pets: PetRow[]) {
  const today = home.time.day(home.now)
  // Takes just the first record of each kind and then the earliest of those days, so it depends on
  // readDiary giving each kind oldest first. A kind without records adds nothing.
  const first = pets
    .flatMap(({ petid }) => Object.values(readDiary(home, petid, EVER, today)).flatMap(([record]) => record?.day ?? []))
    .toSorted()[0]
  return first ? `最早的一条日记是${sinceOf(first, today)}的。` : '日记里还没有记录。'
}

/** The same of anything else: "小黑上次打架是啥时候". */
export function tellMentions(home: Home, pet: PetRow, sought: Sought & { name: string }, span?: Span) {
  const today = home.time.day(home.now)
  // Without a span it looks at the last 30 days and today.
  const { first, last } = span ?? { first: dayAfter(today, -30), last: today }
  const found = mentionsOf(sought, home, pet, { first, last })
  // What a vet says of a day that tells of it by itself makes it no more.
  const isOnce = ({ kind, record: { day } }: (typeof found)[number]) =>
    kind !== 'treatment' || !found.some(other => other.kind !== kind && other.record.day === day)
  // A vet visit is dropped when another kind of record mentions the same thing on that day; a
  // visit that stands alone still counts.
  const lines = found.filter(isOnce).map(({ kind, record }) => {
    const when = [nameOf(record.day, today), clockOf(home.time, kind, record)].filter(Boolean).join(' ')
    return { day: record.day, line: `${when} ${textOf(kind, record)}` }
  })
  const when = nameOfSpan({ first, last }, today)
  if (!lines.length) return `${pet.petname}${when}的日记里没有记到${sought.name}。`
  // Newest day first. The sort is stable, so finds of the same day keep their order, and the cut
  // to MOST_LINES below drops the oldest while the count still covers them.
  const told = lines.toSorted((a, b) => b.day.localeCompare(a.day)).map(({ line }) => line)
  return `${pet.petname}${when}记了${lines.length}次${sought.name}：\n\n${list(told.slice(0, MOST_LINES))}`
}

/**
 * For dated kinds at is the day itself as a number, such as 20270102; for the others it is a time
 * in seconds. Use dayOf to read it when the kind may be either.
 */
interface Newest {
  name: string
  at: number
}
/** The newest of each name; of everything together where records have none. */
export const newest = ({ db }: Home, petid: number, kind: RecordKind) =>
  db.all<Newest>(
    `SELECT ifnull(name, '') AS name, max(at) AS at FROM record WHERE petid = ? AND kind = ? GROUP BY 1 ORDER BY 2 DESC`,
    petid,
    kind,
  )

const dayOf = (home: Home, kind: RecordKind, at: number) => (isDated(kind) ? String(at) : home.time.day(at * 1000))

/** When something was done last. */
export function tellLast(home: Home, pet: PetRow, { kind, name }: Thing) {
  const today = home.time.day(home.now)
  // The rows come newest first, so found[0] is the latest of what remains after the filter.
  const found = newest(home, pet.petid, kind).filter(each => !name || each.name === name)
  const doing = name ?? deeds[kind][0]
  if (!found.length) return `日记里还没有${pet.petname}${doing}的记录。`
  // Each vaccine has its own next time, and each way of deworming.
  if (found.length > 1 && !name && (kind === 'vaccinum' || kind === 'insectrepellent'))
    return `${pet.petname}上次${doing}：${found.map(each => `${each.name}是${sinceOf(String(each.at), today)}`).join('，')}。`
  // The row has just a name and a time, so the day is read again for the full record. The findLast
  // below must succeed, since found[0] came from a record of that day with the same name.
  const day = dayOf(home, kind, found[0]!.at)
  const records = readDiary(home, pet.petid, day, day, [kind])[kind] as Entry[]
  const last = records.findLast(record => !name || record.name === name)!
  const said = textOf(kind, last)
  // The text may open with the name, which the sentence already says: a bare name leaves no
  // detail, and "name，" in front of more is removed.
  const detail = said === name ? '' : `：${name ? said.replace(`${name}，`, '') : said}`
  // The hour is told only for today; for earlier days the date is enough.
  const clock = day === today ? clockOf(home.time, kind, last) : ''
  return `${pet.petname}上次${doing}是${sinceOf(day, today)}${clock}${detail}。`
}

/** How the weight went, from the first to the last in some days. */
export function tellWeight(home: Home, pet: PetRow, span?: Span) {
  const today = home.time.day(home.now)
  const weightsIn = ({ first, last }: Span) => lookOver(readDiary(home, pet.petid, first, last, ['weight'])).weights
  // Stays undefined without a span, which keeps "nothing was asked" apart from "nothing was found"
  // when few is worded.
  const asked = span && weightsIn(span)
  // A single weight tells no course.
  const weights = asked && asked.length > 1 ? asked : weightsIn({ first: dayAfter(today, -90), last: today })
  // With one weight both are the same object, which the test from === to below uses to leave out a
  // comparison.
  const [from, to] = [weights[0], weights.at(-1)]
  if (!from || !to)
    return pet.weight
      ? `${pet.petname}的档案里是${pet.weight}kg，最近三个月没有称过。`
      : `日记里还没有${pet.petname}的体重，抱着它上秤再减去你自己的就行。`
  // Says why the answer is about other days than those asked for: the span held one weight or
  // none, and the last 90 days stepped in.
  const few =
    asked && weights !== asked ? `${nameOfSpan(span, today)}${asked.length ? '只称过一次' : '没有称过'}。` : ''
  const now = `${few}${pet.petname}${nameOf(to.day, today)}称的是**${to.kilograms}kg**`
  if (from === to) return `${now}。`
  const change = to.kilograms - from.kilograms
  // The percentage is of the earlier weight: from 4kg to 4.3kg is 0.3kg and 7.5%.
  const much = `${one(Math.abs(change))}kg（${one((Math.abs(change) / from.kilograms) * 100)}%）`
  // A smaller change would be printed as 0kg, so it counts as the same.
  if (Math.abs(change) < 0.05) return `${now}，和${nameOf(from.day, today)}一样。`
  return `${now}，比${nameOf(from.day, today)}的${from.kilograms}kg${change > 0 ? '重' : '轻'}了${much}。`
}

/** "年糕第一次称多重", "布丁刚来的时候几斤" */
export function tellFirstWeight(home: Home, pet: PetRow) {
  const today = home.time.day(home.now)
  // Takes the first weight as the earliest, so it relies on lookOver keeping them in order of day.
  // The recent course follows, which sets the first weight beside the current one.
  const [first] = lookOver(readDiary(home, pet.petid, EVER, today, ['weight'])).weights
  return first
    ? `${pet.petname}最早一次称重是${nameOf(first.day, today)}的**${first.kilograms}kg**。${tellWeight(home, pet)}`
    : tellWeight(home, pet)
}

/** "布丁最重的时候多重": of a year. */
export function tellExtreme(home: Home, pet: PetRow, lightest: boolean) {
  const today = home.time.day(home.now)
  const { weights } = lookOver(readDiary(home, pet.petid, dayAfter(today, -365), today, ['weight']))
  // The factor turns the order round, so the weight wanted comes first either way. Among equal
  // weights the one earlier in the list wins.
  const [first] = weights.toSorted((a, b) => (a.kilograms - b.kilograms) * (lightest ? 1 : -1))
  if (!first) return tellWeight(home, pet)
  return `${pet.petname}最近一年最${lightest ? '轻' : '重'}是${nameOf(first.day, today)}的**${first.kilograms}kg**。`
}

/** What stands out in the last two weeks. */
export function tellCondition(home: Home, pet: PetRow, span?: Span) {
  const today = home.time.day(home.now)
  // Thirteen days back and today make fourteen.
  const { first, last } = span ?? { first: dayAfter(today, -13), last: today }
  const diary = readDiary(home, pet.petid, first, last)
  // An empty diary must not be told as one without anything unusual.
  if (!Object.values(diary).some(records => records.length))
    return `${pet.petname}${nameOfSpan({ first, last }, today)}没有记录，我还看不出来。记上吃喝拉睡，我就能帮你留意了。`
  const found = lookOver(diary)
  const odd = [...found.thinner, ...found.littleEaten, ...found.oddities]
  // A missing average leaves a value that is no string, and the filter below takes it out.
  const lines = [
    found.food.average && `吃：平均每天${Math.round(found.food.average)}g`,
    found.water.average && `喝：平均每天${Math.round(found.water.average)}ml`,
    ...odd.map(sign => `${nameOfSpan(sign, today)}${sign.text}`),
    ...diary.treatment.map(visit => `${nameOf(visit.day, today)}看过医生：${textOf('treatment', visit)}`),
    ...found.medicines.map(sign => `${nameOfSpan(sign, today)}用过${sign.text}`),
  ].filter(line => typeof line === 'string')
  // A visit to the vet counts as something to watch even without odd findings. Medicines are
  // listed but do not change the verdict.
  const well = odd.length + diary.treatment.length === 0
  return `${pet.petname}${nameOfSpan({ first, last }, today)}${well ? '的记录里没有异常' : '有这些要留意'}：\n\n${list(lines)}`
}
