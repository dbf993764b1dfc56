import type { Place } from '../../parts'
import { clauseOf } from '../clauses'

const FEE = '(?<![和跟加带含包])((?:[邮运]|快递|配送)费|快递(?=[又还另要花付收]))(?!险)'
const BEFORE = new RegExp(`${FEE}(?:[还又也再另就]外?|要|是|我|自己|倒?[出付收花贴补]|了|的|\\s)*$`)
const AFTER = new RegExp(`^(?:元|块钱?)?的?${FEE}(?![^\\d，,。]{0,4}\\d)`)

/** What brings things home and comes on top of their price: "还有6块邮费也算上", "邮费还要8块". */
export function feeOf(text: string, { at, end }: Place) {
  const [from, to] = clauseOf(text, { at, end })
  const [before, after] = [text.slice(from, at), text.slice(end, to)]
  return /[减免抵省退返赔扣券]/.test(before + after) ? undefined : (BEFORE.exec(before) ?? AFTER.exec(after))?.[1]
}
