/*
 * Wraps opening, using up and deleting supplies as actions that show progress and then tell the
 * outcome. The operations change the host and the store; here their replies become messages. A
 * reply may refuse some of the items without failing, so success is judged by its counts.
 */
import { computed } from 'vue'
import type { StockItem } from '../../../api/stock'
import { askToDelete } from '../../core/writing/questions'
import { useAction } from '../../core/useAction'
import { useToast } from '../../ui/overlays/toast'
import { deleteItems, listNames, startUsingItems, useUpItem } from '../operations'

const idsOf = (items: readonly StockItem[]) => items.map(item => item.item_id)

/** What is done with supplies from the list, with what the user reads of it. */
export function useItemActions() {
  const { tell, during } = useToast()

  const startUsing = useAction(
    async (items: readonly StockItem[], succeeded = `已使用 ${items.length} 个物品`) => {
      const done = await during('使用中...', startUsingItems(idsOf(items)))
      const { success_count, no_enough_stock_items: short, not_exists_items: missing } = done
      const refused = short.length + missing.length
      // Zero counts are falsy and drop out below. With two opened and one short, two lines appear
      // as a warning, and the caller's `succeeded` text isn't used.
      const lines = [
        success_count && (refused ? `已使用 ${success_count} 个物品` : succeeded),
        short.length && `库存不足：${listNames(short)}`,
        missing.length && `物品不存在：${listNames(missing)}`,
      ]
      tell(lines.filter(Boolean).join('\n'), refused ? 'warn' : 'success', 2500)
    },
    { failed: '操作失败' },
  )

  const useUp = useAction(
    async (item: StockItem) => {
      await during('处理中...', useUpItem(item.item_id))
      tell('已用完', 'success', 1500)
    },
    { failed: '标记物品用完失败' },
  )

  /** `decided` runs when it is over, unless the user thought better of it. */
  const remove = useAction(
    async (items: readonly StockItem[], decided?: () => unknown) => {
      const names = items.slice(0, 3).map(item => item.itemname)
      // Counts all items, unlike `listNames`: five give three names and "等5个物品".
      const label = names.join('、') + (items.length > 3 ? `等${items.length}个物品` : '')
      const question = { title: '确认删除', content: `确定要删除"${label}"吗？`, confirmText: '确定删除' }
      if (!(await askToDelete(question))) return
      // `decided` also runs when the deletion fails, and a promise it returns is waited for before
      // the result is told.
      const { del_success, message } = await during('删除中...', deleteItems(idsOf(items))).finally(decided)
      if (del_success.length === items.length) tell('删除成功', 'success', 1500)
      else tell(message, 'warn', 3500)
    },
    { failed: '删除失败' },
  )

  const busy = computed(() => startUsing.busy || useUp.busy || remove.busy)
  return { startUsing, useUp, remove, busy }
}
