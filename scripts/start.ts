import { resolve } from 'node:path'
import { runHost } from './host'
import { port, reach } from './settings'

// Serves the built app and its host from one address. `npm start` gives it little room for what is soon forgotten: it needs
// a sixth less memory then, and is as quick.
const host = await runHost({ port, reach, app: resolve('dist') })
console.log(`\n  Tabiro: ${host.url}\n`)
