import { computed, nextTick, ref, shallowRef, watch, type Ref } from 'vue'
import { formatDateCompact } from '../../core/values/dates'
import { stockStore } from '../stockStore'
import {
  categoryTagsMap,
  displayItems,
  everything,
  filterOptionsList,
  noFilters,
  type AdvancedFilters,
  type FilterOption,
} from './filter'
import { restoreBrowsingPosition, saveBrowsingPosition } from './positions'

/** Typing costs nothing until it rests for so long. */
const REST = 150

/** What of the cupboard is seen: by a search, by a chip or by the sheet's finer choice. */
export function useShelf(area: Ref<HTMLElement | null | undefined>) {
  const today = ref(Number(formatDateCompact()))
  const typed = ref('')
  const searchKeyword = ref('')
  const chosen = shallowRef(everything)
  const advancedFilters = shallowRef<AdvancedFilters>()

  const filterOptions = computed(() => filterOptionsList(stockStore.items, today.value))
  const items = computed(() =>
    displayItems(stockStore.items, {
      searchKeyword: searchKeyword.value,
      chosen: chosen.value,
      advancedFilters: advancedFilters.value,
      today: today.value,
    }),
  )
  const isFiltered = computed(() =>
    Boolean(searchKeyword.value || advancedFilters.value || chosen.value.type === 'category'),
  )

  watch(typed, (text, _, onCleanup) => {
    const timer = setTimeout(handleSearchConfirm, text ? REST : 0)
    onCleanup(() => clearTimeout(timer))
  })
  const handleSearchConfirm = () => void (searchKeyword.value = typed.value)

  /** Back to a single chip. */
  function choose(option: FilterOption) {
    advancedFilters.value = undefined
    chosen.value = option
  }
  // The last thing that was in it has left.
  watch(filterOptions, options => {
    if (!options.some(({ type, value }) => type === chosen.value.type && value === chosen.value.value))
      chosen.value = everything
  })

  /** The sheet's choice; nothing chosen there is everything. */
  function applyAdvancedFilters(filters: AdvancedFilters) {
    chosen.value = everything
    advancedFilters.value = filters.itemStatus.length || filters.selectedCategories.length ? filters : undefined
  }
  /** What the sheet begins with. */
  const currentFilters = computed((): AdvancedFilters => {
    const { type, value } = chosen.value
    if (advancedFilters.value || type === 'all') return advancedFilters.value ?? noFilters
    if (type === 'status') return { ...noFilters, itemStatus: [value as AdvancedFilters['itemStatus'][number]] }
    return { ...noFilters, selectedCategories: [value], selectedTags: { [value]: ['全部'] } }
  })

  /** Each chip has its place in the list; a search or the sheet begins at the top. */
  const place = computed(() => (searchKeyword.value || advancedFilters.value ? undefined : chosen.value.value || 'all'))
  let positions: Record<string, number> = restoreBrowsingPosition()
  const keep = (name = place.value) => name && area.value && (positions[name] = area.value.scrollTop)
  watch(place, async (now, before) => {
    keep(before)
    if (searchKeyword.value) positions = {}
    await nextTick()
    area.value?.scrollTo(0, (now && positions[now]) || 0)
  })
  // Once the list stands in it, which makes it long enough.
  watch(area, now => positions[place.value!] && now?.scrollTo(0, positions[place.value!]!), { flush: 'post' })
  function saveBrowsingPositionToStorage() {
    keep()
    saveBrowsingPosition(positions)
  }

  return {
    today,
    typed,
    items,
    chosen,
    filterOptions,
    advancedFilters,
    currentFilters,
    isFiltered,
    availableCategories: computed(() => categoryTagsMap(stockStore.items)),
    handleSearchConfirm,
    choose,
    applyAdvancedFilters,
    saveBrowsingPositionToStorage,
    /** It is looked at again, perhaps on another day. */
    enter: () => void (today.value = Number(formatDateCompact())),
  }
}
export type Shelf = ReturnType<typeof useShelf>
