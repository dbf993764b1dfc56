/*
 * Adds what the pet's own diary knows to a piece of general advice. The advice names what to look
 * at, and `noteOn` reads the days that fit it and returns one remark, or an empty string that the
 * caller can leave out. `sameBefore` goes the other way: it starts from the worries of the advice
 * and looks for a visit to the vet that was about one of them.
 */
import type { RecordKind } from '../../../api/diary'
import { readDiary } from '../../health/diary'
import { lookOver } from '../../health/findings'
import type { PetRow } from '../../pets'
import { dayAfter } from '../../core/time'
import type { Advice, Look } from '../advice/advice'
import type { Span } from '../sentence/days'
import { marksIn } from '../sentence/marks'
import { nameOf, nameOfSpan } from './days'
import { newest, tellLast, tellWeight, type Home } from './diary'
import { textOf } from './records'

/**
 * Both ends count. Without any day in the range, 0 / 0 gives NaN, which `|| 0` turns into 0, and
 * the callers take 0 as nothing known.
 */
const average = (byDay: Map<string, number>, first: string, last: string) => {
  const values = [...byDay].filter(([day]) => day >= first && day <= last).map(([, value]) => value)
  return values.reduce((all, each) => all + each, 0) / values.length || 0
}

/** What a pet's own diary adds to an advice; empty when it says nothing about it. */
export function noteOn(look: Look, home: Home, pet: PetRow, alone = false) {
  const today = home.time.day(home.now)
  const ago = (days: number) => dayAfter(today, -days)
  const since = (days: number, kind: RecordKind) => readDiary(home, pet.petid, ago(days), today, [kind])
  // Looks first whether there is such a record, because `tellLast` would otherwise have to answer
  // about nothing. Without a name any record of the kind will do.
  const known = (kind: 'cleaningcare' | 'vaccinum' | 'insectrepellent', name?: string) =>
    newest(home, pet.petid, kind).some(each => !name || each.name === name) ? tellLast(home, pet, { kind, name }) : ''
  if (typeof look === 'object') return known('cleaningcare', look.care)
  switch (look) {
    case 'appetite': {
      // 33 days cover both stretches: the last three full days, and the 30 before them as the
      // usual amount.
      const { byDay } = lookOver(since(33, 'eat')).food
      // Today isn't over yet.
      const [now, before] = [average(byDay, ago(3), ago(1)), average(byDay, ago(33), ago(4))].map(Math.round)
      // One stretch without amounts leaves nothing to compare.
      if (!now || !before) return ''
      // Less than a fifth apart counts as the same: against 50g, 41g is as usual, but 40g is
      // already told as less.
      const same = Math.abs(now - before) < before * 0.2
      const course = same ? '和平时差不多' : `比平时的${before}g${now < before ? '少' : '多'}`
      return `日记里，${pet.petname}这三天平均每天吃${now}g，${course}。`
    }
    case 'thirst': {
      const amount = average(lookOver(since(7, 'drink')).water.byDay, ago(7), ago(1))
      // The amount per kilogram needs a known weight: 200ml for 4kg gives 50ml.
      const each = pet.weight && amount ? `，每公斤体重${Math.round(amount / pet.weight)}ml` : ''
      return amount ? `日记里，${pet.petname}这一周平均每天喝${Math.round(amount)}ml${each}。` : ''
    }
    case 'litterBox': {
      const { oddities } = lookOver(since(7, 'pupuniao'))
      // Without oddities this is an empty string, which is then returned as it is.
      const odd = oddities.map(sign => `${nameOfSpan(sign, today)}${sign.text}`).join('，')
      // That all was well until now is no comfort to somebody who asks.
      return odd && `日记里，${pet.petname}这一周有过异常：${odd}。`
    }
    case 'medicines': {
      const taken = lookOver(since(30, 'medication')).medicines.map(
        sign => `${sign.text}（${nameOfSpan(sign, today)}）`,
      )
      return taken.length ? `日记里，${pet.petname}这个月用过${taken.join('、')}。` : ''
    }
    case 'supplements': {
      const taken = lookOver(since(30, 'health')).supplements.map(({ text }) => text)
      return taken.length ? `日记里，${pet.petname}这个月吃过${taken.join('、')}。` : ''
    }
    case 'weight':
      return tellWeight(home, pet)
    default:
      // Whoever asks for one of several should know that there is nothing.
      return alone ? tellLast(home, pet, { kind: look }) : known(look)
  }
}

/** The last visit to a vet for one of these worries. */
export function sameBefore(fitting: Advice[], home: Home, pet: PetRow, span?: Span) {
  const today = home.time.day(home.now)
  // Without days named, the last 180 are searched. The latest visit that fits wins, and the
  // treatment is read for worries only if the conclusion is empty.
  const { first, last } = span ?? { first: dayAfter(today, -180), last: today }
  // Written by hand, a visit has its conclusion among the remarks.
  const visit = readDiary(home, pet.petid, first, last, ['treatment']).treatment.findLast(({ content }) =>
    marksIn(content.doctorconclusion || content.doctortreatment).some(
      mark => mark.is === 'worry' && fitting.some(({ about }) => about.includes(mark.worry)),
    ),
  )
  return visit ? `${pet.petname}${nameOf(visit.day, today)}为这个看过医生：${textOf('treatment', visit)}。` : ''
}
