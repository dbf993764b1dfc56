import type { Place } from '../parts'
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

const EACH = /[每各均*×/@]|x\d|(?<![下订])单|都是|(?<![十百千零])一(?!次性|[共起百千万元毛些定下直])/
/** "39元一袋", "两张一百的" */
const ONE = /^(?:[元块钱]*[一每/]\S{1,2}(?:$|[\s，,。；;的])|的)/
/** Whether a price is that of each: without a word that says so, "10个罐头65元" tells what all of them cost. */
export function isOfEach(text: string, price: Place, counts: readonly Place[]) {
  const count = counts.at(-1)
  return !count || count.at > price.at || EACH.test(text.slice(count.end, price.end)) || ONE.test(text.slice(price.end))
}
