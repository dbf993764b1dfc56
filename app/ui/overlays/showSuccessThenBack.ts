import { leavePage } from '../../platform/pages'
import type { ToastControls } from './toast'

interface Page extends Pick<ToastControls, 'tell'> {
  /** False for whoever has left by themselves meanwhile, or has begun something new. */
  mayClose: () => boolean
}

/** Says that it worked, and closes the page once that could be read. */
export async function showSuccessThenBack(
  page: Page,
  message = '已成功保存到记录中',
  { toastDuration = 1000, backDelay = 1000, back = leavePage as () => unknown } = {},
) {
  page.tell(message, 'success', toastDuration)
  await new Promise(resolve => setTimeout(resolve, backDelay))
  if (page.mayClose()) await back()
}
