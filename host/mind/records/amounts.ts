import type { Part, Place } from '../parts'
import { NUMBER, numberOf } from '../sentence/numbers'

const number = new RegExp(`(${NUMBER}|俩|仨)\\s*(?:[元块](半))?([毛打万wk])?`, 'gi')
const units: Record<string, number> = { 毛: 0.1, 打: 12, k: 1000, 万: 10_000, w: 10_000 }

/** All numbers of a piece: "3毛", "四块半", "一打"; of "10块钱三个" two. */
export const numbersIn = (said = '') =>
  Array.from(
    said.matchAll(number),
    ([, much = '', half, unit = '']) =>
      (numberOf(much.replace('俩', '两').replace('仨', '三')) + (half ? 0.5 : 0)) * (units[unit.toLowerCase()] ?? 1),
  )

const A_THING = '一[个只袋包罐盒箱支根条瓶张件块桶盆卷片份套双把提组斤次针天晚人]'
const EACH = new RegExp(`[每各均*×/@]|x\\d|单价?|都是|(?<![十百千])${A_THING}`)
/** "39元一袋", "39/袋", "两张一百的" */
const FOR_ONE = new RegExp(`^[元块钱]*(?:${A_THING}|[每/]|的)`)
/** Whether a price is that of each. Without a word that says so, "10个罐头65元" tells what all of them cost. */
export function isOfEach(text: string, price: Part, counts: readonly Place[]) {
  const count = counts.at(-1)
  if (!count || count.at > price.at) return price.is === '单'
  return EACH.test(text.slice(count.end, price.end)) || FOR_ONE.test(text.slice(price.end))
}
