import { shallowReactive } from 'vue'
import { failureText } from '../core/failure'
import { ApiError } from '../core/requests/client'
import { isFamilyMode } from '../core/session/session'
import { events } from '../platform/events'
import { showNotice } from '../platform/notices'
import { storage } from '../platform/storage'
import { createTypingPlaceholder, type DoctorCatMessage } from './messages'
import { runAnswer, type Exchange, type RunningAnswer } from './runningAnswer'
import { keepUnsent } from './unsent'

declare module '../platform/storage' {
  interface StoredValues {
    doctorCatRagMode: RagMode
  }
}

/** "text" is the free chat. */
export const modeNames = ['text', 'regist', 'consultation', 'parse', 'search', 'storage', 'ledger'] as const
export type Mode = (typeof modeNames)[number]

/** 0 answers quickly, 1 thinks first. */
export type RagMode = 0 | 1

const start = () => ({
  currentInputMode: 'text' as Mode,
  /** What stands in the text field, and the picture beside it. */
  currentMessage: '',
  pendingImagePath: '',
  /** Something is being sent; for a streamed answer until its end. */
  isProcessing: false,
  /** The answer that is being written, whichever mode is on by then. */
  answer: undefined as RunningAnswer | undefined,
})

/** The one conversation of the app: it outlives its window, and ends with the account. */
export const conversation = shallowReactive({
  ...start(),
  showChatWindow: false,
  ragMode: storage.get('doctorCatRagMode') ?? (0 as RagMode),
})

/** Each mode's messages, the newest last. */
export const messageLists = Object.fromEntries(
  modeNames.map(mode => [mode, shallowReactive<DoctorCatMessage[]>([])]),
) as Record<Mode, DoctorCatMessage[]>

events.on('accountChanged', () => {
  conversation.answer?.stop()
  for (const mode of modeNames) messageLists[mode].length = 0
  Object.assign(conversation, start())
})

keepUnsent(
  'message',
  () => {
    const { currentMessage, pendingImagePath } = conversation
    return currentMessage || pendingImagePath ? { currentMessage, pendingImagePath } : undefined
  },
  message => Object.assign(conversation, message),
)

export const say = (title: string, duration = 2000) => showNotice({ title, duration })

/**
 * Asks, and writes the answer into the mode's list as it comes. Fulfilled when the answer has ended, whatever the reason;
 * a failure has been told by then.
 */
export async function ask(mode: Mode, exchange: Omit<Exchange, 'list' | 'failed'>) {
  const answer = runAnswer({ ...exchange, list: messageLists[mode], failed: tell })
  conversation.answer = answer
  await answer.ended
  if (conversation.answer === answer) conversation.answer = undefined
}

/**
 * The same for an answer that comes in one piece: dots stand in its place until the job has made it. What fails is told,
 * and its question can be sent again. Without a message the answer is shown elsewhere.
 */
export async function askOnce(mode: Mode, question: DoctorCatMessage, job: () => Promise<DoctorCatMessage | void>) {
  const list = messageLists[mode]
  const dots = createTypingPlaceholder()
  list.push(question, dots)
  const replaceDots = (...messages: DoctorCatMessage[]) => {
    const place = list.indexOf(dots)
    if (place >= 0) list.splice(place, 1, ...messages)
  }
  try {
    const answer = await job()
    replaceDots(...(answer ? [answer] : []))
  } catch (error) {
    replaceDots()
    // Asking again wouldn't help a family's sub-account.
    const forbidden = error instanceof ApiError && error.code === NOT_IN_A_FAMILY && isFamilyMode()
    question.sendFailed = !forbidden
    tell(error)
  } finally {
    question.isUploading = false
  }
}

const LIMIT_REACHED = 51002
const NOT_IN_A_FAMILY = 45001

function tell(error: unknown) {
  const { code, kind } = error instanceof ApiError ? error : {}
  const text =
    code === LIMIT_REACHED
      ? '今日提问次数已达上限，请明天再试'
      : kind === 'timeout'
        ? '请求超时，请检查网络'
        : failureText(error)
  if (text) say(text)
}

export function handleRagChange(value: RagMode) {
  conversation.ragMode = value
  storage.set('doctorCatRagMode', value)
}
