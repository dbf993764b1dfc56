import { signIn } from '../core/session/accounts'
import { apiPost } from '../core/requests/client'
import { reportDailyActive } from '../core/start/dailyActive'
import { setHasPwdForUser } from '../core/profile/hasPwd'
import { TABBAR_PAGE } from '../core/ways/pageRoutes'
import { getDeviceBrand, getDevVersion } from '../core/start/platformEnv'
import {
  isLoginApiSuccess,
  normalizeLoginResponseData,
  showClearDelAccRecordHintIfNeeded,
} from '../core/profile/signInReply'
import { reLaunch } from '../platform/pages'
import { storage } from '../platform/storage'
import { bindPendingInviteAfterLogin } from './invitations'
import { channelCodeArrived } from './origin/channelCode'
import { clearTencentClickIdAfterSubmittedLogin } from './origin/clickId'

/** Of what a sign-in sent, that which matters afterwards. */
export interface Sent {
  /** As it was typed: it tells whose account this is. */
  phonenumber?: string
  channel_code?: string
  click_id?: string
}

/** Every way of signing in ends here, with the host's reply to what was sent. */
export async function applyLoginSuccessFromResponseData(answer: unknown, sent: Sent = {}) {
  const reply = normalizeLoginResponseData(answer)
  if (!reply) throw new Error('登录响应无效')
  if (!isLoginApiSuccess(reply)) throw new Error(reply.msg || reply.error_msg || '登录失败')
  if (!reply.token) throw new Error('登录凭证为空')
  showClearDelAccRecordHintIfNeeded(reply)
  await handleAuthSuccess(reply.token, reply.has_pwd, sent)
}

/** Opens the account, hands over what waited for it, and leads into the app. */
async function handleAuthSuccess(credential: string, has_pwd: number | undefined, sent: Sent) {
  signIn(credential, sent.phonenumber || (await phoneNumberOf(credential)))
  setHasPwdForUser(credential, has_pwd)
  if (sent.channel_code) channelCodeArrived(sent.channel_code)
  clearTencentClickIdAfterSubmittedLogin(sent.click_id)
  reportDeviceMsg()
  await bindPendingInviteAfterLogin()
  storage.remove('daily_active_last_call_date')
  void reportDailyActive()
  await enterApp()
}

/** Without an answer nobody knows whose account it is, and it starts on an empty device. */
const phoneNumberOf = (credential: string) =>
  apiPost('/account_sys/get_basic_msg_of_user', {}, { ...reading, xUserIdOverride: credential }).then(
    profile => profile.phonenumber,
    () => '',
  )

/** What comes back empty costs the person what only this device has, so it is worth another try. */
const reading = { repeatable: true, retry: 2 }

export async function enterApp() {
  if (!(await reLaunch(TABBAR_PAGE))) throw new Error('页面跳转失败')
}

/** Tells the host what kind of device this is. Nobody waits for it or hears of its failure. */
function reportDeviceMsg() {
  const device = { device_type: getDeviceBrand(), dev_version: getDevVersion() }
  if (!device.device_type && !device.dev_version) return
  apiPost('/basic_main/login/update_device_msg', device).catch(() => {})
}
