/*
 * Checks which tags survive ticking, typing and ticking all, above all where a typed text or the
 * "none" entry meets the others.
 */
import { expect, test } from 'vitest'
import * as tags from './tags'
import { settings } from './testing'

/**
 * `fieldName` is what makes 无病史 the entry that stands alone.
 */
const illnesses = settings({ range: ['无病史', '猫瘟', '口炎'], fieldName: 'medical' })

test('a text that only served to find an entry is no tag', () => {
  const options = settings({ range: ['猫三联', '狂犬疫苗'] })
  // 猫三 is still typed while 猫三联 is ticked. The list has a match for it, so `result` doesn't add
  // it.
  const state = { ...tags.preset([]), search: '猫三' }
  tags.tick(state, '猫三联', true, options)
  expect(tags.result(state, options)).toEqual(['猫三联'])
  state.search = ' 自家疫苗 '
  expect(tags.result(state, options)).toEqual(['猫三联', '自家疫苗'])
  // `result` worked on a copy, so the typed text is still there to be added.
  tags.addTyped(state, options)
  expect(state).toMatchObject({ tags: ['猫三联', '自家疫苗'], search: '' })
  state.search = '自家疫苗'
  expect(tags.result(state, options)).toEqual(['猫三联', '自家疫苗'])
})

test('"none" stands alone', () => {
  const state = tags.preset(['猫瘟', '自述'])
  tags.tick(state, '无病史', true, illnesses)
  expect(state.tags).toEqual(['无病史'])
  tags.tick(state, '口炎', true, illnesses)
  expect(state.tags).toEqual(['口炎'])
  state.tags = ['无病史']
  // A typed tag pushes "none" out just as a ticked one does.
  expect(tags.result({ ...state, search: '心脏病' }, illnesses)).toEqual(['心脏病'])
})

test('all at once leaves "none" out and typed tags in', () => {
  const state = tags.preset(['自述', '无病史'])
  tags.tickAll(state, illnesses)
  expect(state.tags).toEqual(['自述', '猫瘟', '口炎'])
  tags.tickAll(state, illnesses)
  expect(state.tags).toEqual(['自述'])
})

test('a search looks through all categories, given as lists or as keys', () => {
  const options = settings({
    range: { cat_allergens: { 肉类: ['鸡肉', '牛肉'], 其他: { 鸡肉: 1, 鸡蛋: 2 }, 空: null } },
  })
  // 鸡肉 lies in two categories and is shown once.
  expect(tags.shown({ tags: [], search: '鸡', category: 0 }, options)).toEqual(['鸡肉', '鸡蛋'])
  expect(tags.shown({ tags: [], search: '', category: 1 }, options)).toEqual(['鸡肉', '鸡蛋'])
  expect(tags.shown({ tags: [], search: '', category: 2 }, options)).toEqual([])
})
