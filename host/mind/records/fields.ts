/*
 * Turns one entry of a sentence into diary records that don't yet know their pet or time. An entry
 * whose `is` has no key in `kinds` becomes a cleaning or care record straight away; the others get
 * a kind from `kindOf`, and the switch passes their words to the reader for that kind. What a
 * record can't hold goes into `rest`, which `readRecords` reports as missed.
 */
import { BasicKind, type RecordKind } from '../../../api/diary'
import type { StockItem } from '../../../api/stock'
import { marksIn } from '../sentence/marks'
import { addToVisit, dewormingIn, excretionIn, playIn, vaccinesIn, visitIn, weightIn } from './events'
import type { Entry } from './entries'
import type { ParsedRecord } from './parsed'
import { portionsOf } from './portions'
import { cleaning } from './tidy'

/**
 * Being conditional, this spreads over the union, so each kind of record keeps its own fields; a
 * plain `Omit` would leave only those they share.
 */
type Fields<R> = R extends ParsedRecord ? Omit<R, 'petid' | 'record_ts' | 'dateymd'> : never
/** A record without whose it is and when it was; `dated` where a day holds it once. */
type Told = Fields<ParsedRecord> & { dated?: boolean }

const kinds: Record<string, RecordKind> = {
  吃: 'eat',
  喝: 'drink',
  保: 'health',
  药: 'medication',
  病: 'treatment',
  虫: 'insectrepellent',
  苗: 'vaccinum',
  重: 'weight',
  玩: 'playplay',
  便: 'pupuniao',
  尿: 'pupuniao',
}
const isBasic = (kind: RecordKind): kind is BasicKind => BasicKind.options.includes(kind as BasicKind)

/** What lists know better than the way it's said: "吃了阿莫西林" is no meal. */
function kindOf({ is, name }: Entry): RecordKind {
  const kind = kinds[is]!
  if (!isBasic(kind)) return kind
  const marks = marksIn(name)
  // Asked before medicine, so a name bearing both marks counts as deworming.
  if (marks.some(mark => mark.is === 'deed' && mark.kind === 'insectrepellent')) return 'insectrepellent'
  if (marks.some(mark => mark.is === 'medicine' && mark.name)) return 'medication'
  return marks.some(mark => mark.is === 'deed' && mark.kind === 'health') ? 'health' : kind
}

/** What an entry says, as its kind of record keeps it; and what such a record has no room for. */
export function fieldsOf(entry: Entry, text: string, items: StockItem[]): { records: Told[]; rest: string[] } {
  const { is, name, amounts } = entry
  const remarks = entry.remarks.map(({ text }) => text.trim())
  const remark = remarks.join('，')
  const all = (...records: Told[]) => ({ records, rest: [] })
  if (!(is in kinds))
    return all(
      cleaning.has(is)
        ? { dated: true, input_type: 'cleaningdisinf', cleaning_disinf_type_list: { [is]: remark } }
        : { dated: true, input_type: 'cleaningcare', cleaning_care_type_list: { [is]: remark } },
    )
  const kind = kindOf(entry)
  const whole = text.slice(entry.at, entry.end)
  switch (kind) {
    case 'treatment': {
      // The place may be named ahead of the entry, so the text is read from its start. It is then
      // cut from the name, lest it be read as part of what the vet said.
      const visit = visitIn(text.slice(0, entry.end))
      return all({ input_type: kind, ...[name.replace(visit.hospitalname, ''), ...remarks].reduce(addToVisit, visit) })
    }
    case 'playplay':
      return all({ input_type: kind, ...playIn(name) })
    case 'pupuniao':
      return all({ input_type: kind, ...excretionIn(is === '尿' ? '尿' : '便', name, amounts, remarks) })
    case 'insectrepellent':
      // A few characters on either side are read too, and `Math.max` stops a negative start from
      // counting from the end of the text.
      return {
        records: [
          {
            dated: true,
            input_type: kind,
            irtype_list: dewormingIn(name + text.slice(Math.max(0, entry.at - 6), entry.end + 2)),
          },
        ],
        rest: remarks,
      }
    case 'vaccinum':
      return { records: [{ dated: true, input_type: kind, irtype_list: vaccinesIn(whole) }], rest: remarks }
    case 'weight': {
      // Without a unit `weightIn` assumes kilograms, so "11.6" borrows the 斤 said elsewhere and
      // becomes 5.8.
      const bare = !/[a-z斤克两]/i.test(name) && /(?<!公)斤/.test(text)
      // "抱着它上秤59.2，我自己53.6" and "布丁8.3年糕11.6，都是斤"
      const weight = weightIn(/抱.*我/.test(text) ? text : bare ? `${name}斤` : name)
      return { records: weight ? [{ input_type: kind, weight }] : [], rest: weight ? remarks : [whole] }
    }
    case 'cleaningcare':
    case 'cleaningdisinf':
      return all()
    default:
      return all(...portionsOf(kind, name, amounts, remark, items).map(msg_json => ({ input_type: kind, msg_json })))
  }
}
