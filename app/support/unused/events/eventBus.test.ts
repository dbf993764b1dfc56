/*
 * Checks the bus for order, removal and failure: who hears an event when listeners come and go
 * while it is being told, and what an asynchronous rejection leaves behind.
 */
import { expect, test } from 'vitest'
import { EventBus, type ListenerFailure } from './eventBus'

test('listeners hear in their order, each for itself, and only while they want to', async () => {
  const bus = new EventBus<{ meow: string }>()
  const heard: string[] = []
  const note = (name: string) => (said: string) => void heard.push(`${name} ${said}`)
  bus.on('meow', note('second'))
  const stop = bus.on('meow', note('third'))
  bus.once(
    'meow',
    said => {
      note('first')(said)
      stop()
      bus.on('meow', note('late'))
      // Told while it is told: who wanted to hear it once has heard it.
      if (said === '1') bus.emit('meow', '2')
    },
    { priority: 10 },
  )
  expect(bus.emit('meow', '1')).toBe(true)
  // The nested '2' runs to its end before '1' goes on to second. Third was stopped, and late isn't
  // in the list that '1' began with.
  expect(heard).toEqual(['first 1', 'second 2', 'late 2', 'second 1'])

  bus.removeAllListeners('meow')
  bus.on('meow', () => Promise.reject(new Error('嘶')))
  const failures: ListenerFailure[] = []
  const errorHandler = (_: unknown, failure: ListenerFailure) => failures.push(failure)
  expect(await bus.emitAsync('meow', '3', { errorHandler })).toBe(false)
  expect(failures).toMatchObject([{ event: 'meow', error: '嘶', data: '3' }])
  // Removing all listeners dropped the earlier counts.
  expect(bus.getEventStats('meow').count).toBe(1)
})
