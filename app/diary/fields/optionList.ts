import { shallowRef } from 'vue'
import type { ListName, OptionLists } from '../../../api/lists'
import { fetchList, keptList } from '../../core/lists/optionLists'
import { tellFailure } from '../../core/useAction'
import { useToast } from '../../ui/toast'

/** What a form offers to choose from: the list as it is kept here, else the host's. */
export function useOptionList<Name extends ListName>(name: Name) {
  const kept = keptList(name)
  const list = shallowRef<Partial<OptionLists[Name]>>(kept ?? {})
  const toast = useToast()

  async function load() {
    toast.showToast('加载中...', 'loading', 0)
    try {
      list.value = await fetchList(name)
    } catch (error) {
      tellFailure(error, '数据加载失败')
    } finally {
      toast.hideToast()
    }
  }
  if (!kept) void load()
  return list
}
