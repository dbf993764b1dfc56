/** What each mode's `change` brings. Every mode also takes it as its `value`. */
export interface PickerValues {
  selector: string
  'search-selector': string
  'multi-selector': string[]
  'search-multi-selector': string[]
  'search-multi-selector-input': string[]
  'category-multi-selector-input': string[]
  /** YYYY-MM-DD */
  date: string
  /** YYYYMMDD */
  shortdate: string
  /** HH:mm */
  time: string
  yearmonth: { year: number; month: number }
  input: string
  'number-unit': { number: string; unit: string }
  /** A text: typed by the user. */
  'category-item': { itemClass: string; itemName: string } | string
  /** A text, or `isCustomInput` from a phone's own panel: typed by the user. */
  'inventory-category-item':
    { itemBigClass: string; itemClass: string; itemName: string; isCustomInput?: boolean } | string
  'pinyin-group-selector': string
}
export type PickerMode = keyof PickerValues

export interface Category {
  itemClass: string
  itemNames: string[]
  /** Given in `inventory-category-item`. */
  itemBigClass?: string
}
/** Names under their category: `{ 肉类: ['鸡肉', '牛肉'] }`, or the names as keys. The list may lie under `cat_allergens`. */
export type TagCategories = Record<string, unknown>
/** Breeds under their letter: `{ b: [['布偶猫', 'Ragdoll']] }`. The list may lie under `pinyin_catbreeds`. */
export type BreedGroups = Record<string, unknown>

export interface PickerOptions {
  range: readonly string[] | readonly Category[] | TagCategories | BreedGroups
  title: string
  confirmText: string
  /** Search modes: a typed text may become the value. */
  allowInput: boolean
  /** `selector`: a search box above the wheel. */
  searchable: boolean
  /** `date`: any text hides the day. */
  fields: string
  /** `date`: how far ahead it may lie. */
  maxDaysFromNow: number
  /** `date`: the first and the last day that can be chosen, YYYY-MM-DD. The last one goes before `maxDaysFromNow`. */
  earliest: string
  latest: string
  /** `input` */
  inputPlaceholder: string
  inputType: 'text' | 'number' | 'digit'
  unit: string
  showStepper: boolean
  min: number
  max: number
  step: number
  /** `number-unit`: a unit of the user's own is welcome. */
  unitEditable: boolean
  /** Tags: "medical" lets "无病史" stand alone, "allergy" lets "无过敏". */
  fieldName: string
  showSelectAll: boolean
  showLeftButton: boolean
  leftButtonText: string
  showRightButton: boolean
  rightButtonText: string
  /** `inventory-category-item`: where entries come from, said when there are none. */
  categorySourceHint: string
  allowInputBarHint: string
}

/** The range of the modes whose entries are plain texts. */
export const textsOf = ({ range }: PickerOptions) => (Array.isArray(range) ? (range as string[]) : [])

/** Why a choice can't be taken, for the user. */
export class Refusal {
  constructor(readonly reason: string) {}
}
