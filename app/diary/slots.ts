import type { BasicKind, Slot } from '../../api/diary'
import { normalizePicDatas, type BasicContents, type DiaryRecord } from './record'
import { readTime } from './recordTime'

// What a pet eats, drinks and takes travels in lists, where the place of a value says what it is.

type Names<K extends BasicKind> = readonly (keyof DiaryRecord<K> | '')[]

/** `msg_json`, as the host keeps it. */
const slots: { [K in BasicKind]: readonly (keyof BasicContents[K])[] } = {
  eat: ['type', 'foodClass', 'flavours', 'amount', 'itemName', 'quantity', 'unit', 'notes'],
  drink: ['type', 'amount', 'itemName', 'quantity', 'unit', 'notes'],
  health: ['type', 'name', 'itemName', 'quantity', 'unit', 'notes'],
  medication: ['type', 'name', 'itemName', 'quantity', 'unit', 'notes'],
}

/** The rows in which the assistant hands what it read to a form. */
const rows: { [K in BasicKind]: Names<K> } = {
  eat: ['type', 'foodClass', 'flavours', 'amount', 'itemName', 'quantity', 'unit', 'time', 'notes'],
  drink: ['type', 'amount', 'itemName', 'quantity', 'unit', 'time', 'notes'],
  health: ['type', 'name', '', 'itemName', 'quantity', 'unit', '', 'time', '', 'photos'],
  medication: ['type', 'name', 'itemName', 'quantity', 'unit', 'notes', 'time', '', '', 'photos'],
}

const missing: BasicContents = {
  eat: {
    type: '主食',
    foodClass: '其他',
    flavours: [],
    amount: '适中',
    itemName: '',
    quantity: -1,
    unit: 'g',
    notes: '',
  },
  drink: { type: '饮水', amount: '适量', itemName: '', quantity: -1, unit: '', notes: '' },
  health: { type: '', name: '', itemName: '', quantity: -1, unit: '', notes: '' },
  medication: { type: '', name: '', itemName: '', quantity: -1, unit: '', notes: '' },
}

/** What stands in a place was typed somewhere, perhaps long ago: it becomes what its place is for. */
function readPlace(name: string, value: unknown) {
  if (name === 'quantity') return Number(value) || -1
  if (name === 'flavours') return [value].flat().filter(Boolean).map(String)
  if (name === 'photos') return normalizePicDatas(value)
  return String([value].flat()[0] ?? '')
}

function read(names: readonly PropertyKey[], list: readonly unknown[]) {
  const given = names.flatMap((name, place) =>
    name && list[place] ? [[name, readPlace(String(name), list[place])]] : [],
  )
  return Object.fromEntries(given) as object
}

const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** For `msg_json`. */
export const toSlots = <K extends BasicKind>(kind: K, content: BasicContents[K]) =>
  slots[kind].map(name => content[name] as Slot)

/** The same for a record that was changed: what nobody touched goes back as it came, whatever it was. */
export function changedSlots<K extends BasicKind>(kind: K, before: BasicContents[K], after: BasicContents[K]) {
  const old = toSlots(kind, before)
  const list = [...(before.slots ?? old)]
  for (const [place, value] of toSlots(kind, after).entries()) if (!same(value, old[place])) list[place] = value
  return list
}

/** Of a `msgtext`, which some answers wrap once more. Nothing where there is no such list. */
export function fromSlots<K extends BasicKind>(kind: K, msgtext: unknown): BasicContents[K] | undefined {
  const list: unknown = Array.isArray(msgtext) && Array.isArray(msgtext[0]) ? msgtext[0] : msgtext
  if (!Array.isArray(list) || !list.length) return
  const content = { ...missing[kind], ...read(slots[kind], list) }
  return same(toSlots(kind, content), list) ? content : { ...content, slots: list }
}

export interface EntryValues<K extends BasicKind> {
  /** "HH:mm", empty when nobody could tell. */
  time: string
  content: BasicContents[K]
  /** Addresses, three at most. */
  photos: readonly string[]
}

/** For the assistant's rows. */
export const toRow = <K extends BasicKind>(kind: K, content: BasicContents[K], time: string) =>
  rows[kind].map(name => ({ ...content, time, photos: [], '': '' })[name as 'time'])

/** Of the assistant's rows, which may be wrapped once more too. */
export const fromRows = <K extends BasicKind>(kind: K, given: readonly unknown[][]): EntryValues<K>[] =>
  (Array.isArray(given[0]?.[0]) ? (given[0] as unknown[][]) : given).map(row => {
    const { time = '', photos = [], ...content } = read(rows[kind], row) as Partial<DiaryRecord<K>>
    return { time: readTime(time)?.clock ?? '', photos, content: { ...missing[kind], ...content } }
  })
