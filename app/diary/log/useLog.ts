import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { formatDateCompact } from '../../core/values/dates'
import { onNewDay } from '../../core/values/today'
import { events } from '../../platform/events'
import { storage } from '../../platform/storage'
import { onNetworkBack } from '../../platform/system'
import { petStore } from '../../pets/petStore'
import { oneDay } from '../days'
import type { Days } from '../diaryData'
import { RECORD_TYPE_LIST } from '../kinds'
import { rangeOf, unfiltered, type FilterInfo } from './filter'
import { monthOf, type Month } from './month'
import { useCalendar } from './useCalendar'
import { useRecords } from './useRecords'

declare module '../../platform/storage' {
  interface StoredValues {
    record_view_mode: 'range' | 'calendar'
  }
}

/** What the log shows of the current pet: some days, or a month and one of its days. */
export function useLog() {
  const today = ref(formatDateCompact())
  const viewMode = ref(storage.get('record_view_mode') ?? 'calendar')
  const filterInfo = shallowRef(unfiltered)
  /** The day chosen in the calendar, "" when there is none. */
  const selectedCalendarDate = ref(today.value)

  const petId = computed(() => petStore.current?.petId)
  const types = computed(() => filterInfo.value.selectedTypes)
  const inCalendar = computed(() => viewMode.value === 'calendar')
  const period = computed(() => {
    if (!inCalendar.value) return rangeOf(filterInfo.value, today.value)
    return selectedCalendarDate.value ? oneDay(selectedCalendarDate.value) : undefined
  })
  const days = computed<Days | undefined>(() =>
    petId.value !== undefined && period.value ? { petId: petId.value, ...period.value, types: types.value } : undefined,
  )

  const list = useRecords(days)
  const calendar = useCalendar(petId, types, inCalendar)

  /** Midnight may have passed while the log was open: what nobody chose follows the day. */
  function followToday() {
    const now = formatDateCompact()
    if (now !== today.value && selectedCalendarDate.value === today.value) handleCalendarToday()
    today.value = now
  }

  onNewDay(followToday)

  /** It is looked at again: somebody else of the family may have written meanwhile. */
  function enter(force = false) {
    const before = days.value
    followToday()
    if (force || !calendar.calendarLoading.value) void calendar.fetchCalendarMonthData({ forceRefresh: true })
    if (days.value !== before || !before) return
    if (force || !list.loading.value) void list.load()
  }

  /** False: something couldn't be read, and stays as it was. */
  async function refresh() {
    followToday()
    const done = await Promise.all([
      list.load({ fromStart: true }),
      calendar.fetchCalendarMonthData({ forceRefresh: true }),
    ])
    return done.every(Boolean)
  }

  /** Asks again for what couldn't be read. */
  function retry() {
    if (list.failure.value) void list.load()
    if (calendar.calendarFailure.value) void calendar.fetchCalendarMonthData()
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
    calendar.calendarMonth.value = monthOf()
    void calendar.fetchCalendarMonthData()
  }
  /** The second tap on a day closes it. */
  const handleCalendarDayClick = (day: string) =>
    void (selectedCalendarDate.value = selectedCalendarDate.value === day ? '' : day)

  /** Shows everything of a day "YYYYMMDD", in the list or the calendar, whichever is open. */
  function showDay(day: string) {
    const { value: filter } = filterInfo
    if (inCalendar.value) {
      filterInfo.value = { ...filter, selectedTypes: RECORD_TYPE_LIST }
      calendar.calendarMonth.value = monthOf(day)
      selectedCalendarDate.value = day
    } else filterInfo.value = { dateMode: 'single', selectedDate: day, selectedTypes: RECORD_TYPE_LIST }
  }

  const filterInfoText = computed(() =>
    types.value.length < RECORD_TYPE_LIST.length ? `已选 ${types.value.length} 种类型` : '',
  )
  /** The calendar has days of its own, and takes over the kinds alone. */
  function handleFilterConfirm(filter: FilterInfo) {
    filterInfo.value = inCalendar.value ? { ...filterInfo.value, selectedTypes: filter.selectedTypes } : filter
    if (!inCalendar.value) return
    selectedCalendarDate.value = ''
    if (types.value.length < RECORD_TYPE_LIST.length) void calendar.turnBack()
  }
  const clearFilters = () => handleFilterConfirm({ ...filterInfo.value, selectedTypes: RECORD_TYPE_LIST })

  onScopeDispose(onNetworkBack(retry))
  onScopeDispose(
    events.on('recordInserted', ({ petId: written }) => {
      if (petId.value === written) void calendar.fetchCalendarMonthData()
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
    retry,
    toggleViewMode,
    handleCalendarMonthChange,
    handleCalendarToday,
    handleCalendarDayClick,
    showDay,
    handleFilterConfirm,
    clearFilters,
  }
}
