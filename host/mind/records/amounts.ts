import type { Part } from '../parts'
import { NUMBER, numberOf } from '../sentence/numbers'
import { ONE, ONE_AFTER, pieceOf } from './prices'

const number = new RegExp(`(${NUMBER})\\s*([万wk千])?`, 'i')
const times: Record<string, number> = { 万: 10_000, w: 10_000, k: 1000, 千: 1000 }
export function yuanOf(said = '') {
  const [, much, many] = number.exec(said.replaceAll(',', '').replace(/俩/, '两').replace(/仨/, '三')) ?? []
  return much ? numberOf(much) * (times[many?.toLowerCase() ?? ''] ?? 1) : 0
}

const N = String.raw`(\d+(?:\.\d+)?)(?:元|块)?`
const OFF = String.raw`打?([一二三四五六七八九]{1,2}|\d(?:\.\d)?)折`
const cut = (price: string, tenths: string) => {
  const many = numberOf(tenths.length > 1 && !tenths.includes('.') ? Array.from(tenths, numberOf).join('.') : tenths)
  return `${Math.round(Number(price) * many * 10) / 100}元`
}
const LISTED = /^(.*?)([^，,。；;\d]{2,}?)分别(?:是|花了?)?\s*(\d[\d.元块、和跟，,\s]*\d)(?:元|块)?$/
/** "猫砂 猫粮分别是40 200" tells each with its price. */
function paired(text: string) {
  const [, before = '', things = '', prices = ''] = LISTED.exec(text) ?? []
  const [names, sums] = [things.split(/[和跟、\s]+/).filter(Boolean), prices.match(/[\d.]+/g) ?? []]
  return names.length > 1 && names.length === sums.length
    ? before + names.map((name, at) => `${name}${sums[at]}元`).join('，')
    : text
}

/** Writes "49.8*2", "九块九加二十五" and "打八折原价50" as what they make. */
export const reckoned = (text: string) =>
  paired(text)
    .replace(new RegExp(`${OFF}[^\\d，,。]{0,3}原价${N}(?!.*折)`, 'g'), (_, tenths: string, price: string) =>
      cut(price, tenths),
    )
    .replace(new RegExp(`原价${N}[^\\d，,。]{0,3}${OFF}(?![^\\d]{0,4}\\d)`, 'g'), (_, price: string, tenths: string) =>
      cut(price, tenths),
    )
    .replace(
      new RegExp(`(\\d+(?:\\.\\d+)?)(?:元|块)?加(${NUMBER})(?=$|[，,。；;\\s])`, 'g'),
      (_, one: string, more: string) => String(Math.round((Number(one) + numberOf(more)) * 100) / 100),
    )
    .replace(/(\d+(?:\.\d+)?)\s*(?:元|块)?\s*[*×x]\s*(\d+)/gi, (_, price, count) =>
      String(Math.round(price * count * 100) / 100),
    )

const WITH = new RegExp(`[和跟与](${NUMBER}|俩|仨)个?(?:室友|朋友|同事|邻居|同学|姐妹|人)`)
const PEOPLE = new RegExp(`(${NUMBER}|俩|仨)\\s*(?:个?人|家|个|户)?(?=[^一]*(?:[分摊]|[aA]{2}))`)
/** How much of a price the speaker paid: "一人一半", "三家平摊", "我出0.333". */
export function shareOf(text: string, said = '') {
  // "三只平摊" are the speaker's own.
  if (/只/.test(said)) return 1
  if (!/半|[分摊各]|[aA]{2}|\d/.test(said)) return 1
  const part = yuanOf(/0\.\d+/.exec(said)?.[0])
  const among = (yuanOf(WITH.exec(text)?.[1]) || -1) + 1 || yuanOf(PEOPLE.exec(said)?.[0])
  return part || 1 / (among > 1 ? among : 2)
}

/** How many of such a price there are, where it's that of one: "驱虫药85一盒拿了三盒", "寄养两天每天50". */
export function manyIn(text: string, { at, end }: Part, told: string | undefined, cats: number) {
  // "三只猫三天，一天一只40", "每只每天60"
  if (/(?:[一每][只个猫][一每][天晚]|[一每][天晚][一每][只个猫])\s*$/.test(text.slice(0, at))) {
    const [, many] = new RegExp(`(${NUMBER}|俩|仨)只`).exec(text.replace(/[一每][只个猫]/g, '')) ?? []
    const [, days] = new RegExp(`(${NUMBER})[天晚]`).exec(text.replace(/[一每][天晚]/g, '')) ?? []
    return (yuanOf(many) || cats || 1) * (yuanOf(days) || 1)
  }
  const [before, after] = [text.slice(0, at), text.slice(end)]
  const piece = pieceOf(text, { at, end })
  if (!piece) return 1
  const counted = new RegExp(`(${NUMBER}|俩|仨)${piece}`)
  // "牛肉罐头3个每个9块，鸡肉罐头3个每个7块": each has its own count right before.
  const near = new RegExp(`(${NUMBER}|俩|仨)${piece}[^\\d，,。；;\\s]{0,2}[，,\\s]?每${piece}\\D{0,3}$`).exec(
    before,
  )?.[1]
  if (near) return yuanOf(near)
  // "两个水碗，一个9.9一个13.9"
  if ([...text.matchAll(new RegExp(`[一每]${piece}\\s*(?:\\d|[二三四五六七八九]?[十百])`, 'g'))].length > 1) return 1
  const many =
    yuanOf(
      told ??
        counted.exec(before.replace(ONE, ''))?.[1] ??
        counted.exec(after.replace(ONE_AFTER, ''))?.[1] ??
        // "两只猫，一针九十"
        (piece === '针' ? new RegExp(`(${NUMBER}|俩|仨)只`).exec(text)?.[1] : undefined),
    ) || 1
  // "布丁年糕各打了一针，120一针", "疫苗90一针，布丁年糕都打了"
  const isForEach = /各|一[只个人猫]一/.test(text) || (/[针只支次]/.test(piece) && /都[打洗滴剪驱做]/.test(text))
  const [, some] = /(两|三|仨|俩)(?:只|个|崽|猫|娃)/.exec(text) ?? []
  const each = cats || yuanOf(some)
  return many === 1 && each > 1 && isForEach ? each : many
}
