/*
 * Plays the phone for `useNativePanel`: mocks record the options a panel was opened with, and the
 * tests call the recorded callbacks as a user's answer would. What the picker makes of that answer
 * arrives at `answers`. The phone and the clock are set anew before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { provideVnPickerNative, type VnPickerNative } from '../../platform/phone/vnPickerNative'
import * as categoryItem from './categoryItem'
import * as date from './date'
import { useNativePanel } from './native'
import { settings } from './testing'
import * as time from './time'
import { Refusal } from './types'

/**
 * The options of one `show…` method, so that the callbacks taken from a mock keep their types.
 */
type Options<K extends `show${string}` & keyof VnPickerNative> = Parameters<VnPickerNative[K]>[0]

const phone = {
  showNativePicker: vi.fn<VnPickerNative['showNativePicker']>(),
  showMultiColumnPicker: vi.fn<VnPickerNative['showMultiColumnPicker']>(),
  showCategoryItemPicker: vi.fn<VnPickerNative['showCategoryItemPicker']>(),
  showInventoryCategoryItemPicker: vi.fn<VnPickerNative['showInventoryCategoryItemPicker']>(),
  showNumberUnitPicker: vi.fn<VnPickerNative['showNumberUnitPicker']>(),
  hideNativePicker: vi.fn(),
  createNativePickerForTest: vi.fn(),
  removeNativePickerForTest: vi.fn(),
}
const answers = { change: vi.fn(), cancel: vi.fn(), leftButtonClick: vi.fn() }
/**
 * The options of the latest call. A panel must have been opened in the same test, since
 * `clearAllMocks` empties the record.
 */
const asked = <K extends `show${string}` & keyof VnPickerNative>(show: K) => phone[show].mock.lastCall![0] as Options<K>

beforeEach(() => {
  vi.clearAllMocks()
  // Months count from 0: this is 7 March 2025, 09:05, the day against which the date range is
  // checked.
  vi.useFakeTimers({ now: new Date(2025, 2, 7, 9, 5) })
  provideVnPickerNative(phone)
})
afterEach(() => {
  vi.useRealTimers()
  provideVnPickerNative(undefined)
})

test('where the phone has no panel, or it fails, the sheet has to do it', () => {
  const show = useNativePanel(answers)
  // The phone is looked up at each tap, so it can be taken away after `useNativePanel` has run.
  provideVnPickerNative(undefined)
  expect(show('time', time.preset(''), '', settings())).toBe(false)
  provideVnPickerNative(phone)
  // Throws once only. The next two calls show that a failure is reported as false and doesn't
  // block the following tap.
  phone.showMultiColumnPicker.mockImplementationOnce(() => {
    throw new Error('refused')
  })
  expect(show('time', time.preset(''), '', settings())).toBe(false)
  expect(show('time', time.preset(''), '', settings())).toBe(true)
  // False although the time panel is still up: a mode without a panel is turned down before that
  // is looked at.
  expect(show('multi-selector', {}, [], settings())).toBe(false)
})

test('a second tap opens no second panel, and an answer makes way for the next', () => {
  const show = useNativePanel(answers)
  const open = () => show('time', time.preset('08:30'), '08:30', settings())
  expect([open(), open()]).toEqual([true, true])
  expect(phone.showMultiColumnPicker).toHaveBeenCalledTimes(1)
  asked('showMultiColumnPicker').onConfirm({ indexes: [9, 5], values: ['09', '05'] })
  expect(answers.change).toHaveBeenCalledWith('09:05')
  open()
  asked('showMultiColumnPicker').onCancel()
  expect(answers.cancel).toHaveBeenCalledTimes(1)
})

test('a panel goes with its page', () => {
  const page = effectScope()
  // The scope stands in for a component, whose end disposes of it in the same way.
  const show = page.run(() => useNativePanel(answers))!
  show('time', time.preset(''), '', settings())
  page.stop()
  expect(phone.hideNativePicker).toHaveBeenCalled()
})

test('a day is capped to its month and refused outside the range', () => {
  const show = useNativePanel(answers)
  const options = settings({ maxDaysFromNow: 0 })
  const open = () => show('date', date.preset('2024-01-31', options), '2024-01-31', options)
  open()
  // The rows are what counts: 14 is 2024, 1 is February and 30 is the 31st, which becomes the 29th
  // in a leap year.
  asked('showMultiColumnPicker').onConfirm({ indexes: [14, 1, 30], values: ['2024', '02', '31'] })
  expect(answers.change).toHaveBeenLastCalledWith('2024-02-29')
  open()
  // With `maxDaysFromNow` at 0 today is the last day, so 8 March is one too many.
  asked('showMultiColumnPicker').onConfirm({ indexes: [15, 2, 7], values: ['2025', '03', '08'] })
  expect(answers.change).toHaveBeenLastCalledWith(expect.any(Refusal))
})

test('typed items and amounts come in the panel’s own forms', () => {
  const show = useNativePanel(answers)
  const range = [{ itemBigClass: '主食', itemClass: '猫粮', itemNames: ['成猫粮'] }]
  const options = settings({ range, title: '', allowInputBarHint: '' })
  const blank = { categoryIndex: 0, itemIndex: 0, categoryValue: '', isCustomInput: true }

  show('category-item', categoryItem.preset('', options), '', options)
  expect(asked('showCategoryItemPicker').value).toEqual({ itemClass: '猫粮', itemName: '成猫粮' })
  // Spaces alone are trimmed to nothing, which is no choice.
  asked('showCategoryItemPicker').onConfirm({ ...blank, itemValue: '  ' })
  expect(answers.change).toHaveBeenLastCalledWith(undefined)

  // An empty state will do, because this panel is filled from the value.
  show('inventory-category-item', {}, '', options)
  asked('showInventoryCategoryItemPicker').onConfirm({
    bigClassValue: '',
    classValue: '',
    itemValue: '巾',
    isCustomInput: true,
  })
  expect(answers.change).toHaveBeenLastCalledWith({
    itemBigClass: '',
    itemClass: '',
    itemName: '巾',
    isCustomInput: true,
  })

  show('number-unit', {}, { number: 0, unit: 'g' }, settings({ range: ['g'] }))
  // A number of 0 counts as not given, so nothing is preselected.
  expect(asked('showNumberUnitPicker').value).toBeNull()
  // `numberValue` is left out here and has to arrive as an empty text.
  asked('showNumberUnitPicker').onConfirm({ unitValue: 'g', unitIndex: 0 })
  expect(answers.change).toHaveBeenLastCalledWith({ number: '', unit: 'g' })
})
