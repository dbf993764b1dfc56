import type { Place } from '../../parts'
import { PIECE, pieceOf } from '../prices'
import { yuanOf } from './amounts'
import { isOfOne } from './paid'
import type { Spending } from './spending'

/** What may be a sum: neither a count nor a measure. */
const AMOUNT = new RegExp(
  `(?<![a-z]|\\d-)(?<![\\d.满第零一二两三四五六七八九十百千])(?:\\d+(?:\\.\\d+)?|[一二两三四五六七八九]?[百千][零一二三四五六七八九十百]*|[二三四五六七八九]十[一二三四五六七八九]?)(?![\\d.零一二三四五六七八九十百千]|\\s*(?:${PIECE.replace('块', '')}(?!邮)|[多来几]|公?斤|克|g|kg|毫?升|ml|岁|个?月|年|日|号|%|折|分|点|[/:：-]|寸|cm|厘米|小时|期|码|人|[位节颗排双层楼室路联]))`,
  'gi',
)
/** What tells, beside a number, how that which was paid came about. */
const EXPLAINS =
  /[券减抵折送赠返扣]|实[付际]|[原标总]价|本来|原来|以前|别人|人家|别家|买的时候|买来时?|上[回次]|涨|降|变|其中|里[面头]|占|剩|余下|[定订]金|尾款|押金|不是|不对|说反|看[错岔]|[一听][看说]|一半|[平分]摊|平分|[aA]{2}|[我她他]出|先付|[总一]共|^(?:元|块)?[一每]|好像|缺货|垫|想买|没买|[砍抹值]|就[要得记算]|再[付给交]/

/** What may be a sum in a text, besides what is known to be something else. */
export const sumsIn = (text: string, others: readonly Place[]) =>
  [...text.matchAll(AMOUNT)]
    .map(({ 0: said, index: at }) => ({ said, at, end: at + said.length }))
    .filter(({ at, end }) => !others.some(other => other.at < end && other.end > at))

/** Sums that were told but stand nowhere: neither written down, nor do words beside them explain what was. */
export function lostIn(text: string, spending: readonly Spending[], others: readonly Place[]) {
  const sums = spending.map(({ amount }) => amount)
  const sumOf = (signs: Record<number, number>) =>
    spending.reduce((all, { amount, type }) => all + amount * signs[type]!, 0)
  // "押金2000，结账1470，退回来530"
  const known = new Set([...sums, sumOf({ 1: 1, 2: 1 }), sumOf({ 1: -1, 2: 1 })])
  const found = sumsIn(text, others)
  return found.filter(({ said, at, end }, index) => {
    const [last, next] = [found[index - 1], found[index + 1]]
    const before = text.slice(last?.end ?? 0, at)
    const after = text.slice(end, next ? next.end + 4 : undefined)
    // "花了四百三，其中拍片200，药是230"
    const isPart = /其中|里[面头]/.test(text.slice(0, at)) || (next && isOfOne(text, { end, said }, next))
    // "定金两百上礼拜交过了" was paid as well, and so was "充3000送500，用余额付了260".
    const isPaid = /^(?:元|块)?[^\d，,。；;\s]{0,8}[付交给]过/.test(text.slice(end)) || /充了?\s*$/.test(before)
    const isKnown = known.has(Math.round(yuanOf(said) * 100)) || isPart || pieceOf(text, { at, end }) !== undefined
    return !isKnown && (isPaid || (!EXPLAINS.test(before) && !EXPLAINS.test(after)))
  })
}
