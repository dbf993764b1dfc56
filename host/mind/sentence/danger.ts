import { monthsOn, type PetRow } from '../../pets'
import { waysOf } from '../ways'
import { withoutAsides } from './asides'
import { marksIn, type Mark, type MarkOf } from './marks'
import { NUMBER, numberOf } from './numbers'
import { speciesIn } from './pets'
import type { Sentence } from './read'
import { unfoundedIn } from './unfounded'
import { PRESCRIBED } from './words/medicines'
import { normal, type Normal } from './words/normal'
import { gravelyYoung, long, often, signs, together, type Sign, type Urgency } from './words/signs'

const levels: Urgency[] = ['calm', 'today', 'now']
/** The more telling first. */
const order = Object.keys(signs)
export const graver = (...all: Urgency[]) => levels[Math.max(...all.map(each => levels.indexOf(each)))]!

export interface Danger {
  /** Of all that was said, alone and together. */
  urgency: Urgency
  /** The gravest first. */
  signs: Sign[]
  /** A kitten has it. */
  young: boolean
  /** What the cat has had that is poison. */
  poison?: MarkOf<'edible'>
  /** A plant that it had, which explains the rest. */
  plant?: MarkOf<'edible'>
  species: ReturnType<typeof speciesIn>
}

export const urgencyOf = (sign: string): Urgency => (sign in signs ? signs[sign as Sign][0] : 'calm')

/** How a cat gets at things: into its mouth, onto its fur or under its paws. */
const meets =
  /[舔喝吃咬啃吞嚼咽嗑炫吸含叼抓踩沾溅喷涂抹滴喂闻蹭碰偷尝捡]|误食|误服|打翻|拆开|撕|包装|没了|少了|破了|牙印|嘴边|[洒倒][^，,。我]{0,6}[它猫][^，,。我]{0,3}(?:身上|全身|浑身)/
/** It did get it: what is over by now. */
const had =
  /偷吃|误食|误服|误吃|当(?:零食|点心|饭|草)[^，]{0,2}了|给[^，]{0,2}冲了|[舔喝吃咬啃吞嚼咽嗑炫吸含滴涂抹喷沾踩喂叼掰灌塞](?:到|掉|下|进|给|上|错|过|破|开|碎|烂|光|完)*[^\s，。！]{0,6}?(?:了|过|一口|几口|半[片颗粒]|一[片颗粒])|打翻|掉[^，,。]{0,6}桶|[沾溅舔咬啃吃喝嚼吸踩](?:到|着|进|掉|破|碎|烂)|[滴涂抹喷喂舔吃喝]完|[滴涂抹喷]上|滴给|喂给|[滴喂]的是/
/** Somebody only wants to know. */
const notYet =
  /(?<![饭粮天晚]|罐头|东西)没有?(?:让[他她它]+|给它|敢)?[吃喝舔咬啃碰喂](?!多少|几|完|饭|粮|罐|东西)|差点|怕它(?:会|去|吃|舔|咬)|担心它?会|想[种养]|打算[种养]|怕[^，,。]{0,6}[乱偷]喂|万一|会不会(?:去)?[吃咬啃舔]|给[猫它]用?会|不(?:能|可以|该)吃(?!.*(?:吃[了掉完过]|偷|给了))|味[儿道]?[^，,。]{0,2}对[猫它狗]|还有(?:哪些|什么|啥)[^，,。]{0,10}(?:碰不得|不能|有毒|养不得)|能(?:不能)?(?:分|拿|直接)?给[猫它][^，,。]{0,3}[滴用吃喂][不吗]/
/** "巧克力收柜子里了", "掉了颗药，我抢在它前面捡走了", "老鼠药早就扔了", and what is no plant at all. */
const KEPT_AWAY =
  /在[^，,。]{0,6}(?:抽屉|柜子|箱子)里|[锁收](?:在|起|好|柜|进|到)|[抢赶]在[^，,。]{0,6}前|(?:没有?|一口[都也]?没|不)给它?(?:过|们)?(?=[，,。\s]|$)|我[^，,。它猫]{0,4}(?:喷了?香水|香水喷)|早就?(?:都|全)*(?:扔|清|处理|送)|送人|[送搬挪]走了|[扔丢处]理?掉了|还没(?:拿|带|搬|收)[^，,。]{0,2}[家来]|[够碰]不[着到]|没(?:沾|踩|溅|碰)[到着上]|一滴没沾|假(?:花|草|树|叶|百合|绿)|仿真|塑料花|(?:花|百合|草|叶子?)[^啃咬]*塑料的/
/** "掉地上一颗，立马捡起来了" */
const SNATCHED =
  /^(?!.*(?:[踩蹭溅嚼]|(?<!没)沾|咬破)).*(?:立马|立刻|马上|赶紧|赶忙|当场|及时|一把)[^，,。]{0,3}(?:捡|拿|收|端|抢)/
/** "啃了两口，剩下的我锁柜子里了" */
const GOT_SOME =
  /(?<!(?:我|人|爸|妈|公|婆|孩子)[^，,。它猫狗]{0,4})(?:[舔吃啃吞嚼咽咬喝](?:了|过|掉|完|到|进|破|开|得|错)|偷吃|误[食服]|少了|没了|[就只还]剩|叼|不知道)|口水|[吐抖蔫]|抽(?!屉)|还[能在是]?[够扒翻]|[但可]是?[^，,。]{0,4}[它猫]/
export const keptAway = (plain: string) => (KEPT_AWAY.test(plain) || SNATCHED.test(plain)) && !GOT_SOME.test(plain)
export const wondersAboutPoison = /(?:会不会|会|是不是|是否)(?:死|中毒|有事)|中毒[吗么不]|有毒|没毒|毒不毒/
const peopleToo =
  /(?:我|我们|人|[爸妈]|老伴|家里)[^，,。它]{0,4}(?:头[^，,。]{0,3}[疼晕]|头疼|头晕|晕乎|晕晕|迷糊|恶心|犯晕|发晕|想吐)/
/** "楼道着火，烟灌进来了" */
const FIRE =
  /着火|火灭|锅[^，,。]{0,3}着了|失火|起火|火灾|火场|救火|浓烟|黑烟|(?:[满全都]|一屋子?)[^，,。]{0,5}烟|烟[^，,。]{0,3}[灌进呛]/
const SMOKER = /抽烟|二手烟|香烟|蚊香|油烟/
const choked: Sign[] = [
  ...(['咳嗽', '感冒', '喘', '眼睛', '眼睛急', '嘴里疼', '吐', '没精神'] as const),
  ...(['走路晃', '瘫倒', '昏迷', '牙龈发白', '煤气'] as const),
]
/** Where no hand can press. */
const WITHIN = /鼻|牙|[吐尿便屎拉]|生完|产后/
/** "我的手被猫抓了，按了半天还在流血" is no cat's wound. */
const NO_WOUND = /月经|例假|我的?(?:手|脚|腿|胳膊|脸)|(?<!它[^，,。]{0,4})被它+[抓挠咬]|[抓挠咬]了?我(?!家|的?[猫它])/
/** "一次就两三滴" */
const DROPS = /[几一两二三]滴(?!血)|蹲.*[几一两二三]滴|滴滴答答|一点点地?尿/
/** Since it had that. */
const drools = /(?:后|现在|就|突然).{0,6}(?:口水|哈喇子|白沫)|完.{0,6}(?:抽[抽搐筋]|抖(?!了?抖|毛))/
/** "放了老鼠药，它回来嘴边有粉红色的渣渣": whoever sees that needn't ask whether it ate some. */
const TRACES =
  /(?:嘴[边角上巴里]|胡子|爪子?|毛|脸|舌头|牙)[上边里]?[^，,。]{0,8}(?:渣|粉|末|沾|颗粒|碎|[红绿蓝黄]色)|(?:渣|粉|末|颗粒|[红绿蓝黄]色)[^，,。]{0,8}(?:在|沾)[^，,。]{0,4}(?:嘴|胡子|爪|毛|脸)/
const sniffed = /闻|碰|蹭|沾|粉/
/** Whoever asks how to keep it away has no ill cat. */
const beforehand =
  /想?先学学?|还会(?:不会)?得(?!了)|以防万一|(?:要是|万一)哪天|怎么?(?:预防|避免|防)|如何(?:预防|避免|防)|预防|避免|防(?:触电|坠楼|跳楼|中毒|误[食吞]|烫)|列[个张]?[^，,。]{0,2}(?:清单|单子|表)|什么时候.{0,4}(?:要|该|需要)去|是什么病|会有?什么症状|什么症状|会不会把[^，,。]{0,4}[咬啃抓]|潜伏期|死亡率|治愈率|存活率|传染人|传染给人|有哪些症状|(?:多久|几天|多长时间|什么时候|啥时候).{0,4}(?:能|可以|才).{0,4}[进用养放回洗抱]|(?:[能以](?:放|存|保存)|开了?封[^，,。]{0,10}用)(?:多久|几天|多长时间|到什么时候)/
const WONDERED = new Set<Sign>(['中毒', '喝得多', '喝得少'])
/** "多少巧克力会中毒，就是好奇", and it has had none. */
const curious = /多少[^，,。]{0,6}(?:会|才|算)|好奇(?!怪)|随便问/

/** "猫从几楼掉下去最危险，跟同事打赌呢" */
const JUST_ASKS =
  /^(?!.*(?:它|刚|[今昨前]天|现在|已经|一直|突然)).*(?:打赌|随便问|问着玩|好奇(?!怪)|冷知识|涨知识|作业|小说)/

const number = new RegExp(`(十几|几十|好几|${NUMBER})\\s*来?多?\\s*(次|回|遍|趟|[摊滩]|天|顿|晚)`, 'g')
/** "十几次" and "三天". */
function countsIn(text: string) {
  const counts = { times: 0, days: 0 }
  for (const { 0: said, 1: many, 2: unit, index } of text.matchAll(number)) {
    const count = { 十几: 12, 几十: 30, 好几: 3 }[many!] ?? numberOf(many!)
    // "换粮第三天"
    if (/换[^，,。]{0,4}第$/.test(text.slice(0, index))) continue
    // "这两天降温，它嫌水凉" tells how long it has been cold.
    if (text[index - 1] === '这' && /^(?:降温|变天|[天太]?[冷热]|下[雨雪])/.test(text.slice(index + said.length)))
      continue
    // "一周吐两三次"
    if (/(?:一|每)个?(?:周|星期|礼拜|月|年)[^天]{0,5}$/.test(text.slice(0, index))) continue
    const of = /[天晚]/.test(unit!) ? 'days' : unit === '顿' ? undefined : 'times'
    if (of) counts[of] = Math.max(counts[of], count)
  }
  // "尿团越来越小"
  if (text.includes('越来越')) counts.days = Math.max(counts.days, 2)
  return counts
}

const degrees = new RegExp(
  `(?<!水|室|空调.{0,3})(?:体?温|肛温|烧|量了?一?下).{0,6}?(${NUMBER})\\s*(?:度|℃|°)?\\s*([\\d一二三四五六七八九])?|(${NUMBER})\\s*(?:度|℃|°)(?:\\s*([\\d一二三四五六七八九]))?`,
)
/** "今天外面四十一度" is the weather. */
export const isWeather = (text: string) =>
  /^(?!.*(?:体温|肛温|烧|量|烫)).*(?:外面|室外|户外|天气|气温|室温|水温|空调)/.test(text)
/** "呼吸一分钟70", "数呼吸，一分钟22下" */
const breaths = new RegExp(
  `(?:呼吸|喘气?|起伏|一鼓一鼓).{0,8}?(?:一分钟.{0,3}?(${NUMBER})|(${NUMBER})\\s*多?\\s*[次下])|一分钟.{0,4}?(${NUMBER})\\s*多?\\s*[次下]?呼吸`,
)
function breathsIn(text: string) {
  const [, ...found] = breaths.exec(text) ?? []
  return numberOf(found.find(Boolean) ?? '0')
}
function heatIn(text: string) {
  const [, one, small, other, tenth] = degrees.exec(text) ?? []
  return (one || other) && !isWeather(text) ? numberOf((one ?? other)!) + numberOf(small ?? tenth ?? '0') / 10 : 0
}
/** What was measured: a temperature, or how often it breathes in a minute. */
function measuredIn(text: string): Sign[] {
  const heat = heatIn(text)
  const rate = breathsIn(text)
  return [
    ...(heat >= 39.6 && heat < 43 ? ['高烧' as const] : []),
    // Nothing stands that for long.
    ...(heat >= 40.5 && heat < 43 ? ['中暑' as const] : []),
    ...(heat > 32 && heat < 37.2 ? ['昏迷' as const] : []),
    ...(rate > 40 && rate < 200 ? ['喘' as const] : []),
  ]
}

const young =
  /奶猫|幼猫|小奶猫|猫崽|[刚没]睁眼|刚出生|满月|(?<!最近|近|这|上|过去|每|前|了|[一十\d])(?:[一二两三四五1-5]个多?月(?!\s*[吐拉用花一两三几这没后内来]|吃[几多掉])|[一二两三四五1-5]月(?:大|龄|的?小?[猫狗奶])|两月)|没断奶/

/** "腰椎摔坏了" is no clot. */
const FELL = /摔|掉[下地到]|砸|压到|踩到|撞|蹬/
const COLD = /[凉冰冷冻]/
/** "捡了只小奶猫，凉的" */
const COLD_BODY =
  /(?:^|[，,。\s]|它|只|身[上子体]|摸着|摸起来|浑身|全身|肚子)(?:都是?|是|有点|也|还|好|冰)*[凉冰]+(?:冰|凉)?(?:[的了手得]|(?=$|[，,。\s]))/
/** "放车里暖风开着，回来满嘴白沫" */
const LEFT_IN =
  /[放关锁留忘丢闷][^，,。]{0,5}(?:车里|车上|后备箱|烘干箱|暖箱)|(?:车里|后备箱|烘干箱)[^，,。]{0,6}(?:暖风|暖气|太阳|忘)/
/** "脖子伸老长趴那儿不肯躺下，喘气呼噜呼噜响" */
const SITS_UP = /脖子伸|伸着?脖子|[不没][肯敢能法][^，,。]{0,2}躺|躺不[下了]/
/** "洗澡水太热，肚子都红了掉皮" */
const TOO_HOT = /[水毯垫袋风][^，,。]{0,2}太[热烫].*(?:掉皮|脱皮|起泡|水泡|红了)/
/** "中午做完绝育，到现在都没醒" */
const STILL_OUT =
  /(?:麻[药醉]|绝育|手术|洗牙).*(?:(?:[三四五六七八九十3-9]个?(?:多?小时|多?钟头)|大半天)[^，,。]{0,2}[，,\s]*[^，,。]{0,4}(?:没醒|软)|(?:到现在|到这|这个点|这会儿)[^，,。]{0,5}没醒|[还都]叫不醒)/
/** "布丁两个尿团，小黑昨天到今天都是零" */
const NO_LITTER =
  /(?:尿团|铲屎|砂盆).*它+[^，,。]{0,3}(?:(?:昨[天晚]|前天)(?:到(?:今天|现在)|起就?)|[两三]天|(?:啥|什么)[也都]没有?[，,\s]*昨天)[^，,。]{0,2}(?:[也都就]?(?:没有?|是零|是0)|一[团个]都?没)/
/** "我治牛皮癣的药膏被它啃掉半管" */
const OURS =
  /^(?!.*(?:猫条|罐头|[塞拌裹藏包]|给它买)).*(?:我|[爸妈公婆爷奶]|老伴|孩子|室友|客人)[^，,。它]{0,12}(?:药|胶囊|膏|激素|安眠|[痛疼压烟]贴)[^，,。]{0,4}[被让叫给]它[^，,。]{0,4}[啃吃舔吞嚼咬含]|它[^，,。]{0,6}把(?:我|[爸妈公婆爷奶]|老伴|孩子|室友|客人)[^，,。它]{0,12}(?:药|胶囊|膏|激素|安眠|[痛疼压烟]贴)[^，,。]{0,6}[啃吃舔吞嚼咬含]/
/** "钻进洗碗机里了没看见，开了五分钟" */
const SHUT_IN =
  /^(?=.*(?:钻|[里在][头面]|没看[见到]|没发现|没注意)).*(?:洗碗机|洗衣机|烘干机|滚筒|烤箱|微波炉).*(?:[开转]了|启动)/
/** "外头冻了一宿，抱回来硬邦邦的" */
const FROZEN =
  /(?:(?<!冷|速|化)冻(?!干|肉|鱼|品|货|虾|[死坏]我|得我)|雪[地堆里]|零下).*(?:硬邦邦|硬梆梆|僵|不[咋怎]?么?动弹|没反应|叫不|迷糊)/
/** "溅到它眼睛里了", and it's something that burns */
const IN_EYE = /[溅喷崩迸弄甩滴进洒揉][^，,。]{0,6}眼|眼[^，,。]{0,4}(?:进了?|溅|喷|崩|沾)/
const RASH = /(?:全身|浑身|身上)[^，,。]{0,3}起[^，,。]{0,4}(?:包|疹|疙瘩|风团)/
/** What poison does. */
const POISONED: Sign[] = ['发抖', '走路晃', '瘫倒', '昏迷', '抽搐']
/** Whoever has had insulin has too little sugar. */
const lowSugar: Sign[] = ['发抖', '走路晃', '瘫倒', '昏迷', '抽搐', '低血糖']
/** "胰岛素刻度看错了，打成二十个单位" */
const TOO_MUCH =
  /[打推抽拿看]错|[打推抽]到的是|[打推抽]多(?!少|久|长)|多[打推抽]|[打抽]成|打重|重复[打注]|打了[两二三][次遍回针]|又[^，,。]{0,3}打了?一[针次遍]/
/** "平时打一个单位，刚才我打了十个" */
const DOSES = new RegExp(
  `(?:平时|平常|本来|应该|该)[^，,。]{0,4}[打推抽][^，,。]{0,2}?(${NUMBER}).*[打推抽][^，,。]{0,2}?(${NUMBER})`,
)
function isOverdosed(text: string) {
  const [, usual, given] = DOSES.exec(text) ?? []
  return given !== undefined && numberOf(given) > numberOf(usual!)
}
const PANTS = /喘|张|费|急|困难|鼓/
const BREATHLESS = /(?<!不)喘|憋|透不过|不出声|[脸嘴舌][^，,。]{0,3}[发变]?[紫青]/
/** "刚喂了心脏药，喘得厉害" had its own, from the vet. */
const GIVEN = /^(?!.*[误错偷我]).*(?:喂|给[^，,。]{0,4}吃)/
/** "吃着氨氯地平挺稳", "心脏药塞猫条里能被她挑出来" */
const TAKES_ITS_OWN =
  /^(?!.*(?:[误错偷]|多[喂吃]|[爸妈公婆爷奶]|老伴)).*(?:吃着[^，,。]{1,8}(?:稳|好|正常)|按时[吃喂]|[塞包裹拌][^，,。]{0,4}(?:猫条|冻干|罐头|零食|饭))/
/** "加湿器里滴了两滴精油" is in the air, and nobody is ill yet. */
const IN_THE_AIR = /^(?!.*(?:[舔喝踩翻沾吐抖喘咳蔫晃]|口水)).*(?:加湿器|香薰机|扩香)/

/** "天天拿消毒水拖地，它踩完就舔脚" asks what else to use, and nobody is ill yet. */
const MOPS = /^(?!.*(?:桶|喝|口水|沫|吐|[不没]吃|红|烂|泡|抖|蔫|喘|咳)).*(?:[拖擦]地|地板).*(?:换|别的|代替|不用)/
/** "手上全是机油打不了字，它那个药吃了半片", "我自己吃的洋葱炒蛋" */
const ON_HANDS = /(?:^|[，,。\s])(?:我|两|满|一)?手上?[^，,。它猫]{0,4}(?:全|都|沾|是|有)[^，,。它猫]*$/
const OWN_MEAL = /(?:^|[，,。\s])[^，,。它猫]*我[^，,。它猫]{0,4}[吃喝](?:的|了|着)[^，,。它猫]*$/
const SHARED =
  /[舔偷抢啃叼咬蹭沾抹掉撒洒翻]|少[了一两二三四五几半\d]|没了|(?:它|猫)[^，,。]{0,3}[也喝吃]|[喂给](?:它|猫)(?!.*[开加倒])/
/** "喝了点红酒，给三只开了罐头" */
const THEN_FEEDS = /^[^，,。\s]*[，,。\s]+[^，,。]{0,3}给[^，,。]{0,4}[开加倒喂]/
function isOwners(plain: string, at: number) {
  const [before, after] = [plain.slice(0, at), plain.slice(at)]
  const drank = /[吃喝]了[^，,。]*$/.test(before) && !/它|猫/.test(before) && THEN_FEEDS.test(after)
  return drank || ((ON_HANDS.test(before) || OWN_MEAL.test(before)) && !SHARED.test(after))
}

/** "手被猫抓了抹碘伏还是酒精" is about the hand. */
const OWN_WOUND =
  /^(?!.*[舔吃喝吐]).*(?:我|手|脸|脚|腿|胳膊)[^，,。]{0,4}被(?:猫|它)*[抓挠咬].*(?:还是|能用|可以|怎么|[什啥])/
export const tendsOwnWound = (plain: string) => OWN_WOUND.test(plain)

/** Whether it got at something that does it such harm. */
function takenIn(
  plain: string,
  marks: Mark[],
  { verdict = 'poison', isIll = false }: { verdict?: MarkOf<'edible'>['verdict']; isIll?: boolean } = {},
) {
  const all = marks.filter((mark): mark is MarkOf<'edible'> => mark.is === 'edible' && mark.verdict === verdict)
  // "洗洁精，不对，是洁厕灵"
  const mended = marks.findLast(mark => mark.is === 'turn' && mark.turn === 'correction')
  const meant = all.filter(({ at }) => mended && at > mended.at)
  const poisons = meant.length ? meant : all
  const wonders = marks.some(
    mark =>
      mark.is === 'question' &&
      (mark.question === 'may' || mark.question === 'why') &&
      // "我忘了狗不能吃"
      plain[mark.at - 1] !== '不',
  )
  // "放了老鼠药，少了一块", though it eats and sleeps as ever
  const isMissing =
    /少了?[一两二三四五六七八十几半\d](?!点|些)|没了[一两几半]|[只就]剩[^，]{0,3}(?:纸|皮|壳|盒|袋|包装|罐|瓶)/.test(
      plain,
    )
  const hasTraces = TRACES.test(plain)
  /** "楼道里放了老鼠药，它牙龈老出血" */
  const bleeds = (food: string) =>
    (/[鼠耗]/.test(food) && /血|吐|蔫|没精神|站不/.test(plain)) ||
    // "狗用的驱虫药给猫用了一管，一直抖", "从菜地回来淌哈喇子，地里刚打了敌敌畏"
    (/^狗|敌|农药|除草|有机磷/.test(food) && /抖|抽|晃|跳(?!蚤)|口水|哈喇子|软/.test(plain))
  return poisons.find(
    ({ food, at }) =>
      (hasTraces || !(notYet.test(plain) || keptAway(plain) || IN_THE_AIR.test(plain) || MOPS.test(plain))) &&
      !isOwners(plain, at) &&
      !/(?:[没不][放加搁含]|没有?|无|不是)$/.test(plain.slice(0, at)) &&
      !tendsOwnWound(plain) &&
      (isIll ||
        had.test(plain) ||
        (!wonders && meets.test(plain)) ||
        isMissing ||
        bleeds(food) ||
        hasTraces ||
        (food.includes('百合') && sniffed.test(plain))),
  )
}

type Said = Pick<Sentence, 'plain' | 'marks'>

/** The words for these mean much else: "钱包大出血", "专咬我耳机线", "一口就吞了". */
const ambiguous = new Set<Sign>([
  ...(['重伤', '吞了线', '吞了硬物', '走路晃', '瘫倒', '中毒', '触电', '失明', '烫伤', '脓包'] as const),
  ...(['套住头', '噎住', '卡住', '下身流脓', '不吃不喝', '后腿瘫'] as const),
])
/** So do these, though others for the same don't: "我记性不行了" beside "叫不醒". */
const FIGURATIVE = /^(?:.?不行了?|.?[要快]死了?|休克|濒死|抽筋|抽风|抽抽|癫痫)$/
const isPlain = (text: string) => /水银|电池|磁|断了|骨头|楼[^，,。]{0,4}[掉摔跌坠]|被狗|电梯|冰凉/.test(text)
/** Below this, the whole sounds like no emergency. */
const CALM = 0.08

/** The one sign of all that isn't meant, by what the sentence is about as a whole. */
function notMeant(said: readonly Sign[], plain: string, marks: Mark[]) {
  const [sign, ...others] = said
  // "吃掉一米毛线，吐了四次"
  if (!sign || others.length || urgencyOf(sign) === 'calm' || isPlain(plain)) return
  const words = marks.filter(mark => mark.is === 'worry' && mark.worry === sign)
  if (!ambiguous.has(sign) && !(words.length && words.every(mark => FIGURATIVE.test(mark.said)))) return
  const ways = waysOf(plain)
  const urgently = ways.reduce((sum, { label, sure }) => sum + (label.kind === 'urgent' ? sure : 0), 0)
  return urgently < CALM && ways[0]!.label.kind !== 'ill' ? sign : undefined
}

const swallowed: Sign[] = ['中毒', '喂错药', '吞了线', '吞了硬物', '卡住', '噎住']
/** What harms people harms their cat, too. */
const gases: Sign[] = ['煤气', '燃气', '浓烟']
/** "新闻说百合有毒，我家的刚啃了两口", but not "吃了45克" */
const TAKES =
  /[舔啃吞嚼咽]|灌(?!.*救[活回])|[抹涂滴喷]了|误食|偷吃|少了|[喂吃喝](?:了|过|下|进|掉)(?!\s*[\d一二两三四五六七八九十半几]+\s*(?:克|g|勺|罐|碗|顿|根|条|口?[粮饭]))/i
/** So surely the rest still sounds like an emergency, though no single word tells. */
const STILL = 0.5

/** How urgent it is what a sentence says of its cats. */
export function dangerIn(said: Said, pets: PetRow[], today: string): Danger {
  const danger = dangerOf(said, pets, today)
  if (danger.urgency === 'calm' || danger.signs.some(sign => gases.includes(sign))) return danger
  const plain = withoutAsides(said.plain)
  const isPoison = danger.poison !== undefined || danger.signs.some(sign => swallowed.includes(sign))
  if (plain === said.plain || (isPoison && TAKES.test(plain))) return danger
  const rest = dangerOf({ plain, marks: marksIn(plain) }, pets, today)
  const urgently = waysOf(plain).reduce(
    (sum, { label, sure }) => sum + (urgencyOf(label.worries[0]!) === 'now' ? sure : 0),
    0,
  )
  return graver(rest.urgency, danger.urgency) === rest.urgency || (/[一-龥]/.test(plain) && urgently > STILL)
    ? danger
    : rest
}

function dangerOf({ plain, marks }: Said, pets: PetRow[], today: string): Danger {
  // "癫痫药" is no fit.
  const isCure = ({ end }: Mark) => /^的?药/.test(plain.slice(end))
  const worries = new Set(marks.flatMap(mark => (mark.is === 'worry' && !isCure(mark) ? mark.worry : [])))
  /** "睡着了腿一抽一抽的" is a dream. */
  const explained = new Set<Sign>([...worries].flatMap(worry => (worry in normal ? normal[worry as Normal][1] : [])))
  // "嘴半张着喘" smells nothing.
  if (/(?<![没不])喘/.test(plain) && worries.has('裂唇嗅')) explained.delete('喘')
  const said = [
    ...new Set([
      ...[...worries].filter(
        (worry): worry is Sign =>
          worry in signs && !explained.has(worry as Sign) && !(worry === '流血不止' && NO_WOUND.test(plain)),
      ),
      ...measuredIn(plain),
    ]),
  ]
  // "把吊兰啃了，会不会中毒" asks, and the plant is known.
  const harmless = marks.some(mark => mark.is === 'edible' && mark.verdict !== 'poison')
  if (harmless && wondersAboutPoison.test(plain)) said.splice(0, Infinity, ...said.filter(sign => sign !== '中毒'))
  // "老舔塑料袋会不会中毒" tells of no ill cat.
  if (said.length === 1 && /会不会中毒|会中毒[吗么不]/.test(plain) && !had.test(plain))
    said.splice(0, 1, ...said.filter(sign => sign !== '中毒'))
  const unfounded = unfoundedIn(plain)
  const poisons = marks.filter(mark => mark.is === 'edible' && mark.verdict === 'poison')
  const isSafe = poisons.length > 0 && poisons.every(({ at }) => isOwners(plain, at))
  if (isSafe || keptAway(plain) || IN_THE_AIR.test(plain) || MOPS.test(plain)) unfounded.push('中毒')
  // "数呼吸，一分钟22下" is as it should be.
  const rate = breathsIn(plain)
  if (rate > 9 && rate <= 40 && !marks.some(({ is, said }) => is === 'worry' && said !== plain && PANTS.test(said)))
    unfounded.push('喘')
  // "38度6算烧不算"
  const heat = heatIn(plain)
  if (heat > 37.5 && heat < 39.3) unfounded.push('高烧')
  said.splice(0, Infinity, ...said.filter(sign => !unfounded.includes(sign)))
  const has = (some: Sign[]) => some.some(sign => said.includes(sign))
  // "花盆里打蜗牛的药，现在抖得跟筛糠一样", however it got at it
  const taken = takenIn(plain, marks, { isIll: has(POISONED) || /口水|哈喇子|白沫/.test(plain) })
  const isOwn =
    taken &&
    PRESCRIBED.test(taken.said) &&
    ((GIVEN.test(plain) && has(['喘', '牙龈发白'])) || TAKES_ITS_OWN.test(plain))
  const poison = isOwn ? undefined : taken
  const species = speciesIn(plain)
  // Whatever was given, also the right thing: it doesn't bear it.
  const given = marks.some(
    ({ is, ...mark }) => is === 'medicine' || ('kind' in mark && mark.kind === 'insectrepellent'),
  )
  if (
    given &&
    (had.test(plain) || /用[了的]/.test(plain)) &&
    (has(['发抖', '走路晃']) || (drools.test(plain) && !explained.has('中毒')))
  )
    said.push(/胰岛素/.test(plain) ? '低血糖' : '中毒')
  // "猫叫不醒，我也头晕": something is in the air.
  if (peopleToo.test(plain) && has(['昏迷', '瘫倒', '没精神', '走路晃', '不吃不喝', '抽搐'])) said.push('煤气')
  if (FIRE.test(plain) && !SMOKER.test(plain) && (has(choked) || /吸了/.test(plain))) said.push('浓烟')
  // What is bloody comes in drops: something is in the way.
  if (has(['尿血']) && DROPS.test(plain)) said.push('尿不出')
  if (/胰岛素|个单位/.test(plain) && (TOO_MUCH.test(plain) || isOverdosed(plain))) said.push('低血糖')
  if (/胰岛素/.test(plain) && has(lowSugar))
    said.splice(0, Infinity, '低血糖', ...said.filter(sign => !lowSugar.includes(sign)))
  if (LEFT_IN.test(plain) && (has(['喘', '没精神', '瘫倒', '昏迷']) || /白沫|口水/.test(plain))) said.push('中暑')
  if (TOO_HOT.test(plain)) said.push('烫伤')
  if (STILL_OUT.test(plain)) said.push('昏迷')
  if (NO_LITTER.test(plain)) said.push('尿不出')
  if (OURS.test(plain)) said.push('中毒')
  if (FROZEN.test(plain)) said.push('冻着')
  if (SHUT_IN.test(plain)) said.push('重伤')
  if (IN_EYE.test(plain) && poisons.length) said.push('灼伤眼睛')
  if (/眼/.test(plain) && /有个?[坑洞]/.test(plain)) said.push('眼睛急')
  // No purring, however it sounds.
  if (SITS_UP.test(plain) && /喘|呼吸|出气/.test(plain)) said.push('喘')
  // A bone is stuck, and it can't breathe.
  if (has(['卡住', '吞了硬物', '吞了线']) && !has(['触电']) && BREATHLESS.test(plain)) said.push('噎住')
  if (species === '兔子' && has(['不吃', '不吃不喝', '便秘', '没精神', '肚子胀'])) said.push('兔子停食')
  if (has(['后腿瘫']) && (species !== '猫' || FELL.test(plain))) said.push('伤了脊背')
  if (JUST_ASKS.test(plain)) said.length = 0
  const { times, days } = countsIn(plain)
  const months = pets.length === 1 ? monthsOn(today, pets[0]!.birthday) : undefined
  const kitten = young.test(plain) || (months !== undefined && months < 4)
  // "打完针全身起包，还吐"
  if (RASH.test(plain) && /针|疫苗/.test(plain)) said.push('脸肿')
  if (
    (kitten || /喂奶|吃奶|最小/.test(plain)) &&
    (COLD_BODY.test(plain) ||
      (has(['昏迷']) && COLD.test(plain)) ||
      (has(['没精神', '不吃']) && /[发冰]凉|凉[了凉]|冰手/.test(plain)))
  )
    said.push('冻着')
  // A kitten that is sick at both ends
  if (kitten && has(['吐', '一直吐', '喝水也吐']) && has(['拉稀', '便血'])) said.push('猫瘟')
  const other = poison ? undefined : notMeant(said, plain, marks)
  said.splice(0, Infinity, ...said.filter(sign => sign !== other))
  const urgency =
    beforehand.test(plain) ||
    JUST_ASKS.test(plain) ||
    (curious.test(plain) &&
      said.every(sign => WONDERED.has(sign)) &&
      !had.test(plain) &&
      !/[它猫狗].{0,4}(?:现在|已经)/.test(plain))
      ? 'calm'
      : graver(
          'calm',
          ...said.map(urgencyOf),
          ...together.flatMap(([some, others, urgency]) => (has(some) && has(others) ? urgency : [])),
          ...often.flatMap(([sign, from, urgency]) => (has([sign]) && times >= from ? urgency : [])),
          ...long.flatMap(([sign, from, urgency]) => (has([sign]) && days >= from ? urgency : [])),
          ...(kitten && has(gravelyYoung) ? ['today' as const] : []),
          ...(poison ? ['now' as const] : []),
        )
  return {
    urgency,
    signs: said
      .filter(sign => sign !== '流血不止' || !WITHIN.test(plain))
      .toSorted(
        (a, b) => levels.indexOf(urgencyOf(b)) - levels.indexOf(urgencyOf(a)) || order.indexOf(a) - order.indexOf(b),
      ),
    young: kitten && has(gravelyYoung),
    poison,
    plant: has(['吐', '一直吐', '嘴里疼']) ? takenIn(plain, marks, { verdict: 'bad' }) : undefined,
    species,
  }
}
