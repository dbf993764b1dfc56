import { expect, test, vi } from 'vitest'
import type { Ref } from 'vue'
import { appShown } from '../../platform/lifecycle'
import { getMemoryManager, MemoryManager } from './memoryManager'
import { repeatWhileShown } from './repeatWhileShown'

vi.mock('../../platform/lifecycle', async () => ({ appShown: (await import('vue')).ref(true) }))
const shown = appShown as Ref<boolean>

test('a timer rests while the app is behind another one, and ends for good', () => {
  vi.useFakeTimers()
  const job = vi.fn<() => void>()
  const end = repeatWhileShown(job, 1000)
  vi.advanceTimersByTime(2000)
  shown.value = false
  vi.advanceTimersByTime(60_000)
  expect(job).toHaveBeenCalledTimes(2)
  shown.value = true
  vi.advanceTimersByTime(1000)
  expect(job).toHaveBeenCalledTimes(3)
  expect(getMemoryManager().getMemoryStats().timers).toBe(1)
  end()
  vi.advanceTimersByTime(5000)
  expect(job).toHaveBeenCalledTimes(3)
  expect(getMemoryManager().getMemoryStats().timers).toBe(0)
  vi.useRealTimers()
})

test('ends everything once, whatever fails on the way, and takes nothing more', () => {
  const manager = new MemoryManager()
  const done: string[] = []
  for (let i = 0; i < 11; i++) manager.registerTimer(() => done.push('timer'))
  manager.registerCleanupCallback(() => {
    throw new Error()
  })
  manager.registerCleanupCallback(() => done.push('last'))
  expect(manager.checkMemoryLeaks().warnings).toEqual(['定时器数量过多: 11'])
  manager.cleanup()
  manager.cleanup()
  manager.registerTimer(() => {})
  expect(done).toEqual([...Array<string>(11).fill('timer'), 'last'])
  expect(manager.getMemoryStats()).toEqual({ timers: 0, listeners: 0, cleanupCallbacks: 0, isDestroyed: true })
})
