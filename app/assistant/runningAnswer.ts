import { patience } from '../core/writing/keeper'
import { ApiError } from '../core/requests/client'
import { isUnanswered } from '../core/writing/edits'
import { createMessage, type DoctorCatMessage } from './messages'
import { parseLine, textPieces, type StreamEvent } from './streamEvents'

export interface Exchange {
  question: DoctorCatMessage
  /** Where question and answer stand. */
  list: DoctorCatMessage[]
  /** Sends the question, after whatever it needs first; stops when the signal says so. */
  lines(signal: AbortSignal): AsyncIterable<string>
  /** What a mode makes of an event beyond its text. */
  hear?(event: StreamEvent): void
  /** Hears why an answer failed, after it has been put away. */
  failed?(error: unknown): void
}

export interface RunningAnswer {
  readonly message: DoctorCatMessage
  readonly list: DoctorCatMessage[]
  /** Fulfilled when nothing more will come, whatever the reason. */
  readonly ended: Promise<void>
  handleStreamEvent(event: StreamEvent): void
  /** What was read so far stays. Afterwards nothing that still comes counts. */
  stop(): void
}

/** The last picture of a finished answer stays at least this long. */
const COMPLETE_SHOWN = 1000
const THINK_FADES = 450
/** Letters come one by one, the faster the more of them wait. Each step is drawn, so there are no more than 50 a second. */
const pace = (waiting: number) => (waiting < 18 ? 50 : 20)
const atOnce = (waiting: number) => (waiting > 60 ? 2 : 1)

/**
 * Puts a question and its answer into a list and writes the answer as it comes. Everything that belongs to the answer is
 * in here: its request, its timers and its end touch no other message.
 */
export function runAnswer({ question, list, lines, hear, failed }: Exchange): RunningAnswer {
  const message = createMessage({
    role: 'assistant',
    content: '',
    displayContent: '',
    isStreaming: true,
    avatar: 'thinking',
  })
  list.push(question, message)

  const request = new AbortController()
  const decode = textPieces()
  let running = true
  let completedAt = 0
  let typing: ReturnType<typeof setTimeout> | undefined
  let fading: ReturnType<typeof setTimeout> | undefined
  let letEnd: () => void
  const ended = new Promise<void>(resolve => (letEnd = resolve))

  function type() {
    typing = undefined
    const shown = message.displayContent!
    const waiting = message.content.slice(shown.length)
    if (!waiting) return
    message.displayContent = shown + Array.from(waiting.slice(0, 4)).slice(0, atOnce(waiting.length)).join('')
    typing = setTimeout(type, pace(waiting.length))
  }

  function showAll() {
    clearTimeout(typing)
    typing = undefined
    message.displayContent = message.content
  }

  function forgetThought(after = 0) {
    clearTimeout(fading)
    if (after) fading = setTimeout(forgetThought, after)
    else message.thinkText = undefined
  }

  function handleStreamEvent(event: StreamEvent) {
    if (!running) return
    const cleared = message.isComplianceClear
    if (event.type === 'THINK' && !cleared) message.thinkText = event.data
    if (event.type === 'RESP' && !cleared) {
      const text = decode(event.data)
      if (!text) return
      forgetThought()
      message.content += text
      typing ??= setTimeout(type)
    }
    if (event.type === 'CLEAR') {
      forgetThought()
      message.isComplianceClear = true
      message.content = textPieces()(event.data)
      showAll()
    }
    if (event.type === 'RECORD_ID' && event.data.trim()) question.recordId = message.recordId = event.data.trim()
    if (event.type === 'PICURL_LIST' && question.isUploading && event.data[0]) {
      question.imageUrl = event.data[0]
      question.isUploading = false
    }
    if (event.type === 'COMPLETE') {
      completedAt = Date.now()
      message.avatar = 'complete'
      showAll()
      forgetThought(THINK_FADES)
    }
    hear?.(event)
  }

  /** The answer is over; its picture may still have a moment to go. */
  function end() {
    running = false
    showAll()
    forgetThought()
    message.isStreaming = false
    question.isUploading = false
    const left = message.avatar === 'complete' ? COMPLETE_SHOWN - (Date.now() - completedAt) : 0
    if (left > 0) setTimeout(() => (message.avatar = undefined), left)
    else message.avatar = undefined
    letEnd()
  }

  function stop() {
    if (!running) return
    message.isAborted = true
    message.timestamp = Date.now()
    end()
    request.abort()
  }

  function fail(error: unknown) {
    end()
    // Words that were read stay, also those that took back an answer.
    if (message.content) {
      message.timestamp = Date.now()
      if (message.isComplianceClear) return
      message.isAborted = true
    } else {
      list.splice(list.indexOf(message), 1)
      question.sendFailed = true
    }
    failed?.(error)
  }

  /** Where the answer got lost before its first word, the question is sent again by itself. */
  async function listen(attempt = 0): Promise<void> {
    let heard = false
    try {
      for await (const line of lines(request.signal)) {
        heard = true
        const event = parseLine(line)
        if (event) handleStreamEvent(event)
        if (!running || event?.type === 'DONE') break
      }
      if (!running) return
      if (!completedAt) throw new ApiError('network', '网络连接失败')
      if (!message.content) throw new ApiError('server', '没有收到回答，请重试')
      message.timestamp = Date.now()
      end()
    } catch (error) {
      if (!running) return
      if (heard || attempt === patience.times || !isUnanswered(error)) return fail(error)
      await new Promise(resolve => setTimeout(resolve, patience.pause))
      if (running) await listen(attempt + 1)
    }
  }

  void listen()
  return { message, list, ended, handleStreamEvent, stop }
}
