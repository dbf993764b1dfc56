/*
 * Narrows whom entries belong to once the text says that only some did it. Each pattern runs over
 * the whole text; the entry nearest the phrase gives the deed, and all entries of the same deed
 * and moment are cut down together. They are changed in place, so a later match works on what an
 * earlier one left.
 */
import type { PetRow } from '../../../pets'
import { anyNameOf, petsIn } from '../../sentence/pets'
import type { Entry } from './entries'
import { isBare } from './kinds'

const DO = '[吃喝玩打滴剪洗刷梳喂驱做]'

/** "给三只都开了罐头，只有布丁吃了", "想给三只都剪指甲，最后只剪了小黑": it's true of nobody else. */
export function only(entries: Entry[], text: string, pets: PetRow[]) {
  const one = anyNameOf(pets)
  const name = `(${one}(?:[和跟、]${one})*)`
  const ways = [
    `(?:只有|就|仅)${name}(?:自己|一[只个])?(?:肯|愿意)?${DO}了(?![一半几点\\d])`,
    // "三只都不买账，就小黑吃了一点"
    `(?<=都(?:不|没)[^。；;]{1,6})(?:只有|就|仅)${name}${DO}了`,
    // "结果就剪成了布丁", "最后只给小黑洗了"
    `(?<!的)(?:只|就)${DO}[成完到上]?了${name}(?![的两])`,
  ]
  for (const way of ways)
    for (const { 0: told, 1: said, index } of text.matchAll(new RegExp(way, 'gi'))) {
      const own = petsIn(said!, pets)
      // The head may start up to seven characters after the phrase does, since the deed often
      // stands inside it.
      const of = entries.findLast(({ head, whom }) => head.at < index + 8 && (whom?.pets.length ?? 0) > 0)
      if (!own.length || !of) continue
      // Those who had it stand apart from those who didn't, all under the word that names it.
      const same = entries.filter(
        ({ is, name, when, parts }) =>
          is === of.is &&
          // "体内驱虫都做了，体外的只有布丁滴了"
          (name === of.name || !'吃喝保药虫'.includes(is) || [name, of.name].some(isBare)) &&
          when?.[0]?.at === of.when?.[0]?.at &&
          // "就年糕吃了罐头，另外两只吃的干粮"
          !parts.some(part => part.is === '谁' && part.at >= index + told.length),
      )
      // Where none of the named had it so far, nothing changes.
      if (same.some(({ whom }) => own.some(pet => whom?.pets.includes(pet))))
        for (const entry of same) entry.whom = { pets: entry.whom?.pets.filter(pet => own.includes(pet)) ?? own }
    }
  return entries
}
