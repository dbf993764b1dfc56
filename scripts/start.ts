import { fork } from 'node:child_process'
import { once } from 'node:events'
import { resolve } from 'node:path'
import { giveUp } from './mishaps'
import { addressesFor, tryPort } from './ports'
import { port, reach } from './settings'

// Builds the app and serves it and its host from one address.
await tryPort(port, reach).catch(giveUp)
// Each port has an app of its own: building one leaves those alone that already run.
const app = resolve('dist', String(port))
// What a build takes of the memory comes back with the end of its process.
const build = fork('scripts/build.ts', [app])
const [code, signal] = (await once(build, 'exit')) as [number | null, string | null]
if (signal) console.error(`The build was ended by ${signal}, perhaps for want of memory.`)
if (code !== 0) process.exit(1)
const { runHost } = await import('./host')
const host = await runHost({ port, reach, app })
console.log(`\n  Tabiro: ${host.url}`)
for (const address of addressesFor(reach)) console.log(`          ${host.url.replace('localhost', address)}`)
console.log()
