import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test as base, type Locator, type Page } from '@playwright/test'
import type { HostOptions } from '../host/server'
import { testHost, type TestHost } from '../host/testing'

export { expect }

interface Options {
  /** The folder that the host serves: the built app, if the test doesn't say otherwise. */
  app: string | undefined
  /** The host begins as on its first start: 13800138000 has two cats, their diary and a full cupboard. */
  household: boolean
  /** What else a test's host is made with, such as a model that says what the test wants. */
  hostOptions: HostOptions
}

/**
 * Each test has its own host, which serves the built app too, and a device that nobody has used.
 * `await page.goto('/')` opens the app; `host.signUp()` makes an account; `host.faults` and `host.settings` set traps.
 */
export const test = base.extend<Options & { host: TestHost }>({
  app: [process.env.BUILT, { option: true }],
  household: [false, { option: true }],
  hostOptions: [{}, { option: true }],
  host: async ({ app, household, hostOptions }, use) => {
    const folder = household ? await mkdtemp(join(tmpdir(), 'tabiro-')) : undefined
    const host = await testHost({ app, folder, now: Date.now(), ...hostOptions })
    await use(host)
    await host.close()
    if (folder) await rm(folder, { recursive: true })
  },
  baseURL: ({ host }, use) => use(host.url),
})

/** Stores things as the app would have, and starts it. */
export async function startWith(page: Page, things: Record<string, unknown>) {
  // The app isn't there, but its storage is.
  await page.goto('/static/phosphor-license.txt')
  await page.evaluate(store, Object.entries(things))
  await page.goto('/')
}

/** Runs in the page. */
export const store = (entries: [string, unknown][]) =>
  new Promise<void>(resolve => {
    const opening = indexedDB.open('tabiro', 1)
    opening.addEventListener('upgradeneeded', () => opening.result.createObjectStore('values'))
    opening.addEventListener('success', () => {
      const transaction = opening.result.transaction('values', 'readwrite')
      for (const [key, value] of entries) transaction.objectStore('values').put(value, key)
      transaction.addEventListener('complete', () => {
        opening.result.close()
        resolve()
      })
    })
  })

/** An account with these cats. */
export async function signUpWithCats(host: TestHost, ...names: string[]) {
  const userid = host.signUp()
  const petids: number[] = []
  for (const petname of names) {
    const pet = await host.post('/account_sys/regist_pet', { petname, gender: '女', weight: '4' }, userid)
    petids.push(pet.new_petid)
  }
  return { userid, petids }
}

/** What the first tour of the app speaks of. */
export const lit = (page: Page) => page.locator('.spotlight .hole')
/** Whoever has no pet is led through the app, unless they go back. */
export async function leaveGuide(page: Page) {
  await expect(lit(page)).toBeVisible()
  await page.goBack()
  await expect(lit(page)).toBeHidden()
}

/** By its name. A field bears its value after it, which doesn't matter here. */
export function button(page: Page, name: string | RegExp) {
  const text = typeof name === 'string' && name.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
  return page.getByRole('button', { name: text ? new RegExp(`^${text}( |$)`) : name })
}
export const says = (page: Page, text: string) => expect(page.getByRole('status').getByText(text)).toBeVisible()

/** An answer has come, and the page has drawn whatever it made of it. */
export async function arrives(page: Page, path: string) {
  const answer = await page.waitForResponse(`**${path}`)
  await answer.finished()
  await page.evaluate(() => new Promise(drawn => requestAnimationFrame(() => setTimeout(drawn))))
}

declare global {
  interface Window {
    said?: string[]
  }
}
/**
 * Writes down all that is said from the next page load on. What stands there for a moment only may be gone before a busy
 * machine has looked. Answers how to wait for one of it.
 */
export async function listen(page: Page) {
  await page.addInitScript(() => {
    const said: string[] = (window.said = [])
    const hear = () => document.querySelectorAll('[role=status]').forEach(each => said.push(each.textContent ?? ''))
    new MutationObserver(hear).observe(document, { subtree: true, childList: true, characterData: true })
  })
  const said = () =>
    page
      .evaluate(() => window.said?.join('\n').replaceAll('\u200b', ''))
      .catch(() => {
        // The next page is just coming.
      })
  return (text: string) => expect.poll(said).toContain(text)
}

/** Lays a finger on the middle of something. It stays there until it is moved or lifted. */
export async function finger(page: Page, on: Locator) {
  // It has come to rest, and nothing lies over it.
  await on.tap({ trial: true })
  const { x, y, width, height } = (await on.boundingBox())!
  const middle = { x: x + width / 2, y: y + height / 2 }
  const touch = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    touch.send('Input.dispatchTouchEvent', { type, touchPoints })
  await send('touchStart', middle)
  return {
    /** So far from where it was laid down. */
    async move(right: number, down: number) {
      for (let step = 1; step <= 8; step++)
        await send('touchMove', { x: middle.x + (right * step) / 8, y: middle.y + (down * step) / 8 })
    },
    async lift() {
      // Lifted in full motion, it would throw, and the browser takes the next tap for a stop.
      await page.waitForTimeout(100)
      await send('touchEnd')
      await touch.detach()
      // The browser makes no click of a tap that follows at once.
      await page.waitForTimeout(350)
    },
  }
}

/** A finger that goes from the middle of something to somewhere else; if need be, it rests until `held` is there. */
export async function drag(page: Page, from: Locator, x: number, y: number, held?: Locator) {
  const { move, lift } = await finger(page, from)
  await held?.waitFor()
  await move(x, y)
  await lift()
}

/** The phone is laid aside, and taken up again. */
export async function takeUp(page: Page) {
  for (const state of ['hidden', 'visible'])
    await page.evaluate(state => {
      Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
}

/** Everything that the app keeps on the device. */
export const stored = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<string>(resolve => {
        const opening = indexedDB.open('tabiro')
        opening.addEventListener('success', () => {
          const store = opening.result.transaction('values').objectStore('values')
          const [keys, values] = [store.getAllKeys(), store.getAll()]
          values.addEventListener('success', () => resolve(JSON.stringify([keys.result, values.result])))
        })
      }),
  )

/** Asks for a code and answers the one that the host sent. */
export async function askForCode(page: Page, host: TestHost, phone = '13800138000') {
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await page.getByText('获取验证码').tap()
  await expect(page.getByText('验证码已发送')).toBeVisible()
  return host.codes.latest(phone)!
}

/** From the sign-in page into the app. */
export async function signUp(page: Page, host: TestHost, phone = '13800138000') {
  await page.getByText('我已阅读并同意').tap()
  await page.getByPlaceholder('请输入验证码').fill(await askForCode(page, host, phone))
  await page.getByRole('button', { name: '登录/注册' }).tap()
  await expect(page.locator('[data-path="/pages/tabbar-container/tabbar-container"]')).toBeVisible()
}
