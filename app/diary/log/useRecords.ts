import { reactive, ref, shallowRef, watch, type Ref } from 'vue'
import { ApiError } from '../../core/requests/client'
import { tellFailure } from '../../core/useAction'
import { getDateRecords, getMoreRecords, onRefresh, storedRecords, type Days } from '../diaryData'
import type { RecordKind } from '../kinds'
import { keyOf, type DiaryRecord } from '../record'
import type { RecordsByType } from '../recordAdapter'
import { deleteRecord } from '../recordEdits'

const FAILED = '获取数据失败，请稍后再试'

/**
 * Brings a fresh first page into what is shown. Where the user had gone on to older records, those stay: a page never
 * ends in the middle of a second or a day, so the older ones begin right after it.
 */
function refreshed(shown: RecordsByType, fresh: RecordsByType): RecordsByType {
  const kindsOf = Object.entries(fresh) as [RecordKind, NonNullable<RecordsByType[RecordKind]>][]
  return Object.fromEntries(
    kindsOf.map(([kind, page]) => {
      const end = page.next && page.records.at(-1)?.time
      const older = (end && shown[kind]?.records.filter(({ time }) => time < end)) || []
      return [kind, older.length ? { ...shown[kind], records: [...page.records, ...older] } : page]
    }),
  )
}

/** The records of some days: what is stored at once, and then what the host says. */
export function useRecords(days: Ref<Days | undefined>) {
  const records = shallowRef<RecordsByType>({})
  const loading = ref(false)
  /** Why the last answer didn't come. */
  const failure = ref('')
  const loadingMore = reactive(new Set<RecordKind>())
  let newest: symbol | undefined

  /** Asks the host. What is shown stays until the answer comes, and also when none does. */
  async function load({ fromStart = false, silent = false } = {}) {
    const mine = (newest = Symbol())
    const asked = days.value
    loading.value = Boolean(asked)
    if (!asked) return true
    try {
      const fresh = await (fromStart ? onRefresh(asked) : getDateRecords(asked, { forceRefresh: true }))
      if (newest !== mine) return true
      records.value = fromStart ? fresh : refreshed(records.value, fresh)
      failure.value = ''
      return true
    } catch (error) {
      if (newest !== mine) return true
      failure.value = error instanceof ApiError ? error.message : FAILED
      if (!silent) tellFailure(error, FAILED)
      return false
    } finally {
      if (newest === mine) loading.value = false
    }
  }

  // Never another pet's or another week's records, not even for a moment.
  watch(
    days,
    now => {
      records.value = (now && storedRecords(now)?.data) ?? {}
      failure.value = ''
      void load({ silent: true })
    },
    { immediate: true, flush: 'sync' },
  )

  async function loadMore(kind: RecordKind) {
    const asked = days.value
    const cursor = records.value[kind]?.next
    if (!asked || !cursor || loadingMore.has(kind)) return
    loadingMore.add(kind)
    try {
      const page = await getMoreRecords(kind, asked, cursor)
      const shown = records.value[kind]
      // Only where it was asked for: the list may be another one by now.
      if (days.value === asked && JSON.stringify(shown?.next) === JSON.stringify(cursor))
        records.value = { ...records.value, [kind]: { ...page, records: [...shown!.records, ...page.records] } }
    } catch (error) {
      tellFailure(error, '请稍后再试')
    } finally {
      loadingMore.delete(kind)
    }
  }

  /** It leaves the list as soon as it is gone, whether the list can be read again or not. */
  async function remove(record: DiaryRecord) {
    const asked = days.value!
    await deleteRecord(asked.petId, record)
    const shown = records.value[record.kind]
    if (days.value !== asked || !shown) return
    const rest = shown.records.filter(each => keyOf(each) !== keyOf(record))
    records.value = { ...records.value, [record.kind]: { ...shown, records: rest } }
  }

  return { records, loading, failure, loadingMore, load, loadMore, remove }
}
