import { SURE, type Part } from '../../../parts'
import { marksIn } from '../../../sentence/marks'
import { clauseOf } from '../../clauses'
import { heads } from '../kinds'

/** What is cared for, and how: the word for it can stand long before what was done. */
const cares: [is: string, of: RegExp, verb: RegExp][] = [
  ['洗耳朵', /耳(?!光)/, /[掏擦洗]/],
  ['刷牙', /牙/, /刷/],
  ['剪指甲', /指甲|爪子/, /[剪修]/],
  ['擦眼屎', /眼屎|泪痕|眼泪/, /[擦洗]/],
  ['梳毛', /打结|毛结/, /[剪解梳]/],
  // "喝水的碗长了层膜，狠狠刷了"
  ['洗碗', /[水饭食猫的]碗|[水食]盆|饮水机|喂食器/, /[刷洗]/],
  // "滤芯该换了，今天换掉了"
  ['换滤芯', /滤芯/, /换/],
  ['换猫砂', /猫砂/, /换/],
]
const DONE =
  /(?<![没不忘该要让想再][^，,。；;\s]{0,4})([掏擦洗刷剪修解梳换])(?:了|干净|完|掉|开)+(?=$|[，,。；;！!\s]|好久|半天|一?会儿?|[左右上下前后里外][边侧面排]|一小?[撮团块遍]|[一两二三四\d]只[脚爪])/g

/** "耳朵里黑乎乎的，掏了好久", "好久没剪指甲，当场给剪了": care of what was spoken of before. */
export const caredIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(DONE)].flatMap(({ 0: said, 1: verb, index: at }) => {
    const [from, to] = clauseOf(text, { at, end: at + said.length })
    const isTold = read.some(part => heads.has(part.is) && part.at < to && part.end > from)
    // "洗了布丁的碗": of several, the last one is meant.
    const of = (words: RegExp) => text.slice(0, at).search(new RegExp(`(?:${words.source})(?!.*(?:${words.source}))`))
    const [care] = cares
      .filter(([, words, how]) => how.test(verb!) && of(words) >= 0)
      .toSorted((a, b) => of(b[1]) - of(a[1]))
    const isOther = /[碗盆砂窝被衣]/.test(text.slice(from, at))
    // "指甲给布丁剪完了，小黑也剪了" goes by what it says there.
    const isKnown = read.some(({ is, sure }) => is === care?.[0] && sure >= SURE)
    return care && !isTold && !isOther && !isKnown ? { is: care[0], at, said: text.slice(at, to) } : []
  })

/** "开了支凝胶，今天涂过一次了", "中午的药忘了，只吃了早上的": a dose of what was named before. */
const DOSE =
  /(?<![没不忘该要让想][^，,。；;\s]{0,4})[涂抹滴喷敷吃喂](?:过|了)(?=第?[一二两三头\d][次回顿遍]|(?:早上|中午|晚上|上午|下午)(?:那[次顿颗片])?的?(?:$|[，,。；;！!\s]))/g
const PRESCRIBED = /开了|药|医生|大夫|[一每]天[^，,。]{0,3}[一二两三\d][次回顿]/
/** "医生让一天滴三次" */
const DAILY = /(?:医生|大夫)[^，,。；;]*[一每]天[^，,。]{0,3}[一二两三四\d][次回顿]/
export const dosesIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(DOSE)].flatMap(({ 0: said, index: at }) => {
    const [from, to] = clauseOf(text, { at, end: at + said.length })
    const isTold = read.some(
      part => (part.is === '药' && part.sure >= SURE) || (heads.has(part.is) && part.at < to && part.end > from),
    )
    const medicine = marksIn(text.slice(0, from)).findLast(mark => mark.is === 'medicine')
    const isKnown = medicine ? PRESCRIBED.test(text.slice(0, from)) : DAILY.test(text.slice(0, from))
    return !isTold && isKnown ? { is: '药', at, said: medicine?.said ?? '药' } : []
  })
