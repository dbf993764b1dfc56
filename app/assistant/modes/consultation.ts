import type { ModeRules } from '.'
import { later } from './later'

/** A consultation about one pet. */
export const consultation: ModeRules = {
  ...later,
  label: 'AI问诊',
  icon: 'square.and.pencil',
}
