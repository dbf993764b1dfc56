import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import type { Browser, Page } from '@playwright/test'
import { phone } from '../../e2e/phone'

/** From watch.js. */
declare global {
  function seen(selector: string): Promise<number>
  function watchFrames(): void
  function framesDrawn(): number[]
  var tappedAt: number
}

const watch = fileURLToPath(new URL('watch.js', import.meta.url))

/** A phone that nobody has used. It runs at a fraction of this machine's speed. */
export async function openDevice(browser: Browser, url: string, slowdown: number) {
  const context = await browser.newContext({ ...phone, baseURL: url, reducedMotion: 'reduce' })
  await context.addInitScript({ path: watch })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  return { page, devtools, close: () => context.close() }
}
export type Device = Awaited<ReturnType<typeof openDevice>>

/** Milliseconds from the start of the page's last navigation until something can be seen. */
export const timeToSee = (page: Page, selector: string) => page.evaluate(selector => seen(selector), selector)

/** Milliseconds from a tap until what it opens can be seen. */
export async function timeOfTap(page: Page, target: string, selector: string) {
  const opened = timeToSee(page, selector)
  await page.locator(target).tap()
  return (await opened) - (await page.evaluate(() => tappedAt))
}

/** Bytes of the scripts and styles that a page had loaded by then, compressed as on their way to a phone. */
export async function codeBytes(page: Page, folder: string, until = Number.MAX_VALUE) {
  const files = await page.evaluate(
    until =>
      performance
        .getEntriesByType('resource')
        .filter(entry => entry.startTime + entry.duration <= until)
        .map(entry => new URL(entry.name).pathname)
        .filter(path => /\.(js|css)$/.test(path)),
    until,
  )
  const sizes = [...new Set(files)].map(async file => gzipSync(await readFile(join(folder, file))).length)
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
}

/** What the page holds in memory once everything that can go is gone. */
export async function memory({ devtools }: Device) {
  await devtools.send('Runtime.discardConsoleEntries')
  for (let round = 0; round < 3; round++) await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devtools.send('Runtime.getHeapUsage')
  const { nodes } = await devtools.send('Memory.getDOMCounters')
  return { bytes: usedSize, nodes }
}

const FRAME = 1000 / 60

/** Scrolls down as a finger would. Answers how many frames there should have been, and how many of them were missing. */
export async function scroll({ page, devtools }: Device) {
  await page.evaluate(() => watchFrames())
  await devtools.send('Input.synthesizeScrollGesture', { x: 180, y: 500, yDistance: -6000, speed: 2400 })
  const times = await page.evaluate(() => framesDrawn())
  const due = Math.round((times.at(-1)! - times[0]!) / FRAME)
  return { due, missing: Math.max(0, due - times.length + 1) }
}
