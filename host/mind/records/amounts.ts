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
