import { dayAfter } from '../../../core/time'
import type { Part } from '../../parts'
import { daysOf } from './born'
import { dayIn, isRough } from './day'
import { neuteredFor } from './homecoming'

const WHOLE = /蛋蛋?(?:都|也)?还?在|蛋蛋?[^，,。]{0,3}[没未]有?[割噶嘎切摘]|[没未][阉噶骟]/
/** "公公" is a tomcat that was neutered: "蛋蛋上个月刚割" */
const EUNUCH = /公公|蛋蛋?[^，,。]{0,6}(?:割|噶|嘎|切|摘|没有?了|掉了)/
/** "[一岁]的时候绝育的" */
const AT_AGE = /([^，,。\s]{1,5}[岁月])[多大]*的?时候?[^，,。]{0,4}(?:绝育|[割噶嘎])/

/** "已结扎", "骟了", "绝育：是", but not "打算结扎" */
const DONE =
  /绝育(?:情况|与否)?[：:\s]*(?:是|已)(?=[，,。\s]|$)|(?:^|[，,。\s公母的])(?:已经?|早就?|做过?了?|刚刚?|[^，,。\s]{1,4}前)*(?:结扎|去势|骟|阉|劁)(?=[了过的完]|$|[，,。\s])/
/** "应该做过绝育" */
const HAD = /(?<![没未有])做[过了完]了?绝育/
/** "没结扎", "绝育：否" */
const UNDONE =
  /(?:没有?|未)[做给去它他她过]*(?:绝育|结扎|去势|劁)|绝育(?:情况|与否)?[：:\s]*(?:否|未|没有?|无|no)(?=[，,。\s]|$)/i

/** How old it was when that was done. */
export const neuteredAt = (text: string) => AT_AGE.exec(text)?.[0]

/** "不知道有没有绝育", "绝育没绝育不清楚" */
const UNSURE =
  /(?:不知道|不清楚|不晓得|不确定|没问)[^，,。]{0,6}绝育|绝育[^，,。]{0,8}(?:不知道|不清楚|不晓得|不(?:太)?确定|不详)|[有做]没[有做]?(?:过)?绝育/

/** Whether a text tells it of a male, by the way. */
export const isMaleBy = (text: string) => WHOLE.test(text) || EUNUCH.test(text)

/** As the form has it: 1 is neutered, 2 isn't, 0 is unknown. */
export function neuteredIn(text: string, parts: readonly Part[]) {
  if (UNSURE.test(text)) return 0
  const told = (label: string) => parts.filter(({ is }) => is === label)
  if (HAD.test(text)) return 1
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
