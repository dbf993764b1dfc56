import { useAction } from '../../core/useAction'
import { displayUrl } from '../../platform/files'
import { openOverlay, topPage } from '../../platform/pages'

/** Shows pictures over the whole screen, to turn over and to zoom, beginning with one of them. */
export const showPictures = useAction(
  async (paths: readonly string[], index?: number) => {
    const below = topPage.value
    const parts = [import('photoswipe'), import('photoswipe/style.css'), import('./pictureViewer.css')] as const
    const [{ default: PhotoSwipe }] = await Promise.all(parts)
    if (topPage.value !== below) return
    const frame = document.querySelector<HTMLElement>('#overlays')!
    // Until a picture has come, its size isn't known.
    const dataSource = paths.map(path => ({ src: displayUrl(path), width: 1200, height: 1200 }))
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
    // Closed while it still opens, it would stand there for good.
    const close = viewer.close.bind(viewer)
    viewer.close = () => void (viewer.opener.isOpening ? viewer.on('openingAnimationEnd', close) : close())
    viewer.on(
      'close',
      openOverlay(() => viewer.close()),
    )
    viewer.init()

    dataSource.forEach(async (picture, place) => {
      const image = new Image()
      image.src = picture.src
      // One that can't be loaded says so in its place.
      await image.decode().catch(() => {})
      if (!image.naturalWidth || viewer.isDestroying) return
      picture.width = image.naturalWidth
      picture.height = image.naturalHeight
      viewer.refreshSlideContent(place)
    })
  },
  { failed: '图片无法显示' },
)
