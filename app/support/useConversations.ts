import { computed, ref } from 'vue'
import { anyStorage, storage } from '../platform/storage'
import { refreshPhoneNumber } from './store/claim'
import { getConversationList } from './store/conversations'
import { getPhoneNumberFromCache } from './store/phoneNumber'
import { repairShops, shopIdOf } from './store/shops'

/** What a page shows of the conversations with shops. It follows whatever comes to be kept of them. */
export function useConversations() {
  const rows = computed(getConversationList)
  /** Nobody knows yet whose they are to be. */
  const loading = ref(!getPhoneNumberFromCache())
  /** The host is asked for the shop of each once, and again only where it gave no answer. */
  const asked = new Set<string>()

  async function load() {
    await refreshPhoneNumber().finally(() => (loading.value = false))
    const missing = getConversationList()
      .filter(row => !shopIdOf(row) && !asked.has(row.conversation_id))
      .map(row => row.conversation_id)
    if (!missing.length) return
    missing.forEach(id => asked.add(id))
    try {
      await repairShops(missing)
    } catch (error) {
      missing.forEach(id => asked.delete(id))
      throw error
    }
  }
  load().catch(error => console.warn('[support]', (error as Error).message))
  if (import.meta.env.DEV) debugPrintAllIMData()

  return { rows, loading, load }
}

/** For whoever develops. */
const debugPrintAllIMData = () =>
  console.info(
    '[support]',
    storage.keys().flatMap(key => (key.startsWith('im_') ? { [key]: anyStorage.get(key) } : [])),
  )
