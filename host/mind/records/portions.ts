import type { BasicKind, Slot } from '../../../api/diary'
import type { StockItem } from '../../../api/stock'
import { drinks, food, medicines, supplements } from '../../lists/daily'
import { itemsIn } from '../home/cupboard'
import { marksIn } from '../sentence/marks'
import { AMOUNT, NUMBER, numberOf } from '../sentence/numbers'
import { meatsIn } from '../supplies'
import { isBare } from './kinds'

/** A name out of a list, however long; the longest first, as some begin alike. */
const oneOf = (names: string[]) => names.toSorted((a, b) => b.length - a.length).join('|')

/** As the forms write them; what is counted has a word of its own only where it's a medicine. */
const units: Record<string, string> = { g: 'g', 克: 'g', ml: 'ml', 毫升: 'ml' }

/** "三顿每顿20克" is 60 grams: what is measured says more than what is counted. */
const EACH = new RegExp(`(${NUMBER})(?:顿|次|个|份|碗).*每(?:顿|次|个|份|碗)\\s*(${NUMBER})\\s*(g|克|ml|毫升)`, 'i')

/** "80" leaves out what everybody takes for granted. */
function amountIn(said: string, usual = '') {
  // "俩鸡心"
  const text = said.replace(/^俩$/, '两个').replace(/^仨$/, '三个')
  const [each = '', times, much, measure] = EACH.exec(text) ?? []
  if (each) return { quantity: numberOf(times!) * numberOf(much!), unit: units[measure!.toLowerCase()]! }
  // Nobody knows how much "两口" are.
  const [, number, unit = ''] = (!text.endsWith('口') && AMOUNT.exec(text)) || []
  if (number) return { quantity: numberOf(number), unit: units[unit.toLowerCase()] ?? unit }
  const [bare] = /^(?:\d+(?:\.\d+)?|[一二两三四五六七八九十百]{2,})$/.exec(text) ?? []
  return usual && bare ? { quantity: numberOf(bare), unit: usual } : { quantity: -1, unit: '' }
}

const MUCH = /很多|好多|[挺蛮]多|大量|不少|一大|一整|吃光|喝光/
const LITTLE = /^点|一点|少量|[几一两]口|(?<!大)半|没怎么|没咋|少许|(?<!差)不多/
/** What was said of it tells as much as what was counted: "喝水好少，大概20毫升". */
const muchIn = (much: string, remark: string, otherwise: string) =>
  MUCH.test(much + remark)
    ? '大量'
    : LITTLE.test(much) || /没怎么|没咋|[好很]少|剩|[几一两]口/.test(remark)
      ? '少量'
      : otherwise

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
  [/肉[粒条]/, '肉干'],
  [/奶酪|芝士/, '奶制品'],
  [/猫饭/, '自制猫饭'],
  [/粮|饭|餐/, '猫粮'],
  [/零食/, '其他'],
]
const snacks = ['冻干', ...food.classes.slice(food.classes.indexOf('猫条'))]
const foodNames = new RegExp(oneOf(food.classes.filter(name => name !== '其他')))

function meal(name: string, much: string, rough: string, told: string, items: StockItem[]): Slot[] {
  const { quantity, unit } = amountIn(much, 'g')
  // "十几克" is no number, and worth keeping.
  const remark = quantity < 0 && /十几|几十/.test(much) ? [much, told].filter(Boolean).join('，') : told
  const said = isBare(name) ? (unit === '罐' ? '罐头' : '') : name
  const flavours = food.flavours.filter(each => each !== '其他' && said.includes(each))
  const sort =
    (/拌粮|双拼/.test(said) ? '猫粮' : undefined) ??
    foodNames.exec(said)?.[0] ??
    sorts.find(([words]) => words.test(said))?.[1] ??
    (said ? '自制猫饭' : '猫粮')
  const snack = /零食|奖励/.test(said) || snacks.includes(sort)
  const found = inCupboard(said, items, /食|粮|罐|餐|冻干/)
  // "煮了鸡胸" isn't the "鸡胸肉冻干" that lies there.
  const [form = ''] = /冻干|罐|条|粮|餐包|肉干/.exec(found) ?? []
  const item = (said.includes(form) && found) || (said === sort || said.length > 24 ? '' : said)
  return [
    snack ? '零食' : '主食',
    sort,
    flavours.length ? flavours : meatsIn(said),
    muchIn(rough, remark, snack && !(unit === 'g' && quantity >= 30) ? '少量' : '适中'),
    item,
    quantity,
    quantity < 0 || unit === 'g' ? 'g' : '份',
    remark,
  ]
}

const drinkNames = new RegExp(oneOf(drinks.filter(name => name !== '其他')))
function drink(name: string, much: string, rough: string, remark: string, items: StockItem[]): Slot[] {
  const { quantity, unit } = amountIn(much, 'ml')
  const said = isBare(name) ? '水' : name
  const soup = /罐/.test(said) ? '罐头汤' : '肉汤'
  const known = /牛奶/.test(said) ? '猫用牛奶' : /汤/.test(said) ? soup : (drinkNames.exec(said)?.[0] ?? '其他')
  const item = known === '水' ? '' : inCupboard(said, items, /饮|奶|食/)
  return [known, muchIn(rough, remark, '适中'), item, quantity, quantity < 0 ? '' : unit === 'ml' ? unit : '份', remark]
}

const typeOf = (catalogue: Record<string, Record<string, string>>, name: string) =>
  Object.keys(catalogue).find(type => Object.hasOwn(catalogue[type]!, name))!
const supplementNames = Object.values(supplements).flatMap(Object.keys)
const often = new RegExp(`(?:每次|一边|每边|两边各|每只眼).+|(?:[一每]天)?${NUMBER}次`)

/** Medicines and supplements that a text names, by sort; or what a medicine is for. */
function named(kind: 'health' | 'medication', text: string) {
  const marks = marksIn(text)
  if (kind === 'health')
    return marks.flatMap(({ is, said }) =>
      is === 'deed' && supplementNames.includes(said) ? { type: typeOf(supplements, said), name: said } : [],
    )
  return marks.flatMap(mark =>
    mark.is === 'medicine' && mark.name ? { type: typeOf(medicines, mark.name), name: mark.name } : [],
  )
}
const purposeIn = (text: string) =>
  marksIn(text)
    .flatMap(mark => (mark.is === 'medicine' && mark.purpose ? mark.purpose : []))
    .find(each => each !== '其他')

function taken(
  kind: 'health' | 'medication',
  name: string,
  much: string,
  remark: string,
  items: StockItem[],
): Slot[][] {
  const times = often.exec(much)?.[0] ?? ''
  const { quantity, unit } = amountIn(much.replace(times, ''))
  const found = named(kind, name)
  const type = kind === 'health' ? '营养补充' : (purposeIn(name) ?? '其他')
  return (found.length ? found : [{ type, name }]).map(each => {
    const found = inCupboard(each.name, items, kind === 'health' ? /保健|营养/ : /药/)
    // "化毛片" isn't the "化毛膏" that lies there.
    const [form] = /[片膏粉液油]$/.exec(each.name) ?? []
    const item = !form || found.includes(form) ? found : ''
    // "三厘米" has no place of its own.
    const [side = ''] = /左右[眼耳]|左[眼耳]右[眼耳]|[左右双两][眼耳边]/.exec(much) ?? []
    const rest = quantity < 0 ? much.replace(times, '') : remark.includes(side) ? '' : side
    return [
      each.type,
      each.name,
      item,
      quantity,
      quantity < 0 ? '' : unit,
      [times, rest, remark].filter(Boolean).join('，'),
    ]
  })
}

/** What was eaten, drunk or taken, as such records keep it. */
export function portionsOf(kind: BasicKind, name: string, amounts: string[], remark: string, items: StockItem[]) {
  // "两顿都是40" tells how much each time.
  const told = amounts.filter(each => !/[顿餐]$/.test(each))
  // "一勺，大概三十克": what is measured says more.
  const measured = told.filter(each => /(?:克|g|毫升|ml)$/i.test(each))
  const all = amounts.join(' ')
  const much = EACH.test(all) ? all : (measured.length ? measured : told.length ? told : amounts).join(' ')
  // "没怎么喝，五六十毫升"
  const rough = told.filter(each => !measured.includes(each)).join(' ') || much
  if (kind === 'eat') return [meal(name, much, rough, remark, items)]
  if (kind === 'drink') return [drink(name, much, rough, remark, items)]
  // "左耳三滴右耳两滴"
  const several = [...new Set(amounts)].filter(each => AMOUNT.test(each) && !often.test(each))
  const said = several.length > 1 ? [several.join('，'), remark].filter(Boolean).join('，') : remark
  return taken(kind, name, much, said, items)
}
