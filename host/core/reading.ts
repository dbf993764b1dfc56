import { writeFile } from 'node:fs/promises'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { z } from 'zod'
import type { AnyEndpoint } from '../../api/endpoint'
import { Refusal, type UploadedFile } from './context'
import { isFull } from './database'

export const MAX_FILE_BYTES = 10 * 1024 * 1024
const MOST_FILES = 9
/** Bytes that a slow line moves in a millisecond. */
export const SLOWEST = 15
const MINUTE = 60_000
/** From one address so many may be on their way. One more takes the place of the oldest, which nobody sends any more. */
const MOST_COMING = 50

/** Waits for what somebody has announced as long as a slow line takes for it, and no longer. */
export function waitForBodies(server: FastifyInstance) {
  const coming = new Set<FastifyRequest>()
  server.addHook('onRequest', async request => {
    const { raw, ip, headers } = request
    const bytes = Math.min(Number(headers['content-length'] ?? Infinity), MOST_FILES * MAX_FILE_BYTES)
    const patience = setTimeout(() => raw.complete || raw.socket.destroy(), MINUTE + bytes / SLOWEST)
    coming.add(request)
    raw.once('close', () => {
      clearTimeout(patience)
      coming.delete(request)
    })
    const own = [...coming].filter(other => other.ip === ip && !other.raw.complete)
    if (own.length > MOST_COMING) own[0]!.raw.socket.destroy()
  })
}

// A schema's own complaint is a sentence for the user, and so is any other.
z.config({
  localeError: ({ code, origin }) =>
    code === 'too_big' && origin === 'string' ? '内容太长了，请缩短后重试' : '内容不完整或有误，请检查后重试',
})

interface Ways {
  /** Learns whom the fields name as their sender, before any file is read. */
  admit(userid: unknown): void
  /** A new place for a file, which is written there as it comes. */
  aside(): string
  /** Gets the files. */
  files: UploadedFile[]
}

/** Leaves JSON as it comes: to read it takes the host's time, which is shared out. */
export function takeJson(server: FastifyInstance) {
  server.removeContentTypeParser('application/json')
  server.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, text, done) => done(null, text))
}

/**
 * Waits for all that a request brings: a query, JSON or a form. Answers how to get its checked body, when it is this
 * request's turn.
 */
export async function receive(request: FastifyRequest, endpoint: AnyEndpoint, { admit, aside, files }: Ways) {
  const missing = () => new Refusal('请选择要上传的文件')
  let fields: Record<string, unknown> = {}
  const name = endpoint.file ?? endpoint.files
  if (request.isMultipart()) {
    // A form can come from any page of a browser.
    if (!name) throw new Refusal('请求内容应为 JSON')
    try {
      for await (const part of request.parts({ limits: { files: endpoint.file ? 1 : MOST_FILES } })) {
        if (part.type === 'field') {
          const { fieldname, value } = part
          fields = { ...fields, ...(fieldname === 'data' ? parse(String(value)) : { [fieldname]: value }) }
          continue
        }
        if (!files.length) admit(fields.userid)
        // Several may come under "images[0]", "images[1]" and so on.
        if (part.fieldname.replace(/\[\d\]$/, '') !== name) throw missing()
        const path = aside()
        files.push({ name: part.filename, type: part.mimetype, path })
        await writeFile(path, part.file)
      }
    } catch (error) {
      // Browsers read no answer before they have sent everything.
      request.raw.unpipe().resume()
      if (error instanceof Refusal || isFull(error) || (error as { statusCode?: number }).statusCode) throw error
      throw new Refusal('上传的内容不完整')
    }
  }
  return () => {
    if (request.method === 'GET') fields = request.query as typeof fields
    else if (typeof request.body === 'string') fields = readJson(request.body, request)
    admit(fields.userid)
    if (endpoint.file && !files.length) throw missing()

    const body = endpoint.body.safeParse(fields)
    if (body.success) return body.data
    const { issues } = body.error
    const texts = new Set(issues.map(issue => issue.message))
    // For whoever writes an app.
    throw new Refusal([...texts].join('；'), 400, { wrong_fields: issues.map(issue => issue.path.join('.')) })
  }
}

function readJson(text: string, request: FastifyRequest) {
  let fields = {}
  // What was called so is left out, and the rest read.
  const parse = request.server.getDefaultJsonParser('remove', 'error')
  void parse(request, text, (error, value) => {
    if (error) throw error
    fields = (value as object | null) ?? {}
  })
  return fields
}

function parse(text: string): object {
  try {
    const value: unknown = JSON.parse(text)
    if (value && typeof value === 'object') return value
  } catch {
    // Said below.
  }
  throw new Refusal('请求内容不是有效的 JSON')
}
