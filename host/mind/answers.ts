import type { RecordKind } from '../../api/diary'
import type { PetRow } from '../pets'
import { alert, openings, warn } from './advice'
import { calmly } from './calm'
import { courtesyFor, withoutOpening } from './courtesies'
import { alarmIn } from './home/alarm'
import { tellCupboard } from './home/cupboard'
import type { Home } from './home/diary'
import { asksCondition, asksReport, LATELY, lookUp } from './home/lookUp'
import { ASKS_DIARY } from './home/own'
import type { Told } from './manner'
import { orderIn } from './orders'
import { helpFor } from './people'
import { asksOwn } from './precedence'
import { exactAnswer } from './questions'
import { dangerIn, graver, type Danger } from './sentence/danger'
import type { Span } from './sentence/days'
import { marksIn } from './sentence/marks'
import { petsIn } from './sentence/pets'
import { asks, readSentence, type Sentence } from './sentence/read'
import { lookupsIn } from './sentence/things'
import { bothAnswers } from './twoQuestions'
import { waysOf } from './ways'
import { heard, isClear, isQuestion, lookedUp } from './ways/heard'

export interface Asked {
  text: string
  /** What the same person asked before, the newest last. */
  before: string[]
  /** Those it can be about. */
  pets: PetRow[]
  /** The days of a report that belongs to it. */
  report?: Span
}

/** "布丁最近老掉毛正常吗" asks about the fur, and not how she has been. */
function withoutLately(sentence: Sentence, read: (text: string) => Sentence) {
  const { text, plain, marks } = sentence
  const rest = text.replace(LATELY, '')
  const isMeant =
    /[谁哪啥记写]|什么/.test(plain) ||
    marks.some(({ is, said }) => is === 'deed' || (is === 'verb' && /[吃喝]/.test(said))) ||
    asksCondition(plain)
  if (rest === text || isMeant || lookedUp(sentence) !== '查近况') return sentence
  const other = read(rest)
  return lookedUp(other) || waysOf(other.plain)[0]!.label.kind === 'other' ? sentence : other
}

/** What a question is about. "那年糕呢？" asks the same as before of somebody else. */
function understand({ text: said, before, pets, report }: Asked, home: Home) {
  // With a report at hand, "最近" means its days.
  const text = report ? said.replace(LATELY, '') : said
  const scene = { pets, usual: pets.slice(0, 3), now: home.now, time: home.time }
  const sentence = readSentence(text, scene)
  const short = /^那?.{1,12}呢[?？]?$/.test(text) && !sentence.marks.some(({ is }) => is === 'deed' || is === 'worry')
  const again = short ? before.findLast(each => !/呢[?？]?$/.test(each)) : undefined
  if (!again) return withoutLately(sentence, rest => readSentence(rest, scene))
  const [named, others] = [petsIn(text, pets), petsIn(again, pets)]
  const rest = named.length ? others.reduce((said, { petname }) => said.replaceAll(petname, ''), again) : again
  return readSentence(`${text.replace(/^那|呢[?？]?$/g, '')}${rest}`, scene)
}

/** What diary, cupboard and account book say about a question. */
export const recordsOn = (asked: Asked, home: Home) => lookUp(understand(asked, home), home, asked.report)

/** In so few characters single words say it all, if they are known. */
const SHORT = 14

/** How a question can be taken; the next one counts where the first says nothing. */
function readingsOf(asked: Asked, home: Home): [Sentence, ...Sentence[]] {
  const sentence = understand(asked, home)
  const short = sentence.plain.length < SHORT && !lookedUp(sentence) && !isClear(sentence)
  const byWords = short || asksReport(sentence.plain, asked.report)
  return byWords ? [sentence, heard(sentence)] : [heard(sentence)]
}

const HOW_MUCH = /^那么?(?=[^，,。它猫饭药]*[吃喝喂给])[^，,。它猫饭药]*(?:几|多少|多久)[^，,。饭药]{0,3}$/
/** "布丁能吃蓝莓吗？" and then "那一周能吃几次？" is still about that food. */
function withFood(text: string, before: readonly string[]) {
  const foodIn = (said = '') => marksIn(said).find(mark => mark.is === 'edible')?.said
  const food = HOW_MUCH.test(text) && !foodIn(text) ? foodIn(before.at(-1)) : undefined
  return food ? text.replace(/^那么?/, food) : text
}

/** Answers by rules, from what the host knows; nothing where it knows nothing. */
export function answer(said: Asked, home: Home): Told | undefined {
  const help = helpFor(said.text, said.pets)
  if (help) return { urgency: 'now', says: help }
  const asked = { ...said, text: withFood(withoutOpening(said.text), said.before) }
  const order = asked.report ? undefined : orderIn(asked.text, asked.pets)
  if (order && isCalm({ ...asked, text: order.rest }, home)) return order.told
  const told = answerWhole(asked, home)
  return told?.urgency === 'calm' ? (bothOf(told, asked, home) ?? told) : told
}

const isCalm = (asked: Asked, home: Home) =>
  !asked.text || urgentIn(readingsOf(asked, home)[0], asked, home).danger.urgency === 'calm'

function bothOf(whole: Told, asked: Asked, home: Home) {
  if (asked.report) return
  return bothAnswers(whole, asked.text, asked.pets, text => {
    const part = { ...asked, text }
    return { sentence: understand(part, home), told: answerWhole(part, home) }
  })
}

function answerWhole(asked: Asked, home: Home): Told | undefined {
  for (const sentence of readingsOf(asked, home)) {
    const told = answerTo(sentence, asked, home)
    if (told) return told
  }
}

/** "从柜顶跳下来一点声都没有": the whole sounds like no illness, whatever a word of it says. */
const soundsWell = (sentence: Sentence, { urgency }: Danger) =>
  // "猫被狗咬了" tells what has happened.
  (urgency !== 'now' || isQuestion(sentence)) &&
  waysOf(sentence.plain).every(
    ({ label, sure }) =>
      (label.kind !== 'urgent' || sure < 0.25) && (label.kind !== 'ill' || urgency !== 'now' || sure < 0.4),
  )
const CERTAIN = 0.88

function answerTo(sentence: Sentence, asked: Asked, home: Home): Told | undefined {
  const { pets, danger, alarm } = urgentIn(sentence, asked, home)
  const isPoison = sentence.marks.some(mark => mark.is === 'edible' && mark.verdict === 'poison')
  const known =
    !alarm && danger.signs.length && !isPoison && !asksOwn(sentence, asked.text, pets) && soundsWell(sentence, danger)
      ? exactAnswer(asked.text, CERTAIN)
      : undefined
  if (known) return { urgency: 'calm', says: known }
  const told =
    danger.urgency === 'calm'
      ? calmly(sentence, danger, pets, asked, home)
      : warn(danger, { home, pets, report: asked.report })
  if (!alarm) return told
  // Told already; the vet has to know it, too.
  if (told && graver(danger.urgency, alarm.urgency) === danger.urgency)
    return { ...told, notes: [alarm.said, ...(told.notes ?? [])] }
  // What can be done at home for something else would only hold them up.
  const { says = '', never = '', notes = [] } = told && (!danger.signs.length || alarm.urgency === 'today') ? told : {}
  const besides = danger.signs.length && says ? '这个也一起问问医生。' : ''
  return { ...alert(alarm), notes: [says, never, besides, ...notes] }
}

/** What can't wait: in what was said, and in the diaries of those whose health it is about. */
function urgentIn(sentence: Sentence, { text, pets: all, report }: Asked, home: Home) {
  const named = all.filter(pet => sentence.clauses.some(({ pets, guessed }) => !guessed && pets.includes(pet)))
  const pets = named.length ? named : all
  const found = dangerIn(sentence, pets, home.time.day(home.now))
  const danger =
    found.urgency === 'today' && ASKS_DIARY.test(sentence.plain) ? { ...found, urgency: 'calm' as const } : found
  const aboutHealth =
    danger.signs.length > 0 ||
    asksReport(sentence.plain, report) ||
    asksCondition(sentence.plain) ||
    lookupsIn(sentence).some(({ things }) => things.some(({ kind }) => bodily.has(kind)))
  const asksThings =
    asks(sentence, 'cost') ||
    courtesyFor(text) !== undefined ||
    (!danger.signs.length && tellCupboard(sentence.plain, home) !== undefined)
  const alarms = aboutHealth && !asksThings ? pets.flatMap(pet => alarmIn(home, pet) ?? []) : []
  return { pets, danger, alarm: alarms.find(({ urgency }) => urgency === 'now') ?? alarms[0] }
}

const bodily = new Set<RecordKind>(['eat', 'drink', 'medication', 'pupuniao', 'treatment'])

/** With what any answer has to begin, whoever writes it; empty where nothing is urgent. */
export function openingFor(asked: Asked, home: Home) {
  const { danger, alarm } = urgentIn(readingsOf(asked, home)[0], asked, home)
  return openings[graver(danger.urgency, alarm?.urgency ?? 'calm')]
}
