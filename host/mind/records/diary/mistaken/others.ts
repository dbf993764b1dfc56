import type { Part } from '../../../parts'
import { marksIn } from '../../../sentence/marks'
import { kinds } from '../kinds'
import { CURE, isHead, IN_STORE, AS_EVER, sure, type Around, type Mistake } from './words'

/** What care or cure a remark tells of. */
function doneIn({ said }: Part, { after, belongsTo }: Around) {
  if (!/[了完]|干净/.test(said + after.slice(0, 1)) || /[没不要让]/.test(said) || belongsTo(isHead)) return
  // "绝育完第二天"
  if (/^[完后]?的?第.{1,2}天/.test(after)) return
  const [mark] = marksIn(said).filter(each => each.is === 'deed')
  return mark?.kind === 'cleaningcare' ? mark.name : mark?.kind === 'treatment' ? '病' : undefined
}

/** What care another had, of which a remark tells how it went here; "刷牙，小黑只刷了门牙" is told of him already. */
function likeBefore({ said, at }: Part, { parts }: Around) {
  const [, verb] = /^[只就才也又]*([剪洗刷梳掏剃])了/.exec(said) ?? []
  const own = parts.find(({ is, end }) => is === '谁' && end === at)
  const isOther = parts.some(part => part.is === '谁' && part.at < at && part.said !== own?.said)
  const before = verb && own && isOther && parts.findLast(part => part.at < at && part.said.includes(verb))
  return before && kinds[before.is] === 'cleaningcare' ? before.is : undefined
}

const HARMED = /^[又给]?(?:堵|拦|挡|追|赶|打|揍|挠|抓|咬|吓|撞|挤|压)/
const BY = /被[^，,。；;\s]{1,4}$/

/** Remarks, amounts that are none, and what was left undone. */
export const others: Mistake[] = [
  // "宠物店说今天满了排不上": why it went otherwise is no remark on how it went.
  ['况', ({ said }) => /[排约挂]不上|排满|没号|停[水电]|打烊|关门了/.test(said), { is: '' }],
  // "早中晚该滴三次"
  ['量', (_, { before }) => /该[喂吃滴打]$/.test(before), { is: '' }],
  // "又在沙发上尿了，这礼拜第二次"
  ['后', ({ said }) => /^(?:这|本|今)[^再去等下]*第[一二两三四五六七八九十\d]+[次回]了?$/.test(said), { is: '况' }],
  // "今天尿了四泡，平时都是三泡"
  [
    '量',
    (_, { before }) => /平[时常](?:都|也|就|是|只)*$/.test(before),
    ({ said }) => ({ is: '况', said: `平时${said}` }),
  ],
  // "尿结石的药还有三颗，今天的喂了"
  [
    '量',
    ({ at }, { before, after, parts }) =>
      /(?:还有|剩下?了?)$/.test(before) &&
      /^(?:$|[，,。；;\s])/.test(after) &&
      parts.some(part => '药保虫'.includes(part.is) && part.at < at),
    { is: '' },
  ],
  // "吃了半个小时"
  ['量', ({ said }, { after }) => /个多?(?:小时|钟头)/.test(said + after.slice(0, 3)), { is: '' }],
  // "想上厕所被布丁堵在门口"
  [
    '况',
    ({ said }, { before }) => HARMED.test(said) && BY.test(before),
    ({ said, at }, { before }) => {
      const [by] = BY.exec(before)!
      return { said: by + said, at: at - by.length }
    },
  ],
  // "拿罐头骗回来称的"
  [
    '吃',
    (_, { before, after }) => /[拿用]$/.test(before) && /^[^，,。；;\s]{0,2}[骗哄引诱勾逗]/.test(after),
    { is: '' },
  ],
  // "本来要洗澡的，水都放好了", "温水敷了五分钟": nobody drank it.
  ['水', (_, { text, after }) => /洗澡/.test(text) && /^[都也]*(?:放|调|烧)/.test(after), { is: '' }],
  ...['喝', '水'].map((is): Mistake => [
    is,
    ({ said }, { after }) => said.endsWith('水') && /^[热冷]?[敷擦]/.test(after),
    { is: '况' },
  ]),
  // "抓到一只跳蚤，三个全滴了药"
  [
    '药',
    ({ said }, { text, before }) => /跳蚤|蜱|虱/.test(text) && said === '药' && /滴(?:上|了)*$/.test(before),
    { is: '虫', said: '滴药', sure },
  ],
  // "今日无事，能吃能拉" asks nothing.
  ['问', ({ said }, { text }) => /^能吃能[喝拉睡]/.test(said) && !/[吗么?？]/.test(text), { is: '' }],
  // "吃喝拉撒一切正常" is told by what it names.
  ['况', ({ said }) => AS_EVER.exec(said)?.[0] === said, { is: '' }],
  // "逗猫棒玩了十来分钟，小黑还想玩": he played, too.
  ...['没', '后'].map((is): Mistake => [is, ({ said }) => /^还(?:想|要|没)玩/.test(said), { is: '' }]),
  // "剪完爪子，挂彩的是我"
  ['况', (_, { after }) => /^的?是我(?![^，,。；;\s])/.test(after), { is: '' }],
  // "右耳朵滴过药水了，左边的等他消了气再滴"
  [
    '况',
    ({ said, end }, { parts }) => said.endsWith('的') && parts.some(({ is, at }) => is === '后' && at === end),
    { is: '' },
  ],
  // "跑酷跑了一下午"
  ['量', ({ said }) => /^一?整?个?[上下]午$/.test(said), ({ said }) => ({ is: '时', said: said.slice(-2), sure })],
  // "喂了第二次药", "益生菌今天喂第二包了"
  ['量', ({ said }) => /^(?:第.|头一|最后一)[次顿回包颗粒片针支罐]$/.test(said), { is: '况', sure }],
  // "吃了几粒就不吃了"
  [
    '没',
    ({ said }, { before }) => /^不[吃喝]/.test(said) && /[吃喝]了[^，,。；;\s]*就$/.test(before),
    ({ said }) => ({ is: said.includes('喝') ? '' : '况' }),
  ],
  // "布丁没怎么玩", but "晚饭没怎么动" is little food.
  [
    '量',
    ({ said }, { after, parts }) =>
      /^[没不]怎么$|^没咋$/.test(said) &&
      (/^[玩睡理]|^动[弹来]/.test(after) || (after.startsWith('动') && !parts.some(({ is }) => '吃喝'.includes(is)))),
    { is: '没' },
  ],
  // "滴完驱虫拿我当仇人，一晚上不理我"
  ['后', ({ said }) => /^一?整?[天晚][上]?[都也]?[没不]/.test(said), { is: '况' }],
  // "昨天软便，今天正常", "昨天便便软今天早上也软", "年糕便便正常，小黑偏软"
  [
    '况',
    ({ said, at }, { text, after, parts }) =>
      (/^(?:很|有点|挺|偏|好多了?)?(?:软|稀|正常|干|硬|成[形型条]|颜色)|^偏[大小多少]/.test(said) ||
        // "周二拉稀，昨天就好了"
        (/^好了$/.test(said) &&
          /[拉稀软]|肚子/.test(text.slice(0, at)) &&
          parts.some(({ is, end }) => is === '时' && end <= at)) ||
        // "下午拉稀了，上午那次还是好的"
        (/^(?:还是?|就|都|也|挺|很)*(?:好(?!一?[点些])|没问题|漂亮|不错|还行|没事)/.test(said) &&
          /[那这][次坨条泡][^，,。；;\s]{0,2}$/.test(text.slice(0, at)))) &&
      !/^[拉尿]/.test(after) &&
      parts.some(
        before =>
          (before.is === '时' || before.is === '谁') &&
          before.end <= at &&
          /^的?(?:[那这][次坨条泡])?(?:[也又是都还就倒]|已经|恢复)*$/.test(text.slice(before.end, at)) &&
          parts.some(({ is, at }) => '便尿'.includes(is) && (at < before.at || before.said.startsWith('除'))),
      ),
    // "昨天的尿是橘黄色的，今天颜色淡了"
    ({ said, at }, { parts }) => ({
      is: /[软稀干硬成]/.test(said)
        ? '便'
        : (parts.findLast(part => '便尿'.includes(part.is) && part.at < at)?.is ?? '便'),
      sure,
    }),
  ],
  // "梳毛，梳下来的毛够再做一只猫"
  ['后', ({ said }) => /^毛?[都也]?(?:够|能|可以)再?(?:做|织|捏|拼|搓|凑|攒)/.test(said), { is: '况' }],
  ['量', (_, { clause }) => IN_STORE.test(clause), { is: '' }],
  // "舔了两口酸奶没事吧": nobody knows that yet.
  [
    '况',
    ({ said }, { before, after }) => said === '没事' && (after.startsWith('吧') || before.endsWith('应该')),
    { is: '问' },
  ],
  // "布丁剪了指甲，年糕只剪了前爪"
  [
    '况',
    (part, around) => likeBefore(part, around) !== undefined,
    (part, around) => ({ is: likeBefore(part, around)!, sure }),
  ],
  // "今天冲了凉", "右耳掏干净了", "拔了两颗牙": what lists know, and what belongs to nothing else.
  ['况', (part, around) => doneIn(part, around) !== undefined, (part, around) => ({ is: doneIn(part, around)!, sure })],
  [
    '量',
    ({ said, at }, { parts }) =>
      /^\d{1,3}(?:克|g)$/i.test(said) && parts.some(({ is, end }) => is === '谁' && end === at),
    { sure },
  ],
  // "三个一块喝的"
  ['量', ({ said }, { after }) => said === '一块' && /^儿?[吃喝分玩]/.test(after), { is: '' }],
  // "补液100毫升，小黑一动没动": he held still.
  ['没', ({ said }) => /^一?动[都也]?[没不]动$/.test(said), { is: '' }],
  // "今晚禁食，水也收了", "水都臭了，洗了重新加的"
  ['水', (_, { after }) => /^[都也]?(?:收|撤|拿走|臭|脏|浑|馊)/.test(after), { is: '' }],
  // "全舔了，等于白抹", "下午一泡，傍晚还有一泡"
  ['后', ({ said }) => /^等于|^白[抹涂喂滴]|还有[一两三][泡坨团条]$/.test(said), { is: '况' }],
  // "胰岛素换新笔芯了"
  ['药', (_, { after }) => /^[又刚]*换了?新?(?:笔|针头|瓶)/.test(after), { is: '' }],
  // "毛球吐出来了，总算"
  ['没', ({ said }) => /^(?:毛球|毛团)?吐(?:了|出)/.test(said), { is: '况' }],
  // "吐了一团毛，之后该吃吃该喝喝"
  ['后', ({ said }) => /该([吃喝睡玩])\1/.test(said), { is: '' }],
  // "医生说好多了，下个月不用再去", "医生说有点胖，要控制饮食": nobody needs to be reminded of that.
  [
    '后',
    ({ said, at }, { parts }) =>
      (/不用|不必|不需要/.test(said) || !/[天周月年次春夏秋冬]|礼拜|星期|再/.test(said)) &&
      parts.some(other => other.is === '病' && other.at < at),
    { is: '况' },
  ],
  // "开了眼药水，滴一周" is what the vet said.
  [
    '后',
    ({ said, at }, { parts }) => CURE.test(said) && parts.some(other => other.is === '病' && other.at < at),
    { is: '况' },
  ],
]
