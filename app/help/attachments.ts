import { computed, reactive } from 'vue'
import { dropFile } from '../platform/files'
import { uploadAssistCatImage, uploadAssistCatVideo } from './uploads'

export const MOST = { image: 9, video: 3 }

export interface Attachment {
  id: number
  type: keyof typeof MOST
  localPath: string
  posterPath: string
  /** Where the host keeps it, once it is there. */
  remoteUrl: string
  /** Percent. */
  progress: number
  status: 'waiting' | 'uploading' | 'success' | 'error'
}

/** Pictures or videos on their way to the host, one after another. The first one decides which of both. */
export function useAttachments() {
  const items = reactive<Attachment[]>([])
  const type = computed(() => items[0]?.type)
  const leaving = new AbortController()
  let lastId = 0
  let sending = false

  async function send(item: Attachment) {
    item.status = 'uploading'
    item.progress = item.type === 'video' ? 5 : 0
    try {
      item.remoteUrl =
        item.type === 'image'
          ? await uploadAssistCatImage(item.localPath, leaving.signal)
          : await uploadAssistCatVideo(item.localPath, leaving.signal, (uploaded, total) => {
              item.progress = Math.min(99, Math.round((uploaded / total) * 100))
            })
      item.status = 'success'
    } catch (error) {
      console.warn('[feedback]', error)
      item.status = 'error'
    }
  }

  async function sendAll() {
    if (sending) return
    sending = true
    for (let item; (item = items.find(({ status }) => status === 'waiting')) && !leaving.signal.aborted;)
      await send(item)
    sending = false
  }

  /** As many as there is room for. */
  function add(kind: Attachment['type'], files: { localPath: string; posterPath?: string }[]) {
    const room = type.value && type.value !== kind ? 0 : MOST[kind] - items.length
    for (const { localPath, posterPath = '' } of files.slice(0, room))
      items.push({ id: ++lastId, type: kind, localPath, posterPath, remoteUrl: '', progress: 0, status: 'waiting' })
    void sendAll()
  }

  function retry(item: Attachment) {
    if (item.status !== 'error') return
    item.status = 'waiting'
    void sendAll()
  }

  function drop({ localPath, posterPath }: Attachment) {
    dropFile(localPath)
    if (posterPath) dropFile(posterPath)
  }
  function remove(item: Attachment) {
    const index = items.indexOf(item)
    if (index < 0 || item.status === 'uploading') return
    items.splice(index, 1)
    drop(item)
  }

  const addresses = (kind: Attachment['type']) =>
    items.filter(item => item.type === kind && item.remoteUrl).map(item => item.remoteUrl)

  /** Nothing goes on behind a page that is gone. */
  function end() {
    leaving.abort()
    items.forEach(drop)
  }
  return { items, type, add, retry, remove, addresses, end }
}
