import type { ModeRules } from '.'
import { later } from './later'

/** A pet is registered from a description. */
export const regist: ModeRules = {
  ...later,
  label: '宠物注册',
  icon: 'pawprint',
  example: pet => ({
    says: '可以像这样描述：',
    example: `${pet}是一只布偶猫弟弟，已绝育，生日是6月1日，体重6.3kg，对牛肉过敏，喜欢鸡肉。`,
  }),
}
