import { expect, test } from 'vitest'
import { recaller } from './recall'

const ask = recaller(() => [
  ['澡', '猫多久洗一次澡'],
  ['澡', '要不要经常给它洗澡'],
  ['澡', '一个月洗一回行吗'],
  ['盆', '猫砂盆多久洗一次'],
  ['盆', '盆子脏了用什么洗'],
  ['牙', '要给它刷牙吗'],
  ['牙', '牙刷怎么选'],
])

test.each([
  ['多久给猫洗一次澡', '澡'],
  // Most of its words are those of another question
  ['那个盆多久洗一次', '盆'],
])('%s', (text, label) => expect(ask(text)[0]?.label).toBe(label))

test('what nobody asks is like nothing', () => {
  const [likeliest] = ask('今天股票跌了')
  expect(likeliest?.shared ?? 0).toBeLessThan(0.2)
})
