import { existsSync, mkdirSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { extname, join, resolve } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import multipart from '@fastify/multipart'
import files from '@fastify/static'
import fastify, { type FastifyReply, type FastifyRequest } from 'fastify'
import { z } from 'zod'
import { contract, type Endpoint, type Path } from '../api'
import type { Witnesses } from './account/links'
import { Secrets } from './account/secrets'
import { Refusal, type Context, type HostSettings, type UploadedFile } from './context'
import { Database } from './database'
import { Faults } from './faults'
import { handlers, routes, tables } from './features'
import { fillHousehold } from './household'
import type { Model } from './mind/model'
import { findSession } from './sessions'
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

const MAX_FILE_BYTES = 10 * 1024 * 1024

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
}

export type Host = Awaited<ReturnType<typeof startHost>>

const failed = (code: number, text: string, fields = {}) => ({
  ...fields,
  code,
  error_code: code,
  status: 'FAILED',
  msg: text,
  error_msg: text,
})

/** What was wrong with a request that couldn't even be read. */
const unreadable: Record<string, string> = {
  FST_ERR_CTP_BODY_TOO_LARGE: '请求内容太大',
  FST_ERR_CTP_INVALID_MEDIA_TYPE: '请求内容应为 JSON 或表单',
  FST_ERR_CTP_INVALID_JSON_BODY: '请求内容不是有效的 JSON',
  FST_ERR_CTP_EMPTY_JSON_BODY: '请求内容为空',
  FST_REQ_FILE_TOO_LARGE: '图片不能超过10MB',
  FST_ERR_BAD_URL: '请求地址不正确',
  FST_FILES_LIMIT: '一次只能上传一个文件',
}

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
  await server.register(multipart, { limits: { fileSize: MAX_FILE_BYTES, files: 1, fields: 10 } })

  // The app may come from elsewhere: a phone's shell, or another port while developing. No cookies are involved.
  server.addHook('onRequest', async (request, reply) => {
    reply.header('access-control-allow-origin', '*')
    if (request.method !== 'OPTIONS') return
    reply.header('access-control-allow-headers', 'content-type, x-user-id').header('access-control-max-age', '86400')
    return reply.code(204).send()
  })

  async function answer(path: Path, request: FastifyRequest, reply: FastifyReply) {
    const endpoint: Endpoint<z.ZodType, unknown> = contract[path]
    const { fields, file } = await read(request)
    const base = `${request.protocol}://${request.host}/cdn/`
    const header = request.headers['x-user-id']
    const session = findSession(db, clock(), Array.isArray(header) ? header[0] : header)
    if (!endpoint.open && !session) return failed(600, '登录已过期，请重新登录')
    const userid = (fields as { userid?: unknown } | null)?.userid
    if (session && userid && userid !== session.token) throw new Refusal('用户信息不一致', 403)
    if (session?.familyId && !endpoint.open && !endpoint.family) throw new Refusal('家庭子账号暂不支持该功能', 45001)
    const body = endpoint.body.safeParse(fields ?? {})
    if (!body.success) throw new Refusal(body.error.issues.map(issue => issue.message).join('；'))
    if (endpoint.file && file?.name !== endpoint.file) throw new Refusal('请选择要上传的图片')

    const context: Context = {
      db,
      time,
      settings,
      secrets,
      witnesses: options.witnesses ?? {},
      session,
      say,
      file,
      now: clock(),
      get user() {
        if (!session) throw new Refusal('登录已过期，请重新登录', 600)
        return session
      },
      address: path => (path && !/^https?:/.test(path) ? base + path : path),
      // Whatever name the host was called by when it gave the address.
      path: address => /^https?:\/\/[^/]+\/cdn\/(\w+\/[0-9a-f]{32}\.\w+)$/.exec(address)?.[1] ?? address,
      keep,
      read: async address => readPicture(uploads, context.path(address)),
      model: options.model,
    }
    const handler = handlers[path] as (body: unknown, context: Context) => unknown
    const result = await handler(body.data, context)
    if (typeof result === 'string') return reply.type('text/plain; charset=utf-8').send(result)
    return { code: 200, status: 'SUCCESS', ...(result as object) }
  }

  for (const path of Object.keys(contract) as Path[]) {
    server.route({
      method: contract[path].method ?? 'POST',
      url: path,
      async handler(request, reply) {
        const fault = faults.meet(path)
        if (fault?.delay) {
          await sleep(fault.delay, undefined, { ref: false })
          if (closed) return reply.hijack()
        }
        if (fault?.answer) {
          const { status = 200, body } = fault.answer
          return reply
            .code(status)
            .type(typeof body === 'string' ? 'text/html' : 'application/json')
            .send(body)
        }
        const result = await answer(path, request, reply).catch(refuse)
        if (!fault?.loseAnswer) return result
        reply.hijack()
        request.raw.socket.destroy()
      },
    })
  }

  function refuse(error: unknown) {
    if (error instanceof Refusal) return failed(error.code, error.message, error.fields)
    const { statusCode = 500, code = '' } = error as { statusCode?: number; code?: string }
    if (statusCode < 500) return failed(statusCode, unreadable[code] ?? '请求格式不正确')
    console.error(error)
    return failed(500, '服务器开小差了，请稍后重试')
  }

  let closed = false
  server.setErrorHandler((error, _request, reply) => reply.code(200).send(refuse(error)))
  // Any other address that a browser opens is a page of the app, which finds its own way from there.
  const app = options.app && existsSync(options.app) ? options.app : undefined
  const folders = new Set([...Object.keys(contract), '/cdn/'].map(path => path.split('/')[1]))
  server.setNotFoundHandler((request, reply) => {
    const path = request.url.split('?')[0]!
    if (app && request.method === 'GET' && !extname(path) && !folders.has(path.split('/')[1]))
      return reply.header('cache-control', 'no-cache').sendFile('index.html', app)
    return reply.code(404).send(failed(404, '请求地址不存在'))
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

/** The fields of a request and its file, from a query, a JSON body or a form. */
async function read(request: FastifyRequest): Promise<{ fields: unknown; file?: UploadedFile }> {
  if (request.method === 'GET') return { fields: request.query }
  if (!request.isMultipart()) return { fields: request.body }
  let fields: Record<string, unknown> = {}
  let file: UploadedFile | undefined
  try {
    for await (const part of request.parts()) {
      if (part.type === 'file') file = { name: part.fieldname, type: part.mimetype, bytes: await part.toBuffer() }
      else if (part.fieldname === 'data') fields = { ...fields, ...parse(String(part.value)) }
      else fields[part.fieldname] = part.value
    }
  } catch (error) {
    if (error instanceof Refusal || (error as { statusCode?: number }).statusCode) throw error
    throw new Refusal('上传的内容不完整')
  }
  return { fields, file }
}

function parse(text: string): object {
  try {
    const value: unknown = JSON.parse(text)
    if (value && typeof value === 'object') return value
  } catch {
    // Said below.
  }
  throw new Refusal('data：不是有效的 JSON')
}
