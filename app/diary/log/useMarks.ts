import { computed, onScopeDispose, shallowReactive, watch, type Ref } from 'vue'
import { events } from '../../platform/events'
import { getMonthSummary } from '../diaryData'
import type { RecordKind } from '../kinds'
import { monthKey, monthOf } from './month'

/** The days on which a pet has records of some kinds, as the year calendar marks them. */
export function useMarks(petId: Ref<number | undefined>, types: Ref<readonly RecordKind[]>, seen: Ref<boolean>) {
  /** Days by month "YYYY-MM". */
  const loaded = shallowReactive(new Map<string, readonly string[]>())
  const loading = new Map<string, symbol>()
  const markedDates = computed(() => new Set([...loaded.values()].flat()))
  /** The year that was asked for last, and the month in it that is looked at first. */
  let asked = { year: 0, month: 1 }

  /** One that can't be read has no marks, and is asked for again the next time. */
  async function loadMarksForMonth(month: string) {
    if (petId.value === undefined || loaded.has(month) || loading.has(month)) return
    const mine = Symbol()
    const current = () => loading.get(month) === mine
    loading.set(month, mine)
    try {
      const days = await getMonthSummary(petId.value, month, types.value)
      if (current()) loaded.set(month, Object.keys(days))
    } catch (error) {
      console.warn('[marks]', month, error)
    } finally {
      if (current()) loading.delete(month)
    }
  }

  /** The month that is looked at comes first, then the others together. There is nothing after today's. */
  async function loadMarksForYear(year: number, month = 1) {
    const mine = (asked = { year, month })
    const now = monthOf()
    const last = year === now.year ? now.month : 12
    const load = (each: number) => loadMarksForMonth(monthKey({ year, month: each }))
    await load(Math.min(month, last))
    if (asked === mine) for (let each = 1; each <= last; each++) void load(each)
  }

  /** What is on its way belongs to the time before, too. */
  function invalidateMarkMonth(month: string) {
    loaded.delete(month)
    loading.delete(month)
  }

  function reloadCalendarMarks() {
    loaded.clear()
    loading.clear()
    if (seen.value) void loadMarksForYear(asked.year, asked.month)
  }
  watch([petId, types], reloadCalendarMarks)

  onScopeDispose(
    events.on('recordInserted', written => {
      if (Number(written.petId) !== petId.value) return
      const month = monthKey(monthOf(written.date))
      invalidateMarkMonth(month)
      if (seen.value) void loadMarksForMonth(month)
    }),
  )

  return { markedDates, loadMarksForYear }
}
