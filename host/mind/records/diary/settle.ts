import { marksIn } from '../../sentence/marks'
import { NUMBER, numberOf } from '../../sentence/numbers'
import type { Entry } from './entries'
import { isBare, isBasic, kindOf } from './kinds'

const VERB = /^偷?[吃喝喂舔啃炫嚼造旋干玩耍逗拉尿]+[了过]?$/
const HALF = /^(?:[各一]人?)?[一对]?半$/

/** "罐头和猫粮都吃了，罐头半罐，粮30克": what was named is told again with how much it was. */
function isCountedLater({ is, name, whom, when, amounts, remarks, shared, head }: Entry, next: Entry[], text: string) {
  const told = [...amounts, ...remarks, shared].join('')
  const idsOf = (some: Entry['whom']) => some?.pets.map(({ petid }) => petid).join()
  const isSame = (other: Entry) =>
    other.is === is &&
    other.amounts.length > 0 &&
    (other.name.endsWith(name) || name.endsWith(other.name)) &&
    idsOf(other.whom) === idsOf(whom) &&
    (!other.when || other.when[0]!.at === when?.[0]?.at) &&
    /都[^，,。；;\s]{1,3}[，,。；;\s]/.test(text.slice(head.end, other.head.at)) &&
    !/又|再|还|后来/.test(text.slice(head.end, other.head.at))
  return !told && !isBare(name) && next.some(isSame)
}

/** "七点半喂药她咬了我一口，药倒是吃下去了", "早晚的药都吃了，晚上那顿是老公喂的" */
const isSameDose = ({ amounts, remarks, whom, when, head }: Entry, other: Entry, text: string) =>
  other.is === '药' &&
  !amounts.length &&
  !remarks.length &&
  when?.every(({ at }) => other.when?.some(each => each.at === at)) === true &&
  whom?.pets.every(pet => other.whom?.pets.includes(pet)) === true &&
  !/又|再|还|补/.test(text.slice(other.head.end, head.end))

/** One visit, told in two words: "去医院复查了". */
function isSameVisit({ name, whom, when, remarks }: Entry, before: Entry[]) {
  const own = whom?.pets ?? []
  const visits = before.filter(other => other.is === '病' && other.when?.[0]?.at === when?.[0]?.at)
  // "带布丁年糕去医院，布丁拔牙，年糕洗牙": each has a visit of its own.
  const ofAll = visits.find(other => own.length > 0 && (other.whom?.pets.length ?? 0) > own.length)
  if (ofAll) ofAll.whom = { pets: ofAll.whom!.pets.filter(pet => !own.includes(pet)) }
  const visit = visits.find(other => !own.length || !other.whom || own.some(pet => other.whom!.pets.includes(pet)))
  if (!visit) return false
  visit.remarks.push(name, ...remarks.filter(remark => !visit.remarks.includes(remark)))
  return true
}

/** "今天喝水比平时多，量了一下大约220毫升": how much it was is told once roughly, and once exactly. */
function isMeasuredLater({ is, amounts, whom, head }: Entry, next: Entry[], text: string) {
  const [exact] = next.filter(other => other.is === '喝')
  const isRough = is === '喝' && amounts.length > 0 && !/[\d一二两三半]/.test(amounts.join())
  if (!isRough || !exact || !/\d|[一二两三四五六七八九]?[十百]/.test(exact.amounts.join())) return false
  const isOfOther = exact.whom?.pets.some(pet => !whom?.pets.includes(pet)) ?? false
  if (isOfOther || /又|再|还|[早中晚]上|[上中下]午|点/.test(text.slice(head.end, exact.head.at))) return false
  exact.amounts.unshift(...amounts)
  return true
}

/** "布丁晚饭吃了半碗猫粮" names one meal twice, and "驱虫药都吃了" is none. */
function isTwice(entry: Entry, at: number, entries: readonly Entry[], text: string) {
  const { is, name, head, parts, amounts } = entry
  const others = entries.filter(other => other !== entry)
  // "早晚各半片，晚上那次刚喂完", "早上吃了20克，中午又吃了20克"
  const isSame = (other: Entry) =>
    (other.head === head || (other.is === is && isBare(name) && isBare(other.name) && entry.when && other.when)) &&
    !amounts.length &&
    !entry.remarks.length &&
    entry.whom?.pets.every(pet => other.whom?.pets.includes(pet)) !== false &&
    entry.when?.every(({ at }) => other.when?.some(each => each.at === at))
  if (others.some(other => other.amounts.length && isSame(other))) return true
  if (is === '药' && name === '药' && entries.slice(0, at).some(other => isSameDose(entry, other, text))) return true
  // "不知道喂过了，又喂了一顿"
  if (/[又再]$/.test(text.slice(0, head.at))) return false
  if (isCountedLater(entry, entries.slice(at + 1), text)) return true
  if (isMeasuredLater(entry, entries.slice(at + 1), text)) return true
  // "26号洗的澡，布丁和小黑洗了"
  if (!entry.whom && !'吃喝保药'.includes(is) && others.some(other => other.is === is && other.whom)) return true
  // "布丁和年糕吃药，布丁一片年糕半片"
  const isCounted = (other: Entry) =>
    other.is === is && other.head.is === '量' && entry.whom?.pets.every(pet => other.whom?.pets.includes(pet))
  if (isBare(name) || name === '药') if (!amounts.length && others.some(isCounted)) return true
  // "喂过药了，就那个白的小药片", "下午喂过了，三个一共倒了一碗粮": what is told more exactly comes right after.
  const next = entries[at + 1]
  const isVague = is === '药' ? name === '药' : is === '吃' && isBare(name)
  const isThen = !next?.when || next.when[0]?.at === entry.when?.[0]?.at
  const isMore = next && (!isBare(next.name) || next.amounts.length > 0 || next.shared !== '')
  const isExact = next?.is === is && next.name !== name && isMore && isThen
  const between = text.slice(head.end, next?.head.at)
  if (
    isVague &&
    isExact &&
    !amounts.length &&
    !entry.remarks.length &&
    !/又|再|还|后来|另外|加|和|跟|、/.test(between)
  ) {
    Object.assign(next, { when: entry.when, whom: next.whom ?? entry.whom })
    return true
  }
  if (is === '病') return isSameVisit(entry, entries.slice(0, at))
  // "猫饭是我妈喂的，一人一勺干粮"
  if (!isBare(name) && (name !== '猫饭' || amounts.length)) return false
  // "拉稀了，下午拉了两回"
  const litter = entries.slice(0, at).find(other => '便尿'.includes(is) && other.is === is && !other.when)
  if (litter && entry.whom?.pets.every(pet => litter.whom?.pets.includes(pet)) !== false) {
    Object.assign(litter, { when: entry.when, amounts: [...litter.amounts, ...amounts] })
    litter.remarks.push(...entry.remarks.filter(remark => !litter.remarks.includes(remark)))
    return true
  }
  // "吃完饭" in two words
  // But "早饭晚饭都正常" tells of two meals.
  const isMeal = /^[早午中晚][饭餐]$/.test(name)
  if (!isMeal && others.some(other => other.is === is && head.at > other.head.at && head.at - other.head.end < 2))
    return true
  const own = parts.filter(part => part !== head && part.is !== '量')
  const twin = others.find(other => {
    if (!own.every(part => other.parts.includes(part)) || (isBare(other.name) && entries.indexOf(other) > at))
      return false
    // "一坨稀的，不知道哪个拉的": the bare word goes.
    if (VERB.test(other.name) && !VERB.test(name) && '便尿'.includes(is)) return false
    // "早饭30克，晚饭30克"
    if (entry.when && other.when && entry.when[0]!.at !== other.when[0]!.at) return false
    const same = amounts.every(much => other.amounts.includes(much))
    // "没怎么喝水，就舔了两口"
    if (other.is === is)
      return VERB.test(name) ? same || !other.amounts.some(much => /\d/.test(much)) : same && amounts.length
    return VERB.test(name) && same && '保药虫'.includes(other.is)
  })
  // "尿了四次，尿团大小正常"
  if (twin && '便尿'.includes(is)) twin.amounts.push(...amounts.filter(much => !twin.amounts.includes(much)))
  return twin !== undefined
}

const COUNT = new RegExp(`^(${NUMBER})(.*)$`)
/** "每只三颗，小黑多抢了一颗" makes four, and "每只40克，布丁少给了10克" 30. */
export function sumOf(had: string[], rest: string[], isLess = false) {
  const [one, other] = [had, rest].map(amounts => COUNT.exec(amounts.join('，')))
  const much = other && numberOf(other[1]!) * (isLess ? -1 : 1)
  return one && much && one[2] === other[2]
    ? `${numberOf(one[1]!) + much}${one[2]}`
    : [...had, ...rest].join(isLess ? '，少' : '，多')
}

const isThen = (when: Entry['when'], entry: Entry) =>
  entry.when?.every(({ at }) => when?.some(each => each.at === at)) !== false

/** Takes the place of what was told of all: "三只各一包，小黑只吃了一半". */
function exceptions(entries: Entry[], text: string) {
  // "三只都吃了一罐，小黑吃了半罐"
  const isLess = (entry: Entry, all: Entry) =>
    entry.is === '吃' &&
    all.is === '吃' &&
    isBare(entry.name) &&
    entry.amounts.length > 0 &&
    all.whom?.pets.length !== entry.whom?.pets.length &&
    /^[^又再还后]*$/.test(text.slice(all.head.end, entry.head.at)) &&
    isThen(all.when, entry)
  for (const [at, entry] of entries.entries()) {
    const of = entry.whom?.pets
    const all = entries
      .slice(0, at)
      .find(
        all =>
          (all.head === entry.head || ((entry.more || entry.less) && !entry.name) || isLess(entry, all)) &&
          of &&
          all.whom &&
          (all.whom.pets.length > of.length ||
            (!all.amounts.length && entry.amounts.length > 0 && isThen(all.when, entry))) &&
          of.every(pet => all.whom!.pets.includes(pet)),
      )
    if (!all) continue
    all.whom = { pets: all.whom!.pets.filter(pet => !of!.includes(pet)) }
    if (!entry.amounts.length) entry.amounts = all.amounts
    else if (entry.more || entry.less) entry.amounts = [sumOf(all.amounts, entry.amounts, entry.less)]
    entry.when ??= all.when
  }
  return entries
}

const WHOLE = /^[一1](?!半)/
/** "一根猫条，它俩一人一半" is half of one; "50克，后来又30克" are two meals; all else tells the same twice. */
function portions(entry: Entry, text: string): Entry[] {
  const { amounts, parts } = entry
  // "一根猫条，一人一半"
  const [one] = /[一1][根个包罐条颗片块]$/.exec(text.slice(0, entry.head.at)) ?? []
  const whole = amounts.find(much => WHOLE.test(much)) ?? one
  if (whole && amounts.some(much => HALF.test(much))) return [{ ...entry, amounts: [whole.replace(WHOLE, '半')] }]
  const [first, then] = parts.filter(({ is }) => is === '量')
  if (amounts.length !== 2 || !first || !then || !/又|再|后来/.test(text.slice(first.end, then.at))) return [entry]
  return amounts.map(much => ({ ...entry, amounts: [much] }))
}

/** "半片药拌在猫条里": the treat isn't halved. */
function unmixed(entry: Entry, entries: readonly Entry[]) {
  const isDose = (much: string) =>
    /[片粒]$/.test(much) && entries.some(({ is, amounts }) => is === '药' && amounts.includes(much))
  return entry.is === '吃' ? { ...entry, amounts: entry.amounts.filter(much => !isDose(much)) } : entry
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

/** Leaves each thing once, and to each cat what is told of it. */
export function settle(entries: readonly Entry[], text: string) {
  // What is gone already vouches for no other.
  const kept = [...entries]
  for (const entry of entries)
    if (isTwice(entry, kept.indexOf(entry), kept, text) || isRepeated(entry, kept.indexOf(entry), kept))
      kept.splice(kept.indexOf(entry), 1)
  return exceptions(kept, text).flatMap((entry, _, all) => portions(unmixed(entry, all), text))
}

/** Only a part of it was left out: "后脚没剪成". */
const partly = /[前后左右]|一半|剩/

/** "三只都剪了指甲，小黑没剪": of one it isn't true, or only half. */
export function except(entries: Entry[], said: string, whom: Entry['whom']) {
  const kindsIn = marksIn(said).flatMap(mark => (mark.is === 'deed' ? mark.kind : []))
  const fitting = entries.filter(entry => {
    const kind = kindOf(entry.is, '')
    const isAll = entry.whom && whom && entry.whom.pets.length > whom.pets.length
    return (
      isAll &&
      // "喂了粮，小黑没参与玩"
      (kind === 'playplay' || !/玩/.test(said)) &&
      whom.pets.every(pet => entry.whom!.pets.includes(pet)) &&
      kindsIn.every(each => each === kind || (isBasic(each) && isBasic(kind)))
    )
  })
  const last = fitting.at(-1)
  // Whoever didn't eat had nothing of what was mixed in either, but may have had breakfast.
  const isMixed = (entry: Entry) => /[吃喝舔]/.test(said) && entry.when?.[0]?.at === last?.when?.[0]?.at
  for (const all of fitting.filter(entry => entry === last || isMixed(entry))) {
    // "仨都剪了，就小黑后脚没剪成"
    if (partly.test(said)) entries.push({ ...all, whom, remarks: [...all.remarks, said] })
    all.whom = { pets: all.whom!.pets.filter(pet => !whom!.pets.includes(pet)) }
  }
}
