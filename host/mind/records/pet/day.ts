import { dayAfter } from '../../../core/time'
import { daysIn } from '../../sentence/days'

/** "2018年生的", "去年夏天": no more than the year or the season. */
const ROUGH =
  /^(\d{4}年|[今去前]年)的?(?:年?([初底末])|([春夏秋冬])[天季]?|([上下])半年)?(?:[左右前后的份]|出?生|大概)*$/
/** The middle of such a time: whichever day it was, this is nearest. */
const middles: Record<string, string> = {
  初: '0115',
  春: '0401',
  上: '0401',
  夏: '0715',
  下: '1001',
  秋: '1015',
  冬: '1220',
  底: '1220',
  末: '1220',
}
const MIDSUMMER = '0701'

/** Whether that is all that a text tells of a day. */
export const isRough = (said: string) => ROUGH.test(said)

/** The day that a text tells, at least roughly; nothing where there is none. */
export function dayIn(said: string | undefined, today: string) {
  const days = said && daysIn(said, today)
  if (!days) return ''
  const rough = ROUGH.exec(said)
  if (rough) {
    const part = rough.slice(2).find(Boolean)
    const day = days.first.slice(0, 4) + (part ? middles[part]! : MIDSUMMER)
    return day < today ? day : today
  }
  if (days.last > dayAfter(days.first, 31)) return ''
  // "7月中旬"
  const later = days.first === days.last ? 0 : /中旬/.test(said) ? 14 : /下旬|月底/.test(said) ? 24 : 0
  return dayAfter(days.first, later)
}
