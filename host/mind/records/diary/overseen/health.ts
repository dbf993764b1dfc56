/*
 * Finds signs of illness, accidents, vet visits and repeat jabs that the reading so far left out.
 * Some need support from elsewhere in the text: an accident needs a wet spot, a recovery needs an
 * earlier upset and a finding needs a visit. `read` supplies the hours, names and visits they are
 * checked against.
 */
import type { Part } from '../../../parts'
import { EXAMINED, OVER } from '../mistaken/words'
import { surely, within } from './found'

/** No note should lose it. */
const STOOL = /(?<![没不]|(?<!是)不是|(?:怕|担心|免得|省得|以免|防止)[^，,。；;\s]{0,4})(?:拉肚子|拉稀|腹泻|便血|软便)/g
/**
 * Only an overlapping part stops it, not one elsewhere in the clause. If the text behind says it's
 * over, `said` becomes 不拉稀 but the span stays on the original words.
 */
export const stools = (text: string, read: readonly Part[]) =>
  [...text.matchAll(STOOL)]
    .map(({ 0: said, index }) => ({
      ...surely('便', index, said),
      // "拉肚子好了！便便是条状了"
      ...(OVER.test(text.slice(index + said.length)) && { said: '不拉稀' }),
    }))
    .filter(({ at, end }) => !read.some(part => part.at < end && part.end > at))

/** "被子湿了，小黑干的": whoever did it peed there. */
export const ACCIDENT = /[^，,。；;\s]{1,12}?(?:湿了|湿透|尿味)/
/**
 * `ACCIDENT` has no g flag, so `test` keeps no position between texts. In "被子湿了，小黑干的" the part
 * sits on 干 at 7, and counts because its clause names someone.
 */
export const accidents = (text: string, read: readonly Part[]) =>
  ACCIDENT.test(text) && !read.some(({ is }) => is === '尿')
    ? [...text.matchAll(/干(?=的(?:好事)?(?:$|[，,。；;！\s]))/g)]
        .map(({ 0: said, index }) => surely('尿', index, said))
        .filter(part => within(text, part, read, ({ is }) => is === '谁'))
    : []

/** "早上拉肚子，喂了药，下午好了" */
const WELL = /好了(?!一?[点些])(?=$|[，,。；;！\s])/g
/**
 * Needs two hours or more, the last of them ending right at 好了. "早上拉肚子，喂了药，下午好了" has 早上 and 下午;
 * with one hour, nothing would set the recovery apart from the upset.
 */
export const recovered = (text: string, read: readonly Part[]) =>
  [...text.matchAll(WELL)]
    .map(({ 0: said, index }) => surely('便', index, said))
    .filter(
      ({ at, end }) =>
        /拉稀|拉肚子|腹泻|软便/.test(text.slice(0, at)) &&
        read.filter(({ is }) => is === '时').length > 1 &&
        read.some(part => part.is === '时' && part.end === at) &&
        !read.some(part => part.at < end && part.end > at),
    )

/** "医生看过布丁的牙了" */
const SEEN = /(?:医生|大夫)(?:给|帮)?[^，,。；;\s没不说]{0,3}(?:看|检查)[过了]/g
/**
 * One visit already read anywhere in the text is enough to leave this out.
 */
export const seen = (text: string, read: readonly Part[]) =>
  read.some(({ is }) => is === '病')
    ? []
    : [...text.matchAll(SEEN)].map(({ 0: said, index }) => surely('病', index, said))

/** "去年12月打的狂犬今天又去补了一针" */
const SHOT = /(?<=又(?:去)?)[补打]了(?=一针)/g
export const shots = (text: string, read: readonly Part[]) =>
  [...text.matchAll(SHOT)].flatMap(({ 0: said, index }) => {
    const before = read.findLast(({ is, end }) => is === '苗' && end <= index)
    // A day between the earlier vaccine and this verb makes it a second jab, as 今天 does after 狂犬.
    // Without one it may be the same jab told twice.
    const hasDay = before && read.some(({ is, at }) => is === '时' && at >= before.end && at < index)
    return hasDay ? { ...surely('苗', index, said), said: before.said } : []
  })

/** "带布丁去了医院，今天就拍了个片子": what was looked at there. */
export const examined = (text: string, read: readonly Part[]) =>
  [...text.matchAll(new RegExp(EXAMINED, 'gi'))].flatMap(({ 0: said, index }) => {
    const part = surely('况', index, said)
    const isTold = read.some(({ at, end }) => at < part.end && end > part.at)
    // The visit may stand in another clause, but without one these words aren't taken as a
    // finding.
    return !isTold && read.some(({ is }) => is === '病') ? [part] : []
  })
