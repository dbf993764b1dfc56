import { openPages, reLaunch } from '../../platform/pages'
import { LOGIN_PAGE } from '../ways/pageRoutes'
import { credential } from './session'

/** The credential, for those who can't go on without one. */
export function getUserId() {
  const stored = credential()
  if (!stored) throw new Error('用户未登录，请先登录')
  const userid = stored.trim()
  if (!userid || userid === 'default_user') throw new Error('用户未登录或登录已失效，请重新登录')
  return userid
}

/** Whoever is there already keeps what they have typed. */
export const redirectToLogin = async () =>
  openPages.value.some(({ route }) => route.path === LOGIN_PAGE) || reLaunch(LOGIN_PAGE)
