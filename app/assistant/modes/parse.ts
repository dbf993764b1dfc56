import type { ModeRules } from '.'
import { later } from './later'

/** Words become records of the diary. */
export const parse: ModeRules = {
  ...later,
  label: '智能录入',
  icon: 'square.and.pencil',
  example: pet => ({ says: '可以像这样录入：', example: `${pet}今天吃了鸡肉冻干，刷了次牙，还玩了会逗猫棒。` }),
}
