import { ref } from 'vue'
import { useAction } from '../../core/useAction'
import { showActionSheet, showNotice } from '../../platform/notices'
import { fetchUserUniqueId, reportFeed } from '../communityApi'

const reasons = ['垃圾营销', '违法违规', '不友善/辱骂', '侵权', '其他']

/** Tells those who run the host what is wrong with a feed: by a reason that is given, or in the user's own words. */
export function useReport(feedId: string) {
  const writing = ref(false)
  const text = ref('')

  const send = useAction(
    async (commentText: string) => {
      const userUniqueId = await fetchUserUniqueId()
      await reportFeed({ feedId, userUniqueId, commentText })
      text.value = ''
      showNotice({ title: '已举报', icon: 'success' })
    },
    { failed: '举报失败' },
  )
  async function choose() {
    if (send.busy) return
    const reason = reasons[await showActionSheet(reasons, '举报')]
    if (reason === '其他') writing.value = true
    else if (reason) await send(reason)
  }
  async function submit() {
    const own = text.value.trim()
    if (!own) return showNotice({ title: '请填写举报理由' })
    // Refused, it stands there again with what was written.
    writing.value = !(await send(own))
  }
  return { writing, text, send, choose, submit }
}
