import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BodyOf, Path, ReplyOf } from '../api'
import { startHost, type HostOptions } from './server'
import { accountOf } from './account/accounts'
import { cost } from './account/password'
import { addFamily, addMember, ownedFamily } from './family/families'
import { endSession, openSession } from './core/sessions'

cost.N = 1024

/** As much of a JPG as tells its size; what follows makes it another one. */
export const jpeg = (more: string | Uint8Array<ArrayBuffer> = '') =>
  new Blob([Uint8Array.of(0xff, 0xd8, 0xff, 0xc0, 0, 8, 8, 0, 1, 0, 1), more])

/** A host of a test's own: empty, on a free port, with a clock that stands still until the test moves it. */
export async function testHost(options: HostOptions & { now?: string | number } = {}) {
  let now = new Date(options.now ?? '2026-05-20T10:00:00+08:00').getTime()
  const said: string[] = []
  const settings = { writingPace: 0, ...options.settings }
  const host = await startHost({ clock: () => now, say: line => said.push(line), ...options, settings })

  async function post<P extends Path>(path: P, body: Omit<BodyOf<P>, 'userid'>, token?: string) {
    const response = await fetch(host.url + path, {
      method: 'POST',
      headers: { 'content-type': 'application/json', ...(token && { 'x-user-id': token }) },
      body: JSON.stringify(token ? { userid: token, ...body } : body),
    })
    return (await response.json()) as ReplyOf<P>
  }

  return {
    ...host,
    post,
    /** What the host printed for the person at its terminal. */
    said,
    get now() {
      return now
    },
    /** Moves the clock on. */
    pass(milliseconds: number) {
      now += milliseconds
    },
    /** Signs an account in, which is created when there is none; answers its credential. */
    signUp: (phonenumber = '13800138000') => openSession(host.db, now, accountOf(host.db, now, phonenumber).id),
    /** Signs a member in to the family of an owner, whose pets it shares; answers the family credential. */
    visitFamily(owner = '13800138000', member = '13900139000') {
      const [ownerId, memberId] = [owner, member].map(phonenumber => accountOf(host.db, now, phonenumber).id)
      const family = ownedFamily(host.db, ownerId!) ?? addFamily(host.db, now, ownerId!, '我的家庭')!
      addMember(host.db, now, family, memberId!)
      return openSession(host.db, now, memberId!, family)
    },
    /** From now on the host no longer knows this credential. */
    expire: (token: string) => endSession(host.db, token, now),
  }
}

export type TestHost = Awaited<ReturnType<typeof testHost>>

/**
 * The small household with which a host begins: 布丁 and 年糕, three months of their diary, a cupboard, an account book.
 * It is the same every time, on New Year's Eve.
 */
export async function testHousehold(options: HostOptions = {}) {
  const folder = await mkdtemp(join(tmpdir(), 'tabiro-'))
  const host = await testHost({ ...options, folder, now: '2026-12-31T21:45:00+08:00' })
  const { close } = host
  return Object.assign(host, { close: () => close().then(() => rm(folder, { recursive: true })) })
}
