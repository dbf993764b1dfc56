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
  const path = (name: string) => join(folder, name)
  const clear = (...names: string[]) => Promise.all(names.map(name => rm(path(name), { recursive: true, force: true })))
  async function usePackages(without: string[] = []) {
    const { dependencies } = JSON.parse(await readFile('package.json', 'utf8')) as { dependencies: object }
    const used = Object.entries(dependencies).filter(([name]) => !without.includes(name))
    await writeFile(path('package.json'), JSON.stringify({ type: 'module', dependencies: Object.fromEntries(used) }))
  }
  const env = {
    ...process.env,
    // Away from a terminal it asks nothing, and tells nobody that it was used.
    CI: '1',
    // On a Mac it wants to see CocoaPods, and uses Swift's own packages all the same.
    CAPACITOR_COCOAPODS_PATH: process.execPath,
  }
  const run = (...words: string[]) => promisify(execFile)(process.execPath, [capacitor, ...words], { cwd: folder, env })

  await clear('android', 'ios', 'app')
  try {
    await writeFile(path('capacitor.config.json'), JSON.stringify(capacitorConfig(settings)))
    await usePackages()
    // As long as there is no app, these don't reach for a phone's tools.
    await run('add', 'ios', '--packagemanager', 'SPM')
    await run('add', 'android')
    await shapeIos(path('ios'), settings)
    await shapeAndroid(path('android'), settings)
    // What only a host or a browser needs stays behind.
    const filter = (file: string) => !/\.(br|gz)$|[\\/]worker\.js$/.test(file)
    await cp(built, path('app'), { recursive: true, filter })
    await run('sync', 'ios')
    await usePackages(notOnAndroid(settings))
    await run('sync', 'android')
  } finally {
    await clear('app', 'capacitor.config.json', 'package.json')
  }
}
