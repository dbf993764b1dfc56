/*
 * Decides what a sentence records about stool and urine, and moves parts between 便, 尿, 没, 况, 病 and
 * the scooping kinds accordingly. Tests read the words around a part and often the other parts
 * too, so that a bare 没有 can borrow its meaning from the 便 before it. Order carries meaning:
 * remarks with 尿 are taken before isLitter files the rest as stool, and 屎 followed by 拉了 is
 * rescued before the last rule claims whatever is still 铲. A 换猫砂 that was mere scooping becomes 铲
 * just before that rule, and so ends there as well.
 */
import type { Part } from '../../../parts'
import { marksIn } from '../../../sentence/marks'
import { isHead, OVER, sure, type Around, type Mistake } from './words'

/** "有点软便" is as good as a look at the litter. */
const isLitter = ({ said }: Part, { before, belongsTo, parts }: Around) =>
  said.length < 6 &&
  // "便便一直软软的，今天这坨终于成形了" tells one thing.
  !(/(?:终于|总算)$/.test(before) && parts.some(({ is }) => is === '便')) &&
  !/[踩沾蹭]/.test(said) &&
  (!belongsTo(isHead) || /[拉尿]了?$/.test(before) || /^[还又也]?(?:拉|[软稀]便)/.test(said)) &&
  marksIn(said).some(mark => mark.is === 'deed' && mark.kind === 'pupuniao')

/** "三天没拉的小黑今天终于拉了" */
function sinceWhen({ said, at }: Part, { before }: Around) {
  // Looks for a length of time that runs right up to the part, with 都, 也 or 还 allowed in between.
  // Two rules share this function and neither always requires such a length: a sentence with 终于 or
  // 总算 can pass without one. A failed match therefore falls back to an empty string instead of
  // throwing.
  const [long = ''] = /[\d一两二三四五六七八九十半]+(?:天|夜|个?小时)[都也还]*$/.exec(before) ?? []
  // For "三天没拉的小黑今天终于拉了" the part 没拉 at 2 becomes the remark 三天没拉 at 0. With no length found, words
  // and start stay as they were and only the kind changes, which keeps the old drought from
  // denying today's success.
  return { is: '况', said: long + said, at: at - long.length }
}

/** "医院说布丁的尿里有细菌" */
const SAID = /(?:医生|大夫|医院)[^，,。；;]{0,4}说[^，,。；;]{0,6}$/
/**
 * Matched against what directly follows a 便 or 尿 part, hence the anchor: in "便便检查阴性" the rest
 * starts with 检, so the part becomes 粪便化验 under 病 and not a bowel movement. A test mentioned
 * further on in the sentence doesn't count here; 验 or 查 in front of the part is checked separately
 * by the rule.
 */
const TESTED = /^(?:[送拿]去?(?:化验|检)|检|化验|送检|[阴阳]性)/

/** When somebody was ill who was well again by then. */
const BEFORE: Record<string, string> = { 中午: '早上', 下午: '上午', 傍晚: '中午', 晚上: '下午' }
/** Whether it's the only hour that is told, and tells since when all is well. */
const isRecovery = ({ end }: Part, text: string, parts: readonly Part[]) =>
  /^(?:[那这][次坨泡])?(?:又|就|也|已经|自己)*好了(?!一?[点些])/.test(text.slice(end)) &&
  parts.filter(({ is }) => is === '时').length === 1 &&
  parts.some(({ is, at }) => is === '便' && at < end)

/** What was found in the litter box. */
export const litter: Mistake[] = [
  // "小便三次，大便没有"
  [
    '没',
    ({ said }) => /^(?:大便|便便|粑粑|屎)[还都也一]*[条坨个]?[都也]?没有?$/.test(said),
    { is: '便', said: '没拉便便', sure },
  ],
  // "不是拉肚子，就是屁股沾了点屎"
  ['便', ({ said }, { before }) => /(?<!是)不是$/.test(before) && /^(?:拉肚子|拉稀|腹泻|软便)/.test(said), { is: '' }],
  // "拉稀了一次，下午又好了": that was before.
  [
    '时',
    (part, { text, parts }) => BEFORE[part.said] !== undefined && isRecovery(part, text, parts),
    ({ said }) => ({ said: BEFORE[said]!, sure }),
  ],
  [
    '况',
    ({ said, at }, { text, parts }) =>
      said.startsWith('好了') &&
      parts.some(part => part.is === '时' && part.end <= at && isRecovery(part, text, parts)),
    ({ end }, { text, parts }) => {
      // The test has just found such an hour in the same text and parts, so the `!` holds. That
      // test also asked for the hour to end before this part, which can be left out here:
      // isRecovery insists on exactly one 时 in the sentence, so both searches can only land on the
      // same one.
      const { at } = parts.find(part => part.is === '时' && isRecovery(part, text, parts))!
      // The words come from the text and not from the hour's `said`, which the rule above may
      // already have turned from 下午 into 上午. In "拉稀了一次，下午又好了" the hour starts at 6 and 好了 ends at
      // 11, so the remark reads 下午又好了: the illness gets the earlier hour and the recovery keeps
      // its own.
      return { said: text.slice(at, end), at }
    },
  ],
  // "就扒拉了两口"
  ['便', ({ said }, { before }) => said === '拉' && /[扒拖]$/.test(before), { is: '' }],
  // "年糕上厕所了"
  ['病', ({ said }) => /^上[^，,。]{0,2}厕所$/.test(said), { is: '便', sure }],
  // "饭吃了，屎也拉了"
  ['铲', ({ said }, { after }) => said === '屎' && /^[也都又]?拉了/.test(after), { is: '便', sure }],
  // "年糕还稀，比昨天成形点"
  ['况', ({ said }, { parts }) => /^(?:还是?|又|有点|很|偏)*稀/.test(said) && !parts.some(isHead), { is: '便', sure }],
  // "早上屎里带了点血丝，下午那次没有"
  [
    '没',
    ({ said, at }, { before, parts }) =>
      /^没有?$/.test(said) && /那[次坨泡]$/.test(before) && parts.some(other => other.is === '便' && other.at < at),
    { is: '便', said: '正常', sure },
  ],
  // "验了粪便没有寄生虫", "给年糕验了个尿", "便便检查阴性"
  ...Object.entries({ 便: '粪便化验', 尿: '尿检' }).map(([is, test]): Mistake => [
    is,
    ({ said }, { before, after }) =>
      !said.startsWith('拉') &&
      (/[验查]了?个?$/.test(before) || TESTED.test(after) || (SAID.test(before) && /^里?[有没]/.test(after))),
    { is: '病', said: test, sure },
  ]),
  // "那坨有点软", "有一坨是软的"
  ['况', ({ said }, { before }) => /[那这][坨堆]$/.test(before) || /坨.*[软稀硬干血水]/.test(said), { is: '便', sure }],
  ['况', (part, around) => isLitter(part, around) && /尿/.test(part.said), { is: '尿', sure }],
  ['况', isLitter, { is: '便', sure }],
  // "尿比重1.035，没有结晶"
  [
    '尿',
    (_, { after }) => /^(?:比重|蛋白|糖|常规|酸|ph)/i.test(after),
    (_, { parts }) => (parts.some(({ is }) => is === '病') ? { is: '' } : { is: '病', said: '尿检', sure }),
  ],
  // "布丁一天没尿，刚才终于尿了"
  ...['便', '尿'].map((is): Mistake => [
    is,
    ({ said, end }, { text, parts }) =>
      said.startsWith('没') &&
      parts.some(
        part =>
          part.is === is &&
          // "三天没拉了，晚上拉了一条硬的"
          ((part.at > end &&
            !part.said.startsWith('没') &&
            /[\d一两二三四五六七八九十半]+(?:天|夜|个?小时)[都也还]*$/.test(text.slice(0, end - said.length))) ||
            // "终于拉了，三天没拉了都"
            /(?:终于|总算)$/.test(text.slice(0, part.at)) ||
            // "三天没尿的年糕刚尿了一大泡"
            (part.at > end && /终于|总算|才|后来|^的.*刚/.test(text.slice(end, part.at)))),
      ),
    sinceWhen,
  ]),
  // "拉了一泡尿"
  [
    '便',
    ({ said }, { after }) => /^拉了?$/.test(said) && /^了?[^，,。；;\s屎便]{0,3}[泡滩]尿/.test(after),
    { is: '尿', said: '尿', sure },
  ],
  // "屎粘毛上了"
  [
    '便',
    ({ said }, { before, after }) =>
      (!/稀|肚|软/.test(said) && /[沾粘蹭糊挂踩][了到上]*[一点坨块团脚]*$/.test(before)) || /^[沾粘蹭糊]/.test(after),
    { is: '' },
  ],
  // "布丁今天拉了，年糕没有"
  [
    '没',
    ({ said, at }, { clause, parts }) => {
      const name = parts.findLast(part => part.is === '谁' && part.end <= at)
      const last = parts.findLast(part => isHead(part) && part.end <= at)
      return (
        /^没有?$/.test(said) && clause === `${name?.said}${said}` && last?.is === '便' && !last.said.startsWith('没')
      )
    },
    { is: '便', said: '没拉便便', sure },
  ],
  // "软便好了，今天拉的是条状的"
  [
    '便',
    ({ said }, { after }) => /^[软稀]便$/.test(said) && /^(?:已经|终于|也)?好了(?!一?[点些])/.test(after),
    ({ said }) => ({ said: `不${said}` }),
  ],
  // "拉稀好了"
  ['便', ({ said }, { after }) => /稀$|肚子$/.test(said) && OVER.test(after), { said: '不拉稀' }],
  // "两天没拉屎，刚才总算出来一条"
  [
    '便',
    ({ said }, { after }) =>
      said.startsWith('没') && /^.*?(?:终于|总算|才|刚)[^没不]*?[一两三四\d][条坨根颗]/.test(after),
    sinceWhen,
  ],
  // "布丁那坨还行，小黑的稀得铲不起来"
  ['没', ({ said }) => /^(?:还是?|又|有点|很|太)*稀/.test(said), { is: '便', said: '稀', sure }],
  // "有点拉稀" is no water.
  [
    '便',
    ({ said }, { before }) => /(?:有一?点儿?|稍微|略微?|轻微)(?:拉稀|拉肚子|腹泻)/.test(before + said),
    { said: '不成形' },
  ],
  // "尿闭导尿了"
  ['尿', ({ at }, { text, after }) => text[at - 1] === '导' || after.startsWith('闭'), { is: '况' }],
  // "年糕今天没拉屎"
  [
    '没',
    ({ said }) => /^没(?:有|见)?(?:拉|排?便|大便|[^，,。尿]{0,4}大号|粑粑)(?!肚|稀|完)/.test(said),
    { is: '便', said: '没拉便便', sure },
  ],
  ['没', ({ said }) => /^没(?:有|见)?(?:尿|嘘嘘|小便)$/.test(said), { is: '尿', said: '没尿', sure }],
  // "铲屎，布丁的有点血丝"
  [
    '况',
    ({ said }, { text, before }) =>
      /^有?点?(?:血丝|带血|稀|软)/.test(said) && /铲|屎/.test(text) && before.endsWith('的'),
    { is: '便', sure },
  ],
  // "铲屎，两坨都是年糕的"
  [
    '量',
    ({ said }, { text, after, parts }) =>
      /[坨条]$/.test(said) &&
      /^都?是[^，,。；;\s]{1,6}的/.test(after) &&
      /铲/.test(text) &&
      !parts.some(({ is }) => is === '便'),
    { is: '便', sure },
  ],
  // "一整天没见小黑拉粑粑"
  ['便', (_, { before }) => /没(?:见|看[见到])[^，,。]{0,5}$/.test(before), { said: '没拉便便' }],
  // Who scoops changes no litter; the list has nothing nearer than a clean box.
  ['换猫砂', (_, { clause }) => /铲/.test(clause) && !/[换倒]/.test(clause), { is: '铲' }],
  ['铲', () => true, { is: '洗猫砂盆', said: '铲屎' }],
]
