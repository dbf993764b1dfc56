import { readPets, type PetRow } from '../../pets'
import { marksIn } from '../sentence/marks'
import { petsIn } from '../sentence/pets'
import type { Sentence } from '../sentence/read'
import { lookupsIn } from '../sentence/things'
import { signs } from '../sentence/words/signs'
import { lookedUp } from '../ways/heard'
import { compare } from './compare'
import { tellCupboard } from './cupboard'
import { tellLast, type Home } from './diary'
import { judgeThirst } from './thirst'

/** "牙膏还有吗" asks what is left, and not whether it may be eaten. */
const LEFT = /^(?:家里)?[^，,。\s它]{2,6}?还(?:有吗|有么|有没有|有多少|剩)/
/** "那瓶耳漂还能用吗" asks for the day on it. */
const STILL_GOOD = /[那这][瓶袋盒包支罐桶][^，,。]{0,8}还能用/
/** "小黑瘦了吗" is told by his weight, and nothing else. */
const COURSE = /^[^，,。]{0,12}[瘦胖轻重]了(?:吗|没有?|么|没得)[?？]?$/
/** "晚饭就年糕没吃完对吧" */
const CONFIRMS = /(?:对吧|是吧|对不对)[?？]*$/
/** "医生是让一天喂两次还是三次来着" */
const VET_SAID = /(?:医生|大夫).*来着|(?:上次|上回|当时|那次)[^，,。]{0,4}(?:医生|大夫)[^，,。]{0,4}[说讲让]/

const DRINKS = /喝[^，,。]{0,2}水|水[^，,。]{0,2}喝|饮水/
const ENOUGH = /^(?!.*(?:多少|几|比)).*(?:够|正常|多不多|少不少|[多少]吗)/

/** "张着嘴愣在那，中毒了吗" needs to hear first that it's nothing, and so does "不是中毒了吧". */
export const fears = (plain: string) =>
  /中毒|瘤|生病/.test(plain) || marksIn(plain).some(mark => mark.is === 'worry' && mark.worry in signs)

/** What only the own records can answer, whatever advice would fit; "records": as they are looked up. */
export function tellOwn(sentence: Sentence, text: string, pets: PetRow[], home: Home) {
  const { plain } = sentence
  const isNamed = petsIn(text, pets).length > 0
  if (LEFT.test(plain) && lookedUp(sentence) === '查家里') return tellCupboard(`家里${plain}`, home)
  if (STILL_GOOD.test(plain) && !fears(plain)) {
    const told = tellCupboard(plain, home)
    if (told) return told
  }
  if (COURSE.test(plain) && isNamed) return 'records'
  if (CONFIRMS.test(plain) && lookupsIn(sentence).some(({ things }) => things.length)) return 'records'
  if (VET_SAID.test(plain)) return pets.map(pet => tellLast(home, pet, { kind: 'treatment' })).join('\n\n')
  // "喝得比平时多正常吗" tells of a change, and "猫喝水多少算正常" asks of no cat.
  const isOwn = isNamed || /记|我们?家/.test(plain)
  if (isOwn && DRINKS.test(plain) && ENOUGH.test(plain) && !fears(plain))
    return pets.map(pet => judgeThirst(home, pet)).join('\n\n')
  return compare(sentence, pets.length > 1 ? pets : readPets(home), home)
}
