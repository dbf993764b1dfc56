import { readFileSync, readdirSync } from 'node:fs'
import { learning, type learn, type Guess } from '../learn'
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
/** How sure it takes to answer only this, and how much surer than of the next one. */
const SURE = { alone: 0.5, apart: 0.2, certain: 0.95 }
/** In so few characters words say little: "吃了蟑螂" doesn't ask how to get rid of them. */
const SHORT = 8
/** Less than this is no question. */
const LEAST_SAID = 4

/** What only one of all these ways has says nothing. */
const LEAST = 2
function* lessons() {
  const ways = readEntries().flatMap(entry => entry.ways.map(way => [entry, plainly(way)] as const))
  yield
  const others = waysLike('urgent', 'ill', 'other').map(way => [OTHER, way] as const)
  return yield* learning<Entry>([...ways, ...others], LEAST)
}
const learned = lessons()
let ask: ReturnType<typeof learn<Entry>> | undefined
/** Learns a little more, and tells whether that was all. */
export function learnMore() {
  const step = ask ? undefined : learned.next()
  if (step?.done) ask = step.value
  return ask !== undefined
}
function entriesLike(text: string) {
  while (!ask) learnMore()
  return ask(plainly(text))
}

/** Whether a text is about what these ways of asking are about: "母猫怀孕多少天生" doesn't ask whether to keep a cat. */
function isAlike(text: string, { ways }: Entry) {
  const [about] = waysOf(text)
  return ways.slice(0, SOME).filter(way => waysOf(way)[0]!.label === about!.label).length > 1
}
const SOME = 25

/** What makes another question of it: "小猫多久洗一次澡" and "多久洗一次澡". */
const TELLING = ['小猫|幼猫|奶猫', '老|岁', '怀孕|孕妇', '体外|外驱', '体内|内驱', '狂犬', '三联', '味|臭']
const isSame = (text: string, { ways }: Entry) =>
  TELLING.every(words => {
    const telling = new RegExp(words)
    const share = ways.filter(way => telling.test(way)).length / ways.length
    return telling.test(text) ? share > 0.05 : share < 0.5
  })

/** The exact answer to a text, if it is one of these questions. */
export function exactAnswer(text: string) {
  if (text.length < LEAST_SAID) return
  const [likeliest, next] = entriesLike(text) as [Guess<Entry>, Guess<Entry>]
  const { label, sure } = likeliest
  if (label === OTHER || sure < SURE.alone || sure - next.sure < SURE.apart) return
  return isSame(text, label) && ((sure > SURE.certain && text.length > SHORT) || isAlike(text, label))
    ? label.answer
    : undefined
}
