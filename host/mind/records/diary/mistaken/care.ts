/*
 * Corrections for grooming, litter and play, in rows of a label, a test and a replacement. They
 * work in both directions: a 况 whose words tell of care or a game is raised to that label, while a
 * care or play label is lowered to 况 or emptied when the words around it speak of laundry, a
 * purchase, an injury or a lost toy. Order matters where two rows fit the same words. "耳朵昨天滴了"
 * must meet the row that makes it 药 before the one that empties a 洗耳朵 followed by 滴, or the
 * medicine would be lost.
 */
import { marksIn } from '../../../sentence/marks'
import { clauseOf, isHidden } from '../../clauses'
import { isGame } from '../../events'
import { kinds } from '../kinds'
import { ROMPS, sure, type Mistake } from './words'

/**
 * For 擦眼屎 this picks the text to search for 眼 or 泪: the part alone if it names one of these
 * places, otherwise the whole remark. So "擦嘴" becomes 况 even if an eye is mentioned elsewhere. For
 * 洗澡 it marks a partial wash: in "没洗澡，洗了脚" the part "洗了脚" names 脚, and the 洗澡 after 没 doesn't
 * count as a bath, so it becomes 况 as well.
 */
const BODY = /屁[股屁]|脚|爪|脸|嘴|下巴|肛|背|身|肚|毛/

/**
 * The name of the first care deed in the words, passing over other marks, or undefined if there is
 * none. The row for "第一次" compares it with the labels of the parts, so that care already labelled
 * elsewhere in the remark isn't added again. When nothing is found that comparison doesn't stop
 * the row, since no label is undefined; its replacement therefore falls back to an empty object,
 * which changes nothing.
 */
const careIn = (said: string) =>
  marksIn(said).flatMap(mark => (mark.is === 'deed' && mark.kind === 'cleaningcare' ? mark.name : []))[0]

/**
 * Begins at 洗 and wants the washed thing right behind it, with a few small words allowed between.
 * The row joins `said` with three characters of `after`, and the longest names here need all of
 * them: "洗" followed by "航空箱" fits, and with two characters it would still pass for a bath. Keep
 * the two in step when adding a longer name.
 */
const LAUNDRY = /^洗了?(?:一?下|个|完)?(?:我的)?(?:被|床|毯|猫?爬架|猫抓板|航空箱|垫|猫?窝|衣|沙发|车|地|窗|玩具|猫包)/

/**
 * The row keeps the toy from the first group and puts 追 before it whatever the verb was, so "扑羽毛"
 * becomes "追羽毛" and different verbs end up under one name. Its replacement runs the pattern again
 * without a null check, which holds because the test has matched the same `said`. Another group
 * put before the toy would shift the index that it reads.
 */
const CHASED = /[追撵扑][着了]?[^，,。；;\s]{0,3}?(毛?线?球|老鼠|羽毛|红点|光点|激光|纸团|瓶盖|泡泡|尾巴)/

/** Care and play. */
export const care: Mistake[] = [
  // "本来带布丁去洗牙，最后小黑洗了"
  [
    '洗澡',
    ({ said }, { text, before }) => said === '洗' && /洗牙/.test(before) && !/澡/.test(text),
    { is: '病', said: '洗牙', sure },
  ],
  // "一看见牙刷就钻床底下去了", "年糕的牙刷被叼走了"
  ['刷牙', ({ said }, { after }) => said.endsWith('牙刷') && !/^[了过好完]/.test(after), { is: '' }],
  // "顺手把澡也洗了"
  ['洗碗', ({ said }) => /澡/.test(said), { is: '洗澡', sure }],
  // "拿干洗泡沫搓了搓"
  ['况', ({ said }) => /[干免]洗/.test(said) && /[搓擦洗喷抹揉]了/.test(said), { is: '洗澡', sure }],
  // "只肯让我剪前爪"
  [
    '况',
    ({ said }, { before }) => /^剪[前后左右]/.test(said) && /肯?让我?$/.test(before) && !/不[^，,。；;]*$/.test(before),
    { is: '剪指甲', sure },
  ],
  // "滤芯到货了，周末换"
  [
    '换滤芯',
    ({ said }, { after }) => !/换/.test(said) && /^(?:到了|到货|买了|下单|没货|还没到)/.test(after),
    { is: '' },
  ],
  // "吃两口就去玩了", "吃完就玩去了"
  [
    '玩',
    ({ said }, { before, parts }) =>
      /^玩了?$/.test(said) &&
      /(?:[就又跑]去|[吃喝][^，,。；;\s]{0,4}就[又跑]*)$/.test(before) &&
      parts.some(({ is }) => is === '吃'),
    { is: '' },
  ],
  // "抢纸箱打起来了" was no game.
  ['玩', (_, { after }) => /^[^，,。；;\s]{0,3}(?:打|干)(?:起来|了?一?架)/.test(after), { is: '' }],
  // "偷跑出去十分钟", "脚底毛舔秃了一块"
  ['玩', ({ said }) => /^(?:偷?跑|溜)出去$/.test(said), { is: '况' }],
  ['剃脚毛', (_, { after }) => /^[^，,。；;\s]{0,3}[舔咬]/.test(after), { is: '况' }],
  // "年糕把激光笔弄丢了"
  ['玩', (_, { after }) => /^[又都也]?(?:弄?丢了|找不到|不见了|(?:没电|坏了)(?!.*玩了))/.test(after), { is: '' }],
  // "三只剪指甲，小黑躲床底下去了"
  [
    '况',
    ({ at }, { text, parts }) =>
      parts.some(name => name.is === '谁' && name.end === at && isHidden(text, name)) &&
      parts.some(({ is, at: from }) => kinds[is] === 'cleaningcare' && from < at),
    { is: '没' },
  ],
  // "捡了一片年糕的指甲，做个纪念"
  ['剪指甲', (_, { before }) => /捡[了到][^，,。；;\s]*$/.test(before), { is: '况' }],
  // "三只在窗台上看鸟看了一上午"
  [
    '况',
    ({ said }) => /看(?:了|着)?(?:窗外|小?鸟|外面|风景|楼下|雪)/.test(said) && !/[没不]/.test(said),
    { is: '玩', said: '看窗外', sure },
  ],
  // "洗牙回来后第一次刷牙"
  [
    '况',
    ({ said }, { parts }) => /^第一[次回]/.test(said) && !parts.some(({ is }) => is === careIn(said)),
    ({ said }) => (careIn(said) ? { is: careIn(said)!, sure } : {}),
  ],
  // "给小黑按摩了十分钟"
  ...['喝', '况'].map((is): Mistake => [
    is,
    ({ said }) => /^按摩了?$/.test(said),
    { is: '玩', said: '抚摸按摩', sure },
  ]),
  // "砂盆搬回来了"
  [
    '洗猫砂盆',
    ({ said }, { after }) => /[搬挪摆]/.test(said + after.slice(0, 1)) && !/[洗刷铲清]/.test(said),
    { is: '' },
  ],
  // "孩子在客厅里玩了一会"
  [
    '玩',
    ({ at }, { text, clause, parts }) =>
      /^[^，,。；;\s]{0,3}(?:孩子|娃|朋友|同事|客人|亲戚)[^猫陪跟和给逗]*$/.test(clause) &&
      !parts.some(part => part.is === '谁' && clauseOf(text, part)[0] <= at && clauseOf(text, part)[1] > at),
    { is: '' },
  ],
  // "后腿那个毛结剪掉了", "屁股上打结的毛剪了"
  [
    '况',
    ({ said }, { after }) =>
      /结[^，,。]{0,4}[剪剃解梳]/.test(said) && /[掉开了]/.test(said.slice(-1) + after.slice(0, 1)),
    { is: '梳毛', sure },
  ],
  // "洗完布丁我就不行了"
  [
    '况',
    ({ said }, { before }) => /(?:^|[^给帮对陪跟把])我[就都也快]*$/.test(before) && /^(?:不行|累|困|瘫)/.test(said),
    { is: '' },
  ],
  // "倒了重新洗的"
  ['水', ({ said }) => /洗/.test(said) && !/水|换/.test(said), { is: '洗碗', sure }],
  // "给伤口消了毒"
  // "爪子破了点皮，消毒了一下"
  [
    '消毒',
    (_, { text, clause }) =>
      /伤口|针眼|皮肤|下巴/.test(clause) ||
      (/破了?点?皮|伤口|抓伤|被[^，,。]{1,4}[抓咬挠]/.test(text) && !/[盆碗砂地窝]/.test(clause)),
    { is: '况' },
  ],
  // "昨天刚刷过毛"
  // "满盆都是，刷了半天" brushed no teeth.
  ['刷牙', (_, { text }) => !/牙|齿|毛/.test(text), { is: '' }],
  ['刷牙', ({ said }, { clause }) => !/牙/.test(said) && /刷.{0,5}毛/.test(clause), { is: '梳毛', sure }],
  // "指甲被地毯勾断了"
  [
    '剪指甲',
    (_, { text }) => /(?:甲|爪子?)[^，,。；;]{0,6}[勾断劈裂掀]/.test(text) && !/[剪修]/.test(text),
    { is: '况' },
  ],
  // "胳肢窝那个疙瘩梳不开，剪了"
  ['剪指甲', (_, { text }) => /[毛梳结]/.test(text) && !/[甲爪脚趾]/.test(text), { is: '况' }],
  // "猫抓板换了块新的，年糕立马上去挠了半天"
  ['换猫砂', ({ said }) => isGame(said), { is: '玩', sure }],
  // "换了个带盖的猫砂盆" changed no litter.
  ['换猫砂', ({ said }) => /砂盆/.test(said) && !/砂(?!盆)/.test(said), { is: '' }],
  // Only some parts of a cat have a kind of care of their own.
  ['擦眼屎', ({ said }, { text }) => !/眼|泪/.test(BODY.test(said) ? said : text), { is: '况' }],
  // "眼屎今天没有了"
  ['擦眼屎', ({ said }, { text }) => !/[擦抠清洗弄]/.test(said + text), { is: '况' }],
  // "耳朵昨天滴了，今天还没滴"
  [
    '洗耳朵',
    ({ said }, { after, parts }) =>
      said === '耳朵' && /^[^，,。没]{0,2}滴了(?!药)/.test(after) && !parts.some(({ is }) => is === '药'),
    { is: '药', said: '耳朵药', sure },
  ],
  ['洗耳朵', ({ said }, { after }) => !/洗|掏|擦|清/.test(said) && /^[^，,。]{0,2}[抹涂上滴]/.test(after), { is: '' }],
  [
    '剪指甲',
    ({ said }, { after }) => !/剪|修/.test(said) && /^[^，,。]{0,2}(?:[抹涂上缝]|太长|好长|很长|长了)/.test(after),
    { is: '况' },
  ],
  // "今天洗被子"
  ['洗澡', ({ said }, { after }) => LAUNDRY.test(said + after.slice(0, 3)), { is: '' }],
  [
    '洗澡',
    ({ said }, { text }) => /^(?:擦|洗)/.test(said) && BODY.test(said) && !/(?<!没)洗澡|澡了/.test(text),
    { is: '况' },
  ],
  ['剃脚毛', ({ said }) => /毛/.test(said) && !/脚|脚底|爪/.test(said), { is: '况' }],
  ['梳毛', ({ said }) => /[剪剃修]/.test(said) && !/[梳结]/.test(said), { is: '况' }],
  // "年糕学会击掌了，练了十分钟"
  ['况', ({ said }) => /^(?:学会?|教会?|练了?)(?:握手|击掌|坐下|趴下|转圈)/.test(said), { is: '玩', sure }],
  // "晒了会太阳", "在窗台上晒了一下午太阳"
  ['况', ({ said }) => /晒了?[^，,。；;]{0,4}太阳/.test(said), { is: '玩', said: '晒太阳', sure }],
  // "滴耳朵，左耳两滴" is no washing.
  ['洗耳朵', ({ said }, { text }) => /滴/.test(said) && !/洗/.test(text), { is: '药', said: '滴耳液', sure }],
  // "梳下来一大团毛", "拿梳子开了几个毛结"
  ['况', ({ said }) => /^梳(?:下来|掉|出).*毛|^[梳开解]了.*毛结/.test(said), { is: '梳毛', sure }],
  // "一周没梳毛了，今天梳下来一个球"
  [
    '况',
    ({ said }, { parts }) => /^梳(?:下来|掉|出)/.test(said) && !parts.some(({ is }) => is === '梳毛'),
    { is: '梳毛', sure },
  ],
  // "有点眼屎，拿湿棉片擦掉了"
  [
    '况',
    ({ said }, { text, parts }) =>
      /眼屎/.test(said) && /擦[掉了干]/.test(text) && !parts.some(({ is }) => is === '擦眼屎'),
    { is: '擦眼屎', sure },
  ],
  // "眼屎有点多，拿生理盐水擦了擦" is one thing.
  [
    '药',
    ({ said }, { before, after, parts }) =>
      /盐水|洗[眼耳]液|洗耳水/.test(said) &&
      /[拿用蘸沾]了?点?$/.test(before) &&
      /^[^，,。；;\s]{0,3}[擦洗清掏]/.test(after) &&
      parts.some(({ is }) => kinds[is] === 'cleaningcare'),
    ({ said }) => ({ is: '况', said: `用${said}` }),
  ],
  // "小黑和年糕满屋子追着玩"
  ['况', ({ said }) => ROMPS.test(said), { is: '玩', said: '追逐打闹', sure }],
  ['玩', ({ said }) => said.startsWith('疯跑'), { said: '跑酷', sure }],
  // "跑酷撞翻了花盆"
  ['况', ({ said }) => said.startsWith('跑酷'), { is: '玩', said: '跑酷', sure }],
  // "满屋子撵着球跑"
  ['况', ({ said }) => CHASED.test(said), ({ said }) => ({ is: '玩', said: `追${CHASED.exec(said)![1]}`, sure })],
  // "下楼遛了二十分钟，牵引绳那种", "抱出去溜达"
  ['玩', ({ said }) => /^牵引?绳/.test(said), { said: '牵绳散步' }],
  // "年糕追着小黑跑了十几圈"
  [
    '玩',
    ({ said }, { before }) => /^(?:满屋)?跑/.test(said) && /追着?[^，,。；;\s]{1,4}$/.test(before),
    { said: '追逐', sure },
  ],
  [
    '况',
    ({ said }, { before }) => /^满屋子?跑/.test(said) && /追着?[^，,。；;\s]{1,4}$/.test(before),
    { is: '玩', said: '追逐', sure },
  ],
]
