/*
 * Carries the descriptive part of an item between the host's optional `details_msg` and a form in
 * which each field is a text. Reading fills gaps with "", and writing trims the texts and drops
 * the empty ones. One list of keys drives the types, the reading, the writing and the comparison,
 * while other keys in the host's object pass through untouched.
 */
import type { StockFields } from '../../../api/stock'

/**
 * A new key here widens `DetailsKey` and is then read, written and compared, but the form's label
 * for it has to be added to `DETAILS_FIELDS` by hand.
 */
export const DETAILS_FORM_KEYS = ['spec', 'manuname', 'trademark', 'note'] as const
export type DetailsKey = (typeof DETAILS_FORM_KEYS)[number]
export type DetailsForm = Record<DetailsKey, string>
type DetailsMsg = NonNullable<StockFields['details_msg']>

/** What can be said of the goods themselves. */
export const DETAILS_FIELDS: { key: DetailsKey; label: string; placeholder: string }[] = [
  { key: 'spec', label: '规格', placeholder: '请输入规格' },
  { key: 'manuname', label: '生产', placeholder: '请输入生产公司' },
  { key: 'trademark', label: '销售', placeholder: '请输入销售公司' },
  { key: 'note', label: '备注', placeholder: '请输入备注' },
]

const eachKey = (textOf: (key: DetailsKey) => string) =>
  Object.fromEntries(DETAILS_FORM_KEYS.map(key => [key, textOf(key)])) as DetailsForm

export const parseDetailsMsgForForm = (details?: DetailsMsg) => eachKey(key => details?.[key] ?? '')

/** Of a changed item: what the host added stays. Nothing when there is nothing to say and never was. */
export function buildDetailsMsgForUpdate(stored: DetailsMsg | undefined, form: DetailsForm): DetailsMsg | undefined {
  // A copy, because the loop sets and deletes keys and the caller's stored item must stay as it
  // was.
  const details = { ...stored }
  for (const key of DETAILS_FORM_KEYS) {
    if (form[key].trim()) details[key] = form[key].trim()
    else delete details[key]
  }
  // Clearing the only detail of `{ spec: '85g' }` gives `{}` and not undefined, so that the
  // clearing itself can be told to the host.
  return stored || Object.keys(details).length ? details : undefined
}

export const buildDetailsMsgForInsert = (form: DetailsForm) => buildDetailsMsgForUpdate(undefined, form)

/**
 * Compares the texts untrimmed, so "85g" and "85g " count as different although both are written
 * as "85g".
 */
export const detailsMsgFormChanged = (one: DetailsForm, other: DetailsForm) =>
  DETAILS_FORM_KEYS.some(key => one[key] !== other[key])
