import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as sleep } from 'node:timers/promises'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { languageModel } from './model'
import { apart, sensibly, whole, type Said } from './thoughts'

let asked: { key?: string; body: unknown }
let says: { status?: number; body: string }
const server = createServer(async (request, response) => {
  const body = Buffer.concat(await request.toArray()).toString()
  asked = { key: request.headers.authorization, body: JSON.parse(body) }
  response.writeHead(says.status ?? 200)
  const bytes = Buffer.from(says.body)
  // Cut in the middle of lines and of characters.
  for (let at = 0; at < bytes.length; at += 7) response.write(bytes.subarray(at, at + 7))
  response.end()
})
beforeEach(() => new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve)))
afterEach(() => new Promise(resolve => server.close(resolve)))

const messages = [{ role: 'user' as const, content: '喝水了吗' }]
const ask = () => {
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/v1/chat/completions`
  return whole(languageModel({ url, name: 'small', key: 'secret' })(messages))
}
const bit = (content: string) => `data: ${JSON.stringify({ choices: [{ delta: { content } }] })}\n\n`

test('an answer arrives whole, however the network cuts it', async () => {
  says = { body: `: hello\n\n${bit('今天')}${bit('喝水了')}data: {"choices":[]}\n\ndata: [DONE]\n\n` }
  expect(await ask()).toBe('今天喝水了')
  expect(asked).toEqual({ key: 'Bearer secret', body: { model: 'small', messages, stream: true } })
  says = { body: JSON.stringify({ choices: [{ message: { content: '一次\n说完' } }] }, null, 2) }
  expect(await ask()).toBe('一次\n说完')
})

test.each([
  ['a status', { status: 500, body: 'no' }, '智能服务暂时无法使用，请稍后重试'],
  [
    'an error after the first words',
    { body: `${bit('不能')}data: {"error":{"message":"overloaded"}}\n\n` },
    '智能服务',
  ],
  ['a page', { body: '<html>Welcome</html>' }, '没有收到回答，请重试'],
  ['nothing', { body: '' }, '没有收到回答，请重试'],
])('a failure is no answer: %s', async (_, answer, text) => {
  says = answer
  await expect(ask()).rejects.toThrow(text)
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

test('nobody waits longer than ten seconds for a model that is silent', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  async function* answer(silence: AbortSignal) {
    yield { thought: '想一想' }
    await sleep(60_000, undefined, { signal: silence })
    yield { text: '好了' }
  }
  const said = sensibly(answer)
  await said.next()
  const failure = expect(said.next()).rejects.toThrow()
  await vi.advanceTimersByTimeAsync(10_000)
  await failure
  vi.useRealTimers()
})
