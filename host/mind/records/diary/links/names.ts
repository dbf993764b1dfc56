import type { Part } from '../../../parts'
import { isAlike } from '../alike'
import { clauseOf, eachIn, isExcept, isHidden, isOfHalf } from '../../clauses'
import { isBare, kinds } from '../kinds'
import { isMeal, isNamedIn, type Note, type Rule } from './pair'

const FOR_ALL = /全|都|一人[一半两\d]|每[只个人]/

/** Whether the first thing has somebody of its own, before the name after the next. */
function isNamedBefore(head: Part, name: Part, note: Note) {
  const next = note.parts.find(({ is, at }) => is === head.is && at > head.at && at < name.at)
  return next !== undefined && isNamedIn(note, head.at, next.at)
}

/** "三只都吃过了，年糕剩了一半": what one of them left was of the meal before. */
const LEFT = /^(?:还|就|只|又)?(?:剩(?![饭菜下])|没吃完|吃剩|[没不]怎么|没咋|几乎没)/
function isLeftOf(meal: Part, left: Part, { parts }: Note) {
  const name = parts[parts.indexOf(left) - 1]
  const fed = parts.filter(({ is, at }) => is === '谁' && at < meal.at)
  return (
    LEFT.test(left.said) &&
    name?.is === '谁' &&
    name.at > meal.at &&
    // "猫饭小黑吃完了，布丁吃完了，年糕没吃完"
    (!fed.length || fed.some(({ said }) => said === name.said || /[只人们猫]/.test(said))) &&
    meal === parts.findLast(({ is, at }) => is === '吃' && at < left.at)
  )
}

/** "小黑一直睡" */
const ASLEEP = /^(?:[和跟、][^，,。；;\s]{1,4}?)?(?:一直|还|就|都)*在?(?:睡(?![前醒着了])|午睡|睡觉|睡着)/

export const ofNames: Rule[] = [
  (first, last, { text }) => (first.is in kinds && last.is === '谁' && isHidden(text, last) ? 0 : undefined),
  // "年糕追着小黑跑"
  (first, last, { text }) =>
    first.is === '谁' && (last.said === '追逐' || (last.is === '谁' && /^追着?$/.test(text.slice(first.end, last.at))))
      ? 1
      : undefined,
  // "前爪剪了，后爪布丁不让剪": nobody did that half.
  (first, last, { text, parts }) => {
    const name = first.is in kinds && last.is === '况' && parts.find(({ is, at }) => is === '谁' && at === last.end)
    return name && isOfHalf(text, name) && parts.some(({ is, at }) => is === '没' && at === name.end) ? 0 : undefined
  },
  // "布丁吃了三十克小黑一直睡": whoever sleeps does nothing else.
  (first, last, { text, parts }) => {
    // "布丁午睡，小黑玩激光笔"
    if (first.is === '谁' && last.is in kinds && clauseOf(text, first)[1] <= last.at)
      return ASLEEP.test(text.slice(first.end)) ? 0 : undefined
    const name = last.is === '况' ? parts.find(({ is, end }) => is === '谁' && end === last.at) : last
    return name?.is === '谁' && first.is in kinds && ASLEEP.test(text.slice(name.end)) ? 0 : undefined
  },
  // "给布丁刷牙剪指甲，年糕也是" is told of her once more when all is put together.
  (first, last, { text }) => (isAlike(text, first) || isAlike(text, last) ? 0 : undefined),
  // "指甲都剪了，就布丁后脚没剪成，咬我" and "都剪了指甲，除了布丁，她咬我" tell of her only.
  (first, last, { text, parts }) => {
    if (last.is !== '况' || !(first.is in kinds)) return
    const index = parts.indexOf(last)
    const [name, before] = [parts[index - 2], parts[index - 1]]
    if (before?.is === '没' && name?.is === '谁' && first.at < before.at) return 0
    return before?.is === '谁' && isExcept(text, before) && first.at < before.at ? 0 : undefined
  },
  (first, last, { text }) =>
    first.is === '谁' && last.is === '谁' && (isExcept(text, first) || isExcept(text, last)) ? 1 : undefined,
  (first, last, note) => {
    const isFirst = first.is === '吃' && last.is === '谁' && !isNamedIn(note, 0, first.at)
    const left = isFirst && note.parts[note.parts.indexOf(last) + 1]
    return left && left.at === last.end && isLeftOf(first, left, note) ? 1 : undefined
  },
  (first, last, note) => (first.is === '吃' && '况量'.includes(last.is) && isLeftOf(first, last, note) ? 1 : undefined),
  // "耳朵都洗过了 年糕那只黑乎乎的" is of all, and the rest of one; so is "一人一根猫条，年糕多偷吃了一根".
  (first, last, note) => {
    const [from, to] = clauseOf(note.text, first)
    if (!(first.is in kinds) || last.is !== '谁' || last.at < to) return
    const isOfAll = FOR_ALL.test(note.text.slice(from, to)) && !isNamedIn(note, from, to)
    // But "鱼油和卵磷脂都喂了，小黑" only adds whose it was, and "药都喂完了，布丁一片年糕半片" tells of each.
    const isAlone = note.text.slice(...clauseOf(note.text, last)) === last.said
    const isSingle = note.parts.filter(({ is, at }) => is === '谁' && at >= to).length === 1
    // "早饭都吃了，晚饭布丁和小黑吃了"
    const [start] = clauseOf(note.text, last)
    const hasOwn = note.parts.some(({ is, at }) => is in kinds && at >= start && at < last.at)
    return isOfAll && !isAlone && (isSingle || hasOwn) ? 0 : undefined
  },
  // "给小黑梳毛，陪布丁玩": each has somebody of its own.
  (first, last, note) => {
    const [from, to] = clauseOf(note.text, first)
    if (!(first.is in kinds) || last.is !== '谁' || last.at < to) return
    const end = clauseOf(note.text, last)[1]
    const next = note.parts.find(({ is, at }) => is in kinds && at > last.at && at < end)
    // "布丁尿团小，年糕正常"
    const isOther = next && (next.is !== first.is || '便尿'.includes(first.is))
    return isOther && (isNamedIn(note, from, to) || '吃水'.includes(first.is)) ? 0 : undefined
  },
  // "早饭布丁40克…，晚上每只再来一条猫条" is for all.
  (first, last, { text }) => (first.is === '谁' && last.is in kinds && eachIn(text, last) > first.at ? 0 : undefined),
  // "给布丁喂了粮，给小黑喂了罐头，年糕…": whose the first was is told before.
  (first, last, note) => (isMeal(first) && last.is === '谁' && isNamedBefore(first, last, note) ? 0 : undefined),
  // "先喂小黑再喂布丁"
  (first, last, { parts }) => {
    const isVerb = (part: Part) => isMeal(part) && isBare(part.said)
    const isFed = first.is === '谁' && parts.some(part => isVerb(part) && part.at < first.at && first.at - part.end < 2)
    const hasNext = isVerb(last) && parts.some(({ is, at }) => is === '谁' && at > last.at && at - last.end < 2)
    return isFed && hasNext ? 0 : undefined
  },
]

/** Tried when nothing else tells. */
export const apart: Rule[] = [
  // "…刷了次牙；年糕喝了水": nothing before speaks of her.
  (first, last, { text }) => (last.is === '谁' && /[；;。]/.test(text.slice(first.end, last.at)) ? 0 : undefined),
  // "大宠爱滴上了，布丁没滴" tells of all but her, however near she stands.
  (first, last, { parts }) =>
    last.is === '谁' && first.is in kinds && parts.some(({ is, at }) => is === '没' && at === last.end) ? 0 : undefined,
]
