/*
 * Checks the percentages of a plan against what came, column by column.
 */
import { expect, test } from 'vitest'
import { formatPercentData, percentOf, type PlanColumns } from './plan'

test('a bar shows what came of what was planned in its own column', () => {
  const days = ['20231101', '20231201'] as const
  const plan: PlanColumns = [
    '土豆',
    '土豆6月健康计划',
    { 熟自制: 15, 罐头: 70, 其他: 4, 猫粮: 0 },
    { 火鸡肉: 70, 鸡肉: 15, 鸭肉: 15 },
    { 毛球控制: 1, 消化健康: 5 },
    1,
    1,
    { 玩具: 8, 其他: 2 },
    ...days,
  ]
  const came: PlanColumns = [
    '',
    '',
    { 罐头: 5, 其他: 1, 猫粮: 3 },
    { 羊肉: 8, 鸡肉: 7, 鸭肉: 6 },
    { 毛球控制: 3 },
    2,
    0,
    { 其他: 2 },
    ...days,
  ]
  // 7 of 15 is 46.7 and becomes 47, and 3 of 1 stops at 100. 猫粮 is left out because 0 was planned,
  // 羊肉 because it isn't in the plan. 其他 gets 25 and 100, as its two columns are reckoned apart.
  const told = formatPercentData(plan, came).map(items => items.map(({ name, percent }) => `${name} ${percent}`))
  expect(told).toEqual([
    ['熟自制 0', '罐头 7', '其他 25'],
    ['火鸡肉 0', '鸡肉 47', '鸭肉 40'],
    ['毛球控制 100', '消化健康 0'],
    ['玩具 0', '其他 100'],
  ])
  expect([percentOf(1, 2), percentOf(3, 1), percentOf(0, 3), percentOf(1, 0)]).toEqual([50, 100, 0, undefined])
})
