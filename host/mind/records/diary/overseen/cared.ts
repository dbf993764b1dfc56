/*
 * Finds care and doses told by a verb alone, whose object was named earlier or is left open. Each
 * finder takes the clause around the verb, gives up if that clause or a surer part tells it
 * already, and then looks back through the text for what was meant. `caredIn` and `dosesIn` return
 * no `end`; `overseenIn` adds one that covers just the verb. It also leaves out `dosesIn` when
 * something was made up for, so that one dose isn't told twice.
 */
import { SURE, type Part } from '../../../parts'
import { marksIn } from '../../../sentence/marks'
import { NUMBER } from '../../../sentence/numbers'
import { clauseOf } from '../../clauses'
import { doing } from '../doing'
import { heads, kinds } from '../kinds'
import { surely, within } from './found'

/**
 * Counts the verb as done when it is doubled around 了 (擦了擦), has an ending such as 了 or 干净, or
 * closes its clause after 才 or before 的. A 没, 忘 or 要 up to four characters before it rules it out,
 * and so does 明天才, which is still to come.
 */
const DONE =
  /(?<!(?:[没不忘该要让再]|想(?!起))[^，,。；;\s]{0,4})([掏擦洗冲刷剪修解梳换铲打滴做驱称去查拆])(?:了\1(?=$|[，,。；;！!\s])|(?:了|成|干净|完|掉|开|上|下来)+|(?<=(?<!明天|后天|下周|周末)才[^，,。；;\s]{0,4}.)(?=$|[，,。；;！!\s])|的(?=$|[，,。；;！!\s]))/g
/** What was done is named by nothing that stands behind it. */
const ALONE =
  /^的?(?:$|[，,。；;！!\s]|好久|半天|一?会儿?|[左右上下前后里外][边侧面排]|[一两二三四五六几\d][大小]?[撮团块遍次回下通]|[一两二三四五六七八九十几\d]+(?:个|只[脚爪]|分钟|小时))/

/** "耳朵里黑乎乎的，掏了好久", "好久没剪指甲，当场给剪了": care of what was spoken of before. */
export const caredIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(DONE)].flatMap(({ 0: said, 1: verb, index: at }) => {
    // The clause decides what is told already, while the search for what was cared for goes back
    // through the text before the verb.
    const [from, to] = clauseOf(text, { at, end: at + said.length })
    const isTold = read.some(part => heads.has(part.is) && part.at < to && part.end > from)
    // "结果只剪了布丁"
    const end = at + said.length
    // With an object of its own behind it, the verb would be about that instead. "掏了" leaves "好久",
    // which is only a duration, so it passes.
    const isAlone =
      ALONE.test(text.slice(end)) ||
      read.some(part => part.is === '谁' && part.at === end && /^的?$/.test(text.slice(part.end, to)))
    // "洗了布丁的碗": of several, the last one is meant.
    const of = (words: RegExp) => text.slice(0, at).search(new RegExp(`(?:${words.source})(?!.*(?:${words.source}))`))
    // `of` gives where the words last stand before the verb, or -1 if they don't. Sorting by it
    // downwards puts the nearest one first, provided its verbs fit too.
    const [care] = doing
      .filter(([, words, how]) => how.test(verb!) && of(words) >= 0)
      .toSorted((a, b) => of(b[1]) - of(a[1]))
    // "我洗的", "上午没去成医院，下午去的", but not "洗的" alone
    const isVague =
      said.endsWith('的') &&
      !/[才刚是我][^，,。；;\s]{0,4}$/.test(text.slice(from, at)) &&
      !read.some(part => '没后'.includes(part.is) && part.at < at)
    const isOther = isVague || /[碗盆砂窝被衣]/.test(text.slice(from, at))
    // "指甲给布丁剪完了，小黑也剪了" goes by what it says there.
    const isKnown = read.some(({ is, sure }) => is === care?.[0] && sure >= SURE)
    // `isKnown` looks at the whole text, not just the clause: one sure part of this kind anywhere
    // is enough to drop the match.
    if (!care || !isAlone || isTold || isOther || isKnown) return []
    // "医生让一周后复查，今天去了": the word for it names it.
    const named = kinds[care[0]]!.startsWith('cleaning')
      ? undefined
      : text.slice(0, at).match(new RegExp(care[1], 'gi'))
    // Cleaning keeps the words from the verb to the end of the clause. Other care takes the last
    // word that named it before the verb.
    return { is: care[0], at, said: named?.at(-1) ?? text.slice(at, to) }
  })

/** "晚上那颗藏猫条里骗进去了": the next dose of what was named before. */
const NEXT_DOSE =
  /(?<=(?:早上|上午|中午|下午|晚上|睡前)的?那[颗片粒][^，,。；;\s没不]{0,10}?)[喂吃咽吞灌塞骗哄](?=[了下进完])/g
export const nextDoses = (text: string, read: readonly Part[]) =>
  [...text.matchAll(NEXT_DOSE)].flatMap(({ 0: said, index: at }) => {
    const [from, to] = clauseOf(text, { at, end: at + 1 })
    // Must end before this clause starts, so the name comes from an earlier clause. Without one,
    // nothing says which medicine it was.
    const before = read.findLast(({ is, end }) => is === '药' && end <= from)
    const isTold = read.some(part => heads.has(part.is) && part.at < to && part.end > from)
    return before && !isTold ? { ...surely('药', at, said), said: before.said } : []
  })

/** "开了支凝胶，今天涂过一次了", "中午的药忘了，只吃了早上的": a dose of what was named before. */
const DOSE =
  /(?<![没不忘该要让想][^，,。；;\s]{0,4})[涂抹滴喷敷吃喂]上?(?:过|了)(?=第?[一二两三头\d][次回顿遍]|(?<=[滴涂抹喷敷]上?了)(?:$|[，,。；;！!\s])|(?:早上|中午|晚上|上午|下午)(?:那[次顿颗片])?的?(?:$|[，,。；;！!\s]))/g
const PRESCRIBED = /开了|药|医生|大夫|[一每]天[^，,。]{0,3}[一二两三\d][次回顿]/
/** "医生让一天滴三次" */
const DAILY = /(?:医生|大夫)[^，,。；;]*[一每]天[^，,。]{0,3}[一二两三四\d][次回顿]/
/**
 * A sure medicine part anywhere in the text drops them all; another deed only counts within the
 * same clause.
 */
export const dosesIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(DOSE)].flatMap(({ 0: said, index: at }) => {
    const [from, to] = clauseOf(text, { at, end: at + said.length })
    const isTold = read.some(
      part => (part.is === '药' && part.sure >= SURE) || (heads.has(part.is) && part.at < to && part.end > from),
    )
    const medicine = marksIn(text.slice(0, from)).findLast(mark => mark.is === 'medicine')
    // A medicine named earlier needs just a hint of a prescription, such as 开了 in "开了支凝胶". With
    // none named, only a doctor's daily schedule will do, and the dose is then called 药.
    const isKnown = medicine ? PRESCRIBED.test(text.slice(0, from)) : DAILY.test(text.slice(0, from))
    return !isTold && isKnown ? { is: '药', at, said: medicine?.said ?? '药' } : []
  })

/** "早上的针没打，晚上那针打了", "针照打", "血糖12.3，打了3单位" */
const SHOT = new RegExp(
  `(?<!疫苗[^，,。；;]*|[没不忘该要][^，,。；;\\s]{0,3})(?:针(?=(?:照(?:常|样)?|也|都|准时|按时|已经)*打(?:了|的|$|[，,。；;]))|打了?(?=${NUMBER}个?单位))`,
  'g',
)
/**
 * For 针 the verb is only looked ahead at, so the part covers 针 alone; before units it covers 打 or
 * 打了.
 */
export const shotsIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(SHOT)].flatMap(({ 0: said, index: at }) => {
    // A vaccine anywhere in the text rules out every match, since 针 may then mean that one.
    const isTold =
      read.some(({ is }) => is === '苗') || within(text, surely('药', at, said), read, ({ is }) => '药病'.includes(is))
    return isTold ? [] : { ...surely('药', at, said), said: /血糖|单位|胰岛素/.test(text) ? '胰岛素' : '针' }
  })
