import type { Part, Place } from '../parts'

/** Where the words begin and end, up to the next comma or space, in which a part stands. */
export function clauseOf(text: string, { at, end }: Place): [from: number, to: number] {
  const [before = ''] = /[^，,。；;\s]*$/.exec(text.slice(0, at)) ?? []
  const [after = ''] = /^[^，,。；;\s]*/.exec(text.slice(end)) ?? []
  return [at - before.length, end + after.length]
}

/** Where the words begin that tell of a thing, if they give it to each cat; otherwise -1. */
export function eachIn(text: string, part: Part) {
  const [from] = clauseOf(text, part)
  return /每[只个人](?!月|星期|礼拜|小时|钟头)|一人[一半两\d]|(?<!早晚|中晚)各[一半两\d开喂给]/.test(
    text.slice(from, part.at),
  )
    ? from
    : -1
}

/** What ends a piece of a note; a space doesn't. */
export const ENDS = /[，,。；;！!？?\n]/

/** "喂了猫，布丁躲床底没出来" */
const HIDES = /^[^，,。；;\s]{0,3}(?:躲|藏(?!起)|没出来|不见影)/
/** "刷牙，年糕直接跑了" */
const RAN = /^(?:直接|吓得?|早就|又|也|就|都)*(?:跑|溜|逃)(?:了|走|掉)+(?=$|[，,。；;！\s])/
/** But "躲了半天才抓到" was caught after all, and "剪到一半，布丁跑了" half done. */
const CAUGHT = /^[^，,。；;\s]*[才终还]是?[^，,。；;\s]*[抓逮按抱]/
/** Who hides or runs away takes part in nothing. */
export const isHidden = (text: string, { at, end }: Part) => {
  const [before, after] = [text.slice(0, at), text.slice(end)]
  const isGone = RAN.test(after) && /(?:^|[，,。；;:：\s])$/.test(before) && !/一半[，,\s]*$/.test(before)
  return (HIDES.test(after) || isGone) && !CAUGHT.test(after)
}

/** "给仨猫都梳了毛，除了布丁" tells of two, and so do "除了吃药的布丁，都喂了猫条" and "疫苗打了两只，还差年糕". */
export const isExcept = (text: string, { at, said }: Part) =>
  said.startsWith('除') || /除了?(?:[^，,。；;\s]{1,4}的)?$|[还就只]差$/.test(text.slice(0, at))

/** "右边小黑死活不让碰", "后爪布丁不让剪" */
const HALF = /^(?:[左右][边侧]|另一?[边侧半]|[左右前后]面?[爪脚腿耳]|[左右]眼)的?$/
/** Whether a name stands behind the half that it didn't let anybody do. */
export const isOfHalf = (text: string, name: Part) => HALF.test(text.slice(clauseOf(text, name)[0], name.at))
