import type { ModeRules } from '.'
import { generateRequestId } from '../../core/requests/globalData'
import { apiPost } from '../../core/requests/client'
import { getLedgerClassNamesCached } from '../../ledger/categories/categories'
import { ledgerChanges } from '../../ledger/entries/entryEdits'
import { updateAskCount } from '../askCount'
import { askOnce } from '../conversation'
import { persistLedgerChatCache, refreshLedgerChat } from '../ledger/chat'
import LedgerAnswer from '../ledger/LedgerAnswer.vue'
import { readLedgerAnswer } from '../ledger/reading'
import { loadLedgerDeferredQuery } from '../ledger/results'
import { createUserMessage } from '../messages'
import { uploadLedgerImage } from '../pictureUploads'

declare module '../messages' {
  interface DoctorCatMessage {
    /** Names a question about money, so that one that is sent again writes nothing twice. */
    ledgerEntryId?: string
  }
}

const isAddress = (image: string) => /^https?:/.test(image)

const lookAgain = () => void refreshLedgerChat().catch(error => console.warn('[zor]', error))

/** Entries of the account book are written, found and added up. */
export const ledger: ModeRules = {
  label: '记账管理',
  icon: 'calculator',
  picture: 'alone',
  either: '智能记账请只发文字或只发图片',
  example: () => ({ says: '可以像这样记账：', example: 'Tabiro餐盒66，纯净水一箱30，山姆花了1000' }),
  enter: lookAgain,
  seen: lookAgain,
  Answer: LedgerAnswer,
  async send(text, image, again) {
    const question = createUserMessage(text, image)
    const entry_id = (question.ledgerEntryId = again?.ledgerEntryId ?? generateRequestId())
    await askOnce('ledger', question, async () => {
      const class_names = await getLedgerClassNamesCached().catch(() => ({}))
      if (image && !isAddress(image)) question.imageUrl = await uploadLedgerImage(image)
      question.isUploading = false
      const answer = await apiPost('/voveruzore_cat/parse_text2ledger', {
        user_input_text: text,
        class_names,
        entry_id,
        ...(image && { image_url: question.imageUrl }),
      })
      updateAskCount(answer.askcount)
      const message = readLedgerAnswer(answer)
      if (message.ledgerInsert) ledgerChanges.value++
      await loadLedgerDeferredQuery(message)
      return message
    })
    persistLedgerChatCache()
  },
}
