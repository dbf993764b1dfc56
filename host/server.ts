import { existsSync, mkdirSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { extname, join, resolve } from 'node:path'
import multipart from '@fastify/multipart'
import files from '@fastify/static'
import fastify, { type FastifyReply } from 'fastify'
import { z } from 'zod'
import { contract } from '../api'
import type { Witnesses } from './account/links'
import { Secrets } from './account/secrets'
import { refuse } from './answers'
import { answerCalls, type MoreEndpoints } from './calls'
import { Refusal, type Context, type HostSettings } from './context'
import { Database } from './database'
import { Faults } from './faults'
import { routes, tables } from './features'
import { fillHousehold } from './household'
import type { Model } from './mind/model'
import { MAX_FILE_BYTES } from './reading'
import { hostTime } from './time'
import { keepPicture, readPicture } from './uploads'

// A schema's own complaint is a sentence for the user; any other says first which field it is about.
const { localeError } = z.locales.zhCN()
z.config({
  localeError(issue) {
    const text = localeError(issue)
    return `${issue.path?.join('.') || '请求'}：${typeof text === 'string' ? text : text?.message}`
  },
})

export interface HostOptions {
  /** 0 takes a free one. */
  port?: number
  /** Where the data lies. Without it everything ends with the host. */
  folder?: string
  /** The password of the first person in a new folder, which starts with a small household. */
  password?: string
  /** A built app to serve beside the API. */
  app?: string
  /** Who can reach it: this machine alone, or '0.0.0.0' for phones in the same network. */
  reach?: string
  timeZone?: string
  clock?: () => number
  settings?: Partial<HostSettings>
  witnesses?: Witnesses
  /** What thinks where rules don't reach. */
  model?: Model
  /** Takes what is meant for the person at the terminal. */
  say?: (line: string) => void
  more?: MoreEndpoints
}

export type Host = Awaited<ReturnType<typeof startHost>>

export async function startHost(options: HostOptions = {}) {
  const folder = resolve(options.folder ?? (await mkdtemp(join(tmpdir(), 'tabiro-'))))
  const uploads = join(folder, 'uploads')
  mkdirSync(uploads, { recursive: true })
  const db = new Database(options.folder ? join(folder, 'tabiro.db') : ':memory:')
  db.create(tables.join('\n'))

  const clock = options.clock ?? Date.now
  const say = options.say ?? (() => {})
  const time = hostTime(options.timeZone ?? 'Asia/Shanghai')
  const keep: Context['keep'] = (folder, file) => keepPicture(uploads, folder, file)
  if (options.folder && !db.get('SELECT 1 FROM account'))
    await fillHousehold({ db, time, keep, now: clock() }, options.password ?? 'tabiro2026')

  const secrets = new Secrets()
  const faults = new Faults()
  const settings: HostSettings = { appVersion: 299, mustUpdate: false, rotateCredential: false, ...options.settings }

  const server = fastify({
    bodyLimit: 1024 * 1024,
    forceCloseConnections: true,
    routerOptions: { maxParamLength: 500 },
    frameworkErrors: (error, _request, reply: FastifyReply) => reply.code(400).send(refuse(error)),
  })
  server.removeContentTypeParser('text/plain')
  await server.register(multipart, { limits: { fileSize: MAX_FILE_BYTES, fields: 10 } })

  // The app may come from elsewhere: a phone's shell, or another port while developing. No cookies are involved.
  server.addHook('onRequest', async (request, reply) => {
    reply.header('access-control-allow-origin', '*')
    if (request.method !== 'OPTIONS') return
    reply.header('access-control-allow-headers', 'content-type, x-user-id').header('access-control-max-age', '86400')
    return reply.code(204).send()
  })

  const { witnesses = {}, model } = options
  const read: Context['read'] = address => readPicture(uploads, address)
  const house = { db, time, settings, secrets, witnesses, model, say, keep, read }
  answerCalls(server, { house, clock, faults, more: options.more })

  let closed = false
  server.setErrorHandler((error, _request, reply) => reply.code(200).send(refuse(error)))
  // Any other address that a browser opens is a page of the app, which finds its own way from there.
  const app = options.app && existsSync(options.app) ? options.app : undefined
  const folders = new Set([...Object.keys(contract), '/cdn/'].map(path => path.split('/')[1]))
  server.setNotFoundHandler((request, reply) => {
    const path = request.url.split('?')[0]!
    if (app && request.method === 'GET' && !extname(path) && !folders.has(path.split('/')[1]))
      return reply.header('cache-control', 'no-cache').sendFile('index.html', app)
    return reply.code(404).send(refuse(new Refusal('请求地址不存在', 404)))
  })

  for (const register of routes) register(server)
  await server.register(files, {
    root: uploads,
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

  await server.listen({ port: options.port ?? 0, host: options.reach ?? '127.0.0.1' })
  const address = server.server.address() as { port: number }

  return {
    url: `http://localhost:${address.port}`,
    db,
    faults,
    settings,
    codes: secrets.codes,
    async close() {
      if (closed) return
      closed = true
      await server.close()
      db.close()
      if (!options.folder) await rm(folder, { recursive: true, force: true })
    },
  }
}
