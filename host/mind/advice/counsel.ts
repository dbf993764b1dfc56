import type { PetRow } from '../../pets'
import type { Alarm } from '../home/alarm'
import type { Home } from '../home/diary'
import { noteOn, sameBefore } from '../home/notes'
import type { Told } from '../manner'
import { urgencyOf, type Danger } from '../sentence/danger'
import type { Span } from '../sentence/days'
import type { Worry } from '../sentence/marks'
import type { Urgency } from '../sentence/words/signs'
import type { Advice } from './advice'
import { care } from './care'
import { emergencies } from './emergencies'
import { habits } from './habits'
import { illness } from './illness'
import { living } from './living'
import { harmless } from './normal'

/** Tried in this order: what can't wait comes first. */
export const advices: Advice[] = [...emergencies, ...harmless, ...habits, ...illness, ...care, ...living]
const about = (worry: Worry) => advices.find(advice => advice.about.includes(worry))!

export const openings = { calm: '', now: '**现在就去医院。**', today: '**今天就去医院。**' }
/** What stands out right after the opening stands out with it. */
const begun = (urgency: Urgency, says: string, opening = openings[urgency]) => (opening + says).replace('****', '')

/** What an advice is about, and whose diaries may add to it. */
interface Whom {
  home: Home
  pets: PetRow[]
  report?: Span
  /** So heavy is the cat, as was said. */
  kilograms?: number
}

const said = ({ says }: Advice, { home, pets, kilograms }: Whom) =>
  typeof says === 'string' ? says : says(pets.length === 1 ? pets[0] : undefined, home.time.day(home.now), kilograms)

/** Says the first; the others only help to find out whether it's an old worry. */
export function advise(fitting: Advice[], whom: Whom): Told {
  const { home, pets, report } = whom
  const { urgency = 'calm', settled, diary, ...advice } = fitting[0]!
  const pet = pets.length === 1 ? pets[0] : undefined
  const known = pet && settled?.(pet)
  if (known) return { urgency, says: known }
  const notes = (whom.kilograms ? [] : pets).flatMap(each => [
    sameBefore(fitting, home, each, report),
    diary ? noteOn(diary, home, each, pets.length === 1) : '',
  ])
  const never = [advice.never, ...fitting.slice(1).map(({ besides }) => besides)].filter(Boolean).join('\n\n')
  const told = { ...advice, urgency, says: said(advice, whom), never, notes: notes.filter(Boolean) }
  if (advice.about.every(worry => urgencyOf(worry) === 'calm')) return told
  // Whoever only wants to be prepared has no ill cat, and may have one tomorrow.
  const met = `**真遇上了，马上去医院。**${told.says}`.replace('****', '')
  return { ...told, urgency: 'today', says: [advice.ahead, met].filter(Boolean).join('\n\n') }
}

/** The most urgent thing that was said decides how the answer begins; the fitting advice follows. */
export function warn({ urgency, signs, young, poison, plant, species }: Danger, whom: Whom): Told {
  // Whoever breathes that as well goes first.
  if (poison && !signs.includes('煤气')) {
    const { food, why, after } = poison
    return {
      urgency,
      says: begun(urgency, `${food}对${food.startsWith('狗') ? '猫' : species}有毒：${why}`),
      home: after,
    }
  }
  const fitting = signs.map(about)
  const notes = whom.pets.map(pet => sameBefore(fitting, whom.home, pet, whom.report)).filter(Boolean)
  if (plant?.so && urgency === 'today')
    return {
      urgency,
      says: begun(urgency, `${plant.food}${plant.why}`),
      home: ['拍下花和被咬的地方，带给医生看', '别催吐，先别喂食'],
      vet: plant.after,
      notes,
    }
  if (urgencyOf(signs[0]!) !== 'calm')
    return { ...fitting[0]!, urgency, says: begun(urgency, said(fitting[0]!, whom), fitting[0]!.opening), notes }
  const why = young
    ? '小猫很快会脱水、低血糖，'
    : `${fitting.find(advice => advice.grave)?.grave ?? ''}${signs.length > 1 ? '这些一起出现，' : '到了这个程度，'}`
  return {
    urgency,
    says: begun(urgency, `${why}不能再在家里等。`),
    home: [
      '打电话给医院，说清楚它现在的样子，路上保暖',
      '别硬灌吃的和水，也别给人吃的药',
      '拍下吐的、拉的东西，记下时间和次数',
    ],
    notes,
  }
}

/** The same for what nobody asked about and the diary tells. */
export function alert({ sign, urgency, said }: Alarm): Told {
  const { says, home, vet } = about(sign)
  return { urgency, says: begun(urgency, said + String(says)), home, vet }
}
