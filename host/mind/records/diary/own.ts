/*
 * Sees to it that remarks and amounts go to the pet they are told of. `ofOwn` does so for groups
 * of parts around a head, by the names before a part in its clause; `byOwner` does it for one
 * entry, by splitting it among its pets. Both build new lists but pass on the same part objects,
 * and compare parts by identity, so copies of parts wouldn't be recognised.
 */
import type { PetRow } from '../../../pets'
import type { Part, Reading } from '../../parts'
import type { Group } from '../../parts/groups'
import { petsIn } from '../../sentence/pets'
import { clauseOf } from '../clauses'
import type { Entry } from './entries'
import { OUTCOME } from './overseen/meals'
import { OTHERS } from './whom'

/** "布丁拉得有点软，年糕倒挺好的" */
const STOOL = /[软稀干硬好]|成[形型]|正常/
/** Whether a remark tells how the same went for another. */
const isSame = ({ is }: Part, { said }: Part) =>
  (is === '吃' && (OUTCOME.test(said) || /^(?:倒是)?吃得|^舔得|^只喝|^全[收包]/.test(said))) ||
  ('便尿'.includes(is) && STOOL.test(said)) ||
  // "小黑喝水多，布丁正常"
  (is === '喝' && /正常/.test(said))

/**
 * "布丁和小黑没毛病，年糕有点牙结石", "布丁吃饱了，年糕又加了10克": how it was and how much goes with the name that stands
 * before it, and with nobody else.
 */
export function ofOwn(text: string, groups: readonly Group[], { parts: all }: Reading, pets: PetRow[]) {
  const names = all.filter(({ is, said }) => is === '谁' && (OTHERS.test(said) || petsIn(said, pets).length > 0))
  const used = new Set(groups.flatMap(({ parts }) => parts))
  return groups.flatMap(({ head, parts }): Group[] => {
    const whose = parts.filter(({ is }) => is === '谁')
    // A group whose names include one that is no known pet, such as "三只", isn't split, as the
    // other name may well be among them.
    const isNamed = whose.length > 0 && whose.every(name => names.includes(name))
    // The names that claim a part away from its group; empty means that it stays. In
    // "布丁吃饱了，年糕又加了10克" the head stands before the second clause and 年糕 isn't the group's name, so
    // "10克" is hers.
    const ownOf = (part: Part) => {
      const [from] = clauseOf(text, part)
      const own = names.filter(({ at }) => at >= from && at < part.at)
      const isOther = isNamed && head.at < from && !own.some(name => whose.some(({ said }) => said === name.said))
      return (part.is === '况' || part.is === '量') && isOther ? own : []
    }
    const others = parts.filter(part => ownOf(part).length)
    // What was taken out gets a group under the same head if it tells of the same matter and its
    // name is in no group yet. Otherwise it is left out of the result.
    return [
      { head, parts: parts.filter(part => !others.includes(part)) },
      ...others
        .filter(part => isSame(head, part) && !ownOf(part).some(name => used.has(name)))
        .map(part => ({ head, parts: [...ownOf(part), part] })),
    ]
  })
}

/** "猫粮都添了，小黑那份多给了点大概60g" */
const OWN_SHARE = /那份|最[多少]/
/** "三只都放了粮，布丁没怎么吃" */
const LITTLE = /^(?:没怎么|没咋|几口|一点点?|很少)$/
/**
 * "每只40克，小黑剩了一半" tells of one what isn't true of the others: whom an entry is about, one after the other, with
 * what is told of them.
 */
export function byOwner(text: string, parts: Part[], whom: Entry['whom'], pets: PetRow[], is: string) {
  // "三只都滴了耳药水，小黑左耳三滴"
  // and "三只一共10颗冻干，小黑抢了6颗"
  const several = is === '药' || parts.filter(({ is }) => is === '量' || is === '共').length > 1
  const about = new Map(
    parts.flatMap(part => {
      // A lone amount is mostly meant for all, so it needs a word like "那份" or a small measure to
      // count as one pet's own.
      const isTelling =
        part.is === '况' ||
        (part.is === '量' &&
          (several || LITTLE.test(part.said) || OWN_SHARE.test(text.slice(clauseOf(text, part)[0], part.at))))
      const [from, to] = clauseOf(text, part)
      // "剩了一半的是布丁，年糕舔得碗都反光"
      const after = text.startsWith('的是', part.end) ? text.slice(part.end, to) : ''
      const own = isTelling ? petsIn(text.slice(from, part.at) + after, pets) : []
      // Naming all the pets singles out nobody. Without `whom` the count is 0 and the comparison
      // fails, so `whom!` isn't reached.
      const isOfSome = own.length < (whom?.pets.length ?? 0) && own.every(pet => whom!.pets.includes(pet))
      return own.length && isOfSome ? [[part, own] as const] : []
    }),
  )
  if (!whom || !about.size) return [{ whom, parts }]
  // For "每只40克，小黑剩了一半" among three, 小黑 is apart and the other two are the rest.
  const [apart, rest] = [true, false].map(is =>
    whom.pets.filter(pet => [...about.values()].some(own => own.includes(pet)) === is),
  ) as [PetRow[], PetRow[]]
  // Parts that belong to no one in particular, like "40克" there, go into every entry; the remark
  // goes to 小黑 alone.
  return [
    ...(rest.length ? [{ whom: { ...whom, pets: rest }, parts: parts.filter(part => !about.has(part)) }] : []),
    ...apart.map(pet => ({
      whom: { pets: [pet] },
      parts: parts.filter(part => about.get(part)?.includes(pet) ?? true),
    })),
  ]
}
