import { events } from '../../platform/events'
import { showNotice } from '../../platform/notices'
import { httpRequest, TransportError, type FilePart } from '../../platform/requests'
import { callerHeaders } from './caller'
import { ApiError, noAnswer, orderText, readAnswer } from './answers'
import { sessionExpired } from '../session/expiry'
import { generateRequestId, globalData } from './globalData'
import { logAnswer } from './requestLog'
import { ApiInterceptorState } from './requestLine'
import { credential, isFamilyToken, sameAccount } from '../session/session'

export interface ApiRequestConfig {
  /** GET when missing. */
  method?: 'GET' | 'POST'
  header?: Record<string, string>
  /** In milliseconds; 30 s when missing. */
  timeout?: number
  /** Covers the app until the answer is there. */
  showLoading?: boolean
  loadingTitle?: string
  /** Shows a failure by itself, for whoever asks and has no words of their own. */
  showNativeToast?: boolean
  /** Asks under this credential in place of the stored one; with "" as nobody. */
  xUserIdOverride?: string
  requestId?: string
  /**
   * More attempts after a failed one. A POST is only sent again when nothing was sent before, since the host may have
   * done its work already, unless it is `repeatable`.
   */
  retry?: number
  retryDelay?: number
  retryCondition?: RetryCondition
  /** A POST that does no harm when it arrives twice, as one that only reads. */
  repeatable?: boolean
  /** It goes on and is answered whatever account opens meanwhile: a step of something that is being written. */
  lasts?: boolean
}

export type RetryCondition = (error: ApiError) => boolean | Promise<boolean>
export type RetryOptions = Pick<ApiRequestConfig, 'retry' | 'retryDelay' | 'retryCondition'>

export type AnyRequest = ApiRequestConfig & {
  url: string
  data?: object
  files?: readonly FilePart[]
  /** Asks for a file, as whoever is signed in. */
  asFile?: boolean
  /** Under which the host does it once, however often it arrives. Each request has its own, if not said otherwise. */
  key?: string
}

/** A request with what was true when it was asked for. */
interface Asked extends AnyRequest {
  method: 'GET' | 'POST'
  /** The credential that it carries, if any. */
  sender: string
  key: string
  /** Whether the account that asked is still the one. */
  stillWanted: () => boolean
}

/** Sends a request, again where that does no harm, and answers the host's body. */
export async function attempts(request: AnyRequest): Promise<unknown> {
  const { method = 'GET', retry = 0, retryDelay = 1000, retryCondition = () => true } = request
  const url = request.url.startsWith('http') ? request.url : globalData.host_http + request.url
  const sender = method === 'POST' || request.asFile ? senderOf(url, request.xUserIdOverride) : ''
  const { key = generateRequestId() } = request
  const stillWanted = sender && !request.lasts ? sameAccount() : () => true
  const asked: Asked = { ...request, url, method, sender, key, stillWanted }
  const mayRepeat = method === 'GET' || request.repeatable

  for (let attempt = 0; ; attempt++) {
    try {
      return await inTurn(asked)
    } catch (error) {
      if (!(error instanceof ApiError) || error.kind === 'dropped' || error.kind === 'expired') throw error
      const again = attempt < retry && (mayRepeat || error.kind === 'offline') && (await retryCondition(error))
      if (!again) return giveUp(error, asked, retry > 0 && attempt === retry)
      // What takes longer than one attempt doesn't keep the user from everything else.
      if (request.lasts) asked.showLoading = false
    }
    await new Promise(resolve => setTimeout(resolve, retryDelay))
  }
}

/** Ten at a time; more wait in line. */
function inTurn(request: Asked) {
  if (ApiInterceptorState.getActiveRequestCount() < ApiInterceptorState.getMaxConcurrentRequests()) return send(request)
  return new Promise((resolve, reject) => {
    const start = () => void send(request).then(resolve, reject)
    ApiInterceptorState.addToQueue(start, request.lasts ? start : () => reject(dropped()))
  })
}

export const dropped = () => new ApiError('dropped', '请求已取消')

async function send(request: Asked) {
  const { url, method, data, files, asFile, sender, stillWanted, showLoading = false } = request
  if (!stillWanted()) throw dropped()
  const id = request.requestId ?? generateRequestId()
  const abort = new AbortController()
  const leave = events.on('accountChanged', () => stillWanted() || abort.abort())
  if (showLoading) ApiInterceptorState.incrementLoading(request.loadingTitle)
  ApiInterceptorState.registerRequest(id, () => request.lasts || abort.abort(), showLoading)
  const started = Date.now()
  try {
    const { 'x-user-id': _, ...header } = request.header ?? {}
    const answer = await httpRequest({
      url,
      method,
      data,
      files,
      asFile,
      header: sender ? { ...header, ...callerHeaders(sender), 'idempotency-key': request.key } : header,
      timeout: request.timeout || ApiInterceptorState.getTimeout(),
      signal: abort.signal,
    })
    logAnswer(method, url, data, answer, Date.now() - started)
    if (!stillWanted()) throw dropped()
    return readAnswer(answer)
  } catch (error) {
    throw whyNot(error, sender, request.xUserIdOverride === undefined)
  } finally {
    leave()
    ApiInterceptorState.removeRequest(id)
  }
}

/** Why a request has no answer. A session that is over ends here, and its person reads so unless they asked as another. */
export function whyNot(error: unknown, sender: string, asThemselves = true) {
  const failure = error instanceof TransportError ? noAnswer(error) : error
  if (failure instanceof ApiError && failure.kind === 'expired') {
    if (isFamilyToken(sender)) failure.message = '家庭登录已过期，已返回主账号'
    failure.shown = sender !== '' && asThemselves
    sessionExpired(sender)
  }
  return failure
}

const ORDER_REFUSED = 62023

function noticeOf(error: ApiError, triedAgain: boolean) {
  if (error.code === ORDER_REFUSED) return orderText(error)
  if (triedAgain && error.kind !== 'refused') return '网络异常，请重试'
  return error.kind === 'timeout' || error.code === 429 ? '' : error.message
}

/** Tells the user, unless the one who asked does that, and then the one who asked. */
function giveUp(error: ApiError, { showNativeToast }: Asked, triedAgain: boolean) {
  const title = noticeOf(error, triedAgain)
  if (title && showNativeToast) {
    showNotice({ title, duration: error.code === ORDER_REFUSED ? 2500 : 2000 })
    error.shown = true
  }
  // Whoever ordered wants to read which goods were the trouble.
  if (error.code === ORDER_REFUSED) return error.answer
  throw error
}

/** Signing in and asking for the version need no credential, and must work with a dead one. */
const openPaths = [
  '/basic_main/app/version',
  '/account_sys/phonenumber_sendcode',
  '/account_sys/verify_phonenumber_vercode',
  '/account_sys/regist_login_account',
  '/account_sys/regist_login_account_1click',
  '/account_sys/regist_login_account_ios',
  '/account_sys/regist_account',
  '/account_sys/findback_pwd',
  '/account_sys/app/get_token',
  '/account_sys/app/phone_vercode/get_token',
  '/account_sys/minipro_login',
  '/account_sys/minipro_phone_bind',
]

/** The credential that a request carries. It never goes to another host than ours. */
function senderOf(url: string, override?: string) {
  const { host_http } = globalData
  if (!url.startsWith(`${host_http}/`)) return ''
  return openPaths.includes(url.slice(host_http.length).split('?')[0]!) ? '' : (override ?? credential())
}
