import type { PetRow } from '../../../pets'
import { anyNameOf, petsIn } from '../../sentence/pets'
import type { Entry } from './entries'
import { sumOf } from './much'

/** Where only some of it was taken, nobody knows how much. */
const SOME = /^[^，,。；;\s]*(?:半|[几两]口|点|差)|^[^，,。；;\s]{0,4}(?:一口|不少)/

/** "年糕把布丁那份抢了", "小黑那份被年糕偷吃了": who took it, and whose it was. */
export function takenIn(text: string, pets: readonly PetRow[]) {
  const name = `(${anyNameOf(pets)})`
  const share = '(?:的|那[份根包颗个条勺碗罐坨])+(?:也|都|全|又)*'
  const ways: [string, thief: number, of: number][] = [
    [`${name}[^，,。；;\\s]{0,3}把${name}${share}(?:给|抢|偷|吃|舔|炫)+`, 1, 2],
    // "年糕把她那份给了小黑"
    [`${name}把(?:[她他它]|自己)的?那[份根包颗个条勺碗罐](?:全|都|也)*[给让]了?${name}`, 2, 1],
    // "一人一根猫条，小黑吃了年糕的，所以他两根"
    [`${name}[又还也]*[抢偷]?吃了${name}的(?:那[份根包颗个条勺碗罐坨])?(?![^，,。；;\\s])`, 1, 2],
    [`${name}${share}[被让给]?${name}(?:全|都|给|抢|偷|吃|舔|炫)*[抢偷吃舔炫]`, 2, 1],
  ]
  return ways.flatMap(([pattern, thief, of]) =>
    [...text.matchAll(new RegExp(pattern, 'gi'))].flatMap(found => {
      const [by] = petsIn(found[thief]!, [...pets])
      const [from] = petsIn(found[of]!, [...pets])
      const isAll = !SOME.test(text.slice(found.index + found[0].length))
      return by && from && by !== from && isAll ? { by, from, at: found.index, said: found[0] } : []
    }),
  )
}

/** Whoever took another's share had two, and the other none. */
export function taken(entries: Entry[], thefts: ReturnType<typeof takenIn>) {
  for (const { by, from, at } of thefts) {
    const has = (pet: PetRow) => (entry: Entry) =>
      '吃保药'.includes(entry.is) && entry.head.at < at && entry.amounts.length > 0 && entry.whom?.pets.includes(pet)
    const lost = entries.findLast(has(from))
    // "布丁那份给小黑偷吃了，后来又补了半罐给她": nobody said how much it was.
    const told = lost?.parts.filter(({ is }) => is === '量') ?? []
    if (told.length && told.every(part => part.at > at)) continue
    const had = entries.findLast(entry => has(by)(entry) && entry.head === lost?.head)
    if (!lost || !had) continue
    // "小黑把布丁的抢了，所以他吃了俩"
    const isTold = had.amounts.join() !== lost.amounts.join()
    const amounts = isTold ? had.amounts : [sumOf(had.amounts, lost.amounts)]
    for (const entry of new Set([lost, had]))
      entry.whom = { pets: entry.whom!.pets.filter(pet => pet !== (entry === lost ? from : by) && pet !== by) }
    entries.push({ ...had, amounts, whom: { pets: [by] } })
  }
  return entries
}
