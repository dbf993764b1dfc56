import { shallowRef } from 'vue'
import { credential, sameAccount } from '../core/session/session'
import { loadCache, saveCache, type ExpoCache } from './expoCard'

/** The stored card of whoever is signed in. An answer that comes for somebody else stays out of it. */
export function useExpoCard() {
  const mine = sameAccount()
  const card = shallowRef(loadCache(credential()))
  return {
    card,
    persist(patch: Partial<ExpoCache>) {
      if (mine()) card.value = saveCache(credential(), patch)
    },
  }
}

export type ExpoCard = ReturnType<typeof useExpoCard>
