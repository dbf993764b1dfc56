/*
 * Builds the app into a temporary folder, serves it from a test host and photographs it in
 * Chromium as a newly signed-up user. The entries of `screens` run in order on one page, so each
 * starts where the one before left off. The shots are then scaled, given round corners and laid
 * out on one transparent WebP sheet.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import sharp from 'sharp'
import { build } from 'vite'
import { button, startWith } from '../e2e/fixtures'
import { phone } from '../e2e/phone'
import { testHost } from '../host/testing'
import { findChromium } from './chromium.mjs'

// The picture at the top of the README: four screens of the first household, side by side.

const WIDTH = 340
/**
 * Keeps the phone's proportions in whole pixels: a viewport of 400 by 800 would give 680.
 */
const HEIGHT = Math.round((WIDTH * phone.viewport.height) / phone.viewport.width)
const GAP = 28
const CORNER = 40

const screens: ((page: Page) => Promise<unknown>)[] = [
  page => button(page, '编辑布丁的档案').waitFor(),
  async page => {
    await button(page, '日志').tap()
    await page.locator('.record-row').first().waitFor()
  },
  async page => {
    await page.goto('/package_daily_data_forms/weight/weight')
    await page.locator('svg').first().waitFor()
  },
  async page => {
    await page.goto('/')
    await button(page, '囤货').tap()
  },
]

const folder = await mkdtemp(join(tmpdir(), 'tabiro-screens-'))
const app = join(folder, 'app')
await build({ logLevel: 'warn', build: { outDir: app } })
const now = Date.now()
const host = await testHost({ app, folder: join(folder, 'data'), now })
const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage({ ...phone, baseURL: host.url, serviceWorkers: 'block' })
await startWith(page, { userid: host.signUp() })

/**
 * A mask: `dest-in` keeps a screenshot only where this rectangle is opaque, so the corners turn
 * transparent.
 */
const corners = Buffer.from(`<svg><rect width="${WIDTH}" height="${HEIGHT}" rx="${CORNER}"/></svg>`)
const pictures = []
for (const [index, open] of screens.entries()) {
  await open(page)
  // What moves in has arrived, and every picture is there.
  await page.waitForLoadState('networkidle')
  await page.waitForTimeout(1500)
  const screen = sharp(await page.screenshot()).resize(WIDTH, HEIGHT)
  const input = await screen
    .composite([{ input: corners, blend: 'dest-in' }])
    .png()
    .toBuffer()
  // Each picture starts 368 pixels after the last: 0, 368, 736, 1104.
  pictures.push({ input, left: index * (WIDTH + GAP), top: 0 })
}
// Browser and host end first, since the host works from the folder removed next.
await browser.close()
await host.close()
await rm(folder, { recursive: true })

/**
 * No gap follows the last picture: 4 × 368 − 28 = 1444.
 */
const size = { width: screens.length * (WIDTH + GAP) - GAP, height: HEIGHT }
const sheet = sharp({ create: { ...size, channels: 4, background: 'transparent' } }).composite(pictures)
await writeFile('art/screens.webp', await sheet.webp({ quality: 82, smartSubsample: true }).toBuffer())
