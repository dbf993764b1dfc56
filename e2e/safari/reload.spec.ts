/*
 * Replaces the app's files while a browser has it open, and expects a single reload to show the
 * second version.
 */
import { cp, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test as base } from './safari'

const test = base.extend({
  // oxlint-disable-next-line no-empty-pattern
  app: async ({}, use) => {
    // A copy, because the test overwrites it and `STAGE` must stay as it is.
    const folder = await mkdtemp(join(tmpdir(), 'tabiro-'))
    await cp(process.env.STAGE!, folder, { recursive: true })
    await use(folder)
    await rm(folder, { recursive: true })
  },
})

test('a reload brings the new version', async ({ safari, app }) => {
  const version = () => safari.run(() => window.stage?.version)
  await safari.open()
  await expect.poll(version).toBe('1')
  await safari.run(() => window.stage.keepOffline())
  // Overwrites files of the same name and leaves the others.
  await cp(process.env.STAGE_2!, app!, { recursive: true })
  await safari.reload()
  await expect.poll(version).toBe('2')
})
