import { edible, inedible } from '../../lists/edible'
import { isThere } from '../sentence/marks'
import { phraseReader } from '../sentence/phrases'
import { medicineWords } from '../sentence/words/medicines'

const namesOf = (...verdicts: string[]) =>
  edible
    .filter(({ verdict }) => verdicts.includes(verdict))
    .flatMap(({ names }) => names.split(/\s+/))
    // "舔…84" holds more than a name, and "鱼" stands in many.
    .filter(name => name.length > 1 && !/…|^[喝吃舔用到踩擦了]/.test(name))
    .join(' ')
/** What the lists know is one word here, so that a food, a poison or a medicine is heard like any other. */
const known = phraseReader({
  '': inedible,
  ψ: namesOf('poison'),
  χ: namesOf('bad'),
  φ: namesOf('little', 'good'),
  μ: Object.values(medicineWords).join(' '),
})
const asKnown = (text: string) =>
  known(text)
    .filter(found => isThere(text, found))
    .reduceRight((rest, { name, at, end }) => rest.slice(0, at) + name + rest.slice(end), text)

/** What stands around a question and says nothing of it: "我家猫吐了怎么办" is about "吐". */
const FRAMES =
  /请问|我家(?:的)?|猫咪|猫猫|(?:要|该|应该)?怎么办|怎么回事|咋回事|咋办|咋整|怎么了|咋了|什么情况|啥情况|是?正常吗|正常不|要紧吗|要不要紧|(?:要不)?要去医院吗|吃什么药|为什么|为啥|有事吗|有没有事|严重吗|(?:应该|不会)?[没有](?:什么)?(?:事|关系|问题)吧|了?吗$/g
/** A text without names, points and what only asks. */
export function bare(text: string) {
  const plain = asKnown(text.toLowerCase().replace(/布丁|年糕|小黑|它+/g, '它'))
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()
  const said = plain.includes('ψ') ? plain : plain.replace(FRAMES, '')
  // "猫吃巧克力了" and "猫吃巧克力吗" differ by nothing else, and neither do "没事了" and "没事".
  const rest = said.replace(/^[猫它]+/, '').replace(/(?<!^.|没事|ψ.*)了$/, '')
  return rest.trim() || plain
}
