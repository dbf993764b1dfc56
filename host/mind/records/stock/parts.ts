import type { Part, Reading } from '../../parts'
import { NUMBER } from '../../sentence/numbers'
import { clauseOf } from '../clauses'
import { PIECE } from '../prices'
import { belonging } from './belonging'
import { isPieceOf, withoutMakers, withWholeMakers } from './called'
import { BRAND } from './brands'
import { counted } from './counted'
import { isSort, isTaste } from './tastes'

/** What tells of a thing, without naming it. */
const ABOUT = new Set(['数', '每', '规', '价', '单', '期', '产', '保'])
const certain = { sure: 1, chance: () => 1 }
const CAME = '(?:买|囤|补|收到|抢到|翻出|找出|[拿带]回来?)了?'
const WENT = '[扔送拆倒给完没光]|[用吃喝喂开][了掉]'
const COUNTED = new RegExp(`^(?:.*${CAME})?(${NUMBER}${PIECE})((?:(?!${WENT}).)+)$`)
/** "两袋猫粮" by itself came in, and so did "囤了两支驱跳蚤的滴剂": nothing says that it went. */
function split(part: Part): Part[] {
  // "盒马猫粮"
  if (part.is === '出' && isSort(part.said)) return [{ ...part, is: '名' }]
  const [, count, name] = (part.is === '出' && COUNTED.exec(part.said)) || []
  if (!count || !name) return [part]
  const middle = part.end - name.length
  return [
    { ...part, is: '数', said: count, at: middle - count.length, end: middle },
    { ...part, is: '名', said: name, at: middle },
  ]
}

const MADE = new RegExp(`(${BRAND}[^\\s，,。；;\\d一二两三四五六七八九十半]*)\\s*(${NUMBER}${PIECE})?`)
/** "爱肯拿草原盛宴一袋", "希尔思k/d两袋": a sort that nobody marked, known by who makes it. */
function byMaker(text: string, parts: Part[]): Part[] {
  const [said, name = '', count] = MADE.exec(text) ?? []
  if (!said || parts.some(({ is }) => is !== '出' && !ABOUT.has(is)) || new RegExp(WENT).test(text)) return parts
  const at = text.indexOf(said)
  const end = at + said.length
  const part = (is: string, said: string, at: number): Part => ({ is, said, at, end: at + said.length, ...certain })
  const rest = parts.filter(other => other.is !== '出' && (other.end <= at || other.at >= end))
  return [...rest, part('名', name, at), ...(count ? [part('数', count, end - count.length)] : [])]
}

/** "里面牛肉和三文鱼都有" */
const MIXED = new RegExp(`^(?:(?!${NUMBER}${PIECE}).){0,8}(?:都有|混|双拼)`)

/** A taste by itself, told of the thing before it: "一包冻干，鹌鹑的", "鸡肉味的", "罐头两个，牛肉". */
function withTastes(text: string, parts: Part[]) {
  for (const [index, part] of parts.entries()) {
    const before = parts.slice(0, index).findLast(({ is }) => is === '名')
    const [from, to] = clauseOf(text, part)
    const isMixed = MIXED.test(text.slice(part.end, to))
    const isAlone = isTaste(part.said) && (isMixed || (from === part.at && to === text.length))
    const isOfBefore = part.said.endsWith('味') || (text[part.end] === '的' && part.said.length < 4) || isAlone
    // "金枪鱼加蟹肉的"
    const all = text.slice(part.at, to).replace(/的$/, '')
    const mixed = isTaste(all) ? all.replace(/[加和配拼]/g, '') : ''
    if (part.is === '名' && before && !isTaste(before.said) && (isOfBefore || mixed)) {
      part.is = '味'
      before.said = (mixed || part.said) + before.said
    }
  }
  return parts
}

/** "自动饮水机的滤芯" is one thing, where both were marked. */
function withoutWholes(text: string, parts: Part[]) {
  const wholes = parts.filter(part => {
    const piece = parts.find(other => other.is === '名' && other !== part && isPieceOf(text, part, other))
    if (part.is !== '名' || !piece) return false
    piece.said = part.said + piece.said
    return true
  })
  return parts.filter(part => !wholes.includes(part))
}

/** "罐头", "药" and "36块" are what they seem. */
const isPlain = ({ is, said }: Part) =>
  (is === '名' && (isSort(said) || isTaste(said) || said.endsWith('药'))) ||
  (is === '价' && new RegExp(`^${NUMBER}(?:元|块钱?)$`).test(said))

/** What is what in a sentence about supplies; `others` look like it, and came with nothing. */
export function readParts(text: string, marked: Reading) {
  const parts = byMaker(text, marked.parts.length === 1 ? marked.parts.flatMap(split) : marked.parts)
  for (const part of parts) {
    // "原味的"
    if (part.is === '名' && /^..+的$/.test(part.said))
      Object.assign(part, { said: part.said.slice(0, -1), end: part.end - 1 })
    // "鸡胸肉五块装冰箱了"
    if (part.is === '价' && /^[一二两三四五六七八九十\d]块$/.test(part.said) && text[part.end] === '装') part.is = '数'
    // "保质期到2028年"
    if (part.is === '保' && /20\d\d年/.test(part.said)) part.is = '期'
    // "5号的电池"
    if ((part.is === '产' || part.is === '期') && /^[57]号$/.test(part.said) && text.includes('电池')) part.is = ''
    // "1-4月龄的奶糕"
    if ((part.is === '产' || part.is === '期') && text[part.end] === '龄') part.is = ''
    // "湿巾八十抽的四包"
    const [sheets = ''] =
      part.is === '价' || part.is === '单' ? (/^\s*[抽片张粒颗]/.exec(text.slice(part.end)) ?? []) : []
    if (sheets) Object.assign(part, { is: '每', said: part.said + sheets.trim(), end: part.end + sheets.length })
    // "十块钱的鸡肝"
    if (part.is === '数' && part.said.endsWith('块') && text[part.end] === '钱') part.is = '价'
    // "速诺50mg的一盒"
    if (part.is === '每' && /(?:mg|毫克)$/i.test(part.said)) part.is = '规'
    if (isPlain(part)) part.sure = 1
    // "有效期写的2028.05" is no price.
    if (/^20\d\d[.年/-]\d/.test(part.said)) part.is = part.is === '产' ? '产' : '期'
    // "2027.08到期 39.9"
    if (
      part.is === '期' &&
      /^\d+(?:\.\d)?$/.test(part.said) &&
      parts.some(other => other !== part && other.is === '期')
    )
      part.is = '价'
    // "85g×24"
    if ((part.is === '价' || part.is === '单') && /[x×*]\s*$/i.test(text.slice(0, part.at)))
      Object.assign(part, { is: '数', said: `${part.said}个`, sure: 1 })
  }
  // "冻干5包，鸡胸肉10块"
  const isCounted =
    parts.some(({ is }) => is === '数') && parts.filter(({ is }) => is === '价' || is === '单').length === 1
  for (const part of parts)
    if (isCounted && part.is === '价' && /^\d+块$/.test(part.said) && /[肉排鱼饼]$/.test(text.slice(0, part.at)))
      part.is = '数'
  const told = counted(text, withTastes(text, withoutWholes(text, withoutMakers(withWholeMakers(text, parts)))))
  // Where there is one thing, all is told of it.
  const names = told.parts.filter(({ is }) => is === '名')
  const together = belonging(text, names, marked.together)
  return { ...told, names, marked: parts, reading: { parts: told.parts, together } }
}
