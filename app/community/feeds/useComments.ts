import { reactive, ref, shallowRef } from 'vue'
import type { Comment } from '../../../api/community'
import { beyond, useDraft } from '../../core/writing/draft'
import { usePagedList } from '../../core/lists/usePagedList'
import { useAction } from '../../core/useAction'
import { showNotice } from '../../platform/notices'
import { commentFeed, fetchFeedMsgs, fetchUserUniqueId, replyFeedComment } from '../communityApi'
import { commentLikes } from './commentLikes'
import { learnFeeds } from './feedStore'

/** What somebody is about to say, and to whom if not to all. */
interface Saying {
  said: string
  to?: Comment
}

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

  const kept = useDraft({
    name: `comment ${feedId}`,
    noun: '评论',
    content: (): Saying | undefined => (draft.value ? { said: draft.value, to: target.value } : undefined),
    next({ said, to }, sent) {
      const rest = beyond(said, sent.said)
      return rest ? { said: rest, to } : undefined
    },
  })
  const draft = ref(kept.found?.said ?? '')
  const target = shallowRef(kept.found?.to)
  /** How often each was answered here, by its id. */
  const answered = reactive<Record<string, number>>({})

  const submit = useAction(
    async () => {
      const said = draft.value
      const commentText = said.trim()
      if (!commentText) return showNotice({ title: '请输入内容' })
      const to = target.value
      await kept.save(async draft => {
        const asked = { feedId, commentText, userUniqueId: await fetchUserUniqueId(), draft, showLoading: false }
        await (to ? replyFeedComment({ ...asked, commentId: to.comment_id }) : commentFeed(asked))
      })
      // What was typed meanwhile is for the next one.
      draft.value = beyond(draft.value, said)
      if (target.value === to) target.value = undefined
      if (to) answered[to.comment_id] = (answered[to.comment_id] ?? 0) + 1
      else void list.reload()
      showNotice({ title: to ? '回复成功' : '评论成功' })
    },
    { failed: '发送失败' },
  )
  return { list, draft, target, answered, submit }
}
