import { computed, onUnmounted, ref, watch } from 'vue'
import { inWords } from '../core/failure'
import { apiRequest } from '../core/requests/client'
import { useAction, type Telling } from '../core/useAction'
import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    'pending_sms_code_*': { phonenumber: string; nextAt: number }
  }
}

/** What the code is for. */
export const SIGN_IN = 10
export const RECOVERY = 1

const options = { method: 'POST' } as const

/**
 * Sends a code to a phone number, counts down to the next one, and checks what the person typed. The end of the
 * countdown is stored: whoever reads the code in another app finds the page as it was, even when the phone closed it.
 */
export function useSmsCode(using_type: typeof SIGN_IN | typeof RECOVERY, seconds: number, telling: Telling) {
  const key = `pending_sms_code_${using_type}` as const
  const sent = ref(storage.get(key))
  const now = ref(Date.now())
  // A clock that was set back doesn't make anyone wait longer.
  const countdown = computed(() =>
    Math.min(seconds, Math.max(0, Math.ceil(((sent.value?.nextAt ?? 0) - now.value) / 1000))),
  )
  const isSending = computed(() => send.busy || countdown.value > 0)
  const sendBtnText = computed(() => (countdown.value ? `${countdown.value}秒` : '获取验证码'))

  let timer: ReturnType<typeof setInterval> | undefined
  watch(
    () => countdown.value > 0,
    counting => {
      clearInterval(timer)
      if (counting) timer = setInterval(() => (now.value = Date.now()), 250)
    },
    { immediate: true },
  )
  onUnmounted(() => clearInterval(timer))

  const send = useAction(async (phonenumber: string) => {
    await apiRequest({ ...options, url: '/account_sys/phonenumber_sendcode', data: { using_type, phonenumber } })
    proof = undefined
    now.value = Date.now()
    sent.value = { phonenumber, nextAt: now.value + seconds * 1000 }
    storage.set(key, sent.value)
  }, telling)

  /** Nobody waits for a code any more: another may be asked for at once. */
  function stopCountdown() {
    sent.value = undefined
    storage.remove(key)
  }

  let proof: { of: string; token: string } | undefined

  /**
   * Answers the host's proof that the number is theirs. The code works only once, so the proof is kept for another try
   * in case what should follow fails.
   */
  async function check(phonenumber: string, ver_code: string, failed = '验证码验证失败') {
    const of = `${phonenumber} ${ver_code}`
    if (proof?.of !== of) {
      const url = '/account_sys/verify_phonenumber_vercode'
      const { verify_success_token } = await apiRequest({ ...options, url, data: { ver_code, phonenumber } }).catch(
        inWords({ failed }),
      )
      if (!verify_success_token) throw new Error('验证响应无效')
      proof = { of, token: verify_success_token }
    }
    return proof.token
  }

  return {
    /** The number that waits for its code. */
    sentTo: computed(() => sent.value?.phonenumber ?? ''),
    isSending,
    sendBtnText,
    send,
    stopCountdown,
    check,
  }
}
