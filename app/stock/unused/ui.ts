/*
 * Keeps the state of a screen in one reactive object, beside functions that change it and computed
 * values that sum it up. The functions matter where a change brings something else with it: a
 * toast its timer, a search its history, a search or filter its event. Failures are both stored
 * and shown as a toast. Layout and network status hold placeholders until initUI has run.
 */
import { computed, reactive } from 'vue'
import { failureText } from '../../core/failure'
import { events } from '../../platform/events'
import { networkType, systemInfo } from '../../platform/system'
import { EVENTS } from '../constants'

/**
 * Merges the payload types into the platform's event map; nothing of this exists at run time.
 */
declare module '../../platform/events' {
  interface AppEvents {
    search_performed: { module: SearchList; keyword: string }
    filter_applied: { module: FilterList; filters: object }
  }
}

/**
 * A function, so that each call makes new objects and arrays. With one shared constant, changes to
 * the filters in use would alter the defaults that resetFilter copies back.
 */
const filterDefaults = () => ({
  inventory: {
    visible: false,
    bigClass: '',
    itemClass: '',
    priceRange: [0, 10000],
    stockRange: [0, 1000],
    dateRange: [] as string[],
  },
  usage: { visible: false, status: '', dateRange: [] as string[], costRange: [0, 10000] },
  statistics: { visible: false, chartType: 'pie', dataType: 'cost', timeRange: 'month' },
})
type Filters = ReturnType<typeof filterDefaults>
type FilterList = keyof Filters
type SearchList = 'inventory' | 'usage'
type ToastType = 'info' | 'success' | 'warning' | 'error'

/**
 * Called once for each module, so the two don't share a history array.
 */
const search = () => ({ visible: false, keyword: '', history: [] as string[], suggestions: [] as string[] })

/** What one screen for the whole stock would show at the moment. Whoever draws it reads and sets this directly. */
export const ui = reactive({
  globalLoading: false,
  globalLoadingText: '加载中...',
  pageLoading: { inventory: false, usage: false, statistics: false, profile: false },
  refreshing: { inventory: false, usage: false, statistics: false },
  modals: { addItem: false, editItem: false, deleteConfirm: false, useItem: false, useOver: false },
  actionSheets: { itemActions: false, filterOptions: false, sortOptions: false, exportOptions: false },
  toasts: [] as { id: number; message: string; type: ToastType; duration: number }[],
  /** The last failure of each kind, in words. */
  errors: { network: '', api: '', validation: '' },
  filters: filterDefaults(),
  search: { inventory: search(), usage: search() },
  selectionMode: { inventory: false, usage: false, selectedCount: 0 },
  networkStatus: { isConnected: true, type: 'wifi' },
  theme: { mode: 'light' as 'light' | 'dark' | 'auto', primaryColor: '#007AFF', fontSize: 'medium' },
  layout: { safeAreaTop: 0, safeAreaBottom: 0, screenWidth: 0, screenHeight: 0 },
})

const isOn = (flags: Record<string, boolean>) => Object.values(flags).some(Boolean)
/**
 * Sets the flags in place and goes by the keys, so a flag added to the object later is covered
 * too.
 */
const switchOff = (flags: Record<string, boolean>) => Object.keys(flags).forEach(name => (flags[name] = false))

/**
 * Never set back, not even by resetUI, so a timer left from an earlier toast can't remove a newer
 * one.
 */
let lastToast = 0
const usual: Record<ToastType, number> = { info: 2000, success: 2000, warning: 3000, error: 4000 }
export function showToast(message: string, type: ToastType = 'info', duration = usual[type]) {
  const id = ++lastToast
  ui.toasts.push({ id, message, type, duration })
  // Looks for the id and not the position, as other toasts may have come or gone by then. If the
  // list was emptied meanwhile, nothing is removed.
  setTimeout(() => (ui.toasts = ui.toasts.filter(toast => toast.id !== id)), duration)
}

/** Keeps what went wrong, and says it. */
export function handleError(kind: keyof typeof ui.errors, error: unknown) {
  const texts = { network: '网络连接失败，请检查网络设置', api: '服务器响应异常', validation: '数据验证失败' }
  ui.errors[kind] = failureText(error, { failed: texts[kind] })
  // The toast for a network failure has the fixed text whatever the error was; ui.errors keeps the
  // text made from the error.
  const message = kind === 'network' ? texts.network : ui.errors[kind]
  showToast(message, kind === 'validation' ? 'warning' : 'error')
}

const MOST_KEYWORDS = 10
/** The newest keyword stands first, and each once. */
export function performSearch(module: SearchList, keyword: string) {
  const list = ui.search[module]
  list.keyword = keyword
  // Searching b with a history of [a, b] gives [b, a], and an eleventh keyword pushes out the
  // oldest. A blank keyword stays out of the history but is still set and announced.
  if (keyword.trim()) list.history = [keyword, ...list.history.filter(each => each !== keyword)].slice(0, MOST_KEYWORDS)
  events.emit(EVENTS.SEARCH_PERFORMED, { module, keyword })
}

/**
 * The type parameter ties the filters to their module, so fields of another module's filters are
 * rejected.
 */
export function applyFilter<List extends FilterList>(module: List, filters: Partial<Filters[List]>) {
  // Fields that aren't given keep their values; a range is replaced as a whole.
  Object.assign(ui.filters[module], filters)
  // Listeners get only the fields passed in, not the merged filters.
  events.emit(EVENTS.FILTER_APPLIED, { module, filters })
}
/**
 * The defaults include visible, so this also closes the filter. It sends no event, unlike
 * applyFilter.
 */
export const resetFilter = (module: FilterList) => Object.assign(ui.filters[module], filterDefaults()[module])

export function setSelectionMode(module: SearchList, enabled: boolean) {
  ui.selectionMode[module] = enabled
  // One count serves both modules, and switching off either sets it to 0.
  if (!enabled) ui.selectionMode.selectedCount = 0
}

/**
 * Filters, searches, theme, layout and the loading flags stay as they are.
 */
export function resetUI() {
  switchOff(ui.modals)
  switchOff(ui.actionSheets)
  ui.toasts = []
  ui.errors = { network: '', api: '', validation: '' }
  setSelectionMode('inventory', false)
  setSelectionMode('usage', false)
}

/** Reads what the device is like now. */
export function initUI() {
  const { windowWidth, screenHeight, safeAreaInsets } = systemInfo()
  const { top: safeAreaTop, bottom: safeAreaBottom } = safeAreaInsets
  ui.layout = { safeAreaTop, safeAreaBottom, screenWidth: windowWidth, screenHeight }
  const type = networkType()
  ui.networkStatus = { type, isConnected: type !== 'none' }
}

export const hasActiveModal = computed(() => isOn(ui.modals))
export const hasActiveActionSheet = computed(() => isOn(ui.actionSheets))
/**
 * Stays true after the toast has gone, until the texts are emptied, as resetUI does.
 */
export const hasErrors = computed(() => Object.values(ui.errors).some(Boolean))
/**
 * Names its two flags instead of using isOn, because selectedCount in the same object is a number.
 */
export const isInSelectionMode = computed(() => ui.selectionMode.inventory || ui.selectionMode.usage)
export const isRefreshing = computed(() => isOn(ui.refreshing))

const colours = {
  light: { background: '#FFFFFF', surface: '#F2F2F7', text: '#000000', textSecondary: '#3C3C43', border: '#C6C6C8' },
  dark: { background: '#000000', surface: '#1C1C1E', text: '#FFFFFF', textSecondary: '#EBEBF5', border: '#38383A' },
}
/**
 * Only 'dark' picks the dark colours; 'auto' gets the light ones.
 */
export const currentThemeColors = computed(() => ({
  primary: ui.theme.primaryColor,
  ...colours[ui.theme.mode === 'dark' ? 'dark' : 'light'],
}))
export const safeAreaStyle = computed(() => ({
  paddingTop: `${ui.layout.safeAreaTop}px`,
  paddingBottom: `${ui.layout.safeAreaBottom}px`,
}))
/**
 * A width of 375 is no longer small and 414 is already large; between them both are false. Before
 * initUI the width is 0, which counts as small.
 */
export const screenInfo = computed(() => ({
  width: ui.layout.screenWidth,
  height: ui.layout.screenHeight,
  isSmallScreen: ui.layout.screenWidth < 375,
  isLargeScreen: ui.layout.screenWidth >= 414,
}))
