import type { ModeRules } from '.'
import SearchAnswer from '../search/SearchAnswer.vue'
import { sendSearchMessage } from '../search/searching'

/** The diary is searched in one's own words. */
export const search: ModeRules = {
  label: '智能查询',
  icon: 'magnifyingglass',
  example: pet => ({ says: '可以像这样查询：', example: `${pet}昨天吃了什么，喝了什么？` }),
  send: sendSearchMessage,
  Answer: SearchAnswer,
}
