import { readFileSync, readdirSync } from 'node:fs'
import { learner, type Guess } from '../learn'
import { plainly, waysLike, waysOf } from '../ways'

/**
 * What owners ask every day, with the exact answer. Each entry of the text files has a name, the answer after ">", and
 * ways of asking it, a line each. Entries and ways can be added without touching code.
 */
interface Entry {
  answer: string
  ways: string[]
}

const here = new URL('.', import.meta.url)

export const readEntries = () =>
  readdirSync(here)
    .filter(file => file.endsWith('.txt'))
    .flatMap(file =>
      readFileSync(new URL(file, here), 'utf8')
        .split(/^# /m)
        .slice(1)
        .map((part): Entry => {
          const [, answer = '', ...ways] = part.trim().split('\n')
          return { answer: answer.replace(/^> /, ''), ways: ways.filter(Boolean) }
        }),
    )

/** Any other text: it tells of an illness, or wants something looked up. */
const OTHER: Entry = { answer: '', ways: [] }
/** In less than this, words say little: "该买什么了" asks for no list for beginners. */
const LEAST_SAID = 6
/** "猫草怎么种": where nothing else comes near, this much is enough of it. */
const NEARLY_ALL = 0.7

/** What so few of all these ways have says nothing. */
const LEAST = 4
const ROUNDS = 1
const entriesLike = learner<Entry>(
  () => {
    const ways = readEntries().flatMap(entry => entry.ways.map(way => [entry, plainly(way)] as const))
    return [...ways, ...waysLike('urgent', 'ill', 'other').map(way => [OTHER, way] as const)]
  },
  LEAST,
  ROUNDS,
)

/** "松木砂和豆腐砂哪个好" is near to what is asked of tofu and clay, but says what nobody asks of these. */
const isThis = (text: string, { label, sure, shared }: Guess<Entry>) =>
  sure + shared / 2 > 1 || sure > 0.75 || (shared > HEARD && (sure > RATHER || (sure > NEAR && isAbout(text, label))))
const LIKELY = 0.4
const RATHER = 0.6
/** Where the whole is about the same, so much is enough. */
const NEAR = 0.3
/** Less shared than that, it's another thing: "仙人掌" is no medicine. */
const HEARD = 0.25

/** A few ways of a question tell what the whole is about. */
const SOME = 8
const isAbout = (text: string, { ways }: Entry) => {
  const about = topicOf(text)
  return ways.slice(0, SOME).filter(way => topicOf(way) === about).length > 1
}
const topicOf = (text: string) => waysOf(text)[0]!.label

/** So sure it knows the others, too: "小奶猫老吸我毯子" is no other question than "猫老吸毯子". */
const BEYOND_DOUBT = 0.99

const CERTAIN = { sure: 0.9, shared: 0.4 }

/** What makes another question of it: "小猫多久洗一次澡" and "多久洗一次澡". */
const TELLING = [
  '小猫|幼猫|奶猫',
  '老(?:猫|年|了|太|头)|岁',
  '怀[孕着云]|孕|宝宝|胎',
  '体外|外驱',
  '体内|内驱',
  '狂犬',
  '三联',
  '味|臭',
]
const isSame = (text: string, { label: { ways }, sure }: Guess<Entry>) =>
  sure > BEYOND_DOUBT ||
  TELLING.every(words => {
    const telling = new RegExp(words)
    const share = ways.filter(way => telling.test(way)).length / ways.length
    return telling.test(text) ? share > 0.05 : share < 0.5
  })

/** The exact answer to a text, if it is one of these questions; `least`: so sure it has to be. */
export const exactAnswer = (text: string, least = 0) =>
  answerIf(text, guess => guess.sure > least && isThis(text, guess))

/** The same, where next to nothing speaks against it: "年糕围着手机转圈找我妈，隔着屏幕也听得出是谁？" */
export const certainAnswer = (text: string) =>
  answerIf(text, ({ sure, shared }) => sure > CERTAIN.sure && shared > CERTAIN.shared)

/** The same, where the whole has to be about what that question is about. */
export const nearAnswer = (text: string, least: number) =>
  answerIf(text, ({ label, sure }) => sure > least && isAbout(text, label))

/** The same for whoever tells of no illness, though it sounds like one: "瘸了半天，现在跑得飞快，还用拍片子不". */
export function answerForWell(text: string) {
  const all = entriesLike(plainly(text))
  const other = all.find(({ label }) => label === OTHER)?.sure ?? 0
  const [likeliest] = all.filter(({ label }) => label !== OTHER)
  if (!likeliest) return
  const guess = { ...likeliest, sure: likeliest.sure / (1 - other) }
  return guess.sure > RATHER && guess.shared > HEARD && isSame(text, guess) ? guess.label.answer : undefined
}

/** The likeliest answer, for a text of which nothing else is known. */
export const likelyAnswer = (text: string) => answerIf(text, ({ sure }) => sure > LIKELY)

function answerIf(text: string, fits: (guess: Guess<Entry>) => boolean) {
  const [likeliest] = entriesLike(plainly(text))
  // "几岁算老猫" is short, and still all of a question.
  if (!likeliest || (text.length < LEAST_SAID && likeliest.shared < (likeliest.sure > BEYOND_DOUBT ? NEARLY_ALL : 1)))
    return
  return likeliest.label !== OTHER && fits(likeliest) && isSame(text, likeliest) ? likeliest.label.answer : undefined
}
