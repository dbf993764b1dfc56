/*
 * Turns a name sent by a host into one of the app's record kinds, looking in the table of aliases
 * first and among the kinds themselves second.
 */
import { isKind, type RecordKind } from '../diary/kinds'

/** What hosts call a kind of record beside its own name. */
const otherNames: Record<string, RecordKind> = {
  eat_msg: 'eat',
  drink_msg: 'drink',
  supplement: 'health',
  healthproducts: 'health',
  'use-medication': 'medication',
  'to-hospital': 'treatment',
  to_hospital: 'treatment',
  goto_hospital: 'treatment',
  'pee-poo': 'pupuniao',
  peepoo: 'pupuniao',
  'cleaning-care': 'cleaningcare',
  cleaning_care: 'cleaningcare',
  'cleaning-disinf': 'cleaningdisinf',
  cleaning_disinf: 'cleaningdisinf',
  quchong: 'insectrepellent',
  pet_weight: 'weight',
}

/**
 * 'quchong' gives 'insectrepellent'; a name that neither step knows gives undefined.
 */
export const kindOf = (name: string) => otherNames[name] ?? (isKind(name) ? name : undefined)
