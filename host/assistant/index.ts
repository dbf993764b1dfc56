import type { assistant, AnswerLine, Content } from '../../api/assistant'
import type { Context, Handlers } from '../context'
import type { Message } from '../mind/model'
import { talk, type Question } from '../mind/talk'
import { ownPet } from '../pets'
import { chatTables, keepAnswer, keepQuestion, readChat, removeChat } from './chat'
import {
  consultationTables,
  findConsultation,
  keepMessage,
  openConsultation,
  readConsultations,
  readMessages,
  removeConsultation,
} from './consultations'
import { countQuestion, questionTables } from './questions'

export const assistantTables = questionTables + chatTables + consultationTables

const GREETING = '嘿喵嘿，我是zor。关于毛孩子的事，想问什么就问吧，也可以发一张照片给我看看。'

const textOf = (content: Content) =>
  typeof content === 'string' ? content : (content.find(part => part.type === 'text')?.text ?? '')

/** Writes an answer as it is thought, and hands over what was written, also when nobody read it to its end. */
async function* write(question: Question, { model, gone }: Context, keep: (answer: string) => unknown) {
  let answer = ''
  try {
    for await (const said of talk(question, model, gone)) {
      if ('thought' in said) yield `[THINK]${said.thought}` as const
      else {
        answer += said.text
        yield `[RESP]${said.text}` as const
      }
    }
  } finally {
    keep(answer)
  }
}

const complete = (askcount: number) => `[COMPLETE]${JSON.stringify({ askcount })}` as const

export const assistantHandlers: Handlers<typeof assistant> = {
  '/voveruzore_cat/talk_point': () => ({ talk_content: GREETING, tag: 'W' }),
  '/voveruzore_cat/voveruzore_cat_basic_content': () => ({ resp_content: GREETING, tag: 'W' }),

  async *'/voveruzore_cat/doctor_cat_stream_qa'({ now_message, rag }, context): AsyncGenerator<AnswerLine> {
    const askcount = countQuestion(context)
    const [file] = context.files
    const picture = file && (await context.keep('photos', file.path))
    const text = textOf(now_message.content)
    if (picture) yield `[PICURL_LIST]${JSON.stringify([context.address(picture)])}`
    const before: Message[] = readChat(context, context.time.day(context.now))
      .slice(0, 10)
      .toReversed()
      .map(({ role, content }) => ({ role: role === 'your' ? 'user' : 'assistant', content: textOf(content) }))
    const record = keepQuestion(
      context,
      picture
        ? [
            { type: 'image_url', image_url: picture },
            { type: 'text', text },
          ]
        : text,
    )
    yield `[RECORD_ID]${record}`
    yield* write({ text, before, knowledge: [], thorough: rag === 1 }, context, answer =>
      keepAnswer(context, record, answer),
    )
    yield complete(askcount)
    yield '[DONE]'
  },

  async *'/voveruzore_cat/doctor_cat_consultation'(
    { petid, now_message, conv_id, hp_start_date = '', hp_end_date = '' },
    context,
  ) {
    const askcount = countQuestion(context)
    const { petname } = ownPet(context, petid)
    const text = textOf(now_message.content)
    const name = [...text].slice(0, 20).join('') || `${petname}的问诊`
    const consultation = conv_id
      ? findConsultation(context, conv_id)
      : { conv_id: openConsultation(context, { name, petid, petname, hp_start_date, hp_end_date }), name }
    const before: Message[] = readMessages(context, String(consultation.conv_id))
      .before_contents.toReversed()
      .map(({ role, content }) => ({ role: role === 'assistant' ? role : 'user', content: textOf(content) }))
    keepMessage(context, consultation.conv_id, 'user', now_message.content)
    yield* write(
      { text, before, knowledge: [] },
      context,
      answer => answer && keepMessage(context, consultation.conv_id, 'assistant', answer),
    )
    yield complete(askcount)
    yield `[CONV_DATA]${JSON.stringify({ conv_id: String(consultation.conv_id), conv_name: consultation.name })}`
    yield '[DONE]'
  },

  '/voveruzore_cat/get_history_conversation_of_voveruzore_cat'({ lastestdate }, context) {
    const before_contents = readChat(context, lastestdate).map(entry => ({
      ...entry,
      content:
        typeof entry.content === 'string'
          ? entry.content
          : entry.content.map(part =>
              part.type === 'image_url' ? { ...part, image_url: context.address(part.image_url) } : part,
            ),
    }))
    return { before_contents }
  },
  '/voveruzore_cat/delete_chat_record'({ record_id_list }, context) {
    removeChat(context, record_id_list)
    return {}
  },

  '/voveruzore_cat/get_consultations': ({ last_token }, context) => readConsultations(context, last_token),
  '/voveruzore_cat/get_consultation_history': ({ conv_id, last_token }, context) =>
    readMessages(context, conv_id, last_token),
  '/voveruzore_cat/delete_consultation'({ conv_id }, context) {
    removeConsultation(context, conv_id)
    return {}
  },
}
