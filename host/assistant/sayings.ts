import type { Context } from '../core/context'
import { urgencyIn } from '../mind/answers'

export const warnings = {
  calm: '',
  now: '现在就去医院，路上先打电话。',
  today: '今天就去医院看看，别等明天。',
}
/** So much it has to sound like an alarm where other things are told and asked. */
const CLEARLY = 0.5
/** What can't wait is said first, also where somebody was about to do something else. */
export const warningFor = (text: string, context: Context) => warnings[urgencyIn(text, context, [], CLEARLY)]

export const linesOf = (...lines: (string | 0 | false | undefined)[]) => lines.filter(Boolean).join('\n')

export const quoted = (texts: readonly string[]) => texts.map(text => `“${text}”`).join('、')

/** Asks to look over what may have been meant otherwise. */
export function askAbout(doubtful: readonly string[]) {
  // Once is enough, also where one piece holds another.
  const pieces = doubtful.filter(
    (piece, at) =>
      !doubtful.some((other, index) => index !== at && other.includes(piece) && (other !== piece || index < at)),
  )
  return pieces.length ? `这里我拿不准，看看对不对：${quoted(pieces)}。` : ''
}
