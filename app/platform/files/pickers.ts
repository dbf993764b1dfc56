import { displayUrl, dropFile, keepFile } from '.'
import { hideLoading, showActionSheet, showLoading, showNotice } from '../notices'
import { phone } from '../phone'
import { drawn, shrink } from './pictures'

export type PickSource = 'album' | 'camera'

/** Like a phone's own choosers, these fail with an `errMsg`; it says "cancel" when the user chose nothing. */
const failure = (errMsg: string) => ({ errMsg })

let giveUp: (() => void) | undefined
let openedAt = 0

/** Inside an Android app a field opens the camera or the files. Everywhere else the phone itself offers both. */
async function askSource(kind: 'image' | 'video') {
  const source = (['camera', 'album'] as const)[
    await showActionSheet([kind === 'image' ? '拍照' : '拍视频', '从相册选择'])
  ]
  if (!source) throw failure('choose:fail cancel')
  return [source]
}

async function chooseFiles(kind: 'image' | 'video', sources: PickSource[], several: boolean) {
  if (phone.system === 'android' && sources.length > 1) sources = await askSource(kind)
  // The second tap of a double tap: the browser would ask twice and the first answer be lost.
  if (giveUp && performance.now() - openedAt < 1000) throw failure('choose:fail cancel')
  // Some browsers don't say that the user left; then the next choice ends the one before.
  giveUp?.()
  return new Promise<File[]>((resolve, reject) => {
    // Without a tap just before, the browser would open nothing and say nothing.
    if (navigator.userActivation?.isActive === false) return reject(failure('choose:fail needs a tap'))
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = `${kind}/*`
    input.multiple = several
    if (!sources.includes('album')) input.setAttribute('capture', 'environment')
    input.hidden = true
    const end = (files: File[]) => {
      giveUp = undefined
      input.remove()
      if (files.length) resolve(files)
      else reject(failure('choose:fail cancel'))
    }
    giveUp = () => end([])
    input.addEventListener('cancel', giveUp)
    input.addEventListener('change', () => end([...(input.files ?? [])]))
    document.body.append(input)
    openedAt = performance.now()
    input.click()
  })
}

/**
 * Large photos take a phone some seconds. Meanwhile nothing can be touched: what they belong to would be sent without
 * them.
 */
async function prepared<Result>(job: Promise<Result>) {
  let shown = false
  const slow = setTimeout(() => {
    shown = true
    showLoading('处理中...')
  }, 200)
  try {
    return await job
  } finally {
    clearTimeout(slow)
    if (shown) hideLoading()
  }
}

export interface ImageChoice {
  count?: number
  sourceType?: PickSource[]
  /** Large pictures are made smaller unless only "original" is asked for. */
  sizeType?: ('original' | 'compressed')[]
}

export async function chooseImages({ count = 9, sourceType = ['album', 'camera'], sizeType }: ImageChoice = {}) {
  const files = (await chooseFiles('image', sourceType, count > 1)).filter(file => file.type.startsWith('image/'))
  if (!files.length) throw failure('请选择图片')
  if (files.length > count) showNotice({ title: `最多选择${count}张图片` })
  const small = !sizeType || sizeType.includes('compressed')
  const kept = await prepared(Promise.all(files.slice(0, count).map(file => (small ? shrink(file) : file))))
  return { tempFilePaths: kept.map(keepFile) }
}

export interface VideoChoice {
  sourceType?: PickSource[]
  /** Seconds. */
  maxDuration?: number
}

export async function chooseVideo({ sourceType = ['album', 'camera'], maxDuration = 60 }: VideoChoice = {}) {
  const [file] = await chooseFiles('video', sourceType, false)
  if (!file!.type.startsWith('video/')) throw failure('请选择视频')
  const tempFilePath = keepFile(file!)
  const { duration, width, height, poster } = await prepared(look(displayUrl(tempFilePath)))
  if (duration > maxDuration + 1) {
    dropFile(tempFilePath)
    throw failure(`视频不能超过${maxDuration}秒`)
  }
  return { tempFilePath, thumbTempFilePath: poster ? keepFile(poster) : '', duration, size: file!.size, width, height }
}

/** Length and first picture of a video, as far as the browser knows them; a length of 0 is unknown. */
async function look(url: string) {
  const video = document.createElement('video')
  video.muted = video.playsInline = true
  video.preload = 'auto'
  try {
    await new Promise((resolve, reject) => {
      // Some browsers have nothing to draw before the first jump.
      video.addEventListener('loadeddata', () => (video.currentTime = 0.1), { once: true })
      video.addEventListener('seeked', resolve)
      video.addEventListener('error', reject)
      setTimeout(reject, 5000)
      video.src = url
      // An iPhone loads nothing by itself.
      video.load()
    })
    const { videoWidth: width, videoHeight: height } = video
    // A browser's own recorder doesn't write down how long it was.
    const duration = Number.isFinite(video.duration) ? video.duration : 0
    return { duration, width, height, poster: await drawn(video, width, height, 720) }
  } catch {
    return { duration: 0, width: 0, height: 0, poster: null }
  } finally {
    video.removeAttribute('src')
    video.load()
  }
}
