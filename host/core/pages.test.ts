import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { endpoint } from '../../api/endpoint'
import type { Handlers } from './context'
import { testHost, type TestHost } from '../testing'

let app: string
let host: TestHost
beforeAll(async () => {
  app = await mkdtemp(join(tmpdir(), 'tabiro-app-'))
  await mkdir(join(app, 'assets'))
  await writeFile(join(app, 'index.html'), '<title>app</title>')
  await writeFile(join(app, 'assets/main.js'), 'start()')
  await writeFile(join(app, 'assets/main.js.gz'), gzipSync('start()'))
  // What the host takes its address and its asker for.
  const contract = { '/test/seen': endpoint({}).replies<{ from: string; picture: string }>() }
  const handlers: Handlers<typeof contract> = {
    '/test/seen': (_, { from, address }) => ({ from, picture: address('cat.png') }),
  }
  host = await testHost({ app, more: { contract, handlers } })
})
afterAll(async () => {
  await host.close()
  await rm(app, { recursive: true })
})

test.each([
  ['/', 200, 'app'],
  ['/qy/app?invite_code=ABC', 200, 'app'],
  ['/qy/redeem?code=a.b', 200, 'app'],
  ['/pages/login/login?channel_code=x', 200, 'app'],
  ['/tabiro/user-agreement', 200, '用户协议'],
  ['/tabiro/user-privacy-policy', 200, '隐私政策'],
  ['/download', 200, '下载 Tabiro'],
  ['/assets/old.js', 404, '请求地址不存在'],
  ['/account_sys/unknown', 404, '请求地址不存在'],
  ['/cdn/photos/unknown', 404, '请求地址不存在'],
])('%s answers %i: %s', async (path, status, text) => {
  const response = await fetch(host.url + path)
  expect(response.status).toBe(status)
  expect(await response.text()).toContain(text)
})

test('files that never change are kept, compressed as they lie there; pages are asked for again', async () => {
  const script = await fetch(`${host.url}/assets/main.js`)
  expect(script.headers.get('content-encoding')).toBe('gzip')
  expect(script.headers.get('cache-control')).toContain('immutable')
  expect(script.headers.get('content-type')).toContain('javascript')
  expect(await script.text()).toBe('start()')
  for (const path of ['/', '/qy/app'])
    expect((await fetch(host.url + path)).headers.get('cache-control')).toBe('no-cache')
})

test('behind a proxy on its own machine, the host goes by what that says', async () => {
  const headers = {
    'x-forwarded-proto': 'https',
    'x-forwarded-host': 'home.lan:8444',
    'x-forwarded-for': '10.0.0.7',
    'x-user-id': host.signUp(),
    'content-type': 'application/json',
  }
  const response = await fetch(`${host.url}/test/seen`, { method: 'POST', headers, body: '{}' })
  const seen = { from: '10.0.0.7', picture: 'https://home.lan:8444/cdn/cat.png' }
  expect(await response.json()).toMatchObject(seen)
  // The community has the next port there, too.
  const community = host.url.replace(/\d+$/, port => String(Number(port) + 1))
  const page = await fetch(`${community}/pages/login/login`, { headers, redirect: 'manual' })
  expect(page.headers.get('location')).toBe('https://home.lan:8443/pages/login/login')
})
