/*
 * Settles which hour goes with which meal, amount, name or other hour, so that two meals told in
 * one breath aren't timed alike. The rules answer 1 for together, 0 for apart and undefined for no
 * sign, and mostly judge by the words right before or behind the hour. Some of them share helpers
 * that look further: one finds an amount that came once more at an hour, another the deed that is
 * repeated for somebody else. Nothing is kept between calls, so all of it rests on offsets that
 * fit the note's text.
 */
import type { Part } from '../../../parts'
import { clauseOf } from '../../clauses'
import { ABOUT } from '../amountsOf'
import { heads, kinds } from '../kinds'
import { MEAL } from '../mistaken/words'
import { hoursOf, isOfOtherHour, lineOf } from './lines'
import { isMeal, isNamedIn, type Note, type Rule } from './pair'

/**
 * Anchored at both ends, so it must fill the whole gap between two amounts: any other word there
 * keeps them apart.
 */
const EACH = new RegExp(`^[，,\\s]*[每一][次顿份餐](?:[每一][只个人猫])?${ABOUT}$`)
/** Of "七点、一点、八点各30克" each hour belongs to what the last one does, and so does the count of "四次，每次15克". */
export function lastOf(part: Part, note: Note): Part {
  const much = part.is === '量' && note.parts.find(({ is, at }) => is === '量' && at >= part.end)
  if (much) return EACH.test(note.text.slice(part.end, much.at)) ? much : part
  // Each step goes to a later hour, so the recursion ends: "七点" leads to "一点", that to "八点", which
  // has no next and is returned.
  const next = part.is === '时' && hoursOf(note).find(({ at }) => at > part.at)
  return next && /^\s*[、和跟]\s*$/.test(note.text.slice(part.end, next.at)) ? lastOf(next, note) : part
}

/** "早晚各半片，今天都喂了" is one day. */
const isToday = ({ said }: Part) => /^今[天日儿](?:第.{1,3}[天次])?$/.test(said)
/** "昨晚｜十一点多", "下班回来｜七点四十", "今早布丁｜七点半" */
function isNext(first: Part, last: Part, { text, parts }: Note) {
  // Names are cut out first, so "今早布丁七点半" leaves nothing between its two hours.
  const between = parts
    .filter(({ is, at }) => is === '谁' && at >= first.end && at < last.at)
    .reduce((rest, { said }) => rest.replace(said, ''), text.slice(first.end, last.at))
  // A first hour with a clock time of its own is not made more exact by a second: "七点" and "八点"
  // stay two hours.
  return between.length < 2 && !/[点:：]/.test(first.said) && /^[\d一二两三四五六七八九十]+点/.test(last.said)
}

/** "七点开了一包，中午又给了一包": how much came once more at that hour. */
function moreAt(hour: Part, note: Note) {
  const { text, parts } = note
  const hours = hoursOf(note)
  // An hour reaches up to the next one, or to the end of the text when it is the last.
  const next = hours[hours.indexOf(hour) + 1]?.at ?? text.length
  const much = parts.find(({ is, at }) => is === '量' && at >= hour.end && at < next)
  // "中午" isn't the first hour and "又给了" has "又", so the second "一包" is found. The first hour is
  // ruled out, as nothing came before it, and a name in its reach would make the amount somebody's
  // own.
  const isMore =
    hour !== hours[0] &&
    much &&
    /又|再|^[^，,。]{0,2}[吃喝]了$/.test(text.slice(hour.end, much.at)) &&
    !isNamedIn(note, hour.end, next)
  // With a noun of its own in reach, the hour tells of that and not of more of the same.
  return isMore && !parts.some(({ is, at }) => heads.has(is) && at >= hour.end && at < next) ? much : undefined
}

/**
 * A vague hour such as "昨天" can hold any meal, but "中午" in another clause can't hold "晚饭".
 */
const isDuring = (text: string, hour: Part, meal: Part) =>
  !/上午|中午|下午|早上|晚上|凌晨|[早午中][饭餐]/.test(hour.said) || clauseOf(text, hour)[0] === clauseOf(text, meal)[0]

/** "喂了罐头，晚上九点给小黑喂的": the same for another, at an hour of its own. */
const SAME_FOR = /^[^，,。；;\s]{0,3}给[^，,。；;\s]{1,6}[喂吃打滴做洗剪刷]的$/
function sameFor(hour: Part, { text, parts }: Note) {
  const [from, to] = clauseOf(text, hour)
  if (hour.is !== '时' || !SAME_FOR.test(text.slice(hour.end, to))) return
  if (parts.some(({ is, at }) => heads.has(is) && at >= from && at < to)) return
  // In "喂了罐头，晚上九点给小黑喂的" the head is "罐头", the last deed before the clause; it stays undefined if
  // there is none.
  return { from, to, head: parts.findLast(({ is, at }) => is in kinds && at < from) }
}

/** "中午喂过了，我不知道又喂了一罐": the second meal was later. */
export const FED_BEFORE = /[喂吃]过[^。；;]*又(?:[喂吃开给]了[^，,。；;\s]{0,4})?$/
const FAILED = /没出|卡[住粮]|没吃上/
/** "昨天就滴了忘了记" forgot only the diary. */
const FORGOTTEN =
  /^[^，,。；;！\s]{0,4}(?:忘(?!了?[记写录](?:$|[了，,。；;\s]))|漏(?:掉|[喂吃滴打]|了(?!一?[地出]))|没[吃喂滴打])/

const NOW = /(?:现在|目前)[^，,。；;\s\d]{0,3}$/
const PAST = /昨|前[天晚]|上周|上个?(?:星期|礼拜|月)/

/** "早上加的一大碗水傍晚就见底了", "添了满满一碗粮，晚上回来碗底都舔干净了": that hour only tells how it ended. */
const EMPTIED =
  /^(?![^，,。；;]*(?:又|再|[添倒加补喂]))[^，,。；;\s]{0,12}?(?:见底|舔得?干净|[碗盆][^，,。；;\s]{0,2}空|[吃喝]得?[光完干]|一[滴粒]不剩)/
const PUT_OUT = /[添加倒放盛留][了的满]/

/**
 * Tests such as '量时'.includes(is) ask for one of several labels of one character each; a longer
 * label like "洗澡" doesn't match them.
 */
export const ofHours: Rule[] = [
  (first, last, note) =>
    '量时'.includes(first.is) && last.is === '吃' && isOfOtherHour(first, last, note) ? 0 : undefined,
  (first, last, { text, parts }) =>
    last.is === '时' &&
    '吃喝水'.includes(first.is) &&
    EMPTIED.test(text.slice(last.end)) &&
    PUT_OUT.test(text.slice(clauseOf(text, first)[0], last.at)) &&
    parts.some(({ is, at }) => is === '时' && at < first.at)
      ? 0
      : undefined,
  // "血糖早上11.2晚上8.9，针都是两个单位"
  (first, last, { text, parts }) => {
    const [from, to] = clauseOf(text, last)
    const isOfAll =
      first.is === '时' && '药量'.includes(last.is) && first.end <= from && /针都(?:是|打)/.test(text.slice(from, to))
    // "针都是" reaches back to "早上" and "晚上" alike, unless its own clause has an hour.
    return isOfAll && !parts.some(({ is, at }) => is === '时' && at >= from && at < to) ? 1 : undefined
  },
  (first, last, note) => {
    // Names and remarks can tell of several hours.
    const line = [first, last].some(({ is }) => '谁况'.includes(is)) ? undefined : lineOf(last, note)
    return line?.many ? (line.at > first.at ? 0 : line.many === 1 ? 1 : undefined) : undefined
  },
  // "昨晚布丁半夜起来吃了一顿"
  (first, last) =>
    /^昨(?:天晚上|晚|夜)$/.test(first.said) && /^(?:半夜|夜里|凌晨)/.test(last.said) && last.is === '时'
      ? 1
      : undefined,
  // "昨天40克，今天55克"
  (first, last, { text, parts }) => {
    // An hour is measured when the next amount follows with no other hour between and at most a
    // few words and one comma.
    const isMeasured = (hour: Part) => {
      const much = parts.find(({ is, at }) => is === '量' && at >= hour.end)
      const isNext = much && !parts.some(({ is, at }) => is === '时' && at > hour.at && at < much.at)
      // "昨天吃得少，才20克，今天恢复了，45克"
      return isNext && /^[^，,。；;\s]{0,8}[，,]?\s*[^，,。；;\s]{0,2}$/.test(text.slice(hour.end, much.at))
    }
    // Without this, "今天" would be enough for the next rule to answer 1 and make one day of
    // "昨天40克，今天55克".
    return first.is === '时' && last.is === '时' && isMeasured(first) && isMeasured(last) ? 0 : undefined
  },
  (first, last, note) =>
    first.is === '时' && last.is === '时' && (isToday(first) || isToday(last) || isNext(first, last, note))
      ? 1
      : undefined,
  // "早上尿了一次，便便一次，下午又尿了一次": both were in the morning.
  (first, last, { parts }) => {
    const between = parts.filter(({ at }) => at > first.at && at < last.at)
    const isLitter = ({ is }: Part) => '便尿'.includes(is)
    // For "早上" and "便便" only "尿" and its count lie between, so they get 1. A further hour between,
    // such as "下午", fails the check on every part and ends the reach of the first.
    return first.is === '时' &&
      isLitter(last) &&
      between.some(part => isLitter(part) && part.is !== last.is) &&
      between.every(part => isLitter(part) || '谁量况'.includes(part.is))
      ? 1
      : undefined
  },
  // "拉肚子第二天了，喂了蒙脱石散，早中晚各一次": so often it had the medicine.
  (first, last, { parts }) =>
    '便尿'.includes(first.is) &&
    last.is === '时' &&
    parts.some(({ is, at }) => '药保'.includes(is) && at > first.at && at < last.at)
      ? 0
      : undefined,
  // "生理盐水洗开的，下午就正常了": that hour tells only how it went on.
  (first, last, { text }) =>
    '药病'.includes(first.is) &&
    last.is === '时' &&
    last.at >= clauseOf(text, first)[1] &&
    /^(?:就|已经|才|又|也|都|总算|终于)*(?:正常|好(?:多|转|了)|没事|消|退|不[吐拉喘痒])/.test(text.slice(last.end))
      ? 0
      : undefined,
  // An hour of what came once more belongs to that alone.
  (first, last, note) => {
    // Either part may be the hour; of two hours, the first is taken if something came once more at
    // it.
    const [hour, rest] = first.is === '时' && moreAt(first, note) ? [first, last] : [last, first]
    const much = hour.is === '时' && moreAt(hour, note)
    if (!much) return
    // "早饭吃了25克，中午没喂，晚上又吃了30克" tells of two meals.
    const isFood =
      !MEAL.test(rest.said) &&
      rest === note.parts.findLast(({ is, at }) => '吃喝保药玩便尿'.includes(is) && at < hour.at)
    const isNear = rest.is === '谁' ? rest.at < hour.at : rest.is === '况' && rest.at > hour.at
    // In "七点开了一包，中午又给了一包", "中午" gets 1 with the second "一包" and 0 with the first. A name before it
    // or a remark behind it is left to the note's own judgement.
    return rest === much || isFood ? 1 : isNear ? note.together(first, last) : 0
  },
  (first, last, note) => {
    const hour = sameFor(last, note) ? last : first
    const same = sameFor(hour, note)
    const rest = hour === first ? last : first
    if (!same) return
    // The hour takes the earlier deed and the name in its own clause, here "罐头" and "小黑", and
    // nothing else.
    return rest === same.head || (rest.is === '谁' && rest.at >= same.from && rest.at < same.to) ? 1 : 0
  },
  // "喝了一点水，下午又喝了一点，晚上喝了很多"
  (first, last, note) =>
    isMeal(first) &&
    hoursOf(note).some(hour => hour.at > first.at && moreAt(hour, note) === last) &&
    first === note.parts.findLast(part => heads.has(part.is) && part.at < last.at)
      ? // "早饭没怎么动，晚上吃了四十克"
        MEAL.test(first.said)
        ? 0
        : 1
      : undefined,
  // "早上没怎么吃晚上吃了40克": an hour right before the same again is of that alone; so is the day in "滴了药，昨天也滴了".
  (first, last, note) => {
    if (!(first.is in kinds) || last.is !== '时') return
    const isPast = PAST.test(last.said)
    const isNext = (first.is === '便' && isPast) || hoursOf(note).some(({ at }) => at < first.at)
    // With an earlier hour in the note, the same word may follow at once, as in "早上没怎么吃晚上吃了40克".
    // With only a past day, "又", "再" or "也" must stand between, as in "昨天也滴了". Otherwise there is
    // no pattern, and the rule stays silent.
    const between = isNext ? /^[又再也就是都还]*$/ : isPast ? /^[又再也]+$/ : undefined
    const isAgain = ({ is, at }: Part) =>
      is === first.is && at >= last.end && at > first.at && between?.test(note.text.slice(last.end, at))
    return note.parts.some(isAgain) ? 0 : undefined
  },
  // "月初4.1现在4.3"
  (first, last, { text }) =>
    first.is === '时' && last.is in kinds && NOW.test(text.slice(first.end, last.at)) ? 0 : undefined,
  // "洗了澡，指甲昨天剪的": the bath was today.
  (first, last, { text, parts }) => {
    const [from] = clauseOf(text, last)
    // "指甲" stands before "昨天" in the same clause and takes that day for itself.
    const isOfAnother = parts.some(({ is, at, end }) => is in kinds && at >= from && end <= last.at)
    return first.is in kinds && first.end <= from && last.is === '时' && PAST.test(last.said) && isOfAnother
      ? 0
      : undefined
  },
  // "给他俩驱虫了，布丁上礼拜滴过了", "一人一个蛋黄，小黑没有，他早上吃过了": theirs was today.
  (first, last, note) => {
    const { text } = note
    const [own, other] = [clauseOf(text, first), clauseOf(text, last)]
    const isApart = first.is in kinds && last.is === '时' && other[0] >= own[1]
    const isDone = /^[^，,。；;\s]{0,3}[滴打吃喂做洗剪驱]过/.test(text.slice(last.end))
    // The later clause must be about somebody else: a name, or a lone pronoun that fills it up to
    // the hour.
    const isOther = isNamedIn(note, other[0], last.at) || /^[他她它]$/.test(text.slice(other[0], last.at))
    // "驱虫都做了，除了年糕，她上礼拜刚做过"
    const isNamed = isNamedIn(note, ...own) || /都/.test(text.slice(...own))
    return isApart && isDone && isNamed && isOther ? 0 : undefined
  },
  // "中午吐了个毛球，晚饭照吃", "早饭和午饭都没吃，晚饭吃了50克"
  (first, last, { text }) =>
    first.is === '时' && MEAL.test(last.said) && !isDuring(text, first, last) ? 0 : undefined,
  // "早饭30克，中午没吃，晚上25克"
  (first, last, { text, parts }) => {
    // The hour must come after the clause of the first part and no later than the last part, which
    // may be that hour itself. So "早饭" gets 0 with both "晚上" and "25克".
    const [from] = clauseOf(text, last)
    const isHour = ({ is, at, said }: Part) =>
      is === '时' &&
      at >= Math.max(from, clauseOf(text, first)[1]) &&
      at <= last.at &&
      /^(?:早上|上午|中午|下午|晚上)$/.test(said)
    // "早饭没怎么动，晚上吃了四十克"
    const isOfMeal =
      first.is === '况' &&
      last.is === '量' &&
      parts.some(
        ({ is, at, said }) => is === '吃' && MEAL.test(said) && at >= clauseOf(text, first)[0] && at < first.at,
      )
    return (MEAL.test(first.said) || isOfMeal) && '时量'.includes(last.is) && parts.some(isHour) ? 0 : undefined
  },
  // "中午喂过罐头了，我不知道又喂了一罐罐头"
  (first, last, { text }) =>
    first.is === '时' && last.is in kinds && FED_BEFORE.test(text.slice(first.end, last.at)) ? 0 : undefined,
  // "中午没出粮，我八点才喂的": nothing came at noon.
  (first, last, { text }) => {
    const [from, to] = clauseOf(text, first)
    // What stands in the same clause as the failed hour is left alone; only what comes after it is
    // parted.
    return first.is === '时' &&
      (last.is in kinds || last.is === '量') &&
      last.at >= to &&
      FAILED.test(text.slice(from, to))
      ? 0
      : undefined
  },
  // "早上半片药，又吐出来一点，晚上又喂了半片": only the first came up.
  (first, last, note) => {
    const next = hoursOf(note).find(({ at }) => at > first.at)
    // The remark must end before the next hour, and that hour must bring more: "晚上又喂了" shows that
    // "吐出来" was still in the morning.
    const isBetween = first.is === '时' && last.is === '况' && next && next.at > last.end && moreAt(next, note)
    return isBetween ? 1 : undefined
  },
  // "早上一次晚上一次，每次20克", "每顿20克早晚都喂了", "早中晚各出15克"
  (first, last, { text }) => {
    const [hour, much] = first.is === '时' ? [first, last] : [last, first]
    if (hour.is !== '时' || much.is !== '量') return
    // "每次" before "20克" ties it to "早上" and "晚上" both, whichever side they stand on; "各" or "都"
    // counts only right behind the hour, as in "早中晚各出15克".
    const isEach =
      /每[次顿餐回][^，,。\d]{0,4}$/.test(text.slice(0, much.at)) ||
      (first === hour && /^[各都][^，,。\d]{0,3}$/.test(text.slice(hour.end, much.at)))
    return isEach ? 1 : undefined
  },
  // "早上那顿忘了喂，晚上补了半片", "药忘了早上那顿，晚上给了两片"
  (first, last, { text }) =>
    last.is === '时' &&
    first.is in kinds &&
    (FORGOTTEN.test(text.slice(last.end)) ||
      (/忘(?:了|记)+$/.test(text.slice(first.end, last.at)) && /^[的那这]/.test(text.slice(last.end))))
      ? 0
      : undefined,
]
