import { NUMBER, numberOf } from '../../../sentence/numbers'

/** What people weigh: "59.4", "五十九点四", "102斤4两", "六十四块八" heard as money. */
const HEAVY = `(\\d{2,3}(?:\\.\\d+)?|[一二两三四五六七八九]?[十百][零一二三四五六七八九十百]*)(?:点(${NUMBER}))?\\s*(元|公斤|千克|kg|斤)?(?:([一二三四五六七八九\\d])两?)?整?`
const NO_NUMBER = '[^。；;\\d十百]*?'
const HELD = new RegExp(
  `((?:抱[着了]?|连人带猫|[和跟]我一起)${NO_NUMBER})${HEAVY}(?=[，,\\s])${NO_NUMBER}(?:我|放下|不抱|减去?|单独|空手)${NO_NUMBER}${HEAVY}`,
  'i',
)
/** "那它就是4.2" */
const SO = /^[，,\s]*(?:那|所以|也?就是|等于|算下来|得出)[^，,。；;\d]*\d+(?:\.\d+)?(?:公斤|千克|kg|斤)?/i

const muchOf = (whole: string, part = '', rest = '') =>
  numberOf(whole) +
  (part ? Number(`0.${Array.from(part, each => numberOf(each)).join('')}`) : 0) +
  (rest ? numberOf(rest) / 10 : 0)

/** "抱着小黑上秤61.3，我自己56.5": what a cat weighs is what's left without whoever holds it. */
export const held = (text: string) =>
  text.replace(new RegExp(`${HELD.source}(.*)`, 'is'), (said: string, before: string, ...found: string[]) => {
    const [whole, part, unit, tenth, own, ownPart, ownUnit, ownTenth, rest] = found
    const much = muchOf(whole!, part, tenth) - muchOf(own!, ownPart, ownTenth)
    // Who names no unit and weighs a hundred doesn't tell kilograms.
    const isHalf = unit === '斤' || ownUnit === '斤' || (!/公斤|千克|kg/i.test(said) && numberOf(own!) > 85)
    const weight = Math.round(much * (isHalf ? 50 : 100)) / 100
    return weight > 0 && weight < 30 ? `${before}体重${weight}公斤${rest!.replace(SO, '')}` : said
  })
