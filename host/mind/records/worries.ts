import type { HostTime } from '../../core/context'
import type { PetRow } from '../../pets'
import { aboutFood } from '../advice'
import { dangerIn, type Danger } from '../sentence/danger'
import type { Mark } from '../sentence/marks'
import { readSentence, type Clause } from '../sentence/read'
import type { Sign } from '../sentence/words/signs'
import type { Entry } from './entries'
import { kinds } from './kinds'

export interface Worries {
  /** What shouldn't wait for the diary. */
  danger: Danger
  /** What the owner should know of something that a pet got hold of. */
  worth?: string
}

/** Poison, a plant or a thing of the house. */
export const isNoFood = ({ marks }: Pick<Clause, 'marks'>) =>
  marks.some(mark => mark.is === 'edible' && (mark.verdict === 'poison' || mark.so !== undefined))

const BREATHLESS = '玩完喘一会儿，几分钟内缓过来就好；缓不过来，或者常常这样，马上去医院。'

/** That is stuck, no cat. */
export const MACHINE = /喂食[器机]|饮水机|机器/

/** A cat had no treat, or its feeder was stuck; that makes none ill. */
const spurns = (heard: string, known: readonly Entry[]) =>
  known.length > 0 &&
  /嫌弃|不感兴趣|没兴趣|挑食|挑嘴|加餐|零食|没出粮|卡[住了粮]|忘/.test(heard) &&
  !/[几两三四五六七\d][天顿]都?没/.test(heard)

/** What a note tells that matters more than the diary; `known` is what it tells for the diary. */
export function worriesIn(
  heard: string,
  known: readonly Entry[],
  scene: { pets: PetRow[]; usual: PetRow; now: number; time: HostTime },
): Worries {
  const { pets, now, time } = scene
  const sentence = readSentence(heard, { pets, usual: [scene.usual], now, time })
  const has = (...some: string[]) => known.some(({ is }) => some.includes(is))
  const cleaned = known.flatMap(({ is, name }) => (kinds[is]!.startsWith('cleaning') ? name : []))
  /** What the rest of the note explains. */
  const explained: Partial<Record<Sign, boolean>> = {
    喘: has('玩'),
    // It hides from a sitter, or is tired from its shot.
    没精神: /躲/.test(heard) || has('苗'),
    不吃: has('苗') || spurns(heard, known),
    不吃不喝: spurns(heard, known),
    // "拉了两趟，软趴趴的"
    // "没见它上大的，小便有两次"
    尿不出:
      known.some(({ is, amounts }) => is === '尿' && /[坨团泡]/.test(amounts.join())) ||
      (has('尿') && /大的|大号|大便|没拉/.test(heard)),
    尿频: has('便') && !/尿/.test(heard),
    瘫倒: has('便') && /软/.test(heard),
    昏迷: has('苗', '虫', '药') && /没.{0,2}反应/.test(heard),
    烫伤: cleaned.length > 0,
    // A bit of crust was wiped off.
    眼睛: has('擦眼屎') && !/脓|睁不开|肿|红/.test(heard),
    眼睛急: has('擦眼屎') && !/脓|睁不开|肿|红/.test(heard),
    卡住: MACHINE.test(heard),
  }
  const isMeant = (mark: Mark) =>
    !(mark.is === 'worry' && explained[mark.worry as Sign]) &&
    // "又喷了一遍消毒水" poisons nobody.
    !cleaned.some(name => name.includes(mark.said))
  const rest = {
    plain: cleaned.reduce((rest, name) => rest.replace(name, ' '.repeat(name.length)), sentence.plain),
    marks: sentence.marks.filter(isMeant),
  }
  const breathless = explained.喘 && sentence.marks.some(mark => mark.is === 'worry' && mark.worry === '喘')
  return {
    danger: dangerIn(rest, sentence.clauses[0]?.pets ?? pets, time.day(now)),
    worth: breathless ? BREATHLESS : isNoFood(rest) ? aboutFood({ ...sentence, ...rest }, [])?.says : undefined,
  }
}
