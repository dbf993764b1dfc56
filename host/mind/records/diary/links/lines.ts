import type { Part } from '../../../parts'
import { clauseOf } from '../../clauses'
import { kinds } from '../kinds'
import type { Note } from './pair'

export const hoursOf = ({ parts }: Note) => parts.filter(({ is }) => is === '时')

/**
 * Of "7:00 布丁主食罐40g，12:30 冻干5颗", with an hour before each thing, the line in which a part stands: from where, and how
 * many things it tells.
 */
export function lineOf({ at: until }: Part, note: Note) {
  const things = note.parts.filter(({ is }) => is in kinds)
  const lines = hoursOf(note).filter(
    hour =>
      // "布丁:07:30 干粮20g"
      /(?:^|[，,。；;:：\s])$/.test(note.text.slice(0, hour.at)) &&
      // "前天开始换新粮，今天一半一半" goes on.
      !note.text.startsWith('开始', hour.end),
  )
  const index = lines.findLastIndex(hour => hour.at <= until)
  const [first, line, next] = [lines[0], lines[index], lines[index + 1]?.at ?? Infinity]
  const isOver = note.parts.some(({ is, at }) => '没时'.includes(is) && at > (line?.at ?? 0) && at <= until)
  if (!line || lines.length < 2 || first !== hoursOf(note)[0] || isOver) return
  if (!things.length || things[0]!.at < first!.at) return
  return { at: line.at, many: things.filter(thing => thing.at > line.at && thing.at < next).length }
}

/** "中午20g，晚上40g，睡前5颗冻干": what is measured otherwise at an hour of its own is something else. */
export function isOfOtherHour(part: Part, meal: Part, { text, parts }: Note) {
  const [own, other] = [clauseOf(text, part), clauseOf(text, meal)]
  const within = (is: string, [from, to]: [number, number]) =>
    parts.find(part => part.is === is && part.at >= from && part.at < to)
  const [much, next] = [within('量', own), within('量', other)]
  return (
    own[1] <= other[0] &&
    within('时', own) !== undefined &&
    within('时', other) !== undefined &&
    much !== undefined &&
    next !== undefined &&
    next.said.at(-1) !== much.said.at(-1)
  )
}
