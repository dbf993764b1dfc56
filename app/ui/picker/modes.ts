/*
 * Ties each picker mode to the module that holds its rules and to the Vue component that shows it.
 * Several modes share a module or a view, so a change in `multi` or `tags`, for example, reaches
 * more than one of them.
 */
import type { Component } from 'vue'
import * as amount from './amount'
import AmountView from './AmountView.vue'
import * as breed from './breed'
import BreedView from './BreedView.vue'
import * as categoryItem from './categoryItem'
import CategoryView from './CategoryView.vue'
import * as date from './date'
import * as input from './input'
import InputView from './InputView.vue'
import * as inventoryItem from './inventoryItem'
import ListView from './ListView.vue'
import * as multi from './multi'
import MultiView from './MultiView.vue'
import * as searchSelector from './searchSelector'
import * as selector from './selector'
import * as shortdate from './shortdate'
import * as tags from './tags'
import TagsView from './TagsView.vue'
import * as time from './time'
import type { PickerMode, PickerOptions, PickerValues, Refusal } from './types'
import WheelsView from './WheelsView.vue'
import * as yearmonth from './yearmonth'

/** The value gives a state, the sheet's controls change it, the state gives the value. */
interface Rules<Value> {
  /**
   * Written as a method, not as a function property: TypeScript then accepts modules whose
   * functions ask for their own `State` where `object` stands here.
   */
  preset(value: unknown, options: PickerOptions): object
  /** Nothing: it can't be confirmed as it is. */
  result(state: object, options: PickerOptions): Value | Refusal | undefined
}
/** Lists that can be ticked all at once. */
interface AllRules {
  /**
   * Also tells what `tickAll` will do: untick the list when true, tick it when false.
   */
  allTicked(state: object, options: PickerOptions): boolean
  tickAll(state: object, options: PickerOptions): void
}
interface Mode<Value> {
  rules: Rules<Value>
  view: Component
  /**
   * `category-multi-selector-input` has none: the functions in `tags` read `textsOf`, which is
   * empty for a range parted into categories.
   */
  all?: AllRules
}

/**
 * The mapped type demands an entry for every `PickerMode`, with a `result` that fits that mode's
 * value.
 */
export const modes: { [M in PickerMode]: Mode<PickerValues[M]> } = {
  selector: { rules: selector, view: ListView },
  'search-selector': { rules: searchSelector, view: ListView },
  'multi-selector': { rules: multi, view: MultiView, all: multi },
  'search-multi-selector': { rules: multi, view: MultiView, all: multi },
  'search-multi-selector-input': { rules: tags, view: TagsView, all: tags },
  'category-multi-selector-input': { rules: tags, view: TagsView },
  date: { rules: date, view: WheelsView },
  shortdate: { rules: shortdate, view: WheelsView },
  time: { rules: time, view: WheelsView },
  yearmonth: { rules: yearmonth, view: WheelsView },
  input: { rules: input, view: InputView },
  'number-unit': { rules: amount, view: AmountView },
  'category-item': { rules: categoryItem, view: CategoryView },
  'inventory-category-item': { rules: inventoryItem, view: CategoryView },
  'pinyin-group-selector': { rules: breed, view: BreedView },
}
