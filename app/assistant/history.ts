import { ref } from 'vue'
import { formatDateCompact } from '../core/values/dates'
import { apiPost } from '../core/requests/client'
import { sameAccount } from '../core/session/session'
import { events } from '../platform/events'
import { storage } from '../platform/storage'
import { LIMITS } from './constants'
import { messageLists } from './conversation'
import { createAssistantMessage, createMessage, readHistory, type DoctorCatMessage } from './messages'

declare module '../platform/storage' {
  interface StoredValues {
    /** The free chat of today, as this phone keeps it. */
    doctorCatHistory: { messages: Stored[]; date: string }
    doctorCatWelcomeMessage: string
  }
}

export function trimMessageList(list: DoctorCatMessage[]) {
  if (list.length > LIMITS.MAX_MESSAGE_LIST_LENGTH) list.splice(0, list.length - LIMITS.KEEP_MESSAGE_LIST_LENGTH)
}

type Stored = Omit<DoctorCatMessage, 'id'>

/** What outlives the app of a message. A picture that never left the phone has no address that would. */
const stored = (message: DoctorCatMessage): Stored => {
  const { role, content, timestamp, recordId, isAborted, sendFailed, isPersistent, isComplianceClear } = message
  const imageUrl = /^https?:/.test(message.imageUrl ?? '') ? message.imageUrl : undefined
  const fields = { timestamp, recordId, isAborted, sendFailed, isPersistent, isComplianceClear, imageUrl }
  const given = Object.entries(fields).filter(([, value]) => value)
  return { role, content, ...Object.fromEntries(given) }
}

export function saveChatHistory(list = messageLists.text) {
  trimMessageList(list)
  // Without what was said before, it would hide that until tomorrow.
  if (!loaded) return
  const finished = list.filter(message => !message.isStreaming).map(stored)
  const messages = finished.filter(({ content, imageUrl }) => content || imageUrl)
  storage.set('doctorCatHistory', { messages, date: formatDateCompact() })
}

function storedHistory() {
  const history = storage.get('doctorCatHistory')
  return history?.date === formatDateCompact() ? history.messages.map(message => createMessage(message)) : []
}

let loaded = false
let loading: Promise<void> | undefined
/** The host is being asked for what was said today. */
export const historyComing = ref(false)
/** It couldn't be asked. */
export const historyMissing = ref(false)
events.on('accountChanged', () => {
  loaded = historyComing.value = historyMissing.value = false
  loading = undefined
})

/**
 * Brings today's free chat back, from this phone or else from the host, above whatever was said meanwhile. After a failure
 * it can be asked for again.
 */
export function loadHistoryMessages() {
  const mine = (loading ??= load()
    .catch(error => {
      console.warn('[zor]', error)
      historyMissing.value = loading === mine
    })
    .finally(() => loading === mine && (loading = undefined)))
  return mine
}

async function load() {
  if (loaded) return
  historyMissing.value = false
  const still = sameAccount()
  let earlier = storedHistory()
  const last = earlier.at(-1)
  const unanswered = last?.role === 'your' && !last.sendFailed ? last.recordId : undefined
  if (!last || unanswered) {
    historyComing.value = !last
    try {
      const answer = await apiPost(
        '/voveruzore_cat/get_history_conversation_of_voveruzore_cat',
        { lastestdate: formatDateCompact() },
        { repeatable: true },
      )
      const known = readHistory(answer.before_contents)
      if (!last) earlier = known
      // The app ended while it was being written.
      else earlier.push(...known.filter(({ role, recordId }) => role === 'assistant' && recordId === unanswered))
    } catch (error) {
      if (!last) throw error
    } finally {
      if (still()) historyComing.value = false
    }
  }
  if (!still()) return
  loaded = true
  const known = new Set(messageLists.text.map(message => message.recordId))
  messageLists.text.unshift(...earlier.filter(({ recordId }) => !recordId || !known.has(recordId)))
  if (messageLists.text.length) saveChatHistory()
  else await greet()
}

/** Today's chat may have come while a question was on its way, and held it already: then it stands above itself. */
export function dropTwin(question: DoctorCatMessage) {
  const list = messageLists.text
  const isTwin = ({ recordId }: DoctorCatMessage) => recordId && recordId === question.recordId
  const twins = list.slice(0, list.indexOf(question)).filter(isTwin)
  for (const twin of twins) list.splice(list.indexOf(twin), 1)
}

/** A day without a conversation begins with zor's greeting, which is fetched once. */
async function greet() {
  let greeting = storage.get('doctorCatWelcomeMessage')
  if (!greeting) {
    const reading = { repeatable: true }
    greeting = await apiPost('/voveruzore_cat/talk_point', { talk_point: 'start', agent: 'zor' }, reading).then(
      ({ talk_content }) => [talk_content].flat().join(''),
      async () =>
        (await apiPost('/voveruzore_cat/voveruzore_cat_basic_content', { ask_type: 'access_to_interface' }, reading))
          .resp_content,
    )
    storage.set('doctorCatWelcomeMessage', greeting)
  }
  if (greeting && !messageLists.text.length)
    messageLists.text.push(Object.assign(createAssistantMessage(greeting), { isPersistent: true }))
}
