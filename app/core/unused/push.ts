import { showModal, showNotice } from '../../platform/notices'
import { storage } from '../../platform/storage'
import { handlePushMessage, showLocalNotification } from '../push/messages'
import { areAndroidNotificationsEnabled, isAndroidAppPlus, syncAndroidDeniedFromSystem } from '../push/permissionGate'
import { getRuntimePlatform } from '../start/platformEnv'

/** Whether the person said no, as far as the system doesn't know better by now. */
export function isAndroidPushPermissionUserDenied() {
  syncAndroidDeniedFromSystem()
  return isAndroidAppPlus() && !areAndroidNotificationsEnabled() && storage.has('push_permission_user_denied')
}

/** The app never asks for the permission by itself. */
export const mayConsumeAndroidPushSolicitSlot = () => false
export const consumeAndroidPushSolicitSlot = () => false

/** Tells a missing permission from a service that is out of reach. */
export function isAndroidPushClientIdPermissionLikeFailure(error?: {
  errMsg?: string
  message?: string
  code?: number | string
}) {
  const { errMsg = '', message = '', code } = error ?? {}
  return /permission|auth|denied|拒绝/i.test(`${errMsg}${message}${code || ''}`) || Number(code) === 602001
}

/** Plays a message as if it had arrived. */
export function testPushNotification() {
  try {
    const title = '推送测试'
    const message = {
      type: 'TEST',
      title,
      content: '这是一条测试推送消息',
      message: '测试消息内容',
      timestamp: Date.now(),
    }
    handlePushMessage(message)
    showLocalNotification(message)
    showNotice({ title: '测试推送已发送' })
  } catch {
    showNotice({ title: '测试推送失败' })
  }
}

export function getPushDebugInfo() {
  const clientId = storage.get('push_client_id')
  const tokenUploaded = Boolean(clientId) && !storage.has('pending_push_token')
  const info = { platform: getRuntimePlatform(), clientId, tokenUploaded }
  void showModal({ title: '推送调试信息', content: JSON.stringify(info, null, 2), showCancel: false })
  return info
}
