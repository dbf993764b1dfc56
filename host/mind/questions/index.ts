import { readFileSync, readdirSync } from 'node:fs'
import type { Guess } from '../learn'
import { recaller } from '../recall'
import { plainly, waysLike, type Topic } from '../ways'

/**
 * What owners ask every day, with the exact answer. Each entry of the text files has a name, the answer after ">", and
 * ways of asking it, a line each. Entries and ways can be added without touching code.
 */
interface Entry {
  name: string
  /** What is only talk can't be wrong, and needs no heading. */
  isTalk: boolean
  /** How this app is used. */
  isAboutApp: boolean
  /** Told to whoever only tells something. */
  isJoke: boolean
  answer: string
  ways: string[]
}

const here = new URL('.', import.meta.url)
const TALK = ['feelings.txt', 'banter.txt']

/** "打呼噜跟我爸一样响，正常不" wants to know something, whatever is funny about it. */
const WONDERS =
  /正常|吗|[没不伐][?？]?$|怎么(?![这那]么)|咋|为[什啥]|[要能会行可用该]不[要能会行可用该]|可以|要紧|没事吧|多久|几[天次个]|哪|求|支.?招|办法|法子|真的假|吧[?？]?$|(.)[不没]\1/

export const readEntries = () =>
  readdirSync(here)
    .filter(file => file.endsWith('.txt'))
    .flatMap(file =>
      readFileSync(new URL(file, here), 'utf8')
        .split(/^# /m)
        .slice(1)
        .map((part): Entry => {
          const [name = '', answer = '', ...lines] = part.trim().split('\n')
          const ways = lines.filter(Boolean)
          return {
            name,
            isTalk: TALK.includes(file) || answer.includes('喵'),
            isAboutApp: file === 'app.txt',
            answer: answer.replace(/^> /, ''),
            ways,
            isJoke: file === 'banter.txt' && ways.filter(way => WONDERS.test(way)).length < ways.length / 3,
          }
        }),
    )

/** The answer of an entry, for whoever needs just that one. */
export const answerNamed = (name: string) => readEntries().find(entry => entry.name === name)?.answer

/** What stands around many questions and says nothing of them: "喂药有什么窍门", "我想知道猫能看到什么颜色". */
const FRAMES =
  /我?(?:就|只)?(?:想|要)(?:知道|问问?|请教|了解)(?:一?下)?|请问|问(?:一?下|问)|笑死|哈{2,}|救命|你说说?|帮我看看|谢谢|求(?:助|问|支招)/g
const TRICKS = /有(?:什么|啥|没有|没)(?:好|别的)?(?:窍门|诀窍|技巧|招|办法|法子|讲究)/g
const unframed = (text: string) => plainly(text).replace(TRICKS, '怎么').replace(FRAMES, '')

/** Any other text tells of an illness, or wants something looked up. */
const isEntry = (label: Entry | Topic): label is Entry => 'answer' in label

const guess = recaller<Entry | Topic>(() => [
  ...readEntries().flatMap(entry => entry.ways.map(way => [entry, unframed(way)] as const)),
  ...waysLike('urgent', 'ill', 'other'),
])

/** An answer asks about the same text several times. */
let last: { text: string; guesses: Guess<Entry | Topic>[] } | undefined
function labelsLike(text: string) {
  if (last?.text !== text) last = { text, guesses: withoutJokes(text, guess(text)) }
  return last.guesses
}

/** No joke for whoever asks, unless it was asked in just these words. */
function withoutJokes(text: string, guesses: Guess<Entry | Topic>[]) {
  if (!WONDERS.test(text)) return guesses
  return only(guesses, ({ label, shared }) => !isEntry(label) || !label.isJoke || shared > WORD_BY_WORD)
}
const WORD_BY_WORD = 0.9

/** Some guesses, as if there were no others. */
function only(guesses: Guess<Entry | Topic>[], isMeant: (guess: Guess<Entry | Topic>) => boolean) {
  const rest = guesses.filter(isMeant)
  const all = rest.reduce((sum, { sure }) => sum + sure, 0)
  return rest.map(guess => ({ ...guess, sure: guess.sure / all }))
}

/** How likely a question is the one it's taken for, as was found with four hundred of them. */
function chanceOf({ sure, shared }: Guess<unknown>) {
  const odds = (sure + SLIGHT) / (1 - sure + SLIGHT)
  return 1 / (1 + Math.exp(2.6 - 4.8 * shared) / odds ** 0.38)
}
const SLIGHT = 0.0001

/** In less than this, words say little: "该买什么了" asks for no list for beginners. */
const LEAST_SAID = 6
const isAll = ({ sure, shared }: Guess<unknown>) => shared === 1 || (sure > 0.9 && shared > 0.7)

/** What makes another question of it: "小猫多久洗一次澡" and "多久洗一次澡". */
const AGES = [/[小幼奶]猫|宝宝/, /老(?:猫|年|了|太|头)|岁/, /怀[孕着云]|孕|胎/]
/** And what does where it isn't said: "多久驱一次虫" asks of both kinds. */
const KINDS = [/无毛|没毛/, /体外|外驱/, /体内|内驱/]
function isSame(text: string, { ways }: Entry) {
  const shareOf = (words: RegExp) => ways.filter(way => words.test(way)).length / ways.length
  return (
    AGES.every(words => (words.test(text) ? shareOf(words) > 0.05 : shareOf(words) < 0.5)) &&
    KINDS.every(words => words.test(text) || shareOf(words) < 0.5)
  )
}

function entryIn([guess]: Guess<Entry | Topic>[], text: string, least: number) {
  if (!guess || chanceOf(guess) < least || (text.length < LEAST_SAID && !isAll(guess))) return
  const { label } = guess
  return isEntry(label) && isSame(text, label) ? label : undefined
}

const LIKELY = 0.6

/** The exact answer to a text, if it is one of these questions; `least`: how likely it has to be. */
export const exactAnswer = (text: string, least = LIKELY) => entryIn(labelsLike(unframed(text)), text, least)?.answer

/** "早饭那条记成小黑了" speaks of what stands in this app. */
const IN_APP = /[写记填选录输删][错重串漏反]|[记写存]成|头像|账本|日记[里本]/
/** The answer to a question about this app, and to no other. */
export function answerAboutApp(text: string) {
  const entry = entryIn(labelsLike(unframed(text)), text, IN_APP.test(text) ? EVEN : SURELY)
  return entry?.isAboutApp ? entry.answer : undefined
}
const SURELY = 0.8
const EVEN = 0.5

/** What a friend says to whoever asks for nothing; `other` where it is small talk that nobody has an answer to. */
export function answerSmallTalk(text: string, other?: string) {
  const all = labelsLike(unframed(text))
  const guesses = all.filter(({ label }) => isEntry(label) && label.isTalk)
  const sure = guesses.reduce((sum, guess) => sum + guess.sure, 0)
  if (sure < EVEN || WONDERS.test(text)) return
  const entry = entryIn([{ ...guesses[0]!, sure }], text, EVEN) ?? entryIn(all, text, MAYBE)
  return entry?.answer ?? (sure > CHATS ? other : undefined)
}
const CHATS = 0.6

/** The same as it is told: whoever may have asked something else sees to what this is the answer. */
export function tellExactly(text: string, least = LIKELY) {
  const guesses = labelsLike(unframed(text))
  const entry = entryIn(guesses, text, least)
  if (!entry || entry.isTalk) return entry?.answer
  const chance = chanceOf(guesses[0]!)
  if (chance > SURE) return entry.answer
  return chance < LIKELY
    ? `你是想问“${entry.name}”吧？\n\n${entry.answer}`
    : `${entry.answer}\n\n这里答的是“${entry.name}”，没答到点上就换个说法再问我。`
}
const SURE = 0.9
/** So likely is a question that is only near to it. */
export const MAYBE = 0.3

/** The same for whoever tells of no illness, though it sounds like one: "瘸了半天，现在跑得飞快，还用拍片子不". */
export function answerForWell(text: string) {
  const guesses = only(labelsLike(unframed(text)), ({ label }) => isEntry(label))
  return entryIn(guesses, text, LIKELY)?.answer
}
