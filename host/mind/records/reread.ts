import type { Part, Reading } from '../parts'
import type { Group } from '../parts/groups'
import { marksIn } from '../sentence/marks'
import { isGame } from './events'
import { kinds } from './kinds'

/** What names a thing, or says that it was none. */
export const heads = new Set([...Object.keys(kinds), '没', '后', '问'])

/** What is counted or measured without a name: "七点半年糕40克" is a meal. */
const meal = /(?:克|g|罐|碗|勺|根|条|包|颗|顿|坨|泡|毫升|ml)$/i
export function unnamed({ parts, together }: Reading, groups: readonly Group[]) {
  const used = new Set(groups.flatMap(({ parts }) => parts))
  const free = parts.filter(part => part.is === '量' && !used.has(part) && meal.test(part.said))
  return free.map((head): Group => ({
    head,
    parts: parts.filter(part => part !== head && !heads.has(part.is) && together(head, part) > 0.5),
  }))
}

const DO = '[吃喝喂打滴洗剪刷驱]'
const notDone = new RegExp(
  `^[^，,。\\s]{0,4}(?:先?[不没]${DO}|不给[^，,。]{0,6}${DO})|^[^，,。]{0,8}不给[^，,。]{0,6}${DO}|^(?:可以)?停了`,
)
/** "疫苗今天先不打了" is still to come; and of "布丁的粮吃完了", nobody ate. */
const isUndone = (text: string, { is, at, end }: Part) =>
  (is in kinds && '吃喝保药虫苗'.includes(is) && notDone.test(text.slice(end))) ||
  (is === '吃' &&
    text.slice(0, at).endsWith('的') &&
    /^(?:都|也|又|快)*[吃喝用]?(?:完|没|光)了?(?=$|[，,。！\s])/.test(text.slice(end)))
/** "有点软便" is as good as a look at the litter. */
const litterIn = (text: string) =>
  marksIn(text).some(mark => mark.is === 'deed' && mark.kind === 'pupuniao')
    ? /尿/.test(text)
      ? '尿'
      : '便'
    : undefined

/** No note should lose it. */
const STOOL = /拉肚子|拉稀|腹泻|便血/g

/** Mends what the words around a part, or lists of words, know better. */
export function reread(text: string, { parts: read, together }: Reading): Reading {
  const overseen = [...text.matchAll(STOOL)].flatMap(({ 0: said, index: at }): Part[] => {
    const end = at + said.length
    const known = read.some(part => part.at < end && part.end > at)
    return known || /[没不]$/.test(text.slice(0, at)) ? [] : [{ is: '便', at, end, said, sure: 1, chance: () => 1 }]
  })
  const parts = [...read, ...overseen].toSorted((a, b) => a.at - b.at)
  for (const part of read) {
    const alone = !read.some(other => heads.has(other.is) && together(part, other) > 0.5)
    if (part.is === '况' && isGame(part.said)) part.is = '玩'
    const isStool = alone || /[拉尿]了?$/.test(text.slice(0, part.at))
    const litter = part.is === '况' && part.said.length < 6 && isStool ? litterIn(part.said) : undefined
    part.is = litter ?? part.is
    // Lists vouch for what can hardly be anything else.
    if (litter || (part.is === '病' && /医院|诊所|看病|复查/.test(part.said))) part.sure = 1
    if (isUndone(text, part)) part.is = '没'
  }
  /** "大宠爱滴上了，布丁没滴" tells of all but her, however near she stands. */
  const refuses = (name: Part, head: Part) =>
    name.is === '谁' &&
    head.is in kinds &&
    head.at < name.at &&
    parts.some(({ is, at }) => is === '没' && at === name.end)
  const isForgotten = ({ end }: Part) => /^[^，,。；;！\s]{0,4}(?:忘|没[吃喂滴打])/.test(text.slice(end))
  /** "早晚各半片，今天都喂了" is one day. */
  const isToday = ({ is, said }: Part) => is === '时' && /^今[天日儿]$/.test(said)
  return {
    parts,
    together(one, other) {
      if (one.is === '时' && other.is === '时' && (isToday(one) || isToday(other))) return 1
      const [first, last] = one.at < other.at ? [one, other] : [other, one]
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
