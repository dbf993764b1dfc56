/*
 * Runs the adapter against a real socket server on this machine, which sends published messages
 * back to their subscribers. The test connects, cuts the line from the server's side and expects
 * the same messages before and after, each handler hearing each one once.
 */
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket, WebSocketServer } from 'ws'
import { SocketAdapter } from './socketAdapter'

/** Tells whatever is published to everybody who subscribed, once for each subscription. */
let server: WebSocketServer
beforeAll(async () => {
  // The adapter takes WebSocket from the global scope, so the one from ws has to stand there
  // first.
  vi.stubGlobal('WebSocket', WebSocket)
  // Port 0 lets the system pick a free one; the test reads it from the server later.
  server = new WebSocketServer({ port: 0, host: '127.0.0.1', path: '/mqtt' })
  server.on('connection', client => {
    const topics: string[] = []
    client.on('message', data => {
      const { type, topic, payload } = JSON.parse(String(data))
      if (type === 'SUBSCRIBE') topics.push(topic)
      if (type !== 'PUBLISH') return
      // Not JSON, so the adapter has to get past it before every real message.
      client.send('not for you')
      // Compares first letters only, so "chatroom" comes back as well and the adapter's own filter
      // has to reject it.
      for (const each of topics) if (each[0] === topic[0]) client.send(JSON.stringify({ type, topic, payload }))
    })
  })
  await new Promise(resolve => server.once('listening', resolve))
})
afterAll(() => {
  vi.unstubAllGlobals()
  server.close()
})

test('a connection that gets lost comes back by itself, and each message is heard once', async () => {
  const adapter = new SocketAdapter()
  const heard: string[] = []
  const hear = (name: string) => (topic: string, payload: unknown) => void heard.push(`${name} ${topic} ${payload}`)
  // Subscribes at each opening with the same function, which must not make it hear twice. first is
  // declared below, but this runs only later.
  const opened = vi.fn<() => void>(() => void adapter.subscribe('chat/#', first))
  const first = hear('first')
  expect(adapter.publish('chat/7', '在吗')).toBe(false)

  adapter.onConnect(opened)
  const { port } = server.address() as AddressInfo
  await adapter.connect({ broker: '127.0.0.1', port, username: 'me', password: 'secret' })
  adapter.subscribe('chat/#', hear('second'))
  adapter.subscribe('orders/+/status', hear('third'))

  const say = async () => {
    heard.length = 0
    for (const topic of ['chat', 'chatroom', 'orders/7/status/x', 'orders/7/status']) adapter.publish(topic, '喵')
    // The last topic published is the one to wait for: messages arrive in order, so the others are
    // through by then.
    await vi.waitFor(() => expect(heard).toContain('third orders/7/status 喵'))
    expect(heard).toEqual(['first chat 喵', 'second chat 喵', 'third orders/7/status 喵'])
  }
  await say()
  server.clients.forEach(client => client.terminate())
  // The first pause is 1000 * 2 ** 1, two seconds, which is longer than waitFor waits by default.
  await vi.waitFor(() => expect(opened).toHaveBeenCalledTimes(2), { timeout: 10_000 })
  await say()

  adapter.disconnect()
  expect([adapter.getConnectionStatus(), adapter.publish('chat', '喵')]).toEqual([false, false])
})
