import type { Part, Reading } from '../parts'
import type { Group } from '../parts/groups'
import { clauseOf } from './clauses'
import { heads } from './kinds'
import { linksIn } from './links'
import { relabel } from './relabel'

/** What is counted or measured without a name: "七点半年糕40克" is a meal. */
const meal = /(?:克|g|罐|碗|勺|根|条|包|颗|顿|坨|泡|毫升|ml)$/i
export function unnamed(text: string, { parts, together }: Reading, groups: readonly Group[]) {
  // "中午卡粮了没出来，七点补了80克": what was given instead belongs to no meal that failed.
  const isInstead = ({ at }: Part) => /[补喂倒加]了$/.test(text.slice(0, at))
  const used = new Set(
    groups.flatMap(({ head, parts }) => (head.is === '没' ? parts.filter(part => !isInstead(part)) : parts)),
  )
  // "吐毛球了，一根长条的"
  const isEaten = ({ at }: Part) => !/吐[^，,。]{0,6}[，,]?$/.test(text.slice(0, at))
  // "所以布丁0颗他10颗" only sums up.
  const sumsUp = (part: Part) => /(?<![\d.])0[颗根包粒个份克]/.test(text.slice(...clauseOf(text, part)))
  const free = parts.filter(
    part =>
      (part.is === '量' || part.is === '共') &&
      !used.has(part) &&
      meal.test(part.said) &&
      isEaten(part) &&
      !sumsUp(part),
  )
  // "出了三顿，每顿15克" names one thing.
  const named = free.filter(({ said }) => free.length < 2 || !/[顿次]$/.test(said))
  return named.map((head): Group => ({
    head: { ...head, is: '量' },
    parts: parts.filter(part => part !== head && !heads.has(part.is) && together(head, part) > 0.5),
  }))
}

/** No note should lose it. */
const STOOL = /拉肚子|拉稀|腹泻|便血|软便/g

/** "布丁喝了100毫升水，年糕喝了80" */
const DRANK = /喝(?=了?\d+(?:ml|毫升)?(?:$|[，,。；;！\s]))/g

/** "早上的药忘了，晚上才补的" */
const MADE_UP = /补(?:上|了|喂|吃|滴|打|的)+/g
/** What was missed and then made up for, where nothing else names it. */
function madeUpIn(text: string, read: readonly Part[]) {
  return [...text.matchAll(MADE_UP)].flatMap(({ 0: said, index: at }): Part[] => {
    const missed = read.findLast(part => part.is === '没' && part.at < at)
    const isTold = read.some(part => heads.has(part.is) && part.is !== '没' && part.end > (missed?.end ?? 0))
    const [is] = ['药', '保', '苗', '虫'].filter(is => missed?.said.includes(is))
    return missed && missed.end <= at && !isTold && is
      ? [{ is, at, end: at + said.length, said, sure: 1, chance: () => 1 }]
      : []
  })
}

/** Mends what the words around a part, or lists of words, know better. */
export function reread(text: string, { parts: read, perhaps, together }: Reading, names: string[]): Reading {
  const overseen = [...text.matchAll(STOOL)].flatMap(({ 0: said, index: at }): Part[] => {
    const end = at + said.length
    const known = read.some(part => part.at < end && part.end > at)
    return known || /[没不]$/.test(text.slice(0, at)) ? [] : [{ is: '便', at, end, said, sure: 1, chance: () => 1 }]
  })
  const drunk = [...text.matchAll(DRANK)].flatMap(({ 0: said, index: at }): Part[] => {
    const [from, to] = clauseOf(text, { at, end: at + 1 })
    const known = read.some(part => heads.has(part.is) && part.at < to && part.end > from)
    return known ? [] : [{ is: '喝', at, end: at + 1, said, sure: 1, chance: () => 1 }]
  })
  const madeUp = madeUpIn(text, read)
  const parts = [...read, ...overseen, ...drunk, ...madeUp].toSorted((a, b) => a.at - b.at)
  // A name is nothing else.
  for (const part of read) if (names.includes(part.said)) Object.assign(part, { is: '谁', sure: 1 })
  for (const part of read) relabel(part, text, { parts: read, together })
  return { parts, perhaps, together: linksIn(text, parts, { overseen, drunk, madeUp }, together) }
}
