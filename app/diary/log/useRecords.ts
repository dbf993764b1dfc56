import { computed, onScopeDispose, reactive, type Ref } from 'vue'
import { useAnswer } from '../../core/lists/useAnswer'
import { tellFailure } from '../../core/useAction'
import { events } from '../../platform/events'
import { showNotice } from '../../platform/notices'
import { getDateRecords, getMoreRecords, onRefresh, storedRecords, type Days } from '../diaryData'
import type { RecordKind } from '../kinds'
import { keyOf, type DiaryRecord } from '../record'
import type { KindPage, RecordsByType } from '../recordAdapter'
import { deleteRecord } from '../recordEdits'

const kindsOf = (records: RecordsByType) => Object.keys(records) as RecordKind[]
/** A page without records is the last, whatever it says. */
const joined = ({ records }: KindPage, more: KindPage): KindPage =>
  more.records.length ? { ...more, records: [...records, ...more.records] } : { records }

/** The records of these days as the host knows them now, as far down as the user had gone in what is shown. */
async function readAnew(days: Days, shown: () => RecordsByType) {
  const fresh = { ...(await getDateRecords(days, { forceRefresh: true })) }
  for (;;) {
    const short = kindsOf(fresh).filter(
      kind => fresh[kind]!.next && fresh[kind]!.records.length < (shown()[kind]?.records.length ?? 0),
    )
    if (!short.length) return fresh
    const more = await Promise.all(short.map(kind => getMoreRecords(kind, days, fresh[kind]!.next!)))
    short.forEach((kind, index) => (fresh[kind] = joined(fresh[kind]!, more[index]!)))
  }
}

/** `fromStart`: only the newest page of each kind. */
type How = { fromStart: boolean }

/** The records of some days: what is stored at once, then what the host says, and again when one of them is written. */
export function useRecords(days: Ref<Days | undefined>) {
  const { answer, loading, failure, load } = useAnswer(
    () => days.value,
    (asked, how?: How): Promise<RecordsByType> =>
      how?.fromStart ? onRefresh(asked) : readAnew(asked, () => records.value),
    { stored: asked => storedRecords(asked)?.data },
  )
  const records = computed({
    get: () => answer.value ?? {},
    set: shown => void (answer.value = shown),
  })
  onScopeDispose(
    events.on('recordInserted', ({ petId, date }) => {
      const shown = days.value
      if (shown?.petId === petId && shown.start <= date && date <= shown.end) void load()
    }),
  )

  const loadingMore = reactive(new Set<RecordKind>())
  async function loadMore(kind: RecordKind) {
    if (loadingMore.has(kind)) return
    if (kind === 'weight') return showNotice({ title: '该类型暂不支持翻页', duration: 1500 })
    loadingMore.add(kind)
    try {
      for (;;) {
        const asked = days.value
        const next = records.value[kind]?.next
        if (!asked || !next) return
        const page = await getMoreRecords(kind, asked, next)
        const shown = records.value[kind]
        if (days.value !== asked || !shown) return
        // The list was read anew meanwhile and ends elsewhere: the next page is another one.
        if (JSON.stringify(shown.next) !== JSON.stringify(next)) continue
        records.value = { ...records.value, [kind]: joined(shown, page) }
        if (!page.records.length) showNotice({ title: '没有更多记录了', duration: 1500 })
        return
      }
    } catch (error) {
      tellFailure(error, '请稍后再试')
    } finally {
      loadingMore.delete(kind)
    }
  }

  /** Keys of those whose deletion is on its way. */
  const leaving = reactive(new Set<string>())
  /** It leaves the list as soon as it is gone, whether the list can be read again or not. True when it is gone. */
  async function remove(record: DiaryRecord) {
    const key = keyOf(record)
    const asked = days.value
    if (!asked || leaving.has(key)) return false
    leaving.add(key)
    try {
      await deleteRecord(asked.petId, record)
      const shown = records.value[record.kind]
      if (days.value === asked && shown) {
        const rest = shown.records.filter(each => keyOf(each) !== key)
        records.value = { ...records.value, [record.kind]: { ...shown, records: rest } }
      }
      return true
    } catch (error) {
      tellFailure(error, '删除失败')
      return false
    } finally {
      leaving.delete(key)
    }
  }

  return { records, loading, failure, loadingMore, leaving, load, loadMore, remove }
}
