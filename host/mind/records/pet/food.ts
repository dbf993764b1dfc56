/*
 * Works out what a pet can't bear and what it likes to eat, from the marked parts or, failing
 * those, from patterns over the text. Besides both lists, foodIn returns phrases that fit neither,
 * and a test for whether a phrase already went into one of them. The unread phrases passed in are
 * compared against but not changed.
 */
import { food } from '../../../lists/daily'
import { allergens } from '../../../lists/health'
import type { Part } from '../../parts'
import { knownIn } from './known'

const allAllergens = Object.values(allergens).flat()

/**
 * The first group is a food that is refused, the second one named with 过敏 itself: "吃鸡肉会过敏" gives
 * 鸡肉.
 */
const AVOIDS = /(?:不能|不可以)[吃喝](?!一)([^，,。\s会就]{1,4})|(?<![爱欢])[吃喝碰]([^，,。\s]{1,4}?)[会就]?过敏/
/** "只肯吃湿的" */
const ONLY = /只(?:肯|爱|能|要)?吃[^，,。\s]{1,6}/
/** "别的都不爱就爱吃鱼" */
const LOVES = /(?<!不(?:太|怎么|是?很)?)爱吃([^，,。\s]{1,6}?)(?:了|的)?(?=$|[，,。\s])/

/** "鸡肉牛肉" are two, said in one breath. */
function severalIn(said: string, names: string[]) {
  // Alternatives are tried in order, so a short name placed earlier would cut off a longer one
  // that begins with it.
  const longest = names.toSorted((a, b) => b.length - a.length)
  const found = said.match(new RegExp(longest.join('|'), 'g')) ?? []
  // The names must cover the words without a gap; otherwise the caller looks up the phrase as a
  // whole.
  return found.length > 1 && found.join('') === said ? found : undefined
}

/** What it can't bear and what it likes; what else is said of its food; and which words all that was found in. */
export function foodIn(text: string, parts: readonly Part[], unread: readonly string[]) {
  const all = (label: string) => parts.filter(({ is }) => is === label).map(({ said }) => said)
  const [allergic, likes, ill] = [all('过敏'), all('爱吃'), all('病史')]
  const besides: string[] = []
  const isNew = (said: string) => ![...unread, ...besides].some(each => each.includes(said))

  // "肠胃弱不能喝牛奶，一直在吃药"
  const [refusal = '', refused, harmful] = AVOIDS.exec(text) ?? []
  const avoids = refused ?? harmful ?? ''
  // Also true for an empty avoids when anything was told, hence the check of avoids where it's
  // used.
  const isTold = [...allergic, ...ill, ...unread].some(each => each.includes(avoids) || avoids.includes(each))
  // "不能吃鸡肉，一吃就挠" tells of an allergy.
  const itches =
    avoids && !allergic.length && (harmful || /一[吃碰喝]就|会(?:拉|吐|窜)|[吃碰喝]了?就[会要]?[吐拉]|痒|挠/.test(text))
      ? avoids
      : ''
  if (avoids && !itches && !isTold) besides.push(refusal)
  const [only] = ONLY.exec(text) ?? []
  if (only && isNew(only) && !likes.some(each => only.includes(each)) && !allergic.length) besides.push(only)
  if (/[吃喂]处方/.test(text) && isNew('处方') && !ill.some(said => said.includes('处方'))) besides.push('吃处方粮')

  const [, loved = ''] = likes.length ? [] : (LOVES.exec(text) ?? [])
  // Duplicates go before the cut, so twenty different entries can remain.
  const known = (said: string[], names: string[]) =>
    [...new Set(said.flatMap(each => severalIn(each, names) ?? knownIn(each, names)))].slice(0, 20)
  return {
    allergy: known(itches ? [itches] : allergic, allAllergens),
    likes: known(loved ? [loved] : likes, food.flavours),
    besides,
    isRead: (said: string) => Boolean((itches && said.includes(itches)) || (loved && said.endsWith(`爱吃${loved}`))),
  }
}
