/*
 * Decides which questions are about the household's own records and answers them before any
 * general advice. `tellOwn` runs through the patterns above it from top to bottom, and the first
 * that fits ends the search, so moving a test changes who answers. It returns a finished answer,
 * the word `records` when the caller should look the records up, or nothing when no own answer was
 * found. The patterns are tested on `plain`, where 它 can stand for a pet.
 */
import { readPets, type PetRow } from '../../pets'
import { marksIn } from '../sentence/marks'
import { petsIn } from '../sentence/pets'
import type { Sentence } from '../sentence/read'
import { lookupsIn } from '../sentence/things'
import { signs, type Sign } from '../sentence/words/signs'
import { lookedUp } from '../ways/heard'
import { alike } from './alike'
import { tellAsked } from './asked'
import { compare } from './compare'
import { tellCupboard } from './cupboard'
import { EVER } from './days'
import { tellBeginning, tellFirst, tellKinds, tellLast, tellRecovery, type Home } from './diary'
import { reckonDays } from './lasting'
import { SINCE } from './lookUp'
import { tellMoney } from './money'
import { noteOn } from './notes'
import { tellProfile } from './profile'
import { tellReminders } from './reminders'
import { judgeThirst } from './thirst'
import { tellNextVisit } from './visits'
import { weighTogether } from './weights'
import { tellWithout } from './without'

/** "牙膏还有吗" asks what is left, and not whether it may be eaten. */
const LEFT = /^(?:家里)?[^，,。\s它]{2,6}?还(?:有吗|有么|有没有|有多少|剩)/
/** "那瓶耳漂还能用吗" asks for the day on it. */
const STILL_GOOD = /[那这][瓶袋盒包支罐桶][^，,。]{0,8}还能(?:不能)?用|(?:是不是|有没有)[^，,。]{0,2}过期|过期了?[吗没]/
/** "冻干是不是吃完了", "猫条还够吃几天", "照现在这个吃法一袋粮能顶多久" */
const RUN_OUT =
  /^[^它]*(?:是不是|应该|是)[^，,。]{0,3}[吃用](?:完|光)了[吗吧没]?[?？]*$|^[^它\d一]{2,8}?(?:还?够|还能)[吃用撑顶](?:几天|多久|到)|^(?=.*[粮砂罐])(?=.*(?:多久|几天)).*[照按](?:现在|目前|这个|我们?家)/
/** "我咋觉得布丁这两天吃得少，你那边记的是多少": whether it did is what somebody wants to know. */
export const ASKS_DIARY = /[吃喝]得?[少多].*(?:记的?(?:是|了)?多少|记录[^，,。]{0,3}(?:多少|看得出|怎么样))/
/** "猫砂啥时候买的" */
const BOUGHT_WHEN = /^[^，,。]{2,8}(?:什么时候|啥时候|哪天|几号)买的(?:来着|啊|呀)?[?？]?$/
/** "猫砂上个月买了几次", "上次买猫砂是什么时候" */
const BOUGHT = /[买囤]过?了?几[次回]|上[次回][^，,。]{0,2}[买囤](?!的)[^，,。]*(?:时候|哪天|几号|多久)/
/** "布丁今天便便什么形状" */
const LOOKED = /(?:[屎便尿]|拉的).*(?:什么|啥)(?:样|形状|颜色)/
/** "这两天便便都正常吧" */
const LITTER_FINE = /^(?!.*(?:怎么|咋|要不要)).*(?:[屎便尿]|拉得?)[^，,。]{0,4}正常[吧吗没不]/
/** "它第一次去医院是什么时候" */
const FIRST_TIME = /第一次[^，,。]*(?:什么时候|啥时候|哪天|几[号月]|哪个月)/
/** "几号给它剪的指甲", "上次驱虫用的内驱还是外驱" */
const WHEN_DONE =
  /(?:几号|哪天|几月|哪个月|什么时候|啥时候)(?:给它+)?[^，,。\s]{0,2}[剪洗打驱称换梳刷做](?:过)?的|上一?[次回].*还是/
/** "我从哪天开始记的", "最早的一条日记是哪天" */
const BEGAN = /(?:最早|第一)的?一?[条篇天][^，,。]{0,3}(?:日记|记录)|(?:哪天|什么时候|啥时候)开始[写记](?!账)/
/** "昨天买了啥来着", "我上个月有没有买猫砂", "我十月份是不是花多了" */
const SPENT =
  /买[了的]?(?:些|点|是)?(?:什么|啥)(?!.*好)|有没有[^，,。]{0,2}[买囤花]|花得?[多超猛]了|买得?多了[吗没]|省了?[^，,。]{0,2}还是|败家|[买囤花]得最?[多狠]/
/** "小黑是公猫吧" */
const SEX = /^它+(?:到底)?是[公母男女][^，,。]{0,2}?(?:吧|吗|么|不|对不对)(?=$|[，,。？?\s])/
/** "你知道我家有几只猫吗", "我家猫都叫什么名字" */
const WHO_LIVES_HERE =
  /(?:我们?|咱们?|俺)(?:家里?(?:现在|一共|总共|到底)?[有养]了?|(?:现在|一共|总共|到底)?养了)几[只个](?:猫咪?|毛孩子|娃|宠物)?(?:来着|吗|呢|呀|啊|[?？])*$|(?:我们?|咱们?|俺)家(?:的|几只|这几只)*猫咪?们?都?叫(?:什么|啥)/
/** "小黑瘦了吗" is told by his weight, and nothing else. */
const COURSE = /^[^，,。]{0,12}[瘦胖轻重]了(?:吗|没有?|么|没得|几[斤两]|多少斤?)[?？]?$/
/** "晚饭就年糕没吃完对吧" */
const CONFIRMS = /(?:对吧|是吧|对不对)[?？]*$|是不是(?:从来|一直|还)没|从来没[^，,。]{1,4}过[吧吗]/
/** "明天有没有什么要做的", "下周有啥安排" */
const PLANNED =
  /^(?!.*(?:行|空腹|怎么|能)).*(?:(?:今天|今晚|明天|后天|[这下]个?(?:周|礼拜|星期|月)|最近)[^，,。]{0,4}(?:(?:什么|啥|哪些)(?:事情?|安排|要[做弄办]|没[做弄办])|安排)|(?:查|看)[^，,。]{0,3}提醒$|有(?:什么|啥|哪些)?提醒|提醒(?:里|[设定有]了?)[^，,。]*(?:什么|啥|哪|没|几个|多少)|(?:什么|啥|哪些)[^，,。]{0,2}要给[^，,。]{1,3}[做弄办]|明[天早晚][^，,。]{0,4}[给带]谁)/
/** "医生是让一天喂两次还是三次来着" */
const VET_SAID =
  /(?:医生|大夫)有没有说|(?:医生|大夫).*来着|(?:上次|上回|当时|那次)[^，,。]{0,4}(?:医生|大夫)[^，,。]{0,4}[说讲让]|(?:体检|复查|化验)[^，,。]{0,4}上[次回][^，,。]{0,4}(?:说|结果|写)|上[次回](?:体检|复查|化验)[^，,。]{0,4}(?:说|结果|写)/

/** "昨天谁拉稀了来着" */
const FORGOT = /来着[?？]?$/

/** "三只里头哪个最败家", "谁花得最多" */
const COSTS_MOST =
  /(?:谁|哪[一]?[只个](?!月|牌|店))[^，,。]{0,5}(?:败家|费钱|烧钱|吞金|花钱|花得?最|花得更?多|最能花|最贵)/
/** "今年我一共记了多少条日记" */
const HOW_MANY = /^(?!.*[账钱花]).*[记写]了?(?:有)?(?:多少|几)[条篇]/
/** "上周三我写了啥来着", "圣诞节那天都记了啥", "上周末喂了什么零食" */
const WROTE =
  /(?:记了?|写[了过的]|[吃喂喝玩][了过])(?:些|点|过)?(?:什么|啥)|都[记写]了|它+[^，,。]{0,3}干嘛了?(?=$|[，,\s?？])/
/** "医生让哪天去复查", but not "上次复查是哪天" */
const NEXT_VISIT =
  /^(?!.*上[次回](?!医生|大夫)).*(?:(?:哪天|几号|什么时候|啥时候|多久)[^，,。]{0,4}(?:复查|复诊|拆线)|(?:复查|复诊|拆线)[^，,。]{0,3}(?:哪天|几号|什么时候|啥时候))/
/** "上回拉肚子是怎么好的" */
const GOT_WELL =
  /(?:上[次回]|那[次回]|之前).*(?:(?:怎么|咋)(?:治|恢复|缓过?来|养)?好?的|[吃用喂]了?(?:什么|啥)[^，,。]{0,2}好的)/
/** "那包冻干啥时候拆的", "上次那个鸭肉罐头是啥牌子" */
const OF_A_THING =
  /(?:什么时候|啥时候|哪天|几[号月])(?:拆|开封?|打开)的|(?:上[次回]|那[个包袋款种罐]|家里|柜子?里|咱家|我家)[^，,。它]*(?:什么|啥|哪个)牌子/

/**
 * A since-question that names only these kinds isn't passed on as `records` further down.
 */
const daily = new Set(['eat', 'drink', 'pupuniao', 'playplay'])
const DRINKS = /喝[^，,。]{0,2}水|水[^，,。]{0,2}喝|饮水/
/**
 * Asks for a judgement and not for a number: 布丁喝水够吗 fits, but 多少, 几 or 比 anywhere in the sentence
 * rules it out.
 */
const ENOUGH = /^(?!.*(?:多少|几|比)).*(?:够|正常|多不多|少不少|[多少]吗)/

/** "张着嘴愣在那，中毒了吗" needs to hear first that it's nothing, and so does "不是中毒了吧". */
export const fears = (plain: string) =>
  /中毒|瘤|生病/.test(plain) || marksIn(plain).some(mark => mark.is === 'worry' && mark.worry in signs)

/** What only the own records can answer, whatever advice would fit; "records": as they are looked up. */
export function tellOwn(sentence: Sentence, text: string, pets: PetRow[], home: Home) {
  const { plain } = sentence
  const isNamed = petsIn(text, pets).length > 0
  // Questions such as "which of them" need pets to choose from, so with one pet or none given the
  // whole household is taken.
  const several = pets.length > 1 ? pets : readPets(home)
  // Pure reckoning of days or weights comes first. The last argument tells whether exactly two
  // pets were named.
  const reckoned =
    reckonDays(sentence.text) ?? weighTogether(plain, sentence.text, several, petsIn(text, pets).length === 2)
  if (reckoned) return reckoned
  if (NEXT_VISIT.test(plain)) return tellNextVisit(home, pets)
  // Only the first worry that is a known sign is used in the tests below.
  const [sign] = sentence.marks.flatMap(mark =>
    mark.is === 'worry' && mark.worry in signs ? (mark.worry as Sign) : [],
  )
  if (sign && GOT_WELL.test(plain))
    return alike(
      pets.map(pet => tellRecovery(home, pet, sign)),
      pets,
    ).join('\n\n')
  const without = tellWithout(sentence, several, home)
  if (without) return without
  // 还有多少 is added so that the cupboard reads this as a question about stock. If it finds nothing,
  // the search goes on.
  if (OF_A_THING.test(plain)) {
    const told = tellCupboard(`${plain}还有多少`, home)
    if (told) return told
  }
  // Here the cupboard's answer is final, even an empty one, because the sentence was already
  // understood as looking something up at home.
  if (LEFT.test(plain) && lookedUp(sentence) === '查家里') return tellCupboard(`家里${plain}`, home)
  if (WHO_LIVES_HERE.test(plain)) {
    const all = readPets(home).map(({ petname }) => petname)
    return all.length ? `你家有${all.length}只：${all.join('、')}。` : undefined
  }
  // Without a pet's name this is skipped; pets whose profile gives no answer drop out.
  if (SEX.test(plain) && isNamed) return pets.flatMap(pet => tellProfile('性别', pet, '') ?? []).join('\n\n')
  const isOut = RUN_OUT.test(plain)
  // Fears go first: 过期了吗，会中毒吗 fits `STILL_GOOD`, but 中毒 keeps it from being answered with a date
  // alone.
  if ((isOut || STILL_GOOD.test(plain)) && !fears(plain)) {
    const told = tellCupboard(isOut ? `${plain}还有多少` : plain, home)
    if (told) return told
  }
  // Pets without enough records give an empty note and drop out. If none is left, the empty string
  // turns into `records`.
  if (ASKS_DIARY.test(plain) && /吃/.test(plain) && isNamed)
    return pets.flatMap(pet => noteOn('appetite', home, pet) || []).join('\n\n') || 'records'
  // The first clause that names days sets them for the whole sentence; several tests below do
  // nothing without them.
  const span = sentence.clauses.find(each => each.span)?.span
  // Without days named, everything from `EVER` until today is counted.
  if (HOW_MANY.test(plain))
    return alike(
      several.map(pet => tellKinds(home, pet, span ?? { first: EVER, last: home.time.day(home.now) })),
      several,
    ).join('\n\n')
  if (BEGAN.test(plain)) return tellBeginning(home, several)
  // The `true` tells `tellMoney` that it's surely about spending, so it doesn't answer with a
  // usual price. The same goes for the two calls below.
  if (COSTS_MOST.test(plain)) return tellMoney(sentence.text, home, span, true)
  // Without days there would be no telling which records are meant.
  if (span && (WROTE.test(plain) || (sign && FORGOT.test(plain)))) return 'records'
  if (PLANNED.test(plain)) return tellReminders(home, plain)
  // 上次 is put in front so that it reads as a question about the last purchase: 猫砂什么时候买的 becomes
  // 上次猫砂什么时候买的.
  if (BOUGHT_WHEN.test(plain)) return tellMoney(`上次${sentence.text}`, home, undefined, true)
  // The words in `SPENT` are loose, so they count only with days named; those in `BOUGHT` are
  // enough by themselves.
  if (BOUGHT.test(plain) || (span && SPENT.test(plain))) return tellMoney(sentence.text, home, span, true)
  const asked = tellAsked(sentence, text, pets, home)
  if (asked) return asked
  // What the droppings looked like needs a pet's name as well as days; whether they were normal
  // needs only the days.
  if (span && ((isNamed && LOOKED.test(plain)) || LITTER_FINE.test(plain))) return 'records'
  if (SINCE.test(plain) && lookupsIn(sentence).some(({ things }) => things.some(({ kind }) => !daily.has(kind))))
    return 'records'
  if (COURSE.test(plain) && isNamed) return 'records'
  // Any other question leaves the list empty and `thing` undefined, so the next step is skipped.
  // Of several things only the first is told.
  const [thing] = FIRST_TIME.test(plain) ? lookupsIn(sentence).flatMap(({ things }) => things) : []
  if (thing)
    return alike(
      pets.map(pet => tellFirst(home, pet, thing)),
      pets,
    ).join('\n\n')
  // The pattern alone isn't enough: the sentence must also name something that can be looked up,
  // or `records` would lead nowhere.
  if (WHEN_DONE.test(plain) && lookupsIn(sentence).some(({ things }) => things.length)) return 'records'
  if (CONFIRMS.test(plain) && lookupsIn(sentence).some(({ things }) => things.length)) return 'records'
  if (VET_SAID.test(plain)) return pets.map(pet => tellLast(home, pet, { kind: 'treatment' })).join('\n\n')
  // "喝得比平时多正常吗" tells of a change, and "猫喝水多少算正常" asks of no cat.
  const isOwn = isNamed || /记|我们?家/.test(plain)
  // All four have to hold: an own pet or household, drinking, a judgement asked for, and no worry
  // that needs advice first.
  if (isOwn && DRINKS.test(plain) && ENOUGH.test(plain) && !fears(plain))
    return pets.map(pet => judgeThirst(home, pet)).join('\n\n')
  // Comparing comes last, so a question that fits an earlier pattern never gets here.
  return compare(sentence, several, home)
}
