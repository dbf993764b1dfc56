import type { PetRow } from '../../../pets'
import type { Moment } from '../../sentence/clock'
import { petsIn } from '../../sentence/pets'
import type { Entry } from './entries'
import { isBare } from './kinds'
import { add, isPart } from './reckon'

const isSameTime = (one: Entry, other: Entry) =>
  !one.moments || !other.moments || one.moments.at(-1)!.at === other.moments.at(-1)!.at

/** "每只35克，年糕吃了40克": what is told of one takes the place of what was told of all, unless it's more. */
function takeOut(one: Entry, all: Entry) {
  const [pet, ...others] = one.pets ?? []
  if (!pet || others.length || !all.pets?.includes(pet) || all.pets.length < 2) return
  const isSame = one.is === all.is && (isBare(one.name) || one.name === all.name) && isSameTime(one, all)
  if (!isSame || /[又再多抢蹭偷]/.test(one.said)) return
  all.pets = all.pets.filter(each => each !== pet)
  one.name = all.name
  // "各喂了40克，布丁吃了一半": half of that.
  if (one.amounts.every(isPart)) one.amounts = [...all.amounts, ...one.amounts]
}

const LEFT_OUT = /^(?:还|也|就|直接)*(?:没有?|差|跑|躲|❌)(.?)[成上过]?了?$/
/** "都梳了毛，年糕跑了", "早晚各一滴，晚上的还没滴": whoever had none of it, and when, wasn't meant before. */
export function leaveOut(undone: { pets: PetRow[]; at?: Moment; how: string }, entries: Entry[], pets: PetRow[]) {
  const [isLeftOut, deed = ''] = LEFT_OUT.exec(undone.how) ?? []
  const last = entries.at(-1)
  // "都吃了粮，年糕没拉" tells of something else.
  if (!isLeftOut || !last || !(last.said + last.is).includes(deed)) return
  for (const entry of entries.filter(({ name }) => undone.at && name === last.name))
    if (entry.moments && entry.moments.length > 1)
      entry.moments = entry.moments.filter(({ at }) => at !== undone.at!.at)
  const others = (last.open ? pets : (last.pets ?? [])).filter(pet => !undone.pets.includes(pet))
  if (!others.length || (last.open && last.open !== others.length)) return
  last.pets = others
  last.open = undefined
}

/** "冻干一人五颗，年糕把布丁那份抢了": she had ten, and he none. */
function takeOver(one: Entry, owner: PetRow, told: Entry[]) {
  const [pet] = one.pets!
  const of = (whom?: PetRow) =>
    told.find(each => each !== one && each.is === one.is && each.pets?.includes(whom!) && isSameTime(each, one))
  const [share, own] = [of(owner), of(pet)]
  if (!share) return
  const [had] = share.amounts
  const much = one.amounts[0] ?? had
  const left = had && much && add(had, much, -1)
  const [before] = own?.amounts ?? []
  one.amounts = [(before && much && add(before, much)) ?? much ?? []].flat()
  if (own) own.pets = own.pets!.filter(each => each !== pet)
  share.pets = share.pets!.filter(each => each !== owner)
  if (left && !/^[-0]/.test(left)) told.push({ ...share, pets: [owner], amounts: [left] })
}

/** "喂的药，半颗消炎药" is one thing, and so is "都喂了饭，布丁一罐，年糕半罐". */
const isToldAgain = (entry: Entry, at: number, all: readonly Entry[]) => {
  const saysNothing = ({ amounts, remarks, name }: Entry, other: Entry) =>
    name === other.name && !remarks.length && other.amounts.length > 0 && amounts.length <= other.amounts.length
  const isIn = (one: Entry, other: Entry) =>
    (isBare(one.name) || saysNothing(one, other)) &&
    one.said !== other.said &&
    // "吃了粮，又吃了30克"
    !/又|再/.test(all[Math.max(all.indexOf(one), all.indexOf(other))]!.said) &&
    !one.shared.length &&
    one.amounts.every(much => other.amounts.includes(much))
  const same = all.filter(
    (other, index) =>
      index !== at &&
      other.is === entry.is &&
      isIn(entry, other) &&
      (index < at || !isIn(other, entry)) &&
      isSameTime(entry, other),
  )
  const told = same.flatMap(({ pets }) => pets ?? [])
  return same.length > 0 && (entry.pets ?? []).every(pet => told.includes(pet))
}

const pieceOf = ({ amounts }: Entry) => /[根条罐包颗粒]/.exec(amounts.join())?.[0]
/** "两口", "一半" and "剩下的" tell no measure. */
const isOfSome = ({ amounts, remarks }: Entry) =>
  amounts.length ? amounts.every(much => isPart(much) || much.endsWith('口')) : remarks.join().startsWith('剩下')

/** "布丁吃了两根猫条，年糕吃了一根": counted alike, it's the same. So is what was left of a tin. */
function nameAlike(one: Entry, before: readonly Entry[]) {
  if (!isBare(one.name)) return
  const piece = pieceOf(one)
  const named = before.findLast(
    other => other.is === one.is && (piece ? pieceOf(other) === piece : isOfSome(one) && isSameTime(one, other)),
  )
  if (named) one.name = isBare(named.name) && pieceOf(named) === '罐' ? '罐头' : named.name
}

/** Leaves each cat what it had, once, where several things are told of the same meal. */
export function shareOut(entries: readonly Entry[], pets: PetRow[]) {
  const told = [...entries]
  for (const [at, one] of entries.entries()) {
    nameAlike(one, entries.slice(0, at))
    const isTaken = one.remarks.some(remark => /那[份罐碗包条根]|抢(?!着)|蹭|偷/.test(remark))
    const owner = isTaken && petsIn(one.said, pets).find(pet => !one.pets?.includes(pet))
    if (owner && one.pets?.length === 1) takeOver(one, owner, told)
    else for (const all of entries.slice(0, at)) takeOut(one, all)
  }
  return told.filter((entry, at, all) => !isToldAgain(entry, at, all))
}
