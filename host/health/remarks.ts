import { marksIn } from '../mind/sentence/marks'
import { signs, type Sign } from '../mind/sentence/words/signs'
import type { Diary } from './diary'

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
      const found = marksIn(said)
        .flatMap(mark => (mark.is === 'worry' && mark.worry in signs ? mark.worry : []))
        // How much was eaten has its own field.
        .filter(sign => sign !== '不吃')
      return found.length ? { day, said, serious: found.some(sign => signs[sign as Sign][0] !== 'calm') } : []
    })
    .sort((a, b) => b.day.localeCompare(a.day))
}
