import type { PetRow } from '../../pets'
import { soughtIn } from '../records/diary/sought'
import { daysNamed, type Span } from '../sentence/days'
import { petsIn, whomIn } from '../sentence/pets'
import { plainOf } from '../sentence/read'
import { aboutOf, ASKS, clausesOf } from '../topics'
import type { Sought } from './mentions'
import { thingsIn, type Thing } from './things'

/** What somebody wants to know of their household. */
export interface Question {
  /** The name of its topic: what has to be looked up. */
  topic: string
  /** Whether it surely is. */
  sure: boolean
  text: string
  /** The same with "它" for every name. */
  plain: string
  /** Whom it is about: all, where nobody is named. */
  pets: PetRow[]
  isNamed: boolean
  /** What of a diary it speaks of: kinds of records, or what only remarks tell. */
  things: Thing[]
  sought?: Sought
  /** The days that it names. */
  span?: Span
}

/** "下次打针是几号" can only be asked of what lies ahead. */
const AHEAD = /下一?[次针回]/
/** So sure it has to be that a piece of a sentence asks for something by itself. */
const ALONE = 0.8
/** What can be asked for in any words: "上次打架是哪天". */
const BY_WORDS = new Set(['查上次', '查次数'])
const bestOf = (plain: string) => aboutOf(plain).topics.find(({ label }) => label.kind === 'records')!

/**
 * "布丁几岁了，体重多少" asks for two things; what the second leaves open is as in the first. `isSearch`: any words may
 * stand in a remark as they were said, "睡在洗手池里那条".
 */
export function questionsIn(said: string, pets: PetRow[], today: string, isSearch = false): Question[] {
  const pieces: { text: string; topic: string; sure: boolean }[] = []
  for (const text of clausesOf(said)) {
    const last = pieces.at(-1)
    // "明天去复查，把这两周的事捋一捋" asks once.
    const best = ASKS.test(text) || said.endsWith(text) ? bestOf(plainOf(text, pets)) : undefined
    const topic = best && best.sure > ALONE ? best.label.name : ''
    if (last && (!topic || !last.topic || last.topic === topic)) {
      last.text += `，${text}`
      last.topic ||= topic
    } else pieces.push({ text, topic, sure: true })
  }
  if (pieces.length < 2) {
    const { label, sure } = bestOf(plainOf(said, pets))
    pieces.splice(0, 1, { text: said, topic: label.name, sure: sure > ALONE })
  }
  let whom: PetRow[] | undefined
  let span: Span | undefined
  return pieces.map(({ text, topic: about, sure }) => {
    const plain = plainOf(text, pets)
    const topic = AHEAD.test(text) ? '查安排' : about
    const own = whomIn(text, pets)
    whom = (own?.open ? pets : own?.pets) ?? whom
    // "从上次驱虫到今天" asks of no today.
    span = daysNamed(text.replace(/到(?:今天|现在)/, ''), today)[0]?.span ?? span
    const things = thingsIn(plain)
    const found = soughtIn(plain, things.length > 0 || !(isSearch || BY_WORDS.has(topic)), today)
    // How much was eaten is told by the meals, and "哪天去的医院，就是拉肚子那回" by the visit.
    const isOther = found?.signs[0] === '不吃' || things.some(({ kind }) => kind === 'treatment')
    const sought = isOther ? undefined : found
    const isNamed = petsIn(said, pets).length > 0
    return { topic, sure, text, plain, pets: whom ?? pets, isNamed, things, sought, span }
  })
}
