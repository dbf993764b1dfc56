import { computed, shallowRef, type Ref } from 'vue'
import { useAnswer } from '../../core/requests/useAnswer'
import { getMonthSummary, storedMonth, type ReadOptions } from '../diaryData'
import type { RecordKind } from '../kinds'
import { monthKey, monthOf } from './month'

/** The month that the log's calendar shows, and which kinds its days hold. It asks nothing while nobody sees it. */
export function useCalendar(petId: Ref<number | undefined>, types: Ref<readonly RecordKind[]>, seen: Ref<boolean>) {
  const calendarMonth = shallowRef(monthOf())
  const key = computed(() => monthKey(calendarMonth.value))
  const asked = computed(() =>
    seen.value && petId.value !== undefined ? { petId: petId.value, month: key.value, types: types.value } : undefined,
  )
  const { answer, loading, failure, load } = useAnswer(
    () => asked.value,
    ({ petId, month, types }, how?: ReadOptions) => getMonthSummary(petId, month, types, how),
    {
      stored: ({ petId, month, types }) => storedMonth(petId, month, types),
      wait: (now, before) => (now.month === before.month ? 0 : 300),
    },
  )
  return {
    calendarMonth,
    calendarDayMap: computed(() => answer.value ?? {}),
    calendarLoading: loading,
    calendarFailure: failure,
    fetchCalendarMonthData: load,
  }
}
