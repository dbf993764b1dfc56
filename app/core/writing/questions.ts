import { computed, ref, watch } from 'vue'
import { showModal, type ModalOptions } from '../../platform/notices'
import { leavePage, onPageBack } from '../../platform/pages'

type Question = Pick<ModalOptions, 'title' | 'content' | 'confirmText' | 'icon'>

/** Asks before something is gone. The button that does it is red. */
export const askToDelete = (question: Question) => showModal({ confirmText: '删除', ...question, danger: true })

export const unsavedChanges = '您有未保存的更改，确定要离开吗？'
export const stillSaving = '正在保存，退出后会继续保存。确定要离开吗？'

/**
 * Asks before what was changed on a page is lost. The question follows what happens meanwhile, and goes when there is
 * nothing to lose any more. Answers what the page's own back button does.
 */
export function useLeaving(
  changed: () => boolean,
  question: () => Question = () => ({ content: unsavedChanges }),
  leave: () => unknown = leavePage,
) {
  const asking = ref(false)
  const asked = computed(() => (asking.value && changed() ? question() : undefined))
  watch([() => asked.value?.title, () => asked.value?.content], async (_now, _before, onCleanup) => {
    if (!asked.value) return (asking.value = false)
    const outdated = new AbortController()
    onCleanup(() => outdated.abort())
    const sure = await showModal({ ...asked.value, danger: true, closable: true, signal: outdated.signal })
    if (outdated.signal.aborted) return
    asking.value = false
    if (sure) await leave()
  })
  /** Answers true while there is something to lose. */
  const stay = () => (asking.value = changed())
  onPageBack(stay)
  return () => stay() || leavePage()
}
