import { computed, shallowRef } from 'vue'
import { storage } from '../../platform/storage'
import type { NotifyCategory, NotifyRow } from './notifyRows'

export interface DmMessage {
  /** Rises from one to the next. */
  message_id: string
  /** Seconds since 1970. */
  create_ts: number
  text: string
  pic_url_list: readonly string[]
  from_self: boolean
}

/** Somebody with whom messages were exchanged. */
export interface Peer {
  target_unique_id: string
  peer_nickname: string
  peer_avatar: string
  /** How many of theirs wait to be read. */
  unread_count: number
}
export interface DmSession extends Peer {
  /** Of the newest message; empty and 0 without one. */
  last_preview: string
  last_create_ts: number
}

declare module '../../platform/storage' {
  interface StoredValues {
    /** How far the host has told what happened. */
    dm_v1_checkpoint: string
    dm_v1_sessions: Record<string, Peer>
    /** The messages with one person, the oldest first. */
    'dm_v1_messages_*': readonly DmMessage[]
    /** The newest first. */
    dm_v1_notify: readonly NotifyRow[]
    /** The time of the newest row that was looked at. */
    dm_v1_notify_seen_ts: Record<NotifyCategory, number>
  }
}

const MOST_KEPT = 400

export const peers = () => storage.get('dm_v1_sessions') ?? {}
const kept = (peer: string) => storage.get(`dm_v1_messages_${peer}`) ?? []

/** What is on its way to the host. It is shown at once and stored when it has arrived. */
const sending = shallowRef<readonly { peer: string; message: DmMessage }[]>([])
export const forgetSending = () => void (sending.value = [])

/** A message keeps the place on the screen that it had before the host gave it its id. */
const firstIds = new Map<string, string>()
export const keyOf = ({ message_id }: DmMessage) => firstIds.get(message_id) ?? message_id

export function messagesWith(peer: string) {
  const onTheWay = sending.value.filter(each => each.peer === peer).map(({ message }) => message)
  return [...kept(peer), ...onTheWay]
}

const inOrder = (one: DmMessage, other: DmMessage) =>
  one.create_ts - other.create_ts || (one.message_id < other.message_id ? -1 : 1)

/** Puts messages among the others, each once. Answers how many were unknown. */
export function keepMessages(peer: string, come: readonly DmMessage[]) {
  const all = new Map(kept(peer).map(message => [message.message_id, message]))
  const before = all.size
  for (const message of come) all.set(message.message_id, message)
  storage.set(`dm_v1_messages_${peer}`, [...all.values()].sort(inOrder).slice(-MOST_KEPT))
  return all.size - before
}

/** Shows a message while it is on its way. Answers what to do when it has arrived, and when it hasn't. */
export function showSending(peer: string, message: DmMessage) {
  sending.value = [...sending.value, { peer, message }]
  const withdraw = () => void (sending.value = sending.value.filter(each => each.message !== message))
  return {
    arrived(now: DmMessage) {
      firstIds.set(now.message_id, message.message_id)
      keepMessages(peer, [now])
      withdraw()
    },
    withdraw,
  }
}

/** The host tells of one's own message before it has answered to it. */
export function arrivedOtherwise(peer: string, { message_id, text, pic_url_list }: DmMessage) {
  const same = sending.value.find(
    each =>
      each.peer === peer && each.message.text === text && each.message.pic_url_list.length === pic_url_list.length,
  )
  if (!same) return
  firstIds.set(message_id, same.message.message_id)
  sending.value = sending.value.filter(each => each !== same)
}

/** Changes what is known of somebody. What is empty replaces nothing. */
export function putPeer(id: string, { peer_nickname, peer_avatar, unread_count }: Partial<Peer>) {
  const known = peers()[id]
  const peer = {
    target_unique_id: id,
    // Until a name was heard, the id stands for it.
    peer_nickname: (peer_nickname !== id && peer_nickname) || known?.peer_nickname || id,
    peer_avatar: peer_avatar || known?.peer_avatar || '',
    unread_count: unread_count ?? known?.unread_count ?? 0,
  }
  storage.set('dm_v1_sessions', { ...peers(), [id]: peer })
}

const previewOf = ({ text, pic_url_list }: DmMessage) => text || (pic_url_list.length ? '[图片]' : '[消息]')

function withNewest(peer: Peer): DmSession {
  const newest = messagesWith(peer.target_unique_id).at(-1)
  return { ...peer, last_preview: newest ? previewOf(newest) : '', last_create_ts: newest?.create_ts ?? 0 }
}
export function sessionWith(id: string) {
  const peer = peers()[id]
  return peer ? withNewest(peer) : null
}

/** Whoever wrote last comes first. */
export const sessions = computed(() =>
  Object.values(peers())
    .map(withNewest)
    .sort(
      (one, other) =>
        other.last_create_ts - one.last_create_ts || (other.target_unique_id < one.target_unique_id ? -1 : 1),
    ),
)
