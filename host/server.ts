import { existsSync, renameSync, rmSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import multipart from '@fastify/multipart'
import fastify, { type FastifyReply } from 'fastify'
import { openDoors } from './core/access'
import { deleteDueAccounts } from './account/accounts'
import type { Witnesses } from './account/links'
import { Secrets } from './account/secrets'
import { refuse } from './core/answers'
import { compressAnswers } from './core/compress'
import { answerCalls, type MoreEndpoints } from './core/calls'
import type { HostSettings } from './core/context'
import { Database } from './core/database'
import { Faults } from './faults'
import { handlers, routes, tables } from './features'
import { openFiles } from './core/files'
import { fillHousehold } from './household'
import type { Model } from './mind/model'
import type { Speech } from './mind/speech'
import { openNextPort } from './core/nextPort'
import { renewSendings } from './core/sendings'
import { servePages } from './core/pages'
import { MAX_FILE_BYTES, waitForBodies } from './core/reading'
import { hostTime } from './core/time'
import { startStock } from './stock'
import { takePuts } from './uploads/puts'
import { noteUpload, Uploads } from './uploads/store'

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
  speech?: Speech
  /** Takes what is meant for the person at the terminal. */
  say?: (line: string) => void
  more?: MoreEndpoints
}

export type Host = Awaited<ReturnType<typeof startHost>>

const HOUR = 60 * 60_000

function openDatabase(path: string) {
  const db = new Database(path)
  db.create(tables.join('\n'))
  renewSendings(db)
  return db
}

export async function startHost(options: HostOptions = {}) {
  const folder = resolve(options.folder ?? (await mkdtemp(join(tmpdir(), 'tabiro-'))))
  const clock = options.clock ?? Date.now
  const time = hostTime(options.timeZone ?? 'Asia/Shanghai')
  const files = openFiles(folder)
  const file = join(folder, 'tabiro.db')
  if (options.folder && !existsSync(file)) {
    // Put there in one move: the first household is whole or not there at all.
    const db = openDatabase(':memory:')
    await fillHousehold({ db, time, keep: files.keep, now: clock() }, options.password ?? 'tabiro2026')
    const draft = files.aside()
    await db.copyTo(draft)
    db.close()
    if (!existsSync(file)) {
      // What an earlier file left behind isn't this one's.
      for (const rest of ['-wal', '-shm']) rmSync(file + rest, { force: true })
      renameSync(draft, file)
    }
  }
  const db = openDatabase(options.folder ? file : ':memory:')
  startStock(db, clock())
  const tidy = () => void deleteDueAccounts(db, clock(), files.discard)
  tidy()
  const tidying = setInterval(tidy, HOUR).unref()

  const secrets = new Secrets()
  const faults = new Faults()
  const settings: HostSettings = {
    appVersion: 299,
    mustUpdate: false,
    rotateCredential: false,
    writingPace: 30,
    ...options.settings,
  }

  const server = fastify({
    bodyLimit: 1024 * 1024,
    forceCloseConnections: true,
    // A proxy on this machine says by what address it was asked, and by whom. Nobody else is believed.
    trustProxy: 'loopback',
    // What was called so is left out, and the rest read.
    onProtoPoisoning: 'remove',
    routerOptions: { maxParamLength: 500 },
    frameworkErrors: (error, _request, reply: FastifyReply) => reply.code(400).send(refuse(error)),
  })
  server.removeContentTypeParser('text/plain')
  server.setErrorHandler((error, _request, reply) => reply.code(200).send(refuse(error)))
  await server.register(multipart, { limits: { fileSize: MAX_FILE_BYTES, fields: 10 } })
  waitForBodies(server)
  openDoors(server)
  compressAnswers(server)

  const { witnesses = {}, model, speech, say = () => {}, more } = options
  const uploads = new Uploads(files, clock, db)
  const house = { db, time, settings, secrets, witnesses, model, speech, say, uploads, ...files }
  answerCalls(server, {
    house,
    handlers,
    clock,
    faults,
    aside: files.aside,
    kept: (accountId, path) => noteUpload(db, accountId, path),
    more,
  })
  await takePuts(server, uploads)
  const community = openNextPort(server)
  await servePages(server, { kept: files.kept, app: options.app, routes, appBeside: community.appBeside })

  const reach = options.reach ?? '127.0.0.1'
  if (options.app && !options.port) await community.listenAnywhere(reach)
  else await server.listen({ port: options.port ?? 0, host: reach })
  const address = server.server.address() as { port: number }
  if (options.app && options.port && !(await community.listen(options.port, reach)))
    say(`Port ${address.port + 1} is taken, so the community can't be opened.`)

  async function close() {
    clearInterval(tidying)
    community.close()
    await server.close()
    db.close()
    if (!options.folder) await rm(folder, { recursive: true, force: true })
  }
  let closing: Promise<void> | undefined
  return {
    url: `http://localhost:${address.port}`,
    db,
    faults,
    settings,
    codes: secrets.codes,
    /** Asked twice, it is done once. */
    close: () => (closing ??= close()),
  }
}
