import type { Part } from '../../../parts'
import { gainedIn } from '../gained'
import { measuredIn } from '../measured'
import { ONCE, sure, type Around, type Mistake } from './words'

const VALUES = /血糖|血压|体温|肛温|温度|心率|心跳|呼吸|比重|体重|称|上秤/g

/** "血糖14.2", and "39.5" of which nobody says that it's a weight: so warm is a cat. */
function isOtherValue(said: string, text: string, before: string) {
  if (!/^\d+(?:\.\d+)?$/.test(said)) return false
  const value = before.match(VALUES)?.at(-1)
  return value ? !/重|称|秤/.test(value) : /^(?:3[6-9]|4[01])\.\d$/.test(said) && !/[斤重秤称抱]|kg/i.test(text)
}

const LONG_AGO = new RegExp(`${ONCE}$`)
/** "上个月还4.4，今天一称4.2了": what is told only to compare it with today's. */
const isFormer = (part: Part, { text, parts }: Pick<Around, 'text' | 'parts'>) =>
  part.is === '重' &&
  LONG_AGO.test(text.slice(0, part.at)) &&
  (/比[^，,。；;]*[瘦胖轻重]了/.test(text) ||
    parts.some(other => other !== part && other.is === '重' && !LONG_AGO.test(text.slice(0, other.at))))

/** What was weighed, and what was measured otherwise. */
export const weights: Mistake[] = [
  [
    '时',
    ({ end }, around) => {
      const next = around.parts.find(({ is, at }) => is === '重' && at >= end)
      return next !== undefined && LONG_AGO.test(around.text.slice(0, end)) && isFormer(next, around)
    },
    { is: '' },
  ],
  ['重', isFormer, { is: '' }],
  // "三只体重加起来12.7公斤" says nothing of any.
  [
    '重',
    (_, { before }) => !/抱/.test(before) && /(?:加起来|一共|总共|合计)[^，,。；;\d]{0,3}$/.test(before),
    { is: '况' },
  ],
  // "血糖早14.2晚11.6", "下午39.5，现在退到38.9" weighed nobody.
  ...['重', '况', '量'].map((is): Mistake => [
    is,
    // "血糖8.6，胰岛素打了1个单位": what a dose goes by is told with it.
    ({ said }, { text, parts }) =>
      measuredIn(said, text) !== undefined &&
      !(
        /血糖/.test(text) &&
        parts.some(({ is }) => is === '药') &&
        parts.filter(({ said }) => /\.\d$/.test(said) && measuredIn(said, text)).length < 2
      ),
    ({ said }, { text, parts }) => ({
      // "量了体温，布丁38.5，年糕38.7"
      is: parts.some(part => part.is === '病' && !measuredIn(part.said, text)) ? '况' : '病',
      said: measuredIn(said, text)!,
      sure,
    }),
  ]),
  ['重', ({ said }, { text, before }) => isOtherValue(said, text, before), { is: '况', sure }],
  // "瘦到3.4了"
  ['况', ({ said }) => /^[又都也]*[瘦胖掉涨长降减轻重]到了?\d/.test(said), { is: '重', sure }],
  // "打了猫三联，然后体重5.1"
  [
    '量',
    ({ said }, { before }) => /^\d+(?:\.\d+)?$/.test(said) && /体重[^，,。；;\d]{0,3}$/.test(before),
    { is: '重', sure },
  ],
  // "小黑4.8没变，布丁胖了一百克", but "胖了二两，现在4.9" says how heavy
  [
    '况',
    ({ said, at }, { parts }) => {
      const next = parts.find(({ is, at: from }) => is === '谁' && from > at)?.at ?? Infinity
      const name = parts.findLast(({ is, at: from }) => is === '谁' && from < at)?.at ?? 0
      return (
        gainedIn(said) !== undefined &&
        (gainedIn(said) !== 0 || (name > 0 && parts.some(({ is }) => is === '重'))) &&
        !parts.some(({ is, at: from }) => is === '重' && from > name && from < next)
      )
    },
    { is: '重', sure },
  ],
  // "6公斤了，上次5.7", "要控制在4.5公斤以内", "按5公斤一片喂的"
  [
    '重',
    (_, { before, after }) =>
      // "比上次轻了0.2公斤"
      !/比[^，,。]*了$/.test(before) &&
      /(?:上[次回]|(?<![苗针饭药])之前|原来|目标|控制在|减到|超过|还差)[^，,。\d]{0,5}$|按照?$/.test(before) &&
      // "减到四公斤六了"
      !(before.endsWith('减到') && after.startsWith('了')),
    { is: '况' },
  ],
  // "布丁年糕各四十克小黑五十克" tells no weight.
  [
    '重',
    ({ said }, { text }) =>
      /^(?:\d{2}|[二三四五六七八九]?十[一二三四五六七八九]?)(?:克|g)$/i.test(said) && !/称|重/.test(text),
    { is: '量', sure },
  ],
  // "打了疫苗，医生说体重3.6"
  ['况', ({ said }) => /体重[是有]?\d+(?:\.\d+)?(?:公斤|kg|斤)?$/.test(said), { is: '重', sure }],
  // "布丁20克，年糕30克": no cat weighs so little; and "掰了四分之一" is some of a pill.
  ['重', ({ said }, { before }) => /^\d{1,2}(?:克|g)$/i.test(said) || /[掰切分剪]了$/.test(before), { is: '量' }],
]
