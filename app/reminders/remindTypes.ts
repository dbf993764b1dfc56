import type { RemindTarget } from '../../api/reminders'
import { CLEANING_CARE_TYPE_TABLE, CLEANING_DISINF_TYPE_TABLE } from '../diary/forms/careSorts'
import { kinds, type RecordKind } from '../diary/kinds'

export type EditFc = RemindTarget['edit_fc']

const type = (edit_fc: EditFc, label: string, recordType: RecordKind) => ({
  edit_fc,
  label,
  recordType,
  icon: kinds[recordType].picture,
})

/** What a reminder can be about, in the order in which it is offered. */
export const REMIND_TYPE_OPTIONS = [
  type('eat_msg', '吃饭', 'eat'),
  type('drink_msg', '喝水', 'drink'),
  type('health', '保健品', 'health'),
  type('medication', '吃药', 'medication'),
  type('quchong', '驱虫', 'insectrepellent'),
  type('vaccinum', '疫苗', 'vaccinum'),
  type('playplay', '玩乐', 'playplay'),
  type('pupuniao', '尿便', 'pupuniao'),
  type('cleaning_care', '洗护', 'cleaningcare'),
  type('cleaning_disinf', '清洁', 'cleaningdisinf'),
]

/** What exactly can be done, where the type leaves that open. */
const sorts: Partial<Record<string, typeof CLEANING_CARE_TYPE_TABLE>> = {
  cleaning_care: CLEANING_CARE_TYPE_TABLE,
  cleaning_disinf: CLEANING_DISINF_TYPE_TABLE,
}
export const subtypesOf = (edit_fc: string) => Object.keys(sorts[edit_fc] ?? {})

/** Nothing for a type that only a newer host knows. */
export const getRemindTypeByEditFc = (edit_fc: string) =>
  REMIND_TYPE_OPTIONS.find(each => each.edit_fc === edit_fc) ?? null
export const editFcToRecordType = (edit_fc: string) => getRemindTypeByEditFc(edit_fc)?.recordType ?? ''

export function buildDefaultTarget(edit_fc: EditFc, subtype = subtypesOf(edit_fc)[0]!): RemindTarget {
  if (edit_fc === 'quchong') return { edit_fc, irtype_list: ['内驱'] }
  if (edit_fc === 'cleaning_care') return { edit_fc, cleaning_care_type_list: { [subtype]: '' } }
  if (edit_fc === 'cleaning_disinf') return { edit_fc, cleaning_disinf_type_list: { [subtype]: '' } }
  return { edit_fc }
}

export const getSubtypeFromTarget = ({ cleaning_care_type_list, cleaning_disinf_type_list }: Partial<RemindTarget>) =>
  Object.keys(cleaning_care_type_list ?? cleaning_disinf_type_list ?? {})[0] ?? ''

/** Of a subtype, else of the type. Both spellings of one occur. */
export const getRemindTypeIcon = (edit_fc: string, subtype = '') =>
  sorts[edit_fc]?.[subtype.replace('剔脚毛', '剃脚毛')]?.icon ?? getRemindTypeByEditFc(edit_fc)?.icon ?? ''
