import type { Part } from '../../../parts'
import { clauseOf } from '../../clauses'
import { marksIn } from '../../../sentence/marks'
import { BRAND } from '../../stock/brands'
import { isBare } from '../kinds'
import { MEAL, IN_STORE, MIXED_INTO, INGREDIENT, sure, type Around, type Mistake } from './words'

const MORE = /^(?:比[^，,。；;\s]{1,4})?[多少](?=(?:\d+(?:克|g)|[一两三四五六七八九十\d]+[颗粒根条勺块])$)/i

const isAmount = ({ is }: Part) => is === '量'

/** What an illness didn't keep it from is no meal. */
const UNTOUCHED = /^[^，,。；;]{0,3}(?:都?正常$|正常[，,。；;\s]|照常|没耽误|不耽误|不影响|没影响|没受影响)/

/** "医生给开了处方罐", "去看病开了点益生菌", "医生说是便秘，给了乳果糖": nobody has had any yet. */
const ORDERED = /开了[^，,。；;\s]{0,6}$|(?<=(?:医生|大夫)(?:(?!刚|今)[^。；;\s])*说[^。；;\s]*[，,])(?:给|配)了$/

const isOrdered = ({ is }: Part, { before, after }: Around) =>
  ORDERED.test(before) &&
  (is === '吃' ? /(?:医生|大夫|医院)[^，,。；;\s]{0,3}开了/ : /医[生院]|大夫|看病|复查/).test(before) &&
  !/[喂吃滴涂抹打](?:[了过完上掉光进]|下去)/.test(after)

const asOrdered = ({ at, said }: Part, { before }: Around) => {
  const [words] = ORDERED.exec(before)!
  return { is: '况', at: at - words.length, said: words + said }
}

const FOOD =
  /[肉鱼虾蟹贝鸡鸭鹅鹑牛羊猪鹿兔蛋奶酪粮饭餐食罐条干包泥汤冻粥面饼糕果瓜菜豆米酱肝心肠骨皮丝糊糖薯酸草仁片粒饺馅芝油吃喝喂舔啃]|^[早午中晚]|[a-z]/i

const SERVED =
  /[吃喝喂给尝开来换拌加放煮做蒸倒要买爱添磕嗑撸炫整][了过的点些个只半一两几试新]*$|[喂给][^，,。；;\s]{1,3}$/

/** "摄像头里看到喂食器出了30克", "量了下腰围": nobody says that it was eaten, and nobody could. */
const isNoMeal = ({ said }: Part, { before, after }: Around) =>
  !isBare(said) &&
  !marksIn(said).some(mark => mark.is === 'deed' || mark.is === 'edible' || mark.is === 'medicine') &&
  !new RegExp(BRAND, 'i').test(said) &&
  (said === '进食' ||
    (!FOOD.test(said) &&
      !SERVED.test(before) &&
      // A maker that no list knows: "年糕早上福摩20克"
      !(said.length > 1 && /^\s*(?:[\d一两二三四五半]|[^，,。；;\s]{0,3}[吃喝舔啃])/.test(after))))

const BOUGHT = /买了?(?:点|些|[\d一两三四五六七八九十半]+(?:公斤|千克|kg|[斤克包袋罐箱盒个条根]))*$/i

const FOUND = /(?:(?:捡|找|翻|扫)(?:到|出|了)+|发现)[^，,。；;\s吃喂舔啃偷喝]{0,8}$/

/** Food, drinks and medicine. */
export const meals: Mistake[] = [
  // "粮50，水我没量": nobody missed it.
  [
    '没',
    ({ said }, { parts }) => /(?:没|忘(?:了|记)?)[称量]$/.test(said) && parts.some(({ is }) => '吃喝量'.includes(is)),
    { is: '况' },
  ],
  // "只挑冻干吃，粮全剩下了"
  [
    '吃',
    ({ said, at }, { after, parts }) =>
      said === '粮' &&
      /^[都全也还]+剩(?:下|着)了?(?=$|[，,。；;！\s])/.test(after) &&
      parts.some(({ is, ...other }) => is === '吃' && other.at < at),
    { is: '况', said: '粮全剩下' },
  ],
  // "换了新粮以后便便有点软" tells of no meal, nor does "猫粮换成了湿粮" of kibble.
  [
    '吃',
    ({ said }, { before, after }) =>
      /换了?[^，,。；;\s]{0,3}$/.test(before + said.slice(0, 1)) && /^[之以]?后/.test(after),
    { is: '' },
  ],
  // "早上喂粮时布丁没来吃，九点多才吃的": nor was she fed then.
  [
    '吃',
    ({ said, end }, { before, after, parts }) =>
      /喂[^，,。；;\s]{0,2}$/.test(before + said) &&
      /^的?时候?(?!间)/.test(after) &&
      parts.some(({ is, at, said }) => is === '没' && at > end && said.includes('吃')),
    { is: '' },
  ],
  ['吃', (_, { after }) => /^换成了?[^，,。；;\s]*[粮罐包饭肉]/.test(after), { is: '' }],
  // "有乖乖吃药"
  [
    '况',
    ({ said }) => /^(?:有|都|也|很|还|乖乖地?|老实|按时|准时|自己|主动)+[吃喂]药了?$/.test(said),
    { is: '药', said: '药', sure },
  ],
  // "吃了两种药，早上消炎药，晚上止吐药": each is told.
  [
    '药',
    ({ said, end }, { parts }) =>
      /^[两三四几\d]种药$/.test(said) && parts.filter(({ is, at }) => is === '药' && at > end).length > 1,
    { is: '' },
  ],
  // "喂了两顿，早上干粮晚上罐头": so do the hours here.
  [
    '量',
    ({ said, end }, { text, parts }) => {
      const [, to] = clauseOf(text, { at: end, end })
      const next = parts.filter(({ at }) => at >= to)
      return (
        /^[两三四五2-5][顿餐]$/.test(said) &&
        next[0]?.is === '时' &&
        next.filter(({ is }) => is === '时').length > 1 &&
        next.filter(({ is, said }) => is === '吃' && !isBare(said)).length > 1
      )
    },
    { is: '' },
  ],
  // "早上吃药，晚上又吃了一次"
  [
    '吃',
    ({ said, at }, { before, after, parts }) =>
      isBare(said) &&
      before.endsWith('又') &&
      /^了[一两][次遍回](?=$|[，,。；;！\s])/.test(after) &&
      parts.findLast(other => /[吃喝保药]/.test(other.is) && other.at < at)?.is === '药',
    { is: '药', said: '药', sure },
  ],
  // "小黑又来讨食"
  ['吃', ({ said }) => /^[讨要求乞觅][食吃饭]$/.test(said), { is: '' }],
  // "一盘鸡肉被三只抢光了"
  ['吃', ({ said }) => /.被$/.test(said), ({ said, end }) => ({ said: said.slice(0, -1), end: end - 1 })],
  // "换粮第二天，新粮四分之一，布丁吃了40克"
  [
    '吃',
    ({ said }, { after }) =>
      /^[新旧老]的?粮$/.test(said) && /^(?:占了?|各)?(?:0\.\d|一半|[一二三四五六七八九]成)/.test(after),
    { is: '况' },
  ],
  // "家里粮仓那只老猫", "给三只都开了加湿器"
  ['吃', ({ said }, { after }) => said.endsWith('湿器') || (said === '粮' && after.startsWith('仓')), { is: '' }],
  // "晚饭年糕剩了一半没吃", "年糕没有吃完": she had some.
  ['没', ({ said }) => /^(?:还|就|又)?剩[了下]?(?:[一大小]*半|点|几)|^没有?吃[完光]/.test(said), { is: '况' }],
  // "年糕舔了舔，布丁直接埋了"
  [
    '况',
    ({ said }, { parts }) => /^(?:直接|就|全|给)*埋/.test(said) && !parts.some(({ is }) => '便尿'.includes(is)),
    { is: '没' },
  ],
  // "昨天剩的半罐热了热给布丁吃了"
  [
    '况',
    ({ said }) => /剩下?的[半一两三\d]+[罐碗包盒根]$/.test(said),
    ({ end, said }) => ({
      is: '量',
      at: end - said.length + said.lastIndexOf('的') + 1,
      said: said.replace(/^.*的/, ''),
    }),
  ],
  // "煮了虾，布丁三只年糕两只"
  [
    '谁',
    ({ said, at }, { parts }) =>
      /^[一两三四五六七八九\d]+只$/.test(said) && parts.some(({ is, end }) => is === '谁' && end === at),
    { is: '量' },
  ],
  // "饭倒是一口没少吃", "一粒粮都没剩"
  [
    '量',
    ({ said }, { after }) => /^一[口点粒颗滴]$/.test(said) && /^[^，,。；;\s]{0,2}[都也]?[没不][少剩]/.test(after),
    { is: '' },
  ],
  // "午餐湿粮一包"
  [
    '时',
    ({ said }, { after }) => /^[早午中晚]$/.test(said) && after.startsWith('餐'),
    ({ said, end }) => ({ said: `${said}餐`, end: end + 1 }),
  ],
  [
    '吃',
    ({ said }, { before }) => /^餐./.test(said) && /[早午中晚]$/.test(before),
    ({ said, at }) => ({ said: said.slice(1), at: at + 1 }),
  ],
  // "布丁食量比昨天小", "小黑饭量见长"
  ['吃', ({ said }, { after }) => /^[食饭]量/.test(said + after.slice(0, 1)), { is: '' }],
  // "下夜班回来看碗里还剩大半碗粮，昨晚都没怎么吃"
  [
    '吃',
    (part, { before, parts }) =>
      /碗里[还都]*[有剩][^，,。；;\s]{0,5}$/.test(before) && parts.some(other => other !== part && other.is === '吃'),
    { is: '' },
  ],
  // "光挑里面的冻干吃"
  [
    '况',
    ({ said }, { parts }) =>
      /^[光只就专]*挑[^没不]*吃$/.test(said) &&
      marksIn(said).some(({ is }) => is === 'edible' || is === 'deed') &&
      !parts.some(({ is }) => is === '吃'),
    ({ said }) => ({ is: '吃', said: said.replace(/^.*[挑的]|吃$/g, ''), sure }),
  ],
  // "今天啥都吃"
  ['没', ({ said }) => /^(?:啥|什么)都吃$/.test(said), { is: '吃', said: '吃', sure }],
  // "净惦记零食了"
  ['吃', (_, { before }) => /(?:惦记|盯|眼馋|还要|还想吃)着?$/.test(before), { is: '' }],
  // "饭后水果：蓝莓两颗"
  [
    '保',
    ({ said }) => {
      const marks = marksIn(said)
      return (
        !/[片粉膏油丸素]|胶囊/.test(said) &&
        marks.some(({ is }) => is === 'edible') &&
        !marks.some(({ is }) => is === 'deed' || is === 'medicine')
      )
    },
    { is: '吃', sure },
  ],
  // "叫醒了才慢悠悠吃了"
  ['药', ({ said }) => /^(.)\1$/.test(said), { is: '' }],
  // "终于肯喝流动水了"
  ['况', ({ said }, { before }) => said === '水' && /(?<!没|不)喝[^，,。；;\s]{0,3}$/.test(before), { is: '喝', sure }],
  // "开了个罐头，80克的，平分"
  ...['共', '量'].map((is): Mistake => [is, ({ said }) => /^(?:平分|对半分?)$/.test(said), { is: '' }]),
  // "布丁35克，小黑多15克", "布丁比他少20克"
  [
    '况',
    ({ said }) => MORE.test(said),
    ({ said, end }) => {
      const much = said.replace(MORE, '')
      return { is: '量', said: much, at: end - much.length }
    },
  ],
  // "早上不到20克", "一包餐包，85克的那种"
  ['况', ({ said }) => /^(?:不到)?[\d半]+(?:克|g|毫升|ml|[罐碗根条勺])$/i.test(said), { is: '量' }],
  // "早上卡粮了，三只都饿到十点，我回来喂的"
  [
    '况',
    ({ said }) => /^饿到[\d一二两三四五六七八九十]+点半?$/.test(said),
    ({ at, said }) => ({ is: '时', at: at + 2, said: said.slice(2) }),
  ],
  // "俩罐头全造了"
  [
    '谁',
    ({ said, end }, { parts }) =>
      /^[俩仨]$/.test(said) && parts.some(({ is, at, said }) => is === '吃' && at === end && !isBare(said)),
    { is: '量', sure },
  ],
  // "一罐头吃光"
  ['吃', ({ said }, { before }) => said === '头' && before.endsWith('罐'), { said: '罐头' }],
  // "今晚试新粮"
  ['吃', ({ said }) => /^[试尝]了?新/.test(said), ({ said }) => ({ said: said.replace(/^.了?/, '') })],
  // "洗完澡像只落汤鸡"
  ['吃', (_, { before }) => /像[^，,。；;\s]{0,4}$/.test(before), { is: '' }],
  // "沙发上捡到一颗小猫牙", "在玩具筐底下发现年糕藏的三颗冻干"
  [
    '吃',
    (part, around) =>
      FOUND.test(around.before) && (isNoMeal(part, around) || !/[吃喂舔啃给喝少剩没]/.test(around.after)),
    ({ said, at }, { before }) => {
      const [words] = FOUND.exec(before)!
      return { is: '况', at: at - words.length, said: words + said }
    },
  ],
  ['吃', isNoMeal, { is: '' }],
  // "早上没喂药，晚上回来喂的", "想起没喂药，给年糕喂了一粒"
  [
    '吃',
    ({ said, at }, { before, after, parts }) =>
      /^[喂吃]$/.test(said) &&
      /[没忘要该想][^，,。；;]{0,4}[喂吃]药(?!.*[粮饭罐条肉冻干])/.test(before) &&
      !parts.some(part => part.is === '药' && part.at < at) &&
      !/^[了的]?(?:猫|[^，,。；;]*(?:克|g|[粮饭罐勺碗]))/.test(after),
    { is: '药', said: '药', sure },
  ],
  // "年糕偷喝我杯子里的水"
  ['况', ({ said }) => /^偷?喝了?[^了不没]{1,7}[水奶汤]$/.test(said), { is: '喝', sure }],
  ['药', isOrdered, asOrdered],
  ['保', isOrdered, asOrdered],
  ['吃', isOrdered, asOrdered],
  // "吃了半罐罐头，水都有喝"
  ['况', ({ said }) => /^喝了?水$|^水[也都]*有?喝[了过]?$/.test(said), { is: '喝', said: '水', sure }],
  ['况', ({ said }) => /^喝了?(?:一?点儿?|几口|些|好多|不少)水$/.test(said), { is: '喝', sure }],
  // "每次8克，另外晚上加了半个罐头"
  ['谁', ({ said }, { after }) => said === '另外' && !/^的?[两俩三几一]?[只个猫]|^的/.test(after), { is: '' }],
  // "哄了半天，舔了口酸奶"
  [
    '况',
    ({ said }) => /^[吃舔尝啃]了[一两几]?[口点块勺]/.test(said) && marksIn(said).some(({ is }) => is === 'edible'),
    ({ said }) => ({ is: '吃', said: said.replace(/^.了[一两几]?./, ''), sure }),
  ],
  // "喝了我杯子里的白开水"
  [
    '况',
    ({ said }, { before }) => /喝了?$/.test(before) && /的[^，,。；;\s的]{0,3}[水奶汤]$/.test(said),
    ({ said }) => ({ is: '喝', said: said.replace(/^.*的/, ''), sure }),
  ],
  // "今天年糕绝食了"
  ...['病', '吃'].map((is): Mistake => [is, ({ said }) => /^[绝断]食$/.test(said), { is: '没' }]),
  // "给他换了慢食碗"
  ['吃', ({ said }) => /^[^半一两三\d][^，,。；;]*[碗盆]$/.test(said), { is: '' }],
  // "拉了一滩水"
  [
    '喝',
    ({ said }, { before }) => said === '水' && /拉了?一?[滩泡摊]?$/.test(before),
    { is: '便', said: '拉水', sure },
  ],
  // "吃了半颗吐了"
  [
    '吃',
    ({ said }, { after }) => isBare(said) && /^了?(?:半|0\.\d+)[颗片粒](?![^，,。；;\s]*[粮干肉条罐])/.test(after),
    { is: '药', said: '喂' },
  ],
  // "安安静静把40克都吃完了", "慢吞吞吃了"
  ['吃', ({ said }) => /^(.)\1(.)\2$|^.(.)\3$/.test(said) && !isBare(said) && !/[罐饭粮]/.test(said), { is: '' }],
  // "三文鱼油两泵"
  ['吃', ({ said }, { after }) => /(?:三文|鳕|深海)鱼?$/.test(said) && /^鱼?肝?油/.test(after), { is: '' }],
  // "小黑在吃药，先不驱虫" tells of no dose.
  [
    '药',
    ({ said }, { before, belongsTo }) => said === '药' && before.endsWith('在吃') && !belongsTo(isAmount),
    { is: '况' },
  ],
  // "早上的药忘了，晚上补了半片"
  ['药', (_, { after }) => /^(?:都|又|也)?忘(?:了|记了)(?=$|[，,。；;\s])/.test(after), { is: '没', sure }],
  // "昨天没吃药，今天吃了一片"
  [
    '吃',
    ({ said }, { belongsTo }) =>
      isBare(said) && belongsTo(part => isAmount(part) && /^[半一两二三\d.]+片$/.test(part.said)),
    { is: '药', said: '药', sure },
  ],
  // "今天的猫饭是牛肉", "晚饭换成生骨肉了": one meal, named by what it was.
  [
    '吃',
    ({ said, end }, { text, parts }) =>
      (MEAL.test(said) || said === '猫饭') &&
      parts.some(
        ({ is, at }) =>
          is === '吃' &&
          at > end &&
          /^(?:今天|给)?(?:是|换成?了?|改成?了?|吃的?是?|做的?是?|里?(?:还|又|给)?[拌加掺添]了?(?:一?点|些))$/.test(
            text.slice(end, at),
          ),
      ),
    ({ said }) => ({ is: said === '猫饭' ? '' : '时' }),
  ],
  // "中午我妈过来喂的，她说布丁吃了一整罐": what each had comes later.
  [
    '吃',
    ({ said, at }, { after, text, parts }) =>
      said.endsWith('喂') &&
      /^的[，,]/.test(after) &&
      !parts.some(part => '谁量'.includes(part.is) && part.end <= at) &&
      parts.some(
        (part, index) =>
          part.is === '吃' &&
          part.at > at &&
          parts[index - 1]?.is === '谁' &&
          parts[index + 1]?.is === '量' &&
          clauseOf(text, part)[0] <= parts[index - 1]!.at,
      ),
    { is: '' },
  ],
  // "喂了半天就是不张嘴"
  ['吃', ({ said }, { after }) => said === '喂' && /^了(?:老?半天|好久|好半天)/.test(after), { is: '' }],
  // "吃了五顿，少食多餐嘛，每顿十克"
  ['吃', ({ said }) => /^少[食吃]多餐$/.test(said), { is: '况' }],
  // "最后磨成粉灌进去了"
  ['药', ({ said }) => /^(?:磨|碾|掰|兑|化)[成开水]/.test(said), { is: '况' }],
  // "他在吃药，医生让先缓缓"
  ['药', ({ said }, { before }) => said === '药' && before.endsWith('在吃'), { is: '况', said: '在吃药' }],
  // "午饭30克，晚饭40克"
  [
    '时',
    ({ said }, { parts }) => MEAL.test(said) && parts.some(other => other.is === '吃' && MEAL.test(other.said)),
    { is: '吃', sure },
  ],
  // "用湿巾给小黑擦了擦背"
  ['药', ({ said }) => /^(?:宠物|婴儿)?湿?(?:纸巾|湿巾|棉片|棉签|毛巾)$/.test(said), { is: '' }],
  // "猫咪今天都吃得蛮好"
  [
    '吃',
    ({ said }) =>
      /^(?:小?猫咪?们?|毛孩子们?|崽子?们?|猫?(?:祖宗|主子|大爷)|[大小]?(?:丫头|闺女|姑娘|小子))$/.test(said),
    { is: '' },
  ],
  // "早上那顿药没喂成，晚上八点的喂了", "今天没给布丁喂药，昨天喂了两次"
  [
    '吃',
    ({ said, at }, { before, parts, belongsTo }) =>
      isBare(said) &&
      // "小黑没吃药，是布丁吃了"
      (/的$|[，,]是[^，,。；;\s]{1,4}$/.test(before) ||
        (/[昨前][天晚]$/.test(before) && !belongsTo(part => isAmount(part) && /[克g罐碗]$/i.test(part.said)))) &&
      parts.some(other => other.is === '没' && other.at < at && other.said.includes('药')),
    { is: '药', said: '喂', sure },
  ],
  // "开了三天消炎药，今晚吃了第一顿"
  [
    '吃',
    ({ said }, { before, after }) =>
      isBare(said) && /^了?第一[顿次包颗粒片]/.test(after) && /开了[^，,。]{0,8}药[^，。]*[，。][^，。]*$/.test(before),
    { is: '药', said: '喂' },
  ],
  // "年糕减肥只给了25"
  ['吃', ({ said }) => /^(?:减肥|节食|饮食)$/.test(said), { is: '' }],
  ['吃', (_, { clause }) => IN_STORE.test(clause), { is: '况' }],
  // "去宠物店买粮，顺手称了一下", "买了十斤猫粮", but not "买了罐头，年糕吃了"
  ...['吃', '量'].map((is): Mistake => [
    is,
    (part, { before, after }) =>
      BOUGHT.test(before) &&
      (is === '量' || /(?:粮|罐头?|零食|猫条|冻干)$/.test(part.said)) &&
      !/[吃喂舔给]/.test(after),
    { is: '' },
  ]),
  ['吃', (_, { before, after }) => MIXED_INTO.test(before) && /^(?:[里中]|上(?!午))/.test(after), { is: '况' }],
  // "粮里加了点鱼油"
  [
    '吃',
    ({ at }, { after, parts }) =>
      /^里面?(?:又|还|都|给)*[加拌放掺混]/.test(after) &&
      parts.some(other => '保药'.includes(other.is) && other.at > at),
    { is: '况' },
  ],
  // "喂食器卡粮了早上那顿没出来", "喂食器卡粮了"
  [
    '吃',
    ({ said }, { before, clause }) => said === '粮' && /卡粮[^，]*没/.test(clause) && before.endsWith('卡'),
    { is: '没' },
  ],
  ['吃', ({ said }, { before }) => said === '粮' && before.endsWith('卡'), { is: '' }],
  // "碗里没粮了，加了一勺"
  ['吃', ({ said }) => said === '没粮', { said: '粮' }],
  // "水煮了块鸡胸肉", "白水涮的牛肉"
  ['喝', ({ said }, { after }) => said.endsWith('水') && /^[煮焯涮]/.test(after), { is: '' }],
  // "年糕和小黑抢食"
  ['吃', ({ said }) => /^抢[食吃饭粮]$/.test(said), { is: '况' }],
  // "一个猫大概50克"
  ['共', ({ said }, { after }) => /^[一每]个$/.test(said) && after.startsWith('猫'), { is: '' }],
  // "鸡肉三十克，布丁的晚饭" names the meal that the food was.
  [
    '吃',
    ({ said, at }, { before, after, parts }) =>
      MEAL.test(said) &&
      before.endsWith('的') &&
      /^(?:$|[，,。；;！\s])/.test(after) &&
      parts.some(other => other.is === '吃' && other.at < at && !MEAL.test(other.said)),
    { is: '时', sure },
  ],
  // "自制猫饭，里面有鸡肉南瓜"
  [
    '吃',
    (_, { before, parts }) =>
      INGREDIENT.test(before) && parts.some(({ is, said }) => is === '吃' && said.endsWith('饭')),
    { is: '况' },
  ],
  // "喂食器出了20克"
  // and "另外两只吃的自动喂食器"
  [
    '吃',
    ({ said }, { after }) => /喂食[器机]$/.test(said) || (said === '自动' && after.startsWith('喂食')),
    { said: '喂' },
  ],
  // "给布丁喂水，七点5毫升，九点又喂了5毫升"
  [
    '吃',
    ({ said }, { parts, belongsTo }) =>
      isBare(said) &&
      // "这几天不爱喝水，今天给她喂了20毫升"
      parts.some(({ is, said }) => is === '喝' || said.includes('喝水')) &&
      belongsTo(part => isAmount(part) && /毫升|ml/i.test(part.said)),
    { is: '喝', said: '水' },
  ],
  // "打了俩喷嚏，吃饭倒是没耽误", "后来照样吃饭"
  [
    '吃',
    ({ said, at }, { before, after, parts, belongsTo }) =>
      isBare(said) &&
      !MEAL.test(said) &&
      !after.startsWith('喝') &&
      // "小黑三餐都正常"
      parts.some(({ is, end }) => !'谁时'.includes(is) && end <= at) &&
      (UNTOUCHED.test(after) || (/照(?:样|常)$/.test(before) && said.startsWith('吃'))) &&
      !belongsTo(isAmount),
    { is: '况' },
  ],
  // "小黑偷喝了我的牛奶"
  ['喝', ({ said }, { before }) => said === '牛奶' && /我[爸妈]?的$/.test(before), { said: '人喝的牛奶' }],
  // "吐完又吃了饭"
  ['况', ({ said }) => /^[又还也]*吃了[饭粮]$/.test(said), { is: '吃', said: '吃', sure }],
  // "布丁吃鸡肉，小黑吃鱼"
  ['况', ({ said }) => /^吃(?:鱼|肉|鸡|虾|牛|鸭|兔)[肉的]?$/.test(said), { is: '吃', sure }],
]
