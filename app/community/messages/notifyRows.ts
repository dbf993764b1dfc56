import { computed } from 'vue'
import { storage } from '../../platform/storage'

/** What others did with what one shows. */
export interface NotifyRow {
  row_id: string
  kind: keyof typeof categoryOf
  /** Seconds since 1970. */
  create_ts: number
  title: string
  subtitle?: string
  feed_id?: string
  peer_unique_id?: string
  peer_nickname: string
  peer_avatar: string
  /** The type of an event that this version doesn't know. */
  raw_msg_key?: string
}

const categoryOf = {
  like: 'likeCollect',
  collect: 'likeCollect',
  follow: 'follow',
  comment: 'commentAt',
  comment_resp: 'commentAt',
  unknown: 'commentAt',
} as const
export type NotifyCategory = (typeof categoryOf)[keyof typeof categoryOf]

const MOST_KEPT = 280
const unseen: Record<NotifyCategory, number> = { likeCollect: 0, follow: 0, commentAt: 0 }

const rows = () => storage.get('dm_v1_notify') ?? []
const newestFirst = (all: readonly NotifyRow[]) => [...all].sort((one, other) => other.create_ts - one.create_ts)

export const notifyList = computed(() => newestFirst(rows()))
export const notifySeenTs = () => ({ ...unseen, ...storage.get('dm_v1_notify_seen_ts') })

export const rowsOf = (category: NotifyCategory) => notifyList.value.filter(({ kind }) => categoryOf[kind] === category)

export const notifyUnread = computed(() => {
  const seen = notifySeenTs()
  const count = (category: NotifyCategory) =>
    rowsOf(category).filter(({ create_ts }) => create_ts > seen[category]).length
  return { likeCollect: count('likeCollect'), follow: count('follow'), commentAt: count('commentAt') }
})

/** Those that are there already stay as they are. */
export function addNotifyRows(come: readonly NotifyRow[]) {
  const known = new Map([...come, ...rows()].map(row => [row.row_id, row]))
  if (known.size > rows().length) storage.set('dm_v1_notify', newestFirst([...known.values()]).slice(0, MOST_KEPT))
}

/** Takes over up to when things were looked at, here or in the community's own page. */
export function markNotifySeen(times: { [category: string]: unknown }) {
  const seen = notifySeenTs()
  const now = { ...seen }
  for (const category of Object.keys(unseen) as NotifyCategory[])
    now[category] = Math.max(seen[category], Number(times[category]) || 0)
  if (JSON.stringify(now) !== JSON.stringify(seen)) storage.set('dm_v1_notify_seen_ts', now)
}
export const markNotifyCategorySeen = (category: NotifyCategory) =>
  markNotifySeen({ [category]: rowsOf(category)[0]?.create_ts })
