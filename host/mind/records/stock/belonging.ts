import type { Part, Reading } from '../../parts'
import { NUMBER } from '../../sentence/numbers'
import { clauseOf } from '../clauses'
import { PIECE } from '../prices'

/** "都是170克", "都到后年三月" */
const OF_ALL = /(?:都|全)(?:是|要|在|写着?|保质|能?放|到)*\s*$/
const ABOUT_ALL = new Set(['规', '期', '产', '保'])
const COUNT = new RegExp(`${NUMBER}${PIECE}$`)
const COUNT_NEXT = new RegExp(`^${NUMBER}${PIECE}`)
const GIFT = /[送赠]了?$/
/** "罐头、猫条和冻干各来了[十个]" */
const OF_EACH = /[^，,。；;]*各(?:来|买|拿|要|囤)?了?$/

/** Whether the words around a part say that it is told of a thing, or of another; nothing where they don't. */
type Tells = (part: Part, name: Part) => boolean | undefined

/** What belongs together in a sentence that names several things. */
export function belonging(text: string, names: readonly Part[], marked: Reading['together']): Reading['together'] {
  const isOfAll = ({ is, at }: Part) => ABOUT_ALL.has(is) && OF_ALL.test(text.slice(0, at))

  const isGift = ({ at }: Part) => GIFT.test(text.slice(0, at))
  // "买猫粮送了俩罐头": how many stands right before what it counts.
  // "四个罐头两根猫条一个玩具", but not "五件猫粮两件猫砂三件"
  const isCountFirst =
    names.every(({ at }) => COUNT.test(text.slice(0, at))) && !COUNT_NEXT.test(text.slice(names.at(-1)?.end))
  const countedBy = (part: Part) =>
    part.is === '数'
      ? names.find(name => name.at === part.end && (isGift(part) || isCountFirst || marked(part, name) > 0.5))
      : undefined
  const counts: Tells = (part, name) => {
    const counted = countedBy(part)
    return counted && (counted !== name ? false : isGift(part) || isCountFirst || undefined)
  }
  const ofEach: Tells = ({ is, at }, name) => {
    const each = is === '数' && OF_EACH.exec(text.slice(0, at))
    return each ? name.at >= each.index && name.end <= at : undefined
  }
  // "买了猫粮和猫砂，[猫粮]199，[猫砂]45"
  const namedAgain: Tells = (part, name) => {
    if (part.is !== '价' && part.is !== '单') return
    // "…，膨润土25", where that was marked itself
    const beside = names.find(({ end }) => end === part.at)
    if (beside) return name === beside
    const before = text.slice(clauseOf(text, part)[0], part.at)
    const again = new Set(names.map(({ said }) => said).filter(said => before.endsWith(said)))
    return again.size === 1 ? again.has(name.said) : undefined
  }
  const told: Tells = (part, name) => counts(part, name) ?? ofEach(part, name) ?? namedAgain(part, name)

  function isTold(one: Part, other: Part) {
    if (names.includes(other)) return told(one, other)
    if (names.includes(one)) return told(other, one)
    // What else is told beside a count belongs to the thing.
    return countedBy(one) || countedBy(other) ? false : undefined
  }

  return (one, other) => {
    if (names.length < 2 || isOfAll(one) || isOfAll(other)) return 1
    const isTogether = isTold(one, other)
    return isTogether === undefined ? marked(one, other) : Number(isTogether)
  }
}
