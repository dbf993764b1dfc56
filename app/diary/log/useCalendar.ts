import { computed, shallowRef, type Ref } from 'vue'
import { getMonthRange } from '../../core/values/dates'
import { useAnswer } from '../../core/lists/useAnswer'
import { getDateRecords, getMonthSummary, storedMonth, type ReadOptions } from '../diaryData'
import type { RecordKind } from '../kinds'
import type { KindPage } from '../recordAdapter'
import { readTime } from '../recordTime'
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

  /** Goes back to the last month that holds what is looked for, so that its day is in sight. */
  async function turnBack() {
    const question = asked.value
    if (!question) return
    const { end } = getMonthRange(calendarMonth.value.year, calendarMonth.value.month)
    const found = await getDateRecords({ ...question, start: '20000101', end }).catch(() => ({}))
    const days = Object.values<KindPage>(found).map(({ records }) => readTime(records[0]?.time ?? '')?.day ?? '')
    const last = days.sort().at(-1)
    if (last && asked.value === question) calendarMonth.value = monthOf(last)
  }

  return {
    turnBack,
    calendarMonth,
    calendarDayMap: computed(() => answer.value ?? {}),
    calendarLoading: loading,
    calendarFailure: failure,
    fetchCalendarMonthData: load,
  }
}
