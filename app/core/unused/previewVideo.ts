interface Preview<Options> {
  open(urls: string | readonly string[], index?: number, options?: Options): void
}

/** Plays one of some videos in the preview that a page holds by reference. */
export function openVideoPreview<Options>(
  preview: Preview<Options> | null | undefined,
  urls: string | readonly string[],
  index = 0,
  options?: Options,
) {
  if (preview) preview.open(urls, index, options)
  else console.warn('[previewVideo] 缺少 qy-video-preview 组件 ref')
}
