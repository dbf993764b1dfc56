import { dayAfter } from '../../core/time'
import { readDiary, type Diary } from '../../health/diary'
import { lookOver } from '../../health/findings'
import { blockage, excreted, litterBox } from '../../health/litterBox'
import type { PetRow } from '../../pets'
import type { Span } from '../sentence/days'
import { topicNamed, type Urgency } from '../topics'
import { daysFrom, nameOf, nameOfSpan } from './days'
import { list, type Home } from './diary'
import { textOf } from './records'

/** Something in a pet's diary that can't wait. */
export interface Alarm {
  /** The name of its topic. */
  sign: string
  urgency: Urgency
  said: string
}

/** How soon somebody has to go who had no stool for some days; the topic says it. */
function constipation({ pupuniao }: Pick<Diary, 'pupuniao'>, diary: Diary, today: string) {
  const without = litterBox({ ...diary, pupuniao }).oddities.findLast(({ text }) => /没有大便/.test(text))
  if (!without || without.last < dayAfter(today, -1)) return
  const days = daysFrom(without.first, without.last) + 1
  const limit = topicNamed('便秘').limits.find(({ unit, from }) => unit === '天' && days >= from)
  return limit && { ...without, urgency: limit.urgency }
}

/** What the litter box of the last days tells. After a visit to a vet only what came since counts. */
export function alarmIn(home: Home, pet: PetRow): Alarm | undefined {
  const today = home.time.day(home.now)
  const diary = readDiary(home, pet.petid, dayAfter(today, -14), today, ['pupuniao', 'treatment'])
  const visit = diary.treatment.at(-1)
  const since = diary.pupuniao.filter(({ at }) => at > (visit?.at ?? 0))
  const lately = since.filter(({ day }) => day >= dayAfter(today, -1))
  const told = (when: string, what: string) => `日记里，${pet.petname}${when}${what}。`
  const blocked = blockage({ ...diary, pupuniao: lately })
  // Once, beside a stool, it only went for that.
  const once = blocked?.times === 1 && !['', '没有便'].includes(lately.at(-1)!.content.pupu)
  if (blocked && !once) {
    const often = blocked.times > 1 ? `上了${blocked.times}次厕所，都` : ''
    return { sign: '尿不出', urgency: 'now', said: told(nameOfSpan(blocked, today), `${often}没有尿`) }
  }
  const stuck = constipation({ pupuniao: since }, diary, today)
  if (stuck) return { sign: '便秘', urgency: stuck.urgency, said: told(nameOfSpan(stuck, today), stuck.text) }
  // Who is treated already bleeds for some days.
  for (const { day, content } of visit && visit.day >= dayAfter(today, -7) ? [] : lately.toReversed()) {
    if (/带血|次数多/.test(content.urinevolume))
      return { sign: '尿血', urgency: 'today', said: told(nameOf(day, today), excreted('小便', content.urinevolume)) }
    if (content.pupu === '带血')
      return { sign: '便血', urgency: 'today', said: told(nameOf(day, today), excreted('大便', content.pupu)) }
  }
}

/** So far back lies what may still go on. */
const GOES_ON = 14

/** What stands out in some days, or in the last two weeks: what isn't as it should be comes first. */
export function tellCondition(home: Home, pet: PetRow, span?: Span) {
  const today = home.time.day(home.now)
  const { first, last } = span ?? { first: dayAfter(today, -13), last: today }
  const when = `${pet.petname}${nameOfSpan({ first, last }, today)}`
  const diary = readDiary(home, pet.petid, first, last)
  const before = readDiary(home, pet.petid, dayAfter(first, -GOES_ON), last, ['pupuniao', 'eat'])
  const found = lookOver(diary)
  const { oddities, littleEaten } = lookOver(before)
  const odd = [...found.thinner, ...littleEaten, ...oddities].filter(sign => sign.last >= first)
  const lines = [
    ...odd.map(sign => `${nameOfSpan(sign, today)}${sign.text}`),
    ...diary.treatment.map(visit => `${nameOf(visit.day, today)}看过医生：${textOf('treatment', visit)}`),
    ...found.medicines.map(sign => `${nameOfSpan(sign, today)}用过${sign.text}`),
    found.food.average && `吃：平均每天${Math.round(found.food.average)}g`,
    found.water.average && `喝：平均每天${Math.round(found.water.average)}ml`,
  ].filter(line => typeof line === 'string')
  // Who was only combed may be well or not.
  if (!lines.length && !diary.pupuniao.length) return `${when}还没有记吃喝拉睡，我看不出来。记上了，我就能帮你留意。`
  const well = odd.length + diary.treatment.length === 0
  return `${when}${well ? '的记录里没有异常' : '有这些要留意'}${lines.length ? `：\n\n${list(lines)}` : '。'}`
}
