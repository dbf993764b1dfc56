import { computed, reactive } from 'vue'
import { hideNotice, showNotice } from '../../platform/notices'
import { openPages, topPage, usePage } from '../../platform/pages'
import { nextOrder } from './overlay'

export type ToastIcon = 'success' | 'error' | 'warn' | 'loading' | 'none'
export interface Toast {
  message: string
  icon: ToastIcon
  /** What is only going on lies under a question that comes after it. */
  order?: number
  /** Its page can't be touched while it stands. */
  covers?: boolean
}
export interface ToastControls {
  /** 0 with the icon "loading" stays until `hideToast` or the next toast. */
  showToast(message: string, icon?: ToastIcon, duration?: number): void
  hideToast(): void
  /** Says how something ended, wherever its user is by now. */
  tell(message: string, icon?: ToastIcon, duration?: number): void
  /**
   * Says what is being done, for as long as it takes. Where somebody could go on typing what wouldn't be saved, it
   * `covers` the page; "back" still leaves it, and whoever left isn't kept from anything.
   */
  during<Result>(message: string, job: Promise<Result>, covers?: boolean): Promise<Result>
}

/** One for each page, by its id. The root layer draws the top page's. */
const toasts = reactive(new Map<number, Toast & { timer?: ReturnType<typeof setTimeout> }>())

export const toastOnTop = computed(() => topPage.value && toasts.get(topPage.value.id))

/** The toast of the page that asks. It goes with its page: whatever is on top then doesn't show it. */
export function useToast(): ToastControls {
  const { id } = usePage()

  function hideToast() {
    clearTimeout(toasts.get(id)?.timer)
    toasts.delete(id)
  }
  function showToast(message: string, icon: ToastIcon = 'success', duration = 1000) {
    hideToast()
    if (!openPages.value.some(page => page.id === id)) return
    // The newest stands, whoever said the one before.
    if (topPage.value?.id === id) hideNotice()
    const stays = icon === 'loading' && duration === 0
    const order = icon === 'loading' ? nextOrder() : undefined
    toasts.set(id, { message, icon, order, timer: stays ? undefined : setTimeout(hideToast, duration) })
  }
  function during<Result>(message: string, job: Promise<Result>, covers = false) {
    showToast(message, 'loading', 0)
    const toast = toasts.get(id)
    if (toast) toast.covers = covers
    // Something else may have been said meanwhile.
    return job.finally(() => toasts.get(id) === toast && hideToast())
  }
  function tell(message: string, icon: ToastIcon = 'success', duration = 1000) {
    if (topPage.value?.id === id) return showToast(message, icon, duration)
    const plain = icon === 'success' || icon === 'error' ? icon : 'none'
    showNotice({ title: message, icon: plain, duration: Math.max(duration, 2000) })
  }
  return { showToast, hideToast, tell, during }
}
