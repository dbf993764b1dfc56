import type { GachaDrawResult } from '../../../api/draw'
import { food } from '../../lists/daily'
import type { PetRow } from '../../pets'
import type { Home } from '../home/diary'
import { dangerIn } from '../sentence/danger'
import { plainOf } from '../sentence/read'
import type { FoodSort } from '../sentence/words/foods'
import type { Sign } from '../sentence/words/signs'
import { allergenIn, daysLeft, holds, isFood, SOON, sortsOf, type Food } from './foods'
import type { Asked, Wish } from './wish'

/** What somebody who eats can't have at all, whatever anybody wishes. */
export function safeFoods(pet: PetRow, supplies: Food[], today: string) {
  const allergy = JSON.parse(pet.allergy) as string[]
  return supplies.filter(
    supply => isFood(supply) && (daysLeft(supply, today) ?? 0) >= 0 && !allergenIn(supply, allergy),
  )
}

const quoted = (asked: Asked[]) => [...new Set(asked.map(({ said }) => said))].join('、')
const some = (asked: Asked[], supply: Food) => asked.some(({ fits }) => fits(supply))
const fitsWish = ({ not, only }: Wish, supply: Food) => !some(not, supply) && (!only.length || some(only, supply))

/** Why nothing is left for a pet. */
function whyNothing(pet: PetRow, supplies: Food[], { not, only }: Wish, today: string) {
  const foods = supplies.filter(isFood)
  if (!foods.length) return '勾选的东西都不是吃的，没法当饭吃'
  const allergy = JSON.parse(pet.allergy) as string[]
  const allergens = [...new Set(foods.flatMap(supply => allergenIn(supply, allergy) ?? []))]
  const why = [
    allergens.length ? `${pet.petname}对${allergens.join('、')}过敏` : '',
    foods.some(supply => (daysLeft(supply, today) ?? 0) < 0) ? '过期的不能吃' : '',
    foods.some(supply => some(not, supply)) ? `说好了不给${quoted(not)}` : '',
    only.length ? `说好了只吃${quoted(only)}` : '',
  ]
  return `勾选的食物都不合适：${why.filter(Boolean).join('，')}`
}

const upset: Sign[] = ['拉稀', '吐', '一直吐', '干呕', '毛球']
/** How well a sort makes a dinner, how gentle it is to an upset stomach, and what speaks for it. */
const sorts: Record<FoodSort, [dinner: number, gentle: number, why: string]> = {
  罐头: [8, 20, '水分足，吃着香'],
  餐包: [8, 24, '又软又香'],
  猫粮: [6, 20, '营养均衡，管饱'],
  冻干: [0, -20, '又脆又香'],
  猫条: [-10, -10, '当个小点心'],
  零食: [-14, -20, '当个小点心'],
  奶: [-20, -30, '润润嗓子'],
}

/** What it had lately. */
const eatenLately = ({ db, now }: Home, { petid }: PetRow) =>
  new Set(
    db
      .all<{ name: string | null }>(
        "SELECT DISTINCT content ->> '$[4]' AS name FROM record WHERE petid = ? AND kind = 'eat' AND at > ?",
        petid,
        Math.floor(now / 1000) - 36 * 60 * 60,
      )
      .map(({ name }) => name),
  )

const expires = (days: number) => (days < 3 ? `${['今天', '明天', '后天'][days]}到期` : '快到期了')

/** Each thing that speaks for a food or against it, with the words for it, if it is worth saying. */
function weigh(
  supply: Food,
  pet: PetRow,
  wish: Wish,
  { today, lately }: { today: string; lately: Set<string | null> },
) {
  const found = sortsOf(supply)
  const best = found.length ? found : (['猫粮'] as const)
  const facts: [weight: number, words?: string][] = best.map(sort => [sorts[sort][0] / best.length])
  const wanted = wish.wants.filter(({ soon, fits }) => !soon && fits(supply))
  if (wanted.length) facts.push([100, `想吃${quoted(wanted)}`])
  const left = daysLeft(supply, today)
  if (left !== undefined && left <= SOON)
    facts.push([wish.wants.some(({ soon }) => soon) ? 80 - left : 4, expires(left)])
  const ill = wish.clauses.some(({ marks }) =>
    marks.some(mark => mark.is === 'worry' && upset.includes(mark.worry as Sign)),
  )
  if (ill) {
    const gentle = Math.min(...best.map(sort => sorts[sort][1]))
    facts.push([gentle, gentle > 0 ? '肠胃弱，吃好消化的' : undefined])
  }
  const likes = (JSON.parse(pet.mainfoodpreferences) as string[]).find(
    name => food.flavours.includes(name) && holds(supply, name),
  )
  if (likes) facts.push([5, `爱吃${likes}`])
  if (!lately.has(supply.itemname)) facts.push([3, '换换口味'])
  facts.push([0, sorts[best[0]!][2]])
  return { supply, sum: facts.reduce((sum, [weight]) => sum + weight, 0), facts }
}

/** What is nearly as good takes turns. */
const NEARLY = 10
/** A reason is read in a line. */
const MOST_FACTS = 2

function reasonFor({ supply, facts }: ReturnType<typeof weigh>, { wants, not }: Wish) {
  const wanted = wants.filter(({ soon }) => !soon)
  const promised = [
    not.length ? `不给${quoted(not)}` : '',
    wanted.length && !some(wanted, supply) ? `没有它能吃的${quoted(wanted)}` : '',
  ].filter(Boolean)
  const speaks = facts.toSorted(([one], [other]) => other - one).flatMap(([, words]) => words ?? [])
  return [...promised, ...speaks.slice(0, Math.max(1, MOST_FACTS - promised.length))].join('，')
}

const seeVet = { now: '先带它去医院，', today: '今天先带它看医生，', calm: '' }
/** Dinner isn't what matters most to a cat that is gravely ill. */
function warn(pet: PetRow, { clauses }: Wish, today: string) {
  const plain = clauses.map(({ text }) => plainOf(text, [pet])).join('，')
  return seeVet[dangerIn({ plain, marks: clauses.flatMap(({ marks }) => marks) }, [pet], today).urgency]
}

/** By rules: one of the best for a pet, and what speaks for it. `turn` changes from one draw to the next. */
export function chooseFood(pet: PetRow, supplies: Food[], wish: Wish, home: Home, turn: number): GachaDrawResult {
  const today = home.time.day(home.now)
  const row = { petid: String(pet.petid), petname: pet.petname }
  const warning = warn(pet, wish, today)
  const left = safeFoods(pet, supplies, today).filter(supply => fitsWish(wish, supply))
  if (!left.length)
    return { ...row, item_id: '', itemname: '', reason: warning + whyNothing(pet, supplies, wish, today) }
  const lately = eatenLately(home, pet)
  const weighed = left.map(supply => weigh(supply, pet, wish, { today, lately }))
  const most = Math.max(...weighed.map(({ sum }) => sum))
  const good = weighed.filter(({ sum }) => sum >= most - NEARLY)
  const chosen = good[turn % good.length]!
  const { item_id, itemname } = chosen.supply
  return { ...row, item_id, itemname, reason: warning + reasonFor(chosen, wish) }
}
