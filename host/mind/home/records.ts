/*
 * Puts a diary record into one line of text: the record's kind picks a function that knows where
 * in `content` the names, amounts and notes sit. Small helpers tidy the values first, so that what
 * wasn't filled in leaves no stray commas. A record's time of day is worked out here too.
 */
import type { RecordKind, Slot } from '../../../api/diary'
import type { HostTime } from '../../core/context'
import { isDated } from '../../diary/records'
import type { Entry } from '../../health/diary'
import { abnormalResults } from '../../health/findings'
import { excreted } from '../../health/litterBox'

/**
 * Of a slot with several values only the first is told; a missing one gives an empty string.
 */
const word = (slot: Slot | undefined) => String([slot].flat()[0] ?? '').trim()
/**
 * Empty, zero, negative or non-numeric quantities give an empty string, so that `||` in the food
 * and drink lines can fall back on the choice.
 */
const much = (quantity: Slot | undefined, unit: Slot | undefined) =>
  Number(quantity) > 0 ? `${Number(quantity)}${word(unit)}` : ''
const joined = (...texts: string[]) => texts.filter(text => text && text !== '无').join('，')
/** The thing itself with how much of it, and what its owner wrote beside it. */
const portion = (names: (Slot | undefined)[], amount: string, notes: Slot | undefined) =>
  joined([names.map(word).find(Boolean), amount].filter(Boolean).join(' '), word(notes))

/** What a record says, in a line. */
const texts: { [K in RecordKind]: (record: Entry<K>) => string } = {
  // Names run from the most exact to the broadest, and the first one filled in wins: name "鸡肉罐头",
  // quantity "50", unit "g" and notes "吃光了" make "鸡肉罐头 50g，吃光了".
  eat: ({ content: [sort, type, , choice, name, quantity, unit, notes] }) =>
    portion([name, type, sort], much(quantity, unit) || word(choice), notes),
  drink: ({ content: [sort, choice, name, quantity, unit, notes] }) =>
    portion([name, sort], much(quantity, unit) || word(choice), notes),
  health: ({ content: [sort, name, item, quantity, unit, notes] }) =>
    portion([item, name, sort], much(quantity, unit), notes),
  medication: ({ content: [sort, name, item, quantity, unit, notes] }) =>
    portion([item, name, sort], much(quantity, unit), notes),
  treatment(visit) {
    const { hospitalname, doctorconclusion, doctortreatment } = visit.content
    const odd = abnormalResults(visit).join('、')
    return joined(hospitalname, doctorconclusion, odd, doctortreatment)
  },
  playplay: ({ content }) => content.playname || content.playtype,
  pupuniao: ({ content: { urinevolume, pupu, notes } }) =>
    joined(excreted('小便', urinevolume), excreted('大便', pupu), notes),
  cleaningcare: ({ name, content }) => joined(name, content),
  cleaningdisinf: ({ name, content }) => joined(name, content),
  insectrepellent: ({ name }) => name,
  vaccinum: ({ name }) => name,
  weight: ({ content }) => `${content}kg`,
}

export const textOf = <K extends RecordKind>(kind: K, record: Entry<K>) => texts[kind](record)

/** "07:50"; nothing for what is written by the day alone. */
export function clockOf(time: HostTime, kind: RecordKind, { at, day }: Pick<Entry, 'at' | 'day'>) {
  if (isDated(kind)) return ''
  // `at` counts seconds, `time.start` milliseconds. A record 28,200 seconds into its day gives 470
  // minutes, so 7 and 50, padded to "07:50".
  const minutes = Math.floor((at * 1000 - time.start(day)) / 60_000)
  return [Math.floor(minutes / 60), minutes % 60].map(part => String(part).padStart(2, '0')).join(':')
}
