import type { PetRow } from '../../../pets'
import { dangerIn, graver, urgencyOf, type Danger } from '../../sentence/danger'
import type { Mark } from '../../sentence/marks'
import { plainOf, type Clause } from '../../sentence/read'
import type { Sign } from '../../sentence/words/signs'
import { waysOf } from '../../ways'
import { isQuestion } from '../../ways/heard'
import type { Entry } from './entries'
import { kinds } from './kinds'

/** Whoever writes is. */
export const TIRED = /(?:我|实在|累|困)[^，,。]{0,6}(?:起不来|爬不起|瘫|不想动|没力气)|我[就都快也]*不行了/
/** "血糖量了8.6", "布丁不吐了", "猫瘟试纸阴性", "把花瓶碰倒了" */
const FINE =
  /把(?!.*[热烫油锅药汤蜡液剂粉])[^，,。]{1,8}[碰推撞打弄](?:倒|翻|碎)|阴性|血糖|血压|呼吸次数|呼吸[^，,。]{0,6}\d次|\d下|不[吐拉喘]了/
/** So surely words of their own tell of an emergency; and where it sounds like a meal or a medicine. */
const SURELY = { asked: 0.45, told: 0.55, swallowed: 0.88, everyday: 0.8 }
const SWALLOWED = new Set<string>(['中毒', '吞了线', '吞了硬物', '卡住', '眼睛急'])
/** A note of litter, doses and grams sounds like these, too. */
const EVERYDAY = new Set<string>(
  '低血糖 高烧 尿不出 尿频 尿血 便血 后腿瘫 喝水也吐 一直吐 糖尿病不吃 不吃不喝 中暑'.split(' '),
)

/** Whether it is heard as a question would be: "猫让鞭炮炸了爪子" has no word for an illness. */
export function soundsGrave(
  heard: string,
  known: readonly Entry[],
  rest: Pick<Clause, 'marks'> & { plain: string },
  explained: Partial<Record<Sign, boolean>>,
) {
  if (FINE.test(heard) || TIRED.test(heard)) return false
  // "把猫砂全换了，盆也刷了" tells of no cat.
  const isChore = known.length > 0 && known.every(({ is }) => kinds[is]!.startsWith('cleaningdisinf'))
  if (isChore && !/它|猫(?![砂粮碗窝抓爬])/.test(rest.plain)) return false
  const urgent = waysOf(rest.plain).filter(({ label }) => label.kind === 'urgent')
  const [first] = urgent
  const worry = first!.label.worries[0]!
  if (explained[worry as Sign]) return false
  if (known.length)
    return first!.sure > SURELY[EVERYDAY.has(worry) ? 'everyday' : SWALLOWED.has(worry) ? 'swallowed' : 'told']
  return (
    first!.sure > 0.3 &&
    urgent.reduce((sum, { sure }) => sum + sure, 0) > (isQuestion(rest) ? SURELY.asked : SURELY.told)
  )
}

/** "年糕吐了，布丁没吃几口" tells of two that have a little, not of one that is ill. */
export function ofEach(danger: Danger, clauses: Clause[], marks: Mark[], pets: PetRow[], day: string) {
  const named = clauses.filter(({ guessed }) => !guessed)
  const isOne = new Set(named.map(clause => clause.pets.map(({ petid }) => petid).join())).size < 2
  if (isOne || danger.poison || danger.signs.some(sign => urgencyOf(sign) !== 'calm')) return danger
  const alone = pets.map(pet => {
    const own = clauses.filter(clause => clause.guessed || clause.pets.includes(pet))
    return dangerIn(
      {
        plain: plainOf(own.map(({ text }) => text).join('，'), pets),
        marks: marks.filter(mark => own.some(clause => clause.marks.includes(mark))),
      },
      [pet],
      day,
    ).urgency
  })
  return { ...danger, urgency: graver('calm', ...alone) }
}
