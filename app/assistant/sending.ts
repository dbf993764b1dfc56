import { computed, nextTick } from 'vue'
import { tellFailure } from '../core/useAction'
import { remainingQuestions } from './askCount'
import { conversation, messageLists, modeNames, say, type Mode } from './conversation'
import type { DoctorCatMessage } from './messages'
import { currentMode, modes } from './modes'

export interface Outgoing {
  text: string
  /** A path on this phone, or an address that the host gave it before. */
  image?: string
  mode?: Mode
  /** The message that didn't arrive, when it is sent once more. */
  again?: DoctorCatMessage
}

/** Only answers that are written bit by bit can be stopped, and only where one reads them. */
export const showStopButton = computed(() => Boolean(conversation.answer?.message.isStreaming && currentMode().written))

export const handleAbortStream = () => conversation.answer?.stop()

/** Why this can't be sent; empty when there is nothing to send. */
function refusal({ text, image, mode = conversation.currentInputMode }: Outgoing) {
  const rules = modes[mode]
  const notReady = rules.refusal?.(image)
  if (notReady) return notReady
  if (!remainingQuestions()) return '今日提问次数已用完'
  if (image && !rules.picture) return '该模式下不支持图片，请切换到zar模式'
  if (image && text && rules.either) return rules.either
  return text || image ? undefined : ''
}

/** False when it stays where it was typed. The answer may still be on its way when it ends. */
export function handleSendMessage(outgoing: Outgoing) {
  if (conversation.isProcessing) return false
  const refused = refusal(outgoing)
  if (refused !== undefined) {
    if (refused) say(refused)
    return false
  }
  void send(outgoing)
  return true
}

async function send({ text, image, mode = conversation.currentInputMode, again }: Outgoing) {
  conversation.isProcessing = true
  try {
    await modes[mode].send(text, image, again)
  } catch (error) {
    tellFailure(error, '发送失败，请重试')
  } finally {
    conversation.isProcessing = false
  }
}

/** Sends a message that didn't arrive once more, in the mode in which it was written. */
export function handleRetryMessage(message: DoctorCatMessage) {
  const mode = modeNames.find(name => messageLists[name].includes(message))
  if (!mode || !handleSendMessage({ text: message.content, image: message.imageUrl, mode, again: message })) return
  // Only now, so that the talk goes down to what has come. Where each message begins anew, it is gone already.
  void nextTick(() => {
    const place = messageLists[mode].indexOf(message)
    if (place >= 0) messageLists[mode].splice(place, 1)
  })
}
