import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { ApiError } from '../../core/client'
import { formatDateCompact, toDate } from '../../core/dates'
import { tellFailure } from '../../core/useAction'
import { events } from '../../platform/events'
import { petStore } from '../../pets/petStore'
import { getDateRecords, getMoreRecords, onRefresh, storedRecords, type Days } from '../diaryData'
import type { RecordKind } from '../kinds'
import { keyOf, type DiaryRecord } from '../record'
import type { RecordsByType } from '../recordAdapter'
import { deleteRecord } from '../recordEdits'

const WEEK = 7
const FAILED = '获取数据失败，请稍后再试'

function lastDays(count: number, today: string) {
  const first = toDate(today)!
  first.setDate(first.getDate() - count + 1)
  return { start: formatDateCompact(first), end: today }
}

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

/** The current pet's records of the last seven days. */
export function useLog() {
  const today = ref(formatDateCompact())
  const petId = computed(() => petStore.current?.petId)
  const days = computed<Days | undefined>(() =>
    petId.value === undefined ? undefined : { petId: petId.value, ...lastDays(WEEK, today.value) },
  )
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
      const fresh = await (fromStart ? onRefresh(asked) : getDateRecords(asked, undefined, { forceRefresh: true }))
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

  /** It is looked at again, perhaps on another day. */
  function enter(force = false) {
    const before = days.value
    today.value = formatDateCompact()
    if (days.value !== before || !before) return
    if (force || !(loading.value || storedRecords(before)?.fresh)) void load({ silent: true })
  }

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

  onScopeDispose(
    events.on('recordInserted', ({ petId, date }) => {
      const shown = days.value
      if (shown && shown.petId === Number(petId) && shown.start <= date && date <= shown.end)
        void load({ silent: true })
    }),
  )

  return { days, records, loading, failure, loadingMore, load, enter, loadMore, remove }
}
