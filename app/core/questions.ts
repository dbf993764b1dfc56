import { showModal, type ModalOptions } from '../platform/notices'
import { leavePage, onPageBack } from '../platform/pages'

type Question = Pick<ModalOptions, 'title' | 'content' | 'confirmText' | 'icon'>

/** Asks before something is gone. The button that does it is red. */
export const askToDelete = (question: Question) => showModal({ confirmText: '删除', ...question, danger: true })

/** Asks before what was changed on a page is lost. Answers what the page's own back button does. */
export function useLeaving(changed: () => boolean, content = '您有未保存的更改，确定要离开吗？') {
  async function ask() {
    if (await showModal({ content, danger: true })) await leavePage()
  }
  /** Answers true while there is something to lose. */
  function stay() {
    const stays = changed()
    if (stays) void ask()
    return stays
  }
  onPageBack(stay)
  return () => stay() || leavePage()
}
