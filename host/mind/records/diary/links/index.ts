import type { Part, Reading } from '../../../parts'
import type { Overseen } from '../overseen'
import { clauseOf } from '../../clauses'
import { IN_STORE, INGREDIENT, MIXED_INTO } from '../mistaken/words'
import { heads } from '../kinds'
import { ofAmounts } from './amounts'
import { ofFound, ofHardly } from './found'
import { lastOf, ofHours } from './hours'
import { apart, ofNames } from './names'
import type { Rule } from './pair'
import { ofShares } from './shares'
import { ofVisits } from './visits'

/** The first that can tell does. */
const rules: Rule[] = [
  ofShares,
  ...ofHours,
  ...ofVisits,
  // "喂食器加了粮，早上出了30克"
  (first, last, { text }) =>
    [first, last].some(part => part.is === '况' && IN_STORE.test(text.slice(...clauseOf(text, part)))) ? 0 : undefined,
  // "磷结合剂混在罐头里", "猫饭60克，里面有鸡肉"
  (first, last, { text, parts }) =>
    last.is === '况' &&
    first === parts.findLast(({ is, at }) => heads.has(is) && at < last.at) &&
    (MIXED_INTO.test(text.slice(0, last.at)) || INGREDIENT.test(text.slice(0, last.at)))
      ? 1
      : undefined,
  ...ofNames,
  ofHardly,
  ...ofAmounts,
  ...ofFound,
  ...apart,
]

/** How likely two parts tell of the same thing, where the words around them know better than `together`. */
export function linksIn(
  text: string,
  parts: readonly Part[],
  found: Overseen,
  together: Reading['together'],
): Reading['together'] {
  const note = { text, parts, together, ...found }
  return (one, other) => {
    const [own, rest] = [lastOf(one, note), lastOf(other, note)]
    // Hours in a row tell of one thing each.
    if ((own !== one || rest !== other) && one.is === other.is) return own === rest && own.is === '量' ? 1 : 0
    const [first, last] = own.at < rest.at ? [own, rest] : [rest, own]
    for (const rule of rules) {
      const likely = rule(first, last, note)
      if (likely !== undefined) return likely
    }
    return together(first, last)
  }
}
