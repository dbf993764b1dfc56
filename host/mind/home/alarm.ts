import { readDiary } from '../../health/diary'
import { blockage, excreted } from '../../health/litterBox'
import type { PetRow } from '../../pets'
import { dayAfter } from '../../core/time'
import type { Sign, Urgency } from '../sentence/words/signs'
import { nameOf, nameOfSpan } from './days'
import type { Home } from './diary'

/** Something in a pet's diary that can't wait. */
export interface Alarm {
  sign: Sign
  urgency: Urgency
  said: string
}

const bloody = ({
  pupu,
  urinevolume,
}: {
  pupu: string
  urinevolume: string
}): [sign: Sign, text: string] | undefined =>
  /带血|次数多/.test(urinevolume)
    ? ['尿血', excreted('小便', urinevolume)]
    : pupu === '带血'
      ? ['便血', excreted('大便', pupu)]
      : undefined

/** What the litter box of yesterday and today tells. After a visit to a vet only what came since counts. */
export function alarmIn(home: Home, pet: PetRow): Alarm | undefined {
  const today = home.time.day(home.now)
  const diary = readDiary(home, pet.petid, dayAfter(today, -7), today, ['pupuniao', 'treatment'])
  const visit = diary.treatment.at(-1)
  const lately = diary.pupuniao.filter(({ at, day }) => day >= dayAfter(today, -1) && at > (visit?.at ?? 0))
  const blocked = blockage({ ...diary, pupuniao: lately })
  if (blocked) {
    const often = blocked.times > 1 ? `上了${blocked.times}次厕所，都` : ''
    return {
      sign: '尿不出',
      urgency: 'now',
      said: `日记里，${pet.petname}${nameOfSpan(blocked, today)}${often}没有尿。`,
    }
  }
  // Who is treated already bleeds for some days.
  for (const { day, content } of visit ? [] : lately.toReversed()) {
    const [sign, text] = bloody(content) ?? []
    if (sign) return { sign, urgency: 'today', said: `日记里，${pet.petname}${nameOf(day, today)}${text}。` }
  }
}
