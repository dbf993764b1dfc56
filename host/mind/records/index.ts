import { BasicKind, type RecordKind } from '../../../api/diary'
import type { ParsedRecord } from './parsed'
import type { PetRow } from '../../pets'
import type { StockItem } from '../../../api/stock'
import { dayAfter } from '../../core/time'
import { readItems } from '../../stock/items'
import type { Home } from '../home/diary'
import { dangerIn, type Danger } from '../sentence/danger'
import type { Moment } from '../sentence/clock'
import { daysNamed, type DaysNamed } from '../sentence/days'
import type { MarkOf } from '../sentence/marks'
import { AMOUNT } from '../sentence/numbers'
import { bare, plainOf, readSentence, type Clause } from '../sentence/read'
import { thingsIn, type Thing } from '../sentence/things'
import {
  addToVisit,
  UNKNOWN,
  dewormingIn,
  excretionIn,
  isAboutVisit,
  newVisit,
  playsIn,
  vaccinesIn,
  weightIn,
} from './events'
import { portionsIn } from './portions'

type NoPet<R> = R extends ParsedRecord ? Omit<R, 'petid'> : never
type Told = NoPet<ParsedRecord>

export interface Understood {
  records: ParsedRecord[]
  /** What made no sense, in the words of who said it. */
  missed: string[]
  /** What was some time or other. */
  undated: string[]
  /** For whom it is taken to be, where nobody was named. */
  guessed?: PetRow
  /** So many are meant, but nobody said which: their records have no pet yet. */
  open?: number
  /** What shouldn't wait for the diary. */
  danger: Danger
}

/** What isn't told but asked. */
const asked = /[?？]|吗$|什么|多少|怎么/
/** Nobody ate: the food ran out, or wasn't touched. */
const noMeal =
  /没(?:有)?(?:给|帮|让)?它*[吃喝喂洗剪打驱滴换刷梳玩](?!完|多少|几)|不(?:肯|爱|想|怎么)?[吃喝]|(?:^|的)(?:猫?粮|罐头|冻干|零食|猫砂|猫条|药)(?:都|也|又|快|已经)*(?:吃|用|喝)?(?:完|没|光)了?$|见底|该买/

const hasTurn = ({ marks }: Clause, ...some: MarkOf<'turn'>['turn'][]) =>
  marks.some(mark => mark.is === 'turn' && some.includes(mark.turn))
const isPoison = ({ marks }: Clause) => marks.some(mark => mark.is === 'edible' && mark.verdict === 'poison')
/** Nothing of it has happened by now, or not on a day that could be written down. */
const notTold = (clause: Clause, pets: PetRow[]) =>
  hasTurn(clause, 'later') || asked.test(clause.text) || noMeal.test(plainOf(clause.text, pets)) || isPoison(clause)

const isBasic = (kind: RecordKind) => BasicKind.options.includes(kind as BasicKind)

/** Adds what is said beside a record, where it has room for that. */
function remark(record: ParsedRecord, text: string) {
  const join = (before: unknown) => (before ? `${String(before)}，${text}` : text)
  if ('msg_json' in record) record.msg_json = [...record.msg_json.slice(0, -1), join(record.msg_json.at(-1))]
  else if (record.input_type === 'pupuniao') record.notes = join(record.notes)
  else if (record.input_type === 'treatment') Object.assign(record, addToVisit(record, text))
  else if (record.input_type === 'cleaningcare' || record.input_type === 'cleaningdisinf') {
    const list = record.input_type === 'cleaningcare' ? 'cleaning_care_type_list' : 'cleaning_disinf_type_list'
    const remarks = (record as unknown as Record<string, Record<string, string>>)[list]!
    const last = Object.keys(remarks).at(-1)!
    remarks[last] = join(remarks[last])
  } else return false
  return true
}

/** Answers whether any of them had room for it. */
const addRemark = (records: ParsedRecord[], text: string) => records.map(record => remark(record, text)).some(Boolean)

/** The days of a week or less, one by one. */
function eachOf(named: DaysNamed): DaysNamed[] {
  const { first, last } = named.span
  const days = Array.from({ length: 7 }, (_, index) => dayAfter(first, index)).filter(day => day <= last)
  return days.at(-1) === last ? days.map(day => ({ ...named, span: { first: day, last: day } })) : [named]
}

/** "周一和周三刷了牙" tells of two days. */
function daysOf({ text, when }: Clause, { time, now }: Home): Moment[] {
  const days = daysNamed(text, time.day(now)).toSorted((a, b) => a.at - b.at)
  const joined = days.every(({ at }, index) => !index || /^[和跟、及\s]+$/.test(text.slice(days[index - 1]!.end, at)))
  const [only] = days
  if (days.length === 1 && /每天|天天/.test(text)) days.splice(0, 1, ...eachOf(only!))
  if (days.length < 2 || !joined) return [when]
  return days.map(({ span: { last: day } }) => {
    const hours = when.hour ?? 12
    return { ...when, day, at: Math.min(now, time.start(day) + hours * 3_600_000) }
  })
}

/** What one piece of a sentence tells. */
function tell(
  { when, text: said }: Clause,
  text: string,
  things: Thing[],
  items: StockItem[],
  missed: string[],
): Told[] {
  const timed = { record_ts: String(Math.floor(when.at / 1000)) }
  const dated = { dateymd: when.day }
  // What a vet prescribed isn't given yet.
  const prescribed = things.some(({ kind }) => kind === 'treatment') && /开[了的]/.test(text)
  const [basic] = things.filter(({ kind }) => isBasic(kind) && !prescribed)
  const { portions = [], unknown = [] } = basic ? portionsIn(text, basic.kind as BasicKind, items) : {}
  missed.push(...unknown)
  const vaccinated = things.some(({ kind }) => kind === 'vaccinum')
  const others = things.flatMap(({ kind, name }): Told[] => {
    switch (kind) {
      case 'pupuniao':
        return [{ input_type: kind, ...excretionIn(text), ...timed }]
      case 'playplay':
        return playsIn(text).map(play => ({ input_type: kind, ...play, ...timed }))
      case 'insectrepellent':
        return [{ input_type: kind, irtype_list: dewormingIn(said), ...dated }]
      case 'vaccinum':
        return [{ input_type: kind, irtype_list: vaccinesIn(text), ...dated }]
      case 'cleaningcare':
        return [{ input_type: kind, cleaning_care_type_list: { [name!]: '' }, ...dated }]
      case 'cleaningdisinf':
        return [{ input_type: kind, cleaning_disinf_type_list: { [name!]: '' }, ...dated }]
      case 'treatment':
        // Whoever goes there for a vaccine isn't ill.
        return vaccinated ? [] : [{ input_type: kind, ...addToVisit(newVisit, text), ...timed }]
      case 'weight': {
        const weight = weightIn(text)
        return weight ? [{ input_type: kind, weight, ...timed }] : []
      }
      default:
        return []
    }
  })
  return [...portions.map(({ kind, msg_json }) => ({ input_type: kind, msg_json, ...timed }) as Told), ...others]
}

/** What is done on one day stands in one record: brushed and combed, or two vaccines. So does one look at the litter. */
function merge(records: ParsedRecord[]) {
  const merged: ParsedRecord[] = []
  for (const record of records) {
    // Two of which nobody said who are still two.
    if (!record.petid) {
      merged.push(record)
      continue
    }
    const litter = merged.find(
      each =>
        each.input_type === 'pupuniao' &&
        record.input_type === 'pupuniao' &&
        each.petid === record.petid &&
        each.record_ts === record.record_ts,
    )
    if (litter?.input_type === 'pupuniao' && record.input_type === 'pupuniao') {
      const odd = (one: string, other: string) => (!one || (one === '正常' && other) ? other : one)
      litter.urinevolume = odd(litter.urinevolume, record.urinevolume)
      litter.pupu = odd(litter.pupu, record.pupu)
      litter.notes = [litter.notes, record.notes].filter(Boolean).join('，')
      continue
    }
    const same = merged.find(
      each =>
        'dateymd' in each &&
        'dateymd' in record &&
        each.input_type === record.input_type &&
        each.petid === record.petid &&
        each.dateymd === record.dateymd,
    )
    if (!same) merged.push(record)
    else if (same.input_type === 'cleaningcare' && record.input_type === 'cleaningcare')
      Object.assign(same.cleaning_care_type_list, record.cleaning_care_type_list)
    else if (same.input_type === 'cleaningdisinf' && record.input_type === 'cleaningdisinf')
      Object.assign(same.cleaning_disinf_type_list, record.cleaning_disinf_type_list)
    else if ('irtype_list' in same && 'irtype_list' in record) {
      // "驱虫了，用的外驱滴剂": what is told more exactly holds.
      const [before, after] = [same.irtype_list, record.irtype_list].map(list => list.filter(name => name !== UNKNOWN))
      const both = before!.filter(name => after!.includes(name))
      const known = both.length ? both : [...new Set([...before!, ...after!])]
      if (known.length) same.irtype_list = known
    }
  }
  return merged
}

/** Whose diary was written in last: without a name, it's most likely meant again. */
const usualPet = ({ db, user }: Home, pets: PetRow[]) => {
  const last = db.get<{ petid: number }>(
    `SELECT petid FROM record WHERE petid IN (SELECT petid FROM pet WHERE owner_id = ?) ORDER BY updated_at DESC, id DESC LIMIT 1`,
    user.userId,
  )
  return pets.find(({ petid }) => petid === last?.petid) ?? pets[0]!
}

/** Nobody in particular. */
const OPEN = { petid: 0 }

/** Reads the records of a diary from a sentence, by rules. */
export function readRecords(said: string, pets: PetRow[], home: Home): Understood {
  const usual = usualPet(home, pets)
  const today = home.time.day(home.now)
  const sentence = readSentence(said, { pets, usual: [usual], now: home.now, time: home.time })
  const items = readItems(home.db, home.user.userId)
  const records: ParsedRecord[] = []
  const missed: string[] = []
  const undated: string[] = []
  let last: ParsedRecord[] = []
  let guessed = false
  let open: number | undefined
  let same: { text: string; things: Thing[] } | undefined
  /** What was said of somebody before anything that can be written down. */
  let ahead: Clause | undefined
  for (const clause of sentence.clauses) {
    const text = bare(clause, pets, today)
    if (!text) continue
    const whom = clause.open ? Array.from({ length: clause.open }, () => OPEN) : clause.pets
    const goesOn = last.length > 0 && last.every(({ petid }) => whom.some(pet => pet.petid === petid))
    if (notTold(clause, pets)) missed.push(clause.text)
    else if (clause.when.vague && thingsIn(clause.marks).length) undated.push(clause.text)
    else if (
      goesOn &&
      (/^[吃喝玩]得/.test(text) ||
        /^[^吃喝]{0,6}[吃喝喂]的$/.test(clause.text) ||
        (last[0]!.input_type === 'treatment' && isAboutVisit(text)))
    ) {
      // "吃了30g，12:30吃的"
      const given = /[吃喝喂]的$/.test(clause.text)
      for (const record of last)
        if (given && 'record_ts' in record) record.record_ts = String(Math.floor(clause.when.at / 1000))
      if (!/^[吃喝喂]的?$/.test(text)) addRemark(last, text)
    } else {
      // An appetite is no meal.
      const things = thingsIn(clause.marks.filter(({ said }) => said !== '胃口'))
      const before = missed.length
      const days = daysOf(clause, home)
      let told = days.flatMap((when, index) => tell({ ...clause, when }, text, things, items, index ? [] : missed))
      // "喂了布丁20克猫粮年糕30克": the same thing, as much of it.
      const alike = same && [AMOUNT, /\d+(?:\.\d+)?/].find(much => much.exec(text)?.[0] === text)
      if (!told.length && same && alike) told = tell(clause, same.text.replace(alike, text), same.things, items, missed)
      else if (told.length) same = { text, things }
      if (told.length) {
        last = whom.flatMap(({ petid }) => told.map(each => ({ ...structuredClone(each), petid }) as ParsedRecord))
        records.push(...last)
        if (ahead && !(ahead.pets[0] === clause.pets[0] && addRemark(last, bare(ahead, pets, today))))
          missed.push(ahead.text)
        ahead = undefined
        guessed ||= clause.guessed
        open = clause.open ?? open
      } else if (missed.length > before) continue
      else if (goesOn && addRemark(last, text)) continue
      else if (clause.guessed || ahead) missed.push(clause.text)
      else ahead = clause
    }
  }
  if (ahead) missed.push(ahead.text)
  // "吃了药，阿莫西林半片" tells of one.
  const unnamed = (record: ParsedRecord) => record.input_type === 'medication' && record.msg_json[1] === '药'
  const told = records.filter(
    record =>
      !unnamed(record) ||
      !records.some(each => each.petid === record.petid && each.input_type === 'medication' && !unnamed(each)),
  )
  const danger = dangerIn(sentence, sentence.clauses[0]?.pets ?? pets, today)
  return {
    records: merge(told),
    missed,
    undated,
    guessed: guessed && pets.length > 1 ? usual : undefined,
    open,
    danger,
  }
}
