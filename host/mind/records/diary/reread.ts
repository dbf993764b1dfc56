import type { Part, Reading } from '../../parts'
import type { Group } from '../../parts/groups'
import { clauseOf } from '../clauses'
import { heads } from './kinds'
import { linksIn } from './links'
import { overseenIn, type Overseen } from './overseen'
import { relabel } from './relabel'

const PIECES = /[颗粒根条片块]$/
const FED = /[吃喂舔啃尝嚼抢偷粮饭食罐肉鱼虾药屎拉便粑]|冻干|猫条|零食|餐/

/** What is counted or measured without a name: "七点半年糕40克" is a meal. */
const meal = /(?:克|g|罐|碗|勺|根|条|包|颗|粒|片|份|顿|坨|泡|毫升|ml)半?$/i
export function unnamed(text: string, { parts, together }: Reading, groups: readonly Group[]) {
  // "中午卡粮了没出来，七点补了80克": what was given instead belongs to no meal that failed.
  const isInstead = ({ at }: Part) => /[补喂倒加]了$/.test(text.slice(0, at))
  // "小黑40克布丁30克，年糕绝食" says what the others had.
  const isOfOther = (part: Part, head: Part) => {
    const [from, to] = clauseOf(text, part)
    return to <= head.at && parts.some(({ is, at }) => is === '谁' && at >= from && at < part.at)
  }
  const used = new Set(
    groups.flatMap(({ head, parts }) =>
      head.is === '没' ? parts.filter(part => !isInstead(part) && !isOfOther(part, head)) : parts,
    ),
  )
  // "吐毛球了，小黑，一根长条的"
  const isEaten = ({ at }: Part) => !/吐[^，,。]{0,6}(?:[，,][^，,。]{1,4})?[，,]?$/.test(text.slice(0, at))
  // "捡到一颗猫牙" and "驱虫药一粒" count no food, nor does "小小一颗" where nobody speaks of any.
  const isFood = ({ said, at, end }: Part) => {
    const isOther = parts.some(
      other =>
        (other.is === '' && other.at === end) ||
        (other.is === '况' && other.at < at && other.end > end) ||
        (other.is === '虫' && /[颗粒片]$/.test(said)),
    )
    return !PIECES.test(said) || (FED.test(text) && !isOther)
  }
  // "所以布丁0颗他10颗" only sums up.
  const sumsUp = (part: Part) => /(?<![\d.])0[颗根包粒个份克]/.test(text.slice(...clauseOf(text, part)))
  const free = parts.filter(
    part =>
      (part.is === '量' || part.is === '共') &&
      !used.has(part) &&
      meal.test(part.said) &&
      isEaten(part) &&
      isFood(part) &&
      !sumsUp(part),
  )
  // "吃了三顿，早上罐头中午冻干晚上粮" only says how many come.
  const isCount = ({ said, end }: Part) =>
    /^[两三四五2-5][顿餐次]$/.test(said) && parts.filter(({ is, at }) => is === '时' && at >= end).length > 1
  // "出了三顿，每顿15克" names one thing.
  const named = free.filter(part => !isCount(part) && (free.length < 2 || !/[顿次]$/.test(part.said)))
  // "布丁昨天40克，今天30克"
  const isOfNext = (part: Part, head: Part) => {
    const [, to] = clauseOf(text, part)
    const next = named.find(({ at }) => at > head.at)
    return (
      next !== undefined &&
      (part === next || (part.is === '时' && part.at > head.end && next.at >= part.end && next.at < to))
    )
  }
  return named.map((head): Group => ({
    head: { ...head, is: '量' },
    parts: parts.filter(
      part => part !== head && !heads.has(part.is) && !isOfNext(part, head) && together(head, part) > 0.5,
    ),
  }))
}

/** "早晚" and "早中晚" are several hours in one word. */
const HOURS = /^[早中晚]{1,2}$/
const joined = (parts: readonly Part[]) =>
  parts.reduce<Part[]>((all, part) => {
    const last = all.at(-1)
    if (last?.is === '时' && part.is === '时' && part.at === last.end && HOURS.test(last.said) && HOURS.test(part.said))
      Object.assign(last, { said: last.said + part.said, end: part.end })
    else all.push(part)
    return all
  }, [])

/** "肛门腺｜也挤了", "毛结｜终于打开了": what is left of a piece, where nothing else is told in it. */
function finish(part: Part, text: string, parts: readonly Part[]) {
  const [, to] = clauseOf(text, part)
  const rest = text.slice(part.end, to).replace(/[了的啊呢吧哈哦呀嘛啦噢哟咧咯]+$/, '')
  const isAlone = !parts.some(({ at, end }) => end > part.end && at < to)
  if (
    part.is === '况' &&
    !/\d$/.test(part.said) &&
    text.startsWith(part.said, part.at) &&
    isAlone &&
    /^[一-龥]{1,4}$/.test(rest)
  )
    Object.assign(part, { said: part.said + rest, end: part.end + rest.length })
}

/** Mends what the words around a part, or lists of words, know better. */
export function reread(text: string, { parts: read, together }: Reading, names: string[]): Reading & Overseen {
  // A name is nothing else.
  for (const part of read) if (names.includes(part.said)) Object.assign(part, { is: '谁', sure: 1 })
  for (const part of read) relabel(part, text, { parts: read, together })
  const found = overseenIn(text, read)
  const parts = joined([...Object.values(found).flat(), ...read].toSorted((a, b) => a.at - b.at))
  for (const part of parts) finish(part, text, parts)
  return { parts, together: linksIn(text, parts, found, together), ...found }
}
