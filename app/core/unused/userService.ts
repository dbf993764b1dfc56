import { showModal } from '../../platform/notices'
import { getUserId, redirectToLogin } from '../session/currentUser'
import { userInfo } from '../profile/userStore'

export { getUserId, redirectToLogin } from '../session/currentUser'

/** The profile as far as it is known; empty until then. */
export const getUserInfo = () => userInfo.value

export function isUserLoggedIn() {
  try {
    return Boolean(getUserId())
  } catch {
    return false
  }
}

/** Sends whoever isn't signed in to the sign-in page, by default only after asking. */
export function checkLoginStatus(ask = true) {
  if (isUserLoggedIn()) return true
  if (!ask) void redirectToLogin()
  else
    void showModal({ title: '提示', content: '请先登录', confirmText: '去登录', cancelText: '取消' }).then(
      confirmed => confirmed && redirectToLogin(),
    )
  return false
}

/** Gives a function the credential and the profile before its own arguments. */
export const withUserData =
  <Args extends unknown[], Result>(
    job: (userid: string, user: ReturnType<typeof getUserInfo>, ...args: Args) => Result,
  ) =>
  async (...args: Args) => {
    if (!checkLoginStatus()) throw new Error('用户未登录')
    return job(getUserId(), getUserInfo(), ...args)
  }
