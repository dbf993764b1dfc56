/*
 * Opens the community page in WebKit as a signed-in user and waits until its iframe has the class
 * `there`.
 */
import { store } from '../fixtures'
import { expect, test } from './safari'

test.use({ household: true })

test('the community comes in its frame', async ({ safari, host }) => {
  // Gives `store` a page of the host's origin.
  await safari.open('/static/phosphor-license.txt')
  await safari.run(store, [['userid', host.signUp()]])
  await safari.open('/pages/common/webview/webview-community')
  const isThere = () => safari.run(() => document.querySelector('iframe')?.className)
  await expect.poll(isThere, { timeout: 30_000 }).toBe('there')
})
