import { resolve } from 'node:path'
import { runHost } from './host'
import { port, reach } from './settings'

// Serves the built app and its host from one address.
const host = await runHost({ port, reach, app: resolve('dist') })
console.log(`\n  Tabiro: ${host.url}\n`)
