import { dayAfter } from '../../core/time'
import { readDiary } from '../../health/diary'
import type { PetRow } from '../../pets'
import { spentIn } from './book'
import { EVER, nameOf, sinceOf } from './days'
import { tellLast, type Home } from './diary'
import { textOf } from './records'

/** What one goes to a vet for without being ill, and how else it may be written. */
const sorts: readonly RegExp[] = [
  /体检/,
  /洗牙|洁牙/,
  /验血|抽过?血|化验|血常规|生化/,
  /[bB]超|彩超/,
  /拍片|[xX]光/,
  /复查|复诊/,
  /手术/,
]
const YEARS = 3 * 365

export const VISIT = `(?:${sorts.map(({ source }) => source).join('|')})`
export const visitIn = (text: string) => sorts.find(sort => sort.test(text))

/** The last visit of a sort: "上次体检是什么时候". Who didn't write it down may have paid for it. */
export function tellVisit(home: Home, pet: PetRow, sort: RegExp, said: string) {
  const today = home.time.day(home.now)
  const name = sort.exec(said)![0]
  const { treatment } = readDiary(home, pet.petid, dayAfter(today, -YEARS), today, ['treatment'])
  const visit = treatment.findLast(each => sort.test(textOf('treatment', each)))
  if (visit) return `${pet.petname}上次${name}是${sinceOf(visit.day, today)}：${textOf('treatment', visit)}。`
  const none = `日记里没有${pet.petname}${name}的记录`
  const paid = spentIn(home, { first: EVER, last: today }).find(
    ({ remark }) => sort.test(remark) && remark.includes(pet.petname),
  )
  const bill = paid ? `，记账本里有一笔：${nameOf(paid.day, today)}，${paid.remark}` : ''
  const last = /结果|说|怎么样|咋样/.test(said) && treatment.length ? tellLast(home, pet, { kind: 'treatment' }) : ''
  return `${none}${bill}。${last}`
}
