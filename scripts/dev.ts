import { createServer } from 'vite'
import { contract } from '../api'
import { startHost } from '../host/server'

// The host as in `npm start`; the app comes from Vite, which reloads what changes.
const host = await startHost({ folder: process.env.DATA ?? 'data', timeZone: process.env.TIME_ZONE, say: console.log })
const prefixes = new Set([...Object.keys(contract), '/cdn/', '/tabiro/'].map(path => `/${path.split('/')[1]}/`))
const app = await createServer({
  server: {
    port: Number(process.env.PORT ?? 5180),
    host: process.env.REACH,
    proxy: Object.fromEntries([...prefixes].map(prefix => [prefix, host.url])),
  },
})
await app.listen()
app.printUrls()
