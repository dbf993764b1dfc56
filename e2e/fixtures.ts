import { test as base, type Page } from '@playwright/test'
import { testHost, type TestHost } from '../host/testing'

export { expect } from '@playwright/test'

interface Options {
  /** The folder that the host serves: the built app, if the test doesn't say otherwise. */
  app: string | undefined
}

/**
 * Each test has its own host, which serves the built app too, and a device that nobody has used.
 * `await page.goto('/')` opens the app; `host.signUp()` makes an account; `host.faults` and `host.settings` set traps.
 */
export const test = base.extend<Options & { host: TestHost }>({
  app: [process.env.BUILT, { option: true }],
  host: async ({ app }, use) => {
    const host = await testHost({ app, now: Date.now() })
    await use(host)
    await host.close()
  },
  baseURL: ({ host }, use) => use(host.url),
})

/** Stores things as the app would have, and starts it anew. */
export async function startWith(page: Page, things: Record<string, unknown>) {
  await page.goto('/pages/login/login')
  await page.getByPlaceholder('请输入手机号').waitFor()
  await page.evaluate(
    entries =>
      new Promise<void>(resolve => {
        const opening = indexedDB.open('tabiro')
        opening.addEventListener('success', () => {
          const transaction = opening.result.transaction('values', 'readwrite')
          for (const [key, value] of entries) transaction.objectStore('values').put(value, key)
          transaction.addEventListener('complete', () => resolve())
        })
      }),
    Object.entries(things),
  )
  await page.goto('/')
}
