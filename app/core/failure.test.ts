import { expect, test } from 'vitest'
import { TransportError } from '../platform/requests'
import { failureText } from './failure'
import { ApiError, noAnswer, readAnswer } from './requests/answers'

const texts = { failed: '保存失败', unanswered: '连不上网络' }

function refusalOf(status: number, data: unknown) {
  try {
    readAnswer({ status, data })
  } catch (error) {
    return error
  }
}

test.each([
  ['the host says why', refusalOf(200, { code: 400, msg: '余额不足' }), '余额不足', '余额不足'],
  ['it says nothing', refusalOf(200, { code: 400 }), '保存失败', '请求失败'],
  ['only a proxy answers', refusalOf(502, '<html>Bad Gateway</html>'), '保存失败', '网络连接失败'],
  ['nobody answers', noAnswer(new TransportError('timeout')), '连不上网络', '请求超时'],
  ['another account is open now', noAnswer(new TransportError('aborted')), '', ''],
  ['the app says why', new Error('图片太大了'), '图片太大了', '图片太大了'],
  ['the app is at fault', new TypeError('x is undefined'), '保存失败', '操作失败，请稍后重试'],
  ['it was shown', Object.assign(new ApiError('refused', '余额不足'), { shown: true }), '', ''],
])('%s', (_, error, text, withoutTexts) => {
  expect([failureText(error, texts), failureText(error)]).toEqual([text, withoutTexts])
})
