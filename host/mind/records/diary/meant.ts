import type { Part } from '../../parts'
import { clauseOf } from '../clauses'
import { verbsOf } from './doing'
import { kinds } from './kinds'

/** "本来今天要给年糕洗澡的", "约了下午三点给布丁打疫苗", "说好陪小黑玩的" */
const MEANT =
  /(?:本来|原本|原定|原计划|计划|打算|说好|说要|约好|约[了的]|预约|催|准备(?![了好]))(?![^，,。；;]*正?在[^，,。；;]*$)/
/** "想给布丁剪指甲", "没空给年糕梳毛"; but "布丁想吃罐头" is her own wish. */
const WISHED = /本想|(?<![没别理])想(?![起到不])|[正刚]要|没空|没时间|没来得及|来不及|没顾[上得]|没法|没办法|懒得/
/** What a cat wants, has or does by itself. */
const OWN = '吃喝水玩便尿保药'
/** "不打算给年糕绝育了" */
const UNWANTED = /(?:[不没](?:打算|准备)|不想|不敢)[^，,。；;]*$/
const DONE = /[了过完的]/
const BEGUN = /^(?:[上成完好到]|一?下)?[了过]|^完/

/** "洗牙预约好了", "洗澡本来定的周六" */
const BOOKED =
  /^(?:已经|都|也)?(?:预约|约)(?:好|上|到|在|了)|^[^，,。；;\s]{0,3}(?:本来|原本|原定)(?![^，,。；;\s]*[了过])/
/** "洗澡泡汤了", "体检推到下周一了", but "从周一拖到今天" */
const FAILED =
  /^[，,\s]?[^，,。；;\s]{0,4}(?:泡汤|黄了|失败|未遂|没成功|取消|暂缓|改(?:期|天|到|约)|往后[推挪拖延]|[推延拖挪](?:迟|期|后|到))(?!今|现在)/
/** "堵车没赶上", "排了两小时没排上": nobody got there. */
const MISSED = /没(?:能|有)?(?:赶|排|约|挂|轮)[上到]|放[^，,。；;\s]{0,3}鸽子/
const AWAY = '病苗虫洗澡'

/** "给年糕剪指甲，刚拿出指甲刀就跑了，不剪了", but "剪了两只爪子，不剪了" */
function isDropped(text: string, { is, said, end }: Part) {
  const own = /[洗拔抽拍]/.exec(said)?.[0]
  return [...verbsOf(is).map(({ source }) => source), ...(own ? [own] : [])].some(verb => {
    const dropped = new RegExp(
      `[，,。；;\\s](?:所以|就|算了|结果)*(?:[不没]${verb}(?:了|成|上)?|[^，,。；;\\s]{0,6}${verb}不[了成上])(?=$|[，,。；;！\\s])`,
    )
    return (
      dropped.test(text.slice(end)) && !new RegExp(`${verb}(?:了|完|掉|好|到|出|得|过)`).test(text.replace(dropped, ''))
    )
  })
}

/** "下周三带年糕拆线", "等发了工资给小黑做个体检", and "布丁周六洗牙，今天抽了血" */
const AHEAD =
  /^我?等(?![了到她他它]|[^，,]{0,4}(?:来|睡))[^，,。；;]{2,}|明[天早晚]|后天|(?<![昨今])晚[点些]|回头|点[^，,。；;]{0,4}再(?:给|喂|滴|吃|打|来)|下(?:个?(?:周|月|星期|礼拜)|[次回])|待会儿?|等会儿?|等下|改天|过[几两]天|年后/
const WEEKDAY = /(?<!上个?|这|本)(?:周|星期|礼拜)[一二三四五六日天末]/
/** "一月五号约了小黑拍牙片" */
const BOOKED_FOR = /(?:周|星期|礼拜|[月号日]).*(?:约[了好到]|预约)/
/** Whether it's told of a day to come. */
export function isAhead(text: string, part: Part) {
  const [from, to] = clauseOf(text, part)
  const [before, after] = [text.slice(from, part.at), text.slice(part.end)]
  if (DONE.test(part.said.slice(1)) || /[了过的]/.test(text.slice(part.end, to))) return false
  return (
    AHEAD.test(before) ||
    // "周六约了给布丁洗澡"
    (!OWN.includes(part.is) &&
      ((WEEKDAY.test(before) && /^[，,\s]+今天/.test(after)) ||
        (BOOKED_FOR.test(before) && !/今天|昨|前天|上/.test(before))))
  )
}

/** Whether what a part names was only planned, or came to nothing. */
export function isOnlyMeant(text: string, part: Part) {
  const { is, at, end, said } = part
  const [from] = clauseOf(text, part)
  const [before, after] = [text.slice(from, at), text.slice(end)]
  if (!OWN.includes(is) && is in kinds && UNWANTED.test(before)) return true
  if (!(is in kinds) || DONE.test(said.slice(1)) || BEGUN.test(after)) return false
  return (
    MEANT.test(before) ||
    (!OWN.includes(is) &&
      (WISHED.test(before) ||
        BOOKED.test(after) ||
        FAILED.test(after) ||
        isDropped(text, part) ||
        (AWAY.includes(is) && MISSED.test(after))))
  )
}
