import type { Slot } from '../../api/diary'

/** What a slot says, whatever form it has; only the first where it names several. */
export const word = (slot: Slot | undefined) => wordsOf(slot)[0] ?? ''

export const wordsOf = (slot: Slot | undefined) =>
  [slot]
    .flat()
    .map(text => String(text ?? '').trim())
    .filter(Boolean)
