import type { PetRow } from '../../../pets'
import type { Part } from '../../parts'
import { petsIn } from '../../sentence/pets'
import type { Entry } from './entries'
import { OTHERS } from './whom'

const ALIKE = /^(?:也都?是|也都?一样|也都?差不多|也都?[做弄搞]了|同样|同上|一样)[的啦哦了]*(?=$|[，,。；;！\s])/
/** "年糕也是": of whom it is told by what was told of another. */
export const isAlike = (text: string, { is, end }: Part) =>
  is === '谁' && [ALIKE, BOTH, UNWEIGHED].some(words => words.test(text.slice(end)))
/** "布丁吃了虾，年糕吃了鱼，小黑两样都吃了" */
const BOTH = /^[两三][样种](?:都|全|各)/

/** "布丁吃了40克，年糕35克，小黑他没称": he had some as well. */
const UNWEIGHED = /^[他她它]?(?:的|那[份碗])?[^，,。；;\s]{0,2}(?:没|忘(?:了|记)?)[称量]了?(?=$|[，,。；;！\s])/

const namesOf = (entry?: Entry) => entry?.whom?.pets.map(({ petname }) => petname).join()

/** "给布丁刷牙剪指甲，年糕也是": all that the one before had, not the last thing alone. */
export const alike = (entries: readonly Entry[], parts: readonly Part[], text: string, pets: PetRow[]) =>
  parts
    .filter(part => isAlike(text, part))
    .reduce<Entry[]>(
      (all, name) => {
        const before = all.filter(
          ({ head, parts }) => head.at < name.at && parts.every(({ is, at }) => is !== '谁' || at < name.at),
        )
        const whose = namesOf(before.at(-1))
        const same = BOTH.test(text.slice(name.end))
          ? before.filter(
              ({ is, name }, index) => is === '吃' && before.findIndex(other => other.name === name) === index,
            )
          : before.filter(entry => whose && namesOf(entry) === whose)
        // "布丁吃了60克，其他俩也差不多"
        const isRest = OTHERS.test(name.said)
        const whom = { pets: isRest ? pets.filter(pet => !petsIn(text, [pet]).length) : petsIn(name.said, pets) }
        const isUnweighed = UNWEIGHED.test(text.slice(name.end))
        const had = isUnweighed
          ? same
              .flatMap(entry => (entry.is === '吃' && entry.amounts.length ? { ...entry, amounts: [] } : []))
              .slice(0, 1)
          : same
        return [...all, ...had.map(entry => ({ ...entry, whom, parts: [...entry.parts, name] }))]
      },
      [...entries],
    )
