import { webAddress } from '../../core/webAddress'
import { showToast } from '../../platform/notices'
import { phone } from '../../platform/phone'
import { cutText } from '../../ui/text/characters'

export interface ShareRequest {
  /** "timeline" for everybody who follows them; else one chat. */
  scene?: string
  title?: string
  description?: string
  url?: string
  imageUrl?: string
}

/** Hands the card of a web page to WeChat. Never fails: the result holds what the user was told. */
export async function shareWebpageToWeChat({ scene, title, description, url, imageUrl = '' }: ShareRequest) {
  const refuse = (errMsg: string, duration?: number) => {
    showToast({ title: errMsg, duration })
    return { ok: false, errMsg }
  }
  const page = webAddress(url)
  if (!page) return refuse('分享链接无效')
  if (!phone.wechat) return refuse('当前基座未集成微信分享', 2500)
  const name = cutText(String(title ?? '').trim() || 'Tabiro', 512)
  const text = String(description ?? '').trim()
  try {
    const to = String(scene).trim().toLowerCase() === 'timeline' ? 'moments' : 'chat'
    await phone.wechat.share({
      to,
      title: name,
      summary: text.length < 4 ? name : cutText(text, 1024),
      url: page,
      image: imageUrl,
    })
    return { ok: true, errMsg: '' }
  } catch (error) {
    const why = cutText((error as Error).message ?? '', 40)
    return refuse(why ? `分享失败: ${why}` : '分享失败，请稍后重试', 2800)
  }
}
