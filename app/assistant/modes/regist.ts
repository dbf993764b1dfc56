import type { ModeRules } from '.'
import { navigateTo } from '../../platform/pages'
import { askOnce, messageLists } from '../conversation'
import { createAssistantMessage, createUserMessage } from '../messages'
import { understand } from '../understanding'

/** A description has become a form, which takes it from there. */
let handedOver = false
function clearRegistListIfNeeded() {
  if (handedOver) messageLists.regist.length = 0
  handedOver = false
}

/** Opens the form of a new pet, filled with what was said of it. */
function sendRegistMessage(text: string) {
  messageLists.regist.length = 0
  return askOnce('regist', createUserMessage(text), async () => {
    const { regist_msg, words } = await understand('/voveruzore_cat/parse_text2regist', { user_input_text: text })
    if (!regist_msg) return createAssistantMessage(words || '未识别到宠物信息，请重试或手动填写')
    const prefill = encodeURIComponent(JSON.stringify(regist_msg))
    handedOver = await navigateTo(`/pages/pet-create/pet-create?source=doctor-cat&prefill=${prefill}`)
    if (!handedOver) throw new Error('跳转失败，请重试')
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
}
