import { createServer as createHttpServer } from 'node:http'
import { createServer } from 'vite'
import { contract } from '../api'
import { runHost } from './host'
import { port, reach } from './settings'

// The host as in `npm start`; the app comes from Vite, which reloads what changes.
const host = await runHost()
// Whole addresses: /community/ is a folder of the app, too.
const answered = [...Object.keys(contract), '/cdn', '/tabiro', '/download']
const app = await createServer({
  server: {
    port,
    host: reach,
    proxy: Object.fromEntries(answered.map(path => [path, host.url])),
  },
})
await app.listen()
// The community's pages lie at the next port, as with a built app.
createHttpServer((request, response) => {
  if (request.url === '/') request.url = '/frame.html'
  app.middlewares(request, response)
}).listen(port + 1, reach)
app.printUrls()
