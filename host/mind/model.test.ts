import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { languageModel } from './model'
import { apart, whole, type Said } from './thoughts'

let status = 200
let asked: { key?: string; body: unknown }
const server = createServer(async (request, response) => {
  const body = Buffer.concat(await request.toArray()).toString()
  asked = { key: request.headers.authorization, body: JSON.parse(body) }
  response.writeHead(status)
  const lines = ['今天', '喝水了'].map(content => `data: ${JSON.stringify({ choices: [{ delta: { content } }] })}\n\n`)
  const bytes = Buffer.from(`: hello\n\n${lines.join('')}data: {"choices":[]}\n\ndata: [DONE]\n\n`)
  // Cut in the middle of lines and of characters.
  for (let at = 0; at < bytes.length; at += 7) response.write(bytes.subarray(at, at + 7))
  response.end()
})
beforeEach(() => new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve)))
afterEach(() => new Promise(resolve => server.close(resolve)))

test('an answer arrives whole, however the network cuts it, and a failure is said kindly', async () => {
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/v1/chat/completions`
  const model = languageModel({ url, name: 'small', key: 'secret' })
  const messages = [{ role: 'user' as const, content: '喝水了吗' }]
  expect(await whole(model(messages))).toBe('今天喝水了')
  expect(asked).toEqual({ key: 'Bearer secret', body: { model: 'small', messages, stream: true } })
  status = 500
  await expect(whole(model(messages))).rejects.toThrow('智能服务暂时无法使用，请稍后重试')
})

test('what a model thinks aloud is no part of its answer, however it is cut', async () => {
  async function* answer() {
    const said = '<think>主人问喝水。先看日记\n</think>\n\n喝了80ml，体重<5kg够了'
    for (let at = 0; at < said.length; at += 3) yield said.slice(at, at + 3)
  }
  expect(await whole(answer())).toBe('喝了80ml，体重<5kg够了')
  const bits: Said[] = []
  for await (const said of apart(answer())) bits.push(said)
  const thoughts = bits.flatMap(said => ('thought' in said ? said.thought : []))
  expect(thoughts).toContain('主人问喝水')
  expect(thoughts.at(-1)).toBe('先看日记')
})
