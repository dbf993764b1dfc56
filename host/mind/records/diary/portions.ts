import type { BasicKind, Slot } from '../../../../api/diary'
import type { StockItem } from '../../../../api/stock'
import { drinks, food, medicines, supplements } from '../../../lists/daily'
import { itemsIn } from '../../home/cupboard'
import { marksIn } from '../../sentence/marks'
import { AMOUNT, NUMBER } from '../../sentence/numbers'
import { meatsIn } from '../../supplies'
import { BRAND } from '../stock/brands'
import { isBare } from './kinds'
import { muchOf } from './much'

/** A name out of a list, however long; the longest first, as some begin alike. */
const oneOf = (names: string[]) => names.toSorted((a, b) => b.length - a.length).join('|')

/** The one thing in the cupboard that can be meant. */
function inCupboard(text: string, items: StockItem[], classes: RegExp) {
  const fitting = items.filter(
    ({ itembigclass, itemclass, stock_amount, using_amount }) =>
      stock_amount + using_amount > 0 && classes.test(itembigclass + itemclass),
  )
  const found = itemsIn(text, fitting)
  return found.length === 1 ? found[0]!.itemname : ''
}

/** Words for what food is, beside the names in the list of sorts. */
const sorts: [RegExp, string][] = [
  [/奶糕/, '幼猫奶糕'],
  [/罐|湿粮/, '罐头'],
  [/[软鲜]包|鲜食/, '餐包'],
  [/肉[粒条]|[虾鱼]干/, '肉干'],
  [/奶酪|芝士|酸奶/, '奶制品'],
  [/猫饭|[肉鱼虾鸡牛鸭瓜].*饭/, '自制猫饭'],
  // "吃了皇家 25g"
  [new RegExp(`粮|饭|餐|^${BRAND}$`), '猫粮'],
  [/零食|饼干/, '其他'],
]
const snacks = ['冻干', ...food.classes.slice(food.classes.indexOf('猫条'))]
const foodNames = new RegExp(oneOf(food.classes.filter(name => name !== '其他')))

/** What says nothing of a food but what it is. */
const COMMON = /[猫粮罐头条冻干零食主湿湿干包盒的小大一那个又剩成新喂吃]/g
/** What lies in the cupboard under such a name: cheese isn't the chicken there, nor kitten food that for cats. */
function itemOf(said: string, sort: string, items: StockItem[]) {
  const found = inCupboard(said, items, /食|粮|罐|餐|冻干/)
  // "煮了鸡胸" isn't the "鸡胸肉冻干" that lies there, nor is "猫草" the "猫草种子".
  const [form = ''] = /冻干|罐|条|粮|餐包|肉干|种子/.exec(found) ?? []
  const isSame = [...said.replace(COMMON, '')].every(one => found.includes(one)) && !said.includes('新')
  // Nor is "冻干粮" a treat.
  const isTreat = said.endsWith('粮') && form === '冻干'
  return (isSame && said.includes(form) && !isTreat && found) || (said === sort || said.length > 24 ? '' : said)
}

function meal(name: string, amounts: string[], told: string, items: StockItem[], isBite = false): Slot[] {
  // "三只一共吃了一罐半"
  const isTinned = amounts.some(much => /罐半?$/.test(much)) || /^一共[^，]*罐(?:半|\d+克|\d+g)?(?:，|$)/.test(told)
  const said =
    !name || isBare(name) ? (isTinned ? '罐头' : '') : name.replace(/^吃(?=[鱼肉鸡虾牛鸭兔])|^加餐(?=.{2})/, '')
  const flavours = food.flavours.filter(each => each !== '其他' && said.includes(each))
  const sort =
    (/拌粮|双拼|冻干粮/.test(said) ? '猫粮' : undefined) ??
    foodNames.exec(said)?.[0] ??
    sorts.find(([words]) => words.test(said))?.[1] ??
    (said ? (isTinned ? '罐头' : isBite ? '其他' : '自制猫饭') : '猫粮')
  const snack = (sort === '其他' || /零食|奖励|饼干/.test(said) || snacks.includes(sort)) && !said.includes('主食')
  // "水没怎么动", "袋子里还剩200克", "抢了年糕两口", "可能是零食吃多了" and "胃口好了不少" tell nothing of how much it had.
  const ofFood = told.replace(/[^，]*(?:水|[袋桶]子?里|掉了|抢|可能|估计|(?:胃口|食欲)[^，不]*好)[^，]*/g, '')
  // "猫条1" is one of them.
  const much = muchOf(amounts, ofFood, snack && amounts.every(each => each.length < 2) ? '份' : 'g')
  // Ten kibbles are no ten portions, and what goes through a syringe weighs as much as water.
  const crumbs = sort === '猫粮' && amounts.some(each => /[颗粒]$/.test(each))
  // "自己那40克倒是剩下了"
  const isLeft = /(?:^|，)[全都]*剩下$/.test(told)
  const rest = crumbs || isLeft || much.unit === 'ml' ? amounts.join('，') : much.rest
  const quantity = crumbs || isLeft ? -1 : much.quantity
  return [
    snack ? '零食' : '主食',
    sort,
    flavours.length ? flavours : meatsIn(said),
    crumbs ? '少量' : much.rough,
    itemOf(said, sort, items),
    quantity,
    quantity < 0 || /^(?:g|ml)$/.test(much.unit) ? 'g' : '份',
    (told.includes(rest) ? [told] : [rest, told]).filter(Boolean).join('，'),
  ]
}

const drinkNames = new RegExp(oneOf(drinks.filter(name => name !== '其他')))
function drink(name: string, amounts: string[], remark: string, items: StockItem[]): Slot[] {
  const { quantity, unit, rough, rest } = muchOf(amounts, remark, 'ml')
  const said = !name || isBare(name) ? '水' : name.replace(/^喝了?(?=.)/, '')
  const soup = /罐/.test(said) ? '罐头汤' : '肉汤'
  const known = said.includes('白开')
    ? '水'
    : /(?<!人喝的)牛奶/.test(said)
      ? '猫用牛奶'
      : /汤/.test(said)
        ? soup
        : (drinkNames.exec(said)?.[0] ?? '其他')
  // "鸡胸汤" isn't the "鸡胸肉冻干" that lies there.
  const lies = known === soup ? /汤|饮/ : /饮|奶|食/
  const item = known === '水' ? '' : inCupboard(said, items, lies) || (known === '其他' ? said : '')
  const told = remark.includes(rest) ? remark : [rest, remark].filter(Boolean).join('，')
  return [known, rough, item, quantity, quantity < 0 ? '' : unit === 'ml' ? unit : '份', told]
}

const typeOf = (catalogue: Record<string, Record<string, string>>, name: string) =>
  Object.keys(catalogue).find(type => Object.hasOwn(catalogue[type]!, name))!
const supplementNames = Object.values(supplements).flatMap(Object.keys)
const often = new RegExp(`(?:每次|一边|每边|两边各|每只眼).+|(?:[一每]天)?${NUMBER}次`)

/** Near to one in the list, but another. */
const ALIKE = /^(?:阿莫西林|泼尼松|强的松)$/

/** Medicines and supplements that a text names, by sort; or what a medicine is for. */
function named(kind: 'health' | 'medication', text: string) {
  const marks = marksIn(text)
  if (kind === 'health')
    return marks.flatMap(({ is, said }) =>
      is === 'deed' && supplementNames.includes(said) ? { type: typeOf(supplements, said), name: said } : [],
    )
  return marks.flatMap(mark =>
    // Nor does ointment for the skin go into an eye.
    mark.is === 'medicine' && mark.name && !(mark.name.endsWith('眼膏') && /软膏|药膏/.test(text))
      ? {
          type: typeOf(medicines, mark.name),
          name: (/左氧氟/.test(text) ? '左' : '') + (ALIKE.test(mark.said) ? mark.said : mark.name),
        }
      : [],
  )
}
const purposeIn = (text: string) =>
  marksIn(text)
    .flatMap(mark => (mark.is === 'medicine' && mark.purpose ? mark.purpose : []))
    .find(each => each !== '其他')

/** "土霉素" isn't the "妥布霉素" that lies there, nor are drops of the one those of the other. */
const isSame = (name: string, lies: string) => lies.includes(/^.*?(?:霉素|沙星|西林)/.exec(name)?.[0] ?? '')

const SIDE = /左右各|[一每]边|每只[眼耳]|左右[眼耳]|左[眼耳]右[眼耳]|[左右双两][眼耳边]/
function taken(
  kind: 'health' | 'medication',
  name: string,
  amounts: string[],
  remark: string,
  items: StockItem[],
): Slot[][] {
  const times = often.exec(amounts.join(' '))?.[0] ?? ''
  const counted = amounts.map(each => each.replace(times, '')).filter(Boolean)
  // "左眼一滴，右眼一滴" are two, and the remark tells where.
  const several = [...new Set(counted)].filter(each => AMOUNT.test(each))
  const sides =
    several.length > 1 && several.every(each => SIDE.test(each)) ? several.map(each => muchOf([each], '')) : []
  const first = muchOf(counted, '')
  const quantity = sides.length ? sides.reduce((sum, each) => sum + each.quantity, 0) : first.quantity
  const found = named(kind, name)
  const type = kind === 'health' ? '营养补充' : (purposeIn(name) ?? '其他')
  // "三厘米" has no place of its own.
  const [side = ''] = SIDE.exec(counted.join(' ')) ?? []
  const rest =
    several.length > 1 ? several.join('，') : quantity < 0 ? counted.join(' ') : remark.includes(side) ? '' : side
  return (found.length ? found : [{ type, name }]).map(each => {
    const lies = inCupboard(each.name, items, kind === 'health' ? /保健|营养/ : /药/)
    // "化毛片" isn't the "化毛膏" that lies there, and "肠胃药" may be any.
    const [form = ''] = /[片膏粉液油]$|^肠?胃/.exec(each.name) ?? []
    return [
      each.type,
      each.name,
      lies.includes(form) && isSame(each.name, lies) ? lies : '',
      quantity,
      quantity < 0 ? '' : first.unit,
      [times, rest, each.name.includes(remark) ? '' : remark].filter(Boolean).join('，'),
    ]
  })
}

/** What was eaten, drunk or taken, as such records keep it. */
export function portionsOf(
  kind: BasicKind,
  name: string,
  amounts: string[],
  remark: string,
  items: StockItem[],
  isBite = false,
) {
  if (kind === 'eat') return [meal(name, amounts, remark, items, isBite)]
  if (kind === 'drink') return [drink(name, amounts, remark, items)]
  return taken(kind, name, amounts, remark, items)
}
