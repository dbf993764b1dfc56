import { z } from 'zod'
import { Day, Seconds } from './diary'
import { endpoint } from './endpoint'
import { PetId } from './pets'

/** A message with a picture names it first; then comes the text, which may be empty. */
const ContentPart = z.union([
  z.object({ type: z.literal('image_url'), image_url: z.string().max(1000) }),
  z.object({ type: z.literal('text'), text: z.string().max(2000) }),
])
export type ContentPart = z.infer<typeof ContentPart>

const Content = z.union([z.string().max(2000), z.array(ContentPart).max(2)])
export type Content = z.infer<typeof Content>

const Question = <Role extends string>(role: Role) => z.object({ role: z.literal(role), content: Content })

/** How an answer travels. In its text a line break is a backslash and an n. */
export type AnswerLine =
  /** What is being thought, until the first word of the answer. */
  | `[THINK]${string}`
  /** The next piece of the answer. */
  | `[RESP]${string}`
  /** Takes the whole answer back and stands in its place. */
  | `[CLEAR]${string}`
  /** Where the question's pictures are kept, as a list in JSON. */
  | `[PICURL_LIST]${string}`
  /** Under which question and answer are kept. */
  | `[RECORD_ID]${string}`
  /** All is said: `askcount`, the questions of the day, in JSON. */
  | `[COMPLETE]${string}`
  | '[DONE]'

/** The consultation that a question opened: `conv_id` and `conv_name` in JSON. */
export type ConsultationLine = AnswerLine | `[CONV_DATA]${string}`

/** What was said before, as the host keeps it. */
export interface ChatEntry {
  role: 'your' | 'user' | 'assistant'
  content: Content
  /** In seconds. */
  record_time?: number
  /** Question and answer share it. */
  record_id?: number | string
  /** An answer that wasn't read to its end, or broke off. */
  is_aborted?: 1
}

export interface ConsultationConv {
  conv_id: string
  conv_name: string
  /** In seconds. */
  create_ts: number
  /** What the consultation is about: a pet, and perhaps the days of a health report. */
  refer_msg: { petid: string; petname: string; hp_start_date: string; hp_end_date: string }
}

interface Page {
  has_next: 0 | 1
  last_token: string
}

const conv_id = z.string().max(40)
/** The same for a question that is sent again, because its answer got lost: it takes the place of the first. */
const entry_id = z.string().min(1).max(100).optional()
const last_token = z.string().max(100).optional()

export const assistant = {
  /** The greeting for a day without a conversation. */
  '/voveruzore_cat/talk_point': endpoint(
    { talk_point: z.enum(['start', 'end']), agent: z.literal('zor') },
    { family: true },
  ).replies<{ talk_content: string | string[]; tag?: string }>(),
  '/voveruzore_cat/voveruzore_cat_basic_content': endpoint({ ask_type: z.string().max(50) }, { family: true }).replies<{
    resp_content: string
    tag?: string
  }>(),

  /** A question of the free chat. `rag` 1 asks for the thorough way of answering. */
  '/voveruzore_cat/doctor_cat_stream_qa': endpoint(
    {
      timestamp: Seconds,
      now_message: Question('your'),
      rag: z.union([z.literal(0), z.literal(1)]).default(0),
      entry_id,
    },
    { files: 'images', family: true },
  ).streams<AnswerLine>(),
  /** A question about one pet. Without `conv_id` it opens a consultation. Its picture is kept already. */
  '/voveruzore_cat/doctor_cat_consultation': endpoint(
    {
      petid: PetId,
      now_message: Question('user'),
      entry_id,
      conv_id: conv_id.optional(),
      hp_start_date: Day.optional(),
      hp_end_date: Day.optional(),
    },
    { files: 'images', family: true },
  ).streams<ConsultationLine>(),

  /** A question answered in one piece, without a conversation around it. */
  '/voveruzore_cat/voveruzore_cat_free_qa': endpoint(
    {
      timestamp: Seconds,
      now_message: Question('your'),
      title: z.string().max(200).default(''),
      before_taglist: z.array(z.string().max(20)).max(100).default([]),
    },
    { files: 'images', family: true, notes: 'once' },
  ).replies<{ resp_content: string; tag: string; askcount: number }>(),
  /** Says what was said: bare sound of 16 kHz and one channel, or a file that shows by its name what it is. */
  '/asr/recognize': endpoint({}, { file: 'audio', family: true }).replies<{ result: string }>(),

  /** The free chat of one day, newest first. */
  '/voveruzore_cat/get_history_conversation_of_voveruzore_cat': endpoint(
    { lastestdate: Day },
    { family: true },
  ).replies<{ before_contents: ChatEntry[] }>(),
  /** Each id takes a question and its answer along. */
  '/voveruzore_cat/delete_chat_record': endpoint(
    { record_id_list: z.array(z.string().max(40)).min(1).max(200) },
    { family: true },
  ).writes<{}>(),

  '/voveruzore_cat/get_consultations': endpoint({ last_token }, { family: true }).replies<
    { conv_list: ConsultationConv[] } & Page
  >(),
  '/voveruzore_cat/get_consultation_history': endpoint({ conv_id, last_token }, { family: true }).replies<
    { before_contents: ChatEntry[] } & Page
  >(),
  '/voveruzore_cat/delete_consultation': endpoint({ conv_id }, { family: true }).writes<{}>(),
}
