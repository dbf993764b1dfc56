/*
 * Opens the pages listed in the two route files over plain http and gathers the errors they throw.
 * Four tabs work through one shared list of paths.
 */
import { readFile } from 'node:fs/promises'
import { findChromium } from '../scripts/chromium.mjs'
import { expect, startWith, test } from './fixtures'

// At an address of one's own network there is no https, and browsers hold some of their abilities back.
test.use({
  // Browsers count localhost as secure even without https, so the host needs another name that
  // leads to the same machine.
  baseURL: ({ host }, use) => use(host.url.replace('localhost', 'home.lan')),
  launchOptions: { executablePath: findChromium(), args: ['--host-resolver-rules=MAP home.lan 127.0.0.1'] },
  household: true,
})

test('every page opens where there is no https', async ({ page, context, host }) => {
  test.setTimeout(300_000)
  const lists = await Promise.all(['app/routes.ts', 'app/communityRoutes.ts'].map(file => readFile(file, 'utf8')))
  const paths = Array.from(lists.join('').matchAll(/ page\('([^']+)/g), ([, path]) => path!)
  // Guards against a pattern that no longer fits the route files, which would leave nothing to
  // open.
  expect(paths.length).toBeGreaterThan(60)

  const faults: string[] = []
  await startWith(page, { userid: host.signUp() })
  expect(await page.evaluate(() => isSecureContext)).toBe(false)
  async function open() {
    const tab = await context.newPage()
    // Taking a path has no await in it, so no two tabs get the same entry.
    for (let path = paths.pop(); path; path = paths.pop()) {
      const now = path
      const note = (fault: Error) => faults.push(`${now}: ${fault.message}`)
      tab.on('pageerror', note)
      await tab.goto(path)
      const view = tab.locator('.page-view').last()
      // The community's words stand in its frame.
      await expect(view.filter({ hasText: /\S/ }).or(view.locator('iframe')).first(), path).toBeVisible()
      tab.off('pageerror', note)
    }
  }
  await Promise.all([open(), open(), open(), open()])
  expect(faults).toEqual([])
})
