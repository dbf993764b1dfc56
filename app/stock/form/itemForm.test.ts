/*
 * Follows an item through its form: from the host or a scan into the fields, through the check
 * that may refuse it, and back to what is sent. Most expectations guard against sending more than
 * the user changed.
 */
import { expect, test } from 'vitest'
import type { StockItem } from '../../../api/stock'
import { blankItem, changesOf, formOfItem, formOfScan, itemOf, refusalOf, type ItemFormData } from './itemForm'

/**
 * The name exceeds the 24 characters that may be typed now, and several values are written in ways
 * that the form doesn't give back unchanged, such as a price of -1.
 */
const stored = {
  item_id: '7',
  itemname: '一个很久以前起的名字，比现在的输入框允许的还要长一些🐈',
  itembigclass: '食物',
  itemclass: '默认',
  stock_amount: 3,
  price: -1,
  gram_weight: 0,
  production_date: -1,
  overdue_date: 30010101,
  expiration_preday: -1,
  remind_date: 20260601,
  details_msg: { spec: '85g', eatmeatlist: ['鸡肉'] },
} as StockItem

test.each<[string, Partial<ItemFormData>, object]>([
  ['nothing, however the item is written', {}, {}],
  ['the stock', { stock_amount: '4' }, { stock_amount: 4 }],
  [
    'the details, but for what the host added',
    { details_msg: formOfScan({}).details_msg },
    { details_msg: { eatmeatlist: ['鸡肉'] } },
  ],
  [
    'a last day with a reminder before it',
    { overdue_date: 20260901, expiration_preday: 30, remind_date: -1 },
    { overdue_date: 20260901, expiration_preday: 30, remind_date: 20260802 },
  ],
])('a change sends %s', (_, edited, changes) => {
  const before = formOfItem(stored)
  const form = { ...before, ...edited }
  expect(refusalOf(form, before)).toBeUndefined()
  // Both forms go through `itemOf` before they are compared, so the stored price of -1 becomes 0
  // on both sides and isn't reported as a change. In the last case `remind_date` had to be -1, as
  // a picked day would win; 30 days before 20260901 is then 20260802.
  expect(changesOf(form, before, stored, form.image_url)).toEqual(changes)
})

test('what a scan found goes into the form as far as it fits', () => {
  const form = formOfScan({
    itemname: `${'猫'.repeat(22)}\r\n🐈粮`,
    itemclass: '默认',
    stock_amount: 3.7,
    price: 1250,
    _priceInFen: true,
    overdue_date: '20260901',
    remind_date: -1,
    spec: '85g',
  })
  // The line break becomes one space, the 23rd character. The cat after it takes two code units
  // and would end at 25, past the limit of 24, so the name stops before it. The stock of 3.7 is
  // cut to 3, and 1250 fen read as 12.5 yuan.
  expect(form).toEqual({
    ...blankItem(),
    itemname: `${'猫'.repeat(22)} `,
    itemclass: '默认标签',
    stock_amount: '3',
    price: '12.5',
    overdue_date: 20260901,
    details_msg: { spec: '85g', manuname: '', trademark: '', note: '' },
  })
  // The blank class becomes the host's word for none, and without a number of days before expiry
  // no reminder is reckoned.
  expect(itemOf(form, '')).toMatchObject({ itembigclass: '默认', itemclass: '默认', price: 1250, remind_date: -1 })
})

test.each<[Partial<ItemFormData>, string]>([
  [{ itemname: ' ' }, '请输入物品名称'],
  [{ stock_amount: '10000' }, '库存数量过大'],
  [{ gram_weight: '0' }, '重量必须为正整数'],
  [{ production_date: 20250110, overdue_date: 20250101 }, '生产日期不能晚于过期日期'],
  [{ expiration_preday: 7 }, '请先输入过期日期'],
])('%o can’t be saved', (edited, why) => {
  // The name is filled in because the first broken rule gives the message, and a blank name would
  // hide the others. `edited` comes last so that the first case can blank it again.
  expect(refusalOf({ ...blankItem(), itemname: '猫粮', ...edited })).toBe(why)
})
