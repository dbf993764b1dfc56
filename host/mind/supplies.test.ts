import { expect, test } from 'vitest'
import { findPlace, guessPlace, meatsIn } from './supplies'

const classes = {
  食物: ['零食', '猫粮', '罐头', '冻干'],
  保健品: ['肠胃保健', '毛球控制'],
  日用品: ['猫砂', '洗护'],
  玩具: [],
  药品: ['驱虫药', '眼耳用药'],
}

test.each([
  ['鸡胸肉冻干', '食物', '冻干'],
  ['全价鸡肉主食罐', '食物', '罐头'],
  ['冻干鸡肉猫粮', '食物', '猫粮'],
  ['鸡肉味牙膏', '日用品', '洗护'],
  ['益生菌', '保健品', '肠胃保健'],
  ['鸡肉味化毛膏', '保健品', '毛球控制'],
  ['猫食盆', '日用品', ''],
  ['羽毛逗猫棒', '玩具', ''],
  // Known by who makes it, or what it's for.
  ['渴望六种鱼', '食物', '猫粮'],
  ['大宠爱', '药品', '驱虫药'],
  ['心脏药', '药品', ''],
  ['眼药水', '药品', '眼耳用药'],
  ['桌子', undefined, undefined],
])('%s belongs to %s %s', (name, itembigclass, itemclass) => {
  expect(guessPlace(name, classes)?.itembigclass).toBe(itembigclass)
  expect(guessPlace(name, classes)?.itemclass).toBe(itemclass)
})

test('a model may only choose what there is', async () => {
  const model = (answer: string) =>
    async function* () {
      yield answer
    }
  const ask = (answer: string) => findPlace('桌子', classes, model(answer))
  expect(await ask('好的：{"itembigclass":"玩具","itemclass":"家具"}')).toEqual({ itembigclass: '玩具', itemclass: '' })
  expect(await ask('{"itembigclass":"家具"}')).toBeUndefined()
  expect(await ask('不知道')).toBeUndefined()
})

test.each([
  ['火鸡鸭肉罐', ['鸭肉', '火鸡肉']],
  ['无乳糖羊奶', []],
  ['鸡肝鳕鱼冻干', ['鳕鱼', '鸡肝']],
])('%s is made of %j', (name, meats) => {
  expect(meatsIn(name)).toEqual(meats)
})
