import type { BodyOf, ReadPath, ReplyOf } from '../../../api'
import { keepFile } from '../../platform/files'
import type { FilePart } from '../../platform/requests'
import { networkType } from '../../platform/system'
import type { ApiError } from './answers'
import { attempts, type ApiRequestConfig, type RetryCondition, type RetryOptions } from './sending'
import { credential } from '../session/session'

export { ApiError } from './answers'

const networkError: RetryCondition = ({ kind }) => kind === 'offline' || kind === 'network' || kind === 'timeout'
const serverError: RetryCondition = ({ status = 0, code = 0 }) =>
  [500, 502, 503, 504].some(each => each === status || each === code)

export const RetryConditions = {
  networkError,
  onlyNetwork: networkError,
  serverError,
  /** Not while there is no network at all. */
  smartRetry: (error: ApiError) => networkType() !== 'none' && (networkError(error) || serverError(error)),
  allErrors: () => true,
} satisfies Record<string, RetryCondition>

/** Sends one request to the host. Its answer's type follows from the address. */
export const apiRequest = <P extends ReadPath>(request: ApiRequestConfig & { url: P; data?: BodyOf<P> }) =>
  attempts(request) as Promise<ReplyOf<P>>

/** Asks as whoever is signed in: the body names them, as most addresses want it. What changes something is for `write`. */
export function apiPost<P extends ReadPath>(url: P, data: Omit<BodyOf<P>, 'userid'>, options: ApiRequestConfig = {}) {
  const userid = options.xUserIdOverride ?? credential()
  return attempts({ ...options, url, method: 'POST', data: { userid, ...data } }) as Promise<ReplyOf<P>>
}

/** Sends picked or recorded files as whoever is signed in, with the fields beside them if there are any. */
export function apiUpload<P extends ReadPath>(
  url: P,
  files: FilePart | readonly FilePart[],
  data?: Omit<BodyOf<P>, 'userid'>,
  options: ApiRequestConfig = {},
) {
  const fields = data && { userid: options.xUserIdOverride ?? credential(), ...data }
  const form = { data: fields, files: [files].flat() as FilePart[] }
  return attempts({ timeout: 120_000, ...options, url, method: 'POST', ...form }) as Promise<ReplyOf<P>>
}

/** Fetches a file that only its owner may read. Answers its path on this device. */
export async function apiFile(url: string, options: ApiRequestConfig = {}) {
  const file = await attempts({ timeout: 120_000, ...options, url, asFile: true })
  if (!(file instanceof Blob)) throw new Error('文件无法读取')
  return keepFile(file)
}

/** Tries again, three times if not said otherwise, where the network or the host failed. */
export const apiRequestWithRetry = <P extends ReadPath>(
  request: ApiRequestConfig & { url: P; data?: BodyOf<P> },
  { retry, retryDelay, retryCondition }: RetryOptions = {},
) =>
  apiRequest({
    ...request,
    retry: retry || 3,
    retryDelay: retryDelay || 1000,
    retryCondition: retryCondition ?? RetryConditions.smartRetry,
  })

/** Reads a file at an absolute address, such as an option list. */
export const cdnRequest = (url: string, { retry, retryDelay, retryCondition }: RetryOptions = {}) =>
  attempts({
    url,
    retry: retry || 2,
    retryDelay: retryDelay || 500,
    retryCondition: retryCondition ?? networkError,
  })
