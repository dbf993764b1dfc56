import { food } from '../../lists/daily'
import type { PetRow } from '../../pets'
import { shared } from '../home/cupboard'
import { petsIn } from '../sentence/pets'
import { phraseReader } from '../sentence/phrases'
import { plainOf, readSentence, type Clause, type Scene } from '../sentence/read'
import { expiring, foodGroups, foodSorts, type FoodSort } from '../sentence/words/foods'
import { daysLeft, holds, SOON, sortsOf, type Food } from './foods'

/** Some of the foods, in the owner's words: "鸡肉罐头", "快到期的". */
export interface Asked {
  said: string
  fits: (supply: Food) => boolean
  /** It is about the date alone. */
  soon: boolean
}

/** What an owner wishes for one pet. */
export interface Wish {
  wants: Asked[]
  /** Nothing else will do. */
  only: Asked[]
  not: Asked[]
  clauses: Clause[]
}

const SOON_WORDS = '到期'
const flavours = food.flavours.filter(name => name !== '其他')
const words = phraseReader<string>({
  ...Object.fromEntries(Object.entries(foodGroups).map(([name, [said]]) => [`group:${name}`, said])),
  ...foodSorts,
  ...Object.fromEntries(
    [...flavours, '海鲜', '鱼'].map(name => [`flavour:${name}`, `${name} ${name.replace(/(?<=.)肉$/, '')}`]),
  ),
  [SOON_WORDS]: expiring,
})

function fitsWord(name: string, today: string): Asked['fits'] {
  const [kind, rest = ''] = name.split(':')
  if (kind === 'flavour') return supply => holds(supply, rest)
  if (name === SOON_WORDS) return supply => (daysLeft(supply, today) ?? Infinity) <= SOON
  const sorts = kind === 'group' ? foodGroups[rest]![1] : [name as FoodSort]
  return supply => sortsOf(supply).some(sort => sorts.includes(sort))
}

type Piece = Asked & { at: number; end: number }

/** Where a text speaks of foods: "鸡肉味的罐头" is one piece, and so is a brand that stands in the cupboard. */
function piecesIn(plain: string, foods: Food[], today: string) {
  const found: Piece[] = words(plain).map(({ name, at, end }) => ({
    at,
    end,
    said: plain.slice(at, end),
    soon: name === SOON_WORDS,
    fits: fitsWord(name, today),
  }))
  const rest = found.reduce((left, { at, end }) => left.slice(0, at) + '\0'.repeat(end - at) + left.slice(end), plain)
  for (const name of new Set(foods.map(({ itemname }) => shared(itemname, rest.replaceAll(/[\s，它]/g, '\0')))))
    if (name.length > 1 && !name.includes('\0') && !found.some(({ said }) => said === name)) {
      const at = rest.indexOf(name)
      const fits = (supply: Food) => supply.itemname.includes(name)
      found.push({ at, end: at + name.length, said: name, soon: false, fits })
    }
  const joined: Piece[] = []
  for (const piece of found.toSorted((a, b) => a.at - b.at)) {
    const before = joined.at(-1)
    if (before && /^(?:[胸腿]?肉|口?味)?的?$/.test(plain.slice(before.end, piece.at)))
      joined[joined.length - 1] = {
        at: before.at,
        end: piece.end,
        said: plain.slice(before.at, piece.end),
        soon: before.soon && piece.soon,
        fits: supply => before.fits(supply) && piece.fits(supply),
      }
    else joined.push(piece)
  }
  return joined
}

const BETWEEN = '[再给让喂吃喝碰沾要用想爱喜欢太多开能许可以准它他她们的了点含有拿选挑任何带这那种些个罐包根]*'
const refused = new RegExp(`(?:别|不|勿|忌|戒|停|少|避开|除了?|禁|免)${BETWEEN}$`)
const refusedAfter = /^[们都也就先再这那今天次顿几两晚上让给它吃的]*(?:别|不(?!错)|免|停|算了|过敏|忌|戒)/
const alone = new RegExp(`(?:只|仅|光)${BETWEEN}$`)
const had = /昨|前天|上次|上顿|刚刚?[吃喂]|[吃喝喂]过|[吃喂]了/
const other = /换|别的|不一样|不重样/
const and = /^(?:、|和|跟|与|或者?|以及|还有|也|\s)+$/

type Verdict = 'wants' | 'only' | 'not'

/** What is said of each food, before it or, as in "冻干别给，罐头可以" and "罐头和冻干都不要", behind it. */
function verdictsOn(plain: string, pieces: Piece[]) {
  const [first, last] = [pieces[0]!, pieces.at(-1)!]
  const behind = /^[它\s]*$/.test(plain.slice(0, first.at)) && /[^它\s的了吧呀啊～~。！]/.test(plain.slice(last.end))
  const verdicts: Verdict[] = []
  const leadTo = (index: number) => plain.slice(pieces[index - 1]?.end ?? 0, pieces[index]!.at)
  const tailOf = (index: number) => plain.slice(pieces[index]!.end, pieces[index + 1]?.at)
  if (behind)
    for (let index = pieces.length - 1; index >= 0; index--) {
      const shares = index < pieces.length - 1 && and.test(tailOf(index))
      verdicts.unshift(shares ? verdicts[0]! : refusedAfter.test(tailOf(index)) ? 'not' : 'wants')
    }
  else
    for (const index of pieces.keys()) {
      const lead = leadTo(index)
      if (index && and.test(lead)) verdicts.push(verdicts.at(-1)!)
      else if (refused.test(lead) || (pieces[index] === last && refusedAfter.test(tailOf(index)))) verdicts.push('not')
      else verdicts.push(alone.test(lead) ? 'only' : 'wants')
    }
  return verdicts
}

/** Sets the commas that somebody who speaks leaves out: "给布丁罐头年糕冻干" wishes twice. */
function punctuated(said: string, pets: PetRow[]) {
  const plain = plainOf(said, pets)
  const told = words(plain)
  const foods = told.filter(({ name }) => name !== SOON_WORDS)
  const names = [...plain.matchAll(/它+/g)]
  // Names stand before what their cats get, or behind it.
  const leads = (names[0]?.index ?? 0) <= (foods[0]?.at ?? 0)
  const cuts = names.flatMap(({ 0: name, index }, place) => {
    const between = foods.some(({ at }) => at < index && at > (names[place - 1]?.index ?? -1))
    if (!leads) return place < names.length - 1 && between ? index + name.length : []
    const start = index - (/(?:[别不也再要就给让喂帮]|千万|然后)*$/.exec(plain.slice(0, index))?.[0].length ?? 0)
    return (place ? between : told.some(({ at }) => at < start)) ? start : []
  })
  return cuts.toReversed().reduce((text, at) => `${text.slice(0, at)}，${text.slice(at)}`, said)
}

/** Reads what somebody wishes for tonight, and for whom. */
export function readWish(said: string, foods: Food[], scene: Scene) {
  const { pets, usual = pets, now, time } = scene
  const today = time.day(now)
  const wishes = new Map(usual.map(pet => [pet.petid, { wants: [], only: [], not: [], clauses: [] } as Wish]))
  for (const clause of readSentence(punctuated(said, pets), scene).clauses) {
    const plain = plainOf(clause.text, pets)
    const pieces = piecesIn(plain, foods, today)
    const named = petsIn(clause.text, pets).length > 0
    // A date is the cupboard's, not the cat's that was named before.
    const forAll = !named && (pieces.every(({ soon }) => soon) || /^[^，]*都/.test(plain.slice(0, pieces[0]?.at)))
    const meant = (forAll && pieces.length ? usual : clause.pets).flatMap(({ petid }) => wishes.get(petid) ?? [])
    // What it has had is no wish, but that it shall be something else.
    const before = had.test(plain)
    const verdicts = pieces.length && !before ? verdictsOn(plain, pieces) : pieces.map(() => 'not' as const)
    for (const wish of meant) {
      wish.clauses.push(clause)
      if (!before || other.test(said)) for (const [index, piece] of pieces.entries()) wish[verdicts[index]!].push(piece)
    }
  }
  return wishes
}
