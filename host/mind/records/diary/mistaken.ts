/*
 * Corrects the labels on pieces of a cat diary remark when the words around a piece show that it
 * means something else. The table `mistaken` holds rows of a label, a test and a replacement; the
 * patterns and small predicates above it feed those tests. A test sees the part itself and its
 * `Around`, and the replacement is either fixed or worked out from the same two. An empty `is`
 * takes the label away, and 况 is what many misread deeds fall back to. Order matters: the row that
 * turns litter words with 尿 into 尿 must stand before the one that makes them 便.
 */
import type { Part } from '../../parts'
import { clauseOf } from '../clauses'
import { marksIn } from '../../sentence/marks'
import { isGame } from '../events'
import { BRAND } from '../stock/brands'
import { heads, isBare } from './kinds'
import { measuredIn } from './measured'

/**
 * The view of the remark that tests and replacements get for one part. The patterns lean on
 * `before` ending and `after` beginning exactly at the part: one is matched with `$`, the other
 * with `^`. A gap or an overlap of one character would break them.
 */
export interface Around {
  /**
   * The remark that `at` and `end` of the parts count in. Rows cut it between two parts, as in
   * `text.slice(end, at)`, and look at `text[at - 1]`, so it must be the same string that the
   * offsets were taken from.
   */
  text: string
  /**
   * Has to reach back past commas, not just to the start of the clause. In "开了三天消炎药，今晚吃了第一顿" the
   * row for 吃 finds 药 on the far side of the comma and turns the bare verb into a dose of
   * medicine.
   */
  before: string
  /**
   * Empty when the part ends the remark. That is why patterns that want a pause accept `$` beside
   * the punctuation, and why `slice(0, 1)` can be added to `said` without a check.
   */
  after: string
  /** What stands with it, up to the next comma on both sides. */
  clause: string
  /**
   * Must be in the order of the text: rows take the nearest earlier part with `findLast`, and look
   * at neighbours with `parts[index - 1]` and `parts[index + 1]`. Where a row wants another part
   * of the same label, it compares `at` so that the part under test doesn't answer for itself.
   */
  parts: Part[]
  /** Whether it is told of such a part. */
  belongsTo(isMeant: (other: Part) => boolean): boolean
}

/** What a vet says to do at home. */
export const CURE = /^(?:[滴吃涂喷抹上休]|[开给配]了)/
/**
 * Anchored at both ends, so that 晚饭 fits but 猫饭 and 晚饭前 don't. Such a word can be a time or the
 * food itself, and rows move it both ways: in "午饭30克，晚饭40克" a 时 becomes 吃 because another meal
 * name is already 吃, while in "鸡肉三十克，布丁的晚饭" a 吃 becomes 时 because the food was named before it.
 */
export const MEAL = /^[早午中晚][饭餐]$/
/**
 * Decides where the row for 擦眼屎 looks for an eye. If the part names one of these places, 眼 or 泪
 * must stand in the part itself; otherwise a mention anywhere in the remark will do. A 洗澡 that
 * starts with 擦 or 洗 and names such a place is no bath either, and becomes 况 unless the remark has
 * 澡.
 */
const BODY = /屁[股屁]|脚|爪|脸|嘴|下巴|肛|背|身|肚|毛/
/**
 * Things that are washed but aren't the cat. It is tested against `said` plus the next three
 * characters, because the label may stop at the verb: a part "洗" followed by "被子" is read as "洗被子"
 * and loses its 洗澡.
 */
const LAUNDRY = /^洗了?(?:一?下|个|完)?(?:我的)?(?:被|床|毯|垫|猫?窝|衣|沙发|车|地|窗|玩具|猫包)/
/**
 * Serves two questions. Given to `belongsTo` it asks whether this part is told of a head; given to
 * `parts.some` it asks whether the remark has one at all. The row for "年糕还稀" uses the second: with
 * no head anywhere, 稀 can be litter in its own right.
 */
const isHead = ({ is }: Part) => heads.has(is)
/**
 * Says nothing of the unit, so rows that depend on it test `said` as well. The unit then decides
 * what a bare 吃 or 喂 was: 片 points to medicine, 毫升 beside a 喝 to water, and 克, 罐 or 碗 speak
 * against medicine.
 */
const isAmount = ({ is }: Part) => is === '量'

/** "有点软便" is as good as a look at the litter. */
const isLitter = ({ said }: Part, { before, belongsTo }: Around) =>
  said.length < 6 &&
  !/[踩沾蹭]/.test(said) &&
  (!belongsTo(isHead) || /[拉尿]了?$/.test(before) || /^[还又也]?(?:拉|[软稀]便)/.test(said)) &&
  marksIn(said).some(mark => mark.is === 'deed' && mark.kind === 'pupuniao')

/** What an illness didn't keep it from is no meal. */
const UNTOUCHED = /^[^，,。；;]{0,3}(?:都?正常$|正常[，,。；;\s]|照常|没耽误|不耽误|不影响|没影响|没受影响)/

/**
 * "给自动喂食器补了一公斤猫粮", "新开了一包猫粮", but not "喂食器里加了30克粮": what lies in store nobody has eaten yet.
 */
export const IN_STORE = new RegExp(
  [
    String.raw`(?:喂食[器机]|粮[桶仓])里?(?:又|都|也)*[加补倒添装]`,
    String.raw`[倒装放加][进到入]了?[^，,。；;\s]{0,4}(?:喂食[器机]|粮[桶仓])`,
    String.raw`(?:新开|新拆|开封|拆封?)了?[一1]?[大新]?[包袋](?:新的?)?[猫干]粮`,
  ]
    .map(way => String.raw`${way}(?![^，,。；;\s]*(?:(?<!\d)\d{1,2}(?:克|g)|[吃喂]))`)
    .join('|'),
  'i',
)
/** Whoever stands behind it had nothing. */
export const ROBBED = /[抢偷][吃喝走]?了$/
/** "一勺磷结合剂混在小黑的罐头里" */
export const MIXED_INTO = /[拌混掺兑藏抹撒塞](?:在|进|到)?[^，,。；;\s]{0,5}$/
/**
 * Fits the words right before a food that is part of a dish. In "自制猫饭，里面有鸡肉南瓜" the text before 鸡肉
 * ends in "里面有", and since 猫饭 is a 吃 ending in 饭, 鸡肉 becomes 况 and isn't taken for a second meal.
 * Without such a dish in the remark the row leaves the food alone.
 */
export const INGREDIENT = /(?:里面?|[，,\s克g碗勺])(?:有|放了)$/

/** "医生给开了处方罐", "去看病开了点益生菌", "医生说是便秘，给了乳果糖": nobody has had any yet. */
const ORDERED = /开了[^，,。；;\s]{0,6}$|(?<=(?:医生|大夫)(?:(?!刚|今)[^。；;\s])*说[^。；;\s]*[，,])(?:给|配)了$/
/**
 * Needs three things: words of ordering right before the part, a vet or a visit somewhere before
 * it, and no sign after it that some was given. For 吃 the vet must stand at most three characters
 * before 开了, as 开了 may also be said of opening a can. The last check isn't anchored, so "喂了" in a
 * later clause is enough to keep the part as a dose.
 */
const isOrdered = ({ is }: Part, { before, after }: Around) =>
  ORDERED.test(before) &&
  (is === '吃' ? /(?:医生|大夫|医院)[^，,。；;\s]{0,3}开了/ : /医[生院]|大夫|看病|复查/).test(before) &&
  !/[喂吃滴涂抹打](?:[了过完上掉光进]|下去)/.test(after)
/**
 * Pulls the words of ordering into the part, so that the 况 reads "开了点益生菌" and not just "益生菌". It
 * may be called only where `isOrdered` has held for the same part and surroundings.
 */
const asOrdered = ({ at, said }: Part, { before }: Around) => {
  // `isOrdered` has tested the same pattern on the same `before`, so there is a match to take
  // apart; on its own this would throw for a null. In the shape "医生说是便秘，给了" the vet's words sit in
  // a lookbehind, so `words` is just "给了".
  const [words] = ORDERED.exec(before)!
  // `words` ends where the part begins, as the pattern is tied to the end of `before`, so moving
  // `at` back by its length leaves `end` right. In "去看病开了点益生菌" the part starts at 6 and `words` is
  // "开了点"; the new start is 3, and 3 plus the six characters of the new `said` is again 9.
  return { is: '况', at: at - words.length, said: words + said }
}

/** "医生说小黑有点牙结石", "今天医院量的小黑血压是150": whoever knows has been there. */
const VET_FOUND = /(?:医生|大夫|兽医|医院)[^，,。；;]{0,10}?(?:说是?|[量测查验]|诊断)[^，,。；;]{0,8}$/

/** What care or cure a remark tells of. */
function doneIn({ said }: Part, { after, belongsTo }: Around) {
  // The deed must be finished, not wished for or denied, and not told of another head. One
  // character of `after` is added because 了 often falls just outside the part. 没, 不, 要 or 让 inside
  // the part rules it out, so "没洗" tells of no care.
  if (!/[了完]|干净/.test(said + after.slice(0, 1)) || /[没不要让]/.test(said) || belongsTo(isHead)) return
  // The first deed alone decides. If it is neither care nor treatment the result is undefined,
  // even when a later mark in the same words would have been one.
  const [mark] = marksIn(said).filter(each => each.is === 'deed')
  // Care keeps its own name, which becomes the new label, while treatment of whatever name goes
  // under 病. With no deed `mark` is undefined and so is the result. The row that uses this asks
  // twice, once as its test and once for the replacement, and relies on getting the same answer.
  return mark?.kind === 'cleaningcare' ? mark.name : mark?.kind === 'treatment' ? '病' : undefined
}

/** "今天吃喝都跟平常一样", "吃饭喝水都正常" */
export const AS_EVER =
  /吃(?:饭|东西)?(喝水?)?(拉撒?|拉屎|便便)?睡?[都也全还]*(?:很|挺|一切)?(?:正常|如常|照常|没问题|[跟和](?:平[常时]|往常|昨天)一样)|能吃(?:能喝)?(能拉)/
/**
 * Wants the verb, 着 and 玩 side by side, as in "满屋子追着玩". A chase with a name in between, "追着小黑跑",
 * doesn't fit and has rows of its own that look for 追着 in `before`.
 */
export const ROMPS = /[打追闹咬]着玩/
/**
 * The first group is the thing chased, from which the row builds the new words: "撵着球跑" gives "追球".
 * The gap before the group is lazy on purpose. In "追毛线球" it stays empty and the group takes "毛线球";
 * a greedy gap would swallow "毛线" and leave just "球".
 */
const CHASED = /[追撵扑][着了]?[^，,。；;\s]{0,3}?(毛?线?球|老鼠|羽毛|红点|光点|激光|纸团|瓶盖|泡泡|尾巴)/

/**
 * The `g` flag makes `match` return a list of all the names found, from which the last can be
 * taken. Use it with `match`, which starts from the beginning of the string; `test` or `exec`
 * would carry a position over from one remark to the next.
 */
const VALUES = /血糖|血压|体温|肛温|温度|心率|心跳|呼吸|比重|体重|称|上秤/g
/** "血糖14.2", and "39.5" of which nobody says that it's a weight: so warm is a cat. */
function isOtherValue(said: string, text: string, before: string) {
  // Looks at bare numbers, whole or with decimals. "14.2" goes on to the checks below, while
  // "4.5公斤" brings its own unit and is left as the weight it says it is.
  if (!/^\d+(?:\.\d+)?$/.test(said)) return false
  // The nearest name before the number is the one that counts. In "体重4.3，血糖14.2" the list for 14.2
  // is 体重 and 血糖, and the last of them settles it. With no name at all `match` gives null and
  // `value` is undefined.
  const value = before.match(VALUES)?.at(-1)
  // A name decides by itself, however odd the number: after 血糖 it is another value, after 体重 it is
  // not. Without a name, 36.0 to 41.9 with exactly one decimal is taken for a temperature, unless
  // the remark has a word of weighing, 抱 or kg in it. So a lone "39.5" is no weight, but "39" and
  // "4.5" stay as they are.
  return value ? !/重|称|秤/.test(value) : /^(?:3[6-9]|4[01])\.\d$/.test(said) && !/[斤重秤称抱]|kg/i.test(text)
}

/** What a vet looked at. */
export const EXAMINED = /(?:拍了?|照了?|做了?|抽了?|验了?|化验了?)一?[个张次点]?(?:片子?|x光|b超|彩超|心超|ct|血|尿)/i

/**
 * One such character is enough to keep a part as food, and so is a leading 早, 午, 中 or 晚 or a
 * single Latin letter. It is kept wide because `isNoMeal` uses it in the negative: what fits here
 * stays 吃, and what doesn't must still fail the tests of `before` and `after` before the label
 * goes.
 */
const FOOD =
  /[肉鱼虾蟹贝鸡鸭鹅鹑牛羊猪鹿兔蛋奶酪粮饭餐食罐条干包泥汤冻粥面饼糕果瓜菜豆米酱肝心肠骨皮丝糊糖薯酸草仁片粒饺馅芝油吃喝喂舔啃]|^[早午中晚]|[a-z]/i
/**
 * Lets an unknown word pass as food when it was plainly served. The first shape is a verb with
 * small words behind it, as in "给了一点"; the second is 喂 or 给 with one to three characters, room for
 * a name as in "给年糕". Both must reach right up to the part.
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
      !/^\s*(?:[\d一两二三四五半]|[^，,。；;\s]{0,3}[吃喝舔啃])/.test(after)))

/**
 * Stands under this name so that rows can put it in by shorthand, as in `{ is: '便', sure }`. It
 * counts even alone: an amount in grams right behind a 谁 keeps its label and its words and gets
 * nothing but this field.
 */
const sure = 1
/** What is marked as one thing, when the words around it say that it's another, and what it is then. */
export const mistaken: [
  is: string,
  isOther: (part: Part, around: Around) => boolean,
  becomes: Partial<Part> | ((part: Part, around: Around) => Partial<Part>),
][] = [
  // "一罐头吃光"
  ['吃', ({ said }, { before }) => said === '头' && before.endsWith('罐'), { said: '罐头' }],
  // "今晚试新粮"
  ['吃', ({ said }) => /^[试尝]了?新/.test(said), ({ said }) => ({ said: said.replace(/^.了?/, '') })],
  ['吃', isNoMeal, { is: '' }],
  // "今日无事，能吃能拉" asks nothing.
  ['问', ({ said }, { text }) => /^能吃能[喝拉睡]/.test(said) && !/[吗么?？]/.test(text), { is: '' }],
  // "吃喝拉撒一切正常" is told by what it names.
  ['况', ({ said }) => AS_EVER.exec(said)?.[0] === said, { is: '' }],
  // "称重顺便量了个体温，38度4" tells it once more.
  [
    '况',
    ({ said }, { text, parts }) =>
      /^量?[了个]*(?:体温|呼吸|血压|心率|心跳)$/.test(said) && parts.some(part => measuredIn(part.said, text)),
    { is: '' },
  ],
  // "孩子在客厅里玩了一会"
  [
    '玩',
    ({ at }, { text, clause, parts }) =>
      /^[^，,。；;\s]{0,3}(?:孩子|娃|朋友|同事|客人|亲戚)[^猫陪跟和给逗]*$/.test(clause) &&
      !parts.some(part => part.is === '谁' && clauseOf(text, part)[0] <= at && clauseOf(text, part)[1] > at),
    { is: '' },
  ],
  // "逗猫棒玩了十来分钟，小黑还想玩": he played, too.
  ...['没', '后'].map((is): (typeof mistaken)[number] => [
    is,
    ({ said }) => /^还(?:想|要|没)玩/.test(said),
    { is: '' },
  ]),
  // "饭吃了，屎也拉了"
  ['铲', ({ said }, { after }) => said === '屎' && /^[也都又]?拉了/.test(after), { is: '便', sure }],
  // "剪完爪子，挂彩的是我"
  ['况', (_, { after }) => /^的?是我(?![^，,。；;\s])/.test(after), { is: '' }],
  // "右耳朵滴过药水了，左边的等他消了气再滴"
  [
    '况',
    ({ said, end }, { parts }) => said.endsWith('的') && parts.some(({ is, at }) => is === '后' && at === end),
    { is: '' },
  ],
  // "年糕还稀，比昨天成形点"
  ['况', ({ said }, { parts }) => /^(?:还是?|又|有点|很|偏)*稀/.test(said) && !parts.some(isHead), { is: '便', sure }],
  // "早上屎里带了点血丝，下午那次没有"
  [
    '没',
    ({ said, at }, { before, parts }) =>
      /^没有?$/.test(said) && /那[次坨泡]$/.test(before) && parts.some(other => other.is === '便' && other.at < at),
    { is: '便', said: '正常', sure },
  ],
  // "年糕偷喝我杯子里的水"
  ['况', ({ said }) => /^偷?喝了?[^了不没]{1,7}[水奶汤]$/.test(said), { is: '喝', sure }],
  // "后腿那个毛结剪掉了", "屁股上打结的毛剪了"
  [
    '况',
    ({ said }, { after }) =>
      /结[^，,。]{0,4}[剪剃解梳]/.test(said) && /[掉开了]/.test(said.slice(-1) + after.slice(0, 1)),
    { is: '梳毛', sure },
  ],
  ['药', isOrdered, asOrdered],
  ['保', isOrdered, asOrdered],
  ['吃', isOrdered, asOrdered],
  ['况', ({ said }) => /^喝了?水$/.test(said), { is: '喝', said: '水', sure }],
  ['况', ({ said }) => /^喝了?(?:一?点儿?|几口|些|好多|不少)水$/.test(said), { is: '喝', sure }],
  // "拉了一滩水"
  [
    '喝',
    ({ said }, { before }) => said === '水' && /拉了?一?[滩泡摊]?$/.test(before),
    { is: '便', said: '拉水', sure },
  ],
  // "倒了重新洗的"
  ['水', ({ said }) => /洗/.test(said) && !/水|换/.test(said), { is: '洗碗', sure }],
  // "验了粪便没有寄生虫"
  [
    '便',
    ({ said }, { before }) => !said.startsWith('拉') && /[验查]了?个?$/.test(before),
    { is: '病', said: '粪便化验', sure },
  ],
  // "给伤口消了毒"
  ['消毒', (_, { clause }) => /伤口|针眼|皮肤|下巴/.test(clause), { is: '况' }],
  // "半个月前吃过驱虫药，今天补记"
  [
    '时',
    ({ at }, { after, parts }) =>
      /^才?(?:来|再)?(?:补记|补录|想起)/.test(after) && parts.some(other => other.is === '时' && other.at < at),
    { is: '' },
  ],
  // "补喂了白天漏掉的那颗"
  ['时', (_, { after }) => /^(?:漏掉?|忘(?:了|记)?[喂吃滴]?|没[吃喂滴])了?的/.test(after), { is: '' }],
  // "吃了半颗吐了"
  [
    '吃',
    ({ said }, { after }) => isBare(said) && /^了?(?:半|0\.\d+)[颗片粒](?![^，,。；;\s]*[粮干肉条罐])/.test(after),
    { is: '药', said: '喂' },
  ],
  // "年糕ALT有点高，156"
  [
    '量',
    ({ said }, { before, parts }) =>
      /^\d{2,}$/.test(said) && /(?:[高低]|正常)了?[，,]$/.test(before) && parts.some(({ is }) => is === '病'),
    { is: '况' },
  ],
  [
    '况',
    ({ said, at }, { before, parts }) =>
      (VET_FOUND.test(before) || /^(?:医生|大夫|兽医)说/.test(said)) &&
      // But "南瓜泥拌粮里，医生说对便便好" is told of that.
      !parts.some(other => other.is === '病' || other.is === '苗' || (heads.has(other.is) && other.at < at)),
    ({ said }, { before }) => ({ is: '病', said: /说[^，,。；;]*$/.test(before) ? `说${said}` : said, sure }),
  ],
  // "血糖早14.2晚11.6", "下午39.5，现在退到38.9" weighed nobody.
  ...['重', '况', '量'].map((is): (typeof mistaken)[number] => [
    is,
    ({ said }, { text }) => measuredIn(said, text) !== undefined,
    ({ said }, { text, parts }) => ({
      // "量了体温，布丁38.5，年糕38.7"
      is: parts.some(part => part.is === '病' && !measuredIn(part.said, text)) ? '况' : '病',
      said: measuredIn(said, text)!,
      sure,
    }),
  ]),
  ['重', ({ said }, { text, before }) => isOtherValue(said, text, before), { is: '况', sure }],
  // "月初4.1，现在4.3"
  [
    '时',
    ({ said }) => /[^\d.:：点]\d{1,2}\.\d+$/.test(said),
    ({ said, at }) => {
      // Takes the trailing digits and dots off, so "月初4.1" leaves "月初". It can't come out empty:
      // the test wants a character before the number that is neither digit nor dot, and the cut
      // stops there at the latest. That character may not be a colon or 点 either, which keeps the
      // row away from times of day.
      const day = said.replace(/[\d.]+$/, '')
      // `end` has to shrink together with `said`, or the part would go on covering the number. For
      // "月初4.1" at 0 it moves from 5 to 2, and "4.1" lies outside the time.
      return { said: day, end: at + day.length }
    },
  ],
  // "跑酷跑了一下午"
  ['量', ({ said }) => /^一?整?个?[上下]午$/.test(said), ({ said }) => ({ is: '时', said: said.slice(-2), sure })],
  // "那坨有点软", "有一坨是软的"
  ['况', ({ said }, { before }) => /[那这][坨堆]$/.test(before) || /坨.*[软稀硬干血水]/.test(said), { is: '便', sure }],
  ['况', (part, around) => isLitter(part, around) && /尿/.test(part.said), { is: '尿', sure }],
  ['况', isLitter, { is: '便', sure }],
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
  // "喂了第二次药"
  ['量', ({ said }) => /^第.次$/.test(said), { is: '况' }],
  // "今天的猫饭是牛肉", "晚饭换成生骨肉了": one meal, named by what it was.
  [
    '吃',
    ({ said, end }, { text, parts }) =>
      (MEAL.test(said) || said === '猫饭') &&
      parts.some(
        ({ is, at }) =>
          is === '吃' &&
          at > end &&
          /^(?:今天|给)?(?:是|换成?了?|改成?了?|吃的?是?|做的?是?)$/.test(text.slice(end, at)),
      ),
    ({ said }) => ({ is: said === '猫饭' ? '' : '时' }),
  ],
  // "圣诞那天剩的火鸡肉，今天给小黑撕了几条"
  ['时', (_, { after }) => /^(?:那天)?剩下?的/.test(after), { is: '' }],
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
  // "小黑把年糕和布丁的晚饭全包了", "小黑偷喝布丁的羊奶": whose it was had none of it.
  [
    '谁',
    ({ at }, { before, after, clause, parts }) =>
      /^(?:[和跟][^，,。；;\s]{1,6}?)?(?:的|那[份碗])/.test(after) &&
      (/[抢偷][吃喝舔]?了?(?:[^，,。；;\s]{1,6}[和跟])?$/.test(before) ||
        (/[吃喝]了?$/.test(before) && /^的(?:$|[，,。；;\s])/.test(after)) ||
        (/把(?:[^，,。；;\s]{1,6}[和跟])?$/.test(before) && /把.*[吃喝包抢炫舔干造偷][了光完掉圆]/.test(clause))) &&
      parts.some(other => other.is === '谁' && other.at < at),
    { is: '' },
  ],
  // "小黑今天的饭都让布丁吃了"
  [
    '谁',
    ({ end }, { text, parts }) =>
      parts.some(
        eater =>
          eater.is === '谁' &&
          eater.at > end &&
          /^[^，,。；;\s]{0,2}的[^，,。；;\s]{0,6}[被让叫给]$/.test(text.slice(end, eater.at)) &&
          /^[也都全给偷抢]*[吃喝舔包炫]/.test(text.slice(eater.end)),
      ),
    { is: '' },
  ],
  // "吃了几粒就不吃了"
  ['没', ({ said }, { before }) => /^不[吃喝]/.test(said) && /[吃喝]了[^，,。；;\s]*就$/.test(before), { is: '况' }],
  // "喂了半天就是不张嘴"
  ['吃', ({ said }, { after }) => said === '喂' && /^了(?:老?半天|好久|好半天)/.test(after), { is: '' }],
  // "吃了五顿，少食多餐嘛，每顿十克"
  ['吃', ({ said }) => /^少[食吃]多餐$/.test(said), { is: '况' }],
  // "最后磨成粉灌进去了"
  ['药', ({ said }) => /^(?:磨|碾|掰|兑|化)[成开水]/.test(said), { is: '况' }],
  // "布丁没怎么玩", but "晚饭没怎么动" is little food.
  [
    '量',
    ({ said }, { after, parts }) =>
      /^[没不]怎么$|^没咋$/.test(said) &&
      (/^[玩睡理]|^动[弹来]/.test(after) || (after.startsWith('动') && !parts.some(({ is }) => '吃喝'.includes(is)))),
    { is: '没' },
  ],
  // "尿比重1.035，没有结晶"
  [
    '尿',
    (_, { after }) => /^(?:比重|蛋白|糖|检|常规|酸|ph)/i.test(after),
    (_, { parts }) => (parts.some(({ is }) => is === '病') ? { is: '' } : { is: '病', said: '尿检', sure }),
  ],
  // "布丁一天没尿，刚才终于尿了"
  ...['便', '尿'].map((is): (typeof mistaken)[number] => [
    is,
    ({ said, end }, { text, parts }) =>
      said.startsWith('没') &&
      parts.some(part => part.is === is && part.at > end && /终于|总算|才|后来/.test(text.slice(end, part.at))),
    { is: '况' },
  ]),
  // "拉了一泡尿"
  [
    '便',
    ({ said }, { after }) => /^拉了?$/.test(said) && /^了?[^，,。；;\s屎便]{0,3}[泡滩]尿/.test(after),
    { is: '尿', said: '尿', sure },
  ],
  // "屎粘毛上了"
  ['便', (_, { before, after }) => /[沾粘蹭糊]了?点?$/.test(before) || /^[沾粘蹭糊]/.test(after), { is: '' }],
  // "拉稀好了"
  [
    '便',
    ({ said }, { after }) => /稀$|肚子$/.test(said) && /^(?:已经|终于|也)?(?:好了(?!一?[点些])|止住)/.test(after),
    { said: '不拉稀' },
  ],
  // "有点拉稀" is no water.
  [
    '便',
    ({ said }, { before }) => /(?:有一?点儿?|稍微|略微?|轻微)(?:拉稀|拉肚子|腹泻)/.test(before + said),
    { said: '不成形' },
  ],
  // "去了医院，拍了个片子" is one visit.
  [
    '病',
    ({ said, at }, { parts }) => {
      // The nearest 病 before this one. Comparing `at` keeps the part from finding itself, and
      // `findLast` gives the nearest because the parts follow the text.
      const visit = parts.findLast(other => other.is === '病' && other.at < at)
      // A name between the visit and the examination may mean that another cat was looked at, and
      // then the two mustn't be made one. The fallback to 0 does no harm: without a visit the next
      // line is false whatever comes out here. The rest pattern is there so that the other part's
      // `at` doesn't hide the outer one.
      const isOfAnother = parts.some(({ is, ...name }) => is === '谁' && name.at > (visit?.at ?? 0) && name.at < at)
      // In "去了医院，拍了个片子" the second part has a visit before it, fits `EXAMINED` and has no name in
      // between, so it becomes 况 and one visit isn't told twice. An examination with no earlier 病
      // keeps its label, as nothing else would tell of the visit.
      return visit !== undefined && EXAMINED.test(said) && !isOfAnother
    },
    { is: '况', sure },
  ],
  // "疫苗抗体检测合格"
  ['苗', (_, { before, after }) => !/打了?$/.test(before) && /^的?抗体/.test(after), { is: '病', sure }],
  // "他在吃药，医生让先缓缓"
  ['药', ({ said }, { before }) => said === '药' && before.endsWith('在吃'), { is: '况', said: '在吃药' }],
  // "尿闭导尿了"
  ['尿', ({ at }, { text, after }) => text[at - 1] === '导' || after.startsWith('闭'), { is: '况' }],
  // "昨天刚刷过毛"
  ['刷牙', ({ said }, { clause }) => !/牙/.test(said) && /刷.{0,2}毛/.test(clause), { is: '梳毛', sure }],
  // "吃了一勺奶酪一点三文鱼"
  [
    '时',
    ({ said, at, end }, { text, parts }) =>
      said === '一点' &&
      /[^，,。；;\s]/.test(text[at - 1] ?? '') &&
      parts.some(other => other.is === '吃' && other.at === end),
    { is: '量', sure },
  ],
  // "午饭30克，晚饭40克"
  [
    '时',
    ({ said }, { parts }) => MEAL.test(said) && parts.some(other => other.is === '吃' && MEAL.test(other.said)),
    { is: '吃', sure },
  ],
  // "打了猫三联，然后体重5.1"
  [
    '量',
    ({ said }, { before }) => /^\d+(?:\.\d+)?$/.test(said) && /体重[^，,。；;\d]{0,3}$/.test(before),
    { is: '重', sure },
  ],
  // "6公斤了，上次5.7", "要控制在4.5公斤以内", "按5公斤一片喂的"
  [
    '重',
    (_, { before }) => /(?:上[次回]|之前|原来|目标|控制在|减到|超过|还差)[^，,。\d]{0,5}$|按照?$/.test(before),
    { is: '况' },
  ],
  // "年糕今天没拉屎"
  [
    '没',
    ({ said }) => /^没(?:有|见)?(?:拉|便|大便|上?大号|粑粑)(?!肚|稀|完)/.test(said),
    { is: '便', said: '没拉便便', sure },
  ],
  ['没', ({ said }) => /^没(?:有|见)?(?:尿|嘘嘘|小便)$/.test(said), { is: '尿', said: '没尿', sure }],
  // Only some parts of a cat have a kind of care of their own.
  ['擦眼屎', ({ said }, { text }) => !/眼|泪/.test(BODY.test(said) ? said : text), { is: '况' }],
  // "用湿巾给小黑擦了擦背"
  ['药', ({ said }) => /^(?:宠物|婴儿)?湿?(?:纸巾|湿巾|棉片|棉签|毛巾)$/.test(said), { is: '' }],
  ['擦眼屎', ({ said }, { after }) => !/擦|抠|清/.test(said) && /^[^，,。]{0,2}[抹涂上滴]/.test(after), { is: '' }],
  ['洗耳朵', (_, { text }) => !/耳/.test(text), { is: '况' }],
  ['洗耳朵', ({ said }, { after }) => !/洗|掏|擦|清/.test(said) && /^[^，,。]{0,2}[抹涂上滴]/.test(after), { is: '' }],
  [
    '剪指甲',
    ({ said }, { after }) => !/剪|修/.test(said) && /^[^，,。]{0,2}(?:[抹涂上]|太长|好长|很长|长了)/.test(after),
    { is: '况' },
  ],
  // "今天洗被子"
  ['洗澡', ({ said }, { after }) => LAUNDRY.test(said + after.slice(0, 3)), { is: '' }],
  ['洗澡', ({ said }, { text }) => /^(?:擦|洗)/.test(said) && BODY.test(said) && !/澡/.test(text), { is: '况' }],
  ['剪指甲', ({ said }) => /毛/.test(said) && !/指甲|爪/.test(said), { is: '况' }],
  ['剃脚毛', ({ said }) => /毛/.test(said) && !/脚|脚底|爪/.test(said), { is: '况' }],
  ['梳毛', ({ said }) => /[剪剃修]/.test(said) && !/[梳结]/.test(said), { is: '况' }],
  // "铲屎，布丁的有点血丝"
  [
    '况',
    ({ said }, { text, before }) =>
      /^有?点?(?:血丝|带血|稀|软)/.test(said) && /铲|屎/.test(text) && before.endsWith('的'),
    { is: '便', sure },
  ],
  // "昨天软便，今天正常", "昨天便便软今天早上也软", "年糕便便正常，小黑偏软"
  [
    '况',
    ({ said, at }, { text, after, parts }) =>
      /^(?:很|有点|挺|偏|好多了?)?(?:软|稀|正常|干|硬|成[形型条]|颜色)|^偏[大小多少]/.test(said) &&
      !/^[拉尿]/.test(after) &&
      parts.some(
        before =>
          (before.is === '时' || before.is === '谁') &&
          before.end <= at &&
          /^(?:的|那[次坨]|[也又是都还就]*)$/.test(text.slice(before.end, at)) &&
          parts.some(({ is, at }) => '便尿'.includes(is) && at < before.at),
      ),
    // "昨天的尿是橘黄色的，今天颜色淡了"
    ({ said, at }, { parts }) => ({
      is: /[软稀干硬成]/.test(said) ? '便' : parts.findLast(part => '便尿'.includes(part.is) && part.at < at)!.is,
      sure,
    }),
  ],
  // "铲屎，两坨都是年糕的"
  [
    '量',
    ({ said }, { text, after, parts }) =>
      /[坨条]$/.test(said) &&
      /^都?是[^，,。；;\s]{1,6}的/.test(after) &&
      /铲/.test(text) &&
      !parts.some(({ is }) => is === '便'),
    { is: '便', sure },
  ],
  // "洗了猫窝"
  ['洗猫砂盆', ({ said }) => /窝|垫|毯/.test(said) && !/砂|盆/.test(said), { is: '况' }],
  // "晒了会太阳"
  ['况', ({ said }) => isGame(said.replace(/^去/, '')), { is: '玩' }],
  // "一整天没见小黑拉粑粑"
  ['便', (_, { before }) => /没(?:见|看[见到])[^，,。]{0,5}$/.test(before), { said: '没拉便便' }],
  // "医生说他有点胖，别的都挺好"
  [
    '谁',
    ({ said }, { after, parts }) =>
      said === '别的' && /^[都也]?(?:挺|很|还)?(?:好|正常|没)/.test(after) && parts.some(({ is }) => is === '病'),
    { is: '' },
  ],
  // "刷牙就布丁肯张嘴，其他两只算了"
  ['谁', (_, { after }) => /^(?:就|都)?算了/.test(after), { is: '' }],
  // "滴耳朵，左耳两滴" is no washing.
  ['洗耳朵', ({ said }, { text }) => /滴/.test(said) && !/洗/.test(text), { is: '药', said: '滴耳液', sure }],
  // "猫咪今天都吃得蛮好"
  ['吃', ({ said }) => /^(?:小?猫咪?们?|毛孩子们?|崽子?们?)$/.test(said), { is: '' }],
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
  // "八十毫升吧，目测"
  ['后', ({ said }) => /目测|估计|估摸/.test(said), { is: '' }],
  // "梳毛，梳下来的毛够再做一只猫"
  ['后', ({ said }) => /^(?:够|能)再?(?:做|织|捏|拼)/.test(said), { is: '况' }],
  ['没', ({ said }) => /梳下来/.test(said), { is: '况' }],
  // "年糕减肥只给了25"
  ['吃', ({ said }) => said === '减肥', { is: '' }],
  // "梳下来一大团毛", "拿梳子开了几个毛结"
  ['况', ({ said }) => /^梳(?:下来|掉|出).*毛|^[梳开解]了.*毛结/.test(said), { is: '梳毛', sure }],
  ['吃', (_, { clause }) => IN_STORE.test(clause), { is: '况' }],
  ['量', (_, { clause }) => IN_STORE.test(clause), { is: '' }],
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
  // "水煮了块鸡胸肉"
  ['喝', ({ said }, { after }) => said === '水' && /^[煮焯]/.test(after), { is: '' }],
  // "年糕和小黑抢食"
  ['吃', ({ said }) => /^抢[食吃]$/.test(said), { is: '况' }],
  // "舔了两口酸奶没事吧": nobody knows that yet.
  [
    '况',
    ({ said }, { before, after }) => said === '没事' && (after.startsWith('吧') || before.endsWith('应该')),
    { is: '问' },
  ],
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
  ['吃', ({ said }) => /喂食[器机]$/.test(said), { said: '喂' }],
  // "给布丁喂水，七点5毫升，九点又喂了5毫升"
  [
    '吃',
    ({ said }, { parts, belongsTo }) =>
      isBare(said) &&
      parts.some(({ is }) => is === '喝') &&
      belongsTo(part => isAmount(part) && /毫升|ml/i.test(part.said)),
    { is: '喝', said: '水' },
  ],
  // "打了俩喷嚏，吃饭倒是没耽误", "后来照样吃饭"
  [
    '吃',
    ({ said }, { before, after, belongsTo }) =>
      isBare(said) &&
      !MEAL.test(said) &&
      !after.startsWith('喝') &&
      (UNTOUCHED.test(after) || (/照(?:样|常)$/.test(before) && said.startsWith('吃'))) &&
      !belongsTo(isAmount),
    { is: '况' },
  ],
  // "有点眼屎，拿湿棉片擦掉了"
  [
    '况',
    ({ said }, { text, parts }) =>
      /眼屎/.test(said) && /擦[掉了干]/.test(text) && !parts.some(({ is }) => is === '擦眼屎'),
    { is: '擦眼屎', sure },
  ],
  // "布丁吃了30克，又去吃了小黑的10克", "小黑吃了布丁剩的罐头"
  [
    '谁',
    ({ at }, { before, after, parts }) =>
      /[吃喝舔抢](?:了|的是?)$/.test(before) &&
      /^(?:剩下?)?的/.test(after) &&
      parts.some(other => other.is === '谁' && other.at < at),
    { is: '' },
  ],
  // "给小黑喂了年糕的药", "把年糕的药喂给小黑了": whose it was, not who had it.
  [
    '谁',
    ({ at, end }, { text, after, parts }) =>
      /^的(?:药|[猫处]|粮|饭|罐|冻干)/.test(after) &&
      parts.some(
        other =>
          other.is === '谁' &&
          text.slice(0, other.at).endsWith('给') &&
          /[喂吃]/.test(other.at < at ? text.slice(other.end, at) : text.slice(end, other.at)) &&
          !/[，,。；;\s]/.test(text.slice(Math.min(at, other.at), Math.max(end, other.end))),
      ),
    { is: '' },
  ],
  // "年糕抢了布丁半碗粮"
  ['谁', (_, { before }) => ROBBED.test(before), { is: '' }],
  // "布丁年糕各四十克小黑五十克" tells no weight.
  [
    '重',
    ({ said }, { text }) =>
      /^(?:\d{2}|[二三四五六七八九]?十[一二三四五六七八九]?)(?:克|g)$/i.test(said) && !/称|重/.test(text),
    { is: '量', sure },
  ],
  // "小黑偷喝了我的牛奶"
  ['喝', ({ said }, { before }) => said === '牛奶' && /我[爸妈]?的$/.test(before), { said: '人喝的牛奶' }],
  // "布丁吃鸡肉，小黑吃鱼"
  ['况', ({ said }) => /^吃(?:鱼|肉|鸡|虾|牛|鸭|兔)[肉的]?$/.test(said), { is: '吃', sure }],
  // "今天冲了凉", "右耳掏干净了", "拔了两颗牙": what lists know, and what belongs to nothing else.
  ['况', (part, around) => doneIn(part, around) !== undefined, (part, around) => ({ is: doneIn(part, around)!, sure })],
  // "小黑和年糕满屋子追着玩"
  ['况', ({ said }) => ROMPS.test(said), { is: '玩', said: '追逐打闹', sure }],
  // "满屋子撵着球跑"
  ['况', ({ said }) => CHASED.test(said), ({ said }) => ({ is: '玩', said: `追${CHASED.exec(said)![1]}`, sure })],
  // "下楼遛了二十分钟，牵引绳那种", "抱出去溜达"
  ['玩', ({ said }) => /^牵引?绳/.test(said), { said: '牵绳散步' }],
  ['病', ({ said }) => /^(?:溜达|散步|遛弯)$/.test(said), { is: '玩', said: '牵绳散步', sure }],
  // "年糕追着小黑跑了十几圈"
  [
    '玩',
    ({ said }, { before }) => /^(?:满屋)?跑/.test(said) && /追着?[^，,。；;\s]{1,4}$/.test(before),
    { said: '追逐', sure },
  ],
  [
    '况',
    ({ said }, { before }) => /^满屋子?跑/.test(said) && /追着?[^，,。；;\s]{1,4}$/.test(before),
    { is: '玩', said: '追逐', sure },
  ],
  // "年糕38.9度，打了一针消炎针", "猫瘟和冠状都是阴性", "抗体合格"
  [
    '况',
    ({ said }, { parts }) =>
      /^打了[^，,]{0,5}(?<!疫苗|预防)针$|[阴阳]性|^抗体/.test(said) &&
      !parts.some(({ is }) => is === '病' || is === '苗'),
    { is: '病', sure },
  ],
  // "医院刚回来，年糕查出来有点牙结石"
  [
    '况',
    (_, { text, before, parts }) =>
      /查出来?$|说是?$/.test(before) && /医院|体检/.test(text) && !parts.some(({ is }) => is === '病'),
    { is: '病', sure },
  ],
  // "打了疫苗，医生说体重3.6"
  ['况', ({ said }) => /体重[是有]?\d+(?:\.\d+)?(?:公斤|kg|斤)?$/.test(said), { is: '重', sure }],
  // "布丁20克，年糕30克": no cat weighs so little.
  ['重', ({ said }) => /^\d{1,2}(?:克|g)$/i.test(said), { is: '量' }],
  [
    '量',
    ({ said, at }, { parts }) =>
      /^\d{1,3}(?:克|g)$/i.test(said) && parts.some(({ is, end }) => is === '谁' && end === at),
    { sure },
  ],
  // "元旦前最后一次喂药，刚喂的" was just now.
  ['时', ({ said }, { after }) => said.endsWith('前') && after.startsWith('最后一次'), { is: '' }],
  // "一号猫砂盆" is no day.
  [
    '时',
    ({ said }, { text }) => /^[一二三四\d]号$/.test(said) && /[一二三四\d]号(?:猫?砂|盆|碗|机)/.test(text),
    { is: '' },
  ],
  // "三个一块喝的"
  ['量', ({ said }, { after }) => said === '一块' && /^儿?[吃喝分玩]/.test(after), { is: '' }],
  // Who scoops changes no litter; the list has nothing nearer than a clean box.
  ['换猫砂', (_, { clause }) => /铲/.test(clause) && !/[换倒]/.test(clause), { is: '铲' }],
  ['铲', () => true, { is: '洗猫砂盆', said: '铲屎' }],
  // "布丁只剪了前爪"
  ['没', ({ said }, { text }) => said.startsWith('只剪') && /指甲/.test(text), { is: '剪指甲', sure }],
  // "元旦前最后一次喂药"
  ['时', ({ said }, { after }) => said.endsWith('前') && /^的?最后/.test(after), { is: '' }],
  // "住院三天，下午去看了他"
  ['后', ({ said }) => /看了[他她它]?$/.test(said), { is: '况' }],
  // "开了眼药水，滴一周" is what the vet said.
  [
    '后',
    ({ said, at }, { parts }) => CURE.test(said) && parts.some(other => other.is === '病' && other.at < at),
    { is: '况' },
  ],
]
