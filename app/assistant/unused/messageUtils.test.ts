import { expect, test } from 'vitest'
import * as utils from './messageUtils'
import { buildImageMessage, buildRequestData } from './requests'

test.each([
  ['喵喵喵喵喵', 8, '喵喵...'],
  ['ab喵喵喵', 8, 'ab喵喵喵'],
  ['ab喵喵喵', 7, 'ab喵...'],
])('%s in a width of %i is %s', (text, most, cut) => expect(utils.truncateMessage(text, most)).toBe(cut))

test('a text can’t become markup, and keeps its lines', () => {
  expect(utils.formatMessageContent('体重<5kg\n"重" & \'轻\'')).toBe(
    '体重&lt;5kg<br/>&quot;重&quot; &amp; &#39;轻&#39;',
  )
})

test('messages of several lists are told apart and put in order', () => {
  const said = (content: string, timestamp: number, role: 'your' | 'assistant' = 'your') =>
    utils.createMessage(role, content, { timestamp })
  const all = utils.mergeMessageLists([[said('三', 3), said('一', 1)], [said('你好', 2, 'assistant')]])
  expect(all.map(({ content }) => content)).toEqual(['一', '你好', '三'])
  expect(utils.generateMessageTags(all, ['F'])).toEqual(['F', 'W', 'Y'])
  expect(utils.filterMessagesByTime(all, 1, 2)).toHaveLength(2)
  expect([utils.getLastUserMessage(all)?.content, utils.getLastAssistantMessage([])]).toEqual(['三', null])
})

test('a question goes out with a tag for each message before it', () => {
  const picture = buildImageMessage('a.png', '[图片]')
  const before = [
    { role: 'your', content: '一' },
    { role: 'assistant', content: '二' },
  ]
  expect(buildRequestData('u', picture, before, ['F', 'W', 'Y'])).toMatchObject({
    now_message: { role: 'your', content: [{ type: 'image_url', image_url: 'a.png' }] },
    before_taglist: ['F', 'W'],
  })
  expect(buildRequestData('u', picture, before).before_taglist).toEqual(['Y', 'S'])
})
