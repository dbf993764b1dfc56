import { shallowRef } from 'vue'
import { fetchList, type ListName } from '../../core/lists/cdnManager'
import { showToast } from '../../platform/notices'
import { storage } from '../../platform/storage'
import { useToast } from '../../ui/toast'

/** A list that can't be read counts as none. */
function asList<List>(value: unknown) {
  try {
    const list: unknown = typeof value === 'string' ? JSON.parse(value) : value
    return typeof list === 'object' && list ? (list as Partial<List>) : undefined
  } catch {
    return undefined
  }
}

/** What a form offers to choose from: the list that is kept under the key, else the host's, which is kept from then on. */
export function useOptionList<List extends object>(name: ListName, key: string) {
  const kept = asList<List>(storage.get(key))
  const list = shallowRef<Partial<List>>(kept ?? {})
  const toast = useToast()

  async function load() {
    toast.showToast('加载中...', 'loading', 0)
    try {
      const answer = await fetchList(name, key, asList<List>)
      if (!answer) throw new Error(`no such list: ${name}`)
      list.value = answer
    } catch (error) {
      console.warn('[options]', error)
      showToast({ title: '数据加载失败', duration: 2000 })
    } finally {
      toast.hideToast()
    }
  }
  if (!kept) void load()
  return list
}
