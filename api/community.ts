import { z } from 'zod'
import { isWithin } from './characters'
import { endpoint } from './endpoint'
import { sent } from './sent'

/** Whoever is meant, by the id under which others may know an account. */
export const PublicId = z.string().trim().min(1, '缺少用户 ID').max(40, '用户不存在')
const FeedId = z.string().trim().min(1, '缺少动态 ID').max(40, '动态不存在或已删除')
const CommentId = z.string().trim().min(1, '缺少评论 ID').max(40, '评论不存在或已删除')
/** Where a page begins. Missing, empty or "-1" means the first one. */
const Cursor = z.string().max(40).optional()
const Written = (missing: string, most: number, tooLong: string) =>
  z
    .string()
    .trim()
    .min(1, missing)
    .refine(text => isWithin(text, most), tooLong)

export const Visibility = z.enum(['公开可见', '私密'])
export type Visibility = z.infer<typeof Visibility>

const Address = z.string().trim().min(1).max(1000)
/** A film and the picture that stands for it. */
const Film = z.object({ url: Address, main_page: Address })
export type Film = z.infer<typeof Film>

export interface Feed {
  feed_id: string
  title: string
  text: string
  /** Pictures, or one film. */
  attachment: { pic_url_list: (string | Film)[] }
  author_nickname: string
  author_avatar: string
  author_unique_id: string
  like_count: number
  comment_count: number
  collect_count: number
  is_like: 0 | 1
  is_collect: 0 | 1
  /** 2 for one's own. */
  is_follow: 0 | 1 | 2
  is_top: 0 | 1
  visibility_type: Visibility
  /** Milliseconds since 1970. */
  create_ms: number
}

interface Said {
  comment_id: string
  text: string
  user_avatar: string
  user_nickname: string
  user_unique_id: string
  /** Seconds since 1970. */
  create_ts: number
}
/** A host may leave out whether the caller likes it; this one says so. */
export type Comment = Said & { is_like?: 0 | 1 }
export type CommentReply = Said & { resp_id: string }

export interface Person {
  unique_id: string
  nickname: string
  avatar: string
  /** Whether the caller follows them. */
  is_follow: 0 | 1
}

interface Paged {
  has_next: 0 | 1
  next_token: string
}
export type FeedPage = { feed_list: Feed[] } & Paged
export type PeoplePage = { followers: Person[] } & Paged

const page = { unique_id: PublicId, next_token: Cursor }
const feed = { feed_id: FeedId }
const comment = { ...feed, comment_id: CommentId }
/** The caller's own id: another one is refused. */
const me = { user_unique_id: PublicId }
const follow = { unique_id: PublicId, follow_unique_id: PublicId }

/** What cat people show each other, and who follows whom. */
export const community = {
  '/community/get_feed_public_page': endpoint(page).replies<FeedPage>(),
  /** Only of those whom the caller follows. */
  '/community/get_follow_feed_public_page': endpoint(page).replies<FeedPage>(),
  '/community/get_feed_public_page_cond': endpoint({
    search_text: z.string().trim().min(1, '请输入搜索内容').max(200),
    next_token: Cursor,
  }).replies<FeedPage>(),
  /** All of one person, pinned ones first. */
  '/community/get_feed_user_common': endpoint(page).replies<FeedPage & Omit<Person, 'unique_id'>>(),

  /** Without `feed_msg` there is no such feed, or none that the caller may see. */
  '/community/get_feed_msgs': endpoint({ ...feed, last_comment_id: Cursor }).replies<{
    feed_msg?: Feed
    comments: Comment[]
    has_next: 0 | 1
    last_comment_id: string
  }>(),
  '/community/get_feed_comment_resps': endpoint({ ...comment, last_resp_id: Cursor }).replies<{
    comment_resp_list: CommentReply[]
    has_next: 0 | 1
    last_resp_id: string
  }>(),

  '/community/feed_like': endpoint({ ...feed, ...me }).writes<object>(),
  '/community/del_feed_like': endpoint(feed).writes<object>(),
  '/community/feed_collect': endpoint({ ...feed, ...me }).writes<object>(),
  '/community/del_feed_collect': endpoint(feed).writes<object>(),
  '/community/feed_comment': endpoint({
    ...sent,
    ...feed,
    comment_text: Written('请输入评论内容', 150, '评论最多150字'),
    ...me,
  }).writes<object>(),
  '/community/feed_comment_resp': endpoint({
    ...sent,
    ...comment,
    comment_text: Written('请输入回复内容', 150, '回复最多150字'),
    ...me,
  }).writes<object>(),
  '/community/feed_comment_like': endpoint({ ...comment, ...me }).writes<object>(),
  '/community/cancle_feed_comment_like': endpoint({ ...comment, ...me }).writes<object>(),
  '/community/feed_report': endpoint({
    ...feed,
    ...me,
    comment_text: Written('请填写举报理由', 150, '举报理由最多150字'),
  }).writes<object>(),

  '/community/push_feed': endpoint({
    ...sent,
    pic_url_list: z.union([z.array(Address).min(1, '请至少添加一张图片').max(9), z.array(Film).length(1)]),
    text: Written('请填写正文', 800, '正文最多800字'),
    title: Written('请填写标题', 50, '标题最多50字'),
    tags: z.array(z.string().trim().min(1).max(800)).max(20),
    visibility_type: Visibility,
    author_unique_id: PublicId,
  }).writes<{ feed_id: string }>(),
  '/community/edit_feed': endpoint({ ...feed, visibility_type: Visibility }).writes<object>(),
  '/community/del_feed': endpoint(feed).writes<object>(),
  '/community/user_set_top_feed': endpoint({ ...feed, action: z.literal([0, 1]) }).writes<object>(),

  /** Refused with 71012 for somebody whom the caller follows already. */
  '/community/user_follow': endpoint(follow).writes<object>(),
  '/community/cancel_follow': endpoint(follow).writes<object>(),
  /** All three name people as `followers`; 71013 says that somebody keeps theirs to themselves. */
  '/community/get_user_follows': endpoint(page).replies<PeoplePage>(),
  '/community/get_user_fans': endpoint(page).replies<PeoplePage>(),
  /** One's own alone. */
  '/community/get_mutual_users': endpoint(page).replies<PeoplePage>(),
}
