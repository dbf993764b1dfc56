import { NUMBER, numberOf } from '../sentence/numbers'

const weight = new RegExp(`(${NUMBER})\\s*(kg|公斤|千克|g|克|斤)(半)?`, 'i')
/** How many grams a piece like "2.5公斤" tells; -1 where it tells none. */
export function gramsOf(said: string | undefined) {
  const [, much, unit, half] = weight.exec(said ?? '') ?? []
  const grams = /^(?:g|克)$/i.test(unit ?? '') ? 1 : unit === '斤' ? 500 : 1000
  return much ? Math.round((numberOf(much) + (half ? 0.5 : 0)) * grams) : -1
}
