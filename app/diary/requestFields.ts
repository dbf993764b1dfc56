import { fitText } from '../ui/text/characters'
import type { BasicKind } from './kinds'
import type { NewRecord } from './record'
import { toSlots } from './slots'

// What a record says, in the fields of the requests that add it and of those that change it.

export const takenFields = (record: NewRecord<BasicKind>) => ({
  input_type: record.kind,
  msg_json: toSlots(record.kind, record),
})

export const visitFields = (visit: NewRecord<'treatment'>) => {
  const { hospitalname, cat_health_indicators, doctorconclusion, doctortreatment } = visit
  return { hospitalname, cat_health_indicators, doctorconclusion, doctortreatment }
}

export const playFields = ({ playname, playtype }: NewRecord<'playplay'>) => ({ playname, playtype })

export const excretionFields = ({ urinevolume, pupu, notes }: NewRecord<'pupuniao'>) => ({
  urinevolume,
  pupu,
  notes: fitText(notes.trim(), 200),
})
