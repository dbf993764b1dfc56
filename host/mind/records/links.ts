import type { Part, Reading } from '../parts'
import { clauseOf, eachIn, isExcept } from './clauses'
import { heads, isBare, kinds } from './kinds'
import type { Overseen } from './overseen'
import { CURE, MEAL } from './relabel'

const LEFT = /^(?:还|就|只|又)?(?:剩(?![饭菜下])|没吃完|吃剩|[没不]怎么|没咋|几乎没)/
const FOR_ALL = /全|都|一人[一半两\d]|每[只个人]/

/** How likely two parts tell of the same thing, where the words around them know better than `together`. */
export function linksIn(
  text: string,
  parts: readonly Part[],
  { overseen, drunk, madeUp }: Overseen,
  together: Reading['together'],
): Reading['together'] {
  /** "大宠爱滴上了，布丁没滴" tells of all but her, however near she stands. */
  const refuses = (name: Part, head: Part) =>
    name.is === '谁' &&
    head.is in kinds &&
    head.at < name.at &&
    parts.some(({ is, at }) => is === '没' && at === name.end)
  /** "两坨大的四个尿团" are of two kinds. */
  const isStool = ({ is, said, at, end }: Part) =>
    parts.filter(part => part.is === '量').length > 1 &&
    !/尿[了过]?$/.test(text.slice(0, at)) &&
    is === '量' &&
    said.endsWith('坨') &&
    !/^大?的?尿/.test(text.slice(end))
  const isLitter = ({ is }: Part) => is === '便' || is === '尿'
  const isMeal = ({ is }: Part) => is === '吃' || is === '喝'
  /** "三只都吃过了，年糕剩了一半": what one of them left was of the meal before. */
  function isLeftOf(meal: Part, left: Part) {
    const name = parts[parts.indexOf(left) - 1]
    const fed = parts.filter(({ is, at }) => is === '谁' && at < meal.at)
    return (
      LEFT.test(left.said) &&
      name?.is === '谁' &&
      name.at > meal.at &&
      fed.some(({ said }) => said === name.said || /[只人们猫]/.test(said)) &&
      meal === parts.findLast(({ is, at }) => is === '吃' && at < left.at)
    )
  }
  const isNamedFirst = parts.findIndex(isMeal) < parts.findIndex(({ is }) => is === '量')
  /** "四坨尿两坨屎" */
  const isCountedFirst = parts.findIndex(({ is }) => is === '量') < parts.findIndex(isLitter)
  /** "昨天就滴了忘了记" forgot only the diary. */
  const isForgotten = ({ end }: Part) =>
    /^[^，,。；;！\s]{0,4}(?:忘(?!了?[记写录](?:$|[了，,。；;\s]))|没[吃喂滴打])/.test(text.slice(end))
  /** "早晚各半片，今天都喂了" is one day. */
  const isToday = ({ is, said }: Part) => is === '时' && /^今[天日儿](?:第.{1,3}[天次])?$/.test(said)
  /** "昨晚｜十一点多", "下班回来｜七点四十" */
  const isNext = (one: Part, other: Part) => {
    const [first, last] = one.at < other.at ? [one, other] : [other, one]
    return last.at - first.end < 2 && !/[点:：]/.test(first.said) && /^[\d一二两三四五六七八九十]+点/.test(last.said)
  }
  /** But "药都喂完了，布丁一片年糕半片" tells of each. */
  const isSingle = (from: number) => parts.filter(({ is, at }) => is === '谁' && at >= from).length === 1
  const isNameless = (from: number, to: number) => !parts.some(({ is, at }) => is === '谁' && at >= from && at < to)
  const hours = parts.filter(({ is }) => is === '时')
  /** Of "七点、一点、八点各30克" each hour belongs to what the last one does. */
  function lastOf(hour: Part): Part {
    const next = hours[hours.indexOf(hour) + 1]
    return next && /^\s*[、和跟]\s*$/.test(text.slice(hour.end, next.at)) ? lastOf(next) : hour
  }
  /** "七点开了一包，中午又给了一包": an hour that belongs to what came once more. */
  const again = hours.flatMap((hour, index) => {
    const next = hours[index + 1]?.at ?? text.length
    const much = parts.find(({ is, at }) => is === '量' && at >= hour.end && at < next)
    const isMore =
      index > 0 &&
      much &&
      /又|再|^[^，,。]{0,2}[吃喝]了$/.test(text.slice(hour.end, much.at)) &&
      isNameless(hour.end, next)
    const head = parts.find(part => heads.has(part.is) && part.at >= hour.end && part.at < next)
    return isMore && !head ? { hour, much } : []
  })
  const isDuring = (hour: Part, meal: Part) =>
    !/上午|中午|下午|早上|晚上|凌晨/.test(hour.said) || clauseOf(text, hour)[0] === clauseOf(text, meal)[0]
  const isRightAfter = (name: Part) =>
    parts.some(part => isMeal(part) && isBare(part.said) && name.at - part.end < 2 && part.at < name.at)
  /** Whether the first thing has somebody of its own, before the name after the next. */
  const isNamedBy = (head: Part, name: Part) => {
    const next = parts.find(({ is, at }) => is === head.is && at > head.at && at < name.at)
    return next !== undefined && parts.some(({ is, at }) => is === '谁' && at > head.at && at < next.at)
  }
  const isFailed = (hour: Part, head: Part) => {
    const [from, to] = clauseOf(text, hour)
    return head.at >= to && /没出|卡[住粮]|没吃上/.test(text.slice(from, to))
  }
  return function areOne(one, other): number {
    const [first, last] = one.at < other.at ? [one, other] : [other, one]
    const listed = [one, other].filter(part => part.is === '时' && lastOf(part) !== part)
    if (listed.length && one.is === other.is) return 0
    if (listed.length) return areOne(lastOf(listed[0]!), listed[0] === one ? other : one)
    if (one.is === '时' && other.is === '时' && (isToday(one) || isToday(other) || isNext(one, other))) return 1
    const more = again.find(({ hour }) => hour === one || hour === other)
    if (more) {
      const rest = more.hour === one ? other : one
      const isFood = rest === parts.findLast(({ is, at }) => '吃喝保药玩便尿'.includes(is) && at < more.hour.at)
      const isNear = rest.is === '谁' ? rest.at < more.hour.at : rest.is === '况' && rest.at > more.hour.at
      return rest === more.much || isFood ? 1 : isNear ? together(one, other) : 0
    }
    // "中午吐了个毛球，晚饭照吃"
    if (first.is === '时' && /^[早中午晚]饭$/.test(last.said) && !isDuring(first, last)) return 0
    // "中午没出粮，我八点才喂的": nothing came at noon.
    if (first.is === '时' && last.is in kinds && isFailed(first, last)) return 0
    if (last.is === '况') {
      // "指甲都剪了，就布丁后脚没剪成，咬我" tells of her only.
      const before = parts[parts.indexOf(last) - 1]
      const failed = before?.is === '没' && parts[parts.indexOf(before) - 1]?.is === '谁'
      if (failed && first.is in kinds && first.at < before.at) return 0
      // "都剪了指甲，除了布丁，她咬我"
      if (before?.is === '谁' && isExcept(text, before) && first.is in kinds && first.at < before.at) return 0
      // "早上那颗吃了，晚上的吐出来了"
      const own = hours.findLast(({ at }) => at >= clauseOf(text, last)[0] && at < last.at)
      if (own && first.is === '时' && first.at < clauseOf(text, last)[0]) return 0
    }
    if (one.is === '谁' && other.is === '谁' && (isExcept(text, one) || isExcept(text, other))) return 1
    // "复查了，开了眼药水，滴一周"
    if (first.is === '病' && last.is === '况' && CURE.test(last.said)) return 1
    if (first.is === '吃' && '况量'.includes(last.is) && isLeftOf(first, last)) return 1
    // "耳朵都洗过了 年糕那只黑乎乎的" is of all, and the rest of one.
    const [from, to] = clauseOf(text, first)
    // So is "一人一根猫条，年糕多偷吃了一根".
    const isOfAll = FOR_ALL.test(text.slice(from, to)) && isNameless(from, to)
    // But "鱼油和卵磷脂都喂了，小黑" only adds whose it was.
    const isAlone = last.is === '谁' && text.slice(...clauseOf(text, last)) === last.said
    if (first.is in kinds && last.is === '谁' && last.at >= to && isOfAll && !isAlone && isSingle(to)) return 0
    // "给小黑梳毛，陪布丁玩": each has somebody of its own.
    const isElsewhere = first.is in kinds && last.is === '谁' && last.at >= to
    const next = isElsewhere
      ? parts.find(part => part.is in kinds && part.at > last.at && part.at < clauseOf(text, last)[1])
      : undefined
    const isNamed = parts.some(({ is, at }) => is === '谁' && at >= from && at < to)
    if (next && next.is !== first.is && (isNamed || '吃水'.includes(first.is))) return 0
    // "每只一个罐头，小黑只吃了半罐"
    if (first.is === '谁' && /^[每各一][只个人猫]/.test(first.said) && last.is in kinds && last.end <= to) return 1
    // "早饭布丁40克…，晚上每只再来一条猫条" is for all.
    if (first.is === '谁' && last.is in kinds && eachIn(text, last) > first.at) return 0
    // "早上一次晚上一次，每次20克"
    if (first.is === '时' && last.is === '量' && /每[次顿餐回][^，,。\d]{0,4}$/.test(text.slice(0, last.at))) return 1
    // "四次，每次15克"
    if (one.is === '量' && other.is === '量' && /^[，,\s]*[每一][次顿]$/.test(text.slice(first.end, last.at))) return 1
    // "尿团4个便便2个": what stands right behind one isn't the other's.
    const [much] = [one, other].filter(({ is }) => is === '量')
    const before =
      much &&
      !isCountedFirst &&
      parts.find(part => isLitter(part) && part.end <= much.at && /^[了过]?$/.test(text.slice(part.end, much.at)))
    if (before && (isLitter(one) || isLitter(other))) return one === before || other === before ? 1 : 0
    // "两根便便", but not "早饭40g晚饭35g"
    const follows = isNamedFirst && parts.some(part => isMeal(part) && part.end === first.at)
    // "吃完30克又加了20克", "早饭年糕30克晚饭年糕20克": what comes right after another such word is told of that.
    const between = isMeal(first) && parts.find(({ is, at }) => is === first.is && at > first.at && at < last.at)
    const isNearest =
      between &&
      (/^[^，,。；;\s]{0,2}$/.test(text.slice(between.end, last.at)) ||
        (MEAL.test(first.said) && MEAL.test(between.said)))
    const isOfNext =
      last.is === '量'
        ? !/(?:[每各一][只个人猫]?|都)\s*$/.test(text.slice(0, last.at))
        : last.is === '谁' && isNamedBy(first, last)
    if (isNearest && isOfNext && !/和|跟|、|加(?!了)/.test(text.slice(first.end, between.at))) return 0
    // "先喂小黑再喂布丁"
    const isFed = first.is === '谁' && isMeal(last) && isBare(last.said) && isRightAfter(first)
    if (isFed && parts.some(({ is, at }) => is === '谁' && at > last.at && at - last.end < 2)) return 0
    // "吃了40克水也喝了"
    const isOfVerb =
      first.is === '量' && /[吃喝]了$/.test(text.slice(0, first.at)) && text.slice(last.end).startsWith('也')
    if (isOfVerb && last.is in kinds && first.end === last.at) return 0
    if (first.is === '量' && last.is in kinds && first.end === last.at) return follows && isMeal(last) ? 0 : 1
    if ((isStool(first) && last.is === '尿') || (isStool(last) && first.is === '尿')) return 0
    // What was drunk is told by its own words only.
    if (drunk.includes(first) || drunk.includes(last)) {
      const [from, to] = clauseOf(text, drunk.includes(first) ? first : last)
      return first.at >= from && last.end <= to ? 1 : 0
    }
    const made = madeUp.find(part => part === one || part === other)
    if (made) {
      const missed = parts.findLast(({ is, at }) => is === '没' && at < made.at)!
      const isLater = ({ at }: Part) => at > missed.at && at < clauseOf(text, made)[1]
      const rest = made === one ? other : one
      const isLast = rest === parts.findLast(({ is, at }) => is === rest.is && at < made.at)
      return (rest.is === '谁' && isLast) || ('时量共'.includes(rest.is) && isLater(rest)) ? 1 : 0
    }
    // It goes with the last name and hour before it.
    if (overseen.includes(first)) return 0
    if (overseen.includes(last))
      return '谁时'.includes(first.is) && first === parts.findLast(({ is, at }) => is === first.is && at < last.at)
        ? 1
        : 0
    // "早上那顿忘了喂，晚上补了半片"
    if (last.is === '时' && first.is in kinds && isForgotten(last)) return 0
    // "…刷了次牙；年糕喝了水": nothing before speaks of her.
    const apart = last.is === '谁' && /[；;。]/.test(text.slice(first.end, last.at))
    return apart || refuses(one, other) || refuses(other, one) ? 0 : together(one, other)
  }
}
