import { storage } from '../platform/storage'

/**
 * Every key under which the app stores something. All clean-ups follow this table and nothing else.
 *
 * Whose it is:
 * - device: whoever signs in finds it there
 * - person: belongs to the person who signed in, under a key with their credential or without
 * - open: describes the account that is open now, without naming it; it goes when another opens, a family's too
 *
 * What it is: a cache comes again from the host, so any clean-up may drop it. The user's own exists only here and goes
 * only with its owner.
 */
export interface StoredKey {
  whose: 'device' | 'person' | 'open'
  what: 'cache' | 'own'
}

/** A star stands for whatever follows: a credential, a pet, a day. The longest match counts. */
// prettier-ignore
const table: [key: string, whose: StoredKey['whose'], what: StoredKey['what'], writer: string][] = [
  ['userid', 'person', 'own', 'core/session'],
  ['mainAccountToken', 'person', 'own', 'core/familyMode'],
  ['familyContext', 'person', 'own', 'core/familyMode'],
  ['familySwitchPendingRefresh', 'person', 'own', 'core/familyMode'],
]

export function storedKey(key: string): StoredKey {
  let found: (typeof table)[number] | undefined
  for (const row of table) {
    const fits = row[0].endsWith('*') ? key.startsWith(row[0].slice(0, -1)) : key === row[0]
    if (fits && row[0].length > (found?.[0].length ?? 0)) found = row
  }
  // What nobody named is taken for the user's own.
  return found ? { whose: found[1], what: found[2] } : { whose: 'person', what: 'own' }
}

/** Removes the keys that a rule picks, and answers them. */
export function removeKeys(picks: (stored: StoredKey, key: string) => boolean) {
  const keys = storage.keys().filter(key => picks(storedKey(key), key))
  keys.forEach(storage.remove)
  return keys
}
