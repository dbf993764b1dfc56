import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { useTestApp } from '../../testing'
import { insertItem, startUsingItems } from '../operations'
import { useMonthlyStatistics } from './statistics'
import { useUsage } from './usage'

useTestApp()
const item = {
  itemname: '罐头',
  itembigclass: '食物',
  itemclass: '',
  stock_amount: 3,
  price: 990,
  gram_weight: -1,
  production_date: -1,
  overdue_date: -1,
  expiration_preday: -1,
  remind_date: -1,
}

test('what is used up leaves one list for the other, and stands in the month’s figures', async () => {
  const { item_data } = await insertItem(item, 'draft')
  await startUsingItems([item_data.item_id])
  await effectScope().run(async () => {
    const { using, usedUp, useOverItems, usingItemsTotalCost, usedUpItemsByBigClass } = useUsage()
    await Promise.all([using.reload(), usedUp.reload()])
    expect([using.rows.value.length, usedUp.rows.value.length, usingItemsTotalCost.value]).toEqual([1, 0, 990])
    await useOverItems(using.rows.value.map(use => use.using_id))
    expect([using.rows.value.length, Object.keys(usedUpItemsByBigClass.value)]).toEqual([0, ['食物']])

    const months = useMonthlyStatistics('202605')
    await months.monthlyStat.load()
    expect(months.bigClassStatByCost.value).toEqual([{ name: '食物', costSum: 990, usedAmount: 1 }])
    months.currentMonth.value = '202604'
    expect(months.bigClassStatByCost.value, 'never another month’s').toEqual([])
  })
})
