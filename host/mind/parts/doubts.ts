import type { Part, Place, Reading } from '.'

/** "忘记了，补一下" */
const CHATTER = /^(?:忘(?:记|了|写)*|补(?:一?下|记|上)?|帮?我?记一?下|了|给|\s)*$/
export const isChatter = (said: string) => CHATTER.test(said)

const SMALL_TALK = /登记|注册|添丁|新成员|哈哈|可爱/

const PIECE = /[^\s，,。；;！!？?、…]+/g

/** The pieces of a text in which nothing was understood. */
export const unreadIn = (text: string, parts: readonly Place[]) =>
  [...text.matchAll(PIECE)].flatMap(({ 0: piece, index }) => {
    const known = parts.some(({ at, end }) => end > index && at < index + piece.length)
    return known || piece.length < 4 || isChatter(piece) || SMALL_TALK.test(piece) ? [] : piece
  })

/** Below this, what tells more of a thing may be something else. */
const LIKELY = 0.6
/** So near to even chances, two parts may belong together or not. */
const OPEN = 0.17
/** How much of a long piece is told, on both sides of what matters. */
const AROUND = 4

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
    const from = Math.max(0, Math.min(...own.map(({ at }) => at)) - AROUND - index)
    const to = Math.max(...own.map(({ end }) => end)) + AROUND - index
    return piece.length > 16 ? piece.slice(from, to) : piece
  })
  return pieces.filter(piece => !isChatter(piece))
}
