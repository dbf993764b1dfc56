import type { PetRow } from '../../../pets'
import type { Part } from '../../parts'
import { petsIn } from '../../sentence/pets'
import type { Entry } from './entries'

const ALIKE = /^(?:也都?是|也都?一样|也都?[做弄搞]了|同样|同上|一样)[的啦哦了]*(?=$|[，,。；;！\s])/
/** "年糕也是": of whom it is told by what was told of another. */
export const isAlike = (text: string, { is, end }: Part) =>
  is === '谁' && (ALIKE.test(text.slice(end)) || BOTH.test(text.slice(end)))
/** "布丁吃了虾，年糕吃了鱼，小黑两样都吃了" */
const BOTH = /^[两三][样种](?:都|全|各)/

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
        const whom = { pets: petsIn(name.said, pets) }
        return [...all, ...same.map(entry => ({ ...entry, whom, parts: [...entry.parts, name] }))]
      },
      [...entries],
    )
