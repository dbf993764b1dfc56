import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const source = new URL('../app/platform/offline/worker.js', import.meta.url)

/** What home, buttons and empty pages show: wanted without a network too, also where nobody has been yet. */
const wanted = /^\/static\/(appimages|images\/(tabbar|picker|mail|cat_avatar_))\S*\.\w+$/
const filesIn = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map(path => `/${path.replaceAll('\\', '/')}`)
    .filter(path => /\.\w+$/.test(path))
    .sort()

/** Takes the place of the worker of a built app that the same address served before, and goes. */
const farewell = `
self.addEventListener('install', () => self.skipWaiting())
self.addEventListener('activate', event => event.waitUntil(leave()))
async function leave() {
  await self.registration.unregister()
  for (const client of await self.clients.matchAll({ type: 'window' })) client.navigate(client.url)
}`

/** Adds the worker that keeps the app on the device, with the list of the files that were built. */
export function offline(): Plugin {
  let folder = ''
  return {
    name: 'offline',
    configResolved: ({ publicDir }) => void (folder = publicDir),
    configureServer(server) {
      server.middlewares.use('/worker.js', (_request, response) => {
        response.setHeader('content-type', 'text/javascript').end(farewell)
      })
    },
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        // The barcode reader is as large as all the rest, and only a host knows what a code stands for.
        const files = Object.keys(bundle).filter(name => /^assets\/.*(?<!\.map|\.wasm)$/.test(name))
        const start = bundle['index.html']
        // The community's frame does without.
        if (!start) return
        const text = start.type === 'asset' ? String(start.source) : ''
        const pictures = folder ? filesIn(folder) : []
        const hash = createHash('sha256').update(files.sort().join() + text)
        for (const path of pictures) hash.update(path).update(readFileSync(folder + path))
        const version = hash.digest('hex').slice(0, 12)
        const list = JSON.stringify(files.map(name => `/${name}`))
        this.emitFile({
          type: 'asset',
          fileName: 'worker.js',
          source: `const VERSION = '${version}'\nconst FILES = ${list}\nconst WANTED = ${JSON.stringify(pictures.filter(path => wanted.test(path)))}\n${readFileSync(source, 'utf8')}`,
        })
      },
    },
  }
}
