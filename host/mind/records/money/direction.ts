/*
 * Settles whether a sum was spent (价) or received (收) by running its head through an ordered chain
 * of patterns over the words around it. The first rule that matches returns a copy of the head
 * with the kind set and `certain` spread in, so the order of the rules is part of their meaning.
 * Patterns ending in $ want their words right before the number. What no rule catches falls to the
 * last lines, where 收 needs a word from GETS behind it, 单 stays, and 价 can only gain certainty.
 */
import type { Part } from '../../parts'
import { certain, COUNTED } from './paid'
import { IN_ALL } from '../prices'
import type { Told } from './told'

/** Where money comes in, words tell so; where somebody sells, it does. */
const GETS =
  /退|卖|收|转|还|报销|红包|返|赚|赔|补了?[我给差]|补偿|差价|到账|闲鱼|二手|出掉|出手|给了?我|塞|中奖|奖金|工资|押金|AA|理赔|补贴|资助/i
/**
 * The lookbehind keeps "给卖家补了12" out: there the seller is paid, and the later test for 给卖家…补了
 * makes it 价.
 */
const REFUNDS =
  /[打转]了?过来了?\s*$|(?<!给)(?:客服|商家|店家|卖家|平台|快递|保险公司?)(?:又|就|已经|给|我|主动)*(?:补|退|赔|返|打)(?:给|了|我|回)*\s*$/
/** "旧爬架挂闲鱼终于有人要了，到手80" */
const SELLS =
  /(?:闲鱼|转转|二手).*[出卖]|(?:挂[在了上到]*(?:闲鱼|转转|群)|有人[要收]).*到手|有人[要收]走?了|卖[了掉出给]|出[掉给]|出手|理赔|保险[^，,。]{0,4}(?:报|赔)/
const BOUGHT_MINE = /买(?:走|了|下)*我(?:的|家)|被[^，,。]{0,4}买走/
const COUNT_BEFORE = new RegExp(`[一-龥]${COUNTED}\\s*$`)

/**
 * A bare alternation, so whoever uses it has to group it. PAYS_FOR cuts out "|店" by that exact
 * text, so 店 must not come first in the list.
 */
const PEOPLE =
  '朋友|同事|室友|同学|邻居|闺蜜|老[公婆妈爸]|[妈爸姐妹哥弟姨姑叔舅]|奶奶|爷爷|姥姥|外[公婆]|他|她|阿姨|店|医生|群|房东|物业|人家'
/** Whoever writes: neither "我妈" nor "我室友". */
const ME = `我(?!们?家?(?:${PEOPLE}|对象|媳妇|儿子|女儿))`
/** "还了朋友200", "之前欠宠物店的80还上了" */
const PAYS_BACK = new RegExp(`还(?:了|给)(?!${ME})(?:我)?(?:${PEOPLE})[^，,。\\d]{0,4}$`)
/**
 * The lookahead after 我 refuses counted goods, as in "转给我一个猫包", and the end asks for 的钱 or 的一半:
 * only money handed over counts, not things.
 */
const PAID_ME = new RegExp(
  `(?:${PEOPLE})(?:今天|刚刚?|已经?|又)*[补还转]了?给?我(?!们|[^，]*[一二两三\\d][个只袋包件盒])[^，]*的(?:钱|一半)`,
)
/**
 * The 了 has to close the clause, so "还她了" matches and "还她了一半" doesn't.
 */
const GAVE_BACK = new RegExp(`[还转]给?(?:${PEOPLE})了(?=$|[，,。\\s])`)
/** "咬坏充电线赔了室友50", "抓伤邻居赔了300" */
const PAYS_FOR = new RegExp(
  `赔(?:了|给)*(?:${PEOPLE.replace('|店', '')})[^，,。\\d]{0,4}$|^(?!.*(?:商家|店|快递|客服|卖家)).*[抓咬挠弄打撞尿][伤坏破碎].*赔了?\\s*$`,
)
const SUM = new RegExp(`${IN_ALL}\\s*$`)
/** "我妈给了500", "帮邻居喂猫收了50" */
const IS_GIVEN = new RegExp(
  `(?:^|[，,。；;\\s])(?:今天|昨天|刚才?)?我?(?:${PEOPLE})给了?\\s*$|帮(?!我)[^，,。；;\\d]{1,8}收了?\\s*$`,
)

/** "今天接了两单上门喂猫，一共90", "去给邻居遛狗，50": who looks after others' pets is paid for it. */
const SITS =
  /接了?[^，]{0,3}单|[帮给替](?:别?人|人家|邻居|朋友|同事|客户|楼[上下])[^，]{0,6}(?:喂|遛|照顾)[^，]{0,3}[猫狗]|做[^，]{0,4}(?:寄养|上门喂猫)[^，]{0,2}收了?$/

/** "我妈给小黑转了200红包", but not "我妈给医生包了红包" */
const GETS_GIFT = new RegExp(
  `(?:${PEOPLE})[^，,。\\d]{0,3}给(?!${PEOPLE}|护士)[^，,。\\d]{1,6}[发包塞转]了?个?(?:红包|压岁钱)?[^，,。\\d]{0,2}$`,
)
const PAID_BACK = new RegExp(`(?:${PEOPLE})[^，,。\\d我]{0,3}还(?:了|给)*${ME}[^，,。\\d]*$`)
/**
 * ME refuses "给我妈转了200", which TRANSFERRED then takes as 价.
 */
const SENT_ME = new RegExp(`给${ME}[转打]了?[^，,。\\d]*$`)
const PAID_TO = new RegExp(`转(?:账|了)?给(?!${ME})[^，,。\\d]{1,14}$`)
const TRANSFERRED = new RegExp(`给(?!${ME})[^，,。\\d]{1,12}转了?$`)
/** "刚把猫砂钱转我姐了，55" */
const SENT_ON = new RegExp(`把[^，,。；;\\d]{1,10}转给?我?(?:${PEOPLE})[^，,。\\d]{0,3}$`)
const GAVE_GIFT = new RegExp(`给(?!${ME})[^，,。\\d]{1,12}[包发塞]了?个?\\s*$`)
/** "花呗还了猫爬架的第三期108" */
const LENDER = '花呗|借呗|白条|信用卡|月付|分期|贷款'
/**
 * 还 is also the verb for giving back to the writer, so 还我 and 还给我 are refused on either side of
 * the lender, and 还没 where 还 comes first.
 */
const PAYS_OFF = new RegExp(`(?:${LENDER})[^\\d]*还(?!了?给?我)|还(?!没|了?给?我)[^\\d]*(?:${LENDER})`)
/** "吸毛器收到了，79元", "昨天收到的猫粮239": what came was a parcel. */
const ARRIVED = /收到了?(?:货|快递|包裹)?了?(?=[，#\s]|花)|收到的(?![^，]*(?:钱|款|红包|金|账))/g

/** Whether it went out or came in, where the words around it know better. */
export function directed(text: string, head: Part, told: Told): Part {
  if (head.is !== '价' && head.is !== '单' && head.is !== '收') return head
  // `before` and `after` reach to the ends of the whole text. `ahead` is `before` without its
  // trailing comma, so that patterns ending in $ still match when the sum follows a pause.
  const [before, after] = [text.slice(0, head.at), text.slice(head.end)]
  // "昨天猫粮钱转给团长了，一百七十九"
  const ahead = before.replace(/[，,\s]+$/, '')
  // The # stands where the number was. Parcels that arrived are taken out, since their 收 would
  // pass for income in GETS. ARRIVED has the g flag, so use it with replace: test would carry its
  // position over to the next call.
  const own = `${told.opening}，${told.before}#${told.after}`.replace(ARRIVED, '')
  // "医院多收了我三十，今天退给我了"
  if (/多[收扣算付]/.test(before) && /退/.test(told.after)) return { ...head, is: '收', ...certain }
  // "罐头钱我妈给报了，一百二", "室友补了我上个月猫砂的一半，35", but not "同事转给我一个猫包，80"
  if (PAID_ME.test(told.before) || /给我?报销?了/.test(told.before)) return { ...head, is: '收', ...certain }
  // "两袋猫粮，我姐给了我一半的钱，一共360"
  if (/我一半|报销了?一半/.test(text) && SUM.test(before)) return { ...head, is: '价', ...certain }
  // "以前98的猫粮，今天看竟然卖128了，咬牙买了"
  if (/卖\s*$/.test(told.before) && /[买拿入]了/.test(told.after)) return { ...head, is: '价', ...certain }
  // "朋友还了我借他给猫看病的200"
  if (PAID_BACK.test(before)) return { ...head, is: '收', ...certain }
  // "我姐帮我垫的猫粮钱268今天还她了"
  if (GAVE_BACK.test(told.after)) return { ...head, is: '价', ...certain }
  // 欠 counts only within the last stretch without a comma, and not as 欠我, where the money is owed
  // to the writer.
  if (PAYS_BACK.test(before) || /欠(?!我)[^，]*$/.test(told.before)) return { ...head, is: '价', ...certain }
  // 赔 is also in GETS, so without this rule a 收 head in "抓伤邻居赔了300" would stay income down at the
  // fallback.
  if (PAYS_FOR.test(before) || /支出\s*$/.test(before)) return { ...head, is: '价', ...certain }
  // "把垫的猫粮钱要回来了120", "拍广告赚了800"
  if (/[要讨]回来?了?[^，,。\d]{0,2}$|(?:[赚挣]了?|收入)\s*$/.test(told.before))
    return { ...head, is: '收', ...certain }
  // "一袋猫砂分给隔壁一半，收了她20", "给了同事两个收她16", "我表弟给我转了猫砂钱36"
  if (/[分给][^\d]*收了?(?:她|他|人家)\s*$/.test(before) || SENT_ME.test(before))
    return { ...head, is: '收', ...certain }
  // "刮刮乐中了20"
  if (/中了\s*$/.test(before)) return { ...head, is: '收', ...certain }
  // "商业险报了一千五"
  if (/险(?:公司)?[^，,。\d]{0,3}[报赔]了?\s*$/.test(before)) return { ...head, is: '收', ...certain }
  // "保险公司打过来312", "客服给补了12"
  if (REFUNDS.test(before)) return { ...head, is: '收', ...certain }
  // "把我垫的两百块猫粮钱还给我了"
  if (/^(?:元|块)?[^，,。；;\d]{0,8}钱[都也全]?[还退]给?我了/.test(after)) return { ...head, is: '收', ...certain }
  // "朋友还我上次垫的猫粮钱130"
  if (/还了?我(?:[^，,。\d]*[钱款])?\s*$/.test(before)) return { ...head, is: '收', ...certain }
  // Looking after a friend's cat may cost something too: with 买, 花 or 付 around the sum, the later
  // rules decide.
  if (SITS.test(told.before) && !/[买花付]/.test(own)) return { ...head, is: '收', ...certain }
  if (PAYS_OFF.test(own)) return { ...head, is: '价', ...certain }
  // Has to stay above TRANSFERRED: "我妈给小黑转了200红包" also matches that one, which would make the gift
  // an expense. 红包 may follow the number, so it's looked for in the whole text.
  if (IS_GIVEN.test(before) || (GETS_GIFT.test(ahead) && /红包|压岁/.test(text)))
    return { ...head, is: '收', ...certain }
  // "换了个大的，补了30差价"
  if (/换/.test(told.before) && /补了?$/.test(told.before)) return { ...head, is: '价', ...certain }
  // "我还倒贴八块邮费", "包邮亏了12"
  if (/(?:(?<!补)贴|亏)了?\s*$/.test(before) || /^(?:元|块)?[邮运]费(?=$|[，,。；;\s])/.test(after))
    return { ...head, is: '价', ...certain }
  // "微信转给上门喂猫的阿姨150", "转给我妈200"
  if (PAID_TO.test(ahead) || SENT_ON.test(ahead)) return { ...head, is: '价', ...certain }
  // "喂食器359买的，退了50", "原价359我249拿下"
  if (head.is === '价' && /^(?:元|块)?(?:买的|拿下|入手|抢到)/.test(after)) return { ...head, ...certain }
  // "充五百送五十"
  if (/充了?\s*$/.test(before)) return { ...head, is: '价', ...certain }
  // "老客户收我180", "总共卖我75"
  if (/[收卖](?:了|给)?我\s*$/.test(before)) return { ...head, is: '价', ...certain }
  // "卖猫窝收到60"
  if (/卖[^，,。\d]{1,8}(?:收到?|得|到手)了?\s*$/.test(before)) return { ...head, is: '收', ...certain }
  // "朋友转让的猫笼子，最后给了50"
  if (/(?:转让|让给我)的/.test(text) && /给了\s*$/.test(before) && !/卖/.test(text))
    return { ...head, is: '价', ...certain }
  // "压岁钱里拿了15块给小黑买了个玩具"
  if (/拿出?了?\s*$/.test(before) && /^(?:元|块钱?)?[^，,。；;\d]*买/.test(after))
    return { ...head, is: '价', ...certain }
  // "给医生包了200红包"
  if (GAVE_GIFT.test(before)) return { ...head, is: '价', ...certain }
  // "猫咖买了我的旧推车，给了120现金"
  if (BOUGHT_MINE.test(`${told.before}#${told.after}`)) return { ...head, is: '收', ...certain }
  // "卖了150，邮费我出的18"
  if (/(?<![赔退返]了?我?)[邮运]费(?!险)[^，,。\d赔退]{0,6}$/.test(before)) return { ...head, is: '价', ...certain }
  // Second-hand words fit buying as well, so 买 (except in 买家) or 淘 anywhere around the sum, or 花了,
  // 付了 or 交了 shortly before it, rules a sale out.
  if (SELLS.test(own) && !/买(?!家)|淘/.test(own) && !/[花付交]了[^，,。\d]{0,4}$/.test(before))
    return { ...head, is: '收', ...certain }
  // "给宠物店转了一百五", "给卖家补了差价12"
  if (TRANSFERRED.test(before) || /给(?:卖家|店家|商家|客服|店里|医院)补了?(?:差价)?$/.test(before))
    return { ...head, is: '价', ...certain }
  // "元旦寄养定金两百已经转过去了"
  const isGone = /^\s*(?:元|块)?(?:已经|刚刚?)?(?:转|付|交)(?:过去|出去)/.test(after)
  // A 收 that is kept keeps its own certainty; only one turned into 价 becomes certain.
  if (head.is === '收') return GETS.test(own) && !isGone ? head : { ...head, is: '价', ...certain }
  // A price of one gets here only if no rule above has made it 价 or 收.
  if (head.is === '单') return head
  // "要了我一袋猫砂，给了我二十五", "收到领养人押金两百"
  if (/给了?我\s*$|收到[^，,。\d]{0,8}$/.test(before.replace(ARRIVED, ''))) return { ...head, is: '收', ...certain }
  // "纯净水一箱30"
  const isLast = /^(?:元|块)?(?:$|[，,。；;\s]|[一-龥]{2,6}\d+(?:\.\d+)?(?:元|块)?(?:$|[，,。；;\s]))/.test(after)
  // Only 价 is left here. In "猫粮120猫砂35" the 120 counts as last too, because a short name and the
  // next number follow it. A count right before the sum makes it certain even beside a word from
  // GETS; without either reason the head goes back as it came.
  return isLast && (COUNT_BEFORE.test(before) || !GETS.test(own)) ? { ...head, ...certain } : head
}
