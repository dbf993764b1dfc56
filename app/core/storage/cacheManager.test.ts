/*
 * Checks which stored keys outlast clearing the cache, a visit to a family, a sign-out and a
 * change of person. Most tests fill storage with one key of each kind, do one of these things and
 * compare what is gone or left. The last one follows a single entry past its time.
 */
import { expect, test, vi } from 'vitest'
import { anyStorage, storage } from '../../platform/storage'
import { useTestApp } from '../../testing'
import { enterFamilyMode, exitFamilyMode } from '../session/familyMode'
import { cacheManager } from './cacheManager'
import { logout } from '../session/accounts'
import { credential } from '../session/session'

useTestApp()

/** One of each kind, as the features write them. */
function fill() {
  // Taken now, because a test may sign out before it calls the returned function, which still has
  // to write this credential as ME.
  const userid = credential()
  for (const key of [
    `pet_list_${userid}`,
    `record_calendar_mark:${userid}:1:-1`,
    'inventory_items_cache',
    'doctorCatHistory',
    `doctorCatLedgerChat_${userid}`,
    `remind_completed_v1_${userid}_20260520`,
    `user_has_pwd_${userid}`,
    'userInfo',
    'doctorCatSettings',
    'petId',
    'basic_eat_data',
    'in_app_review_gate_v1',
    'im_messages_1',
    'im_messages_unknown_1',
  ])
    anyStorage.set(key, 'x')
  // Includes what was in storage before the fill, such as `userid`.
  const before = storage.keys()
  return () => before.filter(key => !storage.has(key)).map(key => key.replaceAll(userid, 'ME'))
}

test('"清除缓存" drops what comes again, and nothing that is only here', () => {
  const gone = fill()
  const { clearedCount, clearedSizeText } = cacheManager.clearForSettings()
  expect(gone()).toEqual(['pet_list_ME', 'record_calendar_mark:ME:1:-1', 'inventory_items_cache', 'doctorCatHistory'])
  // Each value is the single letter "x" and counts 1, so four keys make "4B"; the length of the
  // keys doesn't count.
  expect([clearedCount, clearedSizeText]).toEqual([4, '4B'])
})

test('a visit to a family costs nothing that doesn’t come again', () => {
  const gone = fill()
  enterFamilyMode('family:1', { family_id: 1 })
  exitFamilyMode()
  // The pet list and the calendar marks have the account's credential in their keys and stay.
  // These two have none, so the family's would mix with the account's own.
  expect(gone()).toEqual(['inventory_items_cache', 'doctorCatHistory'])
})

test('whoever signs out during a visit comes back to their own pets', () => {
  enterFamilyMode('family:1', { family_id: 1 })
  // A pet chosen during the visit, which mustn't stay chosen after the sign-out.
  storage.set('petId', 9)
  logout()
  expect(storage.has('petId')).toBe(false)
})

test('someone else who signs in finds the device, not the person before', () => {
  const gone = fill()
  cacheManager.clearAllUserData()
  // `im_messages_1` stays, while `im_messages_unknown_1` goes with the person.
  expect(storage.keys()).toEqual(['basic_eat_data', 'in_app_review_gate_v1', 'im_messages_1'])
  expect(gone()).toContain('userid')
})

test('no credential stays on a device that was signed out of', () => {
  fill()
  const userid = credential()
  logout()
  // Searches keys and values alike, so a credential inside a stored value would be found too.
  expect(JSON.stringify(storage.keys().map(key => [key, anyStorage.get(key)]))).not.toContain(userid)
})

test('what is too old is gone', () => {
  vi.useFakeTimers()
  cacheManager.set('family_list_1', ['a'], 1000)
  vi.advanceTimersByTime(1000)
  // An entry exactly as old as its limit is still good; one millisecond more is too old.
  expect(cacheManager.get('family_list_1')).toEqual(['a'])
  vi.advanceTimersByTime(1)
  // Has to come before the read that checks the age, since that one removes the entry.
  expect(cacheManager.get('family_list_1', false)).toEqual(['a'])
  expect(cacheManager.get('family_list_1')).toBeNull()
  expect(storage.has('family_list_1')).toBe(false)
  vi.useRealTimers()
})
