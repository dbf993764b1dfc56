import type { PetRow } from '../../../pets'
import { petsIn } from '../../sentence/pets'
import type { Entry } from './entries'
import { isBare } from './kinds'
import { add } from './reckon'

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
  if (!one.amounts.length) one.amounts = all.amounts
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
  const isIn = (one: Entry, other: Entry) =>
    isBare(one.name) &&
    one.said !== other.said &&
    !/又|再/.test(one.said + other.said) &&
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

/** "布丁吃了两根猫条，年糕吃了一根": counted alike, it's the same. */
function nameAlike(one: Entry, before: readonly Entry[]) {
  const piece = isBare(one.name) && pieceOf(one)
  const named = before.findLast(other => piece && other.is === one.is && pieceOf(other) === piece)
  if (named) one.name = named.name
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
