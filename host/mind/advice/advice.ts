import type { PetRow } from '../../pets'
import type { Worry } from '../sentence/marks'
import type { Urgency } from '../sentence/words/signs'

/** What zor tells about one worry. */
export interface Advice {
  /** The worries that it answers, out of the lists of words. How urgent a sign is stands there, too. */
  about: Worry[]
  /** How soon something has to be done where no sign tells it. */
  urgency?: Urgency
  /**
   * In Markdown. May go by the pet, where it's about one, or by how heavy a cat was said to be. What can't wait has
   * "现在就去医院" before it already.
   */
  says: string | ((pet: PetRow | undefined, today: string, kilograms?: number) => string)
  /** With what it begins instead, where people are in danger, too. */
  opening?: string
  /** For whoever only wants to be prepared: how to tell it, and how to keep it away. */
  ahead?: string
  /** Why its sign can't wait where there is much of it, or a kitten has it. */
  grave?: string
  /** What a pet's profile answers by itself; then nothing else is said. */
  settled?: (pet: PetRow) => string | undefined
  /** What must not be done, whatever else is left out of a short answer. */
  never?: string
  /** What must not be done with such a cat whatever else it has. */
  besides?: string
  /** What to do at home, step by step. */
  home?: string[]
  /** Signs with which it is time for a vet. */
  vet?: string[]
  /** What of the pet's own diary belongs to it. */
  diary?: Look
}

export type Look =
  | 'appetite'
  | 'thirst'
  | 'litterBox'
  | 'weight'
  | 'vaccinum'
  | 'insectrepellent'
  | 'medicines'
  | 'supplements'
  | { care: string }
