/*
 * Turns the host's loosely written activity rows into complete objects for display.
 * mapActivityItem does the work for both lists and details: it cleans texts, brings times to
 * milliseconds and derives the status from the clock. The detail mapper adds a fallback to the row
 * cached from the list, and signUpState reads the finished activity to decide on the button.
 */
import type { Activity } from '../../../api/activities'
import { formatDate } from '../../core/values/dates'
import { cutText } from '../../ui/text/characters'
import type { DetailReply } from './activityApi'

export type StatusLabel = '已结束' | '未开始' | '报名中' | '进行中'

const NO_PICTURE = '/static/appimages/event/page1.jpg'

/** What a host may leave out, or write otherwise. */
export type ActivityRow = Partial<Omit<Activity, 'activity_datas'>> & {
  activity_datas?: Partial<Activity['activity_datas']>
}

const textOf = (value: unknown) => String(value ?? '').trim()
const textsOf = (value: unknown) => (Array.isArray(value) ? value.map(textOf).filter(Boolean) : [])
/**
 * What isn't a number, or is missing, becomes 0, which the code below takes for "not given".
 */
const numberOf = (value: unknown) => Number(value) || 0

/** Hosts write seconds or milliseconds; 0 without a time. */
export function normalizeTimestampMs(value: unknown) {
  const stamp = numberOf(value)
  // Below 1e12 a stamp is taken for seconds: 1780000000 becomes 1780000000000, while a value
  // already that large stays. 0 remains 0.
  return Math.floor(stamp < 1e12 ? stamp * 1000 : stamp)
}

export const formatActivityDateTime = (ms: number) => (ms ? formatDate(ms, 'YYYY-MM-DD HH:mm') : '')
/**
 * A missing end drops out together with the separator, so one known time stands alone.
 */
export const formatActivityDateRange = (startMs: number, endMs: number) =>
  [startMs, endMs].map(formatActivityDateTime).filter(Boolean).join(' ~ ')

interface When {
  activityType: 'signup' | 'normal'
  startMs: number
  endMs: number
}
export function resolveActivityStatusLabel({ activityType, startMs, endMs }: When): StatusLabel {
  const now = Date.now()
  // The end is tested before the start, and a time of 0 sets no bound. At the exact start or end
  // the activity counts as running.
  if (endMs && now > endMs) return '已结束'
  if (startMs && now < startMs) return '未开始'
  return activityType === 'signup' ? '报名中' : '进行中'
}

/** Under which names hosts say that somebody has signed up. The first that says something counts. */
const flags = ['sigh_up', 'is_signed_up', 'signed_up', 'is_sign_up', 'has_signed_up', 'user_signed_up']
/**
 * Returns undefined when no field gives a clear answer. Callers rely on that being different from
 * false, as they go on to the next source with ??.
 */
export function readIsSignedUpFromDetail(said: unknown) {
  const fields = Object(said) as Record<string, unknown>
  for (const name of flags) {
    if ([1, true, '1', 'true'].includes(fields[name] as string)) return true
    if ([0, false, '0', 'false'].includes(fields[name] as string)) return false
  }
}

/** An activity as it is shown; nothing for a row without an id. */
export function mapActivityItem(row: unknown, { isSignedUp }: { isSignedUp?: boolean | null } = {}) {
  const said = Object(row) as ActivityRow
  const advId = textOf(said.adv_id)
  if (!advId) return
  const { activity_title, activity_text, activity_image_list, activity_video_list, ...leads } =
    said.activity_datas ?? {}
  const [title, content] = [textOf(activity_title), textOf(activity_text)]
  const imageList = textsOf(activity_image_list)
  const summary = cutText(content, 48)
  const when: When = {
    activityType: said.activity_type === '报名活动' ? 'signup' : 'normal',
    startMs: normalizeTimestampMs(said.start_ts),
    endMs: normalizeTimestampMs(said.end_ts),
  }
  // Fixed at the moment of mapping. canSignUp and signUpState go by this label, so a row has to be
  // mapped again to follow the clock.
  const statusLabel = resolveActivityStatusLabel(when)
  return {
    ...when,
    advId,
    title,
    summary: summary === content ? content : `${summary}…`,
    coverImage: imageList[0] ?? NO_PICTURE,
    imageList,
    videoList: textsOf(activity_video_list),
    content,
    contentParagraphs: content.split('\n').filter(line => line.trim()),
    activityTypeLabel: textOf(said.activity_type) || '普通活动',
    statusLabel,
    dateText: formatActivityDateRange(when.startMs, when.endMs),
    endTimeText: formatActivityDateTime(when.endMs),
    signUpCount: numberOf(said.sign_up_user),
    limitUser: numberOf(said.limit_user),
    isSignedUp: isSignedUp ?? readIsSignedUpFromDetail(said) ?? false,
    activityUrl: textOf(leads.activity_url),
    activityLocalPath: textOf(leads.activity_local_path),
    canSignUp: when.activityType === 'signup' && statusLabel === '报名中',
    signupLabel: '立即报名',
    signedLabel: '已报名',
  }
}
export type CommunityActivity = NonNullable<ReturnType<typeof mapActivityItem>>

/**
 * A row without an id maps to undefined, and the empty list in its place makes flatMap leave it
 * out.
 */
export const mapActivitiesResponse = (reply?: { activities?: readonly unknown[] }) =>
  (Array.isArray(reply?.activities) ? reply.activities : []).flatMap(row => mapActivityItem(row) ?? [])

/** What the host said of an activity, or what the list knew where that has no title. */
export function mapActivityDetailResponse(reply?: DetailReply, cached?: { raw: ActivityRow }) {
  // The fields may lie in the reply itself or under activity; an id at the top decides for the
  // reply.
  const row = reply?.adv_id ? reply : (reply?.activity ?? reply)
  // The flag beside the activity goes before the one inside it.
  const isSignedUp = readIsSignedUpFromDetail(reply) ?? readIsSignedUpFromDetail(row)
  const said = mapActivityItem(row, { isSignedUp })
  // Without a title the cached row is mapped instead, with the flag just read. If that yields
  // nothing either, the untitled activity is returned.
  return said?.title ? said : ((cached && mapActivityItem(cached.raw, { isSignedUp })) ?? said)
}

/** Why nobody can sign up by now, or what the button says. */
export function signUpState(activity: CommunityActivity) {
  const { isSignedUp, statusLabel, limitUser, signUpCount, canSignUp, signupLabel, signedLabel } = activity
  // A limit of 0 means no limit. With a limit of 2, the second sign-up fills it.
  const isFull = limitUser > 0 && signUpCount >= limitUser
  // Undefined for a running activity, so that the text falls through to full or open.
  const closed = { 已结束: '报名已截止', 未开始: '尚未开始' }[statusLabel as string]
  return {
    text: isSignedUp ? signedLabel : (closed ?? (isFull ? '名额已满' : signupLabel)),
    disabled: isSignedUp || !canSignUp || isFull,
  }
}
