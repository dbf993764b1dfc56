import { getUserId } from '../../../core/session/currentUser'
import { refreshPhoneNumber } from '../../store/claim'
import { getTotalUnreadCount as countUnread } from '../../store/conversations'

let isInitialized = false
let isInitializing = false

/** Finds out whose conversations are kept here. Who calls it again meanwhile, or afterwards, changes nothing. */
export async function initializeIMService() {
  if (isInitialized || isInitializing) return
  isInitializing = true
  try {
    getUserId()
    await refreshPhoneNumber()
    isInitialized = true
  } catch (error) {
    console.error('[IMInitializer]', (error as Error).message)
  } finally {
    isInitializing = false
  }
}

export const isIMInitialized = () => isInitialized
export const getTotalUnreadCount = () => (isInitialized ? countUnread() : 0)
export const resetIMService = () => void (isInitialized = false)
