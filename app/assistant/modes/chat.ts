import { updateAskCount } from '../askCount'
import { ask, conversation, messageLists } from '../conversation'
import { loadHistoryMessages, saveChatHistory } from '../history'
import { createUserMessage, writeContent } from '../messages'
import type { ModeRules } from '.'
import { apiLines } from '../../core/requests/lines'
import { formatDate } from '../../core/dates'

/** The free chat: whatever one would like to ask, with or without a picture. */
export const chat: ModeRules = {
  label: 'zar',
  icon: 'sparkle',
  written: true,
  loadEarlier: loadHistoryMessages,
  picture: 'beside text',
  async send(text, image) {
    const fileName = image && `${formatDate(new Date(), 'YYYYMMDDHHmmss')}.png`
    await ask('text', {
      question: createUserMessage(text, image),
      lines: signal =>
        apiLines(
          '/voveruzore_cat/doctor_cat_stream_qa',
          {
            timestamp: Math.floor(Date.now() / 1000),
            now_message: { role: 'your', content: writeContent(text, fileName) },
            rag: conversation.ragMode,
          },
          { signal, files: image ? [{ name: 'images', filePath: image, fileName }] : [] },
        ),
      hear: event => event.type === 'COMPLETE' && updateAskCount(event.data.askcount),
    })
    saveChatHistory(messageLists.text)
  },
}
