import type { Message, Model } from './model'

/** What zor is asked, with what it may know about it. */
export interface Question {
  text: string
  /** Pictures, as data that a model can see. */
  pictures?: string[]
  /** What was said before, the newest last. */
  before?: Message[]
  /** What the host knows of the pets that it is about, in sentences. */
  knowledge: string[]
  /** Rather thoroughly than quickly. */
  thorough?: boolean
}

/** A bit of an answer; or a thought, which is read until the answer begins. */
export type Said = { text: string } | { thought: string }

const CHARACTER = `你是 zor，一只会照顾宠物的猫咪助手，用简体中文温和、简短地回答宠物主人的问题。
只依据你确实知道的事情回答；不确定时直接说明。出现紧急或持续的症状时，请主人尽快带宠物去医院。`

/** Answers as a person would write. What it can't answer it says so. */
export async function* talk(question: Question, model?: Model, signal?: AbortSignal): AsyncGenerator<Said> {
  if (!model) return yield* byRules(question)
  if (question.thorough) yield { thought: '先想一想……' }
  const { text, pictures = [], before = [], knowledge } = question
  const content = pictures.length
    ? [...pictures.map(url => ({ type: 'image_url' as const, image_url: { url } })), { type: 'text' as const, text }]
    : text
  const system = [CHARACTER, ...knowledge].join('\n')
  for await (const bit of model([{ role: 'system', content: system }, ...before, { role: 'user', content }], signal))
    yield { text: bit }
}

async function* byRules({ knowledge }: Question): AsyncGenerator<Said> {
  yield { text: '这个问题我还回答不了。' }
  if (knowledge.length) yield { text: `我知道的是：\n${knowledge.map(fact => `- ${fact}`).join('\n')}` }
}
