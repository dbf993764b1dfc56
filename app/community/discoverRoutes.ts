import { pageUrl } from '../platform/pages'

const at = '/package_discover/pages/discover'
export const DISCOVER_INDEX_PAGE = `${at}/index`
export const DISCOVER_ACTIVITY_LIST_PAGE = `${at}/activity-list`
export const DISCOVER_ACTIVITY_DETAIL_PAGE = `${at}/activity-detail`
export const DISCOVER_FEED_PAGE = `${at}/feed`
export const DISCOVER_FEED_DETAIL_PAGE = `${at}/feed-detail`
export const DISCOVER_FEED_PUBLISH_PAGE = `${at}/feed-publish`
export const DISCOVER_USER_PROFILE_PAGE = `${at}/user-profile`
export const DISCOVER_USER_RELATION_PAGE = `${at}/user-relation`
export const DISCOVER_MESSAGE_PAGE = `${at}/message`
export const DISCOVER_CHAT_PAGE = `${at}/chat`

/** Whether home and me lead to the discover pages. Their addresses open them in any case. */
export const DISCOVER_ENTRY_ENABLED = false

type Value = string | number | null | undefined
const textOf = (value: Value) => String(value ?? '').trim()

const build = (page: string, query: Record<string, Value>) =>
  pageUrl(page, Object.fromEntries(Object.entries(query).map(([name, value]) => [name, textOf(value)])))

export const buildFeedDetailUrl = (feed_id?: Value) => build(DISCOVER_FEED_DETAIL_PAGE, { feed_id })
export const buildUserProfileUrl = (unique_id?: Value) => build(DISCOVER_USER_PROFILE_PAGE, { unique_id })
export const buildActivityDetailUrl = (adv_id?: Value) => build(DISCOVER_ACTIVITY_DETAIL_PAGE, { adv_id })
export const buildChatUrl = (target_unique_id?: Value) => build(DISCOVER_CHAT_PAGE, { target_unique_id })

export type RelationType = 'follows' | 'fans' | 'mutual'
export const relationType = (type: unknown): RelationType => (type === 'fans' || type === 'mutual' ? type : 'follows')
export const buildUserRelationUrl = (unique_id?: Value, type?: Value) =>
  build(DISCOVER_USER_RELATION_PAGE, { type: relationType(textOf(type)), unique_id })

export const parseActivityAdvIdFromOptions = (query: unknown) => {
  const { adv_id, id } = Object(query) as { adv_id?: Value; id?: Value }
  return textOf(adv_id) || textOf(id)
}
