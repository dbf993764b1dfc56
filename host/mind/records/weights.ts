import { NUMBER, numberOf } from '../sentence/numbers'

const weight = new RegExp(
  `(${NUMBER})\\s*[来多]?(kg|公斤|千克|斤|克|g)(?:([1-9半一二两三四五六七八九])(两?)(?![\\d.]))?`,
  'i',
)
const MANY = /\d+(?:\.\d+)?|[一二三四五六七八九]?十[一二三四五六七八九]?/
const toGrams = (kilograms: number) => Math.round(kilograms * 1000) / 1000 || undefined
/** In kilograms, down to the gram. */
function weighedIn(said: string): number | undefined {
  // "三点九"
  const text = said.replace(
    /([零一二两三四五六七八九十]+)点([零一二三四五六七八九]+)/g,
    (_, whole: string, part: string) => `${numberOf(whole)}.${Array.from(part, numberOf).join('')}`,
  )
  // "抱着它上秤59.2，我自己53.6"
  const [both, alone] = text.split(/我(?=自己)/).map(weighedAlone)
  return both && alone ? toGrams(both - alone) : both
}

function weighedAlone(text: string) {
  const [, now] = /(?:变成?|现在|降到|涨到|长到)了?(\d+(?:\.\d+)?)/.exec(text) ?? []
  if (now && !/斤|克|g/i.test(text)) return toGrams(Number(now))
  // "瘦了得有半斤" tells how much less, not how heavy.
  if (/[瘦胖轻重掉长涨减少多]秤?了[^\d]{0,6}(?:\d|[一二两三四五六七八九十半])(?!.*(?:现在|今天))/.test(text)) return
  const [, number, unit, rest, tael] = weight.exec(text) ?? [undefined, MANY.exec(text)?.[0], 'kg']
  if (!number) return
  // "四公斤二两": ten of these are a 斤.
  const tenths = tael && unit !== '斤' ? 20 : 10
  const much = numberOf(number) + (rest ? (rest === '半' ? 0.5 : numberOf(rest) / tenths) : 0)
  const kilograms = unit === '斤' ? much / 2 : /^(?:克|g)$/i.test(unit!) ? much / 1000 : much
  return toGrams(kilograms)
}
/** With one decimal, as it is kept. */
export const weightIn = (said: string) => Math.round((weighedIn(said) ?? 0) * 10) / 10 || undefined
