import { uploadMultipartVideo, uploadPresignMedia } from '../core/uploads'

const ppj = 'assist_cat'

type Progress = (uploaded: number, total: number) => void

/** Sends a picture that goes with a feedback; answers its address. */
export const uploadAssistCatImage = (path: string, signal?: AbortSignal) => uploadPresignMedia(path, { ppj, signal })

export const uploadAssistCatVideo = (path: string, signal?: AbortSignal, onProgress?: Progress) =>
  uploadMultipartVideo(path, { ppj, signal, onProgress })
