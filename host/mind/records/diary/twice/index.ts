import type { Entry } from '../entries'
import { clauseOf } from '../../clauses'
import { isBare } from '../kinds'
import { MEAL } from '../mistaken/words'
import { isAmong, namesOf, type Among, type Rule } from './among'
import { ofMeals } from './meals'

const VERB = /^偷?[吃喝喂舔啃炫嚼造旋干玩耍逗拉尿]+[了过]?$/

/** "罐头和猫粮都吃了，罐头半罐，粮30克": what was named is told again with how much it was. */
function isCountedLater(
  { is, name, whom, when, amounts, remarks, shared, head }: Entry,
  next: readonly Entry[],
  text: string,
) {
  const told = [...amounts, ...remarks, shared].join('')
  const isSame = (other: Entry) =>
    other.is === is &&
    other.amounts.length > 0 &&
    (other.name.endsWith(name) || name.endsWith(other.name)) &&
    namesOf(other) === namesOf({ whom }) &&
    (!other.when || other.when[0]!.at === when?.[0]?.at) &&
    /都[^，,。；;\s]{1,3}[，,。；;\s]/.test(text.slice(head.end, other.head.at)) &&
    !/又|再|还|后来/.test(text.slice(head.end, other.head.at))
  return !told && !isBare(name) && next.some(isSame)
}

/** "刚从医院回来，今天输了液" */
const isToday = ({ when, parts }: Entry) =>
  !when || parts.some(({ is, said }) => is === '时' && /^(?:今天|刚)$/.test(said))

/** One visit, told in two words: "去医院复查了". */
function isSameVisit(entry: Entry, before: readonly Entry[]) {
  const { name, whom, when, remarks } = entry
  const own = whom?.pets ?? []
  const visits = before.filter(
    other => other.is === '病' && (other.when?.[0]?.at === when?.[0]?.at || (isToday(other) && isToday(entry))),
  )
  // "带布丁年糕去医院，布丁拔牙，年糕洗牙": each has a visit of its own.
  const ofAll = visits.find(other => own.length > 0 && (other.whom?.pets.length ?? 0) > own.length)
  if (ofAll) ofAll.whom = { pets: ofAll.whom!.pets.filter(pet => !own.includes(pet)) }
  const visit = visits.find(other => !own.length || !other.whom || own.some(pet => other.whom!.pets.includes(pet)))
  if (!visit) return false
  visit.remarks.push(name, ...remarks.filter(remark => !visit.remarks.includes(remark)))
  return true
}

/** "今天喝水比平时多，量了一下大约220毫升": how much it was is told once roughly, and once exactly. */
function isMeasuredLater({ is, amounts, whom, head }: Entry, next: readonly Entry[], text: string) {
  const [exact] = next.filter(other => other.is === '喝')
  const isRough = is === '喝' && amounts.length > 0 && !/[\d一二两三半]/.test(amounts.join())
  if (!isRough || !exact || !/\d|[一二两三四五六七八九]?[十百]/.test(exact.amounts.join())) return false
  const isOfOther = exact.whom?.pets.some(pet => !whom?.pets.includes(pet)) ?? false
  if (isOfOther || /又|再|还|[早中晚]上|[上中下]午|点/.test(text.slice(head.end, exact.head.at))) return false
  exact.amounts.unshift(...amounts)
  return true
}

/** "喂水，九点又喂了5毫升" tells one drink in two words. */
function isRepeated(entry: Entry, at: number, entries: readonly Entry[]) {
  const told = ({ is, name, amounts, whom, when }: Entry) =>
    JSON.stringify([is, name, amounts, whom?.pets.map(({ petid }) => petid), when])
  const isExact = entry.is === '喝' && entry.amounts.length > 0 && entry.when !== undefined
  // "九点又喂了5毫升": the water itself is told already.
  const isBareWater = entry.is === '喝' && !entry.amounts.length && entry.when !== undefined && entry.name === '水'
  const isTold = (other: Entry) =>
    other !== entry && other.is === '喝' && other.amounts.length > 0 && other.when?.[0]?.at === entry.when?.[0]?.at
  if (isBareWater && entries.some(isTold)) return true
  // "晚上打了2个单位，八点整": both hours are that of one dose.
  if (entries.findIndex(other => other.head === entry.head && told(other) === told(entry)) < at) return true
  return isExact && entries.findIndex(other => told(other) === told(entry)) < at
}

const rules: Rule[] = [
  ...ofMeals,
  // "早晚各半片，晚上那次刚喂完", "早上吃了20克，中午又吃了20克"
  ({ is, name, head, amounts, remarks, whom, when }, { others }) => {
    const isSame = (other: Entry) =>
      (other.head === head || (other.is === is && isBare(name) && isBare(other.name) && when && other.when)) &&
      !amounts.length &&
      !remarks.length &&
      isAmong(whom, other) !== false &&
      when?.every(({ at }) => other.when?.some(each => each.at === at))
    // "早上晚上都滴了"
    const isMore = (other: Entry) => other.head === head && (other.when?.length ?? 0) > (when?.length ?? 0)
    return others.some(other => (other.amounts.length > 0 || isMore(other)) && isSame(other)) || undefined
  },
  // "三只一起驱虫，年糕的药片吐了一半": the pill is that against worms.
  ({ is, name, whom, remarks, amounts }, { before, text }) => {
    const [worms] = before.filter(other => other.is === '虫')
    const isPill = is === '药' && /^(?:药|药片|药丸|片)$/.test(name) && !/药[^，,。；;\s]{0,2}也/.test(text)
    const isSame = worms && (!worms.whom || isAmong(whom, worms) !== false)
    if (!isPill || !isSame || before.some(other => other.is === '药')) return
    worms.remarks.push(...remarks, ...amounts.filter(much => !/^[一1]/.test(much)))
    return true
  },
  // "喝了奶，舒化的那种羊奶，五十毫升"
  (entry, { after: [next], text }) => {
    const { is, name, amounts, remarks, head } = entry
    const isSame =
      next?.is === is &&
      '吃喝'.includes(is) &&
      !isBare(name) &&
      next.name.length > name.length &&
      next.name.endsWith(name) &&
      !amounts.length &&
      !remarks.length &&
      namesOf(next) === namesOf(entry) &&
      /^[了过]?[，,\s]/.test(text.slice(head.end))
    return (isSame && !/又|再|还|后来|也|加|和|跟/.test(text.slice(head.end, next.head.at))) || undefined
  },
  // "今天没怎么尿，就早上一小团"
  ({ is, amounts, remarks }, { after }) =>
    ('便尿'.includes(is) &&
      amounts.join() === '没怎么' &&
      !remarks.length &&
      after.some(other => other.is === is && other.amounts.includes('没怎么'))) ||
    undefined,
  // "饮水机换了水加满"
  ({ is, head, when }, { before, text }) => {
    const isSame = (other: Entry) =>
      other.is === '水' &&
      other.when?.[0]?.at === when?.[0]?.at &&
      !/[，,。；;\s]|又|再/.test(text.slice(other.head.end, head.at))
    return (is === '水' && before.some(isSame)) || undefined
  },
  // "不知道喂过了，又喂了一顿"
  ({ head }, { text }) => (/[又再]$/.test(text.slice(0, head.at)) ? false : undefined),
  (entry, { after, text }) => isCountedLater(entry, after, text) || isMeasuredLater(entry, after, text) || undefined,
  // "26号洗的澡，布丁和小黑洗了"
  ({ is, whom }, { others }) =>
    (!whom && !'吃喝保药'.includes(is) && others.some(other => other.is === is && other.whom)) || undefined,
  // "布丁和年糕吃药，布丁一片年糕半片"
  ({ is, name, amounts, whom, when }, { others }) => {
    const isCounted = (other: Entry) =>
      other.is === is &&
      other.head.is === '量' &&
      // "中午补了一罐，晚上吃了粮"
      (!when || !other.when || when[0]!.at === other.when[0]!.at) &&
      isAmong(whom, other)
    const counted = (isBare(name) || name === '药') && !amounts.length && others.find(isCounted)
    // "晚饭去喂的时候在睡觉，叫醒了才吃了20克"
    if (counted && MEAL.test(name)) counted.when ??= when
    return counted ? true : undefined
  },
  // "喂了呋塞米，就是那个利尿的，0.5毫升"
  ({ is, amounts, remarks, head }, { before, text }) => {
    const same = before.at(-1)
    const [from] = clauseOf(text, head)
    if (same?.is !== is || same.head.end > from || !/^就?是?[那这]个?种?$/.test(text.slice(from, head.at))) return
    same.amounts.push(...amounts.filter(much => !same.amounts.includes(much)))
    same.remarks.push(...remarks.filter(remark => !same.remarks.includes(remark)))
    return true
  },
  // "喂过药了，就那个白的小药片", "下午喂过了，三个一共倒了一碗粮": what is told more exactly comes right after.
  ({ is, name, head, amounts, remarks, whom, when }, { after: [next], text }) => {
    // "下午喂了零食，一人两颗冻干"
    const isTreat = name === '零食' && next !== undefined && !/[粮罐饭]/.test(next.name)
    const isVague = is === '药' ? name === '药' : is === '吃' && (isBare(name) || isTreat)
    // "刚喂完药，布丁那个止泻的，一颗": the pill is told of both.
    const isOwn = amounts.some(much => is !== '药' || !next?.amounts.includes(much))
    if (!isVague || isOwn || remarks.length || next?.is !== is || next.name === name) return
    // "年糕在卧室吃粮，小黑啃鸡腿肉"
    if (whom?.pets.length && next.whom?.pets.length && !whom.pets.some(pet => next.whom!.pets.includes(pet))) return
    const isThen = !next.when || next.when[0]?.at === when?.[0]?.at
    const isMore = !isBare(next.name) || next.amounts.length > 0 || next.shared !== ''
    if (!isThen || !isMore || /又|再|还|后来|另外|加|和|跟|、/.test(text.slice(head.end, next.head.at))) return
    // "药吃了，针也打了"
    if (/^[也都]/.test(text.slice(next.head.end))) return
    Object.assign(next, { when, whom: next.whom ?? whom })
    return true
  },
  // "打针的时候一声没吭，妙三多最后一针"
  ({ is, name }, { others }) =>
    (is === '病' && /^打[了完]?针$/.test(name) && others.some(other => other.is === '苗')) || undefined,
  (entry, { before }) => (entry.is === '病' ? isSameVisit(entry, before) : undefined),
  // "猫饭是我妈喂的，一人一勺干粮"
  ({ name, amounts }) => (!isBare(name) && (name !== '猫饭' || amounts.length) ? false : undefined),
  // "拉稀了，下午拉了两回", "夜里拉肚子，拉了三次"
  ({ is, amounts, remarks, whom, when }, { before }) => {
    const litter = before.find(
      other => '便尿'.includes(is) && other.is === is && (!other.when || other.when[0]?.at === when?.[0]?.at),
    )
    if (!litter || isAmong(whom, litter) === false) return
    Object.assign(litter, { when, amounts: [...new Set([...litter.amounts, ...amounts])] })
    litter.remarks.push(...remarks.filter(remark => !litter.remarks.includes(remark)))
    return true
  },
  // "吃完饭" in two words, but "早饭晚饭都正常" tells of two meals.
  ({ is, name, head, amounts }, { others }) => {
    const isBeside = (other: Entry) => other.is === is && head.at > other.head.at && head.at - other.head.end < 2
    const beside = !MEAL.test(name) && others.find(isBeside)
    // "客人走了才吃，吃了一碗"
    if (beside && !beside.amounts.length && '吃喝'.includes(is)) beside.amounts.push(...amounts)
    return beside ? true : undefined
  },
  (entry, among) => hasTwin(entry, among),
]

/** "布丁晚饭吃了半碗猫粮" names one meal twice, and "驱虫药都吃了" is none. */
function hasTwin({ is, name, head, parts, amounts, when }: Entry, { others, after }: Among) {
  const own = parts.filter(part => part !== head && part.is !== '量')
  const twin = others.find(other => {
    if (!own.every(part => other.parts.includes(part)) || (isBare(other.name) && after.includes(other))) return false
    // "一坨稀的，不知道哪个拉的": the bare word goes.
    if (VERB.test(other.name) && !VERB.test(name) && '便尿'.includes(is)) return false
    // "早饭30克，晚饭30克"
    if (when && other.when && when[0]!.at !== other.when[0]!.at) return false
    const same = amounts.every(much => other.amounts.includes(much))
    // "没怎么喝水，就舔了两口"
    if (other.is === is)
      return VERB.test(name) ? same || !other.amounts.some(much => /\d/.test(much)) : same && amounts.length
    return (
      VERB.test(name) && same && '保药虫'.includes(other.is) && !'便尿'.includes(is) && !/[碗罐盆]/.test(amounts.join())
    )
  })
  // "换粮第三天，年糕吃了30克"
  // "小黑喝水的时候把碗打翻了，也就喝了二三十毫升"
  if (twin?.is === is && '吃喝'.includes(is) && !twin.amounts.length && !twin.shared) twin.amounts.push(...amounts)
  // "尿了四次，尿团大小正常"
  if (twin && '便尿'.includes(is)) twin.amounts.push(...amounts.filter(much => !twin.amounts.includes(much)))
  return twin !== undefined
}

/** Whether a thing is told already, or told again more exactly. */
export function isTwice(entry: Entry, entries: readonly Entry[], text: string) {
  const at = entries.indexOf(entry)
  const [before, after] = [entries.slice(0, at), entries.slice(at + 1)]
  const among = { text, before, after, others: [...before, ...after] }
  for (const rule of rules) {
    const is = rule(entry, among)
    if (is) return true
    if (is === false) break
  }
  return isRepeated(entry, at, entries)
}
