import type { PetRow } from '../../pets'

/** What zor tells about one worry. */
export interface Advice {
  /** How owners ask about it. */
  asks: RegExp
  /** In Markdown. May go by the pet, where it's about one. */
  says: string | ((pet: PetRow | undefined, today: string) => string)
  /** What to do at home, step by step. */
  home?: string[]
  /** Signs with which it is time for a vet. */
  vet?: string[]
  /** What of the pet's own diary belongs to it. */
  diary?: Look
}

export type Look =
  'appetite' | 'thirst' | 'litterBox' | 'weight' | 'vaccinum' | 'insectrepellent' | 'medicines' | { care: string }
