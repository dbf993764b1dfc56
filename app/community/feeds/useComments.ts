import { reactive } from 'vue'
import type { Comment } from '../../../api/community'
import { useSaying } from '../../core/writing/saying'
import { usePagedList } from '../../core/lists/usePagedList'
import { useAction } from '../../core/useAction'
import { showNotice } from '../../platform/notices'
import { commentFeed, fetchFeedMsgs, fetchUserUniqueId, replyFeedComment } from '../communityApi'
import { commentLikes } from './commentLikes'
import { learnFeeds } from './feedStore'

/** What is said to a feed, newest first, and what the user is about to say. With the first page comes the feed itself. */
export function useComments(feedId: string) {
  const list = usePagedList<Comment, string>({
    key: comment => comment.comment_id,
    async load(lastCommentId) {
      if (!feedId) throw new Error('缺少动态 ID')
      const asked = performance.now()
      const { feed_msg, comments, has_next, last_comment_id } = await fetchFeedMsgs({ feedId, lastCommentId })
      if (!feed_msg) throw new Error('动态不存在或已删除')
      learnFeeds([feed_msg], asked)
      commentLikes.learn(
        comments.map(comment => comment.comment_id),
        asked,
      )
      return { rows: comments, next: (has_next === 1 && last_comment_id) || undefined }
    },
  })

  const { saying, send } = useSaying<Comment>(`comment ${feedId}`, '评论')
  /** How often each was answered here, by its id. */
  const answered = reactive<Record<string, number>>({})

  const submit = useAction(
    async () => {
      if (!saying.text.trim()) return showNotice({ title: '请输入内容' })
      const { to } = saying
      await send(async ({ text }, draft) => {
        const userUniqueId = await fetchUserUniqueId()
        const asked = { feedId, commentText: text.trim(), userUniqueId, draft, showLoading: false }
        await (to ? replyFeedComment({ ...asked, commentId: to.comment_id }) : commentFeed(asked))
      })
      if (to) answered[to.comment_id] = (answered[to.comment_id] ?? 0) + 1
      else void list.reload()
      showNotice({ title: to ? '回复成功' : '评论成功' })
    },
    { failed: '发送失败' },
  )
  return { list, saying, answered, submit }
}
