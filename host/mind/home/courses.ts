import type { PetRow } from '../../pets'
import type { Span } from '../sentence/days'
import { daysFrom, nameOfSpan, sinceOf } from './days'
import { deeds, list, type Home } from './diary'
import type { Thing } from './things'

/** A thing that was given again and again, from its first day until it stopped. */
interface Course extends Span {
  name: string
  times: number
}

/** Where the name of what was given stands, the most exact first. */
const NAMES = { eat: [4, 1, 0], health: [2, 1, 0], medication: [2, 1, 0] } as const
type Given = keyof typeof NAMES
export const isGiven = (kind: string): kind is Given => kind in NAMES
/** After so many days without it, it isn't given any more. */
const PAUSE = { eat: 14, health: 14, medication: 2 }

/** The last course of each thing, the newest first. Only names and times are read: a diary may be years long. */
function coursesOf({ db, time }: Home, { petid }: PetRow, kind: Given, called = '') {
  const words = called.split(' ').filter(Boolean)
  const name = NAMES[kind].map(slot => `nullif(content ->> '$[${slot}]', '')`).join(', ')
  const snacks = kind === 'eat' && !called ? "AND content ->> '$[0]' <> '零食'" : ''
  const rows = db.all<{ name: string; at: number }>(
    `SELECT coalesce(${name}, '') AS name, at FROM record WHERE petid = ? AND kind = ? ${snacks}
     ${words.map(() => 'AND instr(content, ?)').join(' ')} ORDER BY at`,
    petid,
    kind,
    ...words,
  )
  const last = new Map<string, { name: string; from: number; until: number; times: number }>()
  for (const { name, at } of rows) {
    const course = last.get(name)
    if (!course || at - course.until > (PAUSE[kind] + 1) * 86_400)
      last.set(name, { name, from: at, until: at, times: 1 })
    else Object.assign(course, { until: at, times: course.times + 1 })
  }
  return [...last.values()]
    .toSorted((a, b) => b.until - a.until)
    .map(({ from, until, ...rest }): Course => ({
      ...rest,
      first: time.day(from * 1000),
      last: time.day(until * 1000),
    }))
}

/** Whether it gets medicine these days. */
export const isTreated = (home: Home, pet: PetRow) =>
  coursesOf(home, pet, 'medication').some(({ last }) => daysFrom(last, home.time.day(home.now)) <= PAUSE.medication)

/** Since when a pet gets what it gets, and what it had before: "现在这个粮吃了多久了", "还在吃药吗". */
export function tellCourses(home: Home, pet: PetRow, { kind, name }: Thing & { kind: Given }) {
  const today = home.time.day(home.now)
  const all = coursesOf(home, pet, kind, name)
  const now = all.filter(({ last }) => daysFrom(last, today) <= PAUSE[kind])
  const what = { eat: '主食', health: '保健品', medication: '药' }[kind]
  if (!all.length) return `日记里还没有${pet.petname}${name ? `用${name}` : deeds[kind][0]}的记录。`
  const lines = now.map(
    ({ name, first, times }) =>
      `${name}：${sinceOf(first, today)}开始，到今天第${daysFrom(first, today) + 1}天，记了${times}次`,
  )
  const before = all
    .filter(course => !now.includes(course))
    .slice(0, 5)
    .map(course => `${course.name}，${nameOfSpan(course, today)}，${course.times}次`)
  const earlier = before.length ? `${now.length ? '以前' : '上一回'}是${before.join('；')}。` : ''
  return now.length
    ? `${pet.petname}现在的${what}：\n\n${list(lines)}${earlier && `\n\n${earlier}`}`
    : `日记里，${pet.petname}现在没有在用的${what}。${earlier}`
}
