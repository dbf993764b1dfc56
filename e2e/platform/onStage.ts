import type { Page } from '@playwright/test'
import { test as base } from '../fixtures'

export { expect } from '../fixtures'

/** On the stage the platform is tried without the app. */
export const test = base.extend({ app: process.env.STAGE })

export const started = (page: Page) => page.waitForFunction(() => window.stage?.log.at(-1) === 'started')

/** Answers what was heard until the first page stood. */
export async function start(page: Page, url = '/') {
  await page.goto(url)
  await started(page)
  return log(page)
}

export const log = (page: Page) => page.evaluate(() => window.stage.log.splice(0))
