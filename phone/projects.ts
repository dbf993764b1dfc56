import { execFile } from 'node:child_process'
import { cp, readFile, rm, writeFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { shapeAndroid } from './android'
import { shapeIos } from './ios'
import { capacitorConfig, type Settings } from './settings'

const capacitor = createRequire(import.meta.url).resolve('@capacitor/cli/bin/capacitor')

/** The packages with a native side that an Android phone does without. */
const notOnAndroid = ({ firebase }: Settings) => [
  '@capacitor-community/apple-sign-in',
  '@capacitor-community/in-app-review',
  // Without a word from Firebase about the app, it would end as soon as it asks for a push.
  ...(firebase ? [] : ['@capacitor/push-notifications']),
]

/**
 * Makes both projects anew, with a built app in them. The folder lies somewhere in this repo, so that they find the
 * packages.
 */
export async function makeProjects(folder: string, built: string, settings: Settings) {
  const [app, config, packages] = ['app', 'capacitor.config.json', 'package.json'].map(name => join(folder, name)) as [
    string,
    string,
    string,
  ]
  const clear = (...paths: string[]) => Promise.all(paths.map(path => rm(path, { recursive: true, force: true })))
  /** Away from a terminal it asks nothing, and tells nobody that it was used. */
  const run = (...words: string[]) =>
    promisify(execFile)(process.execPath, [capacitor, ...words], { cwd: folder, env: { ...process.env, CI: '1' } })
  async function usePackages(without: string[] = []) {
    const { dependencies } = JSON.parse(await readFile('package.json', 'utf8')) as { dependencies: object }
    const used = Object.entries(dependencies).filter(([name]) => !without.includes(name))
    await writeFile(packages, JSON.stringify({ type: 'module', dependencies: Object.fromEntries(used) }))
  }

  await clear(join(folder, 'android'), join(folder, 'ios'), app)
  try {
    await writeFile(config, JSON.stringify(capacitorConfig(settings)))
    await usePackages()
    // As long as there is no app, these don't reach for a phone's tools.
    await run('add', 'ios', '--packagemanager', 'SPM')
    await run('add', 'android')
    await shapeIos(join(folder, 'ios'), settings)
    await shapeAndroid(join(folder, 'android'), settings)
    // What only a host or a browser needs stays behind.
    await cp(built, app, { recursive: true, filter: path => !/\.(br|gz)$|[\\/]worker\.js$/.test(path) })
    await run('sync', 'ios')
    await usePackages(notOnAndroid(settings))
    await run('sync', 'android')
  } finally {
    await clear(app, config, packages)
  }
}
