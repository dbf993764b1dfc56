import { timeWords } from '../sentence/clock'
import type { Part, Place, Reading } from '.'

/** "忘记了，补一下" */
const CHATTER = /^(?:忘(?:记|了|写)*|补(?:一?下|记|上)?|帮?我?记一?下|了|给|\s)*$/
export const isChatter = (said: string) => CHATTER.test(said)

const SMALL_TALK = /^除了.{1,4}$|都?喂了啊?$|登记|注册|添丁|新成员|哈哈|可爱/

const PIECE = /[^\s，,。；;！!？?、…]+/g

/** The pieces of a text in which nothing was understood. */
export const unreadIn = (text: string, parts: readonly Place[]) =>
  [...text.matchAll(PIECE)].flatMap(({ 0: piece, index }) => {
    const known = parts.some(({ at, end }) => end > index && at < index + piece.length)
    // "昨天晚上忘记了"
    const rest = piece.replace(timeWords, '')
    return known || piece.length < 4 || isChatter(rest) || SMALL_TALK.test(piece) ? [] : piece
  })

/** Below this, what tells more of a thing may be something else. */
const LIKELY = 0.6
/** So near to even chances, two parts may belong together or not. */
const OPEN = 0.17
/** Up to here a piece is told whole; of a longer one, what matters. */
const SHORT = 24

/** What somebody should look over, as it was said: it may mean something else, or be told of something else. */
export function doubtsIn(text: string, { parts, perhaps, together }: Reading) {
  // "昨天早上八点布丁…，年糕…": an only hour at the beginning is that of all.
  const [hour, ...hours] = parts.filter(({ is }) => is === '时')
  const ofAll = hour?.at === 0 && !hours.length ? hour : undefined
  const isOpen = (one: Part, other: Part) =>
    one !== other && one !== ofAll && other !== ofAll && Math.abs(together(one, other) - 0.5) < OPEN
  const places = [...perhaps, ...parts.filter(part => part.sure < LIKELY || parts.some(other => isOpen(part, other)))]
  const pieces = [...text.matchAll(PIECE)].flatMap(({ 0: piece, index }) => {
    const own = places.filter(({ at, end }) => at < index + piece.length && end > index)
    if (!own.length) return []
    if (piece.length <= SHORT) return piece
    const [first, last] = [Math.min(...own.map(({ at }) => at)), Math.max(...own.map(({ end }) => end))]
    // What stands between two others is told whole.
    const before = parts.findLast(({ end }) => end <= first)
    const from = Math.max(index, (first - (before?.end ?? 0) < 4 ? before?.at : before?.end) ?? 0)
    const to = Math.min(index + piece.length, ...parts.flatMap(({ at }) => (at >= last ? at : [])))
    return text.slice(from, to).replace(/^[了过的着]+/, '')
  })
  return pieces.filter(piece => !isChatter(piece))
}
