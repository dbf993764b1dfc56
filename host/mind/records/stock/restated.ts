import { NUMBER, numberOf } from '../../sentence/numbers'
import { anyNameOf } from '../../sentence/pets'
import { shared } from '../../home/cupboard'
import { OTHERS } from './counted'
import { dosesIn, withCounts, withoutUsed } from './howMany'
import { MEASURE, PIECE } from '../prices'
import { withNearDays } from './shelfLife'

/** "两百块" is money. */
const COUNT = `${NUMBER}\\s*[大小]?${PIECE.replace('块', '')}`

/** "买了罐头 忘了多少个", "具体几个不记得" */
const FORGOTTEN =
  /(?:忘了?|忘记了?|不记得|不知道|没数|记不清)(?:是|买了)?(?:多少|几)[^，,。；;\s]{0,3}|(?:具体)?(?:多少|几)[^，,。；;\s]{0,3}(?:忘了?|忘记了?|不记得了?|不知道|没数|记不清了?)/
/** "带了几根猫条" tells that there are some. */
const SOME = new RegExp(`(?<=[买带送拿囤收寄拎给][了来到])(?:好?几|若干|好多|好些)${PIECE}?`)
/** "三个罐头，有一个是牛肉的", "两罐羊奶粉，一罐送朋友": what the others are, nobody said. */
const SOME_OF = new RegExp(
  `其中有?${NUMBER}${PIECE}[^，,。；;\\s\\d]*(?:[破坏漏烂碎瘪]|送[人给了]|给)[^，,。；;\\s\\d]*|(?:其中|里面)*有${NUMBER}${PIECE}是(?![送赠])[^，,。；;\\s]*的|(?<=[，,\\s])${NUMBER}${PIECE}(?:(?:送给?|分给?|给)了?${OTHERS}|[破坏漏烂碎瘪]了(?:[，,\\s]*[扔丢]掉?了)?)[^，,。；;\\s]*`,
  'g',
)
function someOf(text: string) {
  const found = text.match(SOME_OF) ?? []
  return found.length === 1 ? found : []
}
/** "前天买的营养膏忘了跟你说，补一下" */
const LATE = /[，,\s]*忘(?:记)?了?(?:跟你|告诉你)?[说讲记]?了?(?=$|[，,。；;\s])(?![，,\s]*(?:多少|几))/g
/** "发现还有一包冻干没记" */
const UNWRITTEN = new RegExp(`(?:还|又)有(${COUNT}[^，,。；;]*?)还?没[记录登][上过]?$`)
/** "之前忘记登记的一袋猫粮" */
const FORGOT = /(?:之前|上次|刚才|昨天)?(?:忘记?了?|漏了?|没)[登记录入写]{1,2}[上过了]?的(?=[一二两三四五六七八九十\d])/
/** "翻出来三盒驱虫药", "抽屉里发现两支化毛膏" */
const FOUND = new RegExp(`(?:[翻找搜摸掏](?:出来?|到了?)了?|发现了?(?:还有|有)?)(?=${COUNT})`)
/** "又买了两罐，现在一共五罐", "又囤了4包，加上原来的2包一共6包": with those that were there. */
const WITH_OLD = new RegExp(
  `(?<=${COUNT}.*)[，,\\s]*(?:加上?(?:原来|之前|以前|家里|原有|剩下?)[^，,。；;]*|(?:现在|目前|这下|家里|手上|总共)[^，,。；;\\d]{0,3})(?:一共|总共|共|合计)(?:就?[有是])?${COUNT}了?(?=$|[，,。；;\\s])`,
)
/** "又买重了，现在一共三罐" */
const ONLY_ALL = new RegExp(
  `(?:(?:现在|目前|这下|家里|手上)[^，,。；;\\d]{0,3}(?:一共|总共|共)(?:就?[有是])?|[一总]共还[有剩])${COUNT}`,
)
export const isOnlyAll = (said: string) => !WITH_OLD.test(said) && ONLY_ALL.test(said)
const ASKS = /[?？吗呢]|啊$|来着|上次|上回|一共|总共|还[有剩]|[这本上]个?月|今年|去年/

/** "猫粮下单了，明天到" */
const ON_ITS_WAY = /(?:明天|后天|下周.?|过几天|还没)[^，,。；;\s]{0,2}(?:送?到(?!期)货?|送来|发货)|还?在路上/

/** A piece of a text in its owner's own words, whatever became of it. */
export function asSaid(piece: string, said: string) {
  if (said.includes(piece) && piece.length > 3) return piece
  const pieces = said.split(/[\s，,。；;！!？?、…]+/)
  return pieces.toSorted((a, b) => shared(b, piece).length - shared(a, piece).length)[0]!
}

/** What went before more of it came: "化毛膏用完了，新买的一支放进去", "猫粮快见底了，补了一袋两公斤的". */
const USED_UP = new RegExp(
  `(?:就|都|也|又|已经)*(?:快要?|马上)?(?:(?:[用吃喝喂]完|[用吃喝喂]?光|没|见底|空|不多|不够|过期|[扔丢]掉?)了)(?=[^。；;]*(?:[又再补买囤换新]|下单|到)(?:了|的)?(?:买|囤|补|来|拿|到|换|开)?(?:了|的)?${NUMBER}${PIECE}(?:新的?|回来|${NUMBER}${MEASURE}的?|[^，,。；;\\s\\d]{1,4}[味款]的)?(?:$|[，,。\\s还每一刚放]))`,
  'g',
)

/** "把3包猫砂加进库存" */
const ADD_IT = new RegExp(`^(?:请|帮我)?把(?=${COUNT})([^，,。；;]+?)(?:加|录|登|记|存|放)[进到入上][^，,。；;]*$`)
/** "又叫了4包，下午到的" */
const ORDERED = new RegExp(`(?<=[又再])[叫订点]了(?=${COUNT})`)
/** "赠品小样10包" */
const GIFTS = new RegExp(`赠品([^，,。；;\\s\\d是有]{1,6}?)(${COUNT})`)
/** "我刚把新买的三包冻干放进零食柜" */
const PUT_AWAY = new RegExp(
  `(?:我|刚|把|将)*(?:刚|新|今天|昨天)*(?:买|囤|到|收到)的(?=${COUNT})([^，,。；;\\s]+?)(?:都|也)?(?:放|收|塞|存|搬)[进到在][^，,。；;\\s]*$`,
)
/** "过期的猫条扔了5根，新买20根补上" */
const REPLACED = new RegExp(
  `(?:过期|坏掉?|旧|发霉)了?的([^，,。；;\\s\\d]{2,6}?)(?:都|全)?[扔丢倒]掉?了?(?:${COUNT})?[，,\\s]*(?:又|新|再|重新)*(?:买|补|囤)了?(?=${COUNT})(${COUNT})(?:补上|回来)?`,
)

/** "罐头 24 罐" */
const SPACED = new RegExp(`(?<=\\d)\\s+(?=${PIECE}(?:$|[\\s，,。；;、/]))`, 'g')

const PUT_IN =
  /^(?:请|麻烦|帮我?|给我)*(?:往?(?:库存|囤货)里?)?(?:再|又)?(?:入库|录入|登记|添加|新增|增加|加|放|记)(?:一下|上|进去|进来|入)?/
    .source

const ASKS_WHAT = /[?？吗哪啥几]|什么|多少/

/**
 * What is said in many ways, in the one that is understood best. Nothing is added: whoever is asked to look over a piece
 * is shown their own words.
 */
export function restated(said: string, today: string, pets: { petname: string }[]) {
  const all = isOnlyAll(said) && !ASKS_WHAT.test(said) ? (ONLY_ALL.exec(said)?.[0] ?? []) : []
  const vague = ASKS.test(said) ? [] : [FORGOTTEN, SOME].flatMap(pattern => pattern.exec(said)?.[0] ?? [])
  const asides = ASKS_WHAT.test(said) ? [] : [...dosesIn(said), ...someOf(said)]
  const known = said
    .replace(SPACED, '')
    .replace(LATE, '')
    .replace(UNWRITTEN, '买了$1')
    .replace(FORGOT, '买的')
    .replace(FOUND, '买了')
    .replace(WITH_OLD, '')
    .replace(REPLACED, '买了$2$1')
    .replace(PUT_AWAY, '买了$1')
    .replace(ADD_IT, '买了$1')
    .replace(ORDERED, '买了')
    .replace(GIFTS, '送了$2$1')
  const rest = asides.reduce((left, aside) => left.replace(aside, ''), known)
  const { text: present, used } = ASKS_WHAT.test(said) ? { text: rest, used: [] } : withoutUsed(rest)
  const counted = withCounts(vague.length ? present.replace(FORGOTTEN, '').replace(SOME, '一些') : present, pets)
  // "送了布丁三罐"
  const us = `(?:我|${anyNameOf(pets)})`
  const text = counted
    // "抽奖中了一袋猫砂", "妈妈给了我三包冻干": what comes as a gift comes in.
    .replace(
      new RegExp(
        `(?:[给送寄带拿拎](?:给|了|来)*${us}了?|[送寄带拿拎](?:来|过来)了?|(?<!看)[中赢]了|抽中了?|补了)(?=${COUNT})`,
        'g',
      ),
      '买了',
    )
    // "商家随箱送了三包湿巾", "妈妈送了两袋猫砂", "赠品有两包试吃"
    .replace(
      new RegExp(
        `^(?!.*[买囤到拆])(?:[商店卖]家|老板|客服|快递|我?(?:妈妈?|爸爸?|[姐姨姑]|朋友|同事|闺蜜|邻居))[^，,。；;\\s]{0,3}[送赠塞]了(?=${COUNT})|^赠品(?:有|是)(?=${COUNT})`,
      ),
      '买了',
    )
    // "猫砂买三送一", where nothing else tells how many
    .replace(new RegExp(`买(${NUMBER})送(${NUMBER})(?!${PIECE})(?!.*(?<![每一\\d])${COUNT})`), '买了$1件送$2件')
    // "前天买的那支营养膏"
    .replace(new RegExp(`(?<=[买囤抢到]的)那(?=${PIECE})`, 'g'), '一')
    // "双十二囤的粮"
    .replace(/(?<=^|[，,。；;\s]|[买囤抢到]的)粮(?=[^\s，,。；;食]{0,3}(?:[到收买]|$|[\s，,。；;]))/g, '猫粮')
    // "新猫砂盆到货！顺便补了两包除臭粉"
    .replace(
      new RegExp(`(?<=^|[，,。！!；;\\s])新?的?([^\\s，,。！!；;\\d的]{2,6}?)到货了?(?=[，,。！!；;\\s].*${COUNT})`),
      (said, thing: string) => (/快递|包裹|今天|刚|终于|东西/.test(thing) ? said : `买了一个${thing}`),
    )
    // "新买了瓶洗耳液"
    .replace(new RegExp(`(?<=[买囤拿送到]了)(?=[包袋罐盒瓶桶支根条箱把](?![了子装])[^\\s，,。；;\\d])`, 'g'), '一')
    // "买成狗粮了"
    .replace(/买成(?=.{2})/, '买了')
    // "请入库5罐羊奶粉", "再加两个罐头"
    .replace(new RegExp(`${PUT_IN}(?=${COUNT})`), '买了')
    // "猫砂用完了又买了两包"
    .replace(USED_UP, ' ')
    // "买了点零食什么的"
    .replace(/(?<=[买带送拿囤收][了来到].{2,})(?:什么|啥)的(?=$|[\s，,。；;])/g, '')
    // "胸背带也买了"
    .replace(/([^\s，,。；;也]{2,8})也([买囤拿]了)/g, '$2$1')
    // "24*80g"
    .replace(new RegExp(`(?<![\\d.])(\\d+)\\s*([x×*])\\s*(\\d+(?:\\.\\d+)?\\s*${MEASURE})(?![a-z])`, 'gi'), '$3$2$1')
    // "妙鲜包 85*24"
    .replace(/(?<=[罐包条]\D*)(?<![\d.])([1-9]?\d[05])\s*([x×*]\s*\d\d?)(?![\d.]|\s*[a-z克])/gi, '$1g$2')
    // "85g*24 两箱"
    .replace(
      new RegExp(`(\\d+)\\s*[g克]\\s*[x×*]\\s*(\\d+)[罐个包支条]?[\\s，,]*(${NUMBER}箱)`, 'gi'),
      '$1克 $3 每箱$2个',
    )
    // "24包，12包给布丁，12包给年糕" are 24.
    .replace(new RegExp(`(?<=${COUNT}.*)[，,\\s]+${COUNT}(?:是|都)?给${us}`, 'g'), '')
    // "猫砂6L×4"
    .replace(new RegExp(`(\\d\\s*${MEASURE})\\s*[x×*]\\s*(\\d+)(?=$|[\\s，,。；;])`, 'gi'), '$1 $2个')
    // "差不多一斤"
    .replace(new RegExp(`差不多(?=${NUMBER})`, 'g'), '大概')
    // "一斤二两"
    .replace(
      new RegExp(`(${NUMBER})斤([一二三四五六七八九]|\\d)两`, 'g'),
      (_, much: string, more: string) => `${numberOf(much) * 500 + numberOf(more) * 50}克`,
    )
    // "三两小鱼干"
    .replace(
      new RegExp(
        `(?<![零一二两三四五六七八九十百千万半\\d])([半二三四五六七八九]|\\d)两(?=$|[\\s，,。；;的重装]|[^\\d百千万]{2,4}$)(?!${PIECE})`,
        'g',
      ),
      (_, much: string) => `${numberOf(much) * 50}克`,
    )
    // "好多罐罐", but not "两罐罐头"
    .replace(/罐罐(?!头)/g, '罐头')
    // "猫粮一袋¥128"
    .replace(/\s*[¥￥]\s*(?=\d)/g, ' ')
    // "一排四个，买了5排": packs like any others
    .replace(new RegExp(`(?<=${NUMBER}|每)[排板](?![骨凳])`, 'g'), '盒')
    // "十块钱三个的小罐头拿了九个"
    .replace(
      new RegExp(`(${NUMBER})(?:元|块钱?)(${NUMBER})(${PIECE})(?=.*[买拿要来囤]了?${NUMBER}\\3)`),
      (_, price: string, count: string, piece: string) =>
        `${Math.round((numberOf(price) / numberOf(count)) * 100) / 100}元一${piece}`,
    )
    // "一箱罐头二十四个，压瘪了俩，能用的22个"
    .replace(
      new RegExp(
        `(?:[一1][箱盒包袋])?([^\\s，,。；;\\d]{0,8}?)${NUMBER}(${PIECE})[，,\\s].*(?:能用|完好|好)的(?:就|还|只)?[有剩是]?(${NUMBER}\\2)$`,
      ),
      '$1$3',
    )
    // "开了一盒，还有两盒没开", "拆了一包冻干，还剩两包没动", "破了两个，还有22个好的"
    .replace(
      new RegExp(
        `(?<!又)(?:刚刚?|已经|今天)*(?:[拆开]封?|[破坏碎漏])了${COUNT}([^，,。；;\\s\\d]*?)[，,\\s]*还[有剩]了?(${COUNT})(?:没[拆开动用]封?的?|好的)?`,
      ),
      '$1$2',
    )
    // "给布丁买了一包零食"
    .replace(
      new RegExp(`给(?:[我咱]们?家|家里)?的?(?:${us}|它|[小大老]?[猫狗][咪狗]?|主子|毛孩子)们?(?=又?[买囤])`),
      '',
    )
    // "买了一包零食给猫吃"
    .replace(new RegExp(`(?<=买.*)(?:来|给(?:${us}|它们?|猫咪?))?(?<!试)[吃喝煮玩用](?=$|[，,。；;\\s])`, 'g'), '')
    .replace(/(?<=[买带送拿囤收][了来到])一?点儿/, '点')
    // "到期 270315"
    .replace(/(?<=(?:期|至|到|生产)\D{0,2})([23]\d)(0[1-9]|1[0-2])([0-3]\d)(?!\d)/g, '20$1年$2月$3日')
  // What it cost may stay open, how many came may not.
  return {
    text: ASKS_WHAT.test(said) ? text : withNearDays(text, today),
    vague: [
      ...[all].flat(),
      ...vague.filter(piece => !piece.includes('钱')),
      ...asides,
      ...used,
      ...(ON_ITS_WAY.exec(said) ?? []),
    ],
  }
}
