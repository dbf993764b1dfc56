import { setTimeout as sleep } from 'node:timers/promises'
import type { Context } from '../core/context'
import type { PetRow } from '../pets'
import { personaOf } from '../settings'
import { answer, openingFor, recordsOn, type Asked } from './answers'
import { tellCondition, tellLast, type Home } from './home/diary'
import { describePet } from './home/profile'
import { inManner, mannerFor } from './manner'
import { LISTENS, moodIn } from './courtesies'
import type { Message } from './model'
import { helpFor } from './people'
import type { Span } from './sentence/days'
import { apart, type Said } from './thoughts'
import { waysOf } from './ways'

/** What zor is asked, and what it may know about it. */
export interface Question {
  text: string
  /** Pictures, as data that a model can see. */
  pictures?: string[]
  /** What was said before, the newest last. */
  before?: Message[]
  /** Those it can be about. */
  pets: PetRow[]
  /** The days of a health report that belongs to it. */
  report?: Span
  /** Rather thoroughly than quickly. */
  thorough?: boolean
}

const CHARACTER = `你是 zor，一只会照顾宠物的猫咪助手，用简体中文温和、简短地回答宠物主人的问题。
只依据你确实知道的事情回答；不确定时直接说明。出现紧急或持续的症状时，请主人尽快带宠物去医院。`

/** Answers as a person would write. What it can't answer it says so. */
export async function* talk(question: Question, context: Context): AsyncGenerator<Said> {
  const { thorough, pets, pictures = [] } = question
  if (thorough)
    yield { thought: `${pictures.length ? '先看看照片，再' : '先'}翻翻${pets[0]?.petname ?? ''}最近的日记……` }
  // Whoever is in danger gets the number to call, and no guess of a model.
  yield* context.model && !helpFor(question.text, pets) ? byModel(question, context) : byRules(question, context)
}

async function* byModel(question: Question, { model, gone, ...home }: Context): AsyncGenerator<Said> {
  const { text, pictures = [], before = [] } = question
  const content = pictures.length
    ? [...pictures.map(url => ({ type: 'image_url' as const, image_url: { url } })), { type: 'text' as const, text }]
    : text
  const persona = personaOf(home)
  const opening = openingFor({ text, before: [], pets: question.pets }, home)
  const begun = opening && `你的回答已经以“${opening}”开头，接着往下说：路上怎么做，什么不能做。`
  const system = [CHARACTER, persona ? mannerFor(persona) : '', ...factsFor(question, home), begun]
    .filter(Boolean)
    .join('\n')
  if (opening) yield { text: opening }
  yield* apart(model!([{ role: 'system', content: system }, ...before, { role: 'user', content }], gone))
}

/** What the host knows that may help with a question. */
function factsFor({ text, pets, report }: Question, home: Home) {
  const today = home.time.day(home.now)
  const asked: Asked = { text, before: [], pets, report }
  return [
    `今天是${today}。`,
    ...pets.flatMap(pet => [
      describePet(pet, today),
      tellCondition(home, pet, report),
      tellLast(home, pet, { kind: 'vaccinum' }),
      tellLast(home, pet, { kind: 'insectrepellent' }),
    ]),
    recordsOn(asked, home) ?? '',
  ].filter(Boolean)
}

const words = new Intl.Segmenter('zh', { granularity: 'word' })
const UNKNOWN = `这个我还不懂，不敢乱说。

可以换个说法问我，比如“今天吃了多少”“多久驱一次虫”。`
const CALL = `**先打电话给医院。**这个我判断不了，不敢乱说。告诉医生它现在什么样子、从什么时候开始的，拍段视频更清楚。`

const asks =
  /怎么|咋|什么|啥|多少|多久|哪|谁|几[个天次岁点]|能不能|要不要|是不是|会不会|有没有|还是|[吗呢吧?？]|[不没伐][啊呀]?[。！!~～]*$/
/** Nobody tells that something hurts their cat only to hear that they should say it otherwise. */
const soundsIll = (text: string) =>
  waysOf(text).reduce((sum, { label, sure }) => sum + (['urgent', 'ill'].includes(label.kind) ? sure : 0), 0) > 0.4
function unknownTo(text: string) {
  // "怎么这么可爱" asks nothing.
  const wonders = asks.test(text.replace(/怎么[^，,。]{0,3}[这那]么|没(?:什么|啥)|[跟找]谁[说讲]/g, ''))
  return (wonders ? undefined : moodIn(text)) ?? (soundsIll(text) ? CALL : wonders ? UNKNOWN : LISTENS)
}

async function* byRules({ text, pictures, before = [], pets, report }: Question, context: Context) {
  const questions = before.flatMap(({ role, content }) => (role === 'user' ? String(content) : []))
  const known = text ? answer({ text, before: questions, pets, report }, context) : undefined
  const answered = known ? inManner(known, personaOf(context)) : text && unknownTo(text)
  const unseen = pictures?.length ? `照片我还看不懂，${known ? '只能先听你说的。' : '写几个字告诉我吧。'}` : ''
  const said = [answered, unseen].filter(Boolean).join('\n\n')
  for (const { segment } of words.segment(said)) {
    if (context.gone.aborted) return
    yield { text: segment }
    await sleep(context.settings.writingPace, undefined, { ref: false })
  }
}
