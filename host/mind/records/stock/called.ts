import type { Part, Place } from '../../parts'
import { BRAND } from './brands'
import { SIZE } from './sizes'
import { FLAVOUR, SORT, TASTED, isTaste } from './tastes'

/** "金枪鱼加蟹肉" is one taste. */
const TASTES = `(?:豆腐|${FLAVOUR}(?:[加和配拼]?${FLAVOUR})*)`
/** "不含牛肉的" */
const NOT = '(?<!(?:不[含吃要是加]|没有?|无|别|除了?)[^，,。；;\\s]{0,2})'
const TASTE = new RegExp(
  `${NOT}(?:${TASTES}(?=${TASTED})|${TASTES}(?=的(?:$|[，,。；;\\s]))|(?<=[，,\\s])${TASTES}(?=$|[，,。；;\\s])|原味)`,
  'g',
)
/** "在盒马买的" tells where it was bought. */
const MAKER = new RegExp(`(?<![在从去搁])${BRAND}(?<!盒马(?=(?:鲜生|上|里|超市)?(?:买|下单|抢|囤|送)))`, 'g')

/** What stands beside the things of a sentence and tells more of one: "两个罐头 牛肉的", "渴望的猫粮". */
function besides(text: string, pattern: RegExp, head: Place, names: readonly Place[]) {
  return [...text.matchAll(pattern)].flatMap(({ 0: said, index }) => {
    const end = index + said.length
    if (names.some(name => name.at < end && name.end > index)) return []
    const next = names.find(({ at }) => at >= end)
    const joins = next && /^(?:味儿?|口味|家|牌)?的?$/.test(text.slice(end, next.at))
    const owner = joins ? next : (names.findLast(name => name.end <= index) ?? next)
    return owner === head ? said : []
  })
}

/** "猫包的带子", "疫苗本套了个壳": a part isn't the whole. */
const PIECE_OF = /^(?:的|套了个?)?(壳|套子?(?![装餐])|带子|盖子?|滤[芯网]|罩子?|垫子?)/

/** "自动饮水机" and "滤芯" where they stand side by side */
export const isPieceOf = (text: string, whole: Place, piece: Place) =>
  piece.at >= whole.end && piece.at - whole.end < 2 && PIECE_OF.test(text.slice(whole.end, piece.end))

const MEAT = /[肉鱼虾胸]$/

/** Of "两袋盒马猫粮" and "阿飞和巴弟猫砂", who made it is told whole, wherever its thing or a count seemed to begin or end. */
export function withWholeMakers(text: string, parts: Part[]) {
  for (const { 0: said, index } of text.matchAll(MAKER)) {
    const end = index + said.length
    for (const part of parts) {
      if (part.is === '名' && part.at > index && part.at < end) part.said = text.slice(index, part.end)
      // "[麦富迪弗列]加特猫粮"
      if (part.is === '名' && part.end > index && part.end < end) {
        part.end = end + (new RegExp(`^(?:${SORT.source})`).exec(text.slice(end))?.[0].length ?? 0)
        part.said = text.slice(part.at, part.end)
      }
      if (part.is === '数' && part.at < index && part.end > index)
        Object.assign(part, { said: text.slice(part.at, index), end: index })
    }
  }
  return parts
}

/** What a food for the ill is against: "处方粮 泌尿的", "处方罐头i/d" */
const AGAINST = /(?:泌尿|肠胃|肠道|肾脏?|低敏|皮肤|糖尿|减重)(?:道|系统)?|[a-z]\/d/gi

/** The whole name of a thing, also where its maker, its taste and its size are told beside it. */
export function nameOf(text: string, head: Part, names: readonly Part[], count = '') {
  // "买成狗粮", "入库猫粮"
  const said = head.said
    .replace(/^(?:打折|特价|便宜|入库|囤了?|买了?|进(?!口)了?)(?=.{2})/, '')
    // "冻干桶装的"
    .replace(text[head.end] === '装' ? /(?<=..)[包袋罐盒瓶桶箱]$/ : '', '')
  const [own = ''] = new RegExp(`^${BRAND}`).exec(said) ?? []
  const [maker = own] = new RegExp(BRAND).test(said) ? [] : besides(text, MAKER, head, names)
  // "金枪鱼的罐头"
  const rest = said.slice(own.length).replace(new RegExp(`^(${TASTES}${TASTED}?)的(?=.)`), '$1')
  const isTasted = new RegExp(FLAVOUR).test(rest)
  const taste = isTasted ? '' : [...new Set(besides(text, TASTE, head, names))].join('').replace(/[加和配拼]/g, '')
  // "三罐蓝氏，羽衣鸡胸肉的", "巅峰两罐", "24罐金枪鱼的"
  const sort = (maker ? !rest || MEAT.test(rest) : isTaste(rest)) && count.endsWith('罐') ? '罐头' : ''
  const [size = ''] = /[大中小]号/.test(said) ? [] : besides(text, SIZE, head, names)
  const against = said.includes('处方') ? besides(text, AGAINST, head, names).join('') : ''
  const [, piece = ''] = PIECE_OF.exec(text.slice(head.end)) ?? []
  return maker + taste + against + rest + sort + piece + (size && ` ${size}`)
}

const ANY_TASTE = new RegExp(`${NOT}${FLAVOUR}(?!过敏)`, 'g')
/** "再来一罐猫尾草味的", of which nobody has heard */
const OTHER_TASTE =
  /(?<=[一二两三四五六七八九十\d][包罐盒袋瓶支])(?!.{0,2}[无除去没异臭有])[^\s，,。；;\d]{2,4}(?=味儿?的?(?:$|[\s，,。；;]))/g
/** Tastes that no name has kept. Somebody may be allergic to one. */
export const tastesLost = (text: string, names: readonly string[]) =>
  [...(text.match(ANY_TASTE) ?? []), ...(text.match(OTHER_TASTE) ?? [])].filter(
    taste => taste.length > 1 && !names.some(name => name.includes(taste.replace(/(?<=.)肉$/, ''))),
  )

/** "麦富迪鸡肉冻干" and "买了猫粮，一袋渴望" name one thing: who made it is none by itself. */
export function withoutMakers(parts: Part[]) {
  const names = parts.filter(({ is }) => is === '名')
  const isMaker = ({ said }: Part) => new RegExp(`^${BRAND}$`).test(said)
  const [maker] = names.filter(isMaker)
  const others = names.filter(name => !isMaker(name))
  const isJoined = maker && others.some(({ at, end }) => at === maker.end || end === maker.at)
  // "猫砂两包，渴望一袋" are two.
  const counts = parts.filter(({ is }) => is === '数')
  return maker && others.length && (isJoined || (others.length === 1 && counts.length < 2))
    ? parts.filter(part => part !== maker)
    : parts
}
