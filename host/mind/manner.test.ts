import { expect, test } from 'vitest'
import { inManner } from './manner'

test('zor is as short and as plain as somebody wants it, and still says when to see a vet', () => {
  const said = '先饿它半天喵。\n\n**可以这样做**\n\n1. 少量多次喂水\n\n**出现这些就去医院**\n\n- 带血'
  const persona = { name: '布丁妈妈', tone: '简单直接', emotion: '冷静理性', length: '简短', proactivity: '有问才答' }
  expect(inManner({ text: said, urgency: 'calm' }, persona)).toBe(
    '布丁妈妈，先饿它半天。\n\n**出现这些就去医院**\n\n- 带血',
  )
  const chatty = { ...persona, tone: '像老朋友', length: '详细', proactivity: '会主动关心' }
  expect(inManner({ text: said, urgency: 'calm' }, chatty)).toMatch(
    /^布丁妈妈，先饿它半天喵。.*少量多次喂水.*- 带血.*随时告诉我。$/s,
  )

  const eaten = '布丁今天吃了2次：\n\n- 07:50 猫粮\n- 18:28 罐头'
  expect(inManner({ text: eaten, urgency: 'calm' }, persona)).toBe(`布丁妈妈，${eaten}`)
  const urgent = '**现在就去医院。**\n\n**现在先这样做**\n\n1. 别喂食'
  expect(inManner({ text: urgent, urgency: 'now' }, { ...chatty, length: '简短', emotion: '温柔体贴' })).toBe(
    `布丁妈妈，${urgent}`,
  )
})
