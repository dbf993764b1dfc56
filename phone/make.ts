import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, loadEnv } from 'vite'
import { makeProjects } from './projects'
import { readSettings } from './settings'

// Builds the app for phones and makes the projects of both shells anew.
const env = loadEnv('production', 'app', '')
if (!/^https?:\/\/./.test(env.VITE_API_HOST ?? '')) {
  console.error(
    'Set VITE_API_HOST to the address of your host, https://… : inside a phone the app has no other way to know it.',
  )
  process.exit(1)
}
const built = await mkdtemp(join(tmpdir(), 'tabiro-'))
try {
  await build({ logLevel: 'warn', build: { outDir: built, emptyOutDir: true } })
  await makeProjects('phone', built, readSettings(env))
} finally {
  await rm(built, { recursive: true })
}
console.log('\n  Android Studio opens phone/android, Xcode phone/ios/App/App.xcodeproj\n')
