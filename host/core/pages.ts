import { existsSync } from 'node:fs'
import { extname } from 'node:path'
import files from '@fastify/static'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { contract } from '../../api'
import { refuse } from './answers'
import { Refusal } from './context'
import type { Register } from './plainPages'

interface Served {
  kept: string
  app?: string
  /** What features show in pages of their own. */
  routes: Register[]
  /** Where the app lies, for a request that came to the community's port. */
  appBeside: (request: FastifyRequest) => string | undefined
}

/** Serves what a browser opens by itself: kept pictures, plain pages and, where there is one, the built app. */
export async function servePages(server: FastifyInstance, { kept, app, routes, appBeside }: Served) {
  if (app && !existsSync(app)) app = undefined
  // Any other address that a browser opens is a page of the app, which finds its own way from there.
  const folders = new Set([...Object.keys(contract), '/cdn/'].map(path => path.split('/')[1]))
  server.setNotFoundHandler((request, reply) => {
    const path = request.url.split('?')[0]!
    if (app && request.method === 'GET' && !extname(path) && !folders.has(path.split('/')[1])) {
      // The community's own address has one page. A link to anything else there is for the app.
      const beside = appBeside(request)
      if (beside) return reply.redirect(beside + request.url)
      return reply.header('cache-control', 'no-cache').sendFile('index.html', app)
    }
    return reply.code(404).send(refuse(new Refusal('请求地址不存在', 404)))
  })

  for (const register of routes) register(server)
  await server.register(files, {
    root: kept,
    prefix: '/cdn/',
    decorateReply: !app,
    // A name there is made from its file's content.
    setHeaders: reply => void reply.header('cache-control', 'max-age=31536000, immutable'),
  })
  if (app)
    await server.register(files, {
      root: app,
      preCompressed: true,
      // Names under assets/ change with their content.
      setHeaders: (reply, path) =>
        void reply.header('cache-control', path.includes('/assets/') ? 'max-age=31536000, immutable' : 'no-cache'),
    })
}
