import { signsIn } from '../mind/sentence/words/signs'
import { urgencyOf } from '../mind/topics/urgency'
import type { Diary } from './diary'

/** So much it has to sound like an alarm: a remark is short, and most are harmless. */
export const CLEARLY = 0.6

/**
 * What an owner wrote beside a meal, a drink or a bath, where it tells of a sign that has no form of its own, as when a
 * cat is sick. What stands beside a medicine is how it is given, and told there.
 */
export function worryingRemarks({ eat, drink, cleaningcare }: Diary) {
  const remarks = [
    ...eat.map(({ day, content }) => ({ day, said: String(content[7] ?? '') })),
    ...drink.map(({ day, content }) => ({ day, said: String(content[5] ?? '') })),
    ...cleaningcare.map(({ day, content }) => ({ day, said: content })),
  ]
  return remarks
    .flatMap(({ day, said }) => {
      // How much was eaten has its own field.
      const isIll = signsIn(said).some(({ sign }) => sign !== '不吃')
      return isIll ? { day, said, serious: urgencyOf(said, [], day, CLEARLY).urgency !== 'calm' } : []
    })
    .sort((a, b) => b.day.localeCompare(a.day))
}
