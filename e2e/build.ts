import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { build } from 'vite'

/**
 * Builds the app once for all journeys, into a folder of this run's own (BUILT names one that is there already), and two
 * versions of the stage on which the platform is tried without the app.
 */
export default async function buildApp() {
  const folder = await mkdtemp(join(tmpdir(), 'tabiro-'))
  const into = (name: string) =>
    ({ logLevel: 'warn', build: { outDir: join(folder, name), emptyOutDir: true } }) as const
  const stage = { configFile: 'vite.config.ts', root: 'e2e/platform/stage', publicDir: false } as const
  for (const version of ['1', '2'])
    await build({ ...into(`stage${version}`), ...stage, define: { 'import.meta.env.VERSION': `'${version}'` } })
  process.env.STAGE = join(folder, 'stage1')
  process.env.STAGE_2 = join(folder, 'stage2')
  if (process.env.BUILT) process.env.BUILT = resolve(process.env.BUILT)
  else {
    process.env.BUILT = join(folder, 'app')
    await build(into('app'))
  }
  return () => rm(folder, { recursive: true, force: true })
}
