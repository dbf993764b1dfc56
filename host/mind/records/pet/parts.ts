import { illnesses } from '../../../lists/health'
import { partsOf, type Part } from '../../parts'
import { NUMBER } from '../../sentence/numbers'
import { clauseOf } from '../clauses'
import { TURNED } from './born'
import { isKnown } from './breed'

/** What the form of a pet has no place for, though it was understood. */
export const NO_PLACE = '无处'

interface Around {
  text: string
  before: string
  after: string
  parts: Part[]
}

/** "[吃鸡肉]和鸭肉会拉肚子" */
const ILLNESS = '(?:拉肚子|拉稀|窜稀|腹泻|软便|吐|痒|挠|起?疹|过敏|胀气|不舒服)'
const MAKES_ILL = new RegExp(`^(?:[和跟或、][^，,。]{1,4}?)?(?:之?后|完)?(?:就|会|都|老|总|也|容易|马上)*${ILLNESS}`)
const OTHERS_BEFORE = '(?:[^，,。爱喜只就但能]{1,8}[和跟或、])?'
const EATS = new RegExp(`(?<![爱欢])[吃喝碰]了?${OTHERS_BEFORE}$`)
const DISLIKES = new RegExp(
  `(?:不(?:太|怎么|咋|是?很|大)?(?:爱|喜欢|肯|想|碰|吃|喝)|讨厌|害?怕|嫌弃|拒绝?)[吃喝]?${OTHERS_BEFORE}$`,
)
/** "过敏的东西有牛肉、虾和奶制品" */
const ALLERGIC_TO = /(?:过敏(?:的|[源原]|物|[：:])|(?:不能|不可以|不让|忌)[吃喝])[^，,。爱喜只能]*$/
const TOLD_BORN = /生日(?!不详|不知道|不清楚|未知)|出生|[生下]的|生于/
/** "没耳螨", but not "没尾巴" */
const DENIED = /^(?:没有?|无)(?!牙了?$|尾|耳朵|眼睛|腿|精神|力|食欲|胃口)/
/** "叫年年，[妈妈]叫岁岁" */
const isRelative = ({ said, at }: Part, { after, parts }: Around) =>
  /^(?:爸爸|妈妈|哥哥|弟弟|姐姐|妹妹)$/.test(said) &&
  /^[叫是]/.test(after) &&
  parts.some(other => other.is === '名' && other.at < at)

/** Whatever tells a sex has one of these. */
const OF_SEX =
  /[公母男女雌雄弟妹哥姐爸妈爷娘姑婆她妞帅♂♀]|奶奶|小子|小伙|儿子|王子|丫头|闺女|老头|老太|先生|gg|mm|boy|girl/i
/** Whatever tells that it is neutered has one of these, but "做过拔牙" hasn't. */
const OF_NEUTERING = /[绝育阉噶嘎割骟蛋]|去势|结扎/
/** "超级粘人" and "爱爬高" are no illnesses. */
const NATURE = /^(?:爱|喜欢)|[粘黏]人$|胆小|怕生|活泼|乖|调皮|捣蛋|聪明|听话|话[痨多]/
/** "喜欢[磨牙]" */
const DOES = /^(?:磨牙(?![棒饼])|睡|玩|跑|晒|抱|咬|跳|散步|游泳|唱|拆|挖|钻|躲|洗|出[门去]|打[滚架]|撒娇|[粘黏]|跟)/

/** What is marked as one thing, when the words around it say that it's another, and what it is then. */
const better: [is: string, isOther: (part: Part, around: Around) => boolean, becomes: Partial<Part>][] = [
  // "过敏原：鸡肉"
  ['病史', ({ said }) => /^过敏[原源物]?$/.test(said), { is: '' }],
  // "对粮食里的玉米过敏"
  ['过敏', (_, { after }) => /^里的?[^，,。]/.test(after), { is: '' }],
  // "叫豆腐，平时都叫它臭豆腐"
  ['过敏', (_, { text }) => !/过敏|敏感|不|忌|别|[会就]|痒|吐|拉|疹|便/.test(text.replace('不过', '')), { is: '' }],
  // "过敏 无"
  ['过敏', ({ said }) => /^(?:无|没有?|暂无)$/.test(said), { is: '' }],
  // "叫[声很大]", "[半夜叫]"
  ['名', ({ said }, { before }) => (before.endsWith('叫') ? /^[声唤得着]/ : /.叫$/).test(said), { is: NO_PLACE }],
  // "兔兔，红眼睛"
  [
    '名',
    ({ said }, { before }) => /(?:眼睛|耳朵|尾巴)$/.test(said) && !/[叫名是][^，,。；;\s]*$/.test(before),
    { is: NO_PLACE },
  ],
  // "老六是只德文，怕冷"
  ['名', ({ said }, { before }) => /^怕./.test(said) && !/[叫名是]$/.test(before), { is: NO_PLACE }],
  // "老二，摩卡，暹罗" has a name besides.
  [
    '名',
    ({ said, end }, { before, parts }) =>
      /^老[大二三四五幺]$/.test(said) &&
      !/[叫名]$/.test(before) &&
      parts.some(({ is, at }) => is === '名' && at >= end),
    { is: '' },
  ],
  // "没名字，橘的", "还没名字，黑白的"
  [
    '名',
    ({ said }, { before, after }) =>
      /^[橘黑白灰花黄蓝棕]{1,2}色?$/.test(said) && after.startsWith('的') && !/[叫名]$/.test(before),
    { is: '种' },
  ],
  // "布偶猫 蓝双 弟弟 Lucas"
  [
    '名',
    ({ said }, { before }) => /^[蓝海巧丁红]双$|^(?:双|重点)色$/.test(said) && !/[叫名]$/.test(before),
    { is: '' },
  ],
  ['生日', ({ said }) => /^[a-z]+$/i.test(said), { is: '名' }],
  // "毛豆喜欢纸箱子", "怕吹风机"
  ['名', (_, { before }) => /(?:喜欢|最爱|[爱怕])[玩钻抓咬睡吹听见坐洗剪]?$/.test(before), { is: NO_PLACE }],
  // "布丁同父同母的妹妹也接来了"
  ['种', (_, { after }) => /^(?:的?同[父母胎窝胞]|生了)/.test(after), { is: '' }],
  // "招财也加进来，大黄猫"
  [
    '名',
    ({ said }, { before, parts }) =>
      /[猫狗犬]$/.test(said) &&
      isKnown(said) &&
      !/[叫名是][^，,。；;\s]*$/.test(before) &&
      !parts.some(({ is }) => is === '种'),
    { is: '种' },
  ],
  // "叫狮子，怕热"
  [
    '名',
    ({ at }, { text, before, parts }) =>
      !/[叫名][^，,。；;\s]*$/.test(before) &&
      parts.some(other => other.is === '名' && other.at < at && text.slice(0, other.at).endsWith('叫')),
    { is: NO_PLACE },
  ],
  // "对鸡肉过敏，只能吃鱼和鸭子"
  ['过敏', (_, { before }) => /(?<!不)能吃[^，,。]{0,8}$/.test(before), { is: '' }],
  // "不爱吃鸡肉", "除了鸡肉什么都过敏"
  ['过敏', (_, { before }) => /(?:不(?:太|怎么)?(?:爱|喜欢)|讨厌)[吃喝]?$|除了?$/.test(before), { is: NO_PLACE }],
  // "对鸡肉不过敏"
  ['过敏', (_, { after }) => /^[^，,。]{0,4}(?:不会?|没有?)(?:过敏|反应|感觉|兴趣|事)/.test(after), { is: NO_PLACE }],
  ['绝育', ({ said }) => !OF_NEUTERING.test(said), { is: NO_PLACE }],
  ['爱吃', (_, { before }) => ALLERGIC_TO.test(before), { is: '过敏' }],
  // "海鲜一概不能吃"
  [
    '爱吃',
    (_, { after }) => /^[^，,。爱喜只]{0,5}(?:不能|不可以|不让|别)(?:再|给)?[它他她]?[吃喝碰沾]/.test(after),
    { is: '过敏' },
  ],
  ['爱吃', (_, { before, after }) => EATS.test(before) && MAKES_ILL.test(after), { is: '过敏' }],
  ['爱吃', (_, { before }) => DISLIKES.test(before), { is: NO_PLACE }],
  [
    '爱吃',
    ({ said }, { before }) => (DOES.test(said) && !/[吃喝啃舔]$/.test(before)) || /[玩追叼抓]$/.test(before),
    { is: NO_PLACE },
  ],
  // "最喜欢啃拖鞋"
  [
    '爱吃',
    ({ said }, { before }) =>
      /[啃咬嚼舔]/.test(before.slice(-1) + said) && /[鞋袜线纸椅桌门墙布]$|沙发|家具|塑料|手指|头发/.test(said),
    { is: NO_PLACE },
  ],
  // "叫尼莫，小丑鱼"
  ['爱吃', ({ said }, { text }) => /[鱼龟虾蛇鸟]$/.test(said) && !/[吃喝啃舔馋爱欢见]/.test(text), { is: '种' }],
  // "是条金鱼", "金鱼一条"
  [
    '爱吃',
    (_, { before, after }) => /(?:是|养了?)一?[条只]$/.test(before) || /^一[条只](?=[，,。\s]|$)/.test(after),
    { is: '种' },
  ],
  // "对鸡肉和麦子都过敏"
  ['爱吃', (_, { after }) => /^(?:都|也|全|会|就)*过敏/.test(after), { is: '过敏' }],
  // "大名王富贵，小名旺旺"
  [
    '爱吃',
    ({ said, sure }, { text }) => sure < 0.8 && !/[吃喝啃舔嗑馋爱欢喂]/.test(text.replace(said, '')),
    { is: '' },
  ],
  // "吃兔肉没事"
  ['爱吃', (_, { after }) => /^(?:就|都|倒|也|是)*(?:没事|没问题|不过敏)/.test(after), { is: NO_PLACE }],
  ['爱吃', ({ said }) => /减肥|减重/.test(said), { is: NO_PLACE }],
  // What a vet ordered is no favourite.
  ['爱吃', ({ said }) => said.includes('处方'), { is: '' }],
  // "没耳螨", "肾没有问题"
  [
    '病史',
    ({ said }, { before }) =>
      /(?:没有?|无|没得过)$/.test(before) || DENIED.test(said) || /没有?(?:什么|啥)?(?:问题|毛病|事)/.test(said),
    { is: NO_PLACE },
  ],
  ['病史', ({ said }) => NATURE.test(said), { is: '' }],
  // "取名逗号，因为尾巴尖总是弯着"
  ['病史', (_, { before }) => /[叫名][^。；;]*因为[^，,。]{0,4}$/.test(before), { is: '' }],
  // "三个月前摔断过腿"
  ['年龄', (_, { after }) => /^[以之]?前/.test(after), { is: '' }],
  // "才买回来两天", "绝育做了两个月了", "一岁的时候绝育的"
  [
    '年龄',
    ({ said }, { before }) =>
      /(?:[买接领捡抱带]回[来家]?|到家|来我们?家|养)(?:[了才有]|[\d一二两三四五六七八九十]+年零?)*$/.test(before) &&
      // "今天刚到家才两个月"
      !(/[月岁]/.test(said) && /(?:今天|昨天|刚)[^，,。]{0,4}$/.test(before)),
    { is: '' },
  ],
  ['年龄', (_, { before }) => /绝育[做完了过有已经都快]*$/.test(before), { is: '' }],
  ['年龄', (_, { after }) => /^多?大?的?时候?[^，,。]{0,4}(?:绝育|[割噶嘎]|来|[买接领捡抱带])/.test(after), { is: '' }],
  // "今年十三了"
  ['生日', ({ said }, { after }) => new RegExp(`^今年${NUMBER}$`).test(said) && !/^出?生/.test(after), { is: '年龄' }],
  // "生日不清楚，就写今年四月一号吧", "出生于5月5日"
  [
    '到家',
    (_, { before }) => /生日[^，,。]*(?:[，,\s]+[就先那]*[写填算按当]成?)?$|出?生[于在日][期是：:]*$/.test(before),
    { is: '生日' },
  ],
  // "今年春天孵出来的"
  ['到家', (_, { after }) => /^[^，,。]{0,3}(?:孵|破壳|出生)/.test(after), { is: '生日' }],
  // "领养日是2025年8月1号"
  [
    '生日',
    (_, { text, before }) =>
      /(?:领养|收养|到家|来我们?家|[接抱捡带领买]回)[^，,。]{0,3}[日天期间][是：:\s]*$/.test(before) &&
      !TOLD_BORN.test(text),
    { is: '到家' },
  ],
  // "豆豆是上个月买的泰迪"
  [
    '生日',
    (_, { text, after }) =>
      /^(?:刚|才|就|从[^，,。]{1,6})?(?:开始养|买|领养|收养|[接捡抱带])/.test(after) && !TOLD_BORN.test(text),
    { is: '' },
  ],
  // "叫布朗，布偶，同一窝的，4月12日"
  [
    '到家',
    ({ said }, { text }) => /\d[日号]?$/.test(said) && !/到|接|领|捡|抱|买|带|来|养|入|送|搬|回|进/.test(text),
    { is: '生日' },
  ],
  ['到家', (_, { after }) => TURNED.test(after), { is: '' }],
  ['绝育日', (_, { after }) => TURNED.test(after), { is: '' }],
  // "柴犬，公，22斤，2022.4.1，已绝育"
  [
    '绝育日',
    (_, { before, after, parts }) =>
      /(?:^|[，,；;\s])$/.test(before) &&
      /^[，,；;\s]+已/.test(after) &&
      !/绝育[^，,；;\s]*[，,；;\s]+$/.test(before) &&
      !parts.some(({ is }) => is === '生日'),
    { is: '生日' },
  ],
  // "叫芝麻[大概]两岁"
  ['公', ({ said }) => !OF_SEX.test(said), { is: '' }],
  ['母', ({ said }) => !OF_SEX.test(said), { is: '' }],
  // "母猫布丁下了一只"
  ['母', (_, { after }) => /^猫?[^，,。\s]{0,3}[生下]了/.test(after), { is: '' }],
  ['公', isRelative, { is: NO_PLACE }],
  ['母', isRelative, { is: NO_PLACE }],
  // "我家小公主"
  ['公', ({ said }, { after }) => (said + after).includes('公主'), { is: '母' }],
  ['公', (_, { before }) => /不[是像]$/.test(before), { is: '母' }],
  ['母', (_, { before }) => /不[是像]$/.test(before), { is: '公' }],
]

/** "吃海鲜会痒" is marked up to its end, and "对虾过敏" from its beginning. */
function trimmed(part: Part): Part {
  const at = part.at + (/^[对吃喝]./.test(part.said) ? 1 : 0)
  const said = part.said.slice(at - part.at).replace(/(?<=.)(?:会|就|都|不|敏感?)[^，,。]*$/, '')
  return { ...part, at, said, end: at + said.length }
}

/** "五斤[重气管塌陷]", "是[条吉娃娃]": what belongs to the words before. */
const LEADS: Record<string, RegExp> = { 病史: /(?<=[斤克g])重(?=..)/y, 种: /(?<=[是了买养有])[条只个头匹窝](?=..)/y }
/** "皮肤不太好[老是痒]", "慢性肾病[二期]", "4个月[零10天]" */
const GOES_ON: Record<string, RegExp> = {
  病史: /(?:[老总]是?|经常|一直)[^，,。\s]{1,3}(?=[，,。\s]|$)|[一二三四1-4][期级]|(?<=堵)塞/y,
  年龄: new RegExp(`零${NUMBER}(?:天|周)`, 'y'),
}

/** "摔断过[前腿]", "吃[泌尿处方粮]": less than half of what was said. */
const PARTLY = /^[左右前后半截]*(?:腿|脚|爪子?|眼睛?|耳朵?|尾巴?|牙齿?|骨盆)$|^[^吃]*处方粮?$/

/** A part from where it really begins to where it really ends. */
function whole(part: Part, text: string): Part {
  const found = (way: RegExp | undefined, from: number) => {
    if (!way) return 0
    way.lastIndex = from
    return way.exec(text)?.[0].length ?? 0
  }
  if (part.is === '病史' && PARTLY.test(part.said)) {
    const [at, end] = clauseOf(text, part)
    return { ...part, at, end, said: text.slice(at, end) }
  }
  const at = part.at + found(LEADS[part.is], part.at)
  const end = part.end + found(GOES_ON[part.is], part.end)
  return { ...part, at, end, said: text.slice(at, end) }
}

/** "有[多囊][肾鼻泪管堵塞]": two illnesses in one breath, parted where the first one's name ends. */
function partedAt(text: string, parts: Part[]) {
  for (const [index, part] of parts.entries()) {
    const next = parts[index + 1]
    if (part.is !== '病史' || next?.is !== '病史' || next.at !== part.end) continue
    const name = illnesses.find(each => each.length > part.said.length && text.startsWith(each, part.at))
    if (!name || part.at + name.length >= next.end) continue
    const end = part.at + name.length
    Object.assign(part, { said: name, end })
    Object.assign(next, { said: text.slice(end, next.end), at: end })
  }
  return parts
}

/** What is what in a description of a pet. */
export function petParts(text: string): Part[] {
  const parts = partedAt(text, partsOf('pet', text).parts).map(part =>
    /过敏|爱吃/.test(part.is) ? trimmed(part) : whole(part, text),
  )
  const known = parts.map(part => ({ ...part }))
  for (const part of parts) {
    const around = { text, before: text.slice(0, part.at), after: text.slice(part.end), parts: known }
    const [, , becomes] = better.find(([is, isOther]) => part.is === is && isOther(part, around)) ?? []
    Object.assign(part, becomes)
  }
  return parts
}

/** The words around a part, up to the next ones on both sides: "不爱吃狗粮". */
export function aroundOf(text: string, part: Part, parts: readonly Part[]) {
  const [first, last] = clauseOf(text, part)
  const from = Math.max(first, ...parts.flatMap(({ end }) => (end <= part.at ? end : [])))
  const to = Math.min(last, ...parts.flatMap(({ at }) => (at >= part.end ? at : [])))
  return text.slice(from, to).replace(/^[了的]+|(?:只|就|但)*(?:喜欢|爱)吃?$/g, '')
}
