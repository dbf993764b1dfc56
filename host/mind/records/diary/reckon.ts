import { AMOUNT, NUMBER, numberOf } from '../../sentence/numbers'

/** How much it was, as a note tells it. */
export interface Much {
  amounts: string[]
  /** What all of them had together. */
  shared: string[]
  remarks: string[]
}

const EACH = new RegExp(
  `[一每]([顿餐次回份勺])(?:[一每各][只猫人])?(?:大概|大约|约|是)?(${NUMBER})([^\\s，,。；;\\d]?)`,
)
/** Some of what there was. */
export const isPart = (much: string) => /^(?:一半|对半|半|0\.\d+)(?:左右|多|吧)?$/.test(much)
const LEFT = new RegExp(`[剩差]下?了?(?:(一半)|(${NUMBER}(?:克|g|毫升|ml|$)))`, 'i')

const countOf = (said: string) => {
  const [, number, unit = ''] = AMOUNT.exec(said) ?? /^(\d+(?:\.\d+)?)$/.exec(said) ?? []
  return number ? { number: numberOf(number), unit } : undefined
}
const say = (number: number, unit: string) => `${Number(number.toPrecision(3))}${unit}`

/** An amount and another that is counted alike: more of it, or with -1 less. */
export function add(one: string, other: string, sign = 1) {
  const [a, b] = [countOf(one), countOf(other)]
  return a && b && (!b.unit || a.unit === b.unit) ? say(a.number + sign * b.number, a.unit) : undefined
}

const partOf = (whole: string, part: string) => {
  const all = countOf(whole)
  return all && say(all.number * (parseFloat(part) || 0.5), all.unit)
}

/** Makes one amount of several: "三顿，每顿18克", "85克的罐头吃了一半", "放了28克，剩6克". */
export function reckon({ amounts, shared, remarks, said }: Much & { said: string }): Much {
  const [, time, each = '', unit = ''] = EACH.exec(said) ?? []
  const [times, many = ''] = (time && new RegExp(`(?!一)(${NUMBER})${time}`).exec(said)) || []
  if (times && amounts.some(much => much.includes(each)))
    return { amounts: [say(numberOf(many) * numberOf(each), unit)], shared, remarks: [times, ...remarks] }

  const part = amounts.find(isPart)
  const [whole] = [...amounts, ...shared].filter(much => much !== part)
  const eaten = part && whole && partOf(whole, part)
  if (eaten) return { amounts: [eaten], shared: [], remarks }

  const left = remarks.find(remark => LEFT.test(remark))
  const [, half, rest] = (left && LEFT.exec(left)) || []
  const gone = whole && (half ? partOf(whole, half) : rest && add(whole, rest, -1))
  // "吃了50克，剩20克" tells what was eaten.
  if (gone && !gone.startsWith('-') && !said.includes(`吃了${whole}`))
    return {
      amounts: amounts.length ? [gone] : [],
      shared: amounts.length ? [] : [gone],
      remarks: remarks.filter(remark => remark !== left),
    }
  // What each of them had says more than what there was.
  return { amounts, shared: amounts.length ? [] : shared, remarks }
}
