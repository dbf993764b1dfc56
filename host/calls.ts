import { setTimeout as sleep } from 'node:timers/promises'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { contract } from '../api'
import type { AnyEndpoint, Endpoints } from '../api/endpoint'
import { admit } from './access'
import { refuse, stream } from './answers'
import { Refusal, type Context, type Handler, type Handlers, type Session } from './context'
import type { Faults } from './faults'
import { handlers } from './features'
import { read } from './reading'
import { findSession } from './sessions'
import { pathOf } from './uploads'

/** Endpoints beside the app's own, with which a test tries what no feature uses yet. */
export interface MoreEndpoints {
  contract: Endpoints
  handlers: Handlers<Endpoints>
}

type House = Pick<Context, 'db' | 'time' | 'settings' | 'model' | 'secrets' | 'witnesses' | 'say' | 'keep' | 'read'>

/** Answers every endpoint of the contract. */
export function answerCalls(
  server: FastifyInstance,
  { house, clock, faults, more }: { house: House; clock: () => number; faults: Faults; more?: MoreEndpoints },
) {
  async function call(path: string, endpoint: AnyEndpoint, request: FastifyRequest, gone: AbortSignal) {
    let session: Session | undefined
    const { fields, files } = await read(request, endpoint, userid => {
      // A form that a browser sends without headers names its sender in its fields.
      session = findSession(house.db, clock(), request.headers['x-user-id'] ?? userid)
      admit(endpoint, session, userid)
    })
    const body = endpoint.body.safeParse(fields)
    if (!body.success) throw new Refusal(body.error.issues.map(issue => issue.message).join('；'))

    const base = `${request.protocol}://${request.host}/cdn/`
    const context: Context = {
      ...house,
      session,
      files,
      gone,
      now: clock(),
      get user() {
        if (!session) throw new Refusal('登录已过期，请重新登录', 600)
        return session
      },
      address: path => (path && !/^https?:/.test(path) ? base + path : path),
      path: address => pathOf(address) ?? address,
    }
    const handler = { ...handlers, ...more?.handlers }[path] as Handler<AnyEndpoint>
    return handler(body.data, context)
  }

  for (const [path, endpoint] of Object.entries<AnyEndpoint>({ ...contract, ...more?.contract }))
    server.route({
      method: endpoint.method ?? 'POST',
      url: path,
      async handler(request, reply) {
        const gone = new AbortController()
        reply.raw.on('close', () => gone.abort())
        const fault = faults.meet(path)
        if (fault?.delay) await sleep(fault.delay, undefined, { ref: false })
        await fault?.until
        if (gone.signal.aborted) return reply.hijack()
        if (fault?.answer) {
          const { status = 200, body } = fault.answer
          return reply
            .code(status)
            .type(typeof body === 'string' ? 'text/html' : 'application/json')
            .send(body)
        }
        const work = () => call(path, endpoint, request, gone.signal)
        if (endpoint.streams) return stream(reply, gone.signal, work as () => Promise<AsyncIterable<string>>, fault)

        const result = await work().then(
          result => (typeof result === 'string' ? result : { code: 200, status: 'SUCCESS', ...(result as object) }),
          refuse,
        )
        if (fault?.loseAnswer) {
          reply.hijack()
          return request.raw.socket.destroy()
        }
        if (typeof result === 'string') reply.type('text/plain; charset=utf-8')
        return result
      },
    })
}
