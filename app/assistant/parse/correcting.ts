import { addRecord } from '../../diary/diaryWriter'
import { createRecord } from '../../diary/editor/recordEditor'
import type { EditData } from '../../diary/forms/editData'
import { kinds } from '../../diary/kinds'
import type { NewRecord } from '../../diary/record'
import { readTime } from '../../diary/recordTime'
import { toRow, toSlots } from '../../diary/slots'
import { events } from '../../platform/events'
import { navigateTo, pageUrl } from '../../platform/pages'
import type { Proposal } from './readRecords'

/** The contents of a record, in the words of its form. */
function inFormsWords(record: NewRecord): EditData {
  switch (record.kind) {
    case 'eat':
    case 'drink':
    case 'health':
    case 'medication':
      return { allRecordsForDate: { records: { [record.kind]: [toRow(record.kind, record, record.time)] } } }
    case 'treatment': {
      const { hospitalname, doctorconclusion, doctortreatment, cat_health_indicators } = record
      return { hospitalname, doctorconclusion, doctortreatment, cat_health_indicators }
    }
    case 'playplay':
      return { playtype: record.playtype, playname: record.playname }
    case 'pupuniao':
      return { urineVolume: record.urinevolume, pupuType: record.pupu, notes: record.notes }
    case 'cleaningcare':
      return { careType: record.name, remark: record.remark }
    case 'cleaningdisinf':
      return { disinfType: record.name, remark: record.remark }
    case 'insectrepellent':
      return { irtype: record.names.length > 1 ? '内外同驱' : record.names[0] }
    case 'vaccinum':
      return { irtype_list: [...record.names] }
    case 'weight':
      return {}
  }
}

/** What `convertMsgJsonToEditData` hands to a record's form. */
export function convertMsgJsonToEditData(key: string, petId: number, record: NewRecord): EditData {
  const { day, clock } = readTime(record.time)!
  return {
    ...inFormsWords(record),
    petId,
    date: day,
    time: clock,
    isEdit: true,
    originalRecord: { key, ...('itemName' in record && { msg_json: toSlots(record.kind, record) }) },
  }
}

/**
 * Lets the user correct a record and save it, in its own form, which tells when it has. A weight has no form that could
 * be filled; the editor takes its place.
 */
export async function navigateToEdit({ key, petId, record }: Proposal) {
  if (!record) return
  if (record.kind !== 'weight') {
    const data = JSON.stringify(convertMsgJsonToEditData(key, petId, record))
    return navigateTo(pageUrl(kinds[record.kind].form, { edit: 'true', data }))
  }
  const saved = await createRecord(petId, record, async (petIds, now) => {
    events.emit('doctorCat:recordSaving', true)
    await addRecord(petIds, now, key).finally(() => events.emit('doctorCat:recordSaving', false))
  })
  const entry = saved && { id: key, petIds: [petId], record: saved }
  if (entry) events.emit('doctorCat:recordSaved', { originalRecord: { key }, saved: [entry] })
}
