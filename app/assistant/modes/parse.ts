import type { ModeRules } from '.'
import ParseAnswer from '../parse/ParseAnswer.vue'
import ParseConfirmPanel from '../parse/ParseConfirmPanel.vue'
import { sendParseMessage } from '../parse/parsing'

/** Words become records of the diary. */
export const parse: ModeRules = {
  label: '智能录入',
  icon: 'square.and.pencil',
  example: pet => ({ says: '可以像这样录入：', example: `${pet}今天吃了鸡肉冻干，刷了次牙，还玩了会逗猫棒。` }),
  send: sendParseMessage,
  Answer: ParseAnswer,
  Panel: ParseConfirmPanel,
}
