/*
 * Tells how old a cat would be as a person, when a question asks for that. The last age named in
 * the question goes first; without a usable one, the ages of the pets it concerns are used. The
 * result is undefined when there is nothing to tell.
 */
import { ageOn, monthsOn, type PetRow } from '../../pets'
import { NUMBER, numberOf } from '../sentence/numbers'
import { petsIn, speciesIn } from '../sentence/pets'
import type { Home } from './diary'

/** "七岁的猫合人多大", "小黑五岁，放人身上多大了" */
const AS_PEOPLE =
  /(?:相当于|等于|换算|折[算合成]|合|对应|顶|放在?|搁在?|按照?|算成?)[^，,。]{0,3}人(?!民|工)|人(?:类|的)?[^，,。]{0,3}(?:几岁|多大|多少岁|岁数|年龄)/
/**
 * The ending (?!份) keeps a month such as 五月份 from being read as an age.
 */
const AGE = new RegExp(`(${NUMBER})\\s*(岁半?|个?多?月)(?!份)`, 'g')

/**
 * The pieces meet at 6, 12 and 24 months with 10, 15 and 24 years; change one and its neighbour
 * must follow. Seven years are 84 months: 24 + 60 / 3 = 44.
 */
function peopleYears(months: number) {
  if (months <= 6) return Math.round((months * 10) / 6)
  if (months <= 12) return Math.round(10 + ((months - 6) * 5) / 6)
  if (months <= 24) return Math.round(15 + ((months - 12) * 9) / 12)
  return Math.round(24 + (months - 24) / 3)
}
const stageAt = (months: number) =>
  months < 12 ? '还是个孩子' : months < 84 ? '正年轻' : months < 132 ? '算中年' : '是老人家了'
const told = (who: string, months: number) => `${who}约等于人的${peopleYears(months)}岁，${stageAt(months)}。`

/** How old a cat would be as a person: of the age that was named, or of the pet's own. */
export function asPeople(plain: string, text: string, pets: PetRow[], { time, now }: Pick<Home, 'time' | 'now'>) {
  if (!AS_PEOPLE.test(plain) || speciesIn(plain) === '狗') return
  // "都说十五岁等于人七十六，那五岁咋算" asks of the last.
  const [, many, unit] = [...plain.matchAll(AGE)].at(-1) ?? []
  // 七岁半 becomes 7 * 12 + 6 = 90 months. Zero means no age was named.
  const months = many && unit ? numberOf(many) * (unit.startsWith('岁') ? 12 : 1) + (unit === '岁半' ? 6 : 0) : 0
  const today = time.day(now)
  const own = petsIn(text, pets).flatMap(({ petname, birthday }) => {
    const age = monthsOn(today, birthday)
    return age ? told(`${petname}${ageOn(today, birthday)}，`, age) : []
  })
  const says = months > 0 && months < 400 ? [told(`${many}${unit}的猫`, months)] : own
  return says.length ? `${says.join('\n\n')}猫一岁像人15岁，两岁像24岁，以后一年加4岁。` : undefined
}
