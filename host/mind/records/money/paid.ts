import type { Part, Place } from '../../parts'
import type { Group } from '../../parts/groups'
import { NUMBER } from '../../sentence/numbers'
import { yuanOf } from './amounts'
import { feeOf } from './fees'
import { PIECE } from '../prices'

/** What tells of money: a price of all or of each, what came in, what is to be changed, or a question. */
export const heads = new Set(['价', '单', '收', '改', '问'])
export const UNIT = PIECE.replace('块', '')
export const COUNTED = `${NUMBER}${UNIT}`

export const certain = { sure: 1, chance: () => 1 }

const COUNTS = new RegExp(`^${UNIT}(?!邮)`)

/** How many, between the price of one and that of all. */
const TIMES = new RegExp(`^(?:元|块)?[，,\\s]*[买拿]?了?(${NUMBER}|俩|仨)${UNIT}[，,\\s]*[一总]?共?(?:是|花了)?$`)

/** "猫砂39.9两袋79.8": whether a price is that of one, and the next that of all. */
export function isOfOne(text: string, { end, said }: Pick<Part, 'end' | 'said'>, all: Pick<Part, 'at' | 'said'>) {
  const count = TIMES.exec(text.slice(end, all.at))?.[1]
  return count !== undefined && Math.abs(yuanOf(said) * yuanOf(count) - yuanOf(all.said)) < 0.01
}

/** Answers which numbers were paid: not those of `others`, nor what tells once more what others cost together. */
export function paidIn(text: string, groups: readonly Group[], others: readonly Place[]) {
  const prices = groups.flatMap(({ head }) => (head.is === '价' ? head : []))
  const sums = prices.map(({ said }) => yuanOf(said))
  const several = groups.filter(({ head }) => head.is === '价' || head.is === '单').length > 1
  const paid = text.search(
    /首[月年次单](?=[^\d，,。]{0,3}\d)|抹了?零|实付|实际付|实际花|折后|券后|送[一二两\d][^\d，,。]{0,4}[付花给]了(?=\d)|打(?:完|[\d一二三四五六七八九.]{1,3})?折(?=[^\d，,。]{0,3}(?:\d|[一二两三四五六七八九]?[十百千]))/,
  )
  const things = groups.flatMap(({ parts }) => parts.filter(({ is }) => is === '事'))
  const isBetween = ({ at, end }: Place) =>
    things.some(thing => thing.at === end) &&
    things.some(thing => thing.end <= at && !/[\d，,。；;\s]/.test(text.slice(thing.end, at)))
  // "看牙花了860，洗牙600拿药260" tells the sum first, "B超120，尿检40，穿刺80" doesn't.
  const isFirstAll = /(?:花|付|用|交|共|总)了?(?:是|花了?)?\s*$/.test(text.slice(0, prices[0]?.at))
  const total =
    isFirstAll && sums.length > 2 && sums[0] === sums.slice(1).reduce((all, each) => all + each) ? prices[0] : undefined
  // "绝育一千二，定金交过了，今天付了剩下的一千"
  const balance = prices.find(
    ({ at, end }) =>
      /[付交补]了?(?:剩下|余下)的?\s*$/.test(text.slice(0, at)) ||
      (/(?:剩下|余下)的?\s*$/.test(text.slice(0, at)) && /^(?:元|块)?(?:也|都)?[付交补结]了/.test(text.slice(end))),
  )
  // "一共640，验血280，剩下的是药"
  // "定金付了50，剩下70接猫的时候再给"
  const isLater = ({ end }: Place) =>
    /^(?:元|块)?(?:(?!尾款|剩|余)[^\d，,。；;\s]){0,12}再[付给交结]/.test(text.slice(end))
  const hasLater = prices.some(isLater)
  // "定金付了100，三天一共是240，剩下的回来再给"
  const isOwed = /剩下?的?[^\d，,。；;\s]{0,12}再[付给交结]/.test(text) && /[定订]金|先[付交给]/.test(text)
  const rest = text.search(
    /(?:剩下|其余|剩余)(?!的?[^，,。；;]{0,8}(?:现金|微信|支付宝|刷卡))(?!的?(?:都|全|就|也)*(?:还[^有]|够|交|寄|存|吃|留|自己|花))/,
  )
  // "猫薄荷15，剩下两个玩具一共25" tells of no sum for all.
  const isWhole = prices.some(({ at, said }) => at < rest && yuanOf(said) === Math.max(...sums)) && !hasLater && !isOwed
  const whole = balance ? yuanOf(balance.said) : isWhole ? Math.max(...sums) : undefined
  return ({ at, end, said }: Part) => {
    const before = text.slice(0, at)
    const isLess = prices.some(other => other.at < at && yuanOf(other.said) > yuanOf(said))
    return !(
      others.some(other => other.at < end && other.end > at) ||
      at === total?.at ||
      isLater({ at, end }) ||
      // "猫砂39.9两袋79.8"
      prices.some(other => other.at >= end && isOfOne(text, { end, said }, other)) ||
      // "猫抓板五块十二块钱"
      prices.some(other => other.at === end) ||
      (isOwed && several && /[总一]共(?:是|要)?\s*$/.test(before)) ||
      // "邮费10买家出"
      /^(?:元|块)?(?:买家|对方|商家|卖家|店家)[出付承]/.test(text.slice(end)) ||
      // "10包鸡肉冻干", but not "驱虫药135罐头92"
      (COUNTS.test(text.slice(end)) && !isBetween({ at, end })) ||
      // "168，用券减20，实付148"
      (at <= paid && !things.some(thing => thing.at > at && thing.at < paid)) ||
      (whole !== undefined && yuanOf(said) !== whole) ||
      // "本来180，打了折收我100"
      (several && /(?:本来|原价|平时|标价|总价)[^\d，,。]{0,4}$/.test(before)) ||
      // "充了300块洗澡卡，这次扣了60", "押金退我了，扣了30"
      (several && /[充退].*扣了?\s*$/.test(before)) ||
      // "充五百送一百", but not "寄养三百五，接送四十"
      /(?<![接配闪外代])[送赠省]了?下?\s*$/.test(before) ||
      // "看病630，里面化验费380", but not "代收费1块，里面是猫薄荷12.8"
      (/(?:里[面头]|其中|包括|包含)[^\d，,。\s]{0,8}$/.test(before) && isLess) ||
      (several && /返了?\s*$/.test(before)) ||
      // "猫粮降价了，198变168"
      /^(?:元|块)?(?:变|降|跌)[成为到了]*(?=\d|[一二两三四五六七八九十百])/.test(text.slice(end)) ||
      // "一箱48罐，合5块一罐，总共240"
      (several && /[，,\s](?:折?合|相当于|等于)\s*$/.test(before)) ||
      // "花掉两百三，医生给抹了30"
      (several && /抹[掉去了]*\s*$/.test(before)) ||
      // "花掉20.5，找零9.5"
      (several && /找(?:零|回)了?我?\s*$/.test(before)) ||
      // "疫苗加驱虫一共260，驱虫占60"
      (/占了?\s*$/.test(before) && isLess) ||
      // "首月9.9以后每月39"
      /(?:以后|之后|次月|下个?月)(?:起|开始)?(?:每[月年])?[^\d，,。]{0,3}$/.test(before) ||
      // "看病又是1260，拍片子就要三百多"
      // "复查付了95，上次付的是三百多"
      (several &&
        /(?:上[次回]|以前|之前|去年)[^，,。\d]{0,5}(?:才|还|付的是|只要|[一每][包袋罐盒个])\s*$/.test(before)) ||
      // "修饮水机花了三十，一看新的才六十九"
      (several && /(?:一看|看到|发现|听说|新的|别家|人家)[^，,。\d]{0,6}(?:才|只要?|就?[要卖])\s*$/.test(before)) ||
      // "昨天买的猫抓板68今天降到58，客服退了我10块差价"
      (several && /[降跌]到?了?\s*$/.test(before) && /退|差价|亏/.test(text)) ||
      // "别人卖29.9我39.9买的"
      (several && /(?:别人|人家|别家|网上|隔壁)[^，,。\d]{0,3}卖\s*$/.test(before)) ||
      // "超市189，网上才159"
      (several && /(?:网上|淘宝|京东|拼多多|隔壁)(?:卖|只)?才\s*$/.test(before)) ||
      (/就[要得]\s*$/.test(before) && isLess && !feeOf(text, { at, end }))
    )
  }
}

const RATE =
  /(?:[\d一二三四五六七八九]折|半价|对折)(?![^\d，,。]{0,3}(?:\d|[一二两三四五六七八九]?[十百千])|.*(?:[付收后]|花了?|共|到手|才|只要|现价|活动价)[了我]{0,2}\s*[\d一二两三四五六七八九])/
/** "三件八折，罐头每箱60": what was left to pay, nobody says. */
export const isBeforeRate = (text: string, { at }: Place) =>
  RATE.test(text) && !/(?:[花付收后共给]|到手|才|只要|现价|活动价)[了我]{0,2}\s*$/.test(text.slice(0, at))
