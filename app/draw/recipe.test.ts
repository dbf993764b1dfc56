/*
 * Checks the draw by chance against allergies, and the reading of package names that it rests on.
 */
import { expect, test } from 'vitest'
import type { StockItem } from '../../api/stock'
import { petEntry } from '../pets/pet'
import { allergenIn } from './ingredients'
import { drawRandomItemsForPets } from './recipe'

const foodOf = (itemname: string) => ({ item_id: itemname, itemname, itemclass: '罐头' }) as StockItem

test('chance gives no pet what makes it ill, and says so where nothing else is there', () => {
  const pets = [petEntry(1, { petname: '布丁', allergy: ['牛肉'] }), petEntry(2, { petname: '年糕' })]
  const draw = (...names: string[]) => drawRandomItemsForPets({ pets, foods: names.map(foodOf), wish: '' })
  // Were the beef not sifted out, one turn would miss it half the time, but twenty in a row about
  // once in a million.
  for (let turn = 0; turn < 20; turn++) expect(draw('牛肉罐', '鳕鱼罐')[0]).toMatchObject({ itemname: '鳕鱼罐' })
  expect(draw('牛肉罐')).toMatchObject([
    { item_id: '', reason: '选的食物都不合适：布丁对牛肉过敏' },
    { itemname: '牛肉罐' },
  ])
})

// The third and fifth names don't say which animal is in them, so they count as a risk.
test.each([
  ['鸡胸肉冻干', '鸡肉', true],
  ['火鸡罐头', '鸡肉', false],
  ['海洋鱼罐头', '三文鱼', true],
  ['玉米猫砂饼干', '大米', false],
  ['红肉配方粮', '羊肉', true],
  ['芝士条', '乳制品', true],
])('%s, %s: %s', (name, allergen, isIn) => {
  expect(!!allergenIn(foodOf(name), [allergen])).toBe(isIn)
})
