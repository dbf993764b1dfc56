import type { Part, Place } from '../parts'
import { NUMBER } from '../sentence/numbers'

/** What things are counted by. */
export const PIECE =
  '(?:包(?![含括])|[袋罐盒瓶个根条箱件桶只次块片粒颗斤趟顿张套副双台卷板]|把(?=$|[，,。；;\\s])|[组堆]|份(?!子)|管(?![理子用道家])|晚(?!上)|针(?!头)|支(?!付宝)|天(?!猫[买超上下旗店的]))'
/** "一袋", but neither "第一袋" nor "头一袋": in "罐头一袋" it's one. */
export const ONE = new RegExp(
  `(?:(?<!第|(?<!罐)头)[每一]${PIECE}(?:要|是|合|卖|退|赔|才|就|得|全年|一年|每年)*|单价|各)\\s*$`,
)
export const ONE_AFTER = new RegExp(`^\\s*(?:元|块?钱?)?\\s*[一每/](?!天${NUMBER}次)(${PIECE})(?!\\s*\\d+\\s*${PIECE})`)

/** "一共5公斤" is no price. */
export const MEASURE = '(?:kg|公斤|千克|克|斤|g|毫升|升|ml|l)'

/** "一共99", "一起花了56": what several things cost. */
export const IN_ALL = '(?:[一总]?共|合计|[加合]起来|加?一起|总价)(?:是|才|花了?|付了?)*'

const SUMS = [
  new RegExp(
    `(?<![\\d.一二两三四五六七八九十百])([\\d.]+|[一二两三四五六七八九十百]+?)(?=(?:元|块钱?)?[一每]${PIECE})`,
  ),
  new RegExp(`(?<=花了?|一共|总共|合计|付了?)(${NUMBER})(?![\\d十百千]|\\s*(?:${PIECE.replace('块', '')}|${MEASURE}))`),
  new RegExp(`(${NUMBER})(?=元|块)`),
]
/** What can only be a price, where nobody marked one; of "是十一个不是十二个" a count is none. */
export function priceIn(text: string, counts: readonly Place[] = []) {
  const isCount = ({ index, 0: said }: RegExpExecArray) =>
    counts.some(({ at, end }) => at < index + said.length && end > index)
  const found = SUMS.map(pattern => pattern.exec(text)).find(match => match && !isCount(match))
  return found ? { said: found[0], at: found.index, end: found.index + found[0].length } : undefined
}

/** By what a price is told: "每包25.5" and "12一罐" are those of one. */
export const pieceOf = (text: string, { at, end }: Pick<Part, 'at' | 'end'>) =>
  ONE.exec(text.slice(0, at))?.[0]
    .replace(/[要是合卖退赔才就得全一每年\s]+$/g, '')
    .at(-1) ?? ONE_AFTER.exec(text.slice(end))?.[1]
