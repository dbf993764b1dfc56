import { dayAfter } from '../../../core/time'
import type { Part } from '../../parts'
import { daysOf } from './born'
import { dayIn, isRough } from './day'
import { neuteredFor } from './homecoming'

const WHOLE = /蛋蛋?(?:都|也)?还在|[没未][阉噶骟]/
/** "公公" is a tomcat that was neutered: "蛋蛋上个月刚割" */
const EUNUCH = /公公|蛋蛋?[^，,。]{0,6}(?:割|噶|嘎|切|摘|没了|掉了)/
/** "[一岁]的时候绝育的" */
const AT_AGE = /([^，,。\s]{1,5}[岁月])[多大]*的?时候?[^，,。]{0,4}(?:绝育|[割噶嘎])/

/** "已结扎", "骟了", but not "打算结扎" */
const DONE =
  /(?:^|[，,。\s公母的])(?:已经?|早就?|做过?了?|刚刚?|[^，,。\s]{1,4}前)*(?:结扎|去势|骟|阉|劁)(?=[了过的完]|$|[，,。\s])/
/** "没结扎" */
const UNDONE = /(?:没有?|未)[做给去它他她过]*(?:绝育|结扎|去势|劁)/

/** How old it was when that was done. */
export const neuteredAt = (text: string) => AT_AGE.exec(text)?.[0]

/** Whether a text tells it of a male, by the way. */
export const isMaleBy = (text: string) => WHOLE.test(text) || EUNUCH.test(text)

/** As the form has it: 1 is neutered, 2 isn't, 0 is unknown. */
export function neuteredIn(text: string, parts: readonly Part[]) {
  const told = (label: string) => parts.filter(({ is }) => is === label)
  const isNot =
    UNDONE.test(text) ||
    (told('没绝育').some(({ said }) => /绝育/.test(said) || !/疫苗|针/.test(said)) && !EUNUCH.test(text)) ||
    WHOLE.test(text)
  return isNot ? 2 : told('绝育').length || told('绝育日').length || EUNUCH.test(text) || DONE.test(text) ? 1 : 0
}

/** When it was neutered: "去年八月", "刚绝育完一周", "绝育三年了", "一岁的时候绝育的". */
export function neuteredOn(text: string, said: string | undefined, birthday: string, today: string) {
  const since = daysOf(said ?? '')
  const [, age = ''] = AT_AGE.exec(text) ?? []
  const old = daysOf(age)
  const told = dayIn(said, today)
  // "一岁，去年绝育的": any day of that year, but none before it was born.
  if (told && isRough(said!) && told < birthday) return ''
  return (
    told ||
    (since && since < 60 ? dayAfter(today, -since) : '') ||
    dayIn(neuteredFor(text), today) ||
    (old && birthday ? dayAfter(birthday, old) : '')
  )
}
