import { showNotice } from '../../platform/notices'
import { phone } from '../../platform/phone'
import { parse } from '../../platform/requests'
import { REMIND_LIST_PAGE } from '../ways/pageRoutes'
import { isLoggedIn } from '../session/session'
import { openFromOutside } from '../start/pendingPage'
import { canAndroidAutoTouchPushApis } from './permissionGate'

/** What the host sends to a phone. */
interface PushMessage {
  type?: string
  title?: string
  content?: string
  message?: string
  /** The page that it is about, where its type doesn't say. */
  url?: string
  /** The app's own notice about one that has arrived. */
  isNotice?: boolean
}

const MAILBOX_PAGE = '/pages/mailbox/mailbox'

const types: Record<string, { text: string; page: string }> = {
  NEW_MESSAGE: { text: '收到新消息', page: MAILBOX_PAGE },
  SYSTEM_NOTICE: { text: '系统通知', page: MAILBOX_PAGE },
  APPOINTMENT: { text: '预约提醒', page: REMIND_LIST_PAGE },
}

/** Nothing where it can't be read. */
function read(pushed: unknown): PushMessage | undefined {
  const message = typeof pushed === 'string' ? parse(pushed) : pushed
  return typeof message === 'object' && message ? message : undefined
}

let listening = false

/** Once, and on Android only while the app may notify. */
export function ensurePushListenersOnly() {
  if (listening || !phone.push || !canAndroidAutoTouchPushApis()) return
  listening = true
  phone.push.listen((kind, message) => (kind === 'click' ? handlePushClick : handlePushMessage)(message))
}

/** One has arrived while the app is open: the system says nothing then, so the app does. */
export function handlePushMessage(pushed: unknown) {
  const message = read(pushed)
  if (!message || message.isNotice || !isLoggedIn.value) return
  const { text } = types[message.type ?? ''] ?? {}
  if (text) showNotice({ title: text, duration: 2000 })
  else if (message.type === 'DEVICE_ALERT') showNotice({ title: '设备告警', icon: 'error', duration: 3000 })
  showLocalNotification(message)
}

export const showLocalNotification = (message: PushMessage) =>
  phone.push?.notify({
    title: message.title || '新消息',
    content: message.content || message.message || '您有一条新消息',
    message: { ...message, isNotice: true },
  })

/** One was tapped, perhaps to open the app with. */
export function handlePushClick(pushed: unknown) {
  clearPushBadge()
  const { type = '', url } = read(pushed) ?? {}
  if (type === 'DEVICE_ALERT') return showNotice({ title: '设备功能已下线', duration: 2000 })
  const page = types[type]?.page ?? (type && url)
  if (page) void openFromOutside(page)
}

/** Whoever has the app open has seen what there was. */
export function clearPushBadge() {
  phone.push?.setBadge(0)
  if (canAndroidAutoTouchPushApis()) phone.push?.clearNotices()
}
