import { expect, test } from 'vitest'
import type { LedgerStat } from '../../../api/ledger'
import { sharesOf } from './statistics'

test('a category of several months is one share', () => {
  const row = (category: string, expense_amount: number) => ({ category, expense_amount, income_amount: 0 })
  const result_data = [row('食品', 200), row('医疗', 500), row('食品', 400), row('洗护', 0)]
  expect(sharesOf({ result_data } as unknown as LedgerStat, 'expense')).toMatchObject([
    { name: '食品', amount: 600 },
    { name: '医疗', amount: 500 },
  ])
})
