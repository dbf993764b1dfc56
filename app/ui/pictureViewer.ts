import { displayUrl } from '../platform/files'
import { openOverlay } from '../platform/pages'

async function measured(path: string) {
  const image = new Image()
  image.src = displayUrl(path)
  // One that can't be loaded says so in its place.
  await image.decode().catch(() => {})
  return { src: image.src, width: image.naturalWidth || 1200, height: image.naturalHeight || 1200 }
}

/** Shows pictures over the whole screen, to turn over and to zoom, beginning with one of them. */
export async function showPictures(paths: readonly string[], index = 0) {
  const [{ default: PhotoSwipe }, dataSource] = await Promise.all([
    import('photoswipe'),
    Promise.all(paths.map(measured)),
    import('photoswipe/style.css'),
  ])
  const frame = document.querySelector<HTMLElement>('#overlays')!
  const viewer = new PhotoSwipe({
    dataSource,
    index,
    appendToEl: frame,
    mainClass: 'picture-viewer',
    getViewportSizeFn: () => ({ x: frame.clientWidth, y: frame.clientHeight }),
    // Escape closes whatever lies on top, as everywhere.
    escKey: false,
    loop: false,
    closeTitle: '关闭',
    zoomTitle: '缩放',
    arrowPrevTitle: '上一张',
    arrowNextTitle: '下一张',
    errorMsg: '图片无法显示',
  })
  viewer.on(
    'close',
    openOverlay(() => viewer.close()),
  )
  viewer.init()
}
