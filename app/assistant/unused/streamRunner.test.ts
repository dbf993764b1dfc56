/*
 * Runs the stream functions against the test host, whose model says a single word, through a full
 * answer, a cancelled one and an expired session.
 */
import { expect, test, vi } from 'vitest'
import { credential } from '../../core/session/session'
import { useTestApp } from '../../testing'
import { abortMpDoctorCatStream, startMpDoctorCatStream } from './streamRunner'

const app = useTestApp({
  async *model() {
    yield '喵'
  },
})

test('a question of another page is answered event by event, and not after it was called off', async () => {
  const url = `${app.host.url}/voveruzore_cat/doctor_cat_stream_qa`
  const now_message = { role: 'your', content: '你好' }
  const dataJson = JSON.stringify({ userid: credential(), timestamp: 1_780_000_000, now_message, rag: 0 })
  const [onEvent, onError] = [vi.fn(), vi.fn()]
  await startMpDoctorCatStream({ id: 1, url, dataJson }, { onEvent, onError })
  expect(onEvent.mock.calls.map(([event]) => event.type)).toEqual(['RECORD_ID', 'RESP', 'COMPLETE', 'DONE'])

  // Not awaited yet: the start registers its request before it first waits, so the abort on the
  // next line finds id 2.
  const stopped = startMpDoctorCatStream({ id: 2, url, dataJson }, { onEvent, onError })
  abortMpDoctorCatStream(2)
  await stopped
  // Still the four events of the first question, so the cancelled one reported neither an event
  // nor an error.
  expect([onEvent.mock.calls.length, onError.mock.calls.length]).toEqual([4, 0])

  app.host.expire(credential())
  await startMpDoctorCatStream({ id: 3, url, dataJson }, { onEvent, onError })
  expect(onError).toHaveBeenCalledWith({ code: 600, message: expect.any(String) })
})
