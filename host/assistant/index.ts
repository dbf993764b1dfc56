import { stat } from 'node:fs/promises'
import { firstCharacters } from '../../api/characters'
import type { assistant, AnswerLine, Content } from '../../api/assistant'
import { Refusal, type Context, type Handlers } from '../core/context'
import { dayAfter } from '../core/time'
import type { Message } from '../mind/model'
import { petsIn } from '../mind/sentence/pets'
import { questionsOf, talk, type Question } from '../mind/talk'
import { ownPet, readPets } from '../pets'
import { chatTables, keepAnswer, keepQuestion, readChat, removeChat, withdrawQuestion } from './chat'
import {
  consultationTables,
  findConsultation,
  isKept,
  keepMessage,
  openConsultation,
  readConsultations,
  readMessages,
  removeConsultation,
  withdrawMessage,
} from './consultations'
import { countQuestion, questionTables } from './questions'

export const assistantTables = questionTables + chatTables + consultationTables

const GREETING = '嘿喵嘿，我是zor。关于毛孩子的事，想问什么就问吧，也可以发一张照片给我看看。'

const textOf = (content: Content) =>
  typeof content === 'string' ? content : (content.find(part => part.type === 'text')?.text ?? '')

/** The same content with other names for its pictures: the host keeps paths, and callers have addresses. */
const rename = (content: Content, name: (picture: string) => string): Content =>
  typeof content === 'string'
    ? content
    : content.map(part => (part.type === 'image_url' ? { ...part, image_url: name(part.image_url) } : part))

/** A picture as a model wants to get it. */
export async function dataOf(picture: string, { read }: Context) {
  const kind = picture.split('.').at(-1)!.replace('jpg', 'jpeg')
  return `data:image/${kind};base64,${(await read(picture)).toString('base64')}`
}

/** What was said before, the newest last. */
const asMessages = (entries: { role: string; content: Content }[]): Message[] =>
  entries
    .slice(0, 30)
    .toReversed()
    .map(({ role, content }) => ({ role: role === 'assistant' ? role : 'user', content: textOf(content) }))

const GOES_ON = 6 * 60 * 60
/** What was said in the last hours, also before midnight: a danger of the morning is over in the evening. */
const lately = (context: Context) =>
  [0, -1]
    .flatMap(days => readChat(context, dayAfter(context.time.day(context.now), days)))
    .filter(({ record_time = 0 }) => record_time > context.now / 1000 - GOES_ON)

/**
 * Writes an answer as it is thought, and hands over what was written, also when nobody read it to its end. On a full disk
 * zor answers all the same: a warning matters more than its copy.
 */
async function* write(question: Question, context: Context, keep: (answer: string, cut: boolean) => unknown) {
  let answer = ''
  let whole = false
  try {
    for await (const said of talk(question, context)) {
      if ('thought' in said) yield `[THINK]${said.thought}` as const
      else {
        answer += said.text
        yield `[RESP]${said.text}` as const
      }
    }
    whole = !context.gone.aborted
  } finally {
    context.db.ifRoom(() => keep(answer, !whole))
  }
}

const complete = (askcount: number) => `[COMPLETE]${JSON.stringify({ askcount })}` as const

export const assistantHandlers: Handlers<typeof assistant> = {
  '/voveruzore_cat/talk_point': () => ({ talk_content: GREETING, tag: 'W' }),
  '/voveruzore_cat/voveruzore_cat_basic_content': () => ({ resp_content: GREETING, tag: 'W' }),

  async *'/voveruzore_cat/doctor_cat_stream_qa'({ now_message, rag, entry_id }, context): AsyncGenerator<AnswerLine> {
    const again = context.db.ifRoom(() => withdrawQuestion(context, entry_id))
    const before = asMessages(lately(context))
    const text = textOf(now_message.content)
    const askcount = countQuestion(context, text, questionsOf(before), again)
    const [file] = context.files
    const picture = file && (await context.keep('photos', file.path))
    if (picture) yield `[PICURL_LIST]${JSON.stringify([context.address(picture)])}`
    const content: Content = picture
      ? [
          { type: 'image_url', image_url: picture },
          { type: 'text', text },
        ]
      : text
    const record = context.db.ifRoom(() => keepQuestion(context, content, entry_id))
    if (record) yield `[RECORD_ID]${record}`
    const pictures = picture ? [await dataOf(picture, context)] : []
    const question = { text, pictures, before, pets: readPets(context), thorough: rag === 1 }
    yield* write(question, context, (answer, cut) => record && keepAnswer(context, record, answer, cut))
    yield complete(askcount)
    yield '[DONE]'
  },

  async *'/voveruzore_cat/doctor_cat_consultation'(
    { petid, now_message, entry_id, conv_id, hp_start_date = '', hp_end_date = '' },
    context,
  ) {
    const asked = context.db.ifRoom(() => withdrawMessage(context, entry_id))
    const content = rename(now_message.content, context.path)
    const text = textOf(content)
    const known = conv_id ?? asked
    const before = known ? asMessages(readMessages(context, known).before_contents) : []
    const askcount = countQuestion(context, text, questionsOf(before), asked !== undefined)
    const pet = ownPet(context, petid)
    const name = firstCharacters(text, 20) || `${pet.petname}的问诊`
    const opening = { name, petid, petname: pet.petname, hp_start_date, hp_end_date }
    const found = known ? findConsultation(context, known) : undefined
    const consultation = found ?? opening
    const kept = context.db.ifRoom(() => {
      const id = found?.conv_id ?? openConsultation(context, opening)
      return { id, message: keepMessage(context, id, 'user', content, { entry_id }) }
    })
    // First of all: whoever stops the answer goes on in the same consultation.
    if (kept) yield `[CONV_DATA]${JSON.stringify({ conv_id: String(kept.id), conv_name: consultation.name })}`

    const seen = typeof content === 'string' ? [] : content.flatMap(part => ('image_url' in part ? part.image_url : []))
    const pictures = await Promise.all(seen.map(picture => dataOf(picture, context)))
    const { hp_start_date: first, hp_end_date: last } = consultation
    // Whoever names another of their pets asks about that one, of which the report says nothing.
    const named = petsIn(text, readPets(context))
    const others = named.filter(({ petid }) => petid !== pet.petid)
    const report = first && last && (!others.length || named.length > others.length) ? { first, last } : undefined
    yield* write(
      { text, pictures, before, pets: [pet, ...others], report },
      context,
      (answer, cut) =>
        answer && kept && isKept(context, kept.message) && keepMessage(context, kept.id, 'assistant', answer, { cut }),
    )
    yield complete(askcount)
    yield '[DONE]'
  },

  async '/voveruzore_cat/voveruzore_cat_free_qa'({ now_message }, context) {
    const text = textOf(now_message.content)
    const askcount = countQuestion(context, text)
    const pictures = await Promise.all(
      context.files.map(async file => dataOf(await context.keep('photos', file.path), context)),
    )
    let resp_content = ''
    // It goes out in one piece, so nobody watches it being written.
    const atOnce = { ...context, settings: { ...context.settings, writingPace: 0 } }
    for await (const said of talk({ text, pictures, pets: readPets(context) }, atOnce))
      if ('text' in said) resp_content += said.text
    return { resp_content, tag: 'S', askcount }
  },
  async '/asr/recognize'(_, { files, speech }) {
    if (!speech) throw new Refusal('我还听不懂语音，打字告诉我吧', 501)
    const [recording] = files
    if (!(await stat(recording!.path)).size) throw new Refusal('没有录到声音，请再说一次')
    return { result: await speech(recording!) }
  },

  '/voveruzore_cat/get_history_conversation_of_voveruzore_cat'({ lastestdate }, context) {
    const before_contents = readChat(context, lastestdate).map(entry => ({
      ...entry,
      content: rename(entry.content, context.address),
    }))
    return { before_contents }
  },
  '/voveruzore_cat/delete_chat_record'({ record_id_list }, context) {
    removeChat(context, record_id_list)
    return {}
  },

  '/voveruzore_cat/get_consultations': ({ last_token }, context) => readConsultations(context, last_token),
  '/voveruzore_cat/get_consultation_history'({ conv_id, last_token }, context) {
    const { before_contents, ...rest } = readMessages(context, conv_id, last_token)
    return {
      before_contents: before_contents.map(entry => ({ ...entry, content: rename(entry.content, context.address) })),
      ...rest,
    }
  },
  '/voveruzore_cat/delete_consultation'({ conv_id }, context) {
    removeConsultation(context, conv_id)
    return {}
  },
}
