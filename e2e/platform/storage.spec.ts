import type { Page } from '@playwright/test'
import { expect, start, started, test } from './onStage'

const read = (page: Page, key: string) => page.evaluate(key => window.stage.storage.get(key), key)

test('30 MB come back after a reload, and are read at once', async ({ page }) => {
  await start(page)
  const saved = await page.evaluate(() => {
    const record = (id: number) => ({
      id,
      name: `室内成猫粮 ${id}`,
      amount: id / 2,
      done: id % 2 === 0,
      pictures: [null, 'x'.repeat(180)],
    })
    for (let key = 0; key < 120; key++)
      window.stage.storage.set(
        `list_${key}`,
        Array.from({ length: 1000 }, (_, index) => record(key * 1000 + index)),
      )
    return window.stage.storageSaved()
  })
  expect(saved).toBe(true)
  await page.reload()
  await started(page)
  const found = await page.evaluate(() => {
    const start = performance.now()
    const last = window.stage.storage.get<{ id: number }[]>('list_119')!.at(-1)
    const first = performance.now() - start
    // A busy machine only adds to it: the quickest turn tells what it takes.
    const turns = Array.from({ length: 5 }, () => {
      const again = performance.now()
      for (let turn = 0; turn < 1000; turn++) window.stage.storage.get('list_119')
      return performance.now() - again
    })
    return {
      last,
      first,
      thousandMore: Math.min(...turns),
      keys: window.stage.storage.keys().length,
    }
  })
  expect(found.last).toMatchObject({ id: 119_999, amount: 59_999.5, done: false, pictures: [null, 'x'.repeat(180)] })
  expect(found.keys).toBe(120)
  expect(found.first).toBeLessThan(50)
  expect(found.thousandMore).toBeLessThan(50)
})

test('a page that closes right after a write has written it', async ({ page, context }) => {
  await start(page)
  await page.evaluate(() => {
    window.stage.storage.set('draft', { text: '刚写的' })
    location.href = 'about:blank'
  })
  const next = await context.newPage()
  await start(next)
  expect(await read(next, 'draft')).toEqual({ text: '刚写的' })
})

test('two tabs see what the other writes', async ({ page, context }) => {
  const other = await context.newPage()
  await start(page)
  await start(other)
  await page.evaluate(() => void window.stage.storage.set('userid', 'new'))
  await expect.poll(() => read(other, 'userid')).toBe('new')
  await other.evaluate(() => window.stage.storage.remove('userid'))
  await expect.poll(() => read(page, 'userid')).toBeUndefined()
})

test('a connection that was cut is opened again', async ({ page }) => {
  await start(page)
  const saved = await page.evaluate(async () => {
    const deleting = indexedDB.deleteDatabase('tabiro')
    await new Promise(resolve => deleting.addEventListener('success', resolve))
    window.stage.storage.set('after', 1)
    return window.stage.storageSaved()
  })
  expect(saved).toBe(true)
  await start(page)
  expect(await read(page, 'after')).toBe(1)
})

test('a value that the disk refuses doesn’t take others with it', async ({ page }) => {
  await start(page)
  const saved = await page.evaluate(() => {
    const put = IDBObjectStore.prototype.put
    IDBObjectStore.prototype.put = function (value: unknown, key) {
      if (key === 'huge') throw new DOMException('full', 'QuotaExceededError')
      return put.call(this, value, key)
    }
    window.stage.storage.set('huge', 1)
    window.stage.storage.set('small', 2)
    return window.stage.storageSaved()
  })
  expect(saved).toBe(false)
  expect(await read(page, 'huge')).toBe(1)
  await start(page)
  expect([await read(page, 'huge'), await read(page, 'small')]).toEqual([undefined, 2])
})

test('without a database the app still starts', async ({ page }) => {
  await page.addInitScript(() => {
    IDBFactory.prototype.open = () => {
      throw new DOMException('private', 'SecurityError')
    }
  })
  await start(page)
  await page.evaluate(() => void window.stage.storage.set('key', 1))
  expect(await read(page, 'key')).toBe(1)
})
