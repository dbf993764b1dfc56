import { uploadMultipartVideo, uploadPresignMedia } from '../../core/files/uploads'

const ppj = 'assist_cat'

type Progress = (uploaded: number, total: number) => void

/** Sends a picture that goes with a feedback; answers its address. */
export const uploadAssistCatImage = (path: string, signal?: AbortSignal) => uploadPresignMedia(path, { ppj, signal })

export const uploadAssistCatVideo = (path: string, signal?: AbortSignal, onProgress?: Progress) =>
  uploadMultipartVideo(path, { ppj, signal, onProgress })

/** Sends several, one after another. The first that fails ends it. */
export async function uploadAssistCatMediaBatch(
  paths: readonly string[] = [],
  kind: 'image' | 'video' = 'image',
  { onProgress }: { onProgress?: (sent: { uploadedCount: number; total: number }) => void } = {},
) {
  const files = paths.filter(Boolean)
  const urls: string[] = []
  for (const path of files) {
    urls.push(await (kind === 'video' ? uploadAssistCatVideo(path) : uploadAssistCatImage(path)))
    onProgress?.({ uploadedCount: urls.length, total: files.length })
  }
  return urls
}
