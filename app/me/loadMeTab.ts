import { isFamilyMode } from '../core/session/session'

/** The page about oneself. On a visit to a family it leads back. */
export const loadMeTab = () => (isFamilyMode() ? import('./FamilyGuestTab.vue') : import('./MeTab.vue'))
