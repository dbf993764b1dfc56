import type { FamilyMember, FamilyMsg, FamilyRecord } from '../../api/family'
import { getMainAccountToken } from '../core/session/familyMode'
import { CACHE_CONFIG, cacheManager } from '../core/storage/cacheManager'
import { storage } from '../platform/storage'

const { FAMILY_LIST, FAMILY_MSGS, FAMILY_MEMBERS } = CACHE_CONFIG

/** Under the person's own credential, so that they find the same here and on a visit to a family. */
export const generateMainAccountKey = (base: string, suffix: number | string = '') =>
  [base, getMainAccountToken() || 'anonymous', suffix].filter(part => part !== '').join('_')

const familyList = () => generateMainAccountKey(FAMILY_LIST.key)
const familyMsgs = () => generateMainAccountKey(FAMILY_MSGS.key)
const members = (familyId?: number | string) => generateMainAccountKey(FAMILY_MEMBERS.key, familyId)

export const getFamilyListCache = () => cacheManager.get<readonly FamilyRecord[]>(familyList())
export const setFamilyListCache = (list: readonly FamilyRecord[], lifetime: number = FAMILY_LIST.expireTime) =>
  cacheManager.set(familyList(), list, lifetime)
export const invalidateFamilyList = () => cacheManager.remove(familyList())

export const getFamilyMsgsCache = () => cacheManager.get<readonly FamilyMsg[]>(familyMsgs())
export const setFamilyMsgsCache = (list: readonly FamilyMsg[], lifetime: number = FAMILY_MSGS.expireTime) =>
  cacheManager.set(familyMsgs(), list, lifetime)
export const invalidateMsgs = () => cacheManager.remove(familyMsgs())

export const getMembersCache = (familyId: number | string) =>
  cacheManager.get<readonly FamilyMember[]>(members(familyId))
export const setMembersCache = (
  familyId: number | string,
  list: readonly FamilyMember[],
  lifetime: number = FAMILY_MEMBERS.expireTime,
) => cacheManager.set(members(familyId), list, lifetime)
/** Of one family, or without its id of all. */
export function invalidateMembers(familyId?: number | string) {
  if (familyId) return cacheManager.remove(members(familyId))
  const all = members()
  storage.keys().forEach(key => key.startsWith(all) && storage.remove(key))
  return true
}
