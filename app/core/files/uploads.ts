import { displayUrl, fileAt } from '../../platform/files'
import { pictureSize } from '../../platform/files/pictures'
import { httpRequest, TransportError } from '../../platform/requests'
import { formatDate } from '../values/dates'
import { noAnswer } from '../requests/answers'
import { apiPost, ApiError } from '../requests/client'
import { credential, sameAccount } from '../session/session'

const MB = 1024 * 1024

export interface UploadOptions {
  /** What it is for. */
  ppj: string
  /** 30 MB when missing. */
  maxBytes?: number
  /** Ends it, as when its page closes. */
  signal?: AbortSignal
}

type Medium = keyof typeof media
const media = {
  image: { noun: '图片', kinds: /\.(jpe?g|png|webp|gif)$/i, otherwise: 'png' },
  video: { noun: '视频', kinds: /\.(mp4|mov|m4v|webm|3gp)$/i, otherwise: 'mp4' },
}

/** Why a file can't be sent, as far as it can be seen before. */
export async function whyNotSend(filePath: string, medium: Medium, maxBytes = 30 * MB) {
  const { noun } = media[medium]
  const file = fileAt(filePath)
  if (!file?.size) return `${noun}文件无效`
  if (file.size > maxBytes) return `${noun}不能超过 ${Math.round(maxBytes / MB)}MB`
  const readable = medium === 'video' || (await pictureSize(displayUrl(filePath)).catch(() => undefined))
  return readable ? undefined : '图片无法读取，请换一张 JPG 或 PNG 图片'
}

/** What an upload begins with: the file, its name for the host, and whether it is still wanted. */
function begin(filePath: string, medium: Medium, { maxBytes = 30 * MB, signal }: UploadOptions) {
  const { noun, kinds, otherwise } = media[medium]
  if (!credential()) throw new Error('未登录，无法上传')
  const file = fileAt(filePath)
  if (!file) throw new Error('文件路径无效')
  if (!file.size) throw new Error(`${noun}文件无效`)
  if (file.size > maxBytes) throw new Error(`${noun}不能超过 ${Math.round(maxBytes / MB)}MB`)
  const extension = (kinds.exec(filePath)?.[1] ?? otherwise).toLowerCase().replace('jpeg', 'jpg')
  const stillMine = sameAccount()
  return {
    file,
    noun,
    name: `${formatDate(new Date(), 'YYYYMMDDHHmmss')}.${extension}`,
    check() {
      if (signal?.aborted || !stillMine()) throw new ApiError('dropped', '页面已卸载，上传已取消')
    },
  }
}

/** Of nothing at all: what a store answers when the bytes got lost on their way. */
const EMPTY = 'D41D8CD98F00B204E9800998ECF8427E'
const PATIENCE = 60_000
/** Milliseconds for each byte beyond that: a line that moves 15 KB a second is slow, but not gone. */
const SLOWEST = 1 / 15
const TRIES = 3
const pause = () => new Promise(resolve => setTimeout(resolve, 1000))

/** Puts bytes to a place that the host has opened for them. What fails on its way is sent again. */
async function put(
  { presign_url: url, headers: header }: { presign_url: string; headers: Record<string, string> },
  body: Blob,
  { noun, check, signal }: { noun: string; check: () => void; signal?: AbortSignal },
) {
  for (let attempt = 1; ; attempt++) {
    check()
    try {
      const answer = await httpRequest({
        url,
        method: 'PUT',
        body,
        header,
        timeout: PATIENCE + body.size * SLOWEST,
        signal,
      })
      const etag = answer.header.get('etag')?.replaceAll('"', '') ?? ''
      const empty = !etag || etag.toUpperCase() === EMPTY
      if (answer.status >= 300) throw new Error(refusal(answer, noun, empty))
      if (empty) throw new Error(`${noun}未实际上传(0kb)，请重试`)
      return { etag, data: answer.data as { cdn_url?: string; cdnUrl?: string } }
    } catch (error) {
      check()
      if (attempt === TRIES) throw error instanceof TransportError ? noAnswer(error) : error
    }
    await pause()
  }
}

/** Why a store didn't take something: it says so in XML. */
function refusal({ status, data }: { status: number; data: unknown }, noun: string, empty: boolean) {
  const said = (name: string) => new RegExp(`<${name}>([^<]+)`).exec(String(data))?.[1]
  const [code, message] = [said('Code'), said('Message')]
  if (code === 'CallbackFailed')
    return empty ? `${noun}未实际上传(0kb)，且 OSS 回调业务接口失败(403)` : 'OSS 回调业务接口失败(403)，未返回 cdn_url'
  if (code || message) return [message ?? 'OSS 请求失败', code && `(${code})`].filter(Boolean).join(' ')
  return empty ? `${noun}未实际上传(0kb)，请重试` : `HTTP ${status}`
}

/** A new picture may take some seconds until it can be loaded everywhere. */
async function waitForPicture(url: string, check: () => void) {
  for (let attempt = 1; ; attempt++) {
    check()
    try {
      const { width, height } = await pictureSize(url)
      if (width && height) return
      throw new Error('CDN 图片尺寸无效（可能为空文件）')
    } catch (error) {
      if (attempt === 8) throw new Error('CDN 图片不可访问', { cause: error })
    }
    await pause()
  }
}

/** Sends a picture in one piece, straight to where the host keeps such things; answers its address. */
export async function uploadPresignMedia(filePath: string, options: UploadOptions) {
  const { file, name, noun, check } = begin(filePath, 'image', options)
  const { upload_presign_result: places } = await apiPost(
    '/upload/upload_pic',
    { files: { [name]: file.size }, ppj: options.ppj },
    patient,
  )
  const place = places[name]
  if (!place?.presign_url) throw new Error('获取上传地址失败')
  const { data } = await put(place, file, { noun, check, signal: options.signal })
  const url = data.cdn_url || data.cdnUrl
  if (!url) throw new Error('上传成功但未返回 cdn_url')
  await waitForPicture(url, check)
  return url
}
const patient = { timeout: 120_000, repeatable: true, retry: 2 }

/** Sends a video in parts, one after another; answers its address. */
export async function uploadMultipartVideo(
  filePath: string,
  options: UploadOptions & { onProgress?: (uploaded: number, total: number) => void },
) {
  const { file, name, noun, check } = begin(filePath, 'video', options)
  const asked = { file_size: file.size, file_name: name, ppj: options.ppj }
  const { upload_presign_result: places } = await apiPost('/upload/upload_video/init', asked, patient)
  const { upload_id, object_name, part_size, presign_list } = places
  if (!upload_id || !(part_size > 0) || !presign_list?.length) throw new Error('获取视频上传凭证失败')

  const upload_parts: [number, string][] = []
  let uploaded = 0
  for (const { part_number, part_url, part_headers } of presign_list) {
    const part = file.slice(uploaded, uploaded + part_size)
    if (!part.size) break
    const place = { presign_url: part_url, headers: part_headers }
    const { etag } = await put(place, part, { noun, check, signal: options.signal })
    upload_parts.push([part_number, etag])
    uploaded += part.size
    options.onProgress?.(uploaded, file.size)
  }
  // Too few places for the file: what lies there now is cut off.
  if (uploaded < file.size) throw new Error('视频上传失败')
  check()
  const whole = await apiPost('/upload/upload_video/complete', { object_name, upload_id, upload_parts }, patient)
  if (!whole.cdn_url) throw new Error('视频上传完成但未返回 cdn_url')
  return whole.cdn_url
}
