import { sameAccount } from '../../core/session/session'
import { tellFailure } from '../../core/useAction'
import { storage } from '../../platform/storage'
import { COMMUNITY_UNIQUE_ID_STORAGE_KEY, fetchUserUniqueId, likeFeedComment, unlikeFeedComment } from '../communityApi'
import { createFlips } from '../flips'

declare module '../../platform/storage' {
  interface StoredValues {
    /** Ids of comments, by the public id of whoever liked them: for a host that doesn't tell. */
    community_comment_liked_v1: Record<string, string[]>
  }
}
const KEY = 'community_comment_liked_v1'
const stored = () => {
  const liked = storage.get(KEY) ?? {}
  const me = storage.get(COMMUNITY_UNIQUE_ID_STORAGE_KEY) ?? ''
  return { liked, me, mine: liked[me] ?? [] }
}

export const isCommentLiked = (commentId: string) => stored().mine.includes(commentId)

export function setCommentLiked(commentId: string, on: boolean) {
  const { liked, me, mine } = stored()
  const others = mine.filter(each => each !== commentId)
  if (me && commentId) storage.set(KEY, { ...liked, [me]: on ? [...others, commentId] : others })
}

export const commentLikes = createFlips()

export async function turnCommentLike(feedId: string, commentId: string, on: boolean) {
  try {
    await commentLikes.turn(commentId, on, async () => {
      const stillMine = sameAccount()
      const userUniqueId = await fetchUserUniqueId()
      await (on ? likeFeedComment : unlikeFeedComment)({ feedId, commentId, userUniqueId })
      if (stillMine()) setCommentLiked(commentId, on)
    })
  } catch (error) {
    tellFailure(error, '操作失败')
  }
}
