import { spawn, type ChildProcess } from 'node:child_process'
import { createServer } from 'node:net'
import type { findWebkit } from '../../scripts/webkit.mjs'

/** How the protocol names an element. */
export type Reference = Record<string, string>

/** A screen that nobody looks at, and on it a driver that opens browsers. They stand for all tests of one worker. */
export async function startDriver({ driver, screen }: NonNullable<ReturnType<typeof findWebkit>>) {
  const xvfb = spawn(screen, ['-displayfd', '3', '-screen', '0', '900x900x24', '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  })
  const display = await new Promise<string>(resolve =>
    xvfb.stdio[3]!.once('data', number => resolve(`:${String(number).trim()}`)),
  )
  const port = await freePort()
  const server = spawn(driver, [`--port=${port}`], {
    stdio: 'ignore',
    // Drawn in layers, a page takes seconds to appear where there is no graphics card.
    env: { ...process.env, DISPLAY: display, TZ: 'Asia/Shanghai', WEBKIT_DISABLE_COMPOSITING_MODE: '1' },
  })
  const url = `http://127.0.0.1:${port}`
  while (!(await fetch(`${url}/status`).catch(() => undefined))) await new Promise(resolve => setTimeout(resolve, 50))
  return { url, stop: () => [server, xvfb].forEach((child: ChildProcess) => child.kill()) }
}

const freePort = () =>
  new Promise<number>(resolve => {
    const server = createServer().listen(0, '127.0.0.1', () => {
      const { port } = server.address() as { port: number }
      server.close(() => resolve(port))
    })
  })

/** One browser, as the protocol has it: https://www.w3.org/TR/webdriver2 */
export async function openSession(driver: string) {
  async function call<T>(method: 'GET' | 'POST' | 'DELETE', path: string, body?: object): Promise<T> {
    const request = { method, body: body && JSON.stringify(body) }
    const answer = await fetch(driver + path, request)
    const { value } = (await answer.json()) as { value: T & { error?: string; message?: string } }
    if (value?.error) throw new Error(`${value.error}: ${value.message}`)
    return value
  }
  const { sessionId } = await call<{ sessionId: string }>('POST', '/session', { capabilities: {} })
  const post = <T = null>(path: string, body: object = {}) => call<T>('POST', `/session/${sessionId}${path}`, body)
  return {
    post,
    get: <T>(path: string) => call<T>('GET', `/session/${sessionId}${path}`),
    end: () => call('DELETE', `/session/${sessionId}`),
  }
}
export type Session = Awaited<ReturnType<typeof openSession>>
