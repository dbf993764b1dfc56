/*
 * Runs the picker modules without any view: a state is built from a value, changed as the controls
 * would change it, and read with `result`. The options are passed to the calls again because the
 * states don't hold them, so one state can be asked under different settings. The empty string and
 * `undefined` are different outcomes here: the latter means that nothing can be confirmed.
 */
import { expect, test } from 'vitest'
import * as amount from './amount'
import * as breed from './breed'
import * as categoryItem from './categoryItem'
import * as inventoryItem from './inventoryItem'
import { searchList } from './list'
import * as multi from './multi'
import * as searchSelector from './searchSelector'
import * as selector from './selector'
import { settings } from './testing'

const fruits = settings({ range: ['苹果', '草莓', '蓝莓'] })

test('a selector confirms what stands in its band', () => {
  const state = selector.preset('蓝莓')
  // Leaves 草莓 and 蓝莓. The first match is expected, although 蓝莓 was the value.
  selector.search(state, '莓', fruits)
  expect(selector.result(state, { ...fruits, searchable: true })).toBe('草莓')
  // No entry contains this text, so `search` puts `kept` back, still 蓝莓 from `preset`, and `list`
  // shows the whole range.
  selector.search(state, '没有', fruits)
  expect(selector.list(state, fruits).rows).toEqual(fruits.range)
  expect(selector.result(state, fruits)).toBe('蓝莓')
  expect(selector.result(selector.preset('梨'), fruits)).toBe('苹果')
})

// Entries are compared as whole texts at the start, so 莓 isn't taken for 草莓. A typed 莓 does find
// 草莓, and ' 梨 ' comes back with its spaces. An unlisted value falls to the first row where own
// texts aren't welcome, but an unlisted search gives nothing.
test.each([
  // value, typed, own texts welcome, result
  ['梨', undefined, true, '梨'],
  ['莓', undefined, true, '莓'],
  ['梨', undefined, false, '苹果'],
  ['苹果', '莓', true, '草莓'],
  ['苹果', ' 梨 ', true, ' 梨 '],
  ['苹果', '梨', false, undefined],
])(
  'a searchable selector with the value %s and %s typed (own texts: %s) gives %s',
  (value, typed, allowInput, result) => {
    const options = { ...fruits, allowInput }
    const state = searchSelector.preset(value, options)
    if (typed) searchSelector.search(state, typed)
    expect(searchSelector.result(state, options)).toBe(result)
  },
)

test('several are given in the order ticked, without what the list no longer has', () => {
  const options = settings({ range: ['布丁', '年糕', '可乐'] })
  const state = multi.preset(['可乐', '旧名'])
  multi.tick(state, '布丁', true)
  expect(multi.result(state, options)).toEqual(['可乐', '布丁'])
  // 年糕 is still unticked, so the first call ticks everything in the list's order and drops 旧名. The
  // second finds everything ticked and clears it.
  multi.tickAll(state, options)
  expect(multi.result(state, options)).toEqual(options.range)
  multi.tickAll(state, options)
  expect(multi.result(state, options)).toEqual([])
})

// 两 isn't in the range but stays, because units are editable here. Typing 克 gives 克 itself,
// although 千克 contains it and stands earlier. Six typed characters come out as five.
test.each([
  // value's unit, typed, result
  ['袋', undefined, '袋'],
  ['两', undefined, '两'],
  ['克', '毫', '毫克'],
  ['克', '克', '克'],
  ['克', '一二三四五六', '一二三四五'],
])('the unit %s with %s typed gives %s', (unit, typed, result) => {
  const options = settings({ range: ['千克', '克', '毫克', '小袋'], unitEditable: true })
  const state = amount.preset({ number: 0, unit }, options)
  if (typed) searchList(state.unit, typed)
  expect(amount.result(state, options)).toEqual({ number: '0', unit: result })
})

test('an amount takes no minus', () => {
  // The sign is dropped in its full-width form too, and the digits after it stay.
  expect(['-5', '－1.5', '2'].map(amount.numberOf)).toEqual(['5', '1.5', '2'])
})

const stock = settings({
  allowInput: true,
  range: [
    { itemBigClass: '主食', itemClass: '猫粮', itemNames: ['成猫粮', '幼猫粮'] },
    { itemBigClass: '零食', itemClass: '冻干', itemNames: ['鸡肉冻干'] },
  ],
})

// A lost item falls back to one that its category still has, and `itemBigClass` plays no part in
// the match. 猫粮 names a category and no item, so it stays a text of the user's own.
test.each([
  [
    { itemClass: '猫粮', itemName: '幼猫粮' },
    { itemClass: '猫粮', itemName: '幼猫粮' },
  ],
  [
    { itemBigClass: '改过', itemClass: '冻干', itemName: '没有了' },
    { itemClass: '冻干', itemName: '鸡肉冻干' },
  ],
  ['冻干 / 鸡肉冻干', { itemClass: '冻干', itemName: '鸡肉冻干' }],
  ['鸡肉冻干', { itemClass: '冻干', itemName: '鸡肉冻干' }],
  ['猫粮', '猫粮'],
  ['', { itemClass: '猫粮', itemName: '成猫粮' }],
])('the item %j is found again as %j', (value, result) => {
  expect(categoryItem.result(categoryItem.preset(value, stock), stock)).toEqual(result)
})

test('typing leads to the category that has such an item; a text that none has is taken only where that is welcome', () => {
  const state = inventoryItem.preset('', stock)
  // 鸡 occurs only in the second category, so the choice has to leave the first one, where an empty
  // value starts.
  categoryItem.search(state, '鸡', stock)
  expect(inventoryItem.result(state, stock)).toEqual({ itemBigClass: '零食', itemClass: '冻干', itemName: '鸡肉冻干' })
  categoryItem.search(state, '猫条', stock)
  expect(inventoryItem.result(state, stock)).toBe('猫条')
  expect(inventoryItem.result(state, { ...stock, allowInput: false })).toBeUndefined()
})

test('where nothing can be typed in, a category is found by its own name, with all that is in it', () => {
  const only = { ...stock, allowInput: false }
  const state = inventoryItem.preset('', only)
  categoryItem.search(state, '冻干', only)
  expect(categoryItem.items(state, only).found).toContain('鸡肉冻干')
  expect(inventoryItem.result(state, only)).toMatchObject({ itemClass: '冻干' })
})

// With 猫 typed, the first match wins over the chosen 波斯猫. 英短 is no unbroken part of 英国短毛猫 and
// still finds it, and an English name gives the Chinese one.
test.each([
  // chosen, typed, own breeds welcome, result
  ['布偶猫', '', true, '布偶猫'],
  ['布偶猫', '狮子猫 ', true, '狮子猫'],
  ['布偶猫', 'persian', true, '波斯猫'],
  ['波斯猫', '猫', true, '布偶猫'],
  ['波斯猫', '英短', true, '英国短毛猫'],
  ['布偶猫', '狮子猫', false, undefined],
  ['', '', true, ''],
])('the breed "%s" with "%s" typed (own breeds: %s) gives %s', (chosen, search, allowInput, result) => {
  // Letters out of order and an empty one: `groups` has to sort the first and leave out the
  // second.
  const range = {
    pinyin_catbreeds: {
      y: [['英国短毛猫', 'British Shorthair']],
      b: [
        ['布偶猫', 'Ragdoll'],
        ['波斯猫', 'Persian'],
      ],
      c: [],
    },
  }
  const options = settings({ range, allowInput })
  expect(breed.groups(options).map(group => group.letter)).toEqual(['b', 'y'])
  expect(breed.result({ chosen, search }, options)).toBe(result)
})
