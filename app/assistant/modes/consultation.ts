import { generateRequestId } from '../../core/requests/globalData'
import { apiLines } from '../../core/requests/lines'
import { updateAskCount } from '../askCount'
import ConsultationHead from '../consultation/ConsultationHead.vue'
import ConsultationPanels from '../consultation/ConsultationPanels.vue'
import ConsultationSubject from '../consultation/ConsultationSubject.vue'
import {
  consultation as state,
  initializeConsultationMode,
  loadMoreConsultationHistory,
  nameConsultation,
} from '../consultation/consultation'
import { ask } from '../conversation'
import { createUserMessage, writeContent } from '../messages'
import { uploadConsultationImage } from '../pictureUploads'
import type { ModeRules } from '.'

/** A consultation about one pet, which goes on whenever its owner comes back to it. */
export const consultation: ModeRules = {
  label: 'AI问诊',
  icon: 'square.and.pencil',
  written: true,
  picture: 'beside text',
  example: pet => {
    if (!state.session) return
    const example = `${state.session.petname || pet}精神不好，耳温 39.8°C，最近食欲下降。`
    return { says: '可以像这样描述症状：', example }
  },
  refusal() {
    if (state.opening) return '正在加载...'
    if (!state.session) return '请先完成问诊设置'
    if (!state.session.petid) return '请先选择宠物'
  },
  enter: initializeConsultationMode,
  loadEarlier: loadMoreConsultationHistory,
  Head: ConsultationHead,
  Above: ConsultationSubject,
  Panel: ConsultationPanels,

  send(text, image, again) {
    const session = state.session!
    const { petid, convId, hpStartDate, hpEndDate } = session
    const question = createUserMessage(text, image)
    const entry_id = (question.entryId = again?.entryId ?? generateRequestId())
    return ask('consultation', {
      question,
      async *lines(signal) {
        // One that is sent again may have arrived the first time.
        if (image && !/^https?:/.test(image)) question.imageUrl = await uploadConsultationImage(image, signal)
        question.isUploading = false
        yield* apiLines(
          '/voveruzore_cat/doctor_cat_consultation',
          {
            petid,
            entry_id,
            now_message: { role: 'user', content: writeContent(text, question.imageUrl) },
            ...(convId && { conv_id: convId }),
            ...(hpStartDate && hpEndDate && { hp_start_date: hpStartDate, hp_end_date: hpEndDate }),
          },
          { signal },
        )
      },
      hear({ type, data }) {
        if (type === 'COMPLETE') updateAskCount(data.askcount)
        if (type === 'CONV_DATA') nameConsultation(session, String(data.conv_id ?? ''), data.conv_name)
      },
    })
  },
}
