/*
 * Bounds a day or month in time and adds up used-up stock by class, tag or name. The spans pick
 * what sumUsedUp reads, and its result goes to statisticsOf or costsOf, which both group through
 * sums.
 */
import type { HostTime } from '../core/context'
import { dayAfter } from '../core/time'
import type { Span, sumUsedUp } from './uses'

type Used = ReturnType<typeof sumUsedUp>
type Group = 'itembigclass' | 'itemclass' | 'itemname'

export const daySpan = ({ start }: HostTime, day: string): Span => [start(day), start(dayAfter(day))]
/** Of a month "YYYYMM", or of the month of a day. */
export function monthSpan({ start }: HostTime, month: string): Span {
  const first = `${month.slice(0, 6)}01`
  // Thirty-one days after a first lie in the next month, however long this one is: 20260201 leads
  // to 20260304, cut back to 20260301.
  return [start(first), start(`${dayAfter(first, 31).slice(0, 6)}01`)]
}

function sums(used: Used, group: Group) {
  // No plain object: a name may be one that every object knows.
  const found = new Map<string, { cost_sum: number; used_amount: number }>()
  for (const { [group]: name, cost_sum, used_amount } of used) {
    const sum = found.get(name) ?? { cost_sum: 0, used_amount: 0 }
    found.set(name, { cost_sum: sum.cost_sum + cost_sum, used_amount: sum.used_amount + used_amount })
  }
  return [...found]
}

export const statisticsOf = (used: Used) => ({
  itembigclass: sums(used, 'itembigclass'),
  itemclass: sums(used, 'itemclass'),
  itemname: sums(used, 'itemname'),
})

/**
 * Object.fromEntries defines own keys, so even a thing named "__proto__" becomes a plain entry
 * here.
 */
const costs = (used: Used, group: Group) =>
  Object.fromEntries(sums(used, group).map(([name, { cost_sum }]) => [name, cost_sum]))

export function costsOf(used: Used) {
  const classes = costs(used, 'itemclass')
  return {
    itemname_costsum: costs(used, 'itemname'),
    itemclass_costsum: classes,
    itemclass_itemname_costsum: Object.fromEntries(
      Object.keys(classes).map(name => [
        name,
        costs(
          used.filter(each => each.itemclass === name),
          'itemname',
        ),
      ]),
    ),
  }
}
