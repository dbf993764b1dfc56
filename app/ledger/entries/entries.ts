import type { LedgerRecord } from '../../../api/ledger'
import { fenToYuanString } from '../../core/values/money'

export const LEDGER_TYPES = { INCOME: 1, EXPENSE: 2 } as const

/**
 * An entry under the key by which lists know it. It is named together with its time: whoever knows an old one can't
 * change the entry unseen.
 */
export interface LedgerEntry extends LedgerRecord {
  _key: string
}

export const keyOf = ({ id, record_time }: { id: number | string; record_time: string }) => `${id}_${record_time}`
export const normalizeRecord = (record: LedgerRecord): LedgerEntry => ({ ...record, _key: keyOf(record) })

/** The newest first. */
export const sortRecords = (entries: readonly LedgerEntry[]) =>
  [...entries].sort((a, b) => b.record_time.localeCompare(a.record_time) || b.id - a.id)

const sum = (entries: readonly LedgerEntry[]) => fenToYuanString(entries.reduce((all, { amount }) => all + amount, 0))

/** Under their days, the newest first; on a day they stay in the order given. */
export function groupLedgerRecordsByDate<Entry extends LedgerEntry>(entries: readonly Entry[]) {
  const days = new Map<string, Entry[]>()
  for (const entry of entries) {
    const date = entry.record_time.slice(0, 10) || '未知日期'
    days.set(date, [...(days.get(date) ?? []), entry])
  }
  const isExpense = ({ type }: LedgerEntry) => type === LEDGER_TYPES.EXPENSE
  return [...days]
    .sort(([a], [b]) => (a < b ? 1 : -1))
    .map(([date, items]) => ({
      date,
      items,
      dayExpense: sum(items.filter(isExpense)),
      dayIncome: sum(items.filter(entry => !isExpense(entry))),
    }))
}
