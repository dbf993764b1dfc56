import type { PetRow } from '../../../pets'
import type { Part, Reading } from '../../parts'
import type { Group } from '../../parts/groups'
import { petsIn } from '../../sentence/pets'
import { clauseOf } from '../clauses'
import { OUTCOME } from './overseen/meals'

const OTHERS = /另外|其[他它余]|剩下|[那另][俩两]/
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
    const isNamed = whose.length > 0 && whose.every(name => names.includes(name))
    const ownOf = (part: Part) => {
      const [from] = clauseOf(text, part)
      const own = names.filter(({ at }) => at >= from && at < part.at)
      const isOther = isNamed && head.at < from && !own.some(name => whose.some(({ said }) => said === name.said))
      return (part.is === '况' || part.is === '量') && isOther ? own : []
    }
    const others = parts.filter(part => ownOf(part).length)
    return [
      { head, parts: parts.filter(part => !others.includes(part)) },
      ...others
        .filter(part => isSame(head, part) && !ownOf(part).some(name => used.has(name)))
        .map(part => ({ head, parts: [...ownOf(part), part] })),
    ]
  })
}
