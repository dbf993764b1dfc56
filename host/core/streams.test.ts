import { stat } from 'node:fs/promises'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { z } from 'zod'
import { endpoint } from '../../api/endpoint'
import { Refusal, type Handlers } from './context'
import { testHost, type TestHost } from '../testing'

const contract = {
  '/test/tell': endpoint({ story: z.array(z.string()) }, { files: 'images' }).streams<string>(),
}
/** How many stories came to their end, because they were told or nobody listened any more. */
let told: number
/** What was heard so far. Where a test counts it, each line waits until the one before has arrived. */
let heard: string[] | undefined
const handlers: Handlers<typeof contract> = {
  async *'/test/tell'({ story }, { files }) {
    try {
      const sizes = files.map(async ({ name, path }) => `${name}: ${(await stat(path)).size}`)
      const lines = [...(await Promise.all(sizes)), ...story]
      for (const [index, line] of lines.entries()) {
        if (heard) await vi.waitUntil(() => heard!.length === index)
        if (line === 'limit') throw new Refusal('今天讲完了', 51002)
        yield line
      }
    } finally {
      told++
    }
  },
}

let host: TestHost
let userid: string
beforeEach(async () => {
  told = 0
  heard = undefined
  host = await testHost({ more: { contract, handlers } })
  userid = host.signUp()
})
afterEach(() => host.close())

/** Asks as a browser does that sends a form and nothing else. */
function ask(story: string[], pictures: Record<string, string> = {}, data: object = { userid, story }) {
  const body = new FormData()
  body.append('data', JSON.stringify(data))
  for (const [name, text] of Object.entries(pictures)) body.append('images', new Blob([text]), name)
  return fetch(`${host.url}/test/tell`, { method: 'POST', body })
}

test('lines come while there are more to come, each in one piece', async () => {
  heard = []
  const response = await ask(['一\n二', '三'], { 'a.png': 'cat', 'b.png': 'kitten' })
  // A proxy is to hand them on as they come.
  expect(response.headers.get('x-accel-buffering')).toBe('no')
  for await (const piece of response.body!.pipeThrough(new TextDecoderStream())) heard.push(piece)
  expect(heard).toEqual(['a.png: 3\n', 'b.png: 6\n', '一\\n二\n', '三\n'])
})

test('a refusal is a status before the first line, and a line after it', async () => {
  const late = await ask(['从前', 'limit', '完'])
  expect(await late.text()).toBe('从前\n[ERROR]51002|今天讲完了\n')
  for (const [response, status, code] of [
    [await ask(['limit']), 403, 51002],
    [await ask([], { 'a.png': 'cat' }, { story: [] }), 403, 600],
    [await ask([], {}, { userid }), 400, 400],
  ] as const) {
    expect(response.status).toBe(status)
    expect(await response.json()).toMatchObject({ code, error_msg: expect.any(String) })
  }
})

test('a reader who goes away ends the answer; a fault breaks it off', async () => {
  host.faults.add({ path: '/test/tell', times: 1, pace: 1 })
  const endless = Array.from({ length: 100_000 }, () => '喵')
  const leaving = new AbortController()
  const response = await fetch(`${host.url}/test/tell`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'x-user-id': userid },
    body: JSON.stringify({ story: endless }),
    signal: leaving.signal,
  })
  expect(told).toBe(0)
  leaving.abort()
  await expect(response.text()).rejects.toThrow()
  await vi.waitFor(() => expect(told).toBe(1))

  host.faults.add({ path: '/test/tell', cut: 2 })
  heard = []
  const cut = await ask(['一', '二', '三'])
  const listen = async () => {
    for await (const piece of cut.body!.pipeThrough(new TextDecoderStream())) heard!.push(piece)
  }
  await expect(listen()).rejects.toThrow()
  expect(heard[0]).toBe('一\n')
  expect(heard).not.toContain('三\n')
})
