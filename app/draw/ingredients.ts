/** How packages write an ingredient, where that isn't its name alone; and what only looks like it. */
const written: Record<string, [is: RegExp, isnt?: RegExp]> = {
  鸡肉: [/鸡/, /火鸡|鸡蛋|鸡内金/g],
  牛肉: [/牛/, /牛奶|牛磺|牛油果/g],
  羊肉: [/羊/, /羊奶/g],
  鸡蛋: [/蛋/, /蛋白质/g],
  牛奶: [/牛奶|芝士|奶酪|酸奶|黄油/],
  乳制品: [/奶|芝士|黄油/, /奶糕/g],
  三文鱼: [/三文鱼|鲑/],
  金枪鱼: [/金枪鱼|吞拿鱼/],
  螃蟹: [/蟹/],
  贝类: [/贝|蛤|青口|牡蛎/],
  小麦: [/麦/],
  大米: [/米/, /玉米/g],
  海鲜: [/[鱼虾蟹贝]|海鲜/],
}
const stem = (name: string) => name.replace(/(.)(?:肉|类|制品)$/, '$1')

/** Whoever can't have one of these can't have what doesn't say which it is. */
const vague: [words: RegExp, names: RegExp][] = [
  [/禽/, /[鸡鸭鹅鹑鸽]/],
  [/红肉|混合肉|杂肉/, /肉$/],
  [/鱼肉|海鲜|(?:海洋|深海|远洋|混合|杂|白)鱼/, /[鱼虾蟹贝]|海鲜/],
]

interface Food {
  itemname: string
  itemclass?: string
  details_msg?: { eatmeatlist?: readonly string[] }
}
/** All that a food says of what is in it. */
const textOf = ({ itemname, itemclass, details_msg }: Food) =>
  [itemname, itemclass, ...(details_msg?.eatmeatlist ?? [])].join('，')

export function holds(food: Food, name: string) {
  const [is, isnt] = written[name] ?? written[`${name}肉`] ?? []
  const text = textOf(food)
  return is ? is.test(isnt ? text.replace(isnt, '') : text) : text.includes(stem(name))
}

/** What a pet's profile names that is in a food, or may be. */
export const allergenIn = (food: Food, allergy: readonly string[]) =>
  allergy.find(
    name => holds(food, name) || vague.some(([words, names]) => names.test(name) && words.test(textOf(food))),
  )
