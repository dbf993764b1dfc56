import { UNKNOWN } from '../events'
import type { ParsedRecord } from './parsed'

const TIMES = /^[两俩三四五六\d][次回道趟遍]$/
const ONCE = /^[一1][次回道趟遍]$/
/** What was told once isn't lost where the same is told again: "早上铲了两坨，中午又铲了三坨". */
function addRemarks(list: Record<string, string>, others: Record<string, string>) {
  for (const [name, remark] of Object.entries(others)) {
    const all = [...new Set(`${list[name] ?? ''}，${remark}`.split('，').filter(Boolean))]
    // "铲了两回，早一回晚一回", and "早一遍晚一遍都铲了" was more than once.
    const isTold = (each: string) =>
      (name in list && ONCE.test(each)) ||
      all.some(other => other !== each && (other.includes(each) || (TIMES.test(other) && ONCE.test(each))))
    list[name] = all.filter(each => !isTold(each)).join('，')
  }
}

const isSameWeight = (one: ParsedRecord, other: ParsedRecord) =>
  one.input_type === 'weight' &&
  other.input_type === 'weight' &&
  one.petid === other.petid &&
  one.record_ts === other.record_ts

/** What is done on one day stands in one record: brushed and combed, or two vaccines. So does one look at the litter. */
export function merge(records: ParsedRecord[]) {
  const merged: ParsedRecord[] = []
  for (const record of records) {
    // "六斤八两，不对，秤没归零，重新称的是5.6公斤": the last one holds.
    const weighed = record.input_type === 'weight' ? merged.find(each => isSameWeight(each, record)) : undefined
    if (weighed && record.petid) {
      Object.assign(weighed, record)
      continue
    }
    // Two of which nobody said who are still two.
    if (!record.petid) {
      merged.push(record)
      continue
    }
    const litter = merged.find(
      each =>
        each.input_type === 'pupuniao' &&
        record.input_type === 'pupuniao' &&
        each.petid === record.petid &&
        each.record_ts === record.record_ts,
    )
    if (litter?.input_type === 'pupuniao' && record.input_type === 'pupuniao') {
      const odd = (one: string, other: string) => (!one || (one === '正常' && other) ? other : one)
      // "三坨屎五坨尿": of which each remark tells.
      if (litter.notes && record.notes && !litter.pupu !== !record.pupu)
        for (const each of [litter, record]) each.notes = `${each.pupu ? '便' : '尿'}${each.notes}`
      litter.urinevolume = odd(litter.urinevolume, record.urinevolume)
      litter.pupu = odd(litter.pupu, record.pupu)
      const fresh = record.notes.split('，').filter(each => !litter.notes.includes(each))
      litter.notes = [litter.notes, ...fresh].filter(Boolean).join('，')
      continue
    }
    const same = merged.find(
      each =>
        'dateymd' in each &&
        'dateymd' in record &&
        each.input_type === record.input_type &&
        each.petid === record.petid &&
        each.dateymd === record.dateymd,
    )
    if (!same) merged.push(record)
    else if (same.input_type === 'cleaningcare' && record.input_type === 'cleaningcare')
      addRemarks(same.cleaning_care_type_list, record.cleaning_care_type_list)
    else if (same.input_type === 'cleaningdisinf' && record.input_type === 'cleaningdisinf')
      addRemarks(same.cleaning_disinf_type_list, record.cleaning_disinf_type_list)
    else if ('irtype_list' in same && 'irtype_list' in record) {
      // "驱虫了，用的外驱滴剂": what is told more exactly holds.
      const [before, after] = [same.irtype_list, record.irtype_list].map(list => list.filter(name => name !== UNKNOWN))
      const both = before!.filter(name => after!.includes(name))
      const known = both.length ? both : [...new Set([...before!, ...after!])]
      if (known.length) same.irtype_list = known
    }
  }
  return merged
}
