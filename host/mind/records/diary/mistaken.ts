import type { Part } from '../../parts'
import { marksIn } from '../../sentence/marks'
import { isGame } from '../events'
import { heads, isBare } from './kinds'

export interface Around {
  text: string
  before: string
  after: string
  /** What stands with it, up to the next comma on both sides. */
  clause: string
  parts: Part[]
  /** Whether it is told of such a part. */
  belongsTo(isMeant: (other: Part) => boolean): boolean
}

/** What a vet says to do at home. */
export const CURE = /^[滴吃涂喷抹上休]/
export const MEAL = /^[早午中晚][饭餐]$/
const BODY = /屁股|脚|爪|脸|嘴|下巴|肛|背|身|肚|毛/
const isHead = ({ is }: Part) => heads.has(is)
const isAmount = ({ is }: Part) => is === '量'

/** "有点软便" is as good as a look at the litter. */
const isLitter = ({ said }: Part, { before, belongsTo }: Around) =>
  said.length < 6 &&
  (!belongsTo(isHead) || /[拉尿]了?$/.test(before) || /^[还又也]?(?:拉|[软稀]便)/.test(said)) &&
  marksIn(said).some(mark => mark.is === 'deed' && mark.kind === 'pupuniao')

/** What an illness didn't keep it from is no meal. */
const UNTOUCHED = /^[^，,。；;]{0,3}(?:都?正常$|正常[，,。；;\s]|照常|没耽误|不耽误|不影响|没影响|没受影响)/

const sure = 1
/** What is marked as one thing, when the words around it say that it's another, and what it is then. */
export const mistaken: [is: string, isOther: (part: Part, around: Around) => boolean, becomes: Partial<Part>][] = [
  ['况', ({ said }) => /^喝了?水$/.test(said), { is: '喝', said: '水', sure }],
  ['况', ({ said }) => /^喝了?(?:一?点儿?|几口|些|好多|不少)水$/.test(said), { is: '喝', sure }],
  // "那坨有点软", "有一坨是软的"
  ['况', ({ said }, { before }) => /[那这]坨$/.test(before) || /坨.*[软稀硬干血水]/.test(said), { is: '便', sure }],
  ['况', (part, around) => isLitter(part, around) && /尿/.test(part.said), { is: '尿', sure }],
  ['况', isLitter, { is: '便', sure }],
  // "安安静静把40克都吃完了", "慢吞吞吃了"
  ['吃', ({ said }) => /^(.)\1(.)\2$|^.(.)\3$/.test(said) && !isBare(said) && !/[罐饭粮]/.test(said), { is: '' }],
  // "三文鱼油两泵"
  ['吃', ({ said }, { after }) => /(?:三文|鳕|深海)鱼?$/.test(said) && /^鱼?肝?油/.test(after), { is: '' }],
  // "小黑在吃药，先不驱虫" tells of no dose.
  [
    '药',
    ({ said }, { before, belongsTo }) => said === '药' && before.endsWith('在吃') && !belongsTo(isAmount),
    { is: '况' },
  ],
  // "早上的药忘了，晚上补了半片"
  ['药', (_, { after }) => /^(?:都|又|也)?忘(?:了|记了)(?=$|[，,。；;\s])/.test(after), { is: '没', sure }],
  // "昨天没吃药，今天吃了一片"
  [
    '吃',
    ({ said }, { belongsTo }) =>
      isBare(said) && belongsTo(part => isAmount(part) && /^[半一两二三\d.]+片$/.test(part.said)),
    { is: '药', said: '药', sure },
  ],
  // "喂了第二次药"
  ['量', ({ said }) => /^第.次$/.test(said), { is: '况' }],
  // "布丁没怎么玩"
  ['量', ({ said }, { after }) => /^[没不]怎么$|^没咋$/.test(said) && /^[玩睡动理]/.test(after), { is: '没' }],
  // "尿闭导尿了"
  ['尿', ({ at }, { text, after }) => text[at - 1] === '导' || after.startsWith('闭'), { is: '况' }],
  // "昨天刚刷过毛"
  ['刷牙', ({ said }, { clause }) => !/牙/.test(said) && /刷.{0,2}毛/.test(clause), { is: '梳毛', sure }],
  // "午饭30克，晚饭40克"
  [
    '时',
    ({ said }, { parts }) => MEAL.test(said) && parts.some(other => other.is === '吃' && MEAL.test(other.said)),
    { is: '吃', sure },
  ],
  // "6公斤了，上次5.7", "要控制在4.5公斤以内"
  [
    '重',
    (_, { before }) => /(?:上[次回]|之前|原来|目标|控制在|减到|超过|还差)[^，,。\d]{0,5}$/.test(before),
    { is: '况' },
  ],
  // "年糕今天没拉屎"
  [
    '没',
    ({ said }) => /^没(?:有|见)?(?:拉|便|大便|上?大号|粑粑)(?!肚|稀|完)/.test(said),
    { is: '便', said: '没拉便便', sure },
  ],
  // Only some parts of a cat have a kind of care of their own.
  ['擦眼屎', ({ said }, { text }) => !/眼|泪/.test(BODY.test(said) ? said : text), { is: '况' }],
  // "用湿巾给小黑擦了擦背"
  ['药', ({ said }) => /^(?:宠物|婴儿)?湿?(?:纸巾|湿巾|棉片|棉签|毛巾)$/.test(said), { is: '' }],
  ['擦眼屎', ({ said }, { after }) => !/擦|抠|清/.test(said) && /^[^，,。]{0,2}[抹涂上滴]/.test(after), { is: '' }],
  ['洗耳朵', ({ said }, { after }) => !/洗|掏|擦|清/.test(said) && /^[^，,。]{0,2}[抹涂上滴]/.test(after), { is: '' }],
  [
    '剪指甲',
    ({ said }, { after }) => !/剪|修/.test(said) && /^[^，,。]{0,2}(?:[抹涂上]|太长|好长|很长|长了)/.test(after),
    { is: '况' },
  ],
  ['洗澡', ({ said }, { text }) => /^(?:擦|洗)/.test(said) && BODY.test(said) && !/澡/.test(text), { is: '况' }],
  ['剪指甲', ({ said }) => /毛/.test(said) && !/指甲|爪/.test(said), { is: '况' }],
  ['剃脚毛', ({ said }) => /毛/.test(said) && !/脚|脚底|爪/.test(said), { is: '况' }],
  ['梳毛', ({ said }) => /[剪剃修]/.test(said) && !/梳/.test(said), { is: '况' }],
  // "铲屎，布丁的有点血丝"
  [
    '况',
    ({ said }, { text, before }) =>
      /^有?点?(?:血丝|带血|稀|软)/.test(said) && /铲|屎/.test(text) && before.endsWith('的'),
    { is: '便', sure },
  ],
  // "昨天软便，今天正常", "昨天便便软今天早上也软"
  [
    '况',
    ({ said, at }, { text, parts }) =>
      /^(?:很|有点|挺)?(?:软|稀|正常|干|硬|成[形型])/.test(said) &&
      parts.some(
        hour =>
          hour.is === '时' &&
          hour.end <= at &&
          /^[也又是都还就]*$/.test(text.slice(hour.end, at)) &&
          parts.some(({ is, at }) => is === '便' && at < hour.at),
      ),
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
  // "洗了猫窝"
  ['洗猫砂盆', ({ said }) => /窝|垫|毯/.test(said) && !/砂|盆/.test(said), { is: '况' }],
  // "晒了会太阳"
  ['况', ({ said }) => isGame(said.replace(/^去/, '')), { is: '玩' }],
  // "一整天没见小黑拉粑粑"
  ['便', (_, { before }) => /没(?:见|看[见到])[^，,。]{0,5}$/.test(before), { said: '没拉便便' }],
  // "刷牙就布丁肯张嘴，其他两只算了"
  ['谁', (_, { after }) => /^(?:就|都)?算了/.test(after), { is: '' }],
  // "滴耳朵，左耳两滴" is no washing.
  ['洗耳朵', ({ said }, { text }) => /滴/.test(said) && !/洗/.test(text), { is: '药', said: '滴耳液', sure }],
  // "猫咪今天都吃得蛮好"
  ['吃', ({ said }) => /^(?:小?猫咪?们?|毛孩子们?|崽子?们?)$/.test(said), { is: '' }],
  // "早上那顿药没喂成，晚上八点的喂了", "今天没给布丁喂药，昨天喂了两次"
  [
    '吃',
    ({ said, at }, { before, parts, belongsTo }) =>
      isBare(said) &&
      // "小黑没吃药，是布丁吃了"
      (/的$|[，,]是[^，,。；;\s]{1,4}$/.test(before) ||
        (/[昨前][天晚]$/.test(before) && !belongsTo(part => isAmount(part) && /[克g罐碗]$/i.test(part.said)))) &&
      parts.some(other => other.is === '没' && other.at < at && other.said.includes('药')),
    { is: '药', said: '喂', sure },
  ],
  // "八十毫升吧，目测"
  ['后', ({ said }) => /目测|估计|估摸/.test(said), { is: '' }],
  // "梳毛，梳下来的毛够再做一只猫"
  ['后', ({ said }) => /^(?:够|能)再?(?:做|织|捏|拼)/.test(said), { is: '况' }],
  ['没', ({ said }) => /梳下来/.test(said), { is: '况' }],
  // "年糕减肥只给了25"
  ['吃', ({ said }) => said === '减肥', { is: '' }],
  // "梳下来一大团毛"
  ['况', ({ said }) => /^梳(?:下来|掉|出).*毛/.test(said), { is: '梳毛', sure }],
  // "喂食器出了20克"
  ['吃', ({ said }) => /喂食[器机]$/.test(said), { said: '喂' }],
  // "给布丁喂水，七点5毫升，九点又喂了5毫升"
  [
    '吃',
    ({ said }, { parts, belongsTo }) =>
      isBare(said) &&
      parts.some(({ is }) => is === '喝') &&
      belongsTo(part => isAmount(part) && /毫升|ml/i.test(part.said)),
    { is: '喝', said: '水' },
  ],
  // "打了俩喷嚏，吃饭倒是没耽误", "后来照样吃饭"
  [
    '吃',
    ({ said }, { before, after, belongsTo }) =>
      isBare(said) &&
      !MEAL.test(said) &&
      (UNTOUCHED.test(after) || (/照(?:样|常)$/.test(before) && said.startsWith('吃'))) &&
      !belongsTo(isAmount),
    { is: '况' },
  ],
  // "有点眼屎，拿湿棉片擦掉了"
  [
    '况',
    ({ said }, { text, parts }) =>
      /眼屎/.test(said) && /擦[掉了干]/.test(text) && !parts.some(({ is }) => is === '擦眼屎'),
    { is: '擦眼屎', sure },
  ],
  // "布丁吃了30克，又去吃了小黑的10克", "小黑吃了布丁剩的罐头"
  [
    '谁',
    ({ at }, { before, after, parts }) =>
      /[吃喝舔抢]了$/.test(before) &&
      /^(?:剩下?)?的/.test(after) &&
      parts.some(other => other.is === '谁' && other.at < at),
    { is: '' },
  ],
  // "给小黑喂了年糕的药", "把年糕的药喂给小黑了": whose it was, not who had it.
  [
    '谁',
    ({ at, end }, { text, after, parts }) =>
      /^的(?:药|[猫处]|粮|饭|罐|冻干)/.test(after) &&
      parts.some(
        other =>
          other.is === '谁' &&
          text.slice(0, other.at).endsWith('给') &&
          /[喂吃]/.test(other.at < at ? text.slice(other.end, at) : text.slice(end, other.at)) &&
          !/[，,。；;\s]/.test(text.slice(Math.min(at, other.at), Math.max(end, other.end))),
      ),
    { is: '' },
  ],
  // "小黑偷喝了我的牛奶"
  ['喝', ({ said }, { before }) => said === '牛奶' && /我[爸妈]?的$/.test(before), { said: '人喝的牛奶' }],
  // "布丁吃鸡肉，小黑吃鱼"
  ['况', ({ said }) => /^吃(?:鱼|肉|鸡|虾|牛|鸭|兔)[肉的]?$/.test(said), { is: '吃', sure }],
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
  // "医院刚回来，年糕查出来有点牙结石"
  [
    '况',
    (_, { text, before, parts }) =>
      /查出来?$|说是?$/.test(before) && /医院|体检/.test(text) && !parts.some(({ is }) => is === '病'),
    { is: '病', sure },
  ],
  // "打了疫苗，医生说体重3.6"
  ['况', ({ said }) => /体重[是有]?\d+(?:\.\d+)?(?:公斤|kg|斤)?$/.test(said), { is: '重', sure }],
  // "布丁20克，年糕30克": no cat weighs so little.
  ['重', ({ said }) => /^\d{1,2}(?:克|g)$/i.test(said), { is: '量' }],
  [
    '量',
    ({ said, at }, { parts }) =>
      /^\d{1,3}(?:克|g)$/i.test(said) && parts.some(({ is, end }) => is === '谁' && end === at),
    { sure },
  ],
  // "元旦前最后一次喂药，刚喂的" was just now.
  ['时', ({ said }, { after }) => said.endsWith('前') && after.startsWith('最后一次'), { is: '' }],
  // "一号猫砂盆" is no day.
  [
    '时',
    ({ said }, { text }) => /^[一二三四\d]号$/.test(said) && /[一二三四\d]号(?:猫?砂|盆|碗|机)/.test(text),
    { is: '' },
  ],
  // "三个一块喝的"
  ['量', ({ said }, { after }) => said === '一块' && /^儿?[吃喝分玩]/.test(after), { is: '' }],
  // Who scoops changes no litter; the list has nothing nearer than a clean box.
  ['换猫砂', (_, { clause }) => /铲/.test(clause) && !/[换倒]/.test(clause), { is: '铲' }],
  ['铲', () => true, { is: '洗猫砂盆', said: '铲屎' }],
  // "布丁只剪了前爪"
  ['没', ({ said }, { text }) => said.startsWith('只剪') && /指甲/.test(text), { is: '剪指甲', sure }],
  // "开了眼药水，滴一周" is what the vet said.
  [
    '后',
    ({ said, at }, { parts }) => CURE.test(said) && parts.some(other => other.is === '病' && other.at < at),
    { is: '况' },
  ],
]
