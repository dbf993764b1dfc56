import type { Place, Reading } from '../../parts'
import type { Group } from '../../parts/groups'
import { NUMBER } from '../../sentence/numbers'
import { yuanOf } from './amounts'
import { lostIn } from './lost'
import type { Spending } from './spending'

const RETURNED = /[^，,。；;\s]*(?:退(?:了|掉|货)|(?<!那份.*)[转还]给?我了(?![^，,。；;\s]))[^，,。；;\s]*/g
/** "前几天买的猫砂" was some day or other. */
const SOME_DAY = /[^，,。；;\s]*(?:(?<!提)前[几两]天|前些天|前阵子|前段时间|有一?天)[^，,。；;\s]*/g
/** "前几天买的冻干里有虫子，商家赔了我20块": when it was bought matters no more. */
const LATER_BACK = /(?:前[几两]天|前些天|前阵子|前段时间)买的.*[退赔]/
/** "是上上周六的事" */
const ONLY_DAY = /^就?是[^，,。\d]{2,6}的事$/
/** "小黑复查，医生没收钱" */
const FREE = /^[^\d。；;]{0,8}(?:免费|没收钱|没收费|不要钱|没花钱)/
const TOTAL = new RegExp(
  `[^，,。；;\\s]*(?:一共|总共|共计|合计|总计|[加合]起来|花了|用掉)[^\\d，,。；;]{0,4}?(${NUMBER})(?:元|块钱?)?(?=$|[，,。；;\\s])`,
)
/** What was written down but should be looked over, and amounts that stand nowhere. */
export function unclearIn(
  text: string,
  doubts: string[],
  reading: Reading,
  groups: readonly Group[],
  spending: readonly Spending[],
  others: readonly Place[],
) {
  if (!spending.length) return doubts
  // "还有一瓶洗耳液，忘了多少钱", "还有个猫抓板好像是二十几"
  const unsaid = groups.flatMap(({ head }) => (head.is === '问' ? head.said : []))
  const unpaid = reading.parts.flatMap(part =>
    part.is === '事' && !groups.some(({ parts }) => parts.includes(part)) && !FREE.test(text.slice(part.end))
      ? part.said
      : [],
  )
  // "今早打车去医院28回来31"
  // "九块九的逗猫棒，买了俩" is there twice.
  const isOfOne = (place: Place) =>
    groups.some(
      ({ head }) =>
        head.is === '单' &&
        head.at === place.at &&
        spending.some(({ amount }) => amount % Math.round(yuanOf(head.said) * 100) === 0),
    )
  const unread = lostIn(text, spending, others).flatMap(place => (isOfOne(place) ? [] : pieceAt(text, place.at)))
  const [piece = '', total] = TOTAL.exec(text) ?? []
  const spent = spending.reduce((sum, { amount, type }) => sum + (type === 2 ? amount : 0), 0)
  const isTotal = total !== undefined && spent === Math.round(yuanOf(total) * 100)
  // "猫粮199，猫砂45，合计244": it adds up.
  const isSettled = (said: string) => isTotal && (piece.includes(said) || said === total || /\d/.test(said))
  const isBack = groups.some(({ head }) => head.is === '收') || spending.some(({ type }) => type === 1)
  // "碗寄来是碎的，店家退了23": why it came back needs no look.
  const isReason = (said: string) => spending.length === 1 && spending[0]!.type === 1 && !/\d/.test(said)
  const found = [
    ...[...doubts.filter(said => !isReason(said) && !ONLY_DAY.test(said)), ...unread].filter(said => !isSettled(said)),
    ...unsaid,
    ...unpaid,
    ...(isBack || /换[成了]/.test(text) ? [] : (text.match(RETURNED) ?? [])),
    ...(isBack && LATER_BACK.test(text) ? [] : (text.match(SOME_DAY) ?? [])),
  ]
  return [...new Set(found)]
}

/** The words around a place, up to the next comma or space. */
const pieceAt = (text: string, at: number) =>
  (/[^，,。；;\s]*$/.exec(text.slice(0, at))?.[0] ?? '') + (/^[^，,。；;\s]*/.exec(text.slice(at))?.[0] ?? '')
