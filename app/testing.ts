import { afterEach, beforeEach } from 'vitest'
import { watch } from 'vue'
import type { HostOptions } from '../host/server'
import type { BodyOf } from '../api'
import { testHost, type TestHost } from '../host/testing'
import { globalData } from './core/requests/globalData'
import { patience } from './core/writing/keeper'
import { credential, switchAccount } from './core/session/session'
import { notices } from './platform/notices'
import { storage } from './platform/storage'

/** A fault in which something is done, and no answer to it comes, however often it is asked for. */
export const unanswered = (path: string) => ({ path, loseAnswer: true, times: patience.times + 1 })

/**
 * For tests of services: before each test an empty device, on which the account 13800138000 is signed in, and a host
 * of its own.
 */
export function useTestApp(options: HostOptions = {}) {
  patience.pause = 1
  const app = {
    host: undefined as unknown as TestHost,
    toasts: [] as string[],
    /** Of whoever is signed in. Answers its id. */
    async newPet(petname: string, more: Partial<BodyOf<'/account_sys/regist_pet'>> = {}) {
      const pet = { petname, gender: '女', ...more } as const
      return (await app.host.post('/account_sys/regist_pet', pet, credential())).new_petid
    },
  }
  beforeEach(async () => {
    storage.clear()
    app.host = await testHost(options)
    globalData.host_http = app.host.url
    globalData.cdn_prefix = `${app.host.url}/cdn`
    switchAccount(app.host.signUp())
    app.toasts = []
  })
  afterEach(async () => {
    switchAccount()
    await app.host.close()
  })
  watch(
    () => notices.toast,
    toast => toast && app.toasts.push(toast.title),
    { flush: 'sync' },
  )
  return app
}
