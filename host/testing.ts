import type { BodyOf, Path, ReplyOf } from '../api'
import { startHost, type HostOptions } from './server'
import { openSession } from './sessions'

/** A host of a test's own: empty, on a free port, with a clock that stands still until the test moves it. */
export async function testHost(options: HostOptions & { now?: string | number } = {}) {
  let now = new Date(options.now ?? '2026-05-20T10:00:00+08:00').getTime()
  const said: string[] = []
  const host = await startHost({ clock: () => now, say: line => said.push(line), ...options })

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
    /** A signed-in account; answers its credential. */
    signUp(phonenumber = '13800138000') {
      host.db.run('INSERT OR IGNORE INTO account (phonenumber, created_at) VALUES (?, ?)', phonenumber, now)
      const { id } = host.db.get<{ id: number }>('SELECT id FROM account WHERE phonenumber = ?', phonenumber)!
      return openSession(host.db, now, id)
    },
  }
}

export type TestHost = Awaited<ReturnType<typeof testHost>>
