/*
 * Calls the community endpoints: feeds, comments, likes, follows and the lists of people. Reads go
 * through ask to apiPost, and writes through change to the keeper's write. Both first require a
 * signed-in user and only then build the body, where missing or overlong fields throw before a
 * request is made. Most exported calls just rename their fields to those of the host. The user's
 * own public id is the one thing stored here, and a few error codes are evened out for callers.
 */
import type { BodyOf, ReadPath, ReplyOf, WritePath } from '../../api'
import type { Film, Visibility } from '../../api/community'
import { write, type Said, type Writing } from '../core/writing/keeper'
import { apiPost, type ApiError } from '../core/requests/client'
import { credential, sameAccount } from '../core/session/session'
import { storage } from '../platform/storage'
import { characters, cutText } from '../ui/text/characters'

export const COMMUNITY_UNIQUE_ID_STORAGE_KEY = 'community_unique_random_id'
export const API_ERROR_ALREADY_FOLLOWED = 71012
export const API_ERROR_RELATIONS_FORBIDDEN = 71013

declare module '../platform/storage' {
  interface StoredValues {
    /** By which the others there know whoever is signed in. */
    community_unique_random_id: string
  }
}

// What is missing is said before anything is sent.
export function expectSignedIn() {
  if (!credential()) throw new Error('请先登录')
}
/**
 * Returns the trimmed text, so what is sent has no blanks at its ends; a text of nothing but
 * blanks counts as missing.
 */
function given(value: string | undefined, otherwise: string) {
  const text = String(value ?? '').trim()
  if (!text) throw new Error(otherwise)
  return text
}
function atMost(text: string, most: number, otherwise: string) {
  // The length in UTF-16 units is the cheap test. The text is split into characters only if that
  // exceeds the limit, because a character may take several units.
  if (text.length > most && characters(text).length > most) throw new Error(otherwise)
  return text
}
const feedOf = (feedId: string) => given(feedId, '缺少动态 ID')
const commentOf = (commentId: string) => given(commentId, '缺少评论 ID')
const personOf = (uniqueId: string) => given(uniqueId, '缺少用户 ID')

/** How each of them is called: what it is about, and whether it covers the screen meanwhile. */
type Asked<Fields = unknown> = Fields & Pick<Writing, 'showLoading'>
type OfFeed = { feedId: string }
type OfComment = OfFeed & { commentId: string }
type ByMe = { userUniqueId: string }

/**
 * The body comes as a function so that it is built after the sign-in check: someone signed out
 * hears about that first, not about a missing field. Being async, it turns either error into a
 * rejected promise.
 */
async function change<P extends WritePath>(url: P, body: () => Said<P>, options: Writing = {}) {
  expectSignedIn()
  return write(url, body(), options)
}

/**
 * The counterpart of change for reading. The body is typed without userid, so the functions below
 * don't supply it.
 */
async function ask<P extends ReadPath>(url: P, body: () => Omit<BodyOf<P>, 'userid'>, showLoading?: boolean) {
  expectSignedIn()
  return apiPost(url, body(), { showLoading })
}

/** The public id of whoever is signed in. */
export async function fetchUserUniqueId({ forceRefresh = false, showLoading = false } = {}) {
  expectSignedIn()
  // A stored id of blanks is treated as unknown and fetched again.
  const known = storage.get(COMMUNITY_UNIQUE_ID_STORAGE_KEY)?.trim()
  if (known && !forceRefresh) return known
  // Has to be taken before the request, to compare the account then with the one at the reply.
  const stillMine = sameAccount()
  const { unique_random_id } = await apiPost('/account_sys/get_basic_msg_of_user', {}, { showLoading })
  const id = given(unique_random_id, '未获取到用户公开 ID')
  // If the account changed meanwhile, the id is still returned to the caller but not stored, as it
  // would otherwise pass for the id of the new account.
  if (stillMine()) storage.set(COMMUNITY_UNIQUE_ID_STORAGE_KEY, id)
  return id
}

interface Page {
  uniqueId: string
  nextToken?: string
}
/**
 * An empty token means the first page and is turned into undefined, unlike in fetchFeedUserCommon
 * and people, which send the empty string.
 */
const pageOf = ({ uniqueId, nextToken }: Page) => ({
  unique_id: personOf(uniqueId),
  next_token: nextToken || undefined,
})

export const fetchPublicFeedPage = ({ showLoading, ...page }: Asked<Page>) =>
  ask('/community/get_feed_public_page', () => pageOf(page), showLoading)
export const fetchFollowFeedPage = ({ showLoading, ...page }: Asked<Page>) =>
  ask('/community/get_follow_feed_public_page', () => pageOf(page), showLoading)

type Search = { searchText: string; nextToken?: string }
export const fetchPublicFeedPageCond = ({ searchText, nextToken, showLoading }: Asked<Search>) =>
  ask(
    '/community/get_feed_public_page_cond',
    () => ({ search_text: given(searchText, '请输入搜索内容'), next_token: nextToken || undefined }),
    showLoading,
  )
/** What one person shows, and who they are. */
export const fetchFeedUserCommon = ({ uniqueId, nextToken = '', showLoading }: Asked<Page>) =>
  ask('/community/get_feed_user_common', () => ({ unique_id: personOf(uniqueId), next_token: nextToken }), showLoading)

export const fetchFeedMsgs = ({ feedId, lastCommentId, showLoading }: Asked<OfFeed & { lastCommentId?: string }>) =>
  ask(
    '/community/get_feed_msgs',
    () => ({ feed_id: feedOf(feedId), last_comment_id: lastCommentId || undefined }),
    showLoading,
  )

type Responses = OfComment & { lastRespId?: string }
export const fetchFeedCommentResps = ({ feedId, commentId, lastRespId, showLoading }: Asked<Responses>) =>
  ask(
    '/community/get_feed_comment_resps',
    () => {
      // Checked ahead of the feed, so with both ids missing the error names the comment.
      const comment_id = commentOf(commentId)
      return { feed_id: feedOf(feedId), comment_id, last_resp_id: lastRespId || undefined }
    },
    showLoading,
  )

/**
 * Setting a mark needs the user's public id besides the feed; taking it back, in unmarking, needs
 * the feed alone.
 */
const marking =
  (url: '/community/feed_like' | '/community/feed_collect') =>
  ({ feedId, userUniqueId, showLoading }: Asked<OfFeed & ByMe>) =>
    change(url, () => ({ feed_id: feedOf(feedId), user_unique_id: personOf(userUniqueId) }), { showLoading })
const unmarking =
  (url: '/community/del_feed_like' | '/community/del_feed_collect') =>
  ({ feedId, showLoading }: Asked<OfFeed>) =>
    change(url, () => ({ feed_id: feedOf(feedId) }), { showLoading })
export const likeFeed = marking('/community/feed_like')
export const unlikeFeed = unmarking('/community/del_feed_like')
export const collectFeed = marking('/community/feed_collect')
export const uncollectFeed = unmarking('/community/del_feed_collect')

/**
 * With comments both directions send the same body, so one factory serves liking and unliking.
 */
const markingComment =
  (url: '/community/feed_comment_like' | '/community/cancle_feed_comment_like') =>
  ({ feedId, commentId, userUniqueId, showLoading }: Asked<OfComment & ByMe>) =>
    change(
      url,
      () => {
        const comment_id = commentOf(commentId)
        return { feed_id: feedOf(feedId), comment_id, user_unique_id: personOf(userUniqueId) }
      },
      { showLoading },
    )
export const likeFeedComment = markingComment('/community/feed_comment_like')
/**
 * The path must keep this spelling, which is the one the typed route has.
 */
export const unlikeFeedComment = markingComment('/community/cancle_feed_comment_like')

type Saying = ByMe & { commentText: string }
/** The id of the draft that is sent. */
type Drafted = { draft: string }
/**
 * The draft's id goes out as entry_id. Unlike the likes, this covers the screen unless told
 * otherwise.
 */
export const commentFeed = ({
  feedId,
  commentText,
  userUniqueId,
  draft: entry_id,
  showLoading = true,
}: Asked<OfFeed & Saying & Drafted>) =>
  change(
    '/community/feed_comment',
    () => {
      // Text is checked before the ids: first that there is some, then that it has at most 150
      // characters after trimming.
      const comment_text = atMost(given(commentText, '请输入评论内容'), 150, '评论最多150字')
      return { feed_id: feedOf(feedId), comment_text, user_unique_id: personOf(userUniqueId), entry_id }
    },
    { showLoading },
  )
export const replyFeedComment = ({
  feedId,
  commentId,
  commentText,
  userUniqueId,
  draft: entry_id,
  showLoading = true,
}: Asked<OfComment & Saying & Drafted>) =>
  change(
    '/community/feed_comment_resp',
    () => {
      const comment_id = commentOf(commentId)
      const comment_text = atMost(given(commentText, '请输入回复内容'), 150, '回复最多150字')
      return { feed_id: feedOf(feedId), comment_id, comment_text, user_unique_id: personOf(userUniqueId), entry_id }
    },
    { showLoading },
  )
/** Its text is the reason. */
export const reportFeed = ({ feedId, userUniqueId, commentText, showLoading = true }: Asked<OfFeed & Saying>) =>
  change(
    '/community/feed_report',
    () => {
      // A reason that is too long is cut to 150, where a comment of that length would be refused.
      const comment_text = cutText(given(commentText, '请填写举报理由'), 150)
      return { feed_id: feedOf(feedId), user_unique_id: personOf(userUniqueId), comment_text }
    },
    { showLoading },
  )

interface NewFeed extends Drafted {
  picUrlList: string[] | [Film]
  text: string
  title: string
  tags: readonly string[]
  visibilityType: string
  authorUniqueId: string
}
/**
 * Only the exact word for private makes a feed private; whatever else comes in is sent as public.
 */
const visibilityOf = (text: string): Visibility => (text === '私密' ? '私密' : '公开可见')

export const pushFeed = ({ showLoading = true, ...feed }: Asked<NewFeed>) =>
  change(
    '/community/push_feed',
    () => {
      // Title and text over their limits are refused, the title first. Pictures beyond nine and
      // tags beyond twenty are dropped without an error.
      const title = atMost(given(feed.title, '请填写标题'), 50, '标题最多50字')
      const text = atMost(given(feed.text, '请填写正文'), 800, '正文最多800字')
      return {
        pic_url_list: feed.picUrlList.slice(0, 9) as typeof feed.picUrlList,
        text,
        title,
        tags: feed.tags.slice(0, 20),
        visibility_type: visibilityOf(feed.visibilityType),
        author_unique_id: personOf(feed.authorUniqueId),
        entry_id: feed.draft,
      }
    },
    { showLoading },
  )
/**
 * Visibility is the only thing an edit sends; text and pictures aren't part of it.
 */
export const editFeed = ({ feedId, visibilityType, showLoading = true }: Asked<OfFeed & { visibilityType: string }>) =>
  change('/community/edit_feed', () => ({ feed_id: feedOf(feedId), visibility_type: visibilityOf(visibilityType) }), {
    showLoading,
  })
export const deleteFeed = ({ feedId, showLoading = true }: Asked<OfFeed>) =>
  change('/community/del_feed', () => ({ feed_id: feedOf(feedId) }), { showLoading })
/**
 * 1, "1" and true put the feed on top; other values, also a missing one, send 0.
 */
export const setTopFeed = ({ feedId, action, showLoading = true }: Asked<OfFeed & { action: unknown }>) =>
  change(
    '/community/user_set_top_feed',
    () => ({ feed_id: feedOf(feedId), action: Number(action) === 1 ? (1 as const) : (0 as const) }),
    {
      showLoading,
    },
  )

/** What was refused, by its number; a host that gives none is known by its words. */
export function getCommunityErrorCode(error: unknown) {
  // Object() lets null, undefined or a plain string be read like an error without fields, which
  // ends in 0.
  const { code, message = '' } = Object(error) as Partial<ApiError>
  // 400 is too general to tell the cases apart, so there, as without a number, the message
  // decides. A 400 whose message contains "已关注" gives 71012.
  if (typeof code === 'number' && code !== 400) return code
  if (message.includes('已关注')) return API_ERROR_ALREADY_FOLLOWED
  // 0 stands for an error that is not recognised.
  return /隐私|无权|不可查看|无法查看/.test(message) ? API_ERROR_RELATIONS_FORBIDDEN : 0
}
export const isRelationsForbiddenError = (error: unknown) =>
  getCommunityErrorCode(error) === API_ERROR_RELATIONS_FORBIDDEN

type Following = { uniqueId: string; followUniqueId: string }
const following = ({ uniqueId, followUniqueId }: Following) => ({
  unique_id: personOf(uniqueId),
  follow_unique_id: personOf(followUniqueId),
})
/** Whoever is followed already is as they should be. */
export async function followUser({ showLoading, ...who }: Asked<Following>) {
  try {
    // The await is needed: without it a rejection would leave the function past the catch below.
    return await change('/community/user_follow', () => following(who), { showLoading })
  } catch (error) {
    // Other failures go on to the caller, among them a missing sign-in or id.
    if (getCommunityErrorCode(error) !== API_ERROR_ALREADY_FOLLOWED) throw error
    // Looks like a success, and idempotent tells callers that the follow was there before.
    return { status: 'SUCCESS', code: 200, idempotent: true } as const
  }
}
export const cancelFollow = ({ showLoading, ...who }: Asked<Following>) =>
  change('/community/cancel_follow', () => following(who), { showLoading })

type ListPath = '/community/get_user_follows' | '/community/get_user_fans' | '/community/get_mutual_users'
/**
 * The three lists differ in their path alone. The token is sent even when empty, for the first
 * page.
 */
const people =
  (url: ListPath) =>
  ({ uniqueId, nextToken = '', showLoading }: Asked<Page>): Promise<ReplyOf<ListPath>> =>
    ask(url, () => ({ unique_id: personOf(uniqueId), next_token: nextToken }), showLoading)
export const fetchUserFollows = people('/community/get_user_follows')
export const fetchUserFans = people('/community/get_user_fans')
export const fetchMutualUsers = people('/community/get_mutual_users')
