import { z } from 'zod'
import type { ClassTags } from '../../api/stock'
import { food, games, medicines, supplements } from '../lists/daily'
import type { Message, Model } from './model'
import { madeBy } from './records/stock/brands'
import { purposes } from './sentence/words/medicines'
import { whole } from './thoughts'

/** Where a supply belongs among the classes that its owner has. `itemclass` is empty where only the class is clear. */
export interface Place {
  itembigclass: string
  itemclass: string
}

/** Words that stand for one sort of thing, by the words that classes are called by. */
const sorts = [
  ['粮', '奶糕'],
  ['罐'],
  ['餐包', '湿粮', '鲜食', '软包', '猫饭', '妙鲜包'],
  ['冻干'],
  ['零食', '猫条', '肉泥', '肉条', '肉干', '肉粒', '小鱼干', '饼干', '猫草', '磨牙棒'],
  ['饮', '奶', '肉汤', '补水液', '电解质水'],
  ['砂'],
  ['玩', '逗猫', '老鼠', '抓板', '猫爬架', '铃铛球', '隧道', '猫薄荷'],
  ['洗护', '美容', '香波', '浴液', '沐浴露', '牙膏', '牙刷', '梳', '指甲剪', '洗耳液', '湿巾'],
  ['清洁', '消毒', '除味', '除臭', '拾便袋', '垃圾袋'],
  ['耗材', '滤芯', '干燥剂', '尿垫', '尿片', '替换'],
  ['驱虫', '内驱', '外驱', '滴剂'],
  ['食', '粮', '罐', '餐包', '冻干', '猫条', '肉干', '奶'],
  ['保健', '营养', '冻干粉', ...Object.values(supplements).flatMap(Object.keys)],
  ['药', '碘伏', '止血粉', '棉签', '纱布', ...Object.values(medicines).flatMap(Object.keys)],
]
const catalogue = { ...games, ...medicines, ...supplements }

/** Of "零食" and "食", a class of snacks is only the first. */
function sortsOf(name: string) {
  const found = sorts.filter(([sort]) => name.includes(sort!))
  return found.filter(([sort]) => !found.some(([other]) => other !== sort && other!.includes(sort!)))
}

/** What things of a class are called: as the class itself, as what the catalogue lists there, or by what they are for. */
const wordsOf = (name: string) => [
  name,
  ...Object.keys(catalogue[name] ?? {}),
  ...Object.entries(purposes).flatMap(([sort, words]) => (sort === name && sort !== '其他' ? words.split(' ') : [])),
]

/** Where a thing belongs, by its name; where that doesn't tell, by who makes it. "生骨肉" is food, too. */
export function guessPlace(itemname: string, classTags: ClassTags): Place | undefined {
  const sort = madeBy(itemname) || (itemname.endsWith('肉') && '食')
  return placeOf(itemname, classTags) ?? (sort ? placeOf(sort, classTags) : undefined)
}

/** By rules: what a thing is stands at the end of its name; the longer word says it better, then a class's own. */
function placeOf(itemname: string, classTags: ClassTags): Place | undefined {
  let found: Place | undefined
  let best = 0
  for (const [itembigclass, tags] of Object.entries(classTags))
    for (const itemclass of [...tags, '']) {
      const own = wordsOf(itemclass || itembigclass)
      // "眼耳用药" doesn't hold all that "药品" does.
      const wider = catalogue[itemclass] ? sortsOf(itembigclass) : []
      const alike = sortsOf(itemclass || itembigclass).filter(sort => !wider.includes(sort))
      for (const word of [...own, ...alike.flat()]) {
        const at = itemname.lastIndexOf(word)
        const nearness = (own.includes(word) ? 2 : 0) + (itemclass ? 1 : 0)
        const fit = at < 0 ? 0 : (at + word.length) * 100 + word.length * 4 + nearness
        if (fit > best) [best, found] = [fit, { itembigclass, itemclass }]
      }
    }
  return found
}

const asPlace = z.object({ itembigclass: z.string(), itemclass: z.string().default('') })
const asItem = asPlace.partial().extend({
  itemname: z.string().trim().min(1).max(50),
  stock_amount: z.int().min(1).max(9999).optional().catch(undefined),
})

/** Where there is only one, some answer it alone. */
const asItems = z.union([z.object({ items: z.array(asItem).max(30) }), asItem.transform(item => ({ items: [item] }))])

/** The first JSON object in an answer, which may be wrapped in words. */
export function read<T>(schema: z.ZodType<T>, answer: string) {
  try {
    return schema.safeParse(JSON.parse(/\{.*\}/s.exec(answer)?.[0] ?? '')).data
  } catch {
    return undefined
  }
}

/** Only a place that the owner has. */
const known = (place: Partial<Place> | undefined, classTags: ClassTags): Place | undefined => {
  const { itembigclass = '', itemclass = '' } = place ?? {}
  const tags = Object.hasOwn(classTags, itembigclass) && classTags[itembigclass]
  return tags ? { itembigclass, itemclass: tags.includes(itemclass) ? itemclass : '' } : undefined
}

const choice = (classTags: ClassTags) =>
  `分类和标签只能从这里选：${JSON.stringify(classTags)}。itembigclass 是分类，itemclass 是该分类下的标签，没有合适的就留空。`

const PATIENCE = 15_000

/** By the model only where the rules know nothing. */
export async function findPlace(itemname: string, classTags: ClassTags, model?: Model) {
  const guessed = guessPlace(itemname, classTags)
  if (guessed || !model || !Object.keys(classTags).length) return guessed
  const messages: Message[] = [
    {
      role: 'system',
      content: `你为宠物用品分类。${choice(classTags)}只回答 JSON：{"itembigclass":"","itemclass":""}`,
    },
    { role: 'user', content: itemname },
  ]
  // A class is soon chosen by hand: nothing waits for it, or fails without it.
  const answer = await whole(model(messages, AbortSignal.timeout(PATIENCE))).catch(() => '')
  return known(read(asPlace, answer), classTags)
}

/** What a photo shows, thing by thing, as far as the model can tell. */
export async function seeItems(picture: Buffer, classTags: ClassTags, model: Model) {
  const answer = model([
    {
      role: 'system',
      content:
        `你从照片中认出宠物用品。itemname 是包装上的商品名，不超过24个字；stock_amount 是照片中的件数。${choice(classTags)}` +
        '只回答 JSON，最主要的放在最前面：{"items":[{"itemname":"","itembigclass":"","itemclass":"","stock_amount":1}]}。认不出时 items 留空。',
    },
    {
      role: 'user',
      content: [{ type: 'image_url', image_url: { url: `data:image/jpeg;base64,${picture.toString('base64')}` } }],
    },
  ])
  const items = read(asItems, await whole(answer))?.items ?? []
  return items.map(item => ({
    ...item,
    ...(known(item, classTags) ?? guessPlace(item.itemname, classTags) ?? { itembigclass: '', itemclass: '' }),
  }))
}

/** Each flavour that is an animal's, with what a name may have of it: "鸡" alone, but no eggs, and not the turkey's. */
const meats = food.flavours
  .filter(name => /[肉鱼肝心]$/.test(name))
  .map(name => [name, new RegExp(`(?<!火)${name.replace('肉', '')}(?![奶磺初肝心蛋])`)] as const)

/** What a food is made of, as far as its name tells. */
export const meatsIn = (itemname: string) => meats.filter(([, word]) => word.test(itemname)).map(([name]) => name)
