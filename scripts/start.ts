import { resolve } from 'node:path'
import { build } from 'vite'
import { startHost } from '../host/server'

// Builds the app and serves it and its host from one address.
await build({ logLevel: 'warn' })
const host = await startHost({
  app: resolve('dist'),
  folder: process.env.DATA ?? 'data',
  port: Number(process.env.PORT ?? 5180),
  reach: process.env.REACH,
  timeZone: process.env.TIME_ZONE,
  say: console.log,
})
console.log(`\n  Tabiro: ${host.url}\n`)
