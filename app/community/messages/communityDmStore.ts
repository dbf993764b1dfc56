import { computed, effectScope, ref, shallowRef, watch } from 'vue'
import { repeatWhileShown } from '../../core/time/repeatWhileShown'
import { credential, isFamilyMode, isLoggedIn, sameAccount } from '../../core/session/session'
import { uploadPresignMedia } from '../../core/files/uploads'
import { webAddress } from '../../core/files/webAddress'
import { events } from '../../platform/events'
import { openPages } from '../../platform/pages'
import { storage, storageSaved } from '../../platform/storage'
import { onNetworkBack } from '../../platform/system'
import { fitText } from '../../ui/text/characters'
import { COMMUNITY_UNIQUE_ID_STORAGE_KEY } from '../communityApi'
import { applyCheckpointList, normalizeAvatarUrl } from './checkpoint'
import { forgetSending, messagesWith, peers, putPeer, sessions, sessionWith, showSending } from './mailbox'
import { dmRead, MOST_PICTURES, MOST_WRITTEN, sendDm, updatePersonalCheckpoint } from './messageApi'
import { markNotifyCategorySeen, notifyList, notifySeenTs, notifyUnread } from './notifyRows'

export const CHECKPOINT_POLL_INTERVAL_MS = 20_000
/** Pages that open one after another ask once. */
const JUST_NOW = 3000
const PAUSE = 60_000

const snapshot = computed(() => {
  const dmUnread = sessions.value.reduce((sum, { unread_count }) => sum + unread_count, 0)
  const unread = notifyUnread.value
  return {
    sessions: sessions.value,
    notifyList: notifyList.value,
    dmUnread,
    notifyUnread: unread,
    totalUnread: dmUnread + unread.likeCollect + unread.follow + unread.commentAt,
    notifySeenTs: notifySeenTs(),
  }
})
export type DmSnapshot = typeof snapshot.value

let stopPolling: (() => void) | undefined
let running: Promise<void> | undefined
let failures = 0
let restsUntil = 0
let answeredAt = 0
/** The host has said what there is, since somebody signed in or the app began. */
const answered = ref(false)
/** Why the last question had no answer. */
const failure = shallowRef<unknown>()
/** How far we are, where the device has no room to note it. */
let unsaved: string | undefined

const cursor = () => unsaved ?? (storage.get('dm_v1_checkpoint') || '-1')

function begin() {
  failures = restsUntil = answeredAt = 0
  unsaved = failure.value = undefined
  answered.value = false
  forgetSending()
}

/** Takes over what the host tells next. Answers whether there is more. */
async function hearOn(stillMine: () => boolean) {
  const since = cursor()
  const { checkpoint_list, checkpoint, more } = await updatePersonalCheckpoint({ checkpoint: since })
  failures = restsUntil = 0
  answeredAt = Date.now()
  // Another tab was faster.
  if (cursor() !== since) return false
  if (Array.isArray(checkpoint_list)) applyCheckpointList(checkpoint_list)
  const next = String(checkpoint ?? '').trim()
  if (!next || next === since) return false
  // The host tells nothing twice by itself: what it said has to be on the disk first.
  const saved = await storageSaved()
  if (!stillMine()) return false
  if (saved) storage.set('dm_v1_checkpoint', next)
  unsaved = saved ? undefined : next
  return more
}

async function fetchCheckpointOnce({ force = false } = {}) {
  if (!credential() || isFamilyMode() || Date.now() < restsUntil) return
  if (!force && Date.now() - answeredAt < JUST_NOW) return
  running ??= ask().finally(() => (running = undefined))
  await running
}
async function ask() {
  const stillMine = sameAccount()
  try {
    while (await hearOn(stillMine));
    if (!stillMine()) return
    failure.value = undefined
    answered.value = true
  } catch (error) {
    if (!stillMine()) return
    console.warn('[community-dm]', error)
    failure.value = error
    if (++failures >= 3) restsUntil = Date.now() + PAUSE
  }
}
/** Asks now, for whoever waits for it: a host that rests may have an answer again. */
async function refresh() {
  restsUntil = 0
  await fetchCheckpointOnce({ force: true })
  if (failure.value) throw failure.value
}
onNetworkBack(() => stopPolling && void refresh().catch(() => {}))

function startCheckpointPolling() {
  if (!credential() || stopPolling) return
  void fetchCheckpointOnce({ force: true })
  stopPolling = repeatWhileShown(() => void fetchCheckpointOnce(), CHECKPOINT_POLL_INTERVAL_MS, 'community-dm')
}
function stopCheckpointPolling() {
  stopPolling?.()
  stopPolling = undefined
}

const isDiscoverRoute = (route: string) => route.includes('package_discover/')

/** Sends what somebody wrote as `draft`, and shows it meanwhile. Pictures that lie on the device are sent first. */
async function sendOutgoing(
  ownId: string,
  peerId: string,
  draft: string,
  text: string,
  pictures: readonly string[] = [],
) {
  const as = credential()
  const stillMine = sameAccount()
  const peer = peerId.trim()
  const chosen = pictures.map(picture => picture.trim()).filter(Boolean)
  const pic_url_list = chosen.filter(webAddress)
  for (const path of chosen.filter(picture => !webAddress(picture)).slice(0, MOST_PICTURES))
    pic_url_list.push(await uploadPresignMedia(path, { ppj: 'community' }))

  const said = { text: fitText(text.trim(), MOST_WRITTEN), pic_url_list: pic_url_list.slice(0, MOST_PICTURES) }
  if (!said.text && !pic_url_list.length) throw new Error('请输入内容或选择图片')
  const message = {
    message_id: `local_${Date.now()}`,
    create_ts: Math.floor(Date.now() / 1000),
    from_self: true,
    ...said,
  }
  const { arrived, withdraw } = showSending(peer, message)
  try {
    const { message_id, create_ts } = await sendDm({
      uniqueId: ownId,
      targetUniqueId: peer,
      draft,
      text: said.text,
      picUrlList: said.pic_url_list,
      as,
    })
    if (!stillMine()) return
    putPeer(peer, {})
    arrived({ ...message, message_id, create_ts })
  } catch (error) {
    withdraw()
    throw error
  }
}

/** All messages with others and what they did, as far as the host has told. It follows by itself when it is shown. */
export const communityDmStore = {
  getSnapshot: () => snapshot.value,
  /** Answers how to end it. */
  subscribe(listener: (now: DmSnapshot) => void) {
    const scope = effectScope(true)
    if (typeof listener === 'function') scope.run(() => watch(snapshot, now => listener(now)))
    return () => scope.stop()
  },

  startCheckpointPolling,
  stopCheckpointPolling,
  fetchCheckpointOnce,
  refresh,
  /** Nobody is told that there is nothing before. */
  known: () => answered.value || storage.get('dm_v1_checkpoint') !== undefined,
  failure: () => failure.value,
  onDiscoverPageShow() {
    startCheckpointPolling()
    void fetchCheckpointOnce({ force: true })
  },
  /** One page may have given way to the next. */
  onDiscoverPageHide: () =>
    void setTimeout(() => {
      if (!openPages.value.some(({ route }) => isDiscoverRoute(route.path))) stopCheckpointPolling()
    }, 80),
  isDiscoverRoute,

  getSession: (peerId: string) => sessionWith(peerId.trim()),
  getMessagesForPeer: (peerId: string) => messagesWith(peerId.trim()),
  ensureSessionMeta(peerId: string, nickname = '', avatar = '') {
    if (peerId.trim())
      putPeer(peerId.trim(), { peer_nickname: nickname.trim(), peer_avatar: normalizeAvatarUrl(avatar) })
  },
  sendOutgoing,
  async callDmRead(ownId: string, peerId: string) {
    const stillMine = sameAccount()
    await dmRead({ uniqueId: ownId, targetUniqueId: peerId })
    if (stillMine() && peers()[peerId.trim()]) putPeer(peerId.trim(), { unread_count: 0 })
  },
  markNotifyCategorySeen,

  /** Nobody is signed in any more. What was looked at stays so for the same person. */
  clearAll() {
    stopCheckpointPolling()
    begin()
    for (const key of storage.keys())
      if (key.startsWith('dm_v1_') && key !== 'dm_v1_notify_seen_ts') storage.remove(key)
    storage.remove(COMMUNITY_UNIQUE_ID_STORAGE_KEY)
  },
}

events.on('accountChanged', () => {
  if (!isLoggedIn.value) return communityDmStore.clearAll()
  stopCheckpointPolling()
  begin()
})
