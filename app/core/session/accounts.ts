import { storage } from '../../platform/storage'
import { cacheManager } from '../storage/cacheManager'
import { clearFamilyAccountStorage, getMainAccountToken } from './familyMode'
import { switchAccount } from './session'
import { accountCaches } from '../storage/storageKeys'

/** Stands in keys for the credential of the person who was signed in last, until they or someone else sign in. */
const AWAY = 'signed-out'
const PHONE = 'im_user_phone_number'

/**
 * Opens an account after its sign-in. What was kept here for the last person is only kept on when this is known to be
 * the same one, by the phone number; otherwise nothing of theirs stays.
 */
export function signIn(credential: string, phonenumber = '') {
  const before = getMainAccountToken() || AWAY
  clearFamilyAccountStorage()
  if (phonenumber && phonenumber === storage.get(PHONE)) cacheManager.migrateUserScopedKeys(before, credential)
  else cacheManager.clearAllUserData()
  if (phonenumber) storage.set(PHONE, phonenumber)
  else storage.remove(PHONE)
  switchAccount(credential)
}

/** Afterwards nobody is signed in. What exists only here waits for the same person to come back. */
export function signOut() {
  const before = getMainAccountToken()
  clearFamilyAccountStorage()
  cacheManager.migrateUserScopedKeys(before, AWAY)
  switchAccount()
}

/** The person signs out by themselves. Who calls opens the sign-in page. */
export function logout() {
  accountCaches().forEach(storage.remove)
  signOut()
  storage.remove('userInfo')
  storage.remove('app_settings')
}
