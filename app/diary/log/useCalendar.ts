import { ref, shallowRef, watch, type Ref } from 'vue'
import { formatDate } from '../../core/dates'
import { debounce } from '../../core/debounce'
import { tellFailure } from '../../core/useAction'
import { getMonthSummary } from '../diaryData'
import type { RecordKind } from '../kinds'
import type { DayMap } from '../recordAdapter'

export interface Month {
  year: number
  /** 1 to 12 */
  month: number
}

export function thisMonth(): Month {
  const now = new Date()
  return { year: now.getFullYear(), month: now.getMonth() + 1 }
}

/** The month that the log's calendar shows, and which kinds its days hold. It asks nothing while nobody sees it. */
export function useCalendar(petId: Ref<number | undefined>, types: Ref<readonly RecordKind[]>, seen: Ref<boolean>) {
  const calendarMonth = shallowRef(thisMonth())
  const calendarDayMap = shallowRef<DayMap>({})
  const calendarLoading = ref(false)
  let newest: symbol | undefined

  /** False: it failed, and what was known of this month stays. */
  async function fetchCalendarMonthData({ forceRefresh = false, silent = false } = {}) {
    const mine = (newest = Symbol())
    calendarLoading.value = seen.value && petId.value !== undefined
    if (!calendarLoading.value) return true
    const { year, month } = calendarMonth.value
    try {
      const name = formatDate(new Date(year, month - 1), 'YYYY-MM')
      const days = await getMonthSummary(petId.value!, name, types.value, { forceRefresh })
      if (newest === mine) calendarDayMap.value = days
      return true
    } catch (error) {
      if (newest !== mine) return true
      if (!silent) tellFailure(error, '获取日历数据失败')
      return false
    } finally {
      if (newest === mine) calendarLoading.value = false
    }
  }

  /** Whoever goes on from month to month asks only for the last. */
  const fetchSoon = debounce(fetchCalendarMonthData, 300)
  watch(
    calendarMonth,
    () => {
      newest = undefined
      calendarDayMap.value = {}
      calendarLoading.value = true
      fetchSoon()
    },
    { flush: 'sync' },
  )
  watch(
    [petId, types, seen],
    () => {
      calendarDayMap.value = {}
      void fetchCalendarMonthData()
    },
    { immediate: true, flush: 'sync' },
  )

  return { calendarMonth, calendarDayMap, calendarLoading, fetchCalendarMonthData }
}
