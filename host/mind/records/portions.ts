import type { BasicKind, Slot } from '../../../api/diary'
import type { StockItem } from '../../../api/stock'
import { drinks, food, medicines, supplements } from '../../lists/daily'
import { itemsIn } from '../home/cupboard'
import { marksIn } from '../sentence/marks'
import { AMOUNT, NUMBER, numberOf } from '../sentence/numbers'
import { meatsIn } from '../supplies'

export interface Portion {
  kind: BasicKind
  msg_json: Slot[]
}

/** A name out of a list, however long; the longest first, as some begin alike. */
const oneOf = (names: string[]) => names.toSorted((a, b) => b.length - a.length).join('|')

/** As the forms write them; what is counted has a word of its own only where it's a medicine. */
const units: Record<string, string> = { g: 'g', 克: 'g', ml: 'ml', 毫升: 'ml' }

/** "三顿每顿20克" is 60 grams: what is measured says more than what is counted. */
const EACH = new RegExp(`(${NUMBER})(?:顿|次|个|份|碗).*每(?:顿|次|个|份|碗)\\s*(${NUMBER})\\s*(g|克|ml|毫升)`, 'i')

/** "喝了80" leaves out what everybody takes for granted. */
const BARE = /(?<![\d.])\d{1,3}$/

function amountIn(text: string, usual = '') {
  const [each = '', times, much, measure] = EACH.exec(text) ?? []
  if (each) return { said: each, quantity: numberOf(times!) * numberOf(much!), unit: units[measure!.toLowerCase()]! }
  const [said = '', number, unit = ''] = AMOUNT.exec(text) ?? []
  const [bare = ''] = (!said && usual && BARE.exec(text)) || []
  if (bare) return { said: bare, quantity: Number(bare), unit: usual }
  return { said, quantity: number ? numberOf(number) : -1, unit: units[unit.toLowerCase()] ?? unit }
}

const muchIn = (text: string, otherwise: string) =>
  /很多|好多|大量|不少|一大|吃光|喝光/.test(text)
    ? '大量'
    : /^点|一点|少量|[几一两]口|半|没怎么|少许/.test(text)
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
  [/软包|鲜食/, '餐包'],
  [/肉[粒条]/, '肉干'],
  [/奶酪|芝士/, '奶制品'],
  [/猫饭/, '自制猫饭'],
  [/粮|饭|餐/, '猫粮'],
  [/零食/, '其他'],
]
const snacks = ['冻干', ...food.classes.slice(food.classes.indexOf('猫条'))]
const foodNames = new RegExp(oneOf(food.classes.filter(name => name !== '其他')))

const plain = (text: string, said: string) =>
  text
    .replace(said, '')
    .replace(/^[开拆倒](?:了|个|一)*/, '')
    .replace(/^(?:了|点|些|一点|几口|少量|很多|半?[碗勺口])+/, '')
    .replace(/^的|(?:就|去|后|再).*$/g, '')
    .trim()

function meal(text: string, items: StockItem[]): Slot[] {
  // "吃得很香" tells how, not what.
  if (text.startsWith('得')) return ['主食', '猫粮', [], '适中', '', -1, 'g', `吃${text}`]
  const { said, quantity, unit } = amountIn(text, 'g')
  const name = plain(text, said) || (unit === '罐' ? '罐头' : '')
  const flavours = food.flavours.filter(each => each !== '其他' && name.includes(each))
  const sort =
    foodNames.exec(name)?.[0] ?? sorts.find(([words]) => words.test(name))?.[1] ?? (name ? '自制猫饭' : '猫粮')
  const snack = /零食|奖励/.test(text) || (snacks.includes(sort) && !/主食/.test(text))
  const item =
    inCupboard(name, items, /食|粮|罐|餐|冻干/) ||
    (name === sort || /^(?:[早中午晚]?饭|粮)$/.test(name) || name.length > 24 ? '' : name)
  return [
    snack ? '零食' : '主食',
    sort,
    flavours.length ? flavours : meatsIn(name),
    muchIn(text, snack ? '少量' : '适中'),
    item,
    quantity,
    quantity < 0 ? 'g' : unit === 'g' ? unit : '份',
    '',
  ]
}

const drinkNames = new RegExp(oneOf(drinks.filter(name => name !== '其他')))
function drink(text: string, items: StockItem[]): Slot[] {
  const { said, quantity, unit } = amountIn(text, 'ml')
  const name = plain(text, said)
  const sort = /牛奶/.test(name) ? '猫用牛奶' : /^.*汤/.test(name) ? (/罐/.test(name) ? '罐头汤' : '肉汤') : undefined
  const known = sort ?? drinkNames.exec(name)?.[0] ?? (name ? '其他' : '水')
  const item = known === '水' ? '' : inCupboard(name, items, /饮|奶|食/)
  return [known, muchIn(text, '适中'), item, quantity, quantity < 0 ? '' : unit === 'ml' ? unit : '份', '']
}

const typeOf = (catalogue: Record<string, Record<string, string>>, name: string) =>
  Object.keys(catalogue).find(type => Object.hasOwn(catalogue[type]!, name))!
const supplementNames = Object.values(supplements).flatMap(Object.keys)
const often = new RegExp(`${NUMBER}次`)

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

function taken(kind: 'health' | 'medication', said: string, items: StockItem[]): Slot[][] {
  const times = often.exec(said)?.[0] ?? ''
  const text = said.replace(times, '')
  const { said: much, quantity, unit } = amountIn(text)
  const medicine = marksIn(text).find(({ is }) => is === 'medicine')?.said
  const name = medicine ?? plain(text.replace(/^.*?[吃喂滴涂抹上用加][了过]?/, ''), much)
  const found = named(kind, text)
  const type = kind === 'health' ? '营养补充' : (purposeIn(text) ?? '其他')
  return (found.length ? found : [{ type, name: name || (kind === 'health' ? '保健品' : '药') }]).map(each => {
    const found = inCupboard(each.name, items, kind === 'health' ? /保健|营养/ : /药/)
    // "化毛片" isn't the "化毛膏" that lies there.
    const [form] = /[片膏粉液油]$/.exec(each.name) ?? []
    const item = !form || found.includes(form) ? found : ''
    return [each.type, each.name, item, quantity, quantity < 0 ? '' : unit, times]
  })
}

/** "两勺猫粮一根猫条" and "猫粮30g罐头一个" are two things each, without a word between them. */
function thingsOf(text: string) {
  const pieces: string[] = []
  for (const part of text.split(/、|和|跟|以及|还有|加上|外加/)) {
    const amounts = [...part.matchAll(new RegExp(AMOUNT, 'gi'))]
    const ahead = amounts[0]?.index === 0
    const cuts = amounts
      .map(({ 0: said, index }) => (ahead ? index : index + said.length))
      .filter(at => at > 0 && at < part.length)
    let from = 0
    for (const to of [...cuts, part.length]) {
      const piece = part.slice(from, to)
      // "85g的罐头一个" is one.
      if (from && !marksIn(piece).some(({ is }) => is === 'deed' || is === 'medicine' || is === 'edible'))
        pieces[pieces.length - 1] += piece
      else pieces.push(piece)
      from = to
    }
  }
  return pieces.filter((piece, index) => piece.trim() || !index)
}

/** What comes after the verb; before it, too, where the thing stands there: "猫粮吃了30g", "开了个罐头吃光光". */
function givenIn(text: string) {
  const [, before = '', after = text] = /^(.*?)[吃喝喂舔啃炫](?:了|过|完|掉|的是|光)*(.*)$/.exec(text) ?? []
  const thing = marksIn(before).some(({ is, said }) => (is === 'deed' && said !== '胃口') || is === 'medicine')
  return ((thing ? before.replace(/^[开拆倒加放](?:了|一|个)*|[把都]|偷$/g, '') : '') + after).replace(/^[了个]+/, '')
}

/** A diary takes a number as it comes. */
const ROUGHLY = /差不多|大概|大约|约莫|估计|将近|左右|约(?=\d)/g

/** What was eaten, drunk and taken, each by itself; and what nobody can tell what it is. */
export function portionsIn(text: string, kind: BasicKind, items: StockItem[]) {
  const unknown: string[] = []
  const portions = thingsOf(givenIn(text.replace(ROUGHLY, ''))).flatMap((part): Portion[] => {
    const marks = marksIn(part)
    const is = (kind: BasicKind) => marks.some(mark => mark.is === 'deed' && mark.kind === kind)
    if (is('health')) return taken('health', part, items).map(msg_json => ({ kind: 'health', msg_json }))
    if (marks.some(mark => mark.is === 'medicine'))
      return taken('medication', part, items).map(msg_json => ({ kind: 'medication', msg_json }))
    if (kind === 'health' || kind === 'medication')
      return taken(kind, part, items).map(msg_json => ({ kind, msg_json }))
    const solid = foodNames.test(part) || (meatsIn(part).length && !/[奶汤液]/.test(part))
    const drunk = !solid && (drinkNames.test(part) || /ml|毫升|汤/i.test(part) || kind === 'drink')
    if (drunk) return [{ kind: 'drink', msg_json: drink(part, items) }]
    const name = plain(part, amountIn(part, 'g').said).replace(/^得.*|[了光完的]+$/g, '')
    const known =
      !name ||
      is('eat') ||
      marks.some(mark => mark.is === 'edible') ||
      meatsIn(name).length ||
      inCupboard(name, items, /./)
    if (!known) unknown.push(name)
    return known ? [{ kind: 'eat', msg_json: meal(part, items) }] : []
  })
  return { portions, unknown }
}
