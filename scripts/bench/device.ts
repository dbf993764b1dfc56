import { once } from 'node:events'
import { connect, createServer, type AddressInfo } from 'node:net'
import { fileURLToPath } from 'node:url'
import type { Browser, BrowserContext, Page } from '@playwright/test'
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
  return {
    ...(await openPage(context, slowdown)),
    anotherPage: () => openPage(context, slowdown),
    close: () => context.close(),
  }
}
export type Device = Awaited<ReturnType<typeof openDevice>>

async function openPage(context: BrowserContext, rate: number) {
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate })
  return { page, devtools }
}

/** Milliseconds from the start of the page's last navigation until something can be seen. */
export const timeToSee = (page: Page, selector: string) => page.evaluate(selector => seen(selector), selector)

/** Of an event in a trace, in microseconds: `ts` by the clock, `tts` by what its thread has computed so far. */
type Traced = Record<'pid' | 'tid' | 'ts' | 'tts', number> & { name: string }

/**
 * Milliseconds from the start of an empty page until something can be seen in it: by the clock, which notices whatever
 * else this machine does, and those that the page's own thread computed, which doesn't.
 */
export async function timeOfStart(page: Page, selector: string) {
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['blink.user_timing', 'devtools.timeline'] })
  await page.goto('/', { waitUntil: 'commit' })
  const clock = await timeToSee(page, selector)
  const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: Traced[] }
  const seen = traceEvents.find(({ name }) => name === 'seen')!
  const begun = traceEvents.findLast(
    ({ name, pid, tid, ts }) => name === 'CommitLoad' && pid === seen.pid && tid === seen.tid && ts < seen.ts,
  )!
  return { clock, processor: (seen.tts - begun.tts) / 1000 }
}
export type Start = Awaited<ReturnType<typeof timeOfStart>>

/** Milliseconds from a tap until what it opens can be seen. */
export async function timeOfTap(page: Page, target: string, selector: string) {
  const opened = timeToSee(page, selector)
  await page.locator(target).tap()
  return (await opened) - (await page.evaluate(() => tappedAt))
}

/** Bytes of the scripts and styles that a page had loaded by then, as its host sends them to a phone. */
export async function codeBytes(page: Page, until = Number.MAX_VALUE) {
  const files = await page.evaluate(
    until =>
      performance
        .getEntriesByType('resource')
        .filter(entry => entry.startTime + entry.duration <= until)
        .map(entry => entry.name)
        .filter(name => /\.(js|css)$/.test(name)),
    until,
  )
  const sizes = [...new Set(files)].map(async file => {
    const { headers } = await fetch(file, { method: 'HEAD', headers: { 'accept-encoding': 'br' } })
    return Number(headers.get('content-length'))
  })
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
}

/** Milliseconds until the largest picture or text of the sign-in page stood, on a line such as a train has. */
export async function timeOfFirstVisit({ page, devtools }: Device) {
  const speed = { downloadThroughput: 200_000, uploadThroughput: 90_000 }
  await devtools.send('Network.emulateNetworkConditions', { offline: false, latency: 150, ...speed })
  await page.goto('/', { waitUntil: 'networkidle' })
  return page.evaluate(
    () =>
      new Promise<number>(resolve =>
        new PerformanceObserver(list => resolve(list.getEntries().at(-1)!.startTime)).observe({
          type: 'largest-contentful-paint',
          buffered: true,
        }),
      ),
  )
}

/** Bytes that a host sends to a phone which opens it for the first time, also those that no page shows. */
export async function bytesOfFirstVisit(browser: Browser, url: string) {
  let bytes = 0
  const counter = createServer(phone => {
    const host = connect(Number(new URL(url).port), 'localhost')
    host.on('data', piece => (bytes += piece.length))
    phone.pipe(host).pipe(phone)
    for (const end of [phone, host]) end.on('error', () => {})
  }).listen(0)
  await once(counter, 'listening')
  const { port } = counter.address() as AddressInfo
  const { page, close } = await openDevice(browser, `http://localhost:${port}`, 1)
  await page.goto('/qy/app?invite_code=ABC')
  for (let before = -1; before < bytes; await page.waitForTimeout(3000)) before = bytes
  await close()
  counter.close()
  return bytes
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
