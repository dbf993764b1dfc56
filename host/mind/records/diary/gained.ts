import { NUMBER } from '../../sentence/numbers'
import { weighedIn } from '../events'

const GAINED = new RegExp(`([胖重涨长]|增[加重]?)了(${NUMBER}\\s*(?:公斤|千克|kg|斤|两|克|g)半?)(?!肉)`, 'i')
const LOST = new RegExp(`([轻瘦减掉])了(${NUMBER}\\s*(?:公斤|千克|kg|斤|两|克|g)半?)(?!肉)`, 'i')
/** "比上个月重了200克": nobody weighed it last then. */
const SINCE = /比(?!上[次回]|之前|以前|原来)|[年月周]|礼拜|星期|最近|这阵|以来|夏天|冬天/

/** "年糕3.7，小黑没变" */
const SAME = /^(?:体重)?(?:还是)?(?:没变化?|没胖没瘦|一两没[多少变]|[跟和]上[次回]一样)$/

/** "胖了一百克", "比上次轻了二两": by how much it weighs more than the last time, in kilograms. */
export function gainedIn(said: string) {
  if (SAME.test(said)) return 0
  if (SINCE.test(said)) return
  const [, , more] = GAINED.exec(said) ?? []
  const [, , less] = LOST.exec(said) ?? []
  const much = more ?? less
  // "二两" is a tenth of a kilogram.
  const kilograms = much && (much.endsWith('两') ? (weighedIn(much.replace(/两$/, '斤')) ?? 0) / 10 : weighedIn(much))
  return kilograms ? (more ? kilograms : -kilograms) : undefined
}
