import type { HostTime } from '../../core/context'
import type { PetRow } from '../../pets'
import { momentIn, timeWords, type Moment } from './clock'
import { meant } from './corrections'
import { daysIn, type Span } from './days'
import { marksIn, type Mark } from './marks'
import { AMOUNT } from './numbers'
import { whomIn, withoutNames, type Named } from './pets'
import type { Question } from './words/talk'

/** A piece of a sentence that tells one thing. What it leaves open is as in the one before. */
export interface Clause {
  text: string
  marks: Mark[]
  pets: PetRow[]
  /** Nobody said whom it is about. */
  guessed: boolean
  /** When it happened. */
  when: Moment
  /** The days that it names. */
  span?: Span
}

export interface Sentence {
  /** With numbers in one form, and what was corrected in its place. */
  text: string
  /** The same with "它" for every name. */
  plain: string
  marks: Mark[]
  clauses: Clause[]
}

/** Whether it is one of these questions. */
export const asks = ({ marks }: Pick<Sentence, 'marks'>, ...some: Question[]) =>
  marks.some(mark => mark.is === 'question' && some.includes(mark.question))

export interface Scene {
  pets: PetRow[]
  /** Whom it's about when nobody says so. */
  usual?: PetRow[]
  now: number
  time: HostTime
}

const DONE = '[吃喝喂刷洗梳剪玩拉尿吐称打驱换擦滴涂抹敷掏量消铲](?:了|过|完)'
const ADVERBS = '(?:还|又|也|再|然后|接着|顺便|并且?|就)*(?:[给帮]它*们?)?'
/** "吃了猫粮喝了水" tells two things without a comma. */
const another = new RegExp(`(?<![没不还又也再后着便且就给帮它们])(?=${ADVERBS}${DONE})`, 'g')
/** So does "洗了澡年糕刷了牙", as somebody speaks who sends it by voice, and "早上吃了罐头晚上吃了猫粮". */
const somebody = new RegExp(
  `(?<![和跟与、给帮它除]|${DONE})(?=(?:[给帮])?它+(?!它|们?自|们?的(?!有点|也|是|很|比较|还)))`,
  'g',
)
/** "喂完药了明早还有一顿" */
const tomorrow = /(?=明[天早晚]|后天|下个?(?:周|礼拜|星期|月))/g
const told = /(?<!除)[了过完]/
/** "布丁4.3kg年糕3.7kg" tells two things without a verb: each has a number of its own. */
const dates = /\d+\s*[年月日号点]|\d+[/-]\d+/g
const counts = (text: string) => {
  const rest = text.replace(timeWords, '').replace(dates, '')
  return /\d/.test(rest) || AMOUNT.test(rest)
}
const ENDS = /[，,。；;！!？?\n]/

/** Only whom, when or what: "布丁 罐头 80g" tells one thing. */
function isLabel(piece: string, from: number, marks: Mark[]) {
  let rest = piece
  for (const { is, at, end } of marks)
    if (is === 'deed' && at >= from && end <= from + piece.length)
      rest = rest.slice(0, at - from) + ' '.repeat(end - at) + rest.slice(end - from)
  return !rest
    .replace(timeWords, '')
    .replace(/[今昨前]天|\d+月\d+[日号]?/g, '')
    .replace(/[它和跟、给\s]/g, '')
}

/** "年糕便便正常" tells something without a "了". */
const isTold = (piece: string, from: number, marks: Mark[]) =>
  marks.some(
    ({ is, at, end, ...mark }) =>
      is === 'deed' && 'kind' in mark && mark.kind === 'pupuniao' && at >= from && end < from + piece.length,
  )

/** Where new pieces begin. */
function cutsIn(plain: string, marks: Mark[]) {
  const starts = (pattern: RegExp) => [...plain.matchAll(pattern)].map(({ index }) => index)
  // "玩了一上午" tells how long.
  const times = starts(timeWords).filter(at => !/[一整半]/.test(plain[at - 1] ?? ''))
  // "喂药了布丁" names the first there is.
  const others = starts(somebody).filter(at => /它|[两三四俩仨]只?|都|全/.test(plain.slice(0, at)))
  const begins = [...new Set([...starts(another), ...others, ...times, ...starts(tomorrow)])].sort((a, b) => a - b)
  const cuts = [0]
  for (let at = 1; at < plain.length; at++) {
    const [before, after] = [plain.slice(cuts.at(-1), at), plain.slice(at)]
    const apart = counts(before) && counts(after)
    const spaced = /\s/.test(plain[at - 1]!)
    if (ENDS.test(plain[at - 1]!) || (spaced && !isLabel(before, cuts.at(-1)!, marks))) cuts.push(at)
    // "盆也刷了" is one thing.
    else if (marks.some(mark => mark.is === 'deed' && mark.at < at && mark.end > at)) continue
    else if (
      begins.includes(at) &&
      (told.test(before) ||
        apart ||
        (others.includes(at) && !/^它+我/.test(after) && (/没|不/.test(after.slice(0, 12)) || /^它+是/.test(after))) ||
        (others.includes(at) && isTold(before, cuts.at(-1)!, marks)))
    )
      cuts.push(at)
  }
  return cuts
}

/** "把年糕的药喂给小黑了" */
const anothers = /的[^，,。了虫]{0,3}药(?![膏水])[^，,。了]{0,3}给/g
function mixedUp(text: string, pets: readonly Named[]): Mark[] {
  const name = (is: (petname: string) => boolean) => pets.find(({ petname }) => petname && is(petname))?.petname
  return [...text.matchAll(anothers)].flatMap(({ 0: said, index: at }) => {
    const [before, after] = [text.slice(0, at), text.slice(at + said.length)]
    const owner = name(petname => before.endsWith(petname))
    const taker = name(
      petname => after.startsWith(petname) && /^(?:$|[了喂吃一半两\s，,。])/.test(after.slice(petname.length)),
    )
    const isWrong = owner && taker && owner !== taker
    return isWrong ? { is: 'worry', worry: '喂错药', at, end: at + said.length, said, size: said.length } : []
  })
}

/** Reads a sentence once, for all who want to know something of it. */
export function readSentence(said: string, { pets, usual = pets, now, time }: Scene): Sentence {
  const today = time.day(now)
  const text = meant(said, pets, today)
  const plain = plainOf(text, pets)
  const marks = [...marksIn(plain), ...mixedUp(text, pets)].toSorted((a, b) => a.at - b.at)
  const cuts = cutsIn(plain, marks)
  let whom: ReturnType<typeof whomIn<PetRow>>
  let when: Moment | undefined
  let span: Span | undefined
  const clauses = cuts.flatMap((from, index): Clause[] => {
    const to = cuts[index + 1] ?? text.length
    const piece = text.slice(from, to).replace(/就?[，,。；;！!\s]*$/, '')
    if (!piece.trim()) return []
    // "都吃光了" goes on about the one before.
    const own = whomIn(piece, pets)
    // Of "俩猫今天吃了什么" nobody knows which two: all are told of.
    whom = (own?.open ? { pets } : own) ?? whom ?? (piece.includes('都') ? { pets } : undefined)
    when = momentIn(piece, now, time, when)
    span = daysIn(piece, today) ?? span
    return [
      {
        text: piece.trim(),
        marks: marks.filter(({ at }) => at >= from && at < to),
        pets: whom?.pets ?? usual,
        guessed: !whom,
        when: when ?? { day: today, at: now },
        span,
      },
    ]
  })
  return { text, plain, marks, clauses }
}

/** "复查了，石头没了" tells of no pebble. */
const KIDNEY_STONE = /(?<=(?:复查|体检|检查|b超|拍片).{0,20})石头/gi

/** Names mean nothing else: neither "年糕" nor "布丁" is food where cats are called so. */
export const plainOf = (text: string, pets: readonly Named[]) =>
  withoutNames(text, pets, '它', '它').replace(KIDNEY_STONE, '结石')
