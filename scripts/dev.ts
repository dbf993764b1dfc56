import { createServer as createHttpServer } from 'node:http'
import { createServer } from 'vite'
import { contract } from '../api'
import { runHost } from './host'
import { port, reach } from './settings'

// The host as in `npm start`; the app comes from Vite, which reloads what changes.
const host = await runHost()
const prefixes = new Set(
  [...Object.keys(contract), '/cdn', '/tabiro', '/download'].map(path => `/${path.split('/')[1]}`),
)
const app = await createServer({
  server: {
    port,
    host: reach,
    proxy: Object.fromEntries([...prefixes].map(prefix => [prefix, host.url])),
  },
})
await app.listen()
// The community's pages lie at the next port, as with a built app.
createHttpServer((request, response) => {
  if (request.url === '/') request.url = '/frame.html'
  app.middlewares(request, response)
}).listen(port + 1, reach)
app.printUrls()
