import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { events } from './events'
import { hideLoading, modals, notices, showLoading, showModal, showNotice } from './notices'

declare module './events' {
  interface AppEvents {
    tried: number
  }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a toast outlives the loading overlay, and each stays for its own time', () => {
  showLoading('加载中')
  showNotice({ title: '先', duration: 1000 })
  vi.advanceTimersByTime(900)
  showNotice({ title: '后', duration: 1000 })
  hideLoading()
  expect(notices).toMatchObject({ toast: { title: '后' }, loading: undefined })
  vi.advanceTimersByTime(900)
  expect(notices.toast?.title).toBe('后')
  vi.advanceTimersByTime(100)
  expect(notices.toast).toBeUndefined()
})

test('dialogs wait for each other, and a second answer changes nothing', async () => {
  const first = showModal({ content: '一' })
  const second = showModal({ content: '二' })
  const { answer } = modals[0]!
  answer(true)
  answer(false)
  expect(await first).toBe(true)
  expect(modals.map(modal => modal.content)).toEqual(['二'])
  modals[0]!.answer(false)
  expect(await second).toBe(false)
})

test('a failing listener doesn’t keep others from hearing, and one that left hears nothing', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const heard: string[] = []
  const leave = events.on('tried', () => leave())
  events.on('tried', () => {
    throw new Error('mine')
  })
  events.on('tried', count => {
    heard.push(`a${count}`)
    events.on('tried', late)
  })
  const late = (count: number) => heard.push(`late${count}`)
  events.emit('tried', 1)
  events.off('tried', late)
  events.emit('tried', 2)
  expect(heard).toEqual(['a1', 'a2'])
})
