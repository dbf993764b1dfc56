/*
 * Tells whether a pet is on medicine now, or what it took last. The newest medication record fixes
 * the end of the course, and everything else is reckoned back from that day, so an old course is
 * found as well as a running one.
 */
import { dayAfter } from '../../core/time'
import { readDiary } from '../../health/diary'
import { lookOver, usage } from '../../health/findings'
import type { PetRow } from '../../pets'
import { daysFrom, nameOfSpan } from './days'
import { newest, type Home } from './diary'
import { textOf } from './records'

/** After so many days without it, a medicine isn't taken any more. */
const PAUSE = 2
const LONGEST = 60

/** What medicine a pet takes or took last, and what the vet said then: "布丁现在还在吃药吗". */
export function tellCourse(home: Home, pet: PetRow) {
  const today = home.time.day(home.now)
  const [latest] = newest(home, pet.petid, 'medication')
  if (!latest) return `日记里还没有${pet.petname}用药的记录。`
  const day = home.time.day(latest.at * 1000)
  const diary = readDiary(home, pet.petid, dayAfter(day, -LONGEST), day, ['medication', 'treatment'])
  // Only medicines last given within `PAUSE` days of the newest record belong to this course.
  const course = lookOver(diary).medicines.filter(({ last }) => daysFrom(last, day) <= PAUSE)
  const first = course.map(each => each.first).toSorted()[0] ?? day
  const taken = course.map(each =>
    [`${each.text}，${nameOfSpan(each, today)}`, `记了${each.times}次`, usage(each.notes)[0]]
      .filter(Boolean)
      .join('，'),
  )
  // A visit up to two days before the first dose still counts as the one that led to it.
  const visit = diary.treatment.findLast(each => each.day >= dayAfter(first, -PAUSE))
  const said = visit ? `那次看医生：${textOf('treatment', visit)}。` : ''
  return daysFrom(day, today) <= PAUSE
    ? `${pet.petname}在用${taken.join('；')}。${said}用到哪天听医生的，别自己提前停。`
    : `日记里，${pet.petname}现在没有在用的药。上一回是${taken.join('；')}。${said}`
}
