import type { ModeRules } from '.'
import { topPage } from '../../platform/pages'
import { askOnce, conversation, messageLists } from '../conversation'
import { createAssistantMessage, createUserMessage } from '../messages'
import { handOver, wasHandedOver } from '../regist/handOver'
import RegistAnswer from '../regist/RegistAnswer.vue'
import { understand } from '../understanding'

/** A description that has become a form goes on there. */
function clearRegistListIfNeeded() {
  if (wasHandedOver()) messageLists.regist.length = 0
}

/** Opens the form of a new pet, filled with what was said of it; for whoever has gone on meanwhile, once they ask. */
function sendRegistMessage(text: string) {
  messageLists.regist.length = 0
  const page = topPage.value
  const waits = () =>
    topPage.value === page && conversation.showChatWindow && conversation.currentInputMode === 'regist'
  return askOnce('regist', createUserMessage(text), async () => {
    const { regist_msg, words } = await understand('/voveruzore_cat/parse_text2regist', { user_input_text: text })
    if (!regist_msg) return createAssistantMessage(words || '未识别到宠物信息，请重试或手动填写')
    if (waits()) return handOver(regist_msg, words)
    const said = ['资料已经整理好，确认后即可保存', words].filter(Boolean).join('。')
    return Object.assign(createAssistantMessage(said), { newPet: regist_msg })
  })
}

/** A pet is registered from a description. */
export const regist: ModeRules = {
  label: '宠物注册',
  icon: 'pawprint',
  example: pet => ({
    says: '可以像这样描述：',
    example: `${pet}是一只布偶猫弟弟，已绝育，生日是6月1日，体重6.3kg，对牛肉过敏，喜欢鸡肉。`,
  }),
  send: sendRegistMessage,
  shown: clearRegistListIfNeeded,
  Answer: RegistAnswer,
}
