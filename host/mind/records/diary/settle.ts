import type { PetRow } from '../../../pets'
import type { Part } from '../../parts'
import { marksIn } from '../../sentence/marks'
import { verbsOf } from './doing'
import type { Entry } from './entries'
import { isBare, isBasic, kindOf } from './kinds'
import { MEAL } from './mistaken/words'
import { sumOf } from './much'
import { isTwice } from './twice'

const HALF = /^(?:[各一]人?)?[一对]?半$/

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
    (entry.less || all.whom?.pets.length !== entry.whom?.pets.length) &&
    /^[^又再还后]*$/.test(text.slice(all.head.end, entry.head.at)) &&
    isThen(all.when, entry)
  for (const [at, entry] of entries.entries()) {
    const of = entry.whom?.pets
    const all = entries.slice(0, at).find(
      all =>
        (all.head === entry.head || ((entry.more || entry.less) && !entry.name) || isLess(entry, all)) &&
        of &&
        all.whom &&
        (all.whom.pets.length > of.length ||
          // "每只五颗，年糕多吃了两颗，布丁少吃了两颗": of two cats, only one is left by then.
          (entry.less && isThen(all.when, entry)) ||
          (!all.amounts.length && entry.amounts.length > 0 && isThen(all.when, entry)) ||
          // "都放了粮，小黑吃光，布丁剩了点，年糕没动": nobody is left of whom only the first is told.
          (all.head === entry.head && !all.remarks.length && entry.remarks.length > 0 && isThen(all.when, entry))) &&
        of.every(pet => all.whom!.pets.includes(pet)),
    )
    if (!all) {
      // "布丁和年糕一人25克，小黑的多10克" is 35.
      const same = entries
        .slice(0, at)
        .findLast(other => other.is === entry.is && other.amounts.length === 1 && isThen(other.when, entry))
      if (
        same &&
        of &&
        (entry.more || entry.less) &&
        entry.amounts.length === 1 &&
        (!entry.name || same.head === entry.head)
      )
        Object.assign(entry, { name: same.name, amounts: [sumOf(same.amounts, entry.amounts, entry.less)] })
      continue
    }
    all.whom = { pets: all.whom!.pets.filter(pet => !of!.includes(pet)) }
    if (!entry.amounts.length) entry.amounts = all.amounts
    else if (entry.more || entry.less) entry.amounts = [sumOf(all.amounts, entry.amounts, entry.less)]
    entry.when ??= all.when
    // "每只40克猫粮，年糕吃了20克"
    if (entry.is === all.is && isBare(entry.name)) entry.name = all.name
  }
  return entries
}

const WHOLE = /^[一1](?![半\d])/
/** "一根猫条，它俩一人一半" is half of one; "50克，后来又30克" are two meals; all else tells the same twice. */
function portions(entry: Entry, text: string, before?: Entry): Entry[] {
  const { amounts, parts } = entry
  // "一根猫条，一人一半"
  const [one] = /[一1][根个包罐条颗片块]$/.exec(text.slice(0, entry.head.at)) ?? []
  const whole = [...amounts, entry.shared].find(much => WHOLE.test(much)) ?? one
  // "罐头一个，小黑一半"
  if (whole && amounts.some(much => HALF.test(much)))
    return [{ ...entry, amounts: [whole.replace(WHOLE, '半')], shared: '' }]
  // "一罐罐头，小黑吃了三分之二"
  const share = amounts.find(much => /^0\.\d+$/.test(much))
  const ofOne = share && [entry.shared, ...amounts].find(much => /^[一1][个罐包根碗盒条块]$/.test(much))
  if (ofOne) return [{ ...entry, amounts: [share + ofOne.at(-1)], shared: '' }]
  const [first, then] = parts.filter(({ is }) => is === '量')
  if (amounts.length !== 2 || !first || !then || !/又|再|后来/.test(text.slice(first.end, then.at))) return [entry]
  // "半夜拉肚子，我喂了一包药，早上又喂了一包": only the second was in the morning.
  const hours = parts.filter(({ is }) => is === '时')
  const isLater = hours.length > 0 && hours.every(({ at }) => at > first.end && at < then.at)
  return amounts.map((much, index) => ({
    ...entry,
    amounts: [much],
    // "晚饭先吃了10克，过会儿又吃了20克"
    when: index || !isLater || MEAL.test(entry.name) ? entry.when : before?.when,
  }))
}

/** "半片药拌在猫条里": the treat isn't halved. */
function unmixed(entry: Entry, entries: readonly Entry[]) {
  const isDose = (much: string) =>
    /[片粒]$/.test(much) && entries.some(({ is, amounts }) => is === '药' && amounts.includes(much))
  return entry.is === '吃' ? { ...entry, amounts: entry.amounts.filter(much => !isDose(much)) } : entry
}

const LICKED = /^[几一两三]小?[口下]$|^一?点点?$/
/** "布丁吃了一整罐，年糕就舔了两口": of the same tin. */
function ofSame(entry: Entry, index: number, entries: readonly Entry[]) {
  const before = entries[index - 1]
  const isSame =
    entry.is === '吃' &&
    before?.is === '吃' &&
    isBare(entry.name) &&
    // and "布丁吃了半罐，剩下的小黑吃了"
    (entry.amounts.length ? LICKED.test(entry.amounts.join()) : entry.remarks.join() === '剩下的') &&
    entry.when?.[0]?.at === before.when?.[0]?.at &&
    !before.whom?.pets.some(pet => entry.whom?.pets.includes(pet))
  const name = before?.amounts.some(much => much.endsWith('罐')) && isBare(before.name) ? '罐头' : before?.name
  return isSame && name ? { ...entry, name } : entry
}

/** "给三只蒸了鳕鱼，布丁吃了一半，剩下的他俩分了": what is left of all is told once more. */
const isToldBefore = ({ is, head, whom, when, amounts, shared, remarks }: Entry, before: readonly Entry[]) =>
  !amounts.length &&
  !remarks.length &&
  before.some(
    other =>
      // "水碗早上加的300毫升，现在剩100毫升，三只一起喝的"
      (other.head === head || (shared !== '' && other.is === is && other.shared === shared)) &&
      other.when?.[0]?.at === when?.[0]?.at &&
      whom !== undefined &&
      whom.pets.length > 0 &&
      whom.pets.every(pet => other.whom?.pets.includes(pet)),
  )

/** "七点喂了一次，十一点喂了一次，每次二十克": so much each time. */
function eachTime(entry: Entry, at: number, all: readonly Entry[], text: string) {
  const isEach = ({ is, parts }: Entry) =>
    is === entry.is &&
    parts.some(({ is, at }) => is === '量' && /每[次顿回餐][^，,。；;\s\d]{0,3}$/.test(text.slice(0, at)))
  const isAlone = '吃喝'.includes(entry.is) && isBare(entry.name) && !entry.amounts.length && !entry.shared
  const told = isAlone && all.slice(at + 1).find(isEach)
  const isSame = told && entry.whom?.pets.every(pet => told.whom?.pets.includes(pet)) !== false
  return isSame ? { ...entry, amounts: told.amounts } : entry
}

/** "三个猫抢着吃，年糕抢得最多": what is told of one in two remarks was one meal. */
function once(entries: readonly Entry[]) {
  const all: Entry[] = []
  for (const entry of entries) {
    const [own, ...others] = entry.whom?.pets ?? []
    const same = all.find(
      ({ head, whom, when, amounts }) =>
        head === entry.head &&
        '吃喝'.includes(entry.is) &&
        own &&
        !others.length &&
        whom?.pets.length === 1 &&
        whom.pets[0] === own &&
        when?.[0]?.at === entry.when?.[0]?.at &&
        !amounts.length &&
        !entry.amounts.length,
    )
    if (same) same.remarks.push(...entry.remarks.filter(remark => !same.remarks.includes(remark)))
    else all.push(entry)
  }
  return all
}

/** "布丁晒了一下午太阳，晚饭吃得很香": to lie in the sun is a game only where nothing else is told of a cat. */
function unlessIdle(entry: Entry, _: number, entries: readonly Entry[]) {
  const others = entries.filter(({ name }) => !name.includes('太阳'))
  if (!entry.name.includes('太阳') || !others.length) return entry
  const isTold = (pet: PetRow) => others.some(({ whom }) => !whom || whom.pets.includes(pet))
  return { ...entry, whom: { pets: entry.whom?.pets.filter(pet => !isTold(pet)) ?? [] } }
}

/** Leaves each thing once, and to each cat what is told of it. */
export function settle(entries: readonly Entry[], text: string) {
  // What is gone already vouches for no other.
  const kept = [...entries]
  for (const entry of entries) if (isTwice(entry, kept, text)) kept.splice(kept.indexOf(entry), 1)
  return once(exceptions(kept, text))
    .filter((entry, index, all) => !isToldBefore(entry, all.slice(0, index)))
    .map(unlessIdle)
    .map(ofSame)
    .map((entry, at, all) => eachTime(entry, at, all, text))
    .flatMap((entry, index, all) => portions(unmixed(entry, all), text, all[index - 1]))
}

/** Only a part of it was left out: "后脚没剪成". */
const partly = /[前后左右]|一半|剩/

/** What was done but for a part of it that was left out. */
export const restOf = ({ said }: Part, whom: Entry['whom'], entries: readonly Entry[]) =>
  partly.test(said)
    ? entries.findLast(
        entry =>
          kindOf(entry.is, '') === 'cleaningcare' &&
          entry.whom?.pets.length === whom?.pets.length &&
          whom?.pets.every(pet => entry.whom!.pets.includes(pet)) !== false &&
          verbsOf(entry.is).some(verb => verb.test(said)),
      )
    : undefined

/** "三只都剪了指甲，小黑没剪": of one it isn't true, or only half. */
export function except(entries: Entry[], said: string, whom: Entry['whom']) {
  const kindsIn = marksIn(said).flatMap(mark => (mark.is === 'deed' ? mark.kind : []))
  const fitting = entries.filter(entry => {
    const kind = kindOf(entry.is, '')
    const isAll = entry.whom && whom && entry.whom.pets.length > whom.pets.length
    return (
      isAll &&
      // "粮一共加了150克，布丁躲床底没出来": it's there for all.
      (said !== '' || !entry.shared) &&
      // "喂了粮，小黑没参与玩"
      (kind === 'playplay' || !/玩/.test(said)) &&
      whom.pets.every(pet => entry.whom!.pets.includes(pet)) &&
      kindsIn.every(each => each === kind || (isBasic(each) && isBasic(kind)))
    )
  })
  const last = fitting.at(-1)
  // "早上都喂了粮，晚上布丁吃了罐头，年糕没抢着" tells of the evening.
  const isOver = entries
    .slice(entries.indexOf(last!) + 1)
    .some(({ is, when }) => is === last?.is && when?.[0]?.at !== last.when?.[0]?.at)
  if (isOver) return
  // Whoever didn't eat had nothing of what was mixed in either, but may have had breakfast.
  const isMixed = (entry: Entry) => /[吃喝舔]/.test(said) && entry.when?.[0]?.at === last?.when?.[0]?.at
  for (const all of fitting.filter(entry => entry === last || isMixed(entry))) {
    // "仨都剪了，就小黑后脚没剪成"
    if (partly.test(said)) entries.push({ ...all, whom, remarks: [...all.remarks, said] })
    all.whom = { pets: all.whom!.pets.filter(pet => !whom!.pets.includes(pet)) }
  }
}
