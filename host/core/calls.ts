import { rm } from 'node:fs/promises'
import { setTimeout as sleep } from 'node:timers/promises'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { contract, type Contract } from '../../api'
import type { AnyEndpoint, Endpoints } from '../../api/endpoint'
import { admit } from './access'
import { originOf, refuse, refuseByStatus, stream } from './answers'
import { Refusal, type Context, type Handler, type Handlers, type Session, type UploadedFile } from './context'
import type { Faults } from '../faults'
import { receive, takeJson } from './reading'
import { callsOnce } from './sendings'
import { findSession } from './sessions'
import { timeIn } from './time'
import { takeTurns } from './turns'

/** Endpoints beside the app's own, with which a test tries what no feature uses yet. */
export interface MoreEndpoints {
  contract: Endpoints
  handlers: Handlers<Endpoints>
}

interface Ways {
  house: Pick<
    Context,
    | 'db'
    | 'time'
    | 'settings'
    | 'model'
    | 'speech'
    | 'uploads'
    | 'secrets'
    | 'witnesses'
    | 'say'
    | 'keep'
    | 'path'
    | 'read'
  >
  handlers: Handlers<Contract>
  clock: () => number
  faults: Faults
  /** A new place for a file that comes in. */
  aside: () => string
  /** Hears of each file that somebody has kept here. */
  kept: (accountId: number, path: string) => void
  more?: MoreEndpoints
}

/** Answers every endpoint of the contract. */
export function answerCalls(server: FastifyInstance, { house, handlers, clock, faults, aside, kept, more }: Ways) {
  const { db } = house
  const once = callsOnce(db)
  const inTurn = takeTurns()
  takeJson(server)

  async function call(
    path: string,
    endpoint: AnyEndpoint,
    request: FastifyRequest,
    { files, gone }: Pick<Context, 'files' | 'gone'>,
  ) {
    let session: Session | undefined
    const sender = request.headers['x-user-id']
    const read = await receive(request, endpoint, {
      files,
      aside,
      admit(userid) {
        // A form that a browser sends without headers names its sender in its fields.
        session = findSession(db, clock(), sender ?? userid)
        admit(endpoint, request, session, userid)
      },
    })
    const origin = originOf(request)
    const place = request.headers['x-time-zone']
    const answer = () => {
      const body = read()
      const context: Context = {
        ...house,
        time: timeIn(typeof place === 'string' ? place : undefined, house.time),
        ownTime: house.time,
        session,
        files,
        gone,
        now: clock(),
        get user() {
          if (!session) throw new Refusal('登录已过期，请重新登录', 600)
          return session
        },
        async keep(place, file) {
          const path = await house.keep(place, file)
          if (session) kept(session.accountId, path)
          return path
        },
        from: request.ip,
        origin,
        address: path => (path && !/^https?:/.test(path) ? `${origin}/cdn/${path}` : path),
      }
      const handler = { ...handlers, ...more?.handlers }[path] as Handler<AnyEndpoint>
      const work = () => handler(body, context)
      if (endpoint.streams) return work()
      const key = String(request.headers['idempotency-key'] ?? '').slice(0, 100)
      if (endpoint.writes || endpoint.notes === 'once')
        return once({ accountId: session?.accountId, now: context.now, key, notes: !endpoint.writes }, work)
      return endpoint.open || endpoint.notes ? work() : db.reading(work)
    }
    const who = findSession(db, clock(), sender)?.accountId ?? request.ip
    const result = await inTurn(who, answer)
    if (endpoint.streams) return settled(who, result as AsyncIterable<string>)
    await db.settled()
    return result
  }

  /** Nobody hears of a change that a power cut could still undo. */
  async function* settled(who: number | string, answer: AsyncIterable<string>) {
    const lines = answer[Symbol.asyncIterator]()
    try {
      for (;;) {
        // Several may be read at once, and wait for each word.
        const { coming } = await inTurn(who, () => ({ coming: lines.next() }))
        const { done, value } = await coming
        if (done) return
        await db.settled()
        yield value
      }
    } finally {
      // Also when nobody reads it to its end.
      await lines.return?.()
    }
  }

  for (const [path, endpoint] of Object.entries<AnyEndpoint>({ ...contract, ...more?.contract }))
    server.route({
      method: endpoint.method ?? 'POST',
      url: path,
      async handler(request, reply) {
        const leaving = new AbortController()
        const gone = leaving.signal
        reply.raw.on('close', () => leaving.abort())
        const fault = faults.meet(path)
        if (fault?.delay) await sleep(fault.delay, undefined, { ref: false })
        await fault?.until
        if (gone.aborted) return reply.hijack()
        if (fault?.answer) {
          const { status = 200, body } = fault.answer
          return reply
            .code(status)
            .type(typeof body === 'string' ? 'text/html' : 'application/json')
            .send(body)
        }

        const files: UploadedFile[] = []
        const work = () => call(path, endpoint, request, { files, gone })
        try {
          if (endpoint.streams) return await stream(reply, gone, work as () => Promise<AsyncIterable<string>>, fault)
          if (endpoint.sends) {
            const file = await work().catch((error: unknown) => refuseByStatus(reply, error))
            return Buffer.isBuffer(file)
              ? reply.type(endpoint.sends).header('cache-control', 'no-store').send(file)
              : file
          }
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
        } finally {
          for (const file of files) await rm(file.path, { force: true })
        }
      },
    })
}
