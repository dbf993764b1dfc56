/*
 * Turns records into plain lists, with a fixed order of places for each kind. `toTuple` walks the
 * list in `places` for the record's kind: a string copies that field, a function computes the
 * value. `RECORD_PIC_SLOT_INDEX` is derived from the same table, so the position of the photos
 * follows when places are added or moved.
 */
import type { RecordKind } from '../../api/diary'
import type { DiaryRecord } from './record'

/**
 * A record as a list, for those who hand records on in that form. Each place holds a field of the record, or what a
 * function makes of it.
 */
type Places = { [K in RecordKind]: readonly (keyof DiaryRecord<K> | ((record: DiaryRecord<K>) => unknown))[] }

const says = (text: string) => () => text
const blank = says('')
const done = says('已完成')
const none = () => []
const written = ['time', 'tsId', 'updated', 'photos'] as const
const medicine = ['type', 'name', 'notes', 'itemName', 'quantity', 'unit', ...written] as const
/**
 * Eight places, to which both care kinds add their photos, at index 8. The remark is wrapped in a
 * list of one.
 */
const care = ['name', blank, ({ remark }: { remark: string }) => [remark], done, 'time', blank, blank, blank] as const

/**
 * Readers go by position, so inserting a place shifts all that follow it.
 */
const places: Places = {
  eat: ['type', 'foodClass', 'flavours', 'amount', 'itemName', 'quantity', 'unit', 'notes', ...written],
  drink: ['type', 'amount', 'itemName', 'quantity', 'unit', 'notes', measured, ...written],
  health: medicine,
  medication: medicine,
  treatment: [
    says('就医'),
    ({ hospitalname }) => hospitalname || '未知医院',
    indicators,
    ({ doctorconclusion }) => doctorconclusion || '无结论',
    'time',
    'doctortreatment',
    blank,
    blank,
    'cat_health_indicators',
    'tsId',
    'photos',
  ],
  playplay: [says('玩乐'), 'playtype', none, done, 'time', 'playname', blank, blank, 'tsId', 'photos'],
  pupuniao: [
    says('尿便记录'),
    blank,
    none,
    blank,
    'time',
    'notes',
    ({ pupu }) => pupu || '无',
    ({ urinevolume }) => urinevolume || '无',
    'tsId',
    'photos',
  ],
  cleaningcare: [...care, 'photos'],
  cleaningdisinf: [...care, 'photos'],
  insectrepellent: [says('驱虫'), 'name', none, done, 'time', blank, blank, blank, 'photos'],
  vaccinum: [says('疫苗'), ({ name }) => name || '疫苗', none, done, 'time', blank, blank, blank, 'photos'],
  weight: [says('体重'), 'weight', ({ weight }) => (weight ? `${weight.toFixed(1)} kg` : ''), blank, 'time'],
}

/**
 * A quantity of -1 means none was given. 50 with "ml" gives "50ml"; -1, or an empty unit, gives
 * "".
 */
function measured({ quantity, unit }: DiaryRecord<'drink'>) {
  return quantity !== -1 && unit ? `${quantity}${unit}` : ''
}
/**
 * Flattens the groups and drops their names: { a: { x: 1 }, b: { y: 2 } } becomes ["x: 1", "y:
 * 2"].
 */
function indicators({ cat_health_indicators }: DiaryRecord<'treatment'>) {
  const results = Object.values(cat_health_indicators).flatMap(group => Object.entries(group))
  return results.map(([name, result]) => `${name}: ${result}`)
}

export type RecordTuple = readonly unknown[]

export const toTuple = <K extends RecordKind>(record: DiaryRecord<K>): RecordTuple =>
  places[record.kind as K].map(place => (typeof place === 'function' ? place(record) : record[place]))

/** Where the photos stand. A weight has none. */
export const RECORD_PIC_SLOT_INDEX = Object.freeze(
  Object.fromEntries(
    Object.entries(places).flatMap(([kind, list]) => {
      // For `eat` this is 11: eight fields, then time, tsId and updated. Kinds without the entry
      // get -1 and are left out.
      const index = (list as readonly unknown[]).indexOf('photos')
      return index < 0 ? [] : [[kind, index]]
    }),
  ),
) as Readonly<Partial<Record<RecordKind, number>>>
