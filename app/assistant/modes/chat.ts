/*
 * Sets the rules of the free chat: what to show when history failed to load, which pictures to
 * refuse, and how a question is sent. Sending builds the question, streams the answer through ask,
 * and saves the conversation twice, once when the host has numbered the question and once when ask
 * is done.
 */
import { formatDate } from '../../core/values/dates'
import { generateRequestId } from '../../core/requests/globalData'
import { apiFile } from '../../core/requests/client'
import { apiLines } from '../../core/requests/lines'
import { fileAt } from '../../platform/files'
import { updateAskCount } from '../askCount'
import { ask, conversation, messageLists } from '../conversation'
import { dropTwin, historyMissing, loadHistoryMessages, saveChatHistory } from '../history'
import { createUserMessage, writeContent } from '../messages'
import { validateImageFormat, validateImageSize } from '../pictureChecks'
import type { ModeRules } from '.'

/** The free chat: whatever one would like to ask, with or without a picture. */
export const chat: ModeRules = {
  label: 'zar',
  icon: 'sparkle',
  written: true,
  loadEarlier: loadHistoryMessages,
  example: () =>
    historyMissing.value
      ? { says: '今天的对话没有加载出来。', example: '可以直接提问，或者关上再打开试试。' }
      : undefined,
  picture: 'beside text',
  // Only a picture with a file on this phone is checked; any other passes. The first failed check
  // gives the message, format before size.
  refusal(image) {
    const file = image && fileAt(image)
    if (!file) return
    return [validateImageFormat(image), validateImageSize(file.size)].find(({ valid }) => !valid)?.message
  },
  async send(text, image, again) {
    const question = createUserMessage(text, image)
    // Sending again reuses the earlier entryId, so the host can recognise the question; a new id
    // would make it another one.
    const entry_id = (question.entryId = again?.entryId ?? generateRequestId())
    // The same name goes into the message's content and onto the uploaded file, which ties the two
    // together.
    const fileName = image && `${formatDate(new Date(), 'YYYYMMDDHHmmss')}.png`
    await ask('text', {
      question,
      async *lines(signal) {
        // One that is sent again may lie on the host already.
        const filePath = image && (fileAt(image) ? image : await apiFile(image))
        yield* apiLines(
          '/voveruzore_cat/doctor_cat_stream_qa',
          {
            timestamp: Math.floor(Date.now() / 1000),
            now_message: { role: 'your', content: writeContent(text, fileName) },
            rag: conversation.ragMode,
            entry_id,
          },
          { signal, files: filePath ? [{ name: 'images', filePath, fileName }] : [] },
        )
      },
      hear({ type, data }) {
        if (type === 'COMPLETE') updateAskCount(data.askcount)
        if (type !== 'RECORD_ID') return
        // Goes before the save, or a copy brought in by the history would be stored beside the
        // question.
        dropTwin(question)
        // The host has the question: should the app end here, its answer can be fetched.
        saveChatHistory()
      },
    })
    // The earlier save left out the answer, as messages still streaming are not stored.
    saveChatHistory(messageLists.text)
  },
}
