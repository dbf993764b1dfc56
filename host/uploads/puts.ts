import { createHash } from 'node:crypto'
import { createWriteStream } from 'node:fs'
import { rm } from 'node:fs/promises'
import type { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { FastifyInstance } from 'fastify'
import { originOf, refuse } from '../core/answers'
import { Refusal } from '../core/context'
import type { Uploads } from './store'

/** An object store says in XML what went wrong. */
const xml = (code: string, message: string) =>
  `<?xml version="1.0" encoding="UTF-8"?>\n<Error><Code>${code}</Code><Message>${message}</Message></Error>`

/** Takes the bytes that are put to the places which the host gave away. */
export const takePuts = (server: FastifyInstance, uploads: Uploads) =>
  server.register(async scope => {
    // As they come: they are no request that anybody could read.
    scope.removeAllContentTypeParsers()
    scope.addContentTypeParser('*', (_request, body, done) => done(null, body))

    scope.put<{ Params: { name: string }; Body: Readable }>('/upload/put/:name', async (request, reply) => {
      const fail = (status: number, code: string, message: string) =>
        reply.code(status).type('application/xml').send(xml(code, message))
      const place = uploads.place(request.params.name)
      if (!place) return fail(403, 'AccessDenied', '上传地址已过期，请重试')

      const file = uploads.files.aside()
      const digest = createHash('md5')
      let bytes = 0
      try {
        await pipeline(
          request.body?.iterator({ destroyOnReturn: false }) ?? [],
          async function* (body: AsyncIterable<Buffer>) {
            for await (const piece of body) {
              bytes += piece.length
              if (bytes > place.bytes) throw new Refusal('文件比说好的大')
              digest.update(piece)
              yield piece
            }
            if (bytes < place.bytes) throw new Refusal('文件没有传完整')
          },
          createWriteStream(file),
        )
        const etag = digest.digest('hex').toUpperCase()
        const path = await place.take(file, etag)
        return await reply
          .header('etag', `"${etag}"`)
          .send({ Status: 'OK', ...(path && { cdn_url: `${originOf(request)}/cdn/${path}` }) })
      } catch (error) {
        await rm(file, { force: true })
        // Browsers read no answer before they have sent everything.
        request.raw.resume()
        // Whoever sent it has left in the middle.
        if ((error as NodeJS.ErrnoException).code === 'ECONNRESET') return reply.hijack()
        return fail(400, 'InvalidObject', refuse(error).msg)
      }
    })
  })
