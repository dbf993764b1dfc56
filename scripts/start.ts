import { resolve } from 'node:path'
import { build } from 'vite'
import { startHost } from '../host/server'

// Builds the app and serves it and its host from one address.
const port = Number(process.env.PORT ?? 5180)
await build({ logLevel: 'warn' })
const host = await startHost({
  port,
  app: resolve('dist'),
  folder: process.env.DATA ?? 'data',
  reach: process.env.REACH,
  timeZone: process.env.TIME_ZONE,
  say: console.log,
}).catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken, perhaps by another Tabiro. PORT=${port + 1} npm start uses the next one.`)
  process.exit(1)
})
console.log(`\n  Tabiro: ${host.url}\n`)
