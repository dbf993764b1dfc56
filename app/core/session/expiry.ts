import { showNotice } from '../../platform/notices'
import { storage } from '../../platform/storage'
import { signOut } from './accounts'
import { redirectToLogin } from './currentUser'
import { recoverFromFamilyTokenExpired } from './familyMode'
import { credential, isFamilyMode, isLoggedIn } from './session'

/**
 * The host says that a session is over. Only the one that is open now counts: several answers of the same session, or
 * a late one of an earlier session, change nothing. A visit to a family ends on the person's own account.
 */
export function sessionExpired(sentWith: string) {
  if (!sentWith || sentWith !== credential()) return
  if (isFamilyMode() && recoverFromFamilyTokenExpired()) return
  signOut()
  storage.remove('avatarUrl')
  showNotice({ title: '登录已失效，请重新登录', icon: 'error' })
  // Time to read it.
  setTimeout(() => void (isLoggedIn.value || redirectToLogin()), 1500)
}

/** Ends the open session as an expired one. Does nothing when nobody is signed in. */
export const backToWelcome = () => sessionExpired(credential())
