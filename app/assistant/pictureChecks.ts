import { LIMITS, SUPPORTED_IMAGE_FORMATS } from './constants'

/** Whether something is fit for the assistant, and words that say so. Whatever is given, none of these checks throws. */
export interface Check {
  valid: boolean
  message: string
}
export const passes = (message: string): Check => ({ valid: true, message })
export const fails = (message: string): Check => ({ valid: false, message })

export const isText = (value: unknown): value is string => typeof value === 'string' && value !== ''
export const isCount = (value: unknown): value is number => typeof value === 'number' && value >= 0
const MB = 1024 * 1024

/** What follows the last point of a name or a path. */
export const getFileExtension = (name: unknown) => (isText(name) ? (/\.([^.]*)$/.exec(name)?.[1] ?? '') : '')

export function validateImageFormat(path: unknown) {
  if (!isText(path)) return fails('无效的文件路径')
  return SUPPORTED_IMAGE_FORMATS.includes(getFileExtension(path).toLowerCase())
    ? passes('格式验证通过')
    : fails(`不支持的图片格式，支持格式：${SUPPORTED_IMAGE_FORMATS.join(', ')}`)
}

export function validateImageSize(bytes: unknown) {
  if (!isCount(bytes)) return fails('无效的文件大小')
  const most = LIMITS.MAX_IMAGE_SIZE
  return bytes > most ? fails(`图片大小超出限制（最大${Math.round(most / MB)}MB）`) : passes('大小验证通过')
}
