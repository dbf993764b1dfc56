import type { Told } from './told'

/** Who has paid or bought says so. */
const DONE =
  /(?:买|[花付交充扣转订给]|下单|办|开|拿)了|终于|已经?[付交]|[付交]过|入手|拿下|抢到|到手|实付|用掉|[就只]记/
const NOT_BOUGHT =
  /没(?:舍得|敢|有|忍心)?(?:下手|买|下单|入手|付)|[，我](?:后来|最后|但是?|我|就|又|还是)*没[拿拍做打要](?:成|了)?(?=$|，)|(?:先|就|还是|都)?不买了?|算了(?=$|，)|未付|待付|没结[账清]|购物车|想[买要](?!的)|(?:打算|准备|考虑)[买换]|纠结|犹豫|看(?:中(?!医)|上(?!去))|种草|心动(?!图|过)|刷到|(?:下|以后|回头|改天|等)[^，]{0,6}再[买说]|(?:送[的了]|赠品).*值|免费的?$|没[花掏]钱|预算|报价|(?:不用|别)[算记]|[听据]说/
/** "医生说绝育要1200", "问了一下洗牙要900", "猫粮从189涨到209了" */
const WOULD_COST = /(?:说|问)[^，]{0,12}(?:要|得|价)$|(?:估计|预计|可能|大概)[要得]花?$|涨(?:价|到|成|了)+$/
const AHEAD =
  /\d[日号]?(?:就|还|都|又)?[要得该]再?[交付给]|(?:明天|后天|明早|明晚|下个?(?:周|星期|礼拜|月)|过[几两]天|改天|明年|年后|到时候?)/
const PAID_LATER = new RegExp(`${AHEAD.source}[^，]{0,3}(?:再|才|去|付|交|给)`)
const OWES = /(?<!之前|以前)欠(?!.*还[上清了])/

/** "这袋189的粮吃了一个月": it was paid long ago. */
const LASTED =
  /^(?:元|块?钱)?的[^，\d]{1,6}(?:[吃用喝]了[^，]{0,4}(?:天|月|年|周|星期)|[^，]{0,3}(?:天|月|年|周|星期)[^，]{0,2}[吃用喝][完光])/

/** "买完猫粮还剩37块钱" */
const LEFT_OVER = /还剩[^，\d]{0,3}$/

/** "药明天再去拿" tells when that comes, not when it's paid. */
const FETCHED = /(?<=^|，)(?!我)[^，\d]{1,4}?(?:明天|后天|下周.?|过几天|改天)[^，]{0,3}[拿取领][^，]*/g
/** "拍片180，医生说下次复查免费" */
const LATER_FREE = /(?:下次|下回|以后|复查)[^，\d]*免费/g
/** Whether the money is still where it was: "烘干箱1299 太贵没买", "下个月要交保险360". */
export function hasNotLeft({ before, after: said }: Told) {
  const after = said.replace(FETCHED, '').replace(LATER_FREE, '')
  // "妈妈带了两箱罐头，估计值两百"
  if (/值(?:个|了)?$/.test(before)) return true
  // "拿了两支驱虫，没带钱，欠着160"
  if (/欠着|赊着?/.test(`${before}#${after}`)) return true
  if (LEFT_OVER.test(before) || /已经?记|记过了/.test(after) || LASTED.test(after)) return true
  // "花了30，没买贵的", "交了医院的年卡399，以后挂号免费"
  if (/(?:花|付|交|充|扣)了[^，\d]{0,2}$|[付交]了[^，\d]{0,12}$/.test(before))
    return /还没付|没付[钱款]|没结[账清]/.test(after)
  const text = `${before}#${after}`
  const isAhead = AHEAD.test(before) || PAID_LATER.test(after) || OWES.test(text)
  if ((isAhead || WOULD_COST.test(before)) && !DONE.test(text)) return true
  // What was said last counts: "没买烘干箱，买了吹风机99".
  const last = text.match(new RegExp(`.*(?:${NOT_BOUGHT.source})`))?.[0]
  return last !== undefined && !DONE.test(text.slice(last.length))
}

/** "把欠我的猫粮钱转过来了" */
const CAME_IN = /欠[^，]*(?:[转还给]|结清)(?:给我|过来|回来|上|清)*了/
const NOT_BACK =
  /(?:退款|钱|款)[^，]{0,3}[还没]没?(?:到|退|收)|还没(?:退|到账|给|转|还|卖|收)|没(?:卖掉|卖出|收到|到账)|申请(?:退款|价保)(?!.*[退返]了)|欠/
/** "隔壁店猫粮卖180" is what others ask. */
const ASKED = /(?:店|别家|超市|网上|人家)[^，我]*卖$/
const OFFERED = /挂(?!.{0,4}号)(?!.*(?:[卖出][掉了出]|卖给|到手))/

/** Whether it hasn't come yet: "退款还没到", "闲鱼上挂了旧猫包80". */
export const hasNotCome = ({ before, after }: Told) =>
  LEFT_OVER.test(before) ||
  (NOT_BACK.test(before + after) && !CAME_IN.test(before + after)) ||
  ASKED.test(before) ||
  OFFERED.test(before + after)

/** "前天买的窝89，太小了今天退了": what came back is told without a sum. */
const CAME_BACK =
  /(?:^|，)(?![^，]*(?:[那一其][件个只袋包中]|再|剩|余|多的|押金|定金))[^，]*退(?:给我|回来|回去|掉|货)?了(?:$|，)/
export const cameBack = ({ after }: Told) => CAME_BACK.test(after)
