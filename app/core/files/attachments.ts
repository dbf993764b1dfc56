import { computed, onScopeDispose, reactive } from 'vue'
import { dropFile } from '../../platform/files'
import { failureText } from '../failure'
import { uploadMultipartVideo, uploadPresignMedia, whyNotSend } from './uploads'

export interface Attachment {
  id: number
  type: 'image' | 'video'
  localPath: string
  posterPath: string
  /** Where the host keeps it, once it is there. */
  remoteUrl: string
  /** Percent. */
  progress: number
  status: 'waiting' | 'uploading' | 'success' | 'error'
  /** Why it failed. */
  reason: string
}

/** One that has arrived, as it is kept until what it belongs to is saved, too. */
export type SentAttachment = Pick<Attachment, 'type' | 'remoteUrl'>

interface Purpose {
  /** What the host calls it. */
  ppj: string
  /** How many of each; none of a kind that isn't wanted. */
  most: Record<Attachment['type'], number>
  /** How large a video may be; 30 MB when missing. */
  largestVideo?: number
  /** Those that couldn't be saved with the rest the last time. */
  sent?: readonly SentAttachment[]
}

/**
 * Pictures or videos on their way to the host, one after another, while what they belong to is still being written. The
 * first one decides which of both.
 */
export function useAttachments({ ppj, most, largestVideo, sent = [] }: Purpose) {
  let lastId = 0
  const items = reactive(
    sent.map(({ type, remoteUrl }): Attachment => {
      const there = { localPath: remoteUrl, posterPath: '', progress: 100, status: 'success', reason: '' } as const
      return { ...there, id: ++lastId, type, remoteUrl }
    }),
  )
  const type = computed(() => items[0]?.type)
  const leaving = new AbortController()
  /** Calls off what is being sent. */
  let current = new AbortController()
  let sending: Promise<void> | undefined
  /** Ends when it is known whether those that were chosen last can be sent. */
  let checking: Promise<unknown> | undefined
  const maxBytes = { image: undefined, video: largestVideo }

  async function send(item: Attachment) {
    item.status = 'uploading'
    item.progress = item.type === 'video' ? 5 : 0
    const { signal } = (current = new AbortController())
    const onProgress = (uploaded: number, total: number) =>
      (item.progress = Math.min(99, Math.round((uploaded / total) * 100)))
    try {
      item.remoteUrl = await (item.type === 'image'
        ? uploadPresignMedia(item.localPath, { ppj, signal })
        : uploadMultipartVideo(item.localPath, { ppj, signal, onProgress, maxBytes: largestVideo }))
      item.status = 'success'
    } catch (error) {
      console.warn('[attachments]', error)
      item.status = 'error'
      item.reason = failureText(error, { failed: '上传失败' }) || '上传失败'
    }
  }

  async function sendEach() {
    const next = () => (leaving.signal.aborted ? undefined : items.find(({ status }) => status === 'waiting'))
    // Those that were chosen just now go along.
    for (await checking; next(); await checking) await send(next()!)
    sending = undefined
  }
  /** Ends when each has arrived or failed. */
  const sendAll = () => (sending ??= sendEach())

  /** As many as there is room for. Throws, after that, for what can't be sent at all. */
  async function add(kind: Attachment['type'], files: { localPath: string; posterPath?: string }[]) {
    const room = type.value && type.value !== kind ? 0 : most[kind] - items.length
    const chosen = files.slice(0, room)
    const checks = Promise.all(chosen.map(({ localPath }) => whyNotSend(localPath, kind, maxBytes[kind])))
    checking = checks
    const whys = await checks
    for (const [index, { localPath, posterPath = '' }] of chosen.entries()) {
      const why = whys[index]
      const item = { id: ++lastId, type: kind, localPath, posterPath, remoteUrl: '', progress: 0, reason: '' }
      if (why || leaving.signal.aborted) drop(item)
      else items.push({ ...item, status: 'waiting' })
    }
    void sendAll()
    const refusal = whys.find(Boolean)
    if (refusal) throw new Error(refusal)
  }

  function retry(item: Attachment) {
    if (item.status !== 'error') return
    item.status = 'waiting'
    void sendAll()
  }

  function drop({ localPath, posterPath }: Pick<Attachment, 'localPath' | 'posterPath'>) {
    dropFile(localPath)
    if (posterPath) dropFile(posterPath)
  }
  function remove(item: Attachment) {
    const index = items.indexOf(item)
    if (index < 0) return
    if (item.status === 'uploading') current.abort()
    items.splice(index, 1)
    drop(item)
  }

  const addresses = (kind: Attachment['type']) =>
    items.filter(item => item.type === kind && item.remoteUrl).map(item => item.remoteUrl)

  const arrived = () => items.flatMap(({ type: kind, remoteUrl }) => (remoteUrl ? [{ type: kind, remoteUrl }] : []))

  /** Why what they belong to can't be sent yet. */
  function unready() {
    if (items.some(({ status }) => status === 'uploading' || status === 'waiting')) return '附件上传中，请稍候'
    if (items.some(({ status }) => status === 'error')) return '请先重试或删除上传失败的附件'
  }

  // Nothing goes on behind a page that is gone.
  onScopeDispose(() => {
    leaving.abort()
    current.abort()
    items.forEach(drop)
  })
  return { items, type, most, add, retry, remove, sendAll, addresses, arrived, unready }
}
export type Attachments = ReturnType<typeof useAttachments>
