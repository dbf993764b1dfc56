import { watch } from 'vue'
import type { LedgerStat } from '../../../api/ledger'
import { useAnswer } from '../../core/lists/useAnswer'
import { rankShares } from '../../ui/charts/shares'
import { formatYyyymmddFromDate, formatYyyymmFromDate, type Granularity } from '../days'
import { ledgerChanges } from '../entries/entryEdits'
import { ledgerApi } from '../ledgerApi'

export interface Period {
  granularity: Granularity
  /** Its first and last day. */
  start: string
  end: string
  /** All of them when empty. */
  categories: readonly string[]
}

function search({ granularity, start, end, categories: chosen }: Period): Promise<LedgerStat> {
  const categories = [...chosen]
  if (granularity === 'week') {
    const [start_yyyymmdd, end_yyyymmdd] = [formatYyyymmddFromDate(start), formatYyyymmddFromDate(end)]
    return ledgerApi.searchWeekStat({ start_yyyymmdd, end_yyyymmdd, categories })
  }
  if (granularity === 'month') {
    const [start_year_month, end_year_month] = [formatYyyymmFromDate(start), formatYyyymmFromDate(end)]
    return ledgerApi.searchMonthStat({ start_year_month, end_year_month, categories })
  }
  const [start_year, end_year] = [Number(start.slice(0, 4)), Number(end.slice(0, 4))]
  return ledgerApi.searchYearStat({ start_year, end_year, categories })
}

/** What a period cost and brought. It stays in step with the entries. */
export function useStatistic(period: () => Period) {
  const statistic = useAnswer(period, search)
  watch(ledgerChanges, () => void statistic.load())
  return statistic
}

/** What one side is made of. Of several months, each tells its categories anew. */
export function sharesOf({ result_data }: LedgerStat, side: 'expense' | 'income') {
  const sums = new Map<string, number>()
  for (const row of result_data) {
    const name = row.category || '未分类'
    sums.set(name, (sums.get(name) ?? 0) + row[`${side}_amount`])
  }
  return rankShares(Array.from(sums, ([name, amount]) => ({ name, amount })))
}
