import type { LedgerStat } from '../../../api/ledger'
import type { LedgerReading } from '../../../api/sentences'
import { tellFailure } from '../../core/useAction'
import { fenToYuanString } from '../../core/values/money'
import { normalizeRecord, type LedgerEntry } from '../../ledger/entries/entries'
import { ledgerApi, type SearchParams } from '../../ledger/ledgerApi'
import type { DoctorCatMessage } from '../messages'

/** An entry in a conversation. Deleted, it stays there, struck through. */
export interface ChatEntry extends LedgerEntry {
  _ledgerDeleted?: boolean
}

type Sum<Kind extends string, Name extends keyof LedgerReading> = {
  kind: Kind
  params: NonNullable<LedgerReading[Name]> extends { search_params: infer Params } ? Params : never
  /** Finds the entries behind it. */
  search_record_params?: SearchParams
}
/** What was asked of the book. It is asked again after a restart, as the book may have changed. */
export type LedgerDeferredQuery =
  | { kind: 'search_record'; search_params: SearchParams }
  | Sum<'year', 'search_year_stat'>
  | Sum<'month', 'search_month_stat'>
  | Sum<'week', 'search_week_stat'>

declare module '../messages' {
  interface DoctorCatMessage {
    /** Entries that were written into the book, and what zor said to that. */
    ledgerInsert?: readonly ChatEntry[]
    ledgerRespText?: string
    ledgerDeferredQuery?: LedgerDeferredQuery
    /** What the query gave the last time, in short. */
    ledgerPreview?: string
    /** Its results, until the app ends. */
    ledgerFound?: readonly ChatEntry[]
    ledgerStat?: LedgerStat
    _ledgerDeferredLoading?: boolean
  }
}

/** Nobody reads more in a conversation. */
const MOST = 200

export async function findAll(search_params: SearchParams) {
  const found: ChatEntry[] = []
  for (let cursor = {}, more = true; more && found.length < MOST;) {
    const page = await ledgerApi.searchRecord({ search_params, ...cursor })
    found.push(...page.result_data.map(normalizeRecord))
    more = page.has_next
    cursor = { last_id: page.last_id, last_record_time: page.last_record_time }
  }
  return found
}

function sumUp(query: Exclude<LedgerDeferredQuery, { kind: 'search_record' }>) {
  if (query.kind === 'year') return ledgerApi.searchYearStat(query.params)
  if (query.kind === 'month') return ledgerApi.searchMonthStat(query.params)
  return ledgerApi.searchWeekStat(query.params)
}

/** Its results aren't there; a button can fetch them. */
export const ledgerNeedsDeferredLoad = ({ ledgerDeferredQuery, ledgerFound, ledgerStat }: DoctorCatMessage) =>
  Boolean(ledgerDeferredQuery && !ledgerFound && !ledgerStat)

/** Fetches what a message is about. After a failure, which is told, it can be tried again. */
export async function loadLedgerDeferredQuery(message: DoctorCatMessage) {
  const query = message.ledgerDeferredQuery
  if (!query || message._ledgerDeferredLoading) return
  message._ledgerDeferredLoading = true
  try {
    if (query.kind === 'search_record') {
      const found = await findAll(query.search_params)
      message.ledgerFound = found
      message.content = found.length ? `已为你查询到 ${found.length} 条明细` : '未查询到明细'
      message.ledgerPreview = found.length ? `上次查询约 ${found.length} 条明细` : '上次查询：无明细'
    } else {
      const stat = await sumUp(query)
      const [spent, earned] = [stat.category_expense_amount.all, stat.category_income_amount.all].map(fenToYuanString)
      message.ledgerStat = stat
      message.ledgerPreview = `共支出 ¥ ${spent} · 共入账 ¥ ${earned}`
    }
  } catch (error) {
    tellFailure(error, '加载失败')
  } finally {
    message._ledgerDeferredLoading = false
  }
}
