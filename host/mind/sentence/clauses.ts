import type { HostTime } from '../../core/context'
import type { PetRow } from '../../pets'
import { momentIn, type Moment } from './clock'
import { NUMBER } from './numbers'
import { petsIn } from './pets'

/** A piece of a sentence that tells one thing, with whom it is about and when it was. */
export interface Clause {
  text: string
  pets: PetRow[]
  when: Moment
  /** Nobody said whom it is about. */
  guessed: boolean
}

const VERB = '[吃喝喂刷洗梳剪玩拉尿称打驱换擦滴涂量消]'
/** "吃了猫粮喝了水" tells two things without a comma. */
const another = new RegExp(
  `(?<=${VERB}.+)(?<![没不])(?=(?:还|又|也|再|然后|接着|顺便|并且?)*(?:[给帮]它们?)?${VERB}(?:了|过|完))`,
)

interface Scene {
  pets: PetRow[]
  /** Whom it's about when nobody says so. */
  usual: PetRow[]
  now: number
  time: HostTime
}

/** Takes a sentence apart. What a piece leaves out is as in the one before. */
export function clausesOf(sentence: string, { pets, usual, now, time }: Scene): Clause[] {
  // So does "洗了澡年糕刷了牙", as somebody speaks who sends it by voice.
  const names = pets.map(({ petname }) => petname.replaceAll(/[.*+?^${}()|[\]\\]/g, '\\$&')).join('|')
  const somebodyElse = new RegExp(`(?<=${VERB}(?:了|过|完).+)(?<![和跟与、给帮])(?=${names})`)
  let named: PetRow[] | undefined
  let when: Moment | undefined
  return sentence
    .replace(/(称[^，,]{0,4}|体重)[，,](?=\s*\d)/g, '$1')
    .split(/[，,。；;！!\n]+/)
    .flatMap(part => part.split(another))
    .flatMap(part => part.split(somebodyElse))
    .map(part => part.trim())
    .filter(Boolean)
    .map(text => {
      const found = petsIn(text, pets)
      if (found.length) named = found
      // "都吃光了" goes on about the one before.
      else if (/它们|[两三]只|大家|猫咪们/.test(text) || (!named && text.includes('都'))) named = pets
      when = momentIn(text, now, time, when)
      return { text, pets: named ?? usual, when: when ?? { day: time.day(now), at: now }, guessed: !named }
    })
}

const moments = [
  `(?:今|昨|前|大前)(?:天|日|晚|早|儿)|刚刚|刚才|早上|早晨|清晨|一早|上午|中午|下午|傍晚|晚上|夜里|凌晨|半夜|睡前`,
  `上*(?:个|这|本)?(?:周|星期|礼拜)[一二三四五六日天](?!次)|${NUMBER}月${NUMBER}[日号]`,
  `${NUMBER}(?:天|个?小时|分钟)(?:以)?前|${NUMBER}\\s*[点:：](?:半|一刻|三刻|${NUMBER}分?)?(?=[^点些]|$)`,
]
const told = new RegExp(moments.join('|'), 'g')
const around =
  /^(?:我们?|[给帮让带喂]|它们?|[两三]只|大家|全部|分别|和|还|又|也|都|就|再|然后|接着|顺便|并且?|今天|的时候|时|\s)+|(?:了|啦|呢|哦|的)+$/g

/** What is left of a piece without whom and when. */
export function bare({ text }: Pick<Clause, 'text'>, pets: PetRow[]) {
  let rest = text.replace(told, '')
  for (const { petname } of pets) rest = rest.replaceAll(petname, '')
  for (let before = ''; before !== rest;) [before, rest] = [rest, rest.replace(around, '').trim()]
  return rest
}
