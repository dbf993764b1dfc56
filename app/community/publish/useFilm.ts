import { computed, onScopeDispose, ref } from 'vue'
import { useAttachments, type SentAttachment } from '../../core/files/attachments'
import { pickSingleImage, pickVideo } from '../../core/files/photos'
import { uploadPresignMedia } from '../../core/files/uploads'
import { useAction } from '../../core/useAction'
import { dropFile } from '../../platform/files'
import { showNotice } from '../../platform/notices'

const GB = 1024 ** 3

/** What stays of it until its feed is published. */
export interface KeptFilm {
  sent: SentAttachment[]
  cover: string
}

/** A film for a feed, and the picture that stands for it. */
export function useFilm(kept?: KeptFilm) {
  const film = useAttachments({ ppj: 'community', most: { image: 0, video: 1 }, largestVideo: GB, sent: kept?.sent })
  const item = computed(() => film.items[0])
  /** The film's own first picture, if no other was chosen. */
  const cover = ref(kept?.cover ?? '')

  function clear() {
    if (item.value) film.remove(item.value)
    dropFile(cover.value)
    cover.value = ''
  }
  const choose = useAction(
    async () => {
      const picked = await pickVideo({ maxDuration: 60 })
      if (picked.cancelled) return
      clear()
      cover.value = picked.thumbTempFilePath
      await film.add('video', [{ localPath: picked.tempFilePath }])
      if (!cover.value) showNotice({ title: '未获取到封面，请手动选封面' })
    },
    { failed: '选视频失败' },
  )
  const chooseCover = useAction(
    async () => {
      const picked = await pickSingleImage()
      if (picked.cancelled) return
      dropFile(cover.value)
      cover.value = picked.tempFilePath
    },
    { failed: '选封面失败' },
  )

  async function send() {
    if (!item.value) throw new Error('请选择视频')
    if (!cover.value) throw new Error('请选择视频封面')
    if (item.value.status === 'error') film.retry(item.value)
    await film.sendAll()
    const [url] = film.addresses('video')
    if (!url) throw new Error(item.value?.reason || '视频或封面上传失败')
    return { url, main_page: await uploadPresignMedia(cover.value, { ppj: 'community' }) }
  }
  const unsaved = (): KeptFilm => ({ sent: film.arrived(), cover: cover.value })
  onScopeDispose(() => dropFile(cover.value))
  return { item, cover, choose, chooseCover, clear, send, unsaved }
}
export type Film = ReturnType<typeof useFilm>
