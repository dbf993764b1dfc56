import { expect, test } from 'vitest'
import { cutText, fitText } from '../text/characters'
import * as input from './input'
import { settings } from './testing'
import { decimalOf } from './text'

test.each([
  ['number', '12a34567', '1234'],
  ['number', '99999', '9999'],
  ['number', '１２', '12'],
  ['number', '1,5', '1.'],
  ['digit', '1.2.3', '1.2'],
  ['digit', '12abc', '12'],
  ['digit', '-5', '0'],
  ['digit', '3.', '3.'],
  ['digit', '12。5', '12.5'],
  ['digit', '2,5', '2.5'],
  ['digit', '1,250.5', '1250.5'],
  ['text', '12a', '12a'],
] as const)('as a %s, %s becomes %s', (inputType, typed, clean) => {
  expect(input.clean(typed, settings({ inputType, max: 9999 }))).toBe(clean)
})

test('an unfinished number is finished', () => {
  const finish = (text: string) => input.result({ text }, settings({ inputType: 'digit' }))
  expect(['3.', '.5', '.', '-', ''].map(finish)).toEqual(['3', '0.5', '', '', ''])
  expect(decimalOf('1.5kg')).toBe('1.5')
})

test('steps are exact and stop at the bounds', () => {
  const options = settings({ step: 0.1, max: 1.4 })
  const state = input.preset('1.2')
  input.step(state, 1, options)
  expect(state.text).toBe('1.3')
  input.step(state, 1, options)
  input.step(state, 1, options)
  expect(state.text).toBe('1.4')
  expect(input.canStep(state, 1, options)).toBe(false)
  expect(input.canStep(input.preset(0), -1, options)).toBe(false)
})

test('a text is cut between characters, not inside one', () => {
  expect(cutText('猫👨‍👩‍👧粮好吃', 3)).toBe('猫👨‍👩‍👧粮')
  expect(['猫粮🐱', '猫🐱粮', '🐱粮'].map(text => fitText(text, 2))).toEqual(['猫粮', '猫', '🐱'])
})
