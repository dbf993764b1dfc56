import { computed, ref } from 'vue'
import type { StockUse, StockUsedUp } from '../../../api/stock'
import { formatDateCompact } from '../../core/values/dates'
import { usePagedList } from '../../core/lists/usePagedList'
import { normalizeApiDate } from '../fields/days'
import { getUsingItems, getUsingOverItems, useItems, useOverItems } from '../operations'

const nextOf = (cursor: string) => (cursor && cursor !== '-1' ? cursor : undefined)

function grouped<Use>(uses: readonly Use[], nameOf: (use: Use) => string) {
  const groups = new Map<string, Use[]>()
  for (const use of uses) groups.set(nameOf(use), [...(groups.get(nameOf(use)) ?? []), use])
  return Object.fromEntries(groups)
}
type Classed = Pick<StockUse, 'itembigclass' | 'itemclass'>
const byBigClass = <Use extends Classed>(uses: readonly Use[]) => grouped(uses, use => use.itembigclass || '默认大类')
const byClass = <Use extends Classed>(uses: readonly Use[]) => grouped(uses, use => use.itemclass || '默认类')

/** What is in use and what is used up, the newest first. */
export function useUsage() {
  const using = usePagedList<StockUse, string>({
    async load(cursor) {
      const page = await getUsingItems(cursor)
      return { rows: page.result_data_list, next: nextOf(page.last_using_id) }
    },
    key: use => use.using_id,
  })
  const usedUp = usePagedList<StockUsedUp, string>({
    async load(cursor) {
      const page = await getUsingOverItems(cursor)
      return { rows: page.item_datas, next: nextOf(page.last_using_over_id) }
    },
    key: use => use.using_over_id,
  })
  const selectedUsingItems = ref<readonly StockUse[]>([])

  return {
    using,
    usedUp,
    selectedUsingItems,
    toggleSelected(use: StockUse) {
      const others = selectedUsingItems.value.filter(each => each.using_id !== use.using_id)
      const was = others.length < selectedUsingItems.value.length
      selectedUsingItems.value = was ? others : [...others, use]
    },

    /** Done once the host says so; the lists follow, and say themselves when they can't. */
    async useItems(...uses: Parameters<typeof useItems>) {
      const reply = await useItems(...uses)
      await using.reload()
      return reply
    },
    async useOverItems(ids: readonly string[]) {
      const reply = await useOverItems(ids)
      selectedUsingItems.value = selectedUsingItems.value.filter(use => !ids.includes(use.using_id))
      await Promise.all([using.reload(), usedUp.reload()])
      return reply
    },

    usingItemsByBigClass: computed(() => byBigClass(using.rows.value)),
    usingItemsByClass: computed(() => byClass(using.rows.value)),
    usedUpItemsByBigClass: computed(() => byBigClass(usedUp.rows.value)),
    usedUpItemsByClass: computed(() => byClass(usedUp.rows.value)),
    /** Fen. */
    usingItemsTotalCost: computed(() =>
      using.rows.value.reduce((sum, { price, use_count }) => sum + Math.max(0, price) * use_count, 0),
    ),
    usedUpItemsTotalCost: computed(() => usedUp.rows.value.reduce((sum, { cost_sum }) => sum + cost_sum, 0)),
    upcomingReminders: computed(() =>
      using.rows.value.filter(({ remind_date }) => {
        const day = normalizeApiDate(remind_date)
        return day !== -1 && day <= Number(formatDateCompact())
      }),
    ),
  }
}
