import { computed, onScopeDispose } from 'vue'
import { usePagedList } from '../../core/lists/usePagedList'
import { events } from '../../platform/events'
import { keyOf, normalizeRecord, sortRecords, type LedgerEntry } from './entries'
import { ledgerApi, type Cursor, type SearchParams } from '../ledgerApi'

/** What a search finds, page by page. It stays in step with whatever is changed here meanwhile. */
export function useEntries(search: () => SearchParams) {
  const list = usePagedList<LedgerEntry, Cursor>({
    key: entry => entry._key,
    of: () => JSON.stringify(search()),
    async load(cursor) {
      const { result_data, has_next, last_id, last_record_time } = await ledgerApi.searchRecord({
        search_params: search(),
        ...cursor,
      })
      return { rows: result_data.map(normalizeRecord), next: has_next ? { last_id, last_record_time } : undefined }
    },
  })
  const holds = (key: string) => list.rows.value.some(({ _key }) => _key === key)

  const stops = [
    events.on('ledgerChatRecordUpdated', ({ normalized, record_time }) => {
      const before = keyOf({ id: normalized.id, record_time })
      // One from further down, or from elsewhere, may belong among the shown ones now.
      if (!holds(before)) return void list.reload()
      list.change(rows => rows.map(row => (row._key === before ? normalized : row)))
    }),
    events.on('ledgerChatRecordDeleted', ({ next, ...named }) => {
      const key = keyOf(named)
      if (holds(key)) list.change(rows => rows.filter(row => row._key !== key), next)
    }),
  ]
  onScopeDispose(() => stops.forEach(stop => stop()))

  /** New ones show at once, also where the search wouldn't find them: whoever wrote them wants to see them. */
  function add(entries: readonly LedgerEntry[]) {
    const keys = entries.map(({ _key }) => _key)
    list.change(rows => [...rows.filter(row => !keys.includes(row._key)), ...entries])
  }

  return { ...list, rows: computed(() => sortRecords(list.rows.value)), add }
}
