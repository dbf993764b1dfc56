/**
 * The wheel picker that a phone may bring. Each `show…` is answered exactly once, by the callback of the way in which
 * the user left the panel.
 */
export interface VnPickerNative {
  showNativePicker(options: {
    mode: 'selector' | 'search-selector'
    title: string
    confirmText: string
    range: readonly string[]
    /** Row shown at first. */
    value: number
    searchable: boolean
    allowInput: boolean
    showLeftButton: boolean
    leftButtonText: string
    onConfirm(result: { value: string; originalIndex: number }): void
    onCancel(): void
    onLeftButtonClick?(): void
  }): void
  showMultiColumnPicker(options: {
    mode: 'date' | 'shortdate' | 'time' | 'yearmonth'
    title: string
    confirmText: string
    columns: string[][]
    values: number[]
    suffixes: string[]
    showLeftButton: boolean
    onConfirm(result: { indexes: number[]; values: string[] }): void
    onCancel(): void
  }): void
  showCategoryItemPicker(options: {
    title: string
    confirmText: string
    searchable: boolean
    allowInput: boolean
    range: { itemClass: string; itemNames: string[] }[]
    value: { itemClass: string; itemName: string } | null
    onConfirm(result: {
      categoryIndex: number
      itemIndex: number
      categoryValue: string
      itemValue: string
      isCustomInput: boolean
    }): void
    onCancel(): void
  }): void
  showInventoryCategoryItemPicker(options: {
    title: string
    confirmText: string
    searchable: boolean
    allowInput: boolean
    range: { itemBigClass?: string; itemClass: string; itemNames: string[] }[]
    value: { itemBigClass: string; itemClass: string; itemName: string } | null
    categorySourceHint: string
    allowInputBarHint: string
    onConfirm(result: { bigClassValue: string; classValue: string; itemValue: string; isCustomInput?: boolean }): void
    onCancel(): void
  }): void
  showNumberUnitPicker(options: {
    title: string
    confirmText: string
    range: readonly string[]
    value: { number: string; unit: string } | null
    min: number
    max: number
    placeholder: string
    onConfirm(result?: { numberValue?: string; unitValue?: string; unitIndex?: number }): void
    onCancel(): void
  }): void
  /** Takes the panel down, whoever opened it. */
  hideNativePicker(): void
  /** Lays a bare wheel over the page, in pixels, until it is removed. There is one at most. */
  createNativePickerForTest(options: {
    x: number
    y: number
    width: number
    height: number
    range?: readonly string[]
    columns?: { values: readonly string[] }[]
    /** Row of each column. */
    value?: number[]
    fontSize?: number
    fontColor?: string
    onChange?(event: { row: number }): void
  }): void
  removeNativePickerForTest(): void
}

let provided: VnPickerNative | undefined

/** A phone's shell says that it has one. */
export function provideVnPickerNative(picker: VnPickerNative | undefined) {
  provided = picker
}

/** Nothing where there is none: browsers, and phones whose shell brings none. */
export const vnPickerNative = () => provided
