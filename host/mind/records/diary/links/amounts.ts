/*
 * Settles whether an amount goes with the food, drink or litter near it, and keeps litter apart
 * from how a meal went. Each rule takes two parts of a note and answers 1 where they belong
 * together, 0 where they don't and undefined where it sees no sign. Nothing is stored between
 * calls: a rule reads only the two parts, the other parts of the note and the text between their
 * offsets.
 */
import type { Part } from '../../../parts'
import { clauseOf } from '../../clauses'
import { kinds } from '../kinds'
import { MEAL } from '../mistaken/words'
import { isNamedIn, isTaken, type Note, type Rule } from './pair'

const isLitter = ({ is }: Part) => is === '便' || is === '尿'

/** "两坨大的四个尿团" are of two kinds. */
const isStool = ({ is, said, at, end }: Part, { text, parts }: Note) =>
  parts.filter(part => part.is === '量').length > 1 &&
  !/尿[了过]?$/.test(text.slice(0, at)) &&
  is === '量' &&
  said.endsWith('坨') &&
  !/^大?的?尿/.test(text.slice(end))

const firstOf = ({ parts }: Note, isMeant: (part: Part) => boolean) => parts.findIndex(isMeant)
const isMuch = ({ is }: Part) => is === '量'

export const ofAmounts: Rule[] = [
  // "布丁吃了40克，年糕吃的是罐头": hers was no tin.
  (first, last, note) => {
    const [from] = clauseOf(note.text, last)
    // Only a name or an amount from an earlier clause can be wrongly drawn to this food.
    if (last.is !== '吃' || first.end >= from || !'谁量'.includes(first.is)) return
    const isOwn = note.parts.some(
      ({ is, end, at }) => is === '谁' && at >= from && /^吃的是?$/.test(note.text.slice(end, last.at)),
    )
    const [start, to] = clauseOf(note.text, first)
    // "40克" counts as eaten since "吃了" ends right where it begins; with "布丁" named there, that
    // clause is complete.
    const ate = note.parts.some(
      part => isMuch(part) && part.at < to && /[吃喝]了$/.test(note.text.slice(start, part.at)),
    )
    return isOwn && ate && isNamedIn(note, start, to) ? 0 : undefined
  },
  // "牛奶喝了两口拉稀了"
  (first, last) => (isMuch(first) && first.said.endsWith('口') && isLitter(last) ? 0 : undefined),
  // "尿团4个便便2个": what stands right behind one isn't the other's; but "四坨尿两坨屎" counts first.
  (first, last, note) => {
    const much = [first, last].find(isMuch)
    // Where an amount opens the note, counts tend to stand before their nouns, so this rule stays
    // silent.
    if (!much || !(isLitter(first) || isLitter(last)) || firstOf(note, isMuch) < firstOf(note, isLitter)) return
    const isRightBefore = ({ end }: Part) => end <= much.at && /^[了过]?$/.test(note.text.slice(end, much.at))
    const counted = note.parts.find(part => isLitter(part) && isRightBefore(part))
    // In "尿团4个便便2个", "4个" touches "尿团": that pair gets 1, and "4个" with "便便" gets 0.
    return counted && (first === counted || last === counted ? 1 : 0)
  },
  // "吃完30克又加了20克", "早饭年糕30克晚饭年糕20克": what comes right after another such word is told of that.
  (first, last, { text, parts }) => {
    const between = isTaken(first) && parts.find(({ is, at }) => is === first.is && at > first.at && at < last.at)
    // After "每只", "各" or "都" the amount is for all, so a nearer meal must not claim it alone.
    if (!between || !isMuch(last) || /(?:[每各一][只个人猫]?|都)\s*$/.test(text.slice(0, last.at))) return
    const isNearest =
      /^(?:[^，,。；;\s]{0,2}|了[^，,。；;\s\d]{0,4})$/.test(text.slice(between.end, last.at)) ||
      (MEAL.test(first.said) && MEAL.test(between.said))
    return isNearest && !/和|跟|、|是|加(?!了)/.test(text.slice(first.end, between.at)) ? 0 : undefined
  },
  // "吃了半罐罐头，水都有喝": nobody drinks tins of water.
  (first, last) => (isMuch(first) && last.said === '水' && /[罐根条颗粒克g]$/i.test(first.said) ? 0 : undefined),
  // "吃了四十克粮喝了点水"
  (first, last) => (isMuch(first) && last.is === '喝' && /点|几口|好多|不少/.test(last.said) ? 0 : undefined),
  // "罐头里兑了50毫升温水" is so much water.
  (first, last, { text }) =>
    first.is === '吃' && isMuch(last) && /^里面?(?:又|还|再)*[兑掺加倒]了?点?$/.test(text.slice(first.end, last.at))
      ? 0
      : undefined,
  // "两根便便", but not "早饭40g晚饭35g"
  (first, last, note) => {
    if (!isMuch(first) || !(last.is in kinds) || first.end !== last.at) return
    // In "早饭40g晚饭35g" a meal comes first and ends where "40g" begins, so "40g" is used up and gets
    // 0 with "晚饭".
    const follows =
      firstOf(note, isTaken) < firstOf(note, isMuch) && note.parts.some(part => isTaken(part) && part.end === first.at)
    return follows && isTaken(last) ? 0 : 1
  },
  // "拉完吃得特别香"
  (first, last) => (isLitter(first) && last.is === '况' && /^(?:吃得|胃口|食欲)/.test(last.said) ? 0 : undefined),
  (first, last, note) =>
    (isStool(first, note) && last.is === '尿') || (isStool(last, note) && first.is === '尿') ? 0 : undefined,
]
