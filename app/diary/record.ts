import type { BasicKind, Excretion, Play, RecordKind, Slot, Visit } from '../../api/diary'

/** What a pet took, as the stock or its owner names it. */
interface Taken {
  type: string
  itemName: string
  /** -1 when nobody measured it. */
  quantity: number
  unit: string
  notes: string
}

export interface BasicContents {
  eat: Taken & { foodClass: string; flavours: readonly string[]; amount: string }
  drink: Taken & { amount: string }
  health: Taken & { name: string }
  medication: Taken & { name: string }
}

interface Contents extends BasicContents {
  treatment: Visit
  playplay: Play
  pupuniao: Excretion
  /** What was done, and a remark. */
  cleaningcare: { name: string; remark: string }
  cleaningdisinf: { name: string; remark: string }
  /** What was given. */
  insectrepellent: { name: string }
  vaccinum: { name: string }
  /** Kilograms. */
  weight: { weight: number | undefined }
}

/** One record of a pet's diary, whatever form the host sends it in. */
export type DiaryRecord<K extends RecordKind = RecordKind> = {
  [Each in K]: Contents[Each] & {
    kind: Each
    /** Unix seconds as text, or the day "YYYYMMDD" where the kind has no time of day. `readTime` reads both. */
    time: string
    /** Tells records of one second apart. Empty where the time and the name are enough. */
    tsId: string
    /** Addresses, three at most. */
    photos: readonly string[]
  }
}[K]

/** The same for the same record, however often it is read. */
export const keyOf = (record: DiaryRecord) =>
  [record.kind, record.time, record.tsId, 'name' in record ? record.name : ''].join(' ')

/** The lists in which four kinds travel, by the place of each value. */
const slots: { [K in BasicKind]: (keyof BasicContents[K])[] } = {
  eat: ['type', 'foodClass', 'flavours', 'amount', 'itemName', 'quantity', 'unit', 'notes'],
  drink: ['type', 'amount', 'itemName', 'quantity', 'unit', 'notes'],
  health: ['type', 'name', 'itemName', 'quantity', 'unit', 'notes'],
  medication: ['type', 'name', 'itemName', 'quantity', 'unit', 'notes'],
}

/** For `msg_json`. */
export const toSlots = <K extends BasicKind>(kind: K, content: BasicContents[K]) =>
  slots[kind].map(name => content[name] as Slot)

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

/** What stands in a slot was typed somewhere, perhaps long ago: it becomes what its place is for. */
function readSlot(name: string, value: unknown) {
  if (name === 'quantity') return Number(value) || -1
  if (name === 'flavours') return [value].flat().filter(Boolean).map(String)
  return String(value)
}

/** Of a `msgtext`, which some answers wrap once more. Nothing where there is no such list. */
export function fromSlots<K extends BasicKind>(kind: K, msgtext: unknown): BasicContents[K] | undefined {
  const list: unknown = Array.isArray(msgtext) && Array.isArray(msgtext[0]) ? msgtext[0] : msgtext
  if (!Array.isArray(list) || !list.length) return
  const given = slots[kind].flatMap((name, place) =>
    list[place] ? [[name, readSlot(name as string, list[place])] as const] : [],
  )
  return { ...missing[kind], ...Object.fromEntries(given) } as BasicContents[K]
}
