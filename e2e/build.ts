import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { build } from 'vite'

/**
 * Builds the app once for all journeys, into a folder of this run's own (BUILT names one that is there already), and the
 * stage on which the platform is tried without the app.
 */
export default async function buildApp() {
  const folder = await mkdtemp(join(tmpdir(), 'tabiro-'))
  const into = (name: string) =>
    ({ logLevel: 'warn', build: { outDir: join(folder, name), emptyOutDir: true } }) as const
  process.env.STAGE = join(folder, 'stage')
  await build({ ...into('stage'), configFile: 'vite.config.ts', root: 'e2e/stage', publicDir: false })
  if (process.env.BUILT) process.env.BUILT = resolve(process.env.BUILT)
  else {
    process.env.BUILT = join(folder, 'app')
    await build(into('app'))
  }
  return () => rm(folder, { recursive: true, force: true })
}
