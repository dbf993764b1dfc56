import type { Part, Reading } from '../parts'
import type { Group } from '../parts/groups'
import { marksIn } from '../sentence/marks'
import { isGame } from './events'
import { isBare, kinds } from './kinds'
import { isUndone } from './undone'

/** What names a thing, or says that it was none. */
export const heads = new Set([...Object.keys(kinds), '没', '后', '问'])

/** What is counted or measured without a name: "七点半年糕40克" is a meal. */
const meal = /(?:克|g|罐|碗|勺|根|条|包|颗|顿|坨|泡|毫升|ml)$/i
export function unnamed({ parts, together }: Reading, groups: readonly Group[]) {
  const used = new Set(groups.flatMap(({ parts }) => parts))
  const free = parts.filter(part => (part.is === '量' || part.is === '共') && !used.has(part) && meal.test(part.said))
  return free.map((head): Group => ({
    head: { ...head, is: '量' },
    parts: parts.filter(part => part !== head && !heads.has(part.is) && together(head, part) > 0.5),
  }))
}

/** "有点软便" is as good as a look at the litter. */
const litterIn = (text: string) =>
  marksIn(text).some(mark => mark.is === 'deed' && mark.kind === 'pupuniao')
    ? /尿/.test(text)
      ? '尿'
      : '便'
    : undefined

/** No note should lose it. */
const STOOL = /拉肚子|拉稀|腹泻|便血|软便/g

/** "给仨猫都梳了毛，除了布丁" tells of two. */
export const isExcept = (text: string, { at, said }: Part) => said.startsWith('除') || /除了?$/.test(text.slice(0, at))

/** What a vet says to do at home. */
const CURE = /^[滴吃涂喷抹上休]/

/** Where the words begin and end, up to the next comma or space, in which a part stands. */
export function clauseOf(text: string, { at, end }: Part): [from: number, to: number] {
  const [before = ''] = /[^，,。；;\s]*$/.exec(text.slice(0, at)) ?? []
  const [after = ''] = /^[^，,。；;\s]*/.exec(text.slice(end)) ?? []
  return [at - before.length, end + after.length]
}

/** Where the words begin that tell of a thing, if they give it to each cat; otherwise -1. */
export function eachIn(text: string, part: Part) {
  const [from] = clauseOf(text, part)
  return /每[只个人]|一人[一半两\d]|各[一半两\d开喂给]/.test(text.slice(from, part.at)) ? from : -1
}

const FOR_ALL = /全|都|一人[一半两\d]|每[只个人]/

/** What a part is, where lists or the words around it know better. */
function relabel(part: Part, text: string, { parts, together }: Pick<Reading, 'parts' | 'together'>) {
  const belongsTo = (isHead: (other: Part) => boolean) =>
    parts.some(other => isHead(other) && together(part, other) > 0.5)
  const { said } = part
  if (part.is === '况') {
    const isStool =
      !belongsTo(({ is }) => heads.has(is)) ||
      /[拉尿]了?$/.test(text.slice(0, part.at)) ||
      /^(?:拉|[软稀]便)/.test(said)
    // "刚铲完屎，都正常" tells of both.
    const scoops =
      /铲/.test(said) && /正常|挺好|没问题/.test(text) && !parts.some(({ is }) => is === '便' || is === '尿')
    const litter =
      scoops || /[那这]坨$/.test(text.slice(0, part.at))
        ? '便'
        : said.length < 6 && isStool
          ? litterIn(said)
          : undefined
    if (litter) Object.assign(part, { is: litter, sure: 1 })
    else if (isGame(said.replace(/^去/, ''))) part.is = '玩'
    else if (/铲/.test(said) && /[屎砂盆便粑]/.test(said)) Object.assign(part, { is: '洗猫砂盆', sure: 1 })
  }
  const clause = text.slice(...clauseOf(text, part))
  // Who only fills the bowl drinks nothing, and who scoops changes no litter.
  if (part.is === '喝' && !/[喝饮舔]/.test(text) && /[换加添倒兑]/.test(clause)) part.is = '况'
  if (part.is === '换猫砂' && /铲/.test(clause) && !/[换倒]/.test(clause)) part.is = '洗猫砂盆'
  // "布丁只剪了前爪"
  if (part.is === '没' && said.startsWith('只剪') && /指甲/.test(text)) Object.assign(part, { is: '剪指甲', sure: 1 })
  // "开了眼药水，滴一周" is what the vet said.
  if (part.is === '后' && CURE.test(said) && parts.some(({ is, at }) => is === '病' && at < part.at)) part.is = '况'
  // Lists vouch for what can hardly be anything else.
  const isListed = marksIn(said).some(mark => mark.is === 'deed' && mark.kind === kinds[part.is])
  const wipes = part.is === '擦眼屎' && /擦/.test(text)
  const isMeal = (part.is === '吃' || part.is === '喝') && isBare(said) && belongsTo(({ is }) => is === '量')
  if (isListed || wipes || isMeal || (part.is === '病' && /医院|诊所|看病|复查/.test(said))) part.sure = 1
  if (isUndone(text, part)) part.is = '没'
}

/** Mends what the words around a part, or lists of words, know better. */
export function reread(text: string, { parts: read, perhaps, together }: Reading): Reading {
  const overseen = [...text.matchAll(STOOL)].flatMap(({ 0: said, index: at }): Part[] => {
    const end = at + said.length
    const known = read.some(part => part.at < end && part.end > at)
    return known || /[没不]$/.test(text.slice(0, at)) ? [] : [{ is: '便', at, end, said, sure: 1, chance: () => 1 }]
  })
  const parts = [...read, ...overseen].toSorted((a, b) => a.at - b.at)
  for (const part of read) relabel(part, text, { parts: read, together })
  /** "大宠爱滴上了，布丁没滴" tells of all but her, however near she stands. */
  const refuses = (name: Part, head: Part) =>
    name.is === '谁' &&
    head.is in kinds &&
    head.at < name.at &&
    parts.some(({ is, at }) => is === '没' && at === name.end)
  /** "两坨大的四个尿团" are of two kinds. */
  const isStool = ({ is, said, at, end }: Part) =>
    !/尿[了过]?$/.test(text.slice(0, at)) && is === '量' && said.endsWith('坨') && !/^大?的?尿/.test(text.slice(end))
  const isForgotten = ({ end }: Part) => /^[^，,。；;！\s]{0,4}(?:忘|没[吃喂滴打])/.test(text.slice(end))
  /** "早晚各半片，今天都喂了" is one day. */
  const isToday = ({ is, said }: Part) => is === '时' && /^今[天日儿](?:第.{1,3}[天次])?$/.test(said)
  const isNameless = (from: number, to: number) => !parts.some(({ is, at }) => is === '谁' && at >= from && at < to)
  return {
    parts,
    perhaps,
    together(one, other) {
      if (one.is === '时' && other.is === '时' && (isToday(one) || isToday(other))) return 1
      if (one.is === '谁' && other.is === '谁' && (isExcept(text, one) || isExcept(text, other))) return 1
      const [first, last] = one.at < other.at ? [one, other] : [other, one]
      // "复查了，开了眼药水，滴一周"
      if (first.is === '病' && last.is === '况' && CURE.test(last.said)) return 1
      // "耳朵都洗过了 年糕那只黑乎乎的" is of all, and the rest of one.
      const [from, to] = clauseOf(text, first)
      // So is "一人一根猫条，年糕多偷吃了一根".
      const isOfAll = FOR_ALL.test(text.slice(from, to)) && isNameless(from, to)
      if (first.is in kinds && last.is === '谁' && last.at >= to && isOfAll) return 0
      // "早饭布丁40克…，晚上每只再来一条猫条" is for all.
      if (first.is === '谁' && last.is in kinds && eachIn(text, last) > first.at) return 0
      // "两根便便"
      if (first.is === '量' && last.is in kinds && first.end === last.at) return 1
      if ((isStool(first) && last.is === '尿') || (isStool(last) && first.is === '尿')) return 0
      // It goes with the last name and hour before it.
      if (overseen.includes(first)) return 0
      if (overseen.includes(last))
        return '谁时'.includes(first.is) && first === parts.findLast(({ is, at }) => is === first.is && at < last.at)
          ? 1
          : 0
      // "早上那顿忘了喂，晚上补了半片"
      if (last.is === '时' && first.is in kinds && isForgotten(last)) return 0
      // "…刷了次牙；年糕喝了水": nothing before speaks of her.
      const apart = last.is === '谁' && /[；;。]/.test(text.slice(first.end, last.at))
      return apart || refuses(one, other) || refuses(other, one) ? 0 : together(one, other)
    },
  }
}
