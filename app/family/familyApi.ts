import type { BodyOf, Path, ReadPath, ReplyOf, WritePath } from '../../api'
import { write, type Said } from '../core/writing/keeper'
import { ApiError, apiPost } from '../core/requests/client'
import type { ApiRequestConfig } from '../core/requests/sending'
import { backToWelcome } from '../core/session/expiry'
import { getMainAccountToken } from '../core/session/familyMode'
import { isFamilyMode } from '../core/session/session'

type Body<P extends Path> = Omit<BodyOf<P>, 'userid'>
type Options = Pick<ApiRequestConfig, 'showLoading' | 'loadingTitle'>

/** Asks as whoever is signed in; in a family's session that is its sub-account. */
export const requestWithCurrentAccount = <P extends ReadPath>(path: P, body: Body<P>, options?: ApiRequestConfig) =>
  apiPost(path, body, options)

/** Asks as the person who visits a family. */
export async function requestWithMainAccount<P extends ReadPath>(
  path: P,
  body: Body<P>,
  options?: ApiRequestConfig,
): Promise<ReplyOf<P>> {
  const xUserIdOverride = getMainAccountToken()
  if (xUserIdOverride) return requestWithCurrentAccount(path, body, { ...options, xUserIdOverride })
  backToWelcome()
  throw Object.assign(new ApiError('expired', '登录已失效，请重新登录'), { shown: true })
}

/** For what a person may see of their families from anywhere. */
export const requestForFamilyApi = <P extends ReadPath>(path: P, body: Body<P>, options?: ApiRequestConfig) =>
  (isFamilyMode() ? requestWithMainAccount : requestWithCurrentAccount)(path, body, options)

/** Covers the screen until it is done. */
const change = <P extends WritePath>(path: P, body: Said<P>, loadingTitle: string, options?: Options) =>
  write(path, body, { showLoading: true, loadingTitle, ...options })

interface PageQuery {
  next_token?: number | string | null
}
const page = ({ next_token }: PageQuery = {}) => ({ next_token: next_token || undefined })

const loginFamily = (family_id: number | string, options?: Options) =>
  requestForFamilyApi(
    '/account_sys/login_family',
    { family_id },
    { showLoading: true, loadingTitle: '进入家庭中...', ...options },
  )

/** The families of the person who is signed in, and who is in them. */
export const familyApi = {
  searchFamily: (query?: PageQuery, options?: Options) =>
    requestForFamilyApi('/account_sys/search_family', page(query), options),
  createFamily: (family_name: string, options?: Options) =>
    change('/account_sys/create_family', { family_name }, '创建中...', options),
  editFamilyName: (body: Body<'/account_sys/edit_family_name'>, options?: Options) =>
    change('/account_sys/edit_family_name', body, '保存中...', options),

  /** Into the family that the caller owns. */
  inviteFamily: (invite_user_phone: string, options?: Options) =>
    change('/account_sys/invite_family', { invite_user_phone }, '邀请中...', options),
  getFamilyMsgs: (query?: PageQuery, options?: Options) =>
    requestWithCurrentAccount('/account_sys/get_family_msgs', page(query), options),
  processFamilyMsg: (body: Body<'/account_sys/process_family_msg'>, options?: Options) =>
    change('/account_sys/process_family_msg', body, '处理中...', options),

  loginFamily,
  loginFamilyAsMainAccount: loginFamily,
  searchFamilyMembers: (family_id: number | string, options?: Options) =>
    requestForFamilyApi('/account_sys/search_family_members', { family_id }, options),
  editNicknameFamily: (body: Body<'/account_sys/edit_nickname_family'>, options?: Options) =>
    change('/account_sys/edit_nickname_family', body, '保存中...', options),
  kickoutFamilyMember: (body: Body<'/account_sys/kickout_family_member'>, options?: Options) =>
    change('/account_sys/kickout_family_member', body, '移除中...', options),
  leaveFamily: (family_id: number | string, options?: Options) =>
    change('/account_sys/leave_family', { family_id }, '退出中...', options),
}
