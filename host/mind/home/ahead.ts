import type { RecordKind } from '../../../api/diary'
import type { RemindTarget } from '../../../api/reminders'
import { dayAfter } from '../../core/time'
import type { PetRow } from '../../pets'
import { ringsBetween } from '../../reminders'
import { daysIn, monthBefore, monthsAgo, type Span } from '../sentence/days'
import { NUMBER, numberOf } from '../sentence/numbers'
import { alike } from './alike'
import { nameOf } from './days'
import { list, newest, tellLast, type Home } from './diary'
import type { Question } from './question'
import type { Thing } from './things'

const kinds: Record<RemindTarget['edit_fc'], [kind: RecordKind, name: string]> = {
  eat_msg: ['eat', '吃饭'],
  drink_msg: ['drink', '喝水'],
  health: ['health', '吃保健品'],
  medication: ['medication', '吃药'],
  quchong: ['insectrepellent', '驱虫'],
  vaccinum: ['vaccinum', '打疫苗'],
  playplay: ['playplay', '玩'],
  pupuniao: ['pupuniao', '看看便便'],
  cleaning_care: ['cleaningcare', '洗护'],
  cleaning_disinf: ['cleaningdisinf', '打扫'],
}
const nameOfTarget = (target: RemindTarget) =>
  target.irtype_list?.[0] ??
  Object.keys(target.cleaning_care_type_list ?? target.cleaning_disinf_type_list ?? {})[0] ??
  kinds[target.edit_fc][1]

const WEEK = '(?:周|星期|礼拜)'
const WITHIN = new RegExp(`(?:接下来|未来|这|以后)(${NUMBER})天|(${NUMBER})天(?:之?内|里)`)
const WEEKDAY = new RegExp(`(下个?)?${WEEK}([一二三四五六日天末])`)

/** The days that somebody looks ahead to: "明天", "下周三", "这周末", "1月9日". */
function daysAhead(text: string, today: string): Span | undefined {
  const day = (days: number): Span => ({ first: dayAfter(today, days), last: dayAfter(today, days) })
  const [, within, inside] = WITHIN.exec(text) ?? []
  if (within || inside) return { first: today, last: dayAfter(today, numberOf(within ?? inside!)) }
  if (/大后天/.test(text)) return day(3)
  if (/后天/.test(text)) return day(2)
  if (/明[天早晚儿]/.test(text)) return day(1)
  if (/今[天晚早儿日]/.test(text)) return day(0)
  const weekday = (new Date(`${today.slice(0, 4)}-${today.slice(4, 6)}-${today.slice(6)}`).getUTCDay() + 6) % 7
  const [, next, name] = WEEKDAY.exec(text) ?? []
  if (name) {
    const at = name === '末' ? 5 : '一二三四五六日'.indexOf(name.replace('天', '日'))
    const { first } = day(at - weekday + (next || at < weekday - (name === '末' ? 1 : 0) ? 7 : 0))
    return { first: first < today ? today : first, last: name === '末' ? dayAfter(first, 1) : first }
  }
  if (new RegExp(`下个?${WEEK}`).test(text))
    return { first: dayAfter(today, 7 - weekday), last: dayAfter(today, 13 - weekday) }
  if (new RegExp(`[这本]个?${WEEK}`).test(text)) return { first: today, last: dayAfter(today, 6 - weekday) }
  if (/下个?月/.test(text)) return { first: monthBefore(today, -1), last: dayAfter(monthBefore(today, -2), -1) }
  if (/[这本]个?月/.test(text)) return { first: today, last: dayAfter(monthBefore(today, -1), -1) }
  const { first, last } = daysIn(text, today) ?? {}
  // A date that has been comes again next year.
  return first && last && first === last && /\d/.test(text)
    ? { first: first < today ? monthsAgo(first, -12) : first, last: last < today ? monthsAgo(last, -12) : last }
    : undefined
}

const YEAR = 366
/** What the reminders hold for the days asked about, each ring of them; without days, for the next on which there is one. */
export function tellAhead({ plain, text, pets, isNamed, things }: Question, home: Home) {
  const { time, now } = home
  const today = time.day(now)
  const asked = daysAhead(text, today)
  const { first, last } = asked ?? { first: today, last: dayAfter(today, things.length ? YEAR : 7) }
  const isOf = ({ target, notes }: { target: RemindTarget; notes: string }) =>
    things.some(({ kind, name }) =>
      notes.includes(name ?? '\0')
        ? true
        : kinds[target.edit_fc][0] === kind && (!name || !isExact(kind) || nameOfTarget(target) === name),
    )
  const rings = ringsBetween(home, time.start(first) / 1000, time.start(dayAfter(last)) / 1000 - 1).filter(
    ring => (!isNamed || pets.some(({ petid }) => petid === ring.petid)) && (!things.length || isOf(ring)),
  )
  const next = rings[0] && time.day(rings[0].at * 1000)
  const meant = asked || !things.length ? rings : rings.filter(({ at }) => time.day(at * 1000) === next)
  const due = things.filter(comesRound).flatMap(thing => pets.map(pet => tellDue(home, pet, thing)))
  const rest = alike(
    due.length || asked ? due : things.flatMap(({ kind }) => pets.map(pet => tellLast(home, pet, { kind }))),
    pets,
  )
  const until = first === last ? '' : `到${nameOf(last, today)}`
  const when = asked ? nameOf(first, today) + until : things.length ? '' : '这几天'
  if (!meant.length)
    return [`“提醒”里${when}没有${things.length ? '这件事' : '要做的事'}，在“我的”里点“提醒”就能加。`, ...rest].join(
      '\n\n',
    )
  // Of more than anybody reads, as of a month with its meals, each thing is told once.
  const isLong = meant.length > 10
  const thingOf = ({ petid, target }: (typeof meant)[number]) => petid + nameOfTarget(target)
  const told = meant.filter((ring, at) => !isLong || meant.findIndex(one => thingOf(one) === thingOf(ring)) === at)
  const lines = told.map(({ petid, target, notes, at }) => {
    const name = pets.find(pet => pet.petid === petid)?.petname ?? ''
    const late = at * 1000 < now ? '，还没做' : ''
    return `${nameOf(time.day(at * 1000), today)}${time.clock(at * 1000)}：${name}${nameOfTarget(target)}${notes && `（${notes}）`}${late}`
  })
  const head = isLong ? `一共要做${meant.length}次，每件事最近的一次是` : '要做的'
  if (isLong) lines.push('其余的在“我的”里点“提醒”就能看到')
  return [`“提醒”里${when}${head}：\n\n${list(lines)}`, ...(/上次|应?该|到期/.test(plain) ? rest : [])].join('\n\n')
}
const isExact = (kind: RecordKind) => ['cleaningcare', 'cleaningdisinf', 'insectrepellent'].includes(kind)

/** What comes round again: after how long, by its kind or name. */
const rounds: Record<string, (day: string) => string> = {
  vaccinum: day => monthsAgo(day, -12),
  内驱: day => monthsAgo(day, -3),
  外驱: day => monthsAgo(day, -1),
  剪指甲: day => dayAfter(day, 21),
  洗耳朵: day => dayAfter(day, 21),
  刷牙: day => dayAfter(day, 3),
}
const comesRound = ({ kind, name }: Thing) => ['vaccinum', 'insectrepellent'].includes(kind) || (name ?? '') in rounds

/** By rule of thumb: whether it is time again, and when it was done last. */
function tellDue(home: Home, pet: PetRow, thing: Thing) {
  const today = home.time.day(home.now)
  const last = tellLast(home, pet, thing)
  const next = newest(home, pet.petid, thing.kind)
    .filter(({ name }) => !thing.name || name.includes(thing.name))
    .flatMap(({ name, at }) => ({ name, day: (rounds[name] ?? rounds[thing.kind])?.(String(at)) ?? '' }))
    .toSorted((a, b) => a.day.localeCompare(b.day))
  const [first] = next
  if (!first) return `${last}做过就补记上，我才算得出下次。`
  const due = next.filter(({ day }) => day <= today).map(({ name }) => name)
  if (due.length) return `按一般的间隔，${pet.petname}**该${due.join('、')}了**。${last.replace(pet.petname, '')}`
  return `按一般的间隔，${pet.petname}**现在还不用**，下次${first.name}大约在${nameOf(first.day, today)}。${last.replace(pet.petname, '')}`
}
