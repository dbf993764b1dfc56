import { resolve } from 'node:path'
import { build } from 'vite'
import { startHost } from '../host/server'
import { hostOptions, port, reach } from './settings'

// Builds the app and serves it and its host from one address.
await build({ logLevel: 'warn' })
const host = await startHost({ ...hostOptions, port, reach, app: resolve('dist') }).catch(
  (error: NodeJS.ErrnoException) => {
    if (error.code !== 'EADDRINUSE') throw error
    console.error(`Port ${port} is taken, perhaps by another Tabiro. PORT=${port + 1} npm start uses the next one.`)
    process.exit(1)
  },
)
console.log(`\n  Tabiro: ${host.url}\n`)
