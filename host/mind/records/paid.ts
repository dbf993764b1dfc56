/*
 * Decides which numbers in a sentence are money, which way that money went, and which of them were
 * really paid. withPrices adds sums that no part marks, writing to some parts in place and
 * otherwise returning a new reading. directed takes one head with the words told about it and
 * settles between 价 and 收. paidIn looks at all groups once and returns a test for single parts,
 * while isBeforeRate tells of prices that a discount has yet to lower. These steps don't call one
 * another; they meet in the tags that a head carries.
 */
import type { Part, Place, Reading } from '../parts'
import type { Group } from '../parts/groups'
import { NUMBER } from '../sentence/numbers'
import { yuanOf } from './amounts'
import { PIECE, priceIn } from './prices'
import type { Told } from './told'

/** What tells of money: a price of all or of each, what came in, what is to be changed, or a question. */
export const heads = new Set(['价', '单', '收', '改', '问'])
/**
 * 块 is also the word for yuan, so it is taken out of the units; otherwise "50块" would pass for a
 * count of pieces.
 */
const UNIT = PIECE.replace('块', '')
export const COUNTED = `${NUMBER}${UNIT}`

/**
 * Spread over a part, this replaces its doubt: chance gives 1 whatever it is asked.
 */
const certain = { sure: 1, chance: () => 1 }

/** "本来436，用完券398": what was left to pay. */
const IN_THE_END = /(?:用[完了]券|券后|折后|优惠后|减完|到手|[\d一二三四五六七八九]折)[^\d，,。减]{0,3}$/

/**
 * Only digits are found here; sums spelled out in numerals are left to the patterns below.
 */
const ONLY_PRICE = /(?<![\d.])\d+(?:\.\d+)?(?=元|块)|(?<=原价|标价|售价|充值?了?|[定订]金)\d+(?:\.\d+)?/g
const PAID = new RegExp(
  `${ONLY_PRICE.source}|(?<=一共|总共|合计|押金|[定订]金|[交付花]了)${NUMBER}(?!\\d|${PIECE})`,
  'g',
)
/**
 * Used before ONLY_PRICE, and the one case in which several bare sums are accepted together.
 */
const EACH_PRICE = new RegExp(`(?<=[一每]${UNIT})[一二三四五六七八九十百]{2,}(?!${PIECE}|[克毫])`, 'g')

/**
 * The last refusal looks past spaces: in "猫粮5 kg" the space would let 5 pass as a finished sum,
 * but the k behind it rules it out.
 */
const BESIDE = new RegExp(
  `^\\s*(?:费|钱)?(?:花了?|用了?|是)?\\s*(\\d+(?:\\.\\d+)?)(?=(?:元|块)?(?:$|[，,。；;\\s]))(?!\\s*(?:${UNIT}|[月号点kg克斤]))`,
)

/** Prices right after things that have none, where others were marked: "猫粮199，猫砂45，合计244". */
function besideThings(text: string, { parts, together }: Reading) {
  // A tie above one half counts as belonging, here as in adding.
  const isPriced = (thing: Part) => parts.some(part => heads.has(part.is) && together(thing, part) > 0.5)
  return parts.flatMap(thing => {
    const found = thing.is === '事' && !isPriced(thing) && BESIDE.exec(text.slice(thing.end))
    if (!found) return []
    const end = thing.end + found[0].length
    // Works because the pattern ends with the sum itself; 元 or 块 behind it is looked at but not
    // matched.
    const at = end - found[1]!.length
    const isTaken = parts.some(part => part.at < end && part.end > at)
    return isTaken ? [] : { thing, price: { is: '价', at, end, said: found[1]!, ...certain } }
  })
}

/** "一针60一针80", "定金20，尾款180": where the other is a price, so is this. */
const ALIKE = [
  [
    new RegExp(`[一每]${UNIT}$`),
    new RegExp(`(?<=[一每]${UNIT})\\d+(?:\\.\\d+)?(?=(?:元|块)?(?:[一每]|$|[，,。；;\\s]))`, 'g'),
  ],
  [/尾款$/, /(?<=[定订]金)\d+(?:\.\d+)?/g],
] as const
/**
 * The thing paired with the new price is the marked head itself. In "定金20，尾款180" the text before
 * 180 ends in 尾款, so the 20 after 定金 is found and paired with 180.
 */
const besideOthers = (text: string, { parts }: Reading) =>
  parts
    .filter(({ is }) => heads.has(is))
    .flatMap(thing => {
      const [, alike] = ALIKE.find(([before]) => before.test(text.slice(0, thing.at))) ?? []
      return [...text.matchAll(alike ?? /$^/g)].flatMap(({ 0: said, index: at }) => {
        const end = at + said.length
        return parts.some(part => part.at < end && part.end > at)
          ? []
          : { thing, price: { is: '价', at, end, said, ...certain } }
      })
    })

/** The same with prices of these things. */
function adding({ parts, together, ...reading }: Reading, priced: { thing: Part; price: Part }[]): Reading {
  const ownOf = (part: Part) => priced.find(({ price }) => price.at === part.at)?.thing
  return {
    ...reading,
    parts: [...parts, ...priced.map(({ price }) => price)].toSorted((a, b) => a.at - b.at),
    // Two new prices never belong together. One new price belongs to its own thing and to the
    // parts tied to that thing, and everything else is answered as before.
    together(one, other) {
      const [own, its] = [ownOf(one), ownOf(other)]
      if (own && its) return 0
      const [thing, part] = own ? [own, other] : [its, one]
      if (!thing) return together(one, other)
      // Other heads are kept away from the new price. A 事 may join it only where its owner is a
      // head, so that the deposit shares the thing of the final payment.
      const isFree = !heads.has(part.is) && (part.is !== '事' || heads.has(thing.is))
      return part.at === thing.at || (isFree && together(thing, part) > 0.5) ? 1 : 0
    },
  }
}

/** Adds the prices that nobody marked and that can be nothing else. */
export function withPrices(text: string, reading: Reading): Reading {
  const { parts, together } = reading
  // Changes the caller's parts as well. It has to run before heads are gathered, since a 减 doesn't
  // count as one but a 价 does.
  for (const part of parts)
    if (part.is === '减' && IN_THE_END.test(text.slice(0, part.at))) Object.assign(part, { is: '价', ...certain })
  // "花了四百三，其中拍片200，药是230"
  const detail = text.search(/其中/)
  const isTold = parts.some(({ is, at }) => heads.has(is) && at < detail)
  // "花了四百三，其中拍片200，药是230" keeps 四百三 alone; 200 and 230 would otherwise count the same money twice.
  const whole = detail > 0 && !isTold ? priceIn(text.slice(0, detail)) : undefined
  if (whole)
    return {
      ...reading,
      parts: [...parts.filter(({ at }) => at < detail), { is: '价', ...whole, ...certain }],
      together: () => 1,
    }
  const told = parts.filter(({ is }) => heads.has(is))
  const unmarked = [...besideThings(text, reading), ...besideOthers(text, reading)]
  // Goes round again because a price just found may reveal others like it. It stops when every
  // such place is covered by a part.
  if (told.length && unmarked.length) return withPrices(text, adding(reading, unmarked))
  // "总共120我先付的，她转了我60": what came back was paid before.
  const isBack = told.length > 0 && told.every(({ is }) => is === '收') && !/原价|标价|售价/.test(text)
  // From here on there is either no head at all or only money that came in.
  if (told.length && !isBack) return reading
  // What stands before 元 is a price, where there is no other; and so is each of "一袋五十九，一袋七十二".
  const found = isBack ? [] : [...text.matchAll(EACH_PRICE)]
  const sums = found.length
    ? found
    : [...text.matchAll(isBack ? PAID : ONLY_PRICE)].filter(({ index }) => !isBack || index < told[0]!.at)
  const isFree = ({ index }: RegExpExecArray) => !parts.some(({ at, end }) => at <= index && end > index)
  // With no sums at all the code goes on and adds nothing.
  if (!sums.every(isFree) || (sums.length > 1 && !found.length)) return reading
  const prices = sums.map(({ 0: said, index: at }) => ({ is: '价', at, end: at + said.length, said, ...certain }))
  return {
    ...reading,
    parts: [...parts, ...prices].toSorted((a, b) => a.at - b.at),
    together: (one, other) => {
      // Told apart by identity, not position: a copy of a price would be treated as an ordinary
      // part.
      const [isPrice, isOther] = [one, other].map(part => prices.includes(part as (typeof prices)[0]))
      return isPrice && isOther ? 0 : isPrice || isOther ? 1 : together(one, other)
    },
  }
}

/** Where money comes in, words tell so; where somebody sells, it does. */
const GETS =
  /退|卖|收|转|还|报销|红包|返|赚|赔|补了?[我给差]|补偿|差价|到账|闲鱼|二手|出掉|出手|给了?我|塞|中奖|奖金|工资|押金|AA|理赔|补贴|资助/i
/**
 * Stronger than GETS: these words turn a 价 into 收, while GETS only lets a head that is already 收
 * stay so.
 */
const SELLS = /(?:闲鱼|转转|二手).*[出卖]|卖[了掉出给]|出[掉给]|出手|理赔|保险[^，,。]{0,4}(?:报|赔)/
/**
 * Tested on the whole text, so it holds for each sum that no earlier test in directed has settled.
 */
const BOUGHT_MINE = /买(?:走|了|下)*我(?:的|家)|被[^，,。]{0,4}买走/
/**
 * In "纯净水一箱30" the words before 30 end in 水 and the count 一箱, which shows that the sum is the
 * price of goods.
 */
const COUNT_BEFORE = new RegExp(`[一-龥]${COUNTED}\\s*$`)

/**
 * PAYS_FOR cuts "|店" out of this list, so 店 must not come first, where no bar stands before it.
 */
const PEOPLE = '朋友|同事|室友|同学|邻居|闺蜜|老[公婆妈爸]|[妈爸姐妹哥弟姨姑]|他|她|阿姨|店|医生|群'
/** "还了朋友200", "之前欠宠物店的80还上了" */
const PAYS_BACK = new RegExp(`还(?:了|给)(?!我)(?:我)?(?:${PEOPLE})[^，,。\\d]{0,4}$`)
/** "咬坏充电线赔了室友50", "抓伤邻居赔了300" */
const PAYS_FOR = new RegExp(
  `赔(?:了|给)*(?:${PEOPLE.replace('|店', '')})[^，,。\\d]{0,4}$|^(?!.*(?:商家|店|快递|客服|卖家)).*[抓咬挠弄打撞尿][伤坏破碎].*赔了?\\s*$`,
)
/** "我妈给了500", "帮邻居喂猫收了50" */
const IS_GIVEN = new RegExp(
  `(?:^|[，,。；;\\s])(?:今天|昨天|刚才?)?我?(?:${PEOPLE})给了?\\s*$|帮(?!我)[^，,。；;\\d]{1,8}收了?\\s*$`,
)

/** Whether it went out or came in, where the words around it know better. */
export function directed(text: string, head: Part, told: Told): Part {
  // The first test that fits decides, so the order matters: narrow phrases come before the broad
  // words of SELLS and GETS. A change makes a new head and leaves the given one as it was.
  if (head.is !== '价' && head.is !== '单' && head.is !== '收') return head
  const [before, after] = [text.slice(0, head.at), text.slice(head.end)]
  // The # stands in for the sum, so that the end of one side and the start of the other can't join
  // into a word such as 出手.
  const own = `${told.opening}，${told.before}#${told.after}`
  if (PAYS_BACK.test(before) || /欠(?!我)[^，,。]*$/.test(before)) return { ...head, is: '价', ...certain }
  if (PAYS_FOR.test(before)) return { ...head, is: '价', ...certain }
  // "把垫的猫粮钱要回来了120", "拍广告赚了800"
  if (/[要讨]回来?了?[^，,。\d]{0,2}$|[赚挣]了?\s*$/.test(told.before)) return { ...head, is: '收', ...certain }
  if (IS_GIVEN.test(before)) return { ...head, is: '收', ...certain }
  // "换了个大的，补了30差价"
  if (/换/.test(told.before) && /补了?$/.test(told.before)) return { ...head, is: '价', ...certain }
  // "我还倒贴八块邮费"
  if (/(?<!补)贴了?\s*$/.test(before) || /^(?:元|块)?[邮运]费/.test(after)) return { ...head, is: '价', ...certain }
  // "微信转给上门喂猫的阿姨150"
  if (/转给(?!我)[^，,。\d]{1,14}$/.test(before)) return { ...head, is: '价', ...certain }
  // "喂食器359买的，退了50"
  if (head.is === '价' && /^(?:元|块)?买的/.test(after)) return { ...head, ...certain }
  // "老客户收我180"
  if (/收(?:了)?我\s*$/.test(before)) return { ...head, is: '价', ...certain }
  // "给医生包了200红包"
  if (/给(?!我)[^，,。\d]{1,12}[包发塞]了?个?\s*$/.test(before)) return { ...head, is: '价', ...certain }
  // "猫咖买了我的旧推车，给了120现金"
  if (BOUGHT_MINE.test(text)) return { ...head, is: '收', ...certain }
  // "卖了150，邮费我出的18"
  if (/(?<![赔退返]了?我?)[邮运]费(?!险)[^，,。\d赔退]{0,4}$/.test(before)) return { ...head, is: '价', ...certain }
  // For "旧猫包卖了120" the words hold 卖了 and no 买, so 120 came in. A sum right after 花了, 付了 or 交了
  // stays out of this.
  if (SELLS.test(own) && !/买|淘/.test(own) && !/[花付交]了\s*$/.test(before)) return { ...head, is: '收', ...certain }
  // "给宠物店转了一百五"
  if (/给(?!我)[^，,。\d]{1,12}转了?$/.test(before)) return { ...head, is: '价', ...certain }
  // "元旦寄养定金两百已经转过去了"
  const isGone = /^\s*(?:元|块)?(?:已经|刚刚?)?(?:转|付|交)(?:过去|出去)/.test(after)
  // "元旦寄养定金两百已经转过去了" has 转, which GETS accepts, but what follows the sum says that the money left,
  // so it becomes 价.
  if (head.is === '收') return GETS.test(own) && !isGone ? head : { ...head, is: '价', ...certain }
  if (head.is === '单') return head
  // "要了我一袋猫砂，给了我二十五", "收到领养人押金两百"
  if (/给了?我\s*$|收到[^，,。\d]{0,8}$/.test(before)) return { ...head, is: '收', ...certain }
  // "纯净水一箱30"
  const isLast = /^\s*(?:元|块)?(?:$|[，,。；;\n])/.test(after)
  // Only a 价 gets this far. It keeps its kind and becomes certain if it ends its piece and either
  // follows counted goods or stands in a text with no word of incoming money.
  return isLast && (COUNT_BEFORE.test(before) || !GETS.test(text)) ? { ...head, ...certain } : head
}

/**
 * "10包" is a count, but in "39包邮" the 包 belongs to free postage, and 39 stays a price.
 */
const COUNTS = new RegExp(`^${UNIT}(?!邮)`)

/** Answers which numbers were paid: not those of `others`, nor what tells once more what others cost together. */
export function paidIn(text: string, groups: readonly Group[], others: readonly Place[]) {
  const prices = groups.flatMap(({ head }) => (head.is === '价' ? head : []))
  // Runs parallel to prices. The total below needs more than two sums, as in 860 = 600 + 260; with
  // two, a pair of equal prices would look like a total and its only part.
  const sums = prices.map(({ said }) => yuanOf(said))
  const several = groups.filter(({ head }) => head.is === '价' || head.is === '单').length > 1
  // Is -1 where no such word stands, and then no position is at or before it.
  const paid = text.search(/实付|实际付|实际花|折后|券后|打(?:完|[\d一二三四五六七八九.]{1,3})?折(?=[^\d，,。]{0,3}\d)/)
  const things = groups.flatMap(({ parts }) => parts.filter(({ is }) => is === '事'))
  // "看牙花了860，洗牙600拿药260" tells the sum first.
  const total = sums.length > 2 && sums[0] === sums.slice(1).reduce((all, each) => all + each) ? prices[0] : undefined
  // "绝育一千二，定金交过了，今天付了剩下的一千"
  const balance = prices.find(
    ({ at, end }) =>
      /[付交补]了?(?:剩下|余下)的?\s*$/.test(text.slice(0, at)) ||
      (/(?:剩下|余下)的?\s*$/.test(text.slice(0, at)) && /^(?:元|块)?(?:也|都)?[付交补结]了/.test(text.slice(end))),
  )
  // "一共640，验血280，剩下的是药"
  // "定金付了50，剩下70接猫的时候再给"
  const isLater = ({ end }: Place) => /^(?:元|块)?[^，,。；;\s]{0,12}再[付给交结]/.test(text.slice(end))
  // In "定金付了50，剩下70接猫的时候再给" the 70 is still to come. Without this check 剩下 would make the largest
  // sum, 70, the whole, and the 50 that was paid would be dropped.
  const hasLater = prices.some(isLater)
  const isWhole = /剩下|其余|剩余/.test(text) && !hasLater
  // A balance goes before the largest sum: after "今天付了剩下的一千" only 1000 passes, not the 1200 named
  // first. For "一共640，验血280，剩下的是药" the whole is 640.
  const whole = balance ? yuanOf(balance.said) : isWhole ? Math.max(...sums) : undefined
  return ({ at, end, said }: Part) => {
    const before = text.slice(0, at)
    // One reason is enough to refuse. In "168，用券减20，实付148" 实付 stands at 10, so 168 at 0 is dropped
    // and 148 at 12 stays. A thing between a price and that word keeps the price, since the word
    // may then be about that thing.
    return !(
      others.some(other => other.at < end && other.end > at) ||
      at === total?.at ||
      isLater({ at, end }) ||
      // "10包鸡肉冻干"
      COUNTS.test(text.slice(end)) ||
      // "168，用券减20，实付148"
      (at <= paid && !things.some(thing => thing.at > at && thing.at < paid)) ||
      (whole !== undefined && yuanOf(said) !== whole) ||
      // "本来180，打了折收我100"
      (several && /(?:本来|原价|平时|标价|总价)[^\d，,。]{0,4}$/.test(before)) ||
      // "充了300块洗澡卡，这次扣了60", "押金退我了，扣了30"
      /[充退].*扣了?\s*$/.test(before) ||
      // "充五百送一百", "看病630，里面化验费380"
      /[送赠]了?\s*$|(?:里[面头]|其中|包括)[^\d，,。]{0,8}$/.test(before) ||
      (several && /返了?\s*$/.test(before))
    )
  }
}

/**
 * Fits only if no reduced sum follows the discount: "八折48" and "八折，付了48" don't match, but
 * "三件八折，罐头每箱60" does.
 */
const RATE =
  /(?:[\d一二三四五六七八九]折|半价|对折)(?![^\d，,。]{0,3}(?:\d|[一二两三四五六七八九]?[十百千])|.*(?:[付收后]|花了?|共|到手|才|只要|现价|活动价)[了我]{0,2}\s*[\d一二两三四五六七八九])/
/** "三件八折，罐头每箱60": what was left to pay, nobody says. */
export const isBeforeRate = (text: string, { at }: Place) =>
  RATE.test(text) && !/(?:[花付收后共]|到手|才|只要|现价|活动价)[了我]{0,2}\s*$/.test(text.slice(0, at))
