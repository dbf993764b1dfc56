/*
 * Joins two answers about one month: a paged list of what was used up, and figures grouped by
 * class and name. Both take their month from the same ref, so setting it moves them together.
 * Rows, rankings and totals are computed from the figures on demand, and the list is asked for as
 * soon as the function is called.
 */
import { computed, ref } from 'vue'
import type { StockUsedUp } from '../../../api/stock'
import { usePagedList } from '../../core/lists/usePagedList'
import { useAnswer } from '../../core/lists/useAnswer'
import { getMonthlyUsingOverItems, getMonthlyUsingOverStat } from '../operations'

type Stat = Awaited<ReturnType<typeof getMonthlyUsingOverStat>>['stat_dict']
type By = 'costSum' | 'usedAmount'
/**
 * Cuts only the two top lists; the other groupings are returned whole.
 */
const TOP = 10

/** What was used up in a month "YYYYMM", and what that cost by class, tag and name. */
export function useMonthlyStatistics(month: string) {
  const currentMonth = ref(month)
  const monthlyUsedUpItems = usePagedList<StockUsedUp, string>({
    async load(cursor) {
      const page = await getMonthlyUsingOverItems(currentMonth.value, cursor)
      const last = page.last_using_over_id
      // An empty id and '-1' both mean that no page follows.
      return { rows: page.item_datas, next: last && last !== '-1' ? last : undefined }
    },
    key: use => use.using_over_id,
    of: () => currentMonth.value,
  })
  // The request uses the month it is handed, not the ref, so question and answer stay a pair when
  // the month changes meanwhile.
  const monthlyStat = useAnswer(
    () => ({ month: currentMonth.value }),
    async ({ month }) => (await getMonthlyUsingOverStat(month)).stat_dict,
  )
  void monthlyUsedUpItems.reload()

  // Without an answer, or without this group in it, there are no rows; a missing sum counts as 0.
  const rowsOf = (group: keyof Stat) =>
    (monthlyStat.answer.value?.[group] ?? []).map(([name, { cost_sum: costSum = 0, used_amount: usedAmount = 0 }]) => ({
      name,
      costSum,
      usedAmount,
    }))
  // Largest first: for 300 and 990 the difference is 690, which puts 990 in front. Sorting in
  // place is fine because rowsOf builds a new array, so the answer keeps its order.
  const ranked = (group: keyof Stat, by: By) => rowsOf(group).sort((one, other) => other[by] - one[by])
  // Adds up one group only, since the groups divide the same uses in different ways and would
  // count them repeatedly.
  const total = (by: By) => rowsOf('itembigclass').reduce((sum, row) => sum + row[by], 0)

  return {
    /** Another month brings its own list and figures. */
    currentMonth,
    monthlyUsedUpItems,
    monthlyStat,
    formattedBigClassStat: computed(() => rowsOf('itembigclass')),
    formattedClassStat: computed(() => rowsOf('itemclass')),
    formattedItemNameStat: computed(() => rowsOf('itemname')),
    bigClassStatByCost: computed(() => ranked('itembigclass', 'costSum')),
    bigClassStatByAmount: computed(() => ranked('itembigclass', 'usedAmount')),
    topClassStatByCost: computed(() => ranked('itemclass', 'costSum').slice(0, TOP)),
    topItemNameStatByAmount: computed(() => ranked('itemname', 'usedAmount').slice(0, TOP)),
    currentMonthOverview: computed(() => ({
      month: currentMonth.value,
      totalCost: total('costSum'),
      totalAmount: total('usedAmount'),
      itemCount: monthlyUsedUpItems.rows.value.length,
      categoryCount: rowsOf('itemclass').length,
      bigClassCount: rowsOf('itembigclass').length,
    })),
  }
}
