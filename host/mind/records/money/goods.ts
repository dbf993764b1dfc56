import { readFileSync } from 'node:fs'
import { learner } from '../../learn'
import { marksIn } from '../../sentence/marks'

/** What money is spent on for pets, by the category that everyone has. More lines make zor sort better. */
const goods = readFileSync(new URL('goods.txt', import.meta.url), 'utf8')
  .split(/^# /m)
  .slice(1)
  .flatMap(part => {
    const [category = '', ...things] = part.trim().split('\n')
    return things.map(thing => [category, thing] as const)
  })
/** Single letters may mean anything, but "药" doesn't. */
const longestFirst = goods
  .filter(([, thing]) => thing.length > 1 || thing === '药')
  .toSorted(([, a], [, b]) => b.length - a.length)

const guess = learner(() => goods)

export const OTHER = '其他'
/** Where a thing belongs: a category of the owner's own counts by its name, the others by what is like it. */
export function categoryOf(thing: string, names: string[]) {
  const isMedicine = marksIn(thing).some(
    mark => (mark.is === 'medicine' && mark.name) || (mark.is === 'deed' && mark.kind === 'insectrepellent'),
  )
  const found = namedIn(thing, names) ?? (isMedicine ? '医疗' : guess(thing)[0]!.label)
  return names.includes(found) ? found : names.includes(OTHER) ? OTHER : ''
}

/** The category that a question names, or to which something belongs that it names. */
export function categoryIn(question: string, names: string[]) {
  const found = namedIn(question, names) ?? longestFirst.find(([, thing]) => question.includes(thing))?.[0]
  return found !== OTHER && names.includes(found!) ? found : undefined
}

/** All categories that a question is about: "猫粮和猫砂分别花了多少". */
export function categoriesIn(question: string, names: string[]) {
  const found = new Set<string>()
  // Some things are named so themselves: "猫砂和猫粮".
  for (const piece of question.replace(/(?<=吃的?[和跟与、]?)用的/, '、用品').split(/[和跟与、]/)) {
    let rest = piece
    for (let next = categoryIn(rest, names); next; next = categoryIn(rest, names)) {
      found.add(next)
      const said =
        names.includes(next) && rest.includes(next) ? next : longestFirst.find(([, thing]) => rest.includes(thing))![1]
      rest = rest.replaceAll(said, ' ')
    }
  }
  return [...found]
}

/** What of a category a question names: of "今年猫粮花了多少" it's the food, not all that is eaten. */
export function thingsIn(question: string, names: string[]) {
  const found: string[] = []
  let rest = question
  for (const [, thing] of longestFirst) {
    // "猫粮和猫砂" are two.
    if (!rest.includes(thing) || names.includes(thing) || thing.includes('和')) continue
    found.push(thing)
    rest = rest.replaceAll(thing, ' ')
  }
  return found
}

const namedIn = (text: string, names: string[]) =>
  names.filter(name => name !== OTHER && text.includes(name)).toSorted((a, b) => b.length - a.length)[0]
