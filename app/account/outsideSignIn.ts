import type { BodyOf, ReadPath } from '../../api'
import { inWords } from '../core/failure'
import { apiRequest } from '../core/requests/client'
import {
  getBusinessErrorMsgForToast,
  isLoginApiSuccess,
  normalizeLoginResponseData,
  type SignInReply,
} from '../core/profile/signInReply'
import type { Telling } from '../core/useAction'
import { showNotice } from '../platform/notices'

/** Asks the host to let somebody in whom an outside service knows. Its reply may want more of them first. */
export async function askToSignIn<P extends ReadPath>(
  url: P,
  data: BodyOf<P>,
  failed = '登录失败，请稍后重试',
): Promise<SignInReply> {
  const answer = await apiRequest({ method: 'POST', url, data }).catch(
    inWords({ failed, unanswered: '网络异常，请稍后重试' }),
  )
  const reply = normalizeLoginResponseData(answer)
  if (!reply || !isLoginApiSuccess(reply)) throw new Error(getBusinessErrorMsgForToast(reply, failed))
  return reply
}

/** How a sign-in that needs somebody else's word says that it failed: a little longer, for there is more to read. */
export const telling: Telling = {
  failed: '登录失败',
  tell: title => showNotice({ title, duration: 2500 }),
}

/** A plugin of the phone fails in words of its own, if it has any. */
export const inPluginWords = (failed: string) => (error: { errMsg?: string; message?: string }) => {
  throw new Error(error.errMsg || error.message || failed, { cause: error })
}
