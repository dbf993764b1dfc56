import { ref } from 'vue'
import type { SignInReply } from '../../core/profile/signInReply'
import { useAction } from '../../core/useAction'
import { phone } from '../../platform/phone'
import { applyLoginSuccessFromResponseData, type Sent } from '../afterSignIn'
import { mergeLoginAttributionPayload } from '../origin/clickId'
import { askToSignIn, telling } from '../outsideSignIn'
import { askToAgree } from '../policy'
import type { useUniverify } from './univerify'

/**
 * Signs in by an Apple ID. One that is new here wants a phone number first: the phone's own, or any other with a code where
 * that is wanted or the carrier is of no help.
 */
export function useAppleSignIn(
  agreed: () => boolean,
  { univerifyAvailable, openUniverifyAuth }: ReturnType<typeof useUniverify>,
) {
  /** What the host gave for a new Apple ID, until it has its number. */
  const pendingAppleTmpToken = ref('')
  const isAppleOtherPhoneBindModalVisible = ref(false)

  const handleAppleLogin = useAction(
    async () => {
      if (!agreed()) return askToAgree()
      const apple = await phone.appleSignIn!()
      if (!apple) return
      if (!apple.identityToken) throw new Error('Apple 授权信息无效')
      const data = mergeLoginAttributionPayload({ identity_token: apple.identityToken })
      const reply = await askToSignIn('/account_sys/regist_login_account_ios', data)
      if (reply.token) return applyLoginSuccessFromResponseData(reply, data)
      if (!reply.tmp_apple_token) throw new Error('登录响应异常，请重试')
      pendingAppleTmpToken.value = reply.tmp_apple_token
      void handleAppleBindRequestUniverify()
    },
    { ...telling, failed: 'Apple 登录失败' },
  )

  async function handleAppleBindRequestUniverify() {
    if (univerifyAvailable.value) await bindOwnNumber()
    isAppleOtherPhoneBindModalVisible.value = pendingAppleTmpToken.value !== ''
  }

  const bindOwnNumber = useAction(async () => {
    const ended = await openUniverifyAuth('appleBind', pendingAppleTmpToken.value)
    if (ended !== 'otherWay') pendingAppleTmpToken.value = ''
  }, telling)

  function handleAppleOtherPhoneBindModalClose() {
    isAppleOtherPhoneBindModalVisible.value = false
    pendingAppleTmpToken.value = ''
  }

  const handleAppleBindSmsLoginSuccess = useAction(async (reply: SignInReply, sent: Sent) => {
    await applyLoginSuccessFromResponseData(reply, sent)
    handleAppleOtherPhoneBindModalClose()
  }, telling)

  return {
    pendingAppleTmpToken,
    isAppleOtherPhoneBindModalVisible,
    handleAppleLogin,
    handleAppleOtherPhoneBindModalClose,
    handleAppleBindSmsLoginSuccess,
  }
}
