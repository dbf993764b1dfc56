import { expect, test, vi } from 'vitest'
import { credential, switchAccount } from '../../core/session/session'
import { keepFile } from '../../platform/files'
import { jpeg } from '../../../host/testing'
import { useTestApp } from '../../testing'
import { DoctorCatDebug } from './console'
import { debugLog, maskedCredential } from './debugLog'
import { getFeedbackRecords, getFeedbackStats, submitFeedback } from './feedback'

const app = useTestApp()

test('feedback goes out with its picture and is read again page by page', async () => {
  const photo = keepFile(new Blob([jpeg()], { type: 'image/jpeg' }))
  await submitFeedback('字太小了', photo)
  await submitFeedback('很好用')
  const page = await getFeedbackRecords()
  expect(page.records).toMatchObject([{ content: '很好用' }, { content: '字太小了', picUrlList: [expect.any(String)] }])
  expect(getFeedbackStats(page.records)).toMatchObject({ total: 2, submitted: 2, unknown: 0 })
  expect(await getFeedbackRecords(page.lastRecordId)).toMatchObject({ count: 0, lastRecordId: page.lastRecordId })

  await expect(submitFeedback(' '.repeat(3))).rejects.toThrow('请输入反馈内容')
  await expect(submitFeedback('好'.repeat(201))).rejects.toThrow('不能超过200个字符')
  await expect(submitFeedback('好', keepFile(new Blob(['x'], { type: 'image/webp' })))).rejects.toThrow(
    '不支持的图片格式',
  )
})

test('the log keeps the newest hundred entries and no credential', async () => {
  const print = vi.spyOn(console, 'info')
  debugLog.setLogLevel('warn')
  for (let each = 0; each < 120; each++) debugLog.log('info', 'zor', String(each), { userid: credential() })
  print.mockClear()
  const answer = await DoctorCatDebug.testNewFreeQAApi()
  expect(answer).toMatchObject({ success: true, result: { tag: 'S', askcount: 1 } })
  expect(debugLog.logHistory).toHaveLength(100)
  expect(debugLog.logHistory.at(-1)).toMatchObject({ tag: '网络请求', message: expect.stringContaining('free_qa') })
  expect(JSON.stringify([debugLog.exportLogs(), print.mock.calls])).not.toContain(credential())
  expect(DoctorCatDebug.showTagCacheStatus()).toMatchObject({ totalTags: 1, askCount: 1 })
  expect([maskedCredential('abcdefgh'), maskedCredential('abc')]).toEqual(['****efgh', '****'])
})

test('a refusal is no success, and without an account nothing is sent', async () => {
  const body = { code: 500, status: 'FAILED', error_msg: '维护中' }
  app.host.faults.add({ path: '/voveruzore_cat/get_feedback_record', answer: { body } })
  expect(await DoctorCatDebug.testApiConnection()).toEqual({ success: false, message: '维护中' })
  switchAccount()
  expect(await DoctorCatDebug.testNewFreeQAApi()).toEqual({ success: false, message: '用户未登录' })
})
