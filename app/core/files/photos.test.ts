/*
 * Sends small pictures through the diary upload to the test host, and checks order, limit,
 * progress and the end at a refusal.
 */
import { expect, test } from 'vitest'
import { keepFile } from '../../platform/files'
import { jpeg } from '../../../host/testing'
import { useTestApp } from '../../testing'
import { uploadDailyDataFiles } from './photos'

const app = useTestApp()
const photo = (mark: number) => keepFile(new Blob([jpeg(String(mark))], { type: 'image/jpeg' }))

test('sends three pictures in their order, to where they can be loaded', async () => {
  const seen: number[] = []
  const addresses = await uploadDailyDataFiles([1, 2, 3, 4].map(photo), {
    onProgress: ({ uploadedCount, total }) => seen.push(uploadedCount, total),
  })
  // The mark is the last character of each file, so reading it back shows which picture lies at
  // which address.
  const marks = await Promise.all(addresses.map(async url => (await (await fetch(url)).text()).at(-1)))
  expect(marks).toEqual(['1', '2', '3'])
  expect(seen).toEqual([1, 3, 2, 3, 3, 3])
})

test('ends with the first picture that is refused', async () => {
  const body = { code: 400, status: 'FAILED', error_msg: '图片太大了' }
  // The first upload passes and the second is refused, so progress is told once and the third
  // never starts.
  app.host.faults.add({ path: '/daily_data/upload_file', skip: 1, answer: { body } })
  let sent = 0
  const upload = uploadDailyDataFiles([1, 2, 3].map(photo), { onProgress: () => sent++ })
  await expect(upload).rejects.toThrow('图片太大了')
  expect(sent).toBe(1)
  expect(app.toasts).toEqual([])
})
