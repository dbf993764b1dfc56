import type { PetRow } from '../../../pets'
import { clauseOf } from '../clauses'
import type { Entry } from './entries'
import type { ParsedRecord } from './parsed'

const ODD = /[白黑绿灰红]|泡沫|怪|不对劲|[很好太]少|[没不]怎么/
/** What was written down, and may have been meant otherwise. */
export function oddIn(
  records: readonly ParsedRecord[],
  known: readonly Entry[],
  text: string,
  pets: readonly PetRow[],
) {
  // "便便颜色发白" has no value of its own.
  const odd = records.flatMap(record =>
    record.input_type === 'pupuniao' &&
    [record.pupu, record.urinevolume].includes('正常') &&
    // "小黑" is no colour.
    ODD.test(pets.reduce((rest, { petname }) => rest.replaceAll(petname, ''), record.notes))
      ? record.notes
      : [],
  )
  /** "布丁51.8" was somebody else on the scales. */
  const heavy = records.flatMap(record => {
    const before = pets.find(({ petid }) => petid === record.petid)?.weight
    const isOdd =
      record.input_type === 'weight' &&
      before &&
      (record.weight < before / 2 || (record.weight > 8 && record.weight > 1.8 * before))
    return isOdd ? known.flatMap(({ is, head }) => (is === '重' ? text.slice(...clauseOf(text, head)) : [])) : []
  })
  return [...odd, ...heavy]
}
