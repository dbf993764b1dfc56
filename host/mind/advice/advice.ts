import type { PetRow } from '../../pets'
import type { Worry } from '../sentence/marks'

/** What zor tells about one worry. */
export interface Advice {
  /** The worries that it answers, out of the lists of words. How urgent they are stands there, too. */
  about: Worry[]
  /** In Markdown. May go by the pet, where it's about one. What can't wait has "现在就去医院" before it already. */
  says: string | ((pet: PetRow | undefined, today: string) => string)
  /** What a pet's profile answers by itself; then nothing else is said. */
  settled?: (pet: PetRow) => string | undefined
  /** What to do at home, step by step. */
  home?: string[]
  /** Signs with which it is time for a vet. */
  vet?: string[]
  /** What of the pet's own diary belongs to it. */
  diary?: Look
}

export type Look =
  'appetite' | 'thirst' | 'litterBox' | 'weight' | 'vaccinum' | 'insectrepellent' | 'medicines' | { care: string }
