import { ref } from 'vue'
import { failureText } from '../../core/failure'
import { write } from '../../core/writing/keeper'
import { apiPost } from '../../core/requests/client'
import { sameAccount } from '../../core/session/session'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    /** Whether the host tells of supplies that go off. */
    item_remind_status_cache: '0' | '1'
  }
}

const remind_func = 'item_remind'
/** Whoever changes their mind at once sends only the last word. */
const PAUSE = 500

interface Hearer {
  /** The host has accepted it. */
  accepted(on: boolean): void
  refused(text: string): void
}

/** A switch that shows at once what was chosen, and goes back when the host doesn't take it. */
export function useItemRemind({ accepted, refused }: Hearer) {
  let known = storage.get('item_remind_status_cache') === '1'
  const on = ref(known)
  /** Chosen, and not yet sent. */
  let wanted: boolean | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let sending = false

  function keep(now: boolean) {
    known = now
    storage.set('item_remind_status_cache', now ? '1' : '0')
  }

  async function load() {
    const still = sameAccount()
    try {
      const { check_result } = await apiPost('/account_sys/check_remind_open', { remind_func })
      if (!still()) return
      if (!sending) keep(check_result === 1)
      if (!sending && wanted === undefined) on.value = known
    } catch (error) {
      console.warn('[item_remind]', error)
    }
  }

  function choose(next: boolean) {
    on.value = wanted = next
    clearTimeout(timer)
    timer = setTimeout(send, PAUSE)
  }

  /** Sends what waits. What is chosen meanwhile goes afterwards. */
  async function send() {
    clearTimeout(timer)
    if (sending) return
    sending = true
    while (wanted !== undefined) {
      const next = wanted
      wanted = undefined
      try {
        await write('/account_sys/open_remind', { remind_func, open_ornot: next ? '1' : '0' })
        keep(next)
        if (on.value === next) accepted(next)
      } catch (error) {
        if (wanted !== undefined) continue
        on.value = known
        const text = failureText(error, { failed: '更新失败，请重试' })
        if (text) refused(text)
      }
    }
    sending = false
  }

  return { on, load, choose, send }
}
