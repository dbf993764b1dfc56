/*
 * Turns a picker's state and options into calls to the phone's panels, and their answers back into
 * picker values. `useNativePanel` returns a function that finds the mode in `panels`, marks a
 * panel as up and runs the matching show function. That function only opens the panel; the choice
 * comes later through its callbacks, which clear the mark before they pass the answer on.
 */
import { onScopeDispose } from 'vue'
import { vnPickerNative, type VnPickerNative } from '../../platform/phone/vnPickerNative'
import * as categoryItem from './categoryItem'
import * as date from './date'
import type { ListChoice } from './list'
import * as time from './time'
import { textsOf, type PickerMode, type PickerOptions, type PickerValues, type Refusal } from './types'
import { twoDigits, upTo } from './wheels'
import * as yearmonth from './yearmonth'

/** How a panel's answer becomes the picker's. */
export interface Answers {
  /** Nothing: the panel closed without a choice that counts. */
  change(value: PickerValues[PickerMode] | Refusal | undefined): void
  cancel(): void
  leftButtonClick(): void
}

/**
 * `State` isn't checked at the call, where the state is passed as `never`: `panels` must pair a
 * mode with a function that expects that mode's state.
 */
interface Showing<State> {
  panel: VnPickerNative
  mode: PickerMode
  state: State
  value: unknown
  options: PickerOptions
  answers: Answers
}

const years = (state: { years: number[] }) => state.years.map(String)
const months = upTo(12).map(twoDigits)

function showList({ panel, mode, state, options, answers }: Showing<ListChoice>) {
  const { title, confirmText, allowInput, showLeftButton, leftButtonText } = options
  // The panel takes a row, not a text. A chosen text outside the range has index -1, which
  // `Math.max` raises to 0, the first row.
  const range = textsOf(options)
  panel.showNativePicker({
    mode: mode === 'search-selector' ? mode : 'selector',
    title,
    confirmText,
    range,
    value: Math.max(0, range.indexOf(state.chosen)),
    searchable: options.searchable || mode === 'search-selector',
    allowInput,
    showLeftButton,
    leftButtonText,
    onConfirm: result => answers.change(result.value),
    onCancel: answers.cancel,
    ...(showLeftButton && { onLeftButtonClick: answers.leftButtonClick }),
  })
}

function showDate({ panel, mode, state, options, answers }: Showing<date.State>) {
  // `fields` is emptied because any text in it hides the day, and the third column is needed here.
  // The number of days is taken once, as the panel opens.
  const days = date.columns(state, { ...options, fields: '' })[2]!.rows.length
  panel.showMultiColumnPicker({
    mode: mode === 'shortdate' ? mode : 'date',
    title: options.title || '选择日期',
    confirmText: options.confirmText,
    columns: [years(state), months, upTo(days).map(twoDigits)],
    values: date.rowsAt(state),
    suffixes: ['年', '月', '日'],
    showLeftButton: false,
    // Its day wheel doesn't follow the month: the 31st of a shorter one is its last day.
    onConfirm({ indexes }) {
      // The state has to be turned before `result` reads it. Going through the state brings the
      // caps and the range into play: rows [14, 1, 30] with 2024 at row 14 give 2024-02-29, and a
      // day out of range gives a `Refusal`.
      date.turn(state, indexes)
      answers.change(date.result(state, options))
    },
    onCancel: answers.cancel,
  })
}

function showTime({ panel, state, options, answers }: Showing<time.State>) {
  panel.showMultiColumnPicker({
    mode: 'time',
    title: options.title || '选择时间',
    confirmText: options.confirmText,
    columns: [time.hours, time.minutes],
    values: time.rowsAt(state),
    suffixes: ['时', '分'],
    showLeftButton: false,
    // The rows already have two digits, so '09' and '05' join to '09:05' without going through the
    // state.
    onConfirm: ({ values }) => answers.change(values.join(':')),
    onCancel: answers.cancel,
  })
}

function showYearMonth({ panel, state, options, answers }: Showing<yearmonth.State>) {
  panel.showMultiColumnPicker({
    mode: 'yearmonth',
    title: options.title || '选择年月',
    confirmText: options.confirmText,
    columns: [years(state), months],
    values: yearmonth.rowsAt(state),
    suffixes: ['年', '月'],
    showLeftButton: false,
    // The panel answers with texts: '2025' and '03' become 2025 and 3.
    onConfirm: ({ values: [year, month] }) => answers.change({ year: Number(year), month: Number(month) }),
    onCancel: answers.cancel,
  })
}

function showCategoryItem({ panel, state, options, answers }: Showing<categoryItem.State>) {
  const range = categoryItem.categories(options)
  const category = range[state.category]
  // An item the category doesn't have gives -1 and so its first item. Without a category or items
  // this is undefined, and the panel opens with nothing preselected.
  const itemName = category?.itemNames?.[Math.max(0, category.itemNames.indexOf(state.item.chosen))]
  panel.showCategoryItemPicker({
    title: options.title || '选择分类和项目',
    confirmText: options.confirmText,
    searchable: options.searchable,
    allowInput: options.allowInput,
    range,
    value: category && itemName !== undefined ? { itemClass: category.itemClass, itemName } : null,
    // A typed text is trimmed and comes as plain text, or as undefined if it was blank. A picked
    // item comes as an object.
    onConfirm: ({ isCustomInput, categoryValue, itemValue }) =>
      answers.change(isCustomInput ? itemValue.trim() || undefined : { itemClass: categoryValue, itemName: itemValue }),
    onCancel: answers.cancel,
  })
}

function showInventoryItem({ panel, value, options, answers }: Showing<object>) {
  // `Object` makes null, undefined or a plain text something that can be taken apart. Such a value
  // has none of these fields, so nothing is preselected.
  const { itemBigClass, itemClass, itemName } = Object(value) as Record<string, string | undefined>
  panel.showInventoryCategoryItemPicker({
    title: options.title || '选择分类和项目',
    confirmText: options.confirmText,
    searchable: options.searchable,
    allowInput: options.allowInput,
    range: categoryItem.categories(options),
    value: itemBigClass && itemClass && itemName ? { itemBigClass, itemClass, itemName } : null,
    categorySourceHint: options.categorySourceHint,
    allowInputBarHint: options.allowInputBarHint.trim(),
    // Unlike in `showCategoryItem`, a typed text stays in the object form, marked by
    // `isCustomInput`.
    onConfirm: ({ bigClassValue, classValue, itemValue, isCustomInput = false }) =>
      answers.change({ itemBigClass: bigClassValue, itemClass: classValue, itemName: itemValue, isCustomInput }),
    onCancel: answers.cancel,
  })
}

function showNumberUnit({ panel, value, options, answers }: Showing<object>) {
  // The fields needn't be texts: a number 0 is falsy and leaves the panel without a value, whereas
  // the text '0' is passed on.
  const { number, unit } = Object(value) as Record<string, string | undefined>
  panel.showNumberUnitPicker({
    title: options.title,
    confirmText: options.confirmText,
    range: textsOf(options),
    value: number && unit ? { number: String(number), unit } : null,
    min: options.min,
    max: options.max,
    placeholder: '请输入数字',
    // Both defaults are needed: one for an answer that is undefined, the others for fields left
    // out of it.
    onConfirm: ({ numberValue = '', unitValue = '' } = {}) => answers.change({ number: numberValue, unit: unitValue }),
    onCancel: answers.cancel,
  })
}

/**
 * Modes missing here go to the sheet. `never` lets functions that expect different states stand in
 * one record.
 */
const panels: Partial<Record<PickerMode, (showing: Showing<never>) => void>> = {
  selector: showList,
  'search-selector': showList,
  date: showDate,
  shortdate: showDate,
  time: showTime,
  yearmonth: showYearMonth,
  'category-item': showCategoryItem,
  'inventory-category-item': showInventoryItem,
  'number-unit': showNumberUnit,
}

/** Hands a choice to the phone's own panel, one at a time. False: the sheet has to do it. */
export function useNativePanel(answers: Answers) {
  // Belongs to one `useNativePanel` call, so two pickers don't share it.
  let up = false
  const down =
    <A extends unknown[]>(answer: (...args: A) => void) =>
    (...args: A) => {
      // Cleared before the answer is passed on, so that a handler can open the next panel at once.
      up = false
      answer(...args)
    }

  // A page that closes under its panel takes it along.
  onScopeDispose(() => up && vnPickerNative()?.hideNativePicker(), true)

  return (mode: PickerMode, state: object, value: unknown, options: PickerOptions) => {
    const panel = vnPickerNative()
    const show = panels[mode]
    if (!panel || !show) return false
    // True although nothing new opens: false would bring up the sheet as well.
    if (up) return true
    // Set before `show`, so that an answer given while `show` still runs isn't overwritten by it.
    up = true
    try {
      const once = {
        change: down(answers.change),
        cancel: down(answers.cancel),
        leftButtonClick: down(answers.leftButtonClick),
      }
      show({ panel, mode, state: state as never, value, options, answers: once })
      return true
    } catch (error) {
      console.warn('[picker]', error)
      // No panel came up to answer, so without this later taps would return true and open nothing.
      up = false
      return false
    }
  }
}
