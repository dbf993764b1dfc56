import { expect, test } from 'vitest'
import { inManner, type Told } from './manner'

const plain = { name: '布丁妈妈', tone: '简单直接', emotion: '冷静理性', length: '简短', proactivity: '有问才答' }
const chatty = { ...plain, tone: '像老朋友', emotion: '温柔体贴', length: '详细', proactivity: '会主动关心' }
const ill: Told = {
  urgency: 'calm',
  says: '先饿它半天喵。',
  never: '**别给止泻药。**',
  home: ['少量多次喂水'],
  vet: ['带血', '隔几天就吐：这周去'],
}

test('zor is as short and as plain as somebody wants it, and still says what must not be done and when to see a vet', () => {
  expect(inManner(ill, plain)).toBe(
    '布丁妈妈，先饿它半天。\n\n**别给止泻药。**\n\n**出现这些就去医院**\n\n- 带血\n- 隔几天就吐：这周去',
  )
  expect(inManner(ill, chatty)).toMatch(/^布丁妈妈，先饿它半天喵。.*少量多次喂水.*- 带血.*随时告诉我。$/s)
  expect(inManner(ill, chatty)).not.toContain('慢慢来')
})

test('what is urgent comes with all its steps before anything else, and without comfort', () => {
  const urgent: Told = { ...ill, urgency: 'now', notes: ['布丁上周看过医生。'] }
  for (const persona of [plain, chatty, { ...chatty, length: '简短' }])
    expect(inManner(urgent, persona)).toMatch(/少量多次喂水.*- 带血\n\n布丁上周看过医生。$/s)
})
