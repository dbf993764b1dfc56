import { computed, reactive, ref } from 'vue'
import type { Visibility } from '../../../api/community'
import { useAttachments, type SentAttachment } from '../../core/files/attachments'
import { useDraft } from '../../core/writing/draft'
import { ApiError } from '../../core/requests/client'
import { useAction } from '../../core/useAction'
import { showNotice } from '../../platform/notices'
import { leavePage, onPageUnload, redirectTo, usePage } from '../../platform/pages'
import { fetchUserUniqueId, pushFeed } from '../communityApi'
import { buildFeedDetailUrl } from '../discoverRoutes'
import { parseHashtagTags } from './hashtags'
import { useFilm, type KeptFilm } from './useFilm'
import type { TemplateId } from './textCover'
import { useTextCover } from './useTextCover'

export type MediaKind = 'images' | 'video' | 'textcover'

interface Draft {
  title: string
  body: string
  visibility: Visibility
}

interface Kept {
  draft: Draft
  mediaKind: MediaKind
  images: SentAttachment[]
  film: KeptFilm
  /** Of a cover made of the words. */
  look: TemplateId
}

/** A feed that is being written. It may have a choice of each kind of medium; the one that is shown goes with it. */
export function usePublishing() {
  const { isFree } = usePage()
  const kept = useDraft<Kept>({ name: 'feed', noun: '动态', content: unsaved })
  const { found } = kept
  const draft = reactive<Draft>(found?.draft ?? { title: '', body: '', visibility: '公开可见' })
  const mediaKind = ref(found?.mediaKind ?? 'images')
  const words = () => ({ title: draft.title.trim(), text: draft.body.trim() })
  const images = useAttachments({ ppj: 'community', most: { image: 9, video: 0 }, sent: found?.images })
  const film = useFilm(found?.film)
  const cover = useTextCover(words, found?.look)

  /** All that would be lost. */
  function unsaved(): Kept | undefined {
    const { title, text } = words()
    if (!title && !text && !images.items.length && !film.item.value) return
    return {
      draft,
      mediaKind: mediaKind.value,
      images: images.arrived(),
      film: film.unsaved(),
      look: cover.templateId.value,
    }
  }

  async function sendImages() {
    if (!images.items.length) throw new Error('请至少添加一张图片')
    for (const item of images.items) images.retry(item)
    await images.sendAll()
    const addresses = images.addresses('image')
    if (addresses.length < images.items.length) throw new Error('部分图片上传失败，请重试')
    return addresses
  }
  const send = {
    images: sendImages,
    video: async () => [await film.send()] as [Awaited<ReturnType<typeof film.send>>],
    textcover: async () => [await cover.send()],
  }

  /** Files are on their way: whoever leaves now publishes nothing. */
  const sending = ref(false)
  let left = false
  onPageUnload(() => (left = true))
  /** What was given up is no failure. */
  const unlessLeft = (error: unknown) => {
    throw left ? new ApiError('dropped', '') : error
  }
  const published = ref(false)
  const progress = computed(() => {
    if (published.value) return ''
    if (!sending.value) return submit.busy ? '发布中...' : ''
    if (mediaKind.value === 'textcover') return '上传封面中...'
    if (mediaKind.value === 'images') {
      const arrived = images.items.filter(item => item.status === 'success').length
      return `上传图片 ${Math.min(99, Math.round((arrived / images.items.length || 0) * 100))}%`
    }
    const video = film.item.value
    return video?.status === 'success' ? '上传封面中...' : `上传视频 ${video?.progress ?? 0}%`
  })

  const submit = useAction(
    async () => {
      const { title, text } = words()
      if (!title) return showNotice({ title: '请填写标题' })
      if (!text) return showNotice({ title: '请填写正文' })
      const authorUniqueId = await fetchUserUniqueId()
      sending.value = true
      const picUrlList = await send[mediaKind.value]()
        .catch(unlessLeft)
        .finally(() => (sending.value = false))
      const { feed_id } = await kept.save(id =>
        pushFeed({
          draft: id,
          picUrlList,
          text,
          title,
          tags: parseHashtagTags(text),
          visibilityType: draft.visibility,
          authorUniqueId,
          showLoading: false,
        }),
      )
      published.value = true
      showNotice({ title: '发布成功', icon: 'success' })
      await new Promise(resolve => setTimeout(resolve, 400))
      if (isFree() && !(feed_id && (await redirectTo(buildFeedDetailUrl(feed_id))))) await leavePage()
    },
    { failed: '发布失败' },
  )
  return { draft, mediaKind, images, film, cover, sending, published, progress, unsaved, submit }
}
