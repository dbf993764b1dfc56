import { reactive } from 'vue'
import { isPickCancelled, MOST_PHOTOS, pickImages, uploadDailyDataFiles } from '../../core/files/photos'

/**
 * The photos of one entry while it is written. Each opening of a form's sheet has its own, so an upload that ends after
 * the sheet was closed changes nothing else.
 */
export function usePhotos(held: readonly string[] = []) {
  const photos = reactive({
    list: [...held],
    /** How many of those just chosen have been sent. */
    upload: undefined as { done: number; total: number } | undefined,

    async choose() {
      const room = MOST_PHOTOS - photos.list.length
      if (photos.upload || room < 1) return
      const picked = await pickImages({ count: room, sizeType: ['compressed'], sourceType: ['album', 'camera'] })
      if (isPickCancelled(picked) || photos.upload) return
      photos.upload = { done: 0, total: picked.tempFilePaths.length }
      try {
        const sent = await uploadDailyDataFiles(picked.tempFilePaths, {
          onProgress: ({ uploadedCount: done, total }) => (photos.upload = { done, total }),
        })
        photos.list = [...photos.list, ...sent].slice(0, MOST_PHOTOS)
      } finally {
        photos.upload = undefined
      }
    },
    remove: (index: number) => void photos.list.splice(index, 1),
  })
  return photos
}
export type Photos = ReturnType<typeof usePhotos>
