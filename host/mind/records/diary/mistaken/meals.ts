/*
 * Settles which words about food record a meal, and turns the others into a remark, an hour, a
 * dose or nothing. Narrow rules for single phrasings come first, and isNoMeal then blanks nouns
 * that neither look like food nor stand where food is served. What was found lying about has to be
 * caught before that, or it would vanish instead of staying as a remark. Later rules sort what is
 * left: names of meals, stocks at home, ingredients and feeders. Many of them need a second part
 * in the sentence, so that a meal is dropped or renamed only when another one carries the record.
 */
import type { Part } from '../../../parts'
import { marksIn } from '../../../sentence/marks'
import { BRAND } from '../../stock/brands'
import { clauseOf } from '../../clauses'
import { isBare } from '../kinds'
import { MEAL, IN_STORE, MIXED_INTO, INGREDIENT, isAmount, sure, type Around, type Mistake } from './words'

/** What an illness didn't keep it from is no meal. */
const UNTOUCHED = /^[^，,。；;]{0,3}(?:都?正常$|正常[，,。；;\s]|照常|没耽误|不耽误|不影响|没影响|没受影响)/

/**
 * One hit anywhere is enough to keep a part from being blanked for its looks, so the list is broad
 * on purpose of doubt: a single character of food or eating, a meal's hour at the start, or any
 * Latin letter, which lets foreign names through. 腰围 has none of these. 进食 has one, but isNoMeal
 * checks for it first.
 */
const FOOD =
  /[肉鱼虾蟹贝鸡鸭鹅鹑牛羊猪鹿兔蛋奶酪粮饭餐食罐条干包泥汤冻粥面饼糕果瓜菜豆米酱肝心肠骨皮丝糊糖薯酸草仁片粒饺馅芝油吃喝喂舔啃]|^[早午中晚]|[a-z]/i

/**
 * Read against the words before a part. Either a verb of serving reaches the part through nothing
 * but fillers, as in 喂了半个, or 喂 or 给 is followed by one to three characters, enough for a name as
 * in 给年糕. An unknown noun after these is still taken for food.
 */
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

/**
 * Matches from the finding verb to the end of what precedes the part, at most eight characters
 * further and within one clause. Verbs of eating are barred from that stretch: 发现年糕偷吃 doesn't
 * match, so what follows remains a meal.
 */
const FOUND = /(?:(?:捡|找|翻|扫)(?:到|出|了)+|发现)[^，,。；;\s吃喂舔啃偷喝]{0,8}$/

/** What is no meal, or another one. */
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
      // An empty span at the end of the count is looked up, and only the second value is used:
      // parts that start before it can't serve as the breakdown of the count.
      const [, to] = clauseOf(text, { at: end, end })
      // filter keeps the order of `parts`, so `next[0]` is the nearest part that follows only as
      // long as `parts` runs in the order of the text.
      const next = parts.filter(({ at }) => at >= to)
      // "喂了两顿，早上干粮晚上罐头" passes with two hours and two named foods, and 两顿 is dropped so that the
      // meals aren't told twice. With one hour, or with foods that isBare accepts, the count
      // stays, being the better record.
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
  // "午餐湿粮一包"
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
      // Read once, since the marks are asked twice below: for something edible, and for a deed or
      // medicine that would rule it out.
      const marks = marksIn(said)
      // 蓝莓 moves from supplements to food if it is marked edible and nothing else speaks against
      // it. The characters for pills, powders, pastes and oils are tested first, so 鱼油 stays a
      // supplement whatever its marks say.
      return (
        !/[片粉膏油丸素]|胶囊/.test(said) &&
        marks.some(({ is }) => is === 'edible') &&
        !marks.some(({ is }) => is === 'deed' || is === 'medicine')
      )
    },
    { is: '吃', sure },
  ],
  // "早上卡粮了，三只都饿到十点，我回来喂的"
  [
    '况',
    ({ said }) => /^饿到[\d一二两三四五六七八九十]+点半?$/.test(said),
    ({ at, said }) => ({ is: '时', at: at + 2, said: said.slice(2) }),
  ],
  // "一罐头吃光"
  ['吃', ({ said }, { before }) => said === '头' && before.endsWith('罐'), { said: '罐头' }],
  // "今晚试新粮"
  ['吃', ({ said }) => /^[试尝]了?新/.test(said), ({ said }) => ({ said: said.replace(/^.了?/, '') })],
  // "沙发上捡到一颗小猫牙", "在玩具筐底下发现年糕藏的三颗冻干"
  [
    '吃',
    (part, around) =>
      FOUND.test(around.before) && (isNoMeal(part, around) || !/[吃喂舔啃给喝少剩没]/.test(around.after)),
    ({ said, at }, { before }) => {
      // The rule's test has already matched FOUND against the same `before`, so there is a match
      // to take apart.
      const [words] = FOUND.exec(before)!
      // In "沙发上捡到一颗小猫牙" the match 捡到一颗 is four long, so the start moves from 7 to 3 and the remark
      // reads 捡到一颗小猫牙. Start and words must change together, or the part would no longer point at
      // its own text.
      return { is: '况', at: at - words.length, said: words + said }
    },
  ],
  ['吃', isNoMeal, { is: '' }],
  // "每次8克，另外晚上加了半个罐头"
  ['谁', ({ said }, { after }) => said === '另外' && !/^的?[两俩三几一]?[只个猫]|^的/.test(after), { is: '' }],
  // "今天年糕绝食了"
  ...['病', '吃'].map((is): Mistake => [is, ({ said }) => /^[绝断]食$/.test(said), { is: '没' }]),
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
  // "喂了半天就是不张嘴"
  ['吃', ({ said }, { after }) => said === '喂' && /^了(?:老?半天|好久|好半天)/.test(after), { is: '' }],
  // "吃了五顿，少食多餐嘛，每顿十克"
  ['吃', ({ said }) => /^少[食吃]多餐$/.test(said), { is: '况' }],
  // "午饭30克，晚饭40克"
  [
    '时',
    ({ said }, { parts }) => MEAL.test(said) && parts.some(other => other.is === '吃' && MEAL.test(other.said)),
    { is: '吃', sure },
  ],
  ['吃', (_, { clause }) => IN_STORE.test(clause), { is: '况' }],
  ['吃', (_, { before, after }) => MIXED_INTO.test(before) && /^(?:[里中]|上(?!午))/.test(after), { is: '况' }],
  // "粮里加了点鱼油"
  [
    '吃',
    ({ at }, { after, parts }) =>
      /^里面?(?:又|还|都|给)*[加拌放掺混]/.test(after) &&
      parts.some(other => '保药'.includes(other.is) && other.at > at),
    { is: '况' },
  ],
  // "喂食器卡粮了"
  ['吃', ({ said }, { before }) => said === '粮' && before.endsWith('卡'), { is: '' }],
  // "年糕和小黑抢食"
  ['吃', ({ said }) => /^抢[食吃饭粮]$/.test(said), { is: '况' }],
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
]
