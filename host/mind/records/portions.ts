import type { BasicKind, Slot } from '../../../api/diary'
import type { StockItem } from '../../../api/stock'
import { drinks, food, medicines, supplements } from '../../lists/daily'
import { itemsIn } from '../home/cupboard'
import { marksIn, type Mark } from '../sentence/marks'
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
  const found = inCupboard(name, items, /食|粮|罐|餐|冻干/)
  // "煮了鸡胸" isn't the "鸡胸肉冻干" that lies there.
  const [form = ''] = /冻干|罐|条|粮|餐包|肉干/.exec(found) ?? []
  const item =
    (name.includes(form) && found) ||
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

/** How food gets into a cat. What is said before that verb can be the food, too: "猫粮吃了30g". */
const EATS =
  /(?:偷|只|就|又|都|也|没怎么)*(?:吃|喝|喂|舔|啃|炫|嚼|尝|干掉|干(?=了)|造(?=了)|推(?=了)|旋(?=了)|抿|灌|加餐)(?:了|过|完|掉|光|着|到|下|进|的是|上|起)*|^(?:给?它*)?(?:开|拆|倒|加|放|来|要|给|煮|拌|泡|分|弄|整|搞|盛|挖|撒|冲|添|奖励)(?:了|好|上)+|(?:来|开|拆|倒|加|放|给|弄|整|搞|盛|挖|添|冲|泡|煮|拌|分)(?:了|上)(?=\s*[一半两几点\d])/g
/** What else can happen with food and water. */
const HAPPENS =
  /吐|呕|流|漏|[买剩洒翻藏埋擦洗刷换扔]|倒掉|(?:医生|大夫|他|她).{0,4}[说让叫]|[让叫要该]多|多[吃喝]|建议|忌/
/** Somebody got it: they ate or drank, or it only stands there with how much it was. */
export const isGiven = (text: string) =>
  !/(?:医生|大夫).{0,4}[说让叫]|[让叫要该]多[吃喝]/.test(text) &&
  (text.search(EATS) >= 0 ||
    (/[滴点涂抹敷喷打上擦](?:了|过|完|上|$)/.test(text) && marksIn(text).some(({ is }) => is === 'medicine')) ||
    (!HAPPENS.test(text) && !/没|不|是/.test(text) && strangeIn(text).length < 5))

/** What is left without things and amounts: a brand at most, where nobody says that it was eaten. */
function strangeIn(text: string) {
  let rest = text
  for (const { is, at, end } of marksIn(text))
    if (is !== 'verb' && is !== 'turn') rest = rest.slice(0, at) + ' '.repeat(end - at) + rest.slice(end)
  const strange = (said: string) =>
    said
      .replace(EVERY, '')
      .replace(MUCH, '')
      .replace(/[了的个点些又还再\s]/g, '')
  const end = Math.max(0, ...marksIn(text).map(mark => (isThing(mark) ? mark.end : 0)))
  // A brand stands before it: "鸡肉条骗的" is no meal.
  return strange(rest.slice(end)).length > 1 ? text : strange(rest)
}

/** What doesn't tell what it was. */
const JOINTS =
  /^(?:[了的个些把都也又还再就只才给它俩仨们又在是让被从用拿和跟着地约大小一]|刚刚?|总共|一共|另外|外加|还有|全部|所有|(?:三|两|几)?[个只]?(?:崽|娃|主子)|人|赶紧|顺便)+|(?:[了的呢吧啊呀哦啦哈嘛都也又就着个给一]|分着?|后|而已|左右)+$/g
const EVERY =
  /(?:俩|仨|[两二三四五六]只)(?=各|都|每|一人|分|平分|一起|吃)|(?:各自|分别|各|每只|每人|一人|一只|每个)(?=\s*(?:[来给喂分冲倒放开]了?)?\s*(?:[大小]?\d|[一二两三四五六七八九十半]))/g

/** "一点", "几口" and "80" are amounts, too. */
const MUCH = new RegExp(`${AMOUNT.source}|一?点点?(?=[^心])|一些|少许|几[口粒颗片根块勺]|(?<![\\d.])\\d{1,3}$`, 'gi')

/** Something to eat, drink or take. */
const isThing = (mark: Mark) => mark.is === 'deed' || mark.is === 'medicine' || mark.is === 'edible'

interface Piece {
  amount: string
  name: string
  /** Stands before the verb, where also those stand who did it. */
  before?: boolean
}

/** "两勺猫粮一根猫条" and "猫粮30g罐头一个" are two things each; "85g的罐头一个" is one. */
function piecesIn(text: string): Piece[] {
  const eaten = text.replace(EVERY, ' ').replace(EATS, '\0')
  const verb = eaten.indexOf('\0')
  let at = 0
  const tokens = eaten.split(/(、|和|跟|以及|还有|加上|外加|\0|[\s+，,])/).flatMap((part, index) => {
    const before = at < verb
    at += part.length
    if (index % 2) return []
    const found: { amount?: string; name?: string; before?: boolean }[] = []
    let from = 0
    const name = (said: string) => {
      // "鸡胸没放盐" is chicken.
      const end = Math.max(0, ...marksIn(said).map(mark => (isThing(mark) ? mark.end : 0)))
      const rest = (end ? said.slice(0, end) : said).replace(JOINTS, '').trim()
      // "晚饭吃了30g粮" names the food, too.
      if (rest && !/^[早中午晚]*[饭餐]$|^夜宵$/.test(rest)) found.push({ name: rest, before })
    }
    for (const { 0: amount, index } of part.matchAll(MUCH)) {
      name(part.slice(from, index))
      found.push({ amount })
      from = index + amount.length
    }
    name(part.slice(from))
    return found
  })
  const ahead = tokens.findIndex(({ amount }) => amount) < tokens.findIndex(({ name }) => name)
  const pieces: Piece[] = []
  let waiting = ''
  for (const { amount, name, before } of tokens) {
    const last = pieces.at(-1)
    if (name) {
      pieces.push({ name, amount: waiting, before })
      waiting = ''
    } else if (last && (!ahead || !last.amount)) last.amount += amount
    else waiting += amount
  }
  if (waiting && pieces.length) pieces.at(-1)!.amount += waiting
  return pieces.length ? pieces : [{ name: '', amount: waiting }]
}

/** A diary takes a number as it comes. */
const ROUGHLY = /差不多|大概|大约|约莫|估计|将近|左右|约(?=\d)|平时.*$|(?:没有?|不|少)[放加][盐油糖调料]+|无盐/g

/** What was eaten, drunk and taken, each by itself; and what nobody can tell what it is. */
export function portionsIn(said: string, kind: BasicKind, items: StockItem[]) {
  const unknown: string[] = []
  const text = said.replace(ROUGHLY, '').replace(/(?<=[吃喝])得.*$/, '')
  const pieces = piecesIn(text)
  const isKnown = (name: string) =>
    marksIn(name).some(isThing) || meatsIn(name).length > 0 || inCupboard(name, items, /./) !== ''
  const after = pieces.filter(({ name, before }) => !before || isKnown(name))
  const portions = (after.length ? after : [{ name: '', amount: '' }]).flatMap(({ name, amount: much }): Portion[] => {
    const amount = /^\d+$/.test(much) ? much + (kind === 'drink' ? 'ml' : 'g') : much
    const part = amount + name
    const marks = marksIn(name)
    const is = (kind: BasicKind) => marks.some(mark => mark.is === 'deed' && mark.kind === kind)
    const given = is('health') ? 'health' : marks.some(mark => mark.is === 'medicine') ? 'medication' : kind
    if (given === 'health' || given === 'medication') {
      const known = is('health') || marks.some(mark => mark.is === 'medicine')
      return known ? taken(given, part, items).map(msg_json => ({ kind: given, msg_json })) : []
    }
    const solid = foodNames.test(part) || (meatsIn(part).length && !/[奶汤液]/.test(part))
    const drunk = !solid && (drinkNames.test(part) || /ml|毫升|汤/i.test(part) || kind === 'drink')
    if (name && !isKnown(name)) {
      unknown.push(name)
      return []
    }
    return drunk ? [{ kind: 'drink', msg_json: drink(part, items) }] : [{ kind: 'eat', msg_json: meal(part, items) }]
  })
  return { portions, unknown }
}
