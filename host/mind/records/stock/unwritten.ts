/*
 * Merges items that name the same thing twice, and collects the words of a text that no item could
 * hold. Both functions pair items with groups by index, so the two lists must be in the same
 * order. withoutTwins changes the items it keeps, in place, while unwritten only reads and returns
 * pieces of the text.
 */
import type { Part, Reading } from '../../parts'
import type { Group } from '../../parts/groups'
import { NUMBER } from '../../sentence/numbers'
import { clauseOf } from '../clauses'
import { PIECE } from '../prices'
import { givenIn } from './counted'
import type { Item } from './item'
import { isSort } from './tastes'

const plain = (name: string) => name.replace(/ .*/, '')
/** "布丁的猫粮一包，年糕的猫粮两包", but not "豆腐砂四包，豆腐砂一包19块9" */
function isMore(one: Group, other: Group) {
  const [count, again] = [one, other].map(({ parts }) => parts.find(({ is }) => is === '数')?.said)
  const [size, next] = [one, other].map(({ parts }) => parts.find(({ is }) => is === '规')?.said)
  // A second mention that starts with one and has a price tells what one costs, not that there is
  // one more. Only two different sizes make it a thing of its own.
  const isPriceOfOne = /^[一1]/.test(again ?? '') && other.parts.some(({ is }) => is === '价' || is === '单')
  return !!count && !!again && (!isPriceOfOne || (!!size && !!next && size !== next))
}

/** "两包猫条，猫条是二十根装的" names one thing twice. */
export const withoutTwins = (items: Item[], groups: Group[]) =>
  items.filter((item, index) => {
    // Names are compared up to their first space. The first of a name finds itself and stays.
    const first = items.findIndex(({ itemname }) => plain(itemname) === plain(item.itemname))
    if (first === index || isMore(groups[first]!, groups[index]!)) return true
    const known = items[first]!
    // The longer name has the same beginning up to the space, so later twins still find this item.
    if (item.itemname.length > known.itemname.length) known.itemname = item.itemname
    // The larger amount, not the sum, because both mentions are of the same pieces.
    known.stock_amount = Math.max(known.stock_amount, item.stock_amount)
    // Below zero means not told, so the twin only fills gaps and never overwrites.
    for (const key of ['price', 'gram_weight', 'production_date', 'overdue_date', 'remind_date'] as const)
      if (known[key] < 0) known[key] = item[key]
    return false
  })

/** "猫草种子两袋加一个盆", "还送了三包试吃": small things that nobody marked */
const SMALL = new RegExp(`(?:加|和|还有|以及|还?[送赠]了?)${NUMBER}${PIECE}[^\\s，,。；;\\d]{1,3}`, 'g')

/** What can only be a thing, right before a count. */
const OTHER = /^(?![一每各共另其剩这那我])[^买拿来到放送剩有开用吃共每各补又是了的家里一\d]{2,4}$/

/** What can't be written down, or was left out. */
export function unwritten(text: string, { parts }: Reading, groups: Group[], items: Item[]) {
  const clause = (part: Part) => text.slice(...clauseOf(text, part))
  // "猫条 罐头 冻干", where nobody marked the last
  const sorts = text
    .split(/[\s，,。；;、]+/)
    .filter(piece => isSort(piece) && !items.some(item => item.itemname.includes(piece)))
  // Only what overlaps no marked part counts; the rest has been read already.
  const small = [...text.matchAll(SMALL)].filter(({ 0: said, index }) =>
    parts.every(({ at, end }) => end <= index || at >= index + said.length),
  )
  // "猫草盒子两个，种子一大包"
  const others = parts.filter(part => {
    const [from] = clauseOf(text, part)
    // "猫草盒子" before "两个" passes: it is two to four characters long, has none of the barred ones,
    // and no part starts within it.
    return (
      part.is === '数' && OTHER.test(text.slice(from, part.at)) && !parts.some(({ at }) => at >= from && at < part.at)
    )
  })
  // An item has room for one size and one date, so from the second on they are reported here. A
  // shelf life is reported while the item has no overdue date.
  const told = groups.flatMap(({ parts: own }, index) => {
    // "有效期两年": from when?
    const keeps = items[index]!.overdue_date < 0 ? own.filter(({ is }) => is === '保' || is === '期') : []
    // "三个85克三个170克"
    const more = ['规', '期'].flatMap(label => own.filter(({ is }) => is === label).slice(1))
    return [...keeps, ...more]
  })
  return [
    ...(items.length ? sorts : []),
    ...small.map(([said]) => said),
    ...others.map(clause),
    ...told.map(clause),
    ...givenIn(text),
  ]
}

/** What nobody marked, and yet tells something: "六十一", "开封后三个月内用完" */
export const TELLS =
  /\d|[一二两三四五六七八九十百]{2}|[一二两三四五六七八九十半](?:个月|年|天|周)|.[一两三四五六七八九十][大小][包袋罐盒瓶桶箱]$/
