import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import type { FastifyInstance } from 'fastify'

/** Shorter ones fit into one packet as they are. */
const LONG = 1400

const pack = { br: promisify(brotliCompress), gzip: promisify(gzip) }
// The best compression would take longer than it saves on the way.
const quick = { params: { [constants.BROTLI_PARAM_QUALITY]: 4 } }

/** Long answers travel compressed. Files have their own copies, and what is written bit by bit has to leave at once. */
export function compressAnswers(server: FastifyInstance) {
  server.addHook('onSend', async (request, reply, payload) => {
    if (typeof payload !== 'string' || payload.length < LONG || reply.hasHeader('content-encoding')) return payload
    const taken = String(request.headers['accept-encoding'] ?? '')
    const way = /\bbr\b/.test(taken) ? 'br' : /\bgzip\b/.test(taken) ? 'gzip' : undefined
    reply.header('vary', 'accept-encoding')
    if (!way) return payload
    reply.header('content-encoding', way).removeHeader('content-length')
    return way === 'br' ? pack.br(payload, quick) : pack.gzip(payload)
  })
}
