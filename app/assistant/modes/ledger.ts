import type { ModeRules } from '.'
import { later } from './later'

/** Entries of the account book are written, found and added up. */
export const ledger: ModeRules = {
  ...later,
  label: '记账管理',
  icon: 'calculator',
  picture: 'alone',
  either: '智能记账请只发文字或只发图片',
  example: () => ({ says: '可以像这样记账：', example: 'Tabiro餐盒66，纯净水一箱30，山姆花了1000' }),
}
