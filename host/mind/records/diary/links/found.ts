import type { Part } from '../../../parts'
import { clauseOf } from '../../clauses'
import { heads, kinds } from '../kinds'
import type { Rule } from './pair'

/** "没怎么｜吃" tells of no other meal. */
export const ofHardly: Rule = (first, last, { parts }) => {
  const much = [first, last].find(({ is, said }) => is === '量' && /^[没不]怎么$/.test(said))
  const own = much && parts.find(({ is, at }) => (is === '吃' || is === '喝') && at === much.end)
  if (!own) return
  const other = much === first ? last : first
  return other === own ? 1 : heads.has(other.is) ? 0 : undefined
}

/** What nobody marked goes with what stands near it. */
export const ofFound: Rule[] = [
  // "早上拉了一泡稀的，晚上就成型了": each was what it was.
  (first, last, { parts }) =>
    first.is === '况' &&
    last.is === '便' &&
    parts.some(({ is, at }) => is === '便' && at < first.at) &&
    parts.some(({ is, at }) => '谁时'.includes(is) && at > first.at && at < last.at)
      ? 0
      : undefined,
  // "七点喂了布丁，小黑是我妈九点喂的", "布丁洗澡了，小黑也洗了": he had his own.
  (first, last, { text, parts, overseen }) => {
    const [from, to] = clauseOf(text, last)
    const isOwn = (part: Part) =>
      part.is === first.is &&
      part.at > last.at &&
      part.at < to &&
      (text.startsWith('的', part.end) || overseen.includes(part))
    return last.is === '谁' && first.end <= from && parts.some(isOwn) ? 0 : undefined
  },
  // "吃完药，一小时后喂了30克" and "吃了药，喝了30毫升": that was no medicine.
  // Of "每只35克猫粮，小黑吃了40克" the last is told apart.
  (first, last, { text, parts, drunk }) => {
    const [from, to] = clauseOf(text, last)
    const isHere = ({ at }: Part) => at >= from && at < to
    const isOfMeal =
      '谁量'.includes(last.is) &&
      drunk.some(part => '吃喝'.includes(part.is) && isHere(part)) &&
      parts.some(part => part.is === '量' && isHere(part))
    return '药吃'.includes(first.is) && first.end <= from && isOfMeal ? 0 : undefined
  },
  // "两个公的都拉了，母的没拉": the last has somebody of its own.
  (first, last, { text, drunk }) => {
    const [from, to] = clauseOf(text, last)
    const name = first.is === '谁' && drunk.find(({ is, at }) => is === '谁' && at >= from && at < to)
    return name && first.end <= from ? 0 : undefined
  },
  // What was drunk is told by its own words only.
  (first, last, { text, drunk }) => {
    const own = drunk.find(part => part === first || part === last)
    if (!own) return
    const [from, to] = clauseOf(text, own)
    return first.at >= from && last.end <= to ? 1 : 0
  },
  // "年糕就舔了舔汤，肉都剩着": how a meal went is told of one until the next begins.
  (first, last, { text, parts, outcomes }) => {
    const own = outcomes.find(part => part === first || part === last)
    // "小黑吃了年糕那份，年糕补了半个罐头": nor is it told of another meal.
    const isOfOutcome = (part: Part, meal: Part) =>
      part.is === '况' && meal.is === '吃' && outcomes.some(({ at }) => at === part.at)
    // Nor has whoever had it had the next, where that has a name of its own.
    const isOfNext =
      first.is === '谁' &&
      last.is === '吃' &&
      last.at >= clauseOf(text, first)[1] &&
      outcomes.some(({ at }) => at >= first.at && at < clauseOf(text, first)[1]) &&
      parts.some(({ is, at }) => is === '谁' && at >= clauseOf(text, last)[0] && at < last.at && at > first.at)
    if (isOfNext) return 0
    if (!own) return isOfOutcome(first, last) || isOfOutcome(last, first) ? 0 : undefined
    const rest = own === first ? last : first
    if (rest.is === '况') return own === (outcomes.findLast(({ at }) => at <= rest.at) ?? outcomes[0]) ? 1 : 0
    const [from, to] = clauseOf(text, own)
    return rest.at >= from && rest.end <= to ? 1 : 0
  },
  // "早上的药忘了，晚上才补的": the hour after it was missed, and whose it was.
  (first, last, { text, parts, madeUp }) => {
    const made = madeUp.find(part => part === first || part === last)
    if (!made) return
    const missed = parts.findLast(({ is, at }) => '没后'.includes(is) && at < made.at)!
    // "今天补上了，大概两厘米"
    const next = parts.find(({ is, at }) => (heads.has(is) || is === '时') && at > made.at)?.at ?? Infinity
    const isLater = ({ is, at }: Part) => at > missed.at && at < (is === '时' ? clauseOf(text, made)[1] : next)
    const rest = made === first ? last : first
    // "补了四十克给年糕"
    const [, to] = clauseOf(text, made)
    const taker = parts.find(({ is, at }) => is === '谁' && at > made.at && at < to && text[at - 1] === '给')
    const isLast = rest === (taker ?? parts.findLast(({ is, at }) => is === rest.is && at < made.at))
    // "昨天的药忘了喂，刚补了半片，小黑"
    const isOnly = rest.is === '谁' && parts.filter(({ is }) => is === '谁').length === 1
    return (rest.is === '谁' && (isLast || isOnly)) || ('时量共况'.includes(rest.is) && isLater(rest)) ? 1 : 0
  },
  // All else goes with the last name and hour before it.
  (first, last, { text, parts, overseen }) => {
    if (overseen.includes(first)) return 0
    if (!overseen.includes(last)) return
    // "耳朵里面有点棕色的东西我用棉片擦了"
    if (first.is === '况' && kinds[last.is] === 'cleaningcare' && first.at >= clauseOf(text, last)[0])
      return first.end <= last.at ? 1 : 0
    const before = parts.findLast(({ is, at }) => is === first.is && at < last.at) ?? first
    // "年糕和布丁打着玩"
    const isNear = before === first || /^[、和跟]$/.test(text.slice(first.end, before.at))
    return '谁时'.includes(first.is) && isNear ? 1 : 0
  },
]
