import type { Slot } from '../../api/diary'
import { word } from '../diary/slots'
import { signsIn } from '../mind/sentence/words/signs'
import { urgencyOf } from '../mind/topics/urgency'
import type { Diary } from './diary'

/** So much it has to sound like an alarm: a remark is short, and most are harmless. */
export const CLEARLY = 0.6

/** What an owner wrote beside a meal. The capsule machine writes so many portions, and its own reason beside them. */
export const remarkOn = ([sort, , , much, , quantity, unit, notes]: Slot[]) =>
  [sort, much, unit].map(word).join() === '主食,适中,份' && quantity === 1 ? '' : word(notes)

/** Whether it tells of a sign that has no form of its own: how much was eaten has one. */
const isTelling = (said: string) => signsIn(said).some(({ sign }) => sign !== '不吃')

/** What of a long remark tells of a sign; the rest stands in the diary. */
const LONG = 28
const telling = (said: string) =>
  said.length > LONG
    ? said
        .split(/[，。；！？,;!?\n]+/)
        .filter(isTelling)
        .join('，')
    : said

/** What of the remarks beside something has to be told with it: signs have lines of their own. */
export const besides = (notes: readonly string[]) => notes.filter(note => !isTelling(note))

/**
 * What an owner wrote beside a meal, a drink or a bath, where it tells of a sign, as when a cat is sick; the oldest first.
 * What stands beside a medicine is how it is given, and told there.
 */
export function worryingRemarks({ eat, drink, cleaningcare }: Diary) {
  return [
    ...eat.map(({ day, content }) => ({ day, said: remarkOn(content) })),
    ...drink.map(({ day, content }) => ({ day, said: word(content[5]) })),
    ...cleaningcare.map(({ day, content }) => ({ day, said: content })),
  ]
    .flatMap(({ day, said }) => (isTelling(said) ? { day, text: telling(said) || said } : []))
    .sort((a, b) => a.day.localeCompare(b.day))
}

export const isUrgent = (remark: string, day: string) => urgencyOf(remark, [], day, CLEARLY).urgency !== 'calm'
