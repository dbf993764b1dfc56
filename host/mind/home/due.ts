import type { RecordKind } from '../../../api/diary'
import type { PetRow } from '../../pets'
import { dayAfter } from '../../core/time'
import { monthsAgo } from '../sentence/days'
import type { Thing } from '../sentence/things'
import { nameOf } from './days'
import { newest, tellLast, type Home } from './diary'

/** What comes round again: after how long, and how often in words. */
const rounds: Partial<Record<RecordKind, { says: string; after: (day: string, name: string) => string }>> = {
  vaccinum: { says: '加强针多数一年打一次，听医生的。', after: day => monthsAgo(day, -12) },
  insectrepellent: {
    says: '外驱每月一次，内驱三个月一次。',
    after: (day, name) => monthsAgo(day, name === '内驱' ? -3 : -1),
  },
}
const care: Record<string, number> = { 剪指甲: 21, 洗耳朵: 21, 刷牙: 3 }

/** How often it is done; nothing for what comes as it comes. */
export const roundOf = ({ kind }: Thing) => rounds[kind]?.says ?? ''

export const comesRound = ({ kind, name }: Thing) => kind in rounds || (name !== undefined && name in care)

/** When something was done last, and whether it is time again. */
export function tellDue(home: Home, pet: PetRow, thing: Thing) {
  const today = home.time.day(home.now)
  const last = tellLast(home, pet, thing)
  const next = newest(home, pet.petid, thing.kind)
    .filter(({ name }) => !thing.name || name === thing.name)
    .map(({ name, at }) => {
      const day = String(at)
      return { name, day: rounds[thing.kind]?.after(day, name) ?? dayAfter(day, care[name] ?? 0) }
    })
    .toSorted((a, b) => a.day.localeCompare(b.day))
  const [first] = next
  if (!first) return `${last}做过就补记上，我才算得出下次。`
  const due = next.filter(({ day }) => day <= today).map(({ name }) => name)
  if (due.length) return `${last}**该${due.join('、')}了。**`
  return `${last}**现在还不用**，下次${next.length > 1 ? `是${first.name}，` : ''}大约在${nameOf(first.day, today)}。`
}
