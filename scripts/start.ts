import { resolve } from 'node:path'
import { build } from 'vite'
import { runHost } from './host'
import { port, reach } from './settings'

// Builds the app and serves it and its host from one address.
await build({ logLevel: 'warn' })
const host = await runHost({ port, reach, app: resolve('dist') })
console.log(`\n  Tabiro: ${host.url}\n`)
