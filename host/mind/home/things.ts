import type { RecordKind } from '../../../api/diary'
import { isDated } from '../../diary/records'
import { wordsOf } from '../../diary/slots'
import type { Entry } from '../../health/diary'
import { marksIn } from '../sentence/marks'
import { textOf } from './records'

/** Something that diaries hold: a kind of record, and of that only what is called so. Names may have several words. */
export interface Thing {
  kind: RecordKind
  name?: string
}

/** Of what a pet got or had done: the words by which its record can be found. */
function wordsIn(kind: RecordKind, record: Entry) {
  const { name, content } = record as Entry<'eat'>
  if (isDated(kind)) return name
  // Who passed nothing is no answer to "拉了几次".
  return Array.isArray(content)
    ? content.slice(0, 5).flatMap(wordsOf).join(' ')
    : textOf(kind, record).replaceAll(/没有[大小]便/g, '')
}
export const isCalled = ({ kind, name }: Thing, record: Entry) =>
  !name || name.split(' ').every(word => wordsIn(kind, record).includes(word))

/** Whoever eats a medicine doesn't eat, and what a vet said of eating stands with the visit. */
const given = ['health', 'medication', 'insectrepellent', 'vaccinum', 'treatment']

/** What a piece of a sentence speaks of: "鸡肉罐头" is one thing, "罐头和猫条" are two. */
function thingsOf(piece: string): Thing[] {
  const found: (Thing & { end: number })[] = []
  for (const mark of marksIn(piece)) {
    if (mark.is === 'edible') continue
    const kind = mark.is === 'medicine' ? 'medication' : mark.kind
    const name = mark.name ?? (mark.is === 'medicine' && mark.purpose !== '其他' ? mark.purpose : undefined)
    const last = found.at(-1)
    if (last?.kind !== kind) found.push({ kind, name, end: mark.end })
    else if (!last.name || !name || last.name === name) last.name ??= name
    else if (/^[肉味的]*$/.test(piece.slice(last.end, mark.at))) last.name += ` ${name}`
    else found.push({ kind, name, end: mark.end })
    found.at(-1)!.end = mark.end
  }
  const isGiven = found.some(({ kind }) => given.includes(kind))
  return (
    found
      .filter(({ kind, name }) => name || !(isGiven && (kind === 'eat' || kind === 'drink')))
      // "三斤猫粮" tells no pet's weight.
      .filter(({ kind }, _, all) => kind !== 'weight' || !all.some(each => each.kind === 'eat'))
      .map(({ kind, name }) => (name ? { kind, name } : { kind }))
  )
}

/** What of a diary a text speaks of, each thing once. */
export const thingsIn = (plain: string) => [
  ...new Map(
    plain
      .split(/[，,。；;！!？?]/)
      .flatMap(thingsOf)
      .map(thing => [`${thing.kind} ${thing.name ?? ''}`, thing]),
  ).values(),
]
