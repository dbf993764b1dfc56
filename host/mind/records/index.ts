import { BasicKind, type RecordKind } from '../../../api/diary'
import type { ParsedRecord } from './parsed'
import type { PetRow } from '../../pets'
import { readItems } from '../../stock/items'
import type { Home } from '../home/diary'
import { bare, clausesOf, type Clause } from '../sentence/clauses'
import { thingsIn, type Thing } from '../sentence/kinds'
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
  /** For whom it is taken to be, where nobody was named. */
  guessed?: PetRow
}

/** What didn't happen, isn't over, or isn't told but asked. */
const notYet =
  /没(?:有)?[吃喝](?!完|多少)|不(?:肯|爱|想)?[吃喝]|明天|后天|下周|下个?月|打算|准备|要去|该.{0,4}了|[?？]|吗$|什么|多少|怎么/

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

/** What one piece of a sentence tells. */
function tell({ when }: Clause, text: string, things: Thing[], home: Home): Told[] {
  const timed = { record_ts: String(Math.floor(when.at / 1000)) }
  const dated = { dateymd: when.day }
  const [basic] = things.filter(({ kind }) => isBasic(kind))
  const portions = basic
    ? portionsIn(text, basic.kind as BasicKind, readItems(home.db, home.user.userId)).map(
        ({ kind, msg_json }) => ({ input_type: kind, msg_json, ...timed }) as Told,
      )
    : []
  const vaccinated = things.some(({ kind }) => kind === 'vaccinum')
  const others = things.flatMap(({ kind, name }): Told[] => {
    switch (kind) {
      case 'pupuniao':
        return [{ input_type: kind, ...excretionIn(text), ...timed }]
      case 'playplay':
        return playsIn(text).map(play => ({ input_type: kind, ...play, ...timed }))
      case 'insectrepellent':
        return [{ input_type: kind, irtype_list: dewormingIn(text), ...dated }]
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
  return [...portions, ...others]
}

/** What is done on one day stands in one record: brushed and combed, or two vaccines. So does one look at the litter. */
function merge(records: ParsedRecord[]) {
  const merged: ParsedRecord[] = []
  for (const record of records) {
    const litter = merged.find(
      each =>
        each.input_type === 'pupuniao' &&
        record.input_type === 'pupuniao' &&
        each.petid === record.petid &&
        each.record_ts === record.record_ts,
    )
    if (litter?.input_type === 'pupuniao' && record.input_type === 'pupuniao') {
      const odd = (one: string, other: string) => (one === '正常' ? other : one)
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

/** Reads the records of a diary from a sentence, by rules. */
export function readRecords(sentence: string, pets: PetRow[], home: Home): Understood {
  const usual = usualPet(home, pets)
  const records: ParsedRecord[] = []
  const missed: string[] = []
  let last: ParsedRecord[] = []
  let guessed = false
  /** What was said of somebody before anything that can be written down. */
  let ahead: Clause | undefined
  for (const clause of clausesOf(sentence, { pets, usual: [usual], now: home.now, time: home.time })) {
    const text = bare(clause, pets)
    if (!text) continue
    const goesOn = last.length > 0 && last.every(({ petid }) => clause.pets.some(pet => pet.petid === petid))
    if (notYet.test(clause.text)) missed.push(clause.text)
    else if (goesOn && (/^[吃喝玩]得/.test(text) || (last[0]!.input_type === 'treatment' && isAboutVisit(text))))
      addRemark(last, text)
    else {
      // An appetite is no meal.
      const told = tell(clause, text, thingsIn(text.replaceAll(/胃口|食欲/g, '')), home)
      if (told.length) {
        last = clause.pets.flatMap(({ petid }) =>
          told.map(each => ({ ...structuredClone(each), petid }) as ParsedRecord),
        )
        records.push(...last)
        if (ahead && !(ahead.pets[0] === clause.pets[0] && addRemark(last, bare(ahead, pets)))) missed.push(ahead.text)
        ahead = undefined
        guessed ||= clause.guessed
      } else if (goesOn && addRemark(last, text)) continue
      else if (clause.guessed || ahead) missed.push(clause.text)
      else ahead = clause
    }
  }
  if (ahead) missed.push(ahead.text)
  return { records: merge(records), missed, guessed: guessed && pets.length > 1 ? usual : undefined }
}
