import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    /** JSON. */
    'gacha_*': string
  }
}

/** A drawn food on its way into the diary. */
export interface GachaEatPrefill {
  itemId: number | string
  itemname: string
  itemclass: string
  /** Flavours. */
  eatmeatlist: string[]
  petId?: string
  /** Why it was chosen for this pet. */
  reason?: string
}

/** The result that the draw shows until its owner closes it. */
interface GachaRecipeSession {
  /** Pet and food of what already stands in the diary. */
  savedKeys?: string[]
}

function read<T extends object>(key: `gacha_${string}`) {
  try {
    return JSON.parse(storage.get(key) ?? 'null') as T | null
  } catch {
    return null
  }
}

/** What the draw left for the meal form. It is there once. */
export function consumeGachaEatPrefill() {
  const prefill = read<GachaEatPrefill>('gacha_eat_prefill')
  storage.remove('gacha_eat_prefill')
  return prefill?.itemname ? prefill : undefined
}

/** Lets the draw's result show that this food was written into the diary. */
export function markGachaRecipeSaved(petId: number | string, itemId: number | string) {
  const session = read<GachaRecipeSession>('gacha_recipe_session')
  const savedKeys = new Set(session?.savedKeys).add(`${petId}:${itemId}`)
  if (session) storage.set('gacha_recipe_session', JSON.stringify({ ...session, savedKeys: [...savedKeys] }))
}
