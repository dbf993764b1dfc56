import { reactive, shallowReactive } from 'vue'

export interface NoticeOptions {
  title: string
  /** Shown beside the text. None by default. */
  icon?: 'none' | 'success' | 'error'
  /** 1500 ms by default. */
  duration?: number
}

export interface ModalOptions {
  title?: string
  content: string
  icon?: 'success' | 'warning'
  /** False leaves only the confirm button, and "back" doesn't close it. */
  showCancel?: boolean
  confirmText?: string
  /** The confirm button is red: what it does can't be undone. */
  danger?: boolean
  cancelText?: string
  /** A tap beside it closes it, too. */
  closable?: boolean
  /** Takes it back, as if it had been cancelled. */
  signal?: AbortSignal
}

/** What the root layer draws above every page. The loading overlay and the toast come and go independently. */
export const notices = reactive({
  toast: undefined as (NoticeOptions & { id: number }) | undefined,
  loading: undefined as string | undefined,
})
export const modals = shallowReactive<(ModalOptions & { id: number; answer: (confirm: boolean) => void })[]>([])
interface ActionSheet {
  items: string[]
  title?: string
}
export const actionSheets = shallowReactive<(ActionSheet & { id: number; answer: (index: number) => void })[]>([])

let lastId = 0
let timer: ReturnType<typeof setTimeout> | undefined

/** Stands above every page, wherever the user is. What belongs to one page alone says its `useToast`. */
export function showNotice(options: NoticeOptions) {
  const toast = { ...options, id: ++lastId }
  clearTimeout(timer)
  notices.toast = toast
  timer = setTimeout(hideNotice, options.duration ?? 1500)
}

export function hideNotice() {
  clearTimeout(timer)
  notices.toast = undefined
}

export const showLoading = (title: string) => void (notices.loading = title)
export const hideLoading = () => void (notices.loading = undefined)

/** Adds one to a list, where it stays until its first answer. */
function ask<T extends object, A>(list: (T & { id: number; answer: (value: A) => void })[], asked: T) {
  return new Promise<A>(resolve => {
    const id = ++lastId
    const answer = (value: A) => {
      const index = list.findIndex(each => each.id === id)
      if (index >= 0) list.splice(index, 1)
      resolve(value)
    }
    list.push({ ...asked, id, answer })
  })
}

/** Answers true for the confirm button. Several wait for each other. */
export function showModal({ signal, ...options }: ModalOptions) {
  const answer = ask(modals, options)
  const asked = modals.at(-1)!
  signal?.addEventListener('abort', () => asked.answer(false))
  return answer
}

/** Answers the position of the chosen entry, -1 when it was closed without one. */
export const showActionSheet = (items: string[], title?: string) =>
  ask<ActionSheet, number>(actionSheets, { items, title })
