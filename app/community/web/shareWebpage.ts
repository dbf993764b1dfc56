import { webAddress } from '../../core/files/webAddress'
import { asText } from '../../platform/files'
import { hideLoading, showLoading, showNotice } from '../../platform/notices'
import { phone } from '../../platform/phone'
import { compress } from '../../platform/files/pictures'
import { httpRequest } from '../../platform/requests'
import { cutText } from '../../ui/text/characters'

export interface ShareRequest {
  /** "timeline" for everybody who follows them; else one chat. */
  scene?: string
  title?: string
  description?: string
  url?: string
  imageUrl?: string
}

/** WeChat takes no larger picture, in bytes. */
const LARGEST = 20_480

/** The card's picture as a small JPEG, in base64. Nothing when it can't be had. */
async function resolveWechatShareThumb(url: string) {
  if (!webAddress(url)) return
  showLoading('准备分享图片...')
  try {
    const { data } = await httpRequest({ url, asFile: true, timeout: 15_000 })
    for (const edge of [120, 80, 60])
      for (const quality of [0.7, 0.5, 0.35, 0.25, 0.2]) {
        const small = await compress(data as Blob, quality, edge)
        if (small && small.size <= LARGEST) return (await asText(small)).split(',')[1]
      }
  } catch (error) {
    console.warn('[wechat-share]', error)
  } finally {
    hideLoading()
  }
}

/** Hands the card of a web page to WeChat. Never fails: the result holds what the user was told. */
export async function shareWebpageToWeChat({ scene, title, description, url, imageUrl = '' }: ShareRequest) {
  const refuse = (errMsg: string, duration?: number) => {
    showNotice({ title: errMsg, duration })
    return { ok: false, errMsg }
  }
  const page = webAddress(url)
  if (!page) return refuse('分享链接无效')
  if (!phone.wechat) return refuse('当前基座未集成微信分享', 2500)
  const image = await resolveWechatShareThumb(imageUrl.trim())
  if (!image) return refuse('分享图片准备失败', 2500)
  const name = cutText(String(title ?? '').trim() || 'Tabiro', 512)
  const text = String(description ?? '').trim()
  try {
    const to = String(scene).trim().toLowerCase() === 'timeline' ? 'moments' : 'chat'
    await phone.wechat.share({
      to,
      title: name,
      summary: text.length < 4 ? name : cutText(text, 1024),
      url: page,
      image,
    })
    return { ok: true, errMsg: '' }
  } catch (error) {
    const why = cutText((error as Error).message ?? '', 40)
    return refuse(why ? `分享失败: ${why}` : '分享失败，请稍后重试', 2800)
  }
}
