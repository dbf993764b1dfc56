import type { HttpAnswer, TransportError } from '../../platform/requests'

export type FailureKind =
  /** There is no network; nothing was sent. */
  | 'offline'
  /** It may have arrived, but no answer came. */
  | 'network'
  | 'timeout'
  /** The host has a problem of its own. */
  | 'server'
  /** The host said no and why. */
  | 'refused'
  | 'expired'
  /** Nobody waits for the answer any more: the account changed, or the request was cancelled. Never shown. */
  | 'dropped'

/** Its message is fit for the user. */
export class ApiError extends Error {
  /** The user has already read it in a toast. */
  shown = false
  /** Nobody said why: the message is a general one, and whoever asked may have a better. */
  wordless = false

  constructor(
    readonly kind: FailureKind,
    message: string,
    /** The HTTP status, where the host answered. */
    readonly status?: number,
    /** The number in the answer's `error_code` or `code`, or the word that a feature has for it. */
    readonly code?: number | string,
    /** The whole answer of a refusal. */
    readonly answer?: Record<string, unknown>,
  ) {
    super(message)
  }
}

const statusTexts: Record<number, string> = {
  401: '未授权访问',
  403: '权限不足',
  404: '请求地址不存在',
  500: '服务器内部错误',
}

const has = (value: unknown) => value !== undefined
const wordless = (error: ApiError) => Object.assign(error, { wordless: true })

/** Tells success from failure; answers the body as it came, or throws an `ApiError`. */
export function readAnswer({ status, data }: Pick<HttpAnswer, 'status' | 'data'>) {
  const body = typeof data === 'object' && data && !Array.isArray(data) ? (data as Record<string, unknown>) : {}
  const { code, error_code } = body
  if (status === 600 || error_code === 600) throw new ApiError('expired', '登录已过期，请重新登录', status, 600)

  // A proxy in front of the host may answer with a page of its own, under any status.
  if (typeof data === 'string' && data.includes('<!doctype html>') && data.includes('500 Internal Server Error'))
    throw wordless(new ApiError('server', '服务器内部错误，请稍后重试', status))

  const enveloped = has(code) || has(error_code) || has(body.status)
  if (!enveloped) {
    // Some networks answer everything with a page where one has to sign in first.
    const isPage = typeof data === 'string' && /^\s*<(!doctype|html)/i.test(data)
    if (status >= 200 && status < 300 && !isPage) return data
    throw wordless(new ApiError('server', statusTexts[status] ?? '网络连接失败', status))
  }
  const failed = (has(code) && code !== 200) || (has(error_code) && error_code !== 200) || body.status === 'FAILED'
  if (!failed) return data
  const number = Number(error_code || code)
  const kind = number >= 500 && number < 600 ? 'server' : 'refused'
  const text = body.error_msg || body.msg
  if (!text) throw wordless(new ApiError(kind, '请求失败', status, number, body))
  throw new ApiError(kind, String(text), status, number, body)
}

const transportTexts = { offline: '网络连接失败', network: '网络连接失败', timeout: '请求超时', aborted: '请求已取消' }

export const noAnswer = ({ kind }: TransportError) =>
  wordless(new ApiError(kind === 'aborted' ? 'dropped' : kind, transportTexts[kind]))

const orderTexts = {
  limit_sku_ids: '部分商品超过购买限制',
  not_enough_sku_ids: '部分商品库存不足',
  not_exist_sku_ids: '部分商品不存在',
  not_online_sku_ids: '部分商品已下架',
}

/** What was wrong with the goods of a refused order. */
export function orderText({ answer, message }: ApiError) {
  const texts = Object.entries(orderTexts).filter(([list]) => (answer?.[list] as unknown[] | undefined)?.length)
  return texts.map(([, text]) => text).join('；') || message
}
