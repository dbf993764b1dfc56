import { ApiError, apiPost, RetryConditions } from '../core/requests/client'
import { failureText } from '../core/failure'
import { write } from '../core/writing/keeper'

export const REQUEST_TIMEOUT_MS = 15_000
export const QR_ALREADY_GENERATED_CODE = 8100002
export const NON_OFFICIAL_ERROR_CODE = 8100004

/** The halls of a fair are full, and so is its network: what only asks is tried three times. */
const asking = {
  timeout: REQUEST_TIMEOUT_MS,
  repeatable: true,
  retry: 2,
  retryDelay: 800,
  retryCondition: RetryConditions.networkError,
}
const writing = { timeout: REQUEST_TIMEOUT_MS }

export const genQrcode = () => write('/ad/temp_ad/gen_qrcode', {}, writing)
export const getQrcode = () => apiPost('/ad/temp_ad/get_qrcode', {}, asking)
export const gfGetColorCount = () => apiPost('/ad/temp_ad/gf_get_color_count', {}, asking)
export const gfScanQrcode = (qrcode: string) => write('/ad/temp_ad/gf_scan_qrcode', { qrcode }, writing)
export const gfScanFinalGift = (qrcode: string) => write('/ad/temp_ad/gf_scan_qrcode_finalgift', { qrcode }, writing)
export const getFinalGiftLeft = () => apiPost('/ad/temp_ad/get_final_gift_left', {}, asking)
export const updateFinalColorPosition = (position = '') =>
  write('/ad/temp_ad/update_finalcolor_position', { position }, writing)

export type ExpoProgress = Awaited<ReturnType<typeof getQrcode>>

const says = (error: unknown, code: number, words: string) =>
  error instanceof ApiError && (Number(error.code) === code || error.message.includes(words))

/** The visitor has their code already, perhaps from another phone. */
export const isQrAlreadyGeneratedError = (error: unknown) => says(error, QR_ALREADY_GENERATED_CODE, '已成功生成')
export const isNonOfficialError = (error: unknown) => says(error, NON_OFFICIAL_ERROR_CODE, '非官方')

/** Empty when nobody waits for it any more. */
export function formatRequestError(error: unknown, fallback = '请求失败') {
  const kind = error instanceof ApiError && error.kind
  if (kind === 'timeout') return '网络超时，请稍后重试'
  if (kind === 'offline' || kind === 'network') return '网络异常，请检查网络后重试'
  return failureText(error, { failed: fallback })
}

/** Nobody knows whether it arrived: the visitor's card does. */
export function formatStampWriteError(error: unknown, kind: 'stamp' | 'final' = 'stamp') {
  const [done, failed] = kind === 'final' ? ['已结算', '结算失败'] : ['已盖上', '盖章失败']
  if (error instanceof ApiError && error.kind === 'timeout') return `提交超时，请向用户确认是否${done}后再试`
  return formatRequestError(error, failed)
}

export type ExpoAuthResult =
  | { status: 'official'; color: string; count: number; position: string }
  | { status: 'user' }
  | { status: 'unknown'; error: string }

/** Whether somebody stands at a desk of the fair, and at which. Never fails. */
export async function checkOfficialAuth(): Promise<ExpoAuthResult> {
  try {
    const { color, count, position } = await gfGetColorCount()
    if (!color) return { status: 'unknown', error: '鉴权结果异常，请重试' }
    return { status: 'official', color, count: Number(count) || 0, position: position?.trim() ?? '' }
  } catch (error) {
    if (isNonOfficialError(error)) return { status: 'user' }
    console.warn('[yachong-expo]', error)
    return { status: 'unknown', error: formatRequestError(error, '网络异常') }
  }
}

/** The visitor's code in what a scanner read: the digits themselves, or an address that leads to them. */
export function parseQrcodeFromScan(text?: string | null) {
  const scanned = String(text ?? '').trim()
  if (/^\d+$/.test(scanned)) return scanned
  const path = scanned.split('?')[0]!.split('#')[0]!
  const last = path.split('/').findLast(Boolean) ?? ''
  const name = last.replace(/\.(png|jpe?g|webp|gif)$/i, '')
  return /^\d+$/.test(name) ? name : (/\d{8,}/.exec(scanned)?.[0] ?? name)
}
