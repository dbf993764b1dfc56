/*
 * Finds eating entries whose content other entries of the same text already tell, so that one meal
 * isn't told twice. Each rule gets an entry, its neighbours before and after, and the text, and
 * answers true or undefined. Some rules only compare; others first hand remarks or amounts to the
 * entry that tells the meal, changing it in place, and do so only when they go on to answer true.
 */
import type { Entry } from '../entries'
import { NUMBER, numberOf } from '../../../sentence/numbers'
import { isBare } from '../kinds'
import { AS_EVER, MEAL } from '../mistaken/words'
import { isAmong, namesOf, type Rule } from './among'

/** "一共吃了80克" */
const TOTAL = /(?:[一总统拢]共|合计|加起来)[^，,。；;\s\d]{0,4}$/
/**
 * The unit is read as the second group, so NUMBER must bring no capturing group of its own.
 * Amounts are joined by a comma first: "30克" gives "克", but two amounts give "克,50克", which equals
 * no plain unit.
 */
const COUNTED = new RegExp(`^(${NUMBER})(.+)$`)
/** How much all of them are together, where they are counted alike. */
function sumOf(entries: readonly Entry[], unit: string) {
  const counts = entries.map(({ amounts }) => COUNTED.exec(amounts.join()))
  // One entry without an amount, or with another unit, makes the whole sum 0 rather than a partial
  // one. "30克" and "50克" give 80.
  return counts.every(found => found?.[2] === unit) ? counts.reduce((sum, found) => sum + numberOf(found![1]!), 0) : 0
}

/** Meals that are told one by one as well, or together. */
export const ofMeals: Rule[] = [
  // "队友帮忙喂的，他说三只吃喝拉撒都正常"
  ({ is, name, head, whom }, { before, text }) =>
    (is === '吃' &&
      name === '吃' &&
      text.slice(head.at).search(AS_EVER) === 0 &&
      before.some(other => other.is === is && isAmong(whom, other))) ||
    undefined,
  // "一共吃了80克，早上30克晚上50克", "零食三次，一次猫条两次冻干": the meals tell it.
  (entry, { after, text }) => {
    const [, many, unit] = (entry.is === '吃' && COUNTED.exec(entry.amounts.join())) || []
    // At least two later meals are needed below: a single one of the same size is no breakdown of
    // the total.
    const same = after.filter(other => other.is === '吃' && namesOf(other) === namesOf(entry))
    // Without an amount part this is 0, the text before it is empty, and TOTAL can't match; then
    // only "零食" can still pass.
    const at = entry.parts.find(({ is }) => is === '量')?.at ?? 0
    return (
      (many &&
        same.length > 1 &&
        (entry.name === '零食' || TOTAL.test(text.slice(0, at))) &&
        sumOf(same, unit!) === numberOf(many)) ||
      undefined
    )
  },
  // "吃两口就去玩了，过会儿又接着吃，前前后后吃了有一勺半": the sum does.
  (entry, { after, text }) => {
    // Only Arabic digits make an amount exact here, so "两口" stays vague while "30克" doesn't.
    const isVague = entry.is === '吃' && isBare(entry.name) && !/\d/.test(entry.amounts.join())
    const isSum = (other: Entry) =>
      other.is === '吃' &&
      namesOf(other) === namesOf(entry) &&
      other.parts.some(({ is, at }) => is === '量' && /前前后后[^，,。；;\s\d]{0,4}$/.test(text.slice(0, at)))
    return (isVague && after.some(isSum)) || undefined
  },
  // "早上放了40克粮，回来看布丁没怎么吃": what was put out isn't what it had.
  ({ is, amounts, whom, when }, { before, text }) => {
    // The nearest earlier entry with an amount counts. Only a plain false from isAmong rules it
    // out, where the first rule needs a truthy answer.
    const put = before.findLast(other => other.is === is && isAmong(whom, other) !== false && other.amounts.length > 0)
    // What was put out must be of exactly one cat, or "没怎么" would be said of others, too. Both
    // must share their moment, and two entries without any count as sharing it.
    const isLeft =
      is === '吃' &&
      amounts.join() === '没怎么' &&
      put?.whom?.pets.length === 1 &&
      put.when?.[0]?.at === when?.[0]?.at &&
      /[放倒加添留盛][了的][^，,。；;\s]{0,2}$/.test(text.slice(0, put.parts.find(({ is }) => is === '量')?.at ?? 0))
    if (!isLeft) return
    // This has to come before the amounts are replaced, as it reads the old ones: "40克" becomes
    // the remark "放了40克".
    put.remarks.push(`放了${put.amounts.filter(much => !amounts.includes(much)).join('，')}`)
    put.amounts = amounts
    return true
  },
  // "年糕今天没怎么吃，早饭剩了一大半", "没怎么吃东西，就舔了两口猫条": the day is told by its meals.
  ({ is, name, amounts, remarks, whom, when }, { after, text }) => {
    // A meal tells the day if it follows something like "就舔了两口", or if it is a named meal with a
    // remark of leftovers.
    const isOfDay = (other: Entry) =>
      other.is === '吃' &&
      (/[就只光才][吃舔喝啃][^，,。；;\s]*$/.test(text.slice(0, other.head.at)) ||
        (MEAL.test(other.name) && other.remarks.some(remark => /剩|没吃/.test(remark)))) &&
      other.when?.[0]?.day === when?.[0]?.day &&
      isAmong(whom, other) !== false
    // Any remark keeps the entry, since only "没怎么" and the name are handed on below.
    const isDay = is === '吃' && isBare(name) && amounts.join() === '没怎么' && !remarks.length
    const meal = isDay && after.find(isOfDay)
    if (!meal) return
    // "没怎么吃饭，就舔了几口冻干": a treat alone says too little.
    if (!isBare(meal.name)) meal.remarks.push(`没怎么${name}`)
    return true
  },
  // "吃得蛮好，一天吃了两顿": how it was is told of both.
  ({ is, name, amounts, remarks, whom, when }, { after: [next] }) => {
    // Only the entry right after this one is looked at, and its sole amount must be a number of
    // meals such as "两顿".
    const isDay =
      next?.is === '吃' &&
      isBare(next.name) &&
      /^[一两三四五六2-6][顿餐]$/.test(next.amounts.join()) &&
      (!when || !next.when || when[0]!.at === next.when[0]!.at) &&
      isAmong(whom, next) !== false
    if (is !== '吃' || !isBare(name) || amounts.length || !remarks.length || !isDay) return
    next.remarks.push(...remarks)
    return true
  },
  // "布丁和小黑换着吃的，布丁吃了30克，小黑吃了40克"
  // and "刚给布丁开罐，年糕和小黑也凑过来，最后三只把一罐分了"
  ({ is, name, head, amounts, remarks, shared, whom, when }, { after, text }) => {
    // A cat without a later entry of its own adds nothing, so the list is as long as the cats are
    // many only if each has one: 布丁 with 30克 and 小黑 with 40克 make two of two. An entry shared by
    // two cats is found for both.
    const ofEach = (whom?.pets ?? []).flatMap(
      pet =>
        after.find(
          other =>
            other.is === is &&
            (isBare(name) || other.name === name) &&
            (other.amounts.length > 0 || other.shared !== '') &&
            other.whom?.pets.includes(pet) &&
            when?.[0]?.at === other.when?.[0]?.at,
        ) ?? [],
    )
    const isVague = is === '吃' && ![...amounts, ...remarks, shared].join('')
    // Words like "又" or "后来" up to the furthest of those entries tell of a further meal, so both
    // stay. The 0 keeps the end finite when none was found.
    const between = text.slice(head.end, Math.max(0, ...ofEach.map(({ parts }) => parts[0]!.at)))
    return (
      (isVague &&
        ofEach.length > 0 &&
        ofEach.length === whom!.pets.length &&
        !/又|再|还|后来|然后|补|加/.test(between)) ||
      undefined
    )
  },
]
