import type { Actor, Events } from '../../../api/messages'
import type { ReplyOf } from '../../../api'
import { globalData } from '../../core/requests/globalData'
import { arrivedOtherwise, keepMessages, peers, putPeer } from './mailbox'
import { addNotifyRows, type NotifyRow } from './notifyRows'

/** An address of a person's picture, however the host has written it. */
export function normalizeAvatarUrl(address = '') {
  const text = address.trim()
  if (!text || /^https?:\/\//i.test(text)) return text
  return text.startsWith('//') ? `https:${text}` : `${globalData.cdn_prefix}/${text.replace(/^\/+/, '')}`
}

/** Whatever a host leaves out. */
type Told = Partial<Actor & Events['new_dm'] & Events['new_feed_comment']>
type Entry = ReplyOf<'/community/update_personal_checkpoint'>['checkpoint_list'][number]

const now = () => Math.floor(Date.now() / 1000)

interface Telling {
  kind: NotifyRow['kind']
  tag: string
  did: string
  /** It has a text of its own. */
  says?: boolean
}
const tellings: Record<string, Telling> = {
  new_feed_like: { kind: 'like', tag: 'like', did: '赞了你的动态' },
  new_feed_collect: { kind: 'collect', tag: 'collect', did: '收藏了你的动态' },
  new_feed_comment: { kind: 'comment', tag: 'comment', did: '评论了你', says: true },
  new_feed_comment_resp: { kind: 'comment_resp', tag: 'resp', did: '回复了你', says: true },
  new_follow_user: { kind: 'follow', tag: 'follow', did: '关注了你' },
} satisfies Partial<Record<keyof Events, Telling>>

function rowOf(type: string, { checkpoint = '', create_ts }: Entry, told: Told): NotifyRow {
  const telling = Object.hasOwn(tellings, type) ? tellings[type] : undefined
  if (!telling)
    return {
      row_id: `${checkpoint}__unknown__${type}`,
      kind: 'unknown',
      create_ts: Number(create_ts) || now(),
      title: '暂未支持的互动类型',
      subtitle: `类型：${type}`,
      peer_nickname: '用户',
      peer_avatar: '',
      raw_msg_key: type,
    }
  const { kind, tag, did, says } = telling
  const name = told.user_nickname?.trim() || '用户'
  const text = says && told.text?.trim()
  return {
    row_id: `${checkpoint}__${tag}`,
    kind,
    create_ts: Number(told.create_ts) || Number(create_ts) || now(),
    title: `${name} ${did}`,
    ...(text && { subtitle: text }),
    ...(told.feed_id && kind !== 'follow' && { feed_id: told.feed_id }),
    ...(told.user_unique_id && { peer_unique_id: told.user_unique_id }),
    peer_nickname: name,
    peer_avatar: normalizeAvatarUrl(told.user_avatar),
  }
}

function messageOf({ checkpoint = '', create_ts }: Entry, told: Told) {
  return {
    message_id: String(told.message_id || `${checkpoint}_new_dm`),
    create_ts: Number(told.create_ts) || Number(create_ts) || now(),
    text: told.text?.trim() ?? '',
    pic_url_list: Array.isArray(told.pic_url_list) ? told.pic_url_list.map(String) : [],
    from_self: Boolean(told.target_unique_id?.trim()),
  }
}

/**
 * Takes over what has happened, the newest first. The same may be told again, when the app was closed before it had
 * noted how far it got, or when another tab has asked, too: nothing comes to stand twice by that.
 */
export function applyCheckpointList(list: readonly Entry[]) {
  const rows: NotifyRow[] = []
  /** Who was read in this list: all that they wrote after that is unread, known or not. */
  const read = new Set<string>()
  for (const entry of [...list].reverse())
    for (const [type, payload] of Object.entries(Object(entry.receive_msg) as object)) {
      const told = Object(payload) as Told
      const target = told.target_unique_id?.trim()
      const peer = target || told.user_unique_id?.trim()
      if (type === 'dm_read') {
        if (!target) continue
        putPeer(target, { unread_count: 0 })
        read.add(target)
      } else if (type === 'new_dm') {
        if (!peer) continue
        const message = messageOf(entry, told)
        if (target) arrivedOtherwise(peer, message)
        const isNew = keepMessages(peer, [message]) > 0 || read.has(peer)
        const unread = peers()[peer]?.unread_count ?? 0
        putPeer(peer, {
          peer_nickname: target ? told.target_nickname : told.user_nickname,
          peer_avatar: normalizeAvatarUrl(target ? told.target_avatar : told.user_avatar),
          unread_count: isNew && !target ? unread + 1 : unread,
        })
      } else rows.push(rowOf(type, entry, told))
    }
  addNotifyRows(rows.reverse())
}
