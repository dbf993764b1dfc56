import { SURE, type Part } from '../../parts'
import { NUMBER, numberOf } from '../../sentence/numbers'
import { IN_ALL, MEASURE, ONE, ONE_AFTER, PIECE, pieceOf } from '../prices'

const number = new RegExp(`(${NUMBER})\\s*([万wk千打])?`, 'i')
const times: Record<string, number> = { 万: 10_000, w: 10_000, k: 1000, 千: 1000, 打: 12 }
export function yuanOf(said = '') {
  const [, much, many] = number.exec(said.replaceAll(',', '').replace(/俩/, '两').replace(/仨/, '三')) ?? []
  return much ? numberOf(much) * (times[many?.toLowerCase() ?? ''] ?? 1) : 0
}

const OF_ALL = new RegExp(`(?:${IN_ALL}|[买拿要挑付]了一${PIECE})\\s*$`)

const WITH = new RegExp(`[和跟与](${NUMBER}|俩|仨)个?(?:室友|朋友|同事|邻居|同学|姐妹|人)`)
const PEOPLE = new RegExp(`(${NUMBER}|俩|仨)\\s*(?:个?人|家|个|户)?(?=[^一]*(?:[分摊]|[aA]{2}))`)
const ANY_PEOPLE = new RegExp(`(${NUMBER}|俩|仨)\\s*个?人`)
/** How much of a price the speaker paid: "一人一半", "三家平摊", "我出0.333". */
export function shareOf(text: string, said = '') {
  // "三只平摊" are the speaker's own.
  if (/只/.test(said)) return 1
  // "AA猫砂，一共80，三个人"
  // "一年128，平摊下来一个月十块多" was paid alone.
  if (/摊下来[^，,。；;\s]{0,3}一(?:个?月|天|次|袋|包)/.test(text)) return 1
  // "436块5我先付的，回头跟室友一人一半" has left the purse whole.
  if (/我先[付垫给](?!了?一半)|还没[给转还]/.test(text)) return 1
  // "我付了一半她付了一半，一共320", "一天60，先付了一半"
  const shared =
    said ||
    (/(?<![饭餐茶锅会酒烤]的?)[aA]{2}(?!完)|平[分摊]|(?:我|先)[付交出掏]了?一半(?!\D{0,6}(?:\d|[一二两三四五六七八九]?[十百千]))/.exec(
      text,
    )?.[0] ??
      '')
  if (!/半|[分摊各]|[aA]{2}|\d/.test(shared)) return 1
  const part = yuanOf(/0\.\d+/.exec(said)?.[0])
  const among = (yuanOf(WITH.exec(text)?.[1]) || -1) + 1 || yuanOf((said ? PEOPLE : ANY_PEOPLE).exec(said || text)?.[0])
  return part || 1 / (among > 1 ? among : 2)
}

/** "每天打针80" */
const EACH_TIME = new RegExp(`每(${PIECE})(?!月|[^，,。；;\\s]*[共总花])[^\\d的，,。；;\\s]{1,5}$`)
/** "罐头9块，买了20罐", "以前65现在要78，买了三支": what one of them cost */
const BOUGHT_THEN = new RegExp(
  `^(?:元|块钱?)?了?[，,\\s]*(?:我|就|又|还是|也|没忍住|一口气)*[买拿囤来要抢]了?((?:${NUMBER}|俩|仨)打?)(?![\\d.]|\\s*${MEASURE}|[次回趟])`,
)
/** "9.9抢了5包湿巾" */
const FOR_ALL = new RegExp(`^(?:元|块钱?)?[买拿囤抢]了?(?:${NUMBER}|俩|仨)${PIECE}[一-龥]{2}`)
/** "开了一周的药，一天12块" */
const WEEKS = new RegExp(`(${NUMBER})个?(?:周|星期|礼拜)(?=的|[，,\\s])`)
/** "35的猫抓板买了两个", "九块九包邮的逗猫棒，我买了俩" */
const SO_PRICED = new RegExp(
  `^(?:元|块)?(?:包邮|[一每]${PIECE})?的[^，,。；;\\s\\d]{1,8}[，,\\s]*(?:我|就|又)*[买拿囤来要]了?(?:(${NUMBER})${PIECE}(?!\\d)|([俩仨]))`,
)

/** "驱虫滴剂135一盒，里头三支": three of them are one box. And of "一天60，一共两只", two are no days. */
const isInside = (piece: string, told = '') =>
  (/[盒箱瓶袋包桶]/.test(piece) && /[支片粒颗根条]$/.test(told)) || (/[天晚]/.test(piece) && /[只个]$/.test(told))

const DEED = /猫[^，,。]*每只|每只猫|[洗剪打]了?[澡针毛]|疫苗|驱虫|体检|绝育|指甲|寄养/

/** How many cats there are: those named, and all. */
interface Cats {
  named: number
  /** Those named right before a price. */
  beside: number
  all: number
}

/** "每只每天60", "一天80一只", "50一只一天": what one cat cost for one day */
const DAY_AND_CAT = /^(?=.*[天晚])(?=.*[只个猫])/
const PER = '(?:[一每/](?:[天晚]|[只个猫])\\s*)*'
const perBefore = new RegExp(`${PER}$`)
const perAfter = new RegExp(`^(?:元|块)?\\s*(${PER})`)

/** "门票一人50两个人", "猫咖68一位，我们俩去的" */
const PER_HEAD = /[一每][人位]\s*#|#(?:元|块)?[一每][人位]/
const PEOPLE_THERE = new RegExp(`(${NUMBER}|俩|仨)(?:个人|位)(?<!一位)|我们(俩|仨)`)
const SHARED = /[aA]{2}|[平分]摊|一半|拼|一共|总共/

/** How many of such a price there are, where it's that of one: "驱虫药85一盒拿了三盒", "寄养两天每天50". */
export function manyIn(
  text: string,
  { is, at, end, sure }: Part,
  told: string | undefined,
  { named: cats, beside, all }: Cats,
) {
  if (DAY_AND_CAT.test(perBefore.exec(text.slice(0, at))![0] + perAfter.exec(text.slice(end))![1])) {
    const [, many] = new RegExp(`(${NUMBER}|俩|仨)(?:只|个?猫)`).exec(text.replace(/[一每][只个猫]/g, '')) ?? []
    const [, days] = new RegExp(`(${NUMBER})[天晚]`).exec(text.replace(/[一每][天晚]/g, '')) ?? []
    return (yuanOf(many) || cats || 1) * (yuanOf(days) || 1)
  }
  const [before, after] = [text.slice(0, at), text.slice(end)]
  // "三只都洗了一共两百七，一只九十", "想买两个，最后就拿了一个76"
  if (OF_ALL.test(before)) return 1
  // "猫粮199第二袋99，拿了俩"
  if (new RegExp(`第[二三四]${PIECE}\\s*$`).test(before)) return 1
  const priced = SO_PRICED.exec(after)
  if (priced) return yuanOf(priced[1] ?? priced[2])
  // "小黑和布丁体检一人200"
  if (cats > 1 && /[一每]人\s*$/.test(before) && !/室友|朋友|同事|老[公婆]/.test(text)) return cats
  const people = PER_HEAD.test(`${before.slice(-4)}#${after}`) && !SHARED.test(text) ? PEOPLE_THERE.exec(text) : null
  if (people) return yuanOf(people[1] ?? people[2])
  // "给仨猫体检，套餐398一位"
  if (/^(?:元|块)?[一每]位/.test(after))
    return yuanOf(/(\d|两|三|仨|俩)(?:只|个)?(?:猫|娃|主子)/.exec(before)?.[1]) || cats || 1
  if (FOR_ALL.test(after)) return 1
  const piece = pieceOf(text, { at, end }) ?? EACH_TIME.exec(before)?.[1]
  const isOfOne = (is === '单' && sure > SURE) || /(?:现在|特价|活动价|打折|涨)[要得是卖才到]*\s*$/.test(before)
  if (!piece) return (isOfOne && yuanOf(BOUGHT_THEN.exec(after)?.[1])) || 1
  const weeks = piece === '天' ? WEEKS.exec(before)?.[1] : undefined
  if (weeks) return yuanOf(weeks) * 7
  // "猫粮两袋各159"
  const counted = new RegExp(`(${NUMBER}|俩|仨)${piece === '各' ? PIECE : piece}`)
  // "罐头一箱99，猫砂两箱118": two of something else.
  const countedThen = new RegExp(`${counted.source}(?!\\s*(?:\\d|[二三四五六七八九]?[十百]))`)
  // "牛肉罐头3个每个9块，鸡肉罐头3个每个7块": each has its own count right before.
  const near = new RegExp(`(${NUMBER}|俩|仨)${piece}[^\\d，,。；;\\s]{0,2}[，,\\s]?每${piece}\\D{0,3}$`).exec(
    before,
  )?.[1]
  if (yuanOf(near) > 1) return yuanOf(near)
  // "输液三天，头两天各180，第三天150"
  const those = piece === '各' ? new RegExp(`(${NUMBER}|俩|仨)${PIECE}各\\s*$`).exec(before)?.[1] : undefined
  if (those) return yuanOf(those)
  // "猫粮每袋200买了2袋，猫砂每袋40买了3袋"
  const next = new RegExp(`^(?:元|块)?[，,\\s]*[买拿囤来要开]了?(${NUMBER}|俩|仨)${piece}`).exec(after)?.[1]
  if (next) return yuanOf(next)
  // "两个水碗，一个9.9一个13.9"
  if ([...text.matchAll(new RegExp(`[一每]${piece}\\s*(?:\\d|[二三四五六七八九]?[十百])`, 'g'))].length > 1) return 1
  // "6罐装罐头39.9一组，拿了两组": what is counted like the price comes first, but "每只打一针，一针85" tells of no number.
  const isLikePrice = piece === '各' || told?.endsWith(piece)
  const many =
    [
      isLikePrice ? told : undefined,
      counted.exec(before.replace(ONE, ''))?.[1],
      countedThen.exec(after.replace(ONE_AFTER, ''))?.[1],
      // "两只猫，一针九十"
      piece === '针' ? new RegExp(`(${NUMBER}|俩|仨)只`).exec(text)?.[1] : undefined,
      isInside(piece, told) ? undefined : told,
    ]
      .map(yuanOf)
      .find(count => count > 1) ?? 1
  // "寄养一天五十，布丁年糕各三天"
  if (piece === '天' && cats > 1 && new RegExp(`各${NUMBER}天`).test(text)) return many * cats
  // "布丁跟小黑的也是65一只"
  if (many === 1 && piece === '只' && beside > 1) return beside
  // "布丁年糕各打了一针，120一针", "疫苗90一针，布丁年糕都打了"
  const isForEach =
    /各|人手一|[一每][只个人猫](?:一|都?[买换配做用滴打]了?)/.test(text) ||
    (/[针只支次]/.test(piece) && /都[打洗滴剪驱做]/.test(text)) ||
    // "给三只买了小围巾，一条15", but not "给仨猫买了个饮水机，99一个"
    (/[件个条套顶]/.test(piece) && /都[买换配]|给[^，,。；;\s]{2,6}[买换配]了(?![一个])/.test(text))
  const [, some] = /(两|三|仨|俩)(?:只|个|崽|猫|娃|主子|宝贝|毛孩子)/.exec(text) ?? []
  // "给它们每只买了个碗，15一个"
  const each = cats || yuanOf(some) || (/(?:[它她他]|主子|宝贝|孩子|猫咪?)们|每[只个]/.test(text) ? all : 0)
  // "每只猫打疫苗80"
  if (many === 1 && piece === '只' && /每只(?:猫|[^，,。；;\s]*$)/.test(before) && DEED.test(text)) return cats || all
  return many === 1 && each > 1 && isForEach ? each : many
}
