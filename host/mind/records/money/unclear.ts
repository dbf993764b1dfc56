import type { Place, Reading } from '../../parts'
import { doubtsIn } from '../../parts/doubts'
import type { Group } from '../../parts/groups'
import { NUMBER } from '../../sentence/numbers'
import { yuanOf } from './amounts'
import { PIECE } from '../prices'
import type { Spending } from './spending'

const RETURNED = /[^，,。；;\s]*(?:退(?:了|掉|货)|(?<!那份.*)[转还]给?我了(?![^，,。；;\s]))[^，,。；;\s]*/g
/** "前几天买的猫砂" was some day or other. */
const SOME_DAY = /[^，,。；;\s]*(?:前[几两]天|前些天|前阵子|前段时间|有一?天)[^，,。；;\s]*/g
const TOTAL = new RegExp(
  `[^，,。；;\\s]*(?:一共|总共|共计|合计|总计|加起来|花了|用掉)[^\\d，,。；;]{0,4}?(${NUMBER})(?:元|块钱?)?(?=$|[，,。；;\\s])`,
)
const AMOUNT = new RegExp(
  `(?<![\\d.满第])\\d+(?:\\.\\d+)?(?![\\d.]|\\s*(?:${PIECE.replace('块', '')}|[多来]|公?斤|克|g|kg|毫?升|ml|岁|个?月|年|日|号|%|折|分|点|[/:：-]|寸|cm|厘米|小时|期|码|人))`,
  'gi',
)
/** Where a number may well tell how what was paid came about. */
const EXPLAINS =
  /[券减抵折送赠返]|实[付际]|原价|本来|标价|原来|以前|上[回次]|涨|降|其中|里[面头]|剩下|余下|[定订]金|尾款|押金|不是|不对|说反|看[错岔]|一半|[平分]摊|[aA]{2}|我出|先付|[总一]共|总价|[一每][天只个次期箱袋]|好像|缺货|垫|想买|没买/

/** What was written down but should be looked over, and amounts that stand nowhere. */
export function unclearIn(
  text: string,
  reading: Reading,
  groups: readonly Group[],
  spending: readonly Spending[],
  others: readonly Place[],
) {
  const doubts = doubtsIn(text, reading)
  if (!spending.length) return doubts
  const isKnown = (place: Place, places: readonly Place[]) =>
    places.some(({ at, end }) => at < place.end && end > place.at)
  // "还有一瓶洗耳液，忘了多少钱"
  const unpaid = reading.parts.flatMap(part =>
    part.is === '事' && !groups.some(({ parts }) => parts.includes(part)) ? part.said : [],
  )
  // "今早打车去医院28回来31"
  const unread = (EXPLAINS.test(text) ? [] : [...text.matchAll(AMOUNT)]).flatMap(({ 0: said, index: at }) =>
    isKnown({ at, end: at + said.length }, [...reading.parts, ...others]) ? [] : pieceAt(text, at),
  )
  const [piece = '', total] = TOTAL.exec(text) ?? []
  const spent = spending.reduce((sum, { amount, type }) => sum + (type === 2 ? amount : 0), 0)
  const isTotal = total !== undefined && spent === Math.round(yuanOf(total) * 100)
  // "猫粮199，猫砂45，合计244": it adds up.
  const isSettled = (said: string) => isTotal && (piece.includes(said) || said === total)
  const isBack = groups.some(({ head }) => head.is === '收') || spending.some(({ type }) => type === 1)
  return [
    ...[...doubts, ...unread].filter(said => !isSettled(said)),
    ...unpaid,
    ...(isBack ? [] : (text.match(RETURNED) ?? [])),
    ...(text.match(SOME_DAY) ?? []),
  ]
}

/** The words around a place, up to the next comma or space. */
const pieceAt = (text: string, at: number) =>
  (/[^，,。；;\s]*$/.exec(text.slice(0, at))?.[0] ?? '') + (/^[^，,。；;\s]*/.exec(text.slice(at))?.[0] ?? '')
