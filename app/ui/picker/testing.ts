import type { PickerOptions } from './types'

/** A picker's settings as a page that sets only these would have them. */
export const settings = (given: Partial<PickerOptions> = {}) =>
  ({
    range: [],
    fields: '',
    fieldName: '',
    min: 0,
    max: 999999,
    step: 1,
    maxDaysFromNow: 30,
    ...given,
  }) as PickerOptions
