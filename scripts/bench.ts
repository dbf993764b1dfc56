import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { build } from 'vite'
import { startWith } from '../e2e/fixtures'
import { testHost } from '../host/testing'
import {
  bytesOfFirstVisit,
  codeBytes,
  memory,
  openDevice,
  scroll,
  timeOfFirstVisit,
  timeOfStart,
  timeOfTap,
  timeToSee,
  type Device,
  type Start,
} from './bench/device'
import { household } from './bench/household'
import { findChromium } from './chromium.mjs'

// How fast the app is, in one table that can be laid beside that of another commit. Whatever else this machine does
// slows everything down alike, so times are medians, taken in turns with those of an empty page made with Vue.

const ROUNDS = 7
const PAGES = 50

const SIGN_IN = '[data-path="/pages/login/login"]'
const CARD = '[aria-label="编辑布丁的档案"]'
const DRINK = '[data-path="/package_daily_data_forms/drink/drink"]'
const RECORD = '.record-row'
const SUPPLY = '.item-card'

const median = (values: number[]) => values.sort((one, other) => one - other)[values.length >> 1]!
const kilobytes = (bytes: number) => `${(bytes / 1000).toFixed(1)} KB`
const milliseconds = (time: number) => `${Math.round(time)} ms`
const times = (one: number, other: number) => `${(one / other).toFixed(2)} ×`

const folder = await mkdtemp(join(tmpdir(), 'tabiro-bench-'))
const app = join(folder, 'app')
const empty = join(folder, 'empty')
await build({ logLevel: 'warn', build: { outDir: app, emptyOutDir: true } })
await build({
  logLevel: 'warn',
  root: 'scripts/bench/empty',
  publicDir: false,
  build: { outDir: empty, emptyOutDir: true },
})

const bare = await testHost({ app: empty })
const small = await household(app, 10)
const large = await household(app, 10_000)
const browser = await chromium.launch({ executablePath: findChromium() })
// Code that the browser compiles as it goes would look like the app's own memory.
const uncompiled = await chromium.launch({ executablePath: findChromium(), args: ['--js-flags=--jitless'] })

async function onDevice<T>(url: string, job: (device: Device) => Promise<T>, { slowdown = 4, on = browser } = {}) {
  const device = await openDevice(on, url, slowdown)
  try {
    return await job(device)
  } finally {
    await device.close()
  }
}

/** Someone who is signed in and has seen home before: their pets and the app are on the device. */
async function settle({ page }: Device, { userid }: { userid: string }) {
  await startWith(page, { userid, record_view_mode: 'range' })
  await timeToSee(page, CARD)
  await page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await page.waitForLoadState('networkidle')
}

/** The second opening is like no other: the browser then stores the scripts as it has compiled them. */
async function openAgain(device: Device, selector: string) {
  const { page } = await device.anotherPage()
  await page.goto('/')
  await timeToSee(page, selector)
  await page.waitForLoadState('networkidle')
  await page.close()
}

async function openLog(device: Device, host: typeof large) {
  await settle(device, host)
  return timeOfTap(device.page, '#tab-item-1', RECORD)
}

const found = {
  empty: [] as Start[],
  signIn: [] as Start[],
  emptyAgain: [] as Start[],
  home: [] as Start[],
  visit: [] as number[],
  tap: [] as number[],
  few: [] as number[],
  many: [] as number[],
  stock: [] as number[],
  signInBytes: 0,
  homeBytes: 0,
}
for (let round = 0; round < ROUNDS; round++) {
  await onDevice(bare.url, async device => {
    found.empty.push(await timeOfStart(device.page, 'main'))
    await openAgain(device, 'main')
    found.emptyAgain.push(await timeOfStart((await device.anotherPage()).page, 'main'))
  })
  await onDevice(small.url, async device => {
    const start = await timeOfStart(device.page, SIGN_IN)
    found.signIn.push(start)
    found.signInBytes = await codeBytes(device.page, start.clock)
  })
  found.visit.push(await onDevice(small.url, timeOfFirstVisit))
  await onDevice(small.url, async device => {
    await settle(device, small)
    await openAgain(device, CARD)
    const { page } = await device.anotherPage()
    found.home.push(await timeOfStart(page, CARD))
    await page.waitForLoadState('networkidle')
    found.homeBytes = await codeBytes(page)
    found.tap.push(await timeOfTap(page, 'text=吨水日记', DRINK))
  })
  found.few.push(await onDevice(small.url, device => openLog(device, small)))
  found.many.push(await onDevice(large.url, device => openLog(device, large)))
  found.stock.push(
    await onDevice(small.url, async device => {
      await settle(device, small)
      return timeOfTap(device.page, '#tab-item-3', SUPPLY)
    }),
  )
}

const strange = await bytesOfFirstVisit(browser, small.url)

// Drawing is the graphics card's work on a phone, and the processor's here: so that stays as fast as it is.
const frames = await onDevice(
  large.url,
  async device => {
    await openLog(device, large)
    return scroll(device)
  },
  { slowdown: 1 },
)

const grown = await onDevice(
  small.url,
  async device => {
    await settle(device, small)
    const visit = async (count: number) => {
      for (let index = 0; index < count; index++) {
        await device.page.locator(['text=吨水日记', CARD, 'text=洗澡'][index % 3]!).tap()
        await device.page.locator('.page-view').nth(1).waitFor()
        await device.page.goBack()
        await device.page.locator('.page-view').nth(1).waitFor({ state: 'detached' })
      }
      // The last page's own timers still hold it for a moment.
      await device.page.waitForTimeout(2000)
      return memory(device)
    }
    const before = await visit(12)
    const after = await visit(PAGES)
    return { bytes: after.bytes - before.bytes, nodes: after.nodes - before.nodes }
  },
  { slowdown: 1, on: uncompiled },
)

await Promise.all([browser.close(), uncompiled.close()])
await Promise.all([bare, small, large].map(host => host.close()))
await rm(folder, { recursive: true })

const few = median(found.few)
const many = median(found.many)
const stock = median(found.stock)
const medians = (starts: Start[]) => [
  median(starts.map(each => each.clock)),
  median(starts.map(each => each.processor)),
]
/** A start, and how it compares with that of the empty page. */
function start(name: string, starts: Start[], empty: Start[], aim: string) {
  const [own, least] = [medians(starts), medians(empty)]
  return [
    ['an empty page', ...least.map(milliseconds)],
    [name, ...own.map(milliseconds)],
    ['  beside the empty page', ...own.map((time, index) => times(time, least[index]!)), aim],
  ]
}
const rows = [
  ['', 'now', 'processor', 'aim'],
  ['scripts and styles before the sign-in page', kilobytes(found.signInBytes), '', '< 110 KB'],
  ['scripts and styles of home in all', kilobytes(found.homeBytes), '', '< 200 KB'],
  ...start('the first screen', found.signIn, found.empty, '< 2 ×'),
  ...start('home, opened again', found.home, found.emptyAgain, '< 3.3 ×'),
  ['all that a stranger fetches', kilobytes(strange), '', '< 260 KB'],
  ['the first visit on a slow line', milliseconds(median(found.visit)), '', '< 2000 ms'],
  ['from a tap to the next page', milliseconds(median(found.tap))],
  ['the log with 10 records', milliseconds(few)],
  ['the log with 10,000 records', milliseconds(many)],
  ['  beside 10 records', times(many, few), '', '< 1.2 ×'],
  ['the stock', milliseconds(stock)],
  ['  beside the log', times(stock, few), '', '< 1 ×'],
  ['frames missing while the log scrolls', `${frames.missing} of ${frames.due}`, '', '0'],
  [`memory after ${PAGES} more pages`, `${kilobytes(grown.bytes)}, ${grown.nodes} nodes`, '', 'no growth'],
]
const width = (column: number) => Math.max(...rows.map(row => (row[column] ?? '').length))
for (const [name, now = '', processor = '', aim = ''] of rows)
  console.log(`${name!.padEnd(width(0))}  ${now.padStart(width(1))}  ${processor.padStart(width(2))}  ${aim}`.trimEnd())
