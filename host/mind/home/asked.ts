import { readPets, type PetRow } from '../../pets'
import { dayAfter } from '../../core/time'
import { soughtIn } from '../records/diary/sought'
import { daysNamed } from '../sentence/days'
import { petsIn } from '../sentence/pets'
import { asks, type Sentence } from '../sentence/read'
import { lookupsIn } from '../sentence/things'
import { alike } from './alike'
import { shared } from './cupboard'
import { EVER } from './days'
import { newest, tellCondition, tellDays, tellKinds, tellLast, tellMentions, type Home } from './diary'
import { compareDays, tellFoods, tellHours, tellLastFood, tellMissing, tellUse } from './meals'
import { tellCourse } from './medicines'
import { describePet, tellProfile } from './profile'
import { tellVisit, VISIT, visitIn } from './visits'

type Tell = (pet: PetRow, home: Home, sentence: Sentence, today: string) => string | undefined

const ASKS_WHEN = '(?:什么时候|啥时候|哪一?天|哪一?年|几号|几月|哪个月|多久)'
const END = '(?:了|过|的|来着|啊|呀|呢|吧|吗|么|嘛|没有?|[?？\\s])*$'
/** "布丁的疫苗记录给我看看", but not "疫苗记录丢了" */
const SHOWN = '(?=$|[，,\\s]*(?:给|帮|发|看|调|拿来|列|报|翻|查))'

const mealIn = ({ plain }: Sentence) => (/喝/.test(plain) ? 'drink' : 'eat')
const spanOf = ({ clauses }: Sentence) => clauses.find(({ span }) => span)?.span

/** Of "打过猫三联没有", another vaccine is no answer. */
function vaccinesOf(pet: PetRow, home: Home, sentence: Sentence, today: string) {
  const isNamed = ({ name }: { name: string }) => shared(name.replace('疫苗', ''), sentence.plain).length > 1
  const name = newest(home, pet.petid, 'vaccinum').find(isNamed)?.name
  return tellDays(home, pet, { kind: 'vaccinum', name }, spanOf(sentence) ?? { first: EVER, last: today })
}
const visitsOf: Tell = (pet, home, sentence, today) =>
  tellDays(home, pet, { kind: 'treatment' }, spanOf(sentence) ?? { first: dayAfter(today, -365), last: today })

const LAST_FOOD = new RegExp(
  `^它+(?:[今昨]天)?吃过?([^，,。]{2,6}?)了?(?:没有?|吗)[?？]?$|上[次回][^，,。]{0,2}[吃喂给]([^，,。是]{2,6}?)[是在]?${ASKS_WHEN}`,
)

/** What only a pet's own records can tell, by how it is asked. The first that fits and knows something counts. */
const questions: readonly [asked: RegExp, tell: Tell][] = [
  // "布丁的资料给我看看"
  [new RegExp(`它+的?(?:资料|档案|基本信息)${SHOWN}`), (pet, _, __, today) => `${describePet(pet, today)}。`],
  [
    /它+的?芯片号?(?:是|有)?(?:多少|什么|啥|几)|芯片号[^，,。]{0,4}(?:发|给|有吗|有没有|记)/,
    ({ petname }) => `${petname}的档案里没有芯片号这一项，疫苗本或者芯片证上有。`,
  ],
  // "年糕今年四岁还是五岁来着", "布丁有什么老毛病吗", "年糕来我家多久了", "布丁绝育手术是哪天做的"
  [
    new RegExp(
      `岁还是[^，,。]*岁|它+[^，,。]{0,3}对(?:什么|啥)过敏|过敏还是|(?:什么|啥|哪些)老毛病|老毛病[^，,。]{0,3}(?:什么|啥|哪)|绝育[^，,。\\s]{0,4}${ASKS_WHEN}(?:做|绝|$)|${ASKS_WHEN}(?:做的?)?绝育`,
    ),
    (pet, _, { plain }, today) => tellProfile(plain.replace(/岁还是/, '几岁'), pet, today),
  ],
  // "年糕哪天到我们家的", "小黑是几月几号接回来的"
  [
    new RegExp(
      `(?:(?:来|到)我?们?家|我养(?:猫|它+))[^，,。]{0,2}(?:多久|几年|几个月|多长时间|多少天|满)|${ASKS_WHEN}[^，,。]{0,3}(?:[到来进]|[接抱领带捡][回到来进]?)[^，,。]{0,3}(?:家|回来)|(?:[到来]|[接抱领带捡][回到来进]?)[^，,。]{0,3}(?:家|回来)[^，,。]{0,5}${ASKS_WHEN}`,
    ),
    (pet, _, { plain }, today) => tellProfile(`到家${/哪|几[月号]|时候/.test(plain) ? '是哪天' : ''}`, pet, today),
  ],
  [/忌口[^，,。]{0,2}(?:什么|啥)/, (pet, _, __, today) => tellProfile('过敏', pet, today)],
  [/它+最?(?:爱|喜欢)吃(?:什么|啥)/, (pet, _, __, today) => tellProfile('爱吃什么', pet, today)],
  [/它+[^，,。\s]{0,3}的?病好(?:了|透|全|利索)了?(?:没|吗)/, (pet, home) => tellCondition(home, pet)],
  // "年糕是不是还没满一岁", "布丁是几月生的"
  [
    /它+[^，,。]{0,5}(?:没满|没到|满了?|到了?)[^，,。]{1,2}岁了?(?:没有?|吗|吧|$)|[它她他]+是?(?:几[月号]|哪一?[年月天])份?出?生的?|^它+(?:现在|今年)?几个月了/,
    (pet, _, { plain }, today) => tellProfile(/哪一?年/.test(plain) ? '哪年的生日' : '几岁', pet, today),
  ],
  // "布丁现在还在吃药吗", "布丁现在吃的那个药还要吃几天", "医生给布丁开了什么药", "布丁吃的消炎药叫什么"
  [
    new RegExp(
      `(?:还在|还要|还得|还用|是不是在|在)[吃用滴喂服][^，,。它]{0,4}药${END}|药[^，,。]{0,4}(?:还[要得需差剩有]|[吃用滴喂])[^，,。]{0,3}(?:几天|多久|多少天|完)|药[^，,。]{0,6}(?:叫|是)(?:什么|啥)|药(?:水|膏)?(?:是不是|应该)?停了(?:没|吗|吧)|它+的药还[要用得](?:接着|继续)?[吃滴用喂]|(?:开[了的过]?|在吃|吃的是?)(?:什么|啥|哪些)药${END}|开的那?个?[^，,。]{1,4}叫(?:什么|啥)|${ASKS_WHEN}开始[吃用滴喂][^，,。]{0,4}药|药(?:水|膏)?一天(?:[吃喂滴用])?几[次回]来着`,
    ),
    (pet, home, sentence, today) => {
      const span = spanOf(sentence)
      return span && span.last < today ? undefined : tellCourse(home, pet)
    },
  ],
  // "益生菌还在吃吗"
  [
    /(?:益生菌|鱼油|化毛膏|营养膏|保健品|维生素)[^，,。]{0,3}还在|还在[吃喂用][^，,。]{0,3}(?:益生菌|鱼油|化毛膏|营养膏|保健品|维生素)/,
    (pet, home) => tellLast(home, pet, { kind: 'health' }),
  ],
  // "年糕这阵子是不是喝水变少了": this week beside the month before.
  [
    /(?:是不是|有没有)[^，,。]{0,3}[吃喝][^，,。]{0,4}[多少]了/,
    (pet, home, sentence, today) =>
      compareDays(home, pet, mealIn(sentence), [
        { first: dayAfter(today, -7), last: dayAfter(today, -1) },
        { first: dayAfter(today, -37), last: dayAfter(today, -8) },
      ]),
  ],
  // "给我看看布丁都打过哪些针", "布丁的疫苗记录", "布丁打过猫三联没有"
  [
    new RegExp(
      `(?:疫苗|针)[^，,。\\s]{0,3}打[齐全]了?(?:没|吗|吧)|没打过(?:疫苗|针)(?:吧|吗)|第几针了|打[过了](?:几|哪些|什么|啥)[^，,。\\s]{0,4}[针苗]|它+[^，,。\\s]{0,2}(?:疫苗|免疫|接种|打针)的?(?:记录|情况)${SHOWN}|打[过了][^，,。\\s]{0,3}(?:三联|狂犬|疫苗)[^，,。\\s]{0,3}(?:没有?(?=$|[，,\\s?？])|吗|几针)|(?:三联|狂犬|疫苗)[^，,。\\s]{0,4}打[过了](?:没有?$|吗|几针)|上[次回]打的(?:是|哪)|它+打的(?:都?是)?(?:什么|啥|哪)[^，,。\\s]{0,2}[针苗]|(?:上|最近一)[次回]打针[^，,。]{0,2}${ASKS_WHEN}`,
    ),
    vaccinesOf,
  ],
  // "布丁去年得过什么病"
  [
    /[得生]过(?:什么|啥|哪些|几次)病/,
    (pet, home, sentence, today) =>
      [tellProfile('病史', pet, today), visitsOf(pet, home, sentence, today)].filter(Boolean).join('\n\n'),
  ],
  // "查一下年糕的病历", "布丁的看病记录", "年糕有没有去过医院"
  [
    new RegExp(
      `它+的?(?:(?:看病|就诊|就医|看医生|去医院)的?记录|病历)${SHOWN}|[去看]过(?:几[次回])?(?:医院|医生|兽医|病)(?:没|吗|几)|有没有[去看]过(?:医院|医生|兽医|病)|(?:看病|看医生|[去跑]医院)是?(?:因为|为了?|看)[^，,。]{0,2}(?:什么|啥|哪)`,
    ),
    visitsOf,
  ],
  // "上次体检是什么时候", "体检今年做了没有", "化验单上布丁肌酐多少来着"
  [
    new RegExp(
      `(?:上|最近一)[次回][^，,。\\s]{0,4}${VISIT}[^，,。]*(?:${ASKS_WHEN}|结果|说|咋样|怎么样|来着|多少)|${VISIT}(?:今年|去年)?(?:做[过了]|是${ASKS_WHEN}做的|是几号)(?:没|吗|来着|$)|${VISIT}过(?:没|吗)|抽过血|${VISIT}[^，,。]*来着`,
    ),
    (pet, home, { plain }) => {
      const sort = visitIn(plain)
      return sort && tellVisit(home, pet, sort, plain)
    },
  ],
  // "小黑上个月是不是换过猫粮", "咱家现在喂的是哪个牌子"
  [
    new RegExp(
      `(?:是不是|有没有|${ASKS_WHEN})[^，,。该]{0,2}换[过的了][^，,。]{0,3}粮|换过[^，,。]{0,3}粮(?:没|吗)|(?:上次|最近)换粮[是在]?(?:哪|几号|什么时候|啥时候)|${ASKS_WHEN}开始[吃喂](?!得|.*药)|[吃喂]的?(?:都?是)?(?:什么|哪个|啥)牌子(?!.*好)`,
    ),
    (pet, home, sentence) => tellFoods(home, pet, spanOf(sentence)),
  ],
  // "布丁一年要吃掉多少粮"
  [
    /(?:一年|它+[^，,。钱花]{0,2}[一每]个月)[^，,。钱花]{0,4}吃[^，,。钱花]{0,3}(?:多少(?!钱)|几斤|几公斤)/,
    (pet, home, { plain }) => tellUse(home, pet, /年/.test(plain) ? 365 : 30),
  ],
  // "小黑上次吃冻干是哪天", "小黑吃过三文鱼没有"
  [
    LAST_FOOD,
    (pet, home, sentence) => {
      const [, eaten, last] = LAST_FOOD.exec(sentence.plain)!
      const isFood = lookupsIn(sentence).every(({ things }) => things.every(({ kind }) => kind === 'eat'))
      const food = eaten && !sentence.marks.some(({ is }) => is === 'edible') ? undefined : (eaten ?? last)
      return food && isFood && !/[饭药饱完器碗盆]|东西/.test(food) ? tellLastFood(home, pet, food) : undefined
    },
  ],
  // "小黑一天平均吃多少克"
  [
    /平均[^，,。]{0,4}[吃喝][^，,。]{0,3}多少|[吃喝][^，,。]{0,3}平均/,
    (pet, home, sentence, today) => {
      const week = { first: dayAfter(today, -7), last: dayAfter(today, -1) }
      return tellDays(home, pet, { kind: mealIn(sentence) }, spanOf(sentence) ?? week)
    },
  ],
  // "布丁昨天比前天吃得多吗"
  [
    /[吃喝].*比|比.*[吃喝]/,
    (pet, home, sentence, today) => {
      const days = daysNamed(sentence.plain, today).toSorted((a, b) => a.at - b.at)
      const spans = days.map(({ span }) => span)
      return days.length === 2 ? compareDays(home, pet, mealIn(sentence), spans) : undefined
    },
  ],
  // "哪天布丁没吃饭"
  [
    /哪[几一些]*天[^，,。]{0,3}没[^，,。]{0,2}[吃喝]/,
    (pet, home, sentence) => tellMissing(home, pet, mealIn(sentence)),
  ],
  // "这两天的日记是不是都没人写"
  [
    /日记[^，,。]*没(?:有?人)?[写记]|日记[^，,。]*[写记]了没/,
    (pet, home, sentence, today) => tellKinds(home, pet, spanOf(sentence) ?? { first: today, last: today }),
  ],
  // "小黑平时几点吃饭", "布丁一般几点拉屎"
  [
    /(?:它+|猫|们|三只|仨|俩)(?:平时|平常|一般|通常|都是?)[^，,。]{0,3}(?:几点|什么时候|啥时候)[^，,。]{0,3}(?:吃(?!药|驱)|拉|尿|上厕所)/,
    (pet, home, { plain }) => tellHours(home, pet, /吃/.test(plain) ? 'eat' : 'pupuniao'),
  ],
  // "小黑上次打架是啥时候"
  [
    new RegExp(`^(?:我家)?它*(?:上|最近一|那)[次回][^，,。\\s]{2,3}(?:是|在)?${ASKS_WHEN}`),
    (pet, home, sentence, today) => {
      const isKind = lookupsIn(sentence).some(({ things }) => things.length)
      const sought = isKind ? undefined : soughtIn(sentence, false, today)
      const year = { first: dayAfter(today, -365), last: today }
      return sought?.words.length === 1 ? tellMentions(home, pet, sought, year) : undefined
    },
  ],
]

/** Asks what to do, and not what was. */
const ADVICE =
  /可以|能不能|能(?!算)[^，,。]*[吗不]|行[不吗]|好不|(?<!还)[要该][^，,。药]*[吗不]|要不要|该[^，,。]*了|应该|怎么[办弄喂给才]|咋[办弄]|(?<!因)为(?:什么|啥)|会不会|正常|合适|建议|需要|影响|丢|[不理]赔/
const OURS =
  /我们?家|我养|还在|小家伙|毛孩子|咱|来着|记录|病历|上[次回]|最近一次|今年|[三两]只|[他她它]们|现在|这药|打了几针|日记/

/** What the records of these pets say to a question that asks for just that. */
export function tellAsked(sentence: Sentence, text: string, pets: PetRow[], home: Home) {
  const { plain } = sentence
  if (ADVICE.test(plain) || asks(sentence, 'cost') || !(petsIn(text, pets).length || OURS.test(plain))) return
  const today = home.time.day(home.now)
  const all = pets.length ? pets : readPets(home)
  for (const [asked, tell] of questions) {
    const told = asked.test(plain) ? all.flatMap(pet => tell(pet, home, sentence, today) ?? []) : []
    if (told.length) return alike(told, all).join('\n\n')
  }
}
