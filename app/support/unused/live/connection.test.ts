/*
 * Drives the manager through lost and returning networks under fake timers, and checks which
 * events are told, how often, and the status at the end.
 */
import { expect, test, vi } from 'vitest'
import type { Ref } from 'vue'
import { getCustomerServiceManager } from './customerServiceManager'

/**
 * Hoisted because vi.mock runs before the imports, and its factory needs this ref.
 */
const network = await vi.hoisted(async () => (await import('vue')).ref(true) as Ref<boolean>)
vi.mock('../../../platform/system', async original => ({ ...(await original<object>()), connected: network }))

test('when the network comes back it tries five times, and then waits until somebody asks', async () => {
  vi.useFakeTimers()
  const manager = getCustomerServiceManager()
  const told: string[] = []
  manager.on('connection_lost', () => told.push('lost'))
  manager.on('reconnection_attempt', ({ attempt }) => told.push(`${attempt}`))
  manager.on('connection_failed', ({ error, code }) => told.push(`${error} ${code}`))
  const goAndCome = async () => {
    network.value = false
    network.value = true
    // Long enough for the pauses between all five attempts.
    await vi.advanceTimersByTimeAsync(70_000)
  }
  await goAndCome()
  const all = ['lost', '1', '2', '3', '4', '5', '重连失败，已达到最大尝试次数 1002']
  expect(told).toEqual(all)
  await goAndCome()
  // The attempts are used up and the status is already failed, so neither a sixth attempt nor a
  // second connection_failed is told.
  expect(told).toEqual([...all, 'lost'])
  expect(manager.getConnectionStatus()).toBe('failed')

  network.value = false
  expect(await manager.manualReconnect()).toBe(false)
  network.value = true
  expect(await manager.manualReconnect()).toBe(true)
  expect([told.at(-1), manager.getConnectionStatus()]).toEqual(['1', 'disconnected'])
  manager.destroy()
  vi.useRealTimers()
})
