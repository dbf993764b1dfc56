import type { HostTime } from '../../../core/context'
import type { PetRow } from '../../../pets'
import { aboutFood } from '../../advice'
import { dangerIn, keptAway, urgencyOf, type Danger } from '../../sentence/danger'
import type { Mark } from '../../sentence/marks'
import { readSentence, type Clause } from '../../sentence/read'
import { PRESCRIBED } from '../../sentence/words/medicines'
import type { Sign } from '../../sentence/words/signs'
import { heard as heardWhole } from '../../ways/heard'
import type { Entry } from './entries'
import { ofEach, soundsGrave, TIRED } from './grave'
import { kinds } from './kinds'

export interface Worries {
  /** What shouldn't wait for the diary. */
  danger: Danger
  /** What the owner should know of something that a pet got hold of. */
  worth?: string
}

/** Poison, a plant or a thing of the house. */
export const isNoFood = ({ marks }: Pick<Clause, 'marks'>) =>
  marks.some(mark => mark.is === 'edible' && (mark.verdict === 'poison' || mark.so !== undefined))

const BY_MISTAKE =
  /咬[烂开破]|[啃嚼叼]|少[一两二三四五六几半]|偷|误|错|(?<!吐)掉|我的|爸的|妈的|[爷奶]的|老[公婆伴]的|人[吃用的]|能不能|能吃|可以吃|舔|打翻|少了/
/** "拿湿巾擦了擦屁股" */
const USED = /[拿用][^，,。]{0,5}[擦抹洗刷]/
/** It's the cat's own medicine, whatever it would do to another. */
export const isPrescribed = (mark: Mark, heard: string) =>
  mark.is === 'edible' && PRESCRIBED.test(mark.said) && !BY_MISTAKE.test(heard)
const PRESCRIPTION = '这类药只按医生给它开的量喂，别用人的量。'

const SPITS =
  /药(?!.*(?:黄水|白沫|吐完|又吐|饭)).*(?:吐(?:了?出来|掉|了$)|[喂塞]了?.[次回遍][^，,。]{0,2}吐了.[次回遍])/
/** "药一口就吞了", "囫囵吞了两块冻干" */
const GULPED =
  /(?:药|粮|饭|肉|罐头|冻干|猫条|零食|化毛|益生菌)[^，,。]{0,10}吞|吞[^，,。]{0,6}(?:药|粮|饭|肉|罐头|冻干|猫条|零食|化毛|益生菌)/
/** "吐了毛球，拉了一坨软的" */
const HAIRBALL = /^(?!.*(?:又吐|一直|[几两三四五六\d][次回])).*(?:毛球|毛团|团毛)/
/** "儿子跟年糕疯跑了半个钟头，现在两个都瘫在地上" */
const PLAYED_OUT =
  /^(?!.*(?:突然|后腿|叫不|没反应|喘不)).*(?:[玩跑追疯闹逗]了?[^，,。]{0,6}(?:钟头|小时|分钟|[上下]午|一天)|[玩跑追疯闹]累).*瘫/
const ONE_MEAL =
  /^(?!.*(?:[一整两几三四五六七\d][天日顿]|什么都|水|吐|昨|连|蔫|精神|躲)).*(?:早上|今早|早饭|上午|中午|午饭|下午|晚饭|晚上|[那这]顿|罐头|猫条)/

/** "换了新粮，闻一闻就走了，一口没吃" */
const NEW_FOOD = /(?:换|试|尝|开)了?[个罐包袋]?新(?:的?猫|口味的?|牌子的?|开的?|买的?)*[粮罐饲]|新(?:粮|罐头|口味)/

/** "软便上有一点点血丝", for the first time */
const TRACE_OF_BLOOD =
  /^(?!.*(?:又|每次|一直|连着|越来越|[几两三四五六七\d][天次回])).*(?:血丝|一(?:丁|点)?点(?:的|鲜)?血)/
const TRACE = '大便带一点血丝，这两天带它去看看，拍张照片给医生。血变多、吐了或者没精神，马上去。'

const BREATHLESS = '玩完喘一会儿，几分钟内缓过来就好；缓不过来，或者常常这样，马上去医院。'

/** "一整天没见它上厕所，尿倒是有一大团" */
const PEED =
  /^(?!.*(?:尿[^，,。]{0,4}(?:没|不(?![小少]))|(?<!有)没有?(?:见|看到|铲到)?尿|滴|蹲)).*尿(?:[^，,。]{0,5}[团坨泡]|.*[两三四五2-5]个团)/

/** "喝了拖地桶里的水" */
const DRINKS_IT = /舔|喝[^，,。]{0,4}[桶盆地拖]/

/** That is stuck, no cat. */
export const MACHINE = /喂食[器机]|饮水机|机器/

/** "不爱动，吃得倒不少" */
const EATS = /吃得?(?:倒|也|还|挺|很|蛮)*(?:不少|多|香|欢|好)|胃口(?:还|也|挺|很)*(?:不错|好|正常)|能吃能喝/

const VET = /没打成|所以没打|医生|大夫|兽医|医院|复查|诊|查出|检查|化验|看病|护士|说是/
/** "胰岛素早晚各两个单位，都打了": who writes down doses every day has no emergency each time. */
const LOW =
  /低血糖|血糖\D{0,6}[0-3](?:\.\d)?(?![\d.])|抖|晃|软|瘫|抽|倒|呆|口水|叫不|精神|蔫|吐|[没不][^，,。；;]{0,3}吃|错|[打推抽]多|多打|重复|又打|[两二2][次针]/

/** "我的药它吃了", "年糕吃了小黑的药一直抖" */
const NOT_ITS_OWN =
  /我的|[爸妈公婆]的?[^，,。喂]{0,4}药|人[吃用]?的|误|偷|错|掉|狗|多|整[板瓶盒]|一[板瓶盒]|吐|抖|口水|晃|倒|瘫|抽|软|蔫|睡|叫不/

/** A cat had no treat, or its feeder was stuck; that makes none ill. */
const spurns = (heard: string, known: readonly Entry[]) =>
  known.length > 0 &&
  /嫌弃|不感兴趣|没兴趣|挑食|挑嘴|加餐|零食|没出粮|卡[住了粮]|忘/.test(heard) &&
  !/[几两三四五六七\d][天顿]都?没/.test(heard)

/** "有点发烧，大夫让过一个礼拜再来": whoever was sent home has been seen. */
const SENT_HOME = /(?:医生|大夫)[^。；;，,]{0,4}[让叫说][^，,。；;]*(?:再来|再去|再打|复查|回家|观察)/

/** What a note tells that matters more than the diary; `known` is what it tells for the diary. */
export function worriesIn(
  heard: string,
  known: readonly Entry[],
  scene: { pets: PetRow[]; usual?: PetRow; now: number; time: HostTime },
): Worries {
  const { pets, now, time } = scene
  const sentence = readSentence(heard, { pets, usual: scene.usual ? [scene.usual] : [], now, time })
  const has = (...some: string[]) => known.some(({ is }) => some.includes(is))
  const cleaned = known.flatMap(({ is, name }) => (kinds[is]!.startsWith('cleaning') ? name : []))
  // A bit of crust was wiped off; and "我今天上班眼睛都睁不开" is about whoever writes.
  const seesWell = (has('擦眼屎') && !/脓|睁不开|闭|肿|红|坑|洞/.test(heard)) || /我[^，,。]{0,8}眼睛/.test(heard)
  const isOneMeal =
    ONE_MEAL.test(heard) ||
    // "布丁一口没吃，全被小黑吃了"
    /被[^，,。；;\s]{1,4}(?:吃|抢|舔)[光完掉]?了/.test(heard) ||
    (NEW_FOOD.test(sentence.plain) && !/[两三四五六七\d][天日]|吐|蔫|精神/.test(heard))
  /** What the rest of the note explains. */
  const explained: Partial<Record<Sign, boolean>> = {
    // Whoever fell into the bowl was bathed.
    喘: (has('玩') && /[玩跑追跳逗]/.test(heard)) || (has('洗澡') && /马桶|水[盆桶缸]/.test(heard)),
    // "布丁的药吃了" is its own.
    中毒: has('药', '保', '虫') && !NOT_ITS_OWN.test(heard),
    低血糖: !LOW.test(heard),
    糖尿病不吃: !LOW.test(heard),
    // "在窗台上晒了一下午太阳"
    中暑: /晒/.test(heard) && !/喘|热|烫|沫|口水|瘫|吐|软|晕|叫不|车/.test(heard),
    牙龈发白: !/[白紫灰青黄]/.test(heard),
    // "抽了三管血"
    抽搐: /抽了?[^，,。]{0,3}血/.test(heard) && !/抽[搐筋动抽]/.test(heard),
    // "药吃了针也打了", "饭吃完才打的针", "小黑独吞了一整罐"
    吞了硬物:
      heard.includes('独吞') || (/药[吃喂]了针|打(?:的|了|完)?[^，,]{0,3}针/.test(heard) && !/吞|咽|咬/.test(heard)),
    // "逗猫棒都咬断一根"
    // and "一人一片秒吞" are pills.
    吞了线:
      /独吞/.test(heard) ||
      (has('玩') && !/吞|吃|咽|短了|没了|不见|少了/.test(heard)) ||
      /[上在]线|线一样|像[^，,。]{0,3}线/.test(heard) ||
      (has('药', '保', '虫') && !/毛线|线头|根线|鱼线|绳|针|皮筋|丝带/.test(heard)),
    // It hides from a sitter, or is tired from its shot.
    没精神: /躲/.test(heard) || TIRED.test(heard) || has('苗') || (has('吃') && EATS.test(heard)),
    // One meal that it refused is none.
    不吃: has('苗') || spurns(heard, known) || (has('吃') && EATS.test(heard)) || isOneMeal,
    不吃不喝: spurns(heard, known) || isOneMeal,
    // "没见它上大的，小便有两次", "滴了两滴尿路宝"
    尿不出:
      (has('药', '保', '吃') && /尿路/.test(heard) && !/尿(?!路)/.test(heard)) ||
      (cleaned.length > 0 && !/尿|滴/.test(heard)) ||
      known.some(({ is, name, amounts }) => is === '尿' && /[坨团泡]/.test(name + amounts.join())) ||
      PEED.test(heard) ||
      // "今天没去厕所大号"
      /大号/.test(heard) ||
      (has('尿') && /大的|大便|没拉|没(?:问题|事|毛病|异常)/.test(heard)),
    // "打完疫苗脸有点肿，当晚就消了"
    脸肿: /黑头|黑下巴|消了|消下去/.test(heard),
    // "只有一个尿团"
    尿频:
      (has('便') && !/尿|滴|[五六七八九十]趟/.test(heard)) ||
      (/[一两]个(?:大|小)?尿团/.test(heard) && !/每次|频|滴|一点/.test(heard)) ||
      /尿频[^，,。]{0,3}好了|(?<!是)不是尿频/.test(heard),
    // "拉了两趟，软趴趴的"
    瘫倒:
      (has('便', '吃') && /软/.test(heard) && !/身|抱|腿|头|脚/.test(heard)) ||
      TIRED.test(heard) ||
      PLAYED_OUT.test(heard),
    // "药喂了三次都吐出来" is no vomiting.
    吐: SPITS.test(heard) || HAIRBALL.test(heard),
    一直吐: SPITS.test(heard) || HAIRBALL.test(heard),
    毛球: HAIRBALL.test(heard),
    黑下巴: /擦|清|洗/.test(heard),
    昏迷:
      (has('苗', '虫', '药') && /没.{0,2}反应/.test(heard)) ||
      (has('便', '尿') && /(?:[天日]|到现在[还都也]?)没.{0,2}动静/.test(heard)),
    // "开水烫了烫猫碗", but not "火锅汤洒身上了，冲了凉水，皮掉了一片"
    // Nor does "烫了点牛肉" hurt anybody.
    烫伤: (cleaned.length > 0 || has('吃')) && !/身上|皮|泡|[嘴舌爪脚]|烫[伤到着]/.test(heard),
    眼睛: seesWell,
    眼睛急: seesWell,
    // "指甲剪了前面两只，后脚死活不让"
    后腿瘫: has('剪指甲') && !/拖|凉|瘫|软/.test(heard),
    // "刚拔了牙，麻药刚过，走路还打晃"
    走路晃: /麻药|麻醉/.test(heard),
    卡住: MACHINE.test(heard),
    难产: MACHINE.test(heard),
  }
  /** What the vet has just told is in good hands. */
  const told =
    /现在|还在|又|突然|越来越|更|一直/.test(heard) || !VET.test(heard)
      ? []
      : known.flatMap(({ is, parts }) => (is === '病' ? parts.map(({ said }) => said) : []))
  /** "昨天尿有点红，今天上午带去医院了": so is what came before. */
  const seenAt = told.length ? sentence.plain.search(/医院|诊所|急诊/) : -1
  /** "玩了逗猫棒，年糕吃了点零食", "清理了猫砂，布丁偷吃了罐头": what was eaten is told right after. */
  const isFood = ({ said, end, ...mark }: Mark) =>
    // "又吃了根猫条"
    /[吃舔](?:了?[根条])?$/.test(said) &&
    (mark.is === 'edible' || (mark.is === 'worry' && mark.worry === '吞了线')) &&
    known.some(
      ({ is, name }) => '吃保药'.includes(is) && name.length > 1 && sentence.plain.slice(end, end + 8).includes(name),
    )
  const isMeant = (mark: Mark) =>
    !isFood(mark) &&
    !told.some(said => said.includes(mark.said)) &&
    !(mark.is === 'worry' && (mark.at < seenAt || SENT_HOME.test(heard)) && urgencyOf(mark.worry) !== 'now') &&
    !isPrescribed(mark, heard) &&
    // "不是拉肚子，就是屁股沾了点屎"
    !(mark.is === 'worry' && /(?<!是)不是$/.test(sentence.plain.slice(0, mark.at))) &&
    !(mark.is === 'worry' && explained[mark.worry as Sign]) &&
    // Nothing else was swallowed.
    !(mark.said === '吞' && GULPED.test(heard)) &&
    // "又喷了一遍消毒水" poisons nobody.
    !(
      cleaned.length &&
      !DRINKS_IT.test(heard) &&
      (cleaned.some(name => name.includes(mark.said)) || /(?<!血)[剂精液水]$/.test(mark.said))
    )
  const rest = {
    // "有点口臭，给她刷牙了" is clear only as a whole.
    plain: (has('刷牙') ? [] : cleaned).reduce(
      (rest, name) => rest.replace(name, ' '.repeat(name.length)),
      sentence.plain,
    ),
    marks: sentence.marks.filter(isMeant),
  }
  const day = time.day(now)
  const whom = sentence.clauses[0]?.pets ?? pets
  const danger = ofEach(dangerIn(rest, whom, day), sentence.clauses, rest.marks, pets, day)
  const asAsked = soundsGrave(heard, known, rest, explained) ? dangerIn(heardWhole(rest), whom, day) : danger
  const isTrace =
    danger.urgency === 'today' &&
    !danger.young &&
    danger.signs.every(sign => ['便血', '拉稀', '外伤'].includes(sign)) &&
    TRACE_OF_BLOOD.test(heard)
  const breathless = has('玩') && sentence.marks.some(mark => mark.is === 'worry' && mark.worry === '喘')
  return {
    danger: isTrace ? { ...danger, urgency: 'calm' } : asAsked.urgency === 'now' ? asAsked : danger,
    worth: isTrace
      ? TRACE
      : sentence.marks.some(mark => isPrescribed(mark, heard))
        ? PRESCRIPTION
        : breathless
          ? BREATHLESS
          : isNoFood(rest) && !keptAway(sentence.plain) && !(USED.test(heard) && !/[舔吃咬啃]/.test(heard))
            ? aboutFood({ ...sentence, ...rest }, [])?.says
            : undefined,
  }
}
