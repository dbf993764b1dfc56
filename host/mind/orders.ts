import { TO_REMIND } from './elsewhere'
import type { Told } from './manner'
import { exactAnswer } from './questions'
import { petsIn, type Named } from './sentence/pets'
import { plainOf } from './sentence/read'

/**
 * What somebody tells zor to do that only the app can. Whatever illness such an order speaks of is only to be written down:
 * "刚才记错了，吐的是小黑不是年糕".
 */

const TIME =
  '每|个|天|年|周|礼拜|星期|月|明|后|今|早上?|晚上?|中午|[上下]午|凌晨|傍晚|[半夜]夜里?|下|这|[一二两三四五六七八九十末\\d:：]|点|半|刻|分钟?|号|日|再?过|小时|钟头|之?后|左右|到时候?|到点|时间'
const ASKING = '你|请|麻烦|帮我?|给我|能不能|可以|能|记得|别忘了?|要|得|zor'
const CHORE =
  '(?:起来|起床|下楼|记得|别忘了?|去|来|[给帮]|\\s)*(?:它|猫|看|喂|铲|带|换|买|洗|滴|剪|刷|梳|打|遛|驱|量|称|收|取|拿|吃药|复查|体检|睡|关|开|加|倒|抹|擦|涂)'
/** "明早八点喊我给它喂药"; "它每天五点叫我起来喂饭" is no order, and neither is "医生叫我给它滴药". */
const REMIND = new RegExp(
  `(?<=^|[，,。；;！!？?\\s])(?:${TIME}|${ASKING}|\\s)*(?:提醒(?:一?下)?我|告诉我该|(?:喊|叫|催|监督)醒?(?:一?[声下])?我(?:一?[声下])?[\\s，,]*(?:${TIME}|\\s)*${CHORE})[^，,。；;！!？?\\s]*`,
)
const COMPLAINS = /困死|烦死|受不了|怎么办|咋办|咋整|吵醒|正常/

const MISTAKEN = /[记写填录输选点]错|[少多漏]记|写成|记成|(?:刚才|刚刚|上面|上一|那|这)[条笔]/
const NOT_BUT =
  /是([^，,。\s]+?)的?[，,\s]*(?:而?不是|又?不是)([^，,。\s]+)|不是([^，,。\s]+?)的?[，,\s]*(?:而?是|应该是)([^，,。\s]+)/
/** "记错了 刚才吃罐头的是小黑", "少记了一袋 应该是3袋" */
const IS = /是([^，,。\s]{1,6}?)的?$/
/** "上次买砂的钱记成收入了" */
const INSTEAD = /[记写填录选]成([^，,。\s]+?)了?$/
const ASKS = /[吗吧呢?？]$|对不对/
const MONEY = /[笔钱块元账价]/
const THINGS = /囤|库存|数量|柜|\d\s*[个罐袋包箱瓶盒支件]|[一二两三四五六七八九十]+[个罐袋包箱瓶盒支件]/

/** "把上次驱虫的日子往前挪一天" */
const MOVES = /^(?:帮我?|麻烦)*把[^，,。]*(?:日子|时间|日期)[^，,。]*(?:挪|改|调|换)(?![^，,。]*提醒)/
/** "猫砂没那么多，只剩两袋了，你改一下", "把罐头数量加5个" */
const PUT_RIGHT =
  /(?<!名字[^，,。]*)(?:改|更正|纠正)(?:一?下|过来)[吧嘛]?$|(?:数量|库存)[^，,。]{0,4}[加减改]\D{0,3}[\d一二两三四五六七八九十]/
function placeOf(text: string) {
  if (MONEY.test(text)) return exactAnswer('账记错了怎么改')
  return exactAnswer(THINGS.test(text) && !/[吃喂喝]/.test(text) ? '囤货数量记错了怎么改' : '日记写错了怎么改')
}
/** Where something is put right, by what was mistaken; nothing where nothing was. */
function correctionOf(text: string, pets: Named[]) {
  if (PUT_RIGHT.test(text)) return placeOf(text)
  if (MOVES.test(text)) return exactAnswer('日记写错了怎么改')
  const [, right, wrong, no, yes] = NOT_BUT.exec(text) ?? []
  const [, only] = IS.exec(text) ?? []
  const [, instead] = INSTEAD.exec(text) ?? []
  const one = right ?? yes ?? instead ?? only
  if (!one || !MISTAKEN.test(text) || ASKS.test(text)) return
  const isWhose = [one, wrong ?? no ?? one].every(each => petsIn(each, pets).length === 1)
  if (isWhose) return exactAnswer('记错猫了')
  if (one === only && !/应该|其实|实际/.test(text)) return
  return placeOf(text)
}

/** Where such an order can be carried out, and what else was said. */
export function orderIn(text: string, pets: Named[]): { told: Told; rest: string } | undefined {
  const correction = correctionOf(text, pets)
  if (correction) return { told: { urgency: 'calm', says: correction }, rest: '' }
  const plain = plainOf(text, pets)
  const [order] = (!COMPLAINS.test(plain) && REMIND.exec(plain)) || []
  return order === undefined
    ? undefined
    : { told: { urgency: 'calm', says: TO_REMIND }, rest: plain.replace(order, '').trim() }
}
