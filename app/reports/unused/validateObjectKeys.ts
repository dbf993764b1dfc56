import { sanitizeObjectKeys } from '../sections'

/** Which names of a map say nothing, and the map without them. */
export function validateObjectKeys(counts: unknown) {
  if (typeof counts !== 'object' || !counts || Array.isArray(counts))
    return { valid: false, invalidKeys: [], cleaned: {} }
  const invalidKeys = Object.entries(counts)
    .filter(([key]) => !Object.keys(sanitizeObjectKeys({ [key]: 0 })).length)
    .map(([key, value]) => ({ key, value: value as unknown }))
  return { valid: !invalidKeys.length, invalidKeys, cleaned: sanitizeObjectKeys(counts as Record<string, number>) }
}
