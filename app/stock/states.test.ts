/*
 * Puts each case through the expired check first and the expiring check second, against one fixed
 * day, and compares the label that results.
 */
import { expect, test } from 'vitest'
import { isItemExpired, isItemExpiring } from './states'

const TODAY = 20260520

// From 20 May to 19 June are 11 + 19 = 30 days, which a preday of 30 still covers; 20 June makes
// 31.
test.each([
  ['expires today', { overdue_date: 20260520, expiration_preday: 7 }, '已临期'],
  ['expired yesterday, reminder or not', { overdue_date: 20260519, remind_date: 20260501 }, '已过期'],
  ['the reminder is due today', { overdue_date: 20260901, remind_date: 20260520 }, '已临期'],
  ['the reminder comes tomorrow', { overdue_date: 20260523, remind_date: 20260521, expiration_preday: 7 }, ''],
  ['no reminder, written as 0', { overdue_date: 20260523, remind_date: 0 }, ''],
  ['a month before, over the end of May', { overdue_date: 20260619, remind_date: 0, expiration_preday: 30 }, '已临期'],
  ['a day too early', { overdue_date: 20260620, remind_date: -1, expiration_preday: 30 }, ''],
  ['never', { overdue_date: 30010101, remind_date: -1, expiration_preday: 30 }, ''],
])('%s', (_, item, state) => {
  expect(isItemExpired(item, TODAY) ? '已过期' : isItemExpiring(item, TODAY) ? '已临期' : '').toBe(state)
})
