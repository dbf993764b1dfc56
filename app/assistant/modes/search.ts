import type { ModeRules } from '.'
import { later } from './later'

/** The diary is searched in one's own words. */
export const search: ModeRules = {
  ...later,
  label: '智能查询',
  icon: 'magnifyingglass',
  example: pet => ({ says: '可以像这样查询：', example: `${pet}昨天吃了什么，喝了什么？` }),
}
