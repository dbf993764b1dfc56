import type { StockItem } from '../../../api/stock'
import { readItems } from '../../stock/items'
import { dayAfter } from '../../core/time'
import { PIECE } from '../records/prices'
import { NUMBER, numberOf } from '../sentence/numbers'
import { FLAVOUR } from '../records/stock/tastes'
import { nameOf } from './days'
import type { Home } from './diary'

/** The longest piece that two texts share. */
export function shared(a: string, b: string) {
  let best = ''
  for (let from = 0; from < a.length; from++)
    while (from + best.length < a.length && b.includes(a.slice(from, from + best.length + 1)))
      best = a.slice(from, from + best.length + 1)
  return best
}

/** The items that a sentence means: by their class, narrowed down by name, or by name alone. */
export function itemsIn(text: string, items: StockItem[]) {
  const classes = new Set(items.flatMap(({ itembigclass, itemclass }) => [itemclass, itembigclass]))
  const named = [...classes].filter(name => name !== '默认' && text.includes(name))
  const inClass = items.filter(item => named.some(name => name === item.itemclass || name === item.itembigclass))
  const rest = named.reduce((left, name) => left.replaceAll(name, ' '), text)
  const fits = (among: StockItem[]) => {
    const sizes = among.map(({ itemname }) => shared(itemname, rest).trim().length)
    const most = Math.max(0, ...sizes)
    return most > 1 ? among.filter((_, index) => sizes[index] === most) : []
  }
  const narrowed = fits(inClass.length ? inClass : items)
  return narrowed.length ? narrowed : inClass
}

const DAY = 24 * 60 * 60_000
const LOOK_BACK = 60

/** For how many days an item will last, going by how fast it was used up lately. */
function lasts({ db, now }: Home, { item_id, stock_amount, using_amount }: StockItem) {
  const { used } = db.get<{ used: number }>(
    'SELECT coalesce(sum(count), 0) AS used FROM stock_use WHERE item_id = ? AND ended_at > ?',
    item_id,
    now - LOOK_BACK * DAY,
  )!
  return used ? Math.round(((stock_amount + using_amount) * LOOK_BACK) / used) : undefined
}

const dated = (day: number, today: string) => (day > 0 ? nameOf(String(day), today) : undefined)

/** What else is known of a thing, by how it is asked for. */
const facts: readonly [asked: RegExp, tell: (item: StockItem, home: Home, today: string) => string][] = [
  [/多少钱|什么价|啥价|价格|几块钱|最贵|最便宜/, ({ price }) => (price > 0 ? `每件${price / 100}元` : '没有写价格')],
  [/多重|[一每][袋包罐桶盒]多大/, ({ gram_weight }) => (gram_weight > 0 ? `每件${gram_weight}克` : '没有写重量')],
  [
    /生产|出厂/,
    ({ production_date }, _, today) => {
      const day = dated(production_date, today)
      return day ? `${day}生产` : '没有写生产日期'
    },
  ],
  [
    /(?:什么时候|啥时候|哪天|几号)(?:买|囤|入库|到货)/,
    ({ create_time }, { time }, today) => `${nameOf(time.day(create_time), today)}入库`,
  ],
  [
    /(?:拆|开封|打开|开)(?:的|了)/,
    ({ item_id }, { db, time }, today) => {
      const opened = db.get<{ at: number | null }>(
        'SELECT max(started_at) AS at FROM stock_use WHERE item_id = ? AND ended_at IS NULL',
        item_id,
      )?.at
      return opened ? `${nameOf(time.day(opened), today)}开的` : '没有记哪天开的'
    },
  ],
  [/牌子|品牌/, ({ details_msg }) => details_msg?.trademark || '没有写牌子'],
]

/** "还剩啥猫吃的", "都有什么药", "小黑的药够吃到几号" */
const wide: readonly [RegExp, RegExp][] = [
  // "小黑吃的那个药还有几天的量"
  [/(?:什么|啥|哪些|[的个])药(?![水膏])|药.{0,2}有(?:哪些|什么|啥)/, /药/],
  [/吃的|口粮/, /粮|食/],
]

/** Of "处方粮还有多少", other food is no answer. */
const KIND = /处方|泌尿|肠胃|皇家|肾/
const TASTE = new RegExp(`(?=..)${FLAVOUR}`, 'g')

/** Those of the things that are of the kind or the taste a question names, and what isn't there. */
function special(text: string, named: StockItem[], items: StockItem[]) {
  const [kind] = KIND.exec(text) ?? []
  const tastes = (text.match(TASTE) ?? []).filter(taste => taste.length > 1)
  const words = kind ? [kind] : [...new Set(tastes)]
  // "鸡肉味的猫条" asks for sticks, not for all that tastes of chicken.
  const bare = words.reduce((left, word) => left.replaceAll(word, ''), text).replace(/味儿?的?/g, '')
  const ofSort = words.length ? itemsIn(bare, items) : []
  const among = ofSort.length ? ofSort : named
  const has = ({ itemname, details_msg }: StockItem, word: string) =>
    itemname.includes(word.replace(/(?<=.)肉$/, '')) || !!details_msg?.eatmeatlist?.includes(word)
  const found = words.length ? among.filter(item => words.some(word => has(item, word))) : named
  const missing = among.length ? words.filter(word => !found.some(item => has(item, word))) : []
  return { found: found.length || kind ? found : among, missing: missing.map(word => `“${word}”`).join('、'), kind }
}

/** What owners call otherwise than packages do. */
const names: readonly (readonly [said: RegExp, written: string])[] = [
  [/眼药水?/g, '滴眼液'],
  [/耳漂|洗耳水/g, '洗耳液'],
  [/罐罐|湿粮/g, '罐头'],
  [/条条/g, '猫条'],
]

/** "主食罐和餐包分别剩多少" names two things, "鸡肉和牛肉的罐头" one. */
function namedIn(text: string, items: StockItem[]) {
  const pieces = new RegExp(FLAVOUR).test(text) ? [text] : [text, ...text.split(/[和跟与、]/).slice(0, -1)]
  const found = new Set(pieces.flatMap(piece => itemsIn(piece, items)))
  return items.filter(item => found.has(item))
}

const EXPIRES =
  /(?<!难)过期|临期|到期|快坏|坏了没|坏没坏|赶紧吃|先吃掉|尽快吃|(?:保质|有效)期.*(?:到|内|里|哪天|几号|啥时|什么时)|药.{0,3}还能[用吃]吗?$|[那这][瓶袋盒包支罐桶][^，,。]{0,8}还能用|能放到(?:几|什么时候|啥时候|哪)/
/** What asks for whatever there is: "下个月有什么要到期的". What is left of a question names a thing. */
const ANY =
  /过期|临期|到期|(?:保质|有效)期?|日期|坏|最[近先早]|[上下这本]个?(?:月|周|星期|礼拜)|[今明]年|近期|马上|赶紧|尽快|抓紧|家里?|柜子?里?|囤货?|东西|物品|用品|宠物|时候|什么|哪[个些种样天]?|几[个样种号月天]|有没有|上[次回]|提醒|检查|看看|告诉|[\d\s有没啥要快会都该的了吗呢呀吧查一下帮给我你它买那这瓶袋盒包支罐桶个件是还能用吃先掉扔得里在前一二两三四五几样间不过到内天月清理出来猫多久就为止之前放着]/g
const namesThing = (text: string) => {
  // "大宠爱还有没有啊，哪天过期来着"
  const clauses = text.split(/[，,。；;？?]/).filter(each => EXPIRES.test(each) || /还有没有|还有吗/.test(each))
  return (clauses.length ? clauses : [text]).some(clause =>
    clause
      .replace(ANY, ' ')
      .split(' ')
      .some(each => each.length > 1),
  )
}

/** "柜里都有啥", "库存" */
const ALL =
  /^(?:我们?|咱|家里?|柜子?里?|囤货?|库存|里|现在|目前|一?共|都|还|有|剩|囤|着|了|的|些|多少|几|样|种|什么|啥|哪些|东西|全部|所有|清单|帮|看|一下|给|列|出来|呢|吗|呀|啊|[，,。？?\s])+$/
const IN_STOCK = /柜|囤|库存|家/

/** "我数了还有十七袋，跟你那儿对得上不" */
const AGREES = new RegExp(`(${NUMBER})${PIECE}.*(?:对得上|对不对|对[吗吧]|对不上|一样[吗不])`)

/** "除了猫砂家里还有什么" */
const EXCEPT = /除了([^，,。]{1,10}?)(?:[以之]?外)?[，,\s]*(?:家里|柜子里|囤货里?)?还[有剩](?:什么|啥|哪些)/

/** "除了鸡肉味的罐头还有别的味儿吗" */
const OTHERS_OF = /除了([^，,。]{1,12}?)(?:[以之]?外)?[，,\s]*还有(?:没有)?(?:别|其他|其它)/

const expiry = (day: number, today: string) =>
  day < Number(today) ? `已经过期（${nameOf(String(day), today)}）` : `${nameOf(String(day), today)}到期`

interface Pick {
  title: string
  items: StockItem[]
  say: (item: StockItem) => string
  none: string
  /** What else there is to say beside the things themselves, and of each of them. */
  note?: string
  more?: (item: StockItem) => string
}

/** What of the cupboard a question is about; nothing when it isn't about the cupboard. */
export function pickItems(said: string, home: Home): Pick | undefined {
  // "主食罐跟零食罐到底有啥区别"
  if (/区别|差别|不同/.test(said)) return
  // "粮够不够"
  const text = names.reduce(
    (left, [called, written]) => left.replace(called, written),
    said.replace(/(?<![猫狗湿])[粮砂]/g, '猫$&'),
  )
  const today = home.time.day(home.now)
  const items = readItems(home.db, home.user.userId)
  // Vaccines expire, too, and so does deworming, but in the diary.
  if (EXPIRES.test(text) && !/疫苗|狂犬|三联|保险|预产|怀孕|[内外]驱(?!虫)|驱虫(?![药片滴])/.test(text)) {
    const soon = Number(dayAfter(today, 30))
    const meant = itemsIn(text, items)
    if (meant.length)
      return {
        title: '包装上的日期：',
        items: meant,
        say: ({ overdue_date: day }) => (day > 0 ? expiry(day, today) : '没有写到期的日子'),
        none: '',
      }
    if (namesThing(text)) return { title: '', items: [], say: () => '', none: '囤货里没有这样东西。' }
    return {
      title: '这些要先用，或者该扔了：',
      items: items
        .filter(item => item.stock_amount + item.using_amount > 0 && item.overdue_date > 0 && item.overdue_date <= soon)
        .toSorted((a, b) => a.overdue_date - b.overdue_date),
      say: ({ overdue_date: day }) => expiry(day, today),
      none: '家里的东西一个月内都不会过期。',
    }
  }
  if (ALL.test(text) && IN_STOCK.test(text)) {
    const left = items.filter(item => item.stock_amount + item.using_amount > 0)
    return {
      title: `家里一共囤着${left.length}种东西：`,
      items: left,
      say: ({ stock_amount, using_amount }) =>
        [stock_amount && `${stock_amount}件`, using_amount && `${using_amount}件在用`].filter(Boolean).join('，'),
      more: () => '',
      none: '囤货里还没有东西。',
    }
  }
  const [, but] = EXCEPT.exec(text) ?? []
  const [, one = ''] = OTHERS_OF.exec(text) ?? []
  const known = special(one, itemsIn(one, items), items).found
  // "除了阳台那两包，还有别的猫砂吗" names the thing behind.
  if (known.length) {
    const others = items.filter(
      item =>
        !known.includes(item) &&
        (!/味|牌|款|[别他它]的?种/.test(text) || known.some(each => each.itemclass === item.itemclass)),
    )
    const say = ({ stock_amount }: StockItem) => `${stock_amount}件`
    return { title: '还有这些：', items: others, say, more: () => '', none: '囤货里没有别的了。' }
  }
  const named = but ? items.filter(item => !itemsIn(but, items).includes(item)) : namedIn(text, items)
  // "罐头剩几个，要不要补货" asks of one thing.
  if (
    !/剩多少|还有多少/.test(text) &&
    (!named.length || /什么|啥|哪些/.test(text)) &&
    /补(?:点|些)?什么|补货|[该要得]买|买(?:点|些)?什么|缺(?:点|些)?(?:什么|啥|货)|用完了什么|(?:什么|啥|哪些).{0,3}(?:[用吃]完|没了|见底)|快(?:[用吃]完|没了|见底)的/.test(
      text,
    )
  )
    return {
      title: '这些没有库存了：',
      items: items.filter(item => !item.stock_amount),
      say: ({ using_amount }) => (using_amount ? '只剩正在用的' : '已经用完'),
      none: '家里样样都有库存，暂时不用买。',
    }
  if (!/还有|还剩|剩多少|库存|够|囤|家里有(?!人)|有没有|有多少|(?<![吃喝喂用玩拉尿].{0,5})[几多]少/.test(text)) return
  const [, sorts] = (!named.length && wide.find(([asked]) => asked.test(text))) || []
  const meant = sorts ? items.filter(({ itembigclass }) => sorts.test(itembigclass)) : named
  const { found, missing, kind } = special(text, meant, items)
  if (kind && meant.length && !found.length)
    return { title: '', items: [], say: () => '', none: `囤货里没有写着${missing}的东西。` }
  if (!found.length && !/库存|囤|家里(?!有人)/.test(text)) return
  const [, fact] = facts.find(([asked]) => asked.test(text)) ?? []
  function more(item: StockItem) {
    if (fact) return fact(item, home, today)
    const [, counted] = AGREES.exec(text) ?? []
    if (counted)
      return `囤货里写着${item.stock_amount}件，${numberOf(counted) === item.stock_amount ? '对得上' : '对不上，点开它就能改'}`
    const wonders = /够|多久|几天|撑/.test(text)
    // "袋子快见底了": what is in use won't last.
    const isLow = /见底|快(?:没了|吃完|用完)/.test(text)
    const days = wonders && lasts(home, isLow ? { ...item, using_amount: 0 } : item)
    const using = item.using_amount ? `另有${item.using_amount}件在用` : ''
    const last = days ? `照最近的用量大约够${days}天` : wonders && item.stock_amount ? '用得还少，算不出够几天' : ''
    // "够不够三只再用一次"
    const [, before, after = before] = LASTS.test(text) ? [] : (AMONG.exec(text) ?? [])
    const among = after?.replace('仨', '三').replace('俩', '两')
    const enough = among ? `${among}只各一件，${item.stock_amount < numberOf(among) ? '不' : ''}够` : ''
    return [using, enough || last].filter(Boolean).join('，')
  }
  return {
    title: (missing && `没有写着${missing}的，`) + (fact ? '囤货里写着：' : '家里还有：'),
    items: found,
    say: item => (fact ? more(item) : [`${item.stock_amount}件`, more(item)].filter(Boolean).join('，')),
    note: missing && `没有写着${missing}的。`,
    more,
    none: !items.length
      ? '囤货里还没有东西。'
      : /什么|啥|哪些|东西|全部/.test(text)
        ? `家里一共囤着${items.length}种东西，想问哪一种？`
        : '囤货里没有这样东西。',
  }
}

const AMONG = /够.*?([两三四五仨俩])只|([两三四五仨俩])只.*够/
/** "够三只吃到下礼拜不" asks for how long. */
const LASTS = /到|久|撑|几?天|周|礼拜|星期|月/
const MOST = 12

/** Those that are called so, if there are any. */
export function findItems(name: string, home: Home) {
  const picked = pickItems(`${name}还有多少`, home)
  return picked && !picked.note ? picked.items : []
}

/** What to say where the things themselves are shown, with how many there are and their price. */
export function noteOnCupboard({ items, say, none, note = '', more = say }: Pick) {
  if (!items.length) return none
  const lines = items.slice(0, MOST).flatMap(item => (more(item) ? `${item.itemname}：${more(item)}` : []))
  return [note, ...lines].filter(Boolean).join('\n')
}

export function tellCupboard(text: string, home: Home) {
  const picked = pickItems(text, home)
  if (!picked?.items.length) return picked?.none
  const lines = picked.items.slice(0, MOST).map(item => `- ${item.itemname}：${picked.say(item)}`)
  const rest = picked.items.length > MOST ? ['', '其余的在“囤货”里。'] : []
  return [picked.title, '', ...lines, ...rest].join('\n')
}
