import { timeWords } from '../sentence/clock'
import type { Place, Read, Reading } from '.'

/** "忘记了，补一下" */
const CHATTER = /^(?:忘(?:记|了|写)*|补(?:一?下|记|上)?|先?帮?我?记一?[下笔]|了|给|\s)*$/
export const isChatter = (said: string) => CHATTER.test(said)

const SMALL_TALK = /^除了.{1,4}$|都?喂了啊?$|登记|注册|添丁|添了?一口|新成员|哈哈|可爱/

const PIECE = /[^\s，,。；;！!？?、…]+/g

/** The pieces of a text in which nothing was understood. */
export const unreadIn = (text: string, parts: readonly Place[]) =>
  [...text.matchAll(PIECE)].flatMap(({ 0: piece, index }) => {
    const known = parts.some(({ at, end }) => end > index && at < index + piece.length)
    // "昨天晚上忘记了"
    const rest = piece.replace(timeWords, '')
    return known || piece.length < 4 || isChatter(rest) || SMALL_TALK.test(piece) ? [] : piece
  })

/** Up to here a piece is told whole; of a longer one, what matters. */
const SHORT = 24

/**
 * What somebody should look over, as it was said: read the other way, it would have been written down otherwise. `tell` says
 * what becomes of a reading, which may differ only in what belongs together; this one became `told`.
 */
export function doubtsIn(
  text: string,
  { parts, others }: Read,
  told: string,
  tell: (reading: Reading, isLink: boolean) => string,
) {
  /**
   * Lists, or the words around it, have vouched for it since. But "拔牙后头一回吃罐头" names what wasn't done today, and
   * "干饭最积极，一碗粮见底了" the same meal twice.
   */
  const isSettled = (place: Place) =>
    parts.some(
      ({ is, at, end, sure, said }) =>
        sure === 1 &&
        at <= place.at &&
        end >= place.end &&
        !(is === '吃' && /^[早午中晚吃喂干饭粮餐]{1,2}$/.test(said)) &&
        !(is === '病' && /^[完了之以]*后/.test(text.slice(end))),
    )
  const places = others().flatMap(({ places, reading }) =>
    (places.length === 1 && isSettled(places[0]!)) || tell(reading, places.length > 1) === told ? [] : places,
  )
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
  // "前天忘记写了"
  return pieces.filter(piece => !isChatter(piece.replace(timeWords, '')))
}
