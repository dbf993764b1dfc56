/*
 * Runs `httpRequest` against a real HTTP server on this machine, so that the request is seen as
 * the host gets it and failures come from a live connection. The one server looks up `answer` at
 * each request, so a test sets `answer` before it calls. Some answers echo the request, others
 * stay silent or break off, and the checks then read the result or the error's `kind`.
 */
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { keepFile } from './files'
import { httpRequest } from './requests'

let server: Server
let base: string
let answer: (request: IncomingMessage, response: ServerResponse) => unknown

beforeAll(async () => {
  server = createServer((request, response) => void answer(request, response))
  // Port 0 lets the system pick a free one, which `address()` knows only once listening has begun.
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  base = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterEach(() => vi.unstubAllGlobals())
afterAll(() => {
  server.closeAllConnections()
  server.close()
})

test.each([
  ['JSON', 200, '{"code":200}', { code: 200 }],
  ['a bare text', 200, 'OK', 'OK'],
  ['an error page', 502, '<h1>Bad gateway</h1>', '<h1>Bad gateway</h1>'],
  ['nothing', 600, '', ''],
])('%s is an answer, whatever the status', async (_, status, body, data) => {
  answer = (_, response) => response.writeHead(status).end(body)
  expect(await httpRequest({ url: base })).toMatchObject({ status, data })
})

test('data goes into the query of a GET and the body of a POST', async () => {
  answer = async (request, response) =>
    response.end(JSON.stringify([request.url, request.headers['x-user-id'], await text(request)]))
  // `none` must vanish both ways: the query filters undefined values out, and `JSON.stringify`
  // drops them.
  const data = { name: '咪 & 咪', id: 1, none: undefined }
  const header = { 'x-user-id': 'me' }
  expect((await httpRequest({ url: `${base}/a?b=1`, data, header })).data).toEqual([
    '/a?b=1&name=%E5%92%AA+%26+%E5%92%AA&id=1',
    'me',
    '',
  ])
  expect((await httpRequest({ url: `${base}/a`, method: 'POST', data, header })).data).toEqual([
    '/a',
    'me',
    '{"name":"咪 & 咪","id":1}',
  ])
})

test('picked files are sent under names that show what they are', async () => {
  answer = async (request, response) => response.end(await text(request))
  const filePath = keepFile(new Blob(['picture'], { type: 'image/jpeg' }))
  // Both parts share one name; the form keeps both because `append` adds where `set` would
  // replace.
  const files = [1, 2].map(() => ({ name: 'images', filePath }))
  const { data } = await httpRequest({ url: base, files, data: { petid: 7 } })
  expect(data).toMatch(/name="data"\r\n\r\n{"petid":7}\r\n/)
  expect(String(data).match(/name="images"/g)).toHaveLength(2)
  expect(data).toMatch(/name="images"; filename="\d+\.jpg"\r\ncontent-type: image\/jpeg\r\n\r\npicture\r\n/i)
})

test('what ended a request without an answer is told apart', async () => {
  const silent = () => {}
  const user = new AbortController()
  answer = silent
  await expect(httpRequest({ url: base, timeout: 20 })).rejects.toMatchObject({ kind: 'timeout' })
  // The status and the first bytes arrive, so `fetch` resolves; the time limit must still cover
  // reading the text.
  answer = (_, response) => response.write('half an ans')
  await expect(httpRequest({ url: base, timeout: 20 })).rejects.toMatchObject({ kind: 'timeout' })
  answer = () => user.abort()
  await expect(httpRequest({ url: base, signal: user.signal })).rejects.toMatchObject({ kind: 'aborted' })
  answer = request => request.socket.destroy()
  await expect(httpRequest({ url: base })).rejects.toMatchObject({ kind: 'network' })
  // The server still cuts the connection; only the flag read before the fetch turns `network` into
  // `offline`.
  vi.stubGlobal('navigator', { onLine: false })
  await expect(httpRequest({ url: base })).rejects.toMatchObject({ kind: 'offline' })

  const asked = vi.fn()
  answer = asked
  // `user` was aborted by an earlier request, so `patiently` throws before `fetch` is reached.
  await expect(httpRequest({ url: base, signal: user.signal })).rejects.toMatchObject({ kind: 'aborted' })
  expect(asked, 'nothing is sent once it was called off').not.toHaveBeenCalled()
})
