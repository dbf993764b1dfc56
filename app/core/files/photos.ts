import { chooseImages, chooseVideo, type ImageChoice, type VideoChoice } from '../../platform/files/pickers'
import { apiUpload } from '../requests/client'
import { credential } from '../session/session'

/** Leaving the chooser without a choice is no failure. */
const CANCELLED = { cancelled: true, tempFilePaths: [] as string[] } as const

/** Answers for a chooser that was left, and says plainly why any other failed. */
function left(failure: unknown) {
  const { errMsg = '' } = failure as { errMsg?: string }
  if (/cancel|取消/i.test(errMsg)) return CANCELLED
  const text = /[一-龥]/.test(errMsg) ? errMsg : '打不开相册或相机，请检查权限'
  throw new Error(text, { cause: failure })
}

/** Between one and nine pictures from the album or the camera. */
export async function pickImages(options: ImageChoice = {}) {
  const count = Math.min(9, Math.max(1, Math.floor(Number(options.count)) || 1))
  try {
    const { tempFilePaths } = await chooseImages({ sizeType: ['compressed'], ...options, count })
    return tempFilePaths.length ? { cancelled: false as const, tempFilePaths } : CANCELLED
  } catch (failure) {
    return left(failure)
  }
}

export async function pickSingleImage(options: ImageChoice = {}) {
  const picked = await pickImages({ ...options, count: 1 })
  return picked.cancelled ? picked : { cancelled: false as const, tempFilePath: picked.tempFilePaths[0]! }
}

/** One video with its first picture, at most a minute long if not said otherwise. */
export async function pickVideo(options: VideoChoice = {}) {
  try {
    return { cancelled: false as const, ...(await chooseVideo(options)) }
  } catch (failure) {
    return left(failure)
  }
}

export const isPickCancelled = <Picked extends { cancelled: boolean }>(
  picked: Picked | undefined,
): picked is Extract<Picked, { cancelled: true }> => Boolean(picked?.cancelled)

/** A diary record has no more pictures than this. */
export const MOST_PHOTOS = 3

export interface UploadOptions {
  /** Sends them as another account than the one that is open. */
  userid?: string
  timeout?: number
  onProgress?: (progress: { uploadedCount: number; total: number }) => void
}

/** Sends the pictures of a diary record one after another; answers their addresses. The first failure ends it. */
export async function uploadDailyDataFiles(
  files: readonly string[],
  { userid, timeout, onProgress }: UploadOptions = {},
) {
  const paths = files.slice(0, MOST_PHOTOS).filter(Boolean)
  if (paths.length && !(userid || credential())) throw new Error('未找到用户ID（userid），无法上传')
  const addresses: string[] = []
  for (const [index, filePath] of paths.entries()) {
    const file = { name: 'images', filePath }
    const options = { xUserIdOverride: userid, ...(timeout && { timeout }) }
    const { cdn_url_list } = await apiUpload('/daily_data/upload_file', file, undefined, options)
    if (!cdn_url_list?.length) throw new Error('图片上传成功但 cdn_url_list 为空')
    addresses.push(...cdn_url_list)
    onProgress?.({ uploadedCount: index + 1, total: paths.length })
  }
  return addresses.slice(0, MOST_PHOTOS)
}
