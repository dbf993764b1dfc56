import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { formatDateCompact, toDate } from '../../core/dates'
import { events } from '../../platform/events'
import { storage } from '../../platform/storage'
import { petStore } from '../../pets/petStore'
import { storedRecords, type Days } from '../diaryData'
import { RECORD_TYPE_LIST, type RecordKind } from '../kinds'
import { thisMonth, useCalendar, type Month } from './useCalendar'
import { useRecords } from './useRecords'

const WEEK = 7

export interface FilterInfo {
  dateMode: 'single' | 'range'
  /** "YYYYMMDD"; today, if nobody chose another day. */
  selectedDate?: string
  /** The last seven days, if nobody chose others. */
  dateRange?: { start: string; end: string }
  /** Never none. */
  selectedTypes: readonly RecordKind[]
}

function getRecentNDaysRange(count: number, today: string) {
  const first = toDate(today)!
  first.setDate(first.getDate() - count + 1)
  return { start: formatDateCompact(first), end: today }
}

const oneDay = (day: string) => ({ start: day, end: day })

/** What the log shows of the current pet: some days, or a month and one of its days. */
export function useLog() {
  const today = ref(formatDateCompact())
  const viewMode = ref<'range' | 'calendar'>(storage.get('record_view_mode') === 'range' ? 'range' : 'calendar')
  const filterInfo = shallowRef<FilterInfo>({ dateMode: 'range', selectedTypes: RECORD_TYPE_LIST })
  /** The day chosen in the calendar, "" when there is none. */
  const selectedCalendarDate = ref(today.value)

  const petId = computed(() => petStore.current?.petId)
  const types = computed(() => filterInfo.value.selectedTypes)
  const inCalendar = computed(() => viewMode.value === 'calendar')
  const period = computed(() => {
    if (inCalendar.value) return selectedCalendarDate.value ? oneDay(selectedCalendarDate.value) : undefined
    const { dateMode, selectedDate, dateRange } = filterInfo.value
    if (dateMode === 'single') return oneDay(selectedDate ?? today.value)
    return dateRange ?? getRecentNDaysRange(WEEK, today.value)
  })
  const days = computed<Days | undefined>(() =>
    petId.value !== undefined && period.value ? { petId: petId.value, ...period.value, types: types.value } : undefined,
  )

  const list = useRecords(days)
  const calendar = useCalendar(petId, types, inCalendar)

  /** It is looked at again, perhaps on another day. */
  function enter(force = false) {
    const before = days.value
    const now = formatDateCompact()
    if (now !== today.value && selectedCalendarDate.value === today.value) handleCalendarToday()
    today.value = now
    void calendar.fetchCalendarMonthData({ forceRefresh: force, silent: true })
    if (days.value !== before || !before) return
    if (force || !(list.loading.value || storedRecords(before)?.fresh)) void list.load({ silent: true })
  }

  /** False: something couldn't be read, and stays as it was. */
  async function refresh() {
    const done = await Promise.all([
      list.load({ fromStart: true, silent: true }),
      calendar.fetchCalendarMonthData({ forceRefresh: true, silent: true }),
    ])
    return done.every(Boolean)
  }

  function toggleViewMode() {
    viewMode.value = inCalendar.value ? 'range' : 'calendar'
    selectedCalendarDate.value = inCalendar.value ? formatDateCompact() : ''
    storage.set('record_view_mode', viewMode.value)
  }

  function handleCalendarMonthChange(month: Month) {
    selectedCalendarDate.value = ''
    calendar.calendarMonth.value = month
  }
  function handleCalendarToday() {
    selectedCalendarDate.value = formatDateCompact()
    calendar.calendarMonth.value = thisMonth()
  }
  /** The second tap on a day closes it. */
  const handleCalendarDayClick = (day: string) =>
    void (selectedCalendarDate.value = selectedCalendarDate.value === day ? '' : day)

  const filterInfoText = computed(() =>
    types.value.length < RECORD_TYPE_LIST.length ? `已选 ${types.value.length} 种类型` : '',
  )
  function handleFilterConfirm(filter: FilterInfo) {
    filterInfo.value = filter
    if (inCalendar.value) selectedCalendarDate.value = ''
  }
  const clearFilters = () => handleFilterConfirm({ ...filterInfo.value, selectedTypes: RECORD_TYPE_LIST })

  onScopeDispose(
    events.on('recordInserted', ({ petId, date }) => {
      const shown = days.value
      if (petStore.current?.petId !== Number(petId)) return
      if (shown && shown.start <= date && date <= shown.end) void list.load({ silent: true })
      void calendar.fetchCalendarMonthData()
    }),
  )

  return {
    ...list,
    ...calendar,
    today,
    period,
    days,
    viewMode,
    selectedCalendarDate,
    filterInfo,
    filterInfoText,
    enter,
    refresh,
    toggleViewMode,
    handleCalendarMonthChange,
    handleCalendarToday,
    handleCalendarDayClick,
    handleFilterConfirm,
    clearFilters,
  }
}
