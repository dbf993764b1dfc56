import { readPets, type PetRow } from '../pets'
import { aboutFood, aboutMedicine, advices, advise, unknownFood } from './advice'
import { courtesyFor, LISTENS, moodIn } from './courtesies'
import { whereToNote } from './elsewhere'
import type { Home } from './home/diary'
import { comparesPets } from './home/compare'
import { asPeople } from './home/humanAge'
import { asksReport, asksShop, countsDays, isDue, LISTS, lookUp, mustBuy } from './home/lookUp'
import { tellOwn } from './home/own'
import type { Told } from './manner'
import {
  advicesFor,
  CERTAIN,
  COUNTED,
  HEAVY,
  isSurely,
  isToEat,
  knowsMore,
  leastFor,
  mayLookUp,
  needsAdvice,
  NO_DOUBT,
  signsMeant,
  SURELY,
  TO_ZOR,
  worriesIn,
} from './precedence'
import { answerAboutApp, answerForWell, answerSmallTalk, exactAnswer, MAYBE, tellExactly } from './questions'
import { weightIn } from './records/events'
import { tendsOwnWound, wondersAboutPoison, type Danger } from './sentence/danger'
import type { Span } from './sentence/days'
import type { Worry } from './sentence/marks'
import { petsIn } from './sentence/pets'
import { asks, type Sentence } from './sentence/read'
import { unfoundedIn } from './sentence/unfounded'
import { normal } from './sentence/words/normal'
import { asksIn, isQuestion } from './ways/heard'

/** "养一只猫一个月大概要多少开销" asks of no bill. */
const WOULD_COST = /(?:养|开销|开支).*(?:大概|一般|要|得|需)|(?:大概|一般|要|得|需).*(?:养|开销|开支)/

/** "掉毛厉害吃点什么好" */
const FOOD_FOR = /[吃喂补]点?(?:什么|啥)[^，,。]{0,3}(?:好|管用)|该[吃喂]/

/** "一天吃80克干粮多不多", "这个体重一天该喂多少克" */
const ENOUGH = /[吃喂][^，,。]{0,4}\d+\s*(?:克|g)[^，,。]*(?:多不多|够不够|少不少|[多够少]吗)|体重.*[吃喂]多少/i

/** "想给小黑减点肥，每天喂多少克" */
const HOW_MUCH = /[一每]天(?:[该要得]|应该|到底)*喂(?:多少|几克)/

/** "布丁这个月是不是在发福", "小黑这体重超没超": what the number means. */
const TOO_HEAVY =
  /^(?!.*(?:会|绝育|怎么|为什么|疫苗)).*(?:发福|发胖|超重|超没超|算[^，,。]{0,2}胖|胖不胖|体重[^，,。]{0,4}(?:超|标准|正常|合适|达标))/

/** "上次那家医院态度太差了", "给猫花钱老公总念叨我" want nothing out of a diary; "12月账单" does. */
const FACTS =
  /[几多哪啥谁吗呢嘛么没不吧?？怎咋查翻列算加报念讲捋理]|看(?!病|医)|什么|总结|统计|记录|账单|明细|开销|情况|状态|近况|来着|告诉|是不是|还是|上[次回][^，,。]{2,6}$/
const BRIEF = 11
/** "他不是早绝育了吗" knows it, and "怎么今天这么乖" asks nothing. */
const KNOWS = /不是早[^，,。]{0,5}[了过]吗|怎么[^，,。]{0,3}[这那]么/
const wantsFacts = (plain: string) =>
  !KNOWS.test(plain) && (FACTS.test(plain) || (plain.length < BRIEF && !/[了过好真太]/.test(plain)))

/** "我妈天天给他喂火腿肠，猫粮吃几顿合适": the story around a question isn't what it's about. */
function withoutStory(text: string, least: number) {
  const pieces = text.split(/[，,。；;！!\s]+/).filter(Boolean)
  const [asked = '', ...others] = pieces.filter(asksIn)
  // "怎么让他别那么怕" doesn't say of what.
  const isWhole = pieces.length > 1 && !others.length && asked.length > 7 && !/[那这][么样]|让[他她它]/.test(asked)
  return isWhole ? tellExactly(asked, least) : undefined
}

const say = (says: string | undefined): Told | undefined => (says ? { urgency: 'calm', says } : undefined)

/** Answers what can wait: with what is exact before what is general, and with a diary where only that knows. */
export function calmly(
  sentence: Sentence,
  danger: Danger,
  pets: PetRow[],
  { text, report }: { text: string; report?: Span },
  home: Home,
): Told | undefined {
  const { plain, marks } = sentence
  const signs = signsMeant(sentence, danger.signs)
  // "怎么记它今天吃了多少" wants nothing out of the diary.
  const isOwn = comparesPets(plain) || (isDue(sentence, pets, home) && !/提醒|通知|设/.test(plain))
  const aboutApp = report || isOwn ? undefined : answerAboutApp(text)
  if (aboutApp) return say(aboutApp)
  const records = () => (report || wantsFacts(plain) ? say(lookUp(sentence, home, report)) : undefined)
  const facts = () => (report || mayLookUp(plain) ? records() : undefined)
  const least = report ? 1 : leastFor(sentence, text, pets, signs)
  const certain = tellExactly(text, Math.max(least, NO_DOUBT))
  const courtesy =
    // "小外孙问老猫去哪了，老猫前天死了" needs more than kind words.
    (certain && !certain.includes('喵') ? undefined : courtesyFor(text)) ??
    asPeople(plain, text, pets, home) ??
    whereToNote(text, readPets(home), home)
  if (courtesy) return say(courtesy)
  const asksNothing = !report && !signs.length && !isQuestion(sentence)
  // "药片塞进去又吐出来，我跟她都累了" needs more than a hug.
  const listens = worriesIn(sentence).some(worry => worry !== '告别') ? undefined : (moodIn(text) ?? LISTENS)
  const chat = asksNothing ? answerSmallTalk(text, listens) : undefined
  if (chat) return say(chat)
  if (isDue(sentence, pets, home) || countsDays(sentence) || mustBuy(sentence) || asksShop(sentence)) return records()
  // "十斤多的公猫一天喂多少"
  const [heavy] = HEAVY.exec(plain) ?? []
  const kilograms = heavy ? weightIn(heavy) : undefined
  const on = (worry: Worry) =>
    advise(
      advices.filter(({ about }) => about.includes(worry)),
      { home, pets, report, kilograms: worry === '食量' ? kilograms : undefined },
    )
  if (TOO_HEAVY.test(plain) && petsIn(text, pets).length && !signs.length) return on('减肥')
  if (certain && TO_ZOR.test(text)) return say(certain)
  const own = tellOwn(sentence, text, pets, home)
  if (own) return own === 'records' ? records() : say(own)
  const known =
    tellExactly(text, least) ?? (exactAnswer(text) ? undefined : withoutStory(text, Math.max(least, SURELY)))
  if (known) return say(known)
  // "体检才99，便宜得我心慌，能去吗" wants no price.
  if (asks(sentence, 'cost')) {
    const wondersMore = WOULD_COST.test(plain) || asks(sentence, 'may')
    return (wondersMore ? say(tellExactly(text)) : undefined) ?? records()
  }

  const isForOne = HOW_MUCH.test(plain) && petsIn(text, pets).length === 1
  if ((isForOne || ENOUGH.test(plain)) && !signs.length) return on('食量')

  const worries = worriesIn(sentence)
  const isForPeople = tendsOwnWound(plain)
  const food = isForPeople ? undefined : aboutFood(sentence, pets)
  // What is known of a thing says more than that it's nothing.
  if (food && worries.length && worries.every(worry => worry === '没事')) return food
  const fitting = advicesFor(sentence, signs)
  const whom = { home, pets, report, kilograms: worries.includes('食量') ? kilograms : undefined }
  const counsel = () => (fitting.length ? advise(fitting, whom) : undefined)
  const isPoison = !isForPeople && marks.some(mark => mark.is === 'edible' && mark.verdict === 'poison')
  if (!isPoison) {
    const isIll = signs.length > 0
    const isKnown =
      asksReport(plain, report) || knowsMore(sentence, text, pets, fitting) || (isIll && !isQuestion(sentence))
    const exact = () =>
      isIll
        ? // How to prevent an emergency is told with what to do in one.
          tellExactly(text, fitting[0]?.ahead ? NO_DOUBT : SURELY)
        : // "复查回来了，石头没了" asks for nothing.
          (tellExactly(text, isQuestion(sentence) ? undefined : CERTAIN) ?? withoutStory(text, SURELY))
    // What is over and healed needs no advice for the ill.
    const over: Worry[] = unfoundedIn(plain)
    const isOver = worries.some(worry => over.includes(worry))
    const exactly = (isOver ? answerForWell(text) : undefined) ?? (isKnown ? undefined : exact())
    if (exactly) return say(exactly)
    // A question that might be about anything is rather the one it comes near to.
    const near =
      isIll || isKnown || !isQuestion(sentence) || isSurely(plain) || unknownFood(plain)
        ? undefined
        : tellExactly(text, MAYBE)
    if (near) return say(near)
    // "孩子哭着跟布丁告别，布丁打了个哈欠，哈哈" wants no advice.
    const mood =
      isIll || isQuestion(sentence) || needsAdvice(plain) || worries.some(worry => worry in normal)
        ? undefined
        : moodIn(text)
    if (mood) return say(mood)
    if (food && wondersAboutPoison.test(plain)) return food
    if ((isIll || worries.some(worry => worry in normal)) && fitting.length) return counsel()
  }
  const isFood =
    food &&
    !worries.includes('主人过敏') &&
    (isPoison || isToEat(plain) || marks.some(({ is, at }) => is === 'edible' && at === 0))
  if (isFood && isPoison) return food

  const wantsAdvice = asks(sentence, 'may', 'how', 'why', 'howOften') || FOOD_FOR.test(plain)
  const past =
    marks.some(mark => mark.is === 'turn' && mark.turn === 'past') || sentence.clauses.some(({ span }) => span)
  const wantsRecords =
    (asks(sentence, 'when', 'howMuch', 'what', 'done') || COUNTED.test(plain)) && past && !wantsAdvice
  const medicine = wantsRecords ? undefined : aboutMedicine(sentence, worries.includes('喂药'))
  if (medicine) return say(medicine)
  if (isFood) return food
  return (
    (wantsRecords ? (facts() ?? counsel()) : (counsel() ?? otherwise(sentence, facts, report))) ??
    say(tellExactly(text, MAYBE))
  )
}

/** What is left where no advice fits. */
function otherwise(sentence: Sentence, records: () => Told | undefined, report?: Span) {
  const { plain, marks } = sentence
  const hasDeed = marks.some(({ is }) => is === 'deed')
  const eats = marks.some(mark => mark.is === 'edible' || (mark.is === 'deed' && mark.kind === 'eat'))
  const unknown = eats ? undefined : unknownFood(plain)
  if (unknown) return unknown
  // Neither what may be nor what has happened stands in a diary, and whoever needs help isn't helped by it.
  const asksForFacts =
    LISTS.test(plain) || asks(sentence, 'when', 'howMuch', 'what', 'done') || !hasDeed || asksReport(plain, report)
  return asksForFacts && !asks(sentence, 'how') && !FOOD_FOR.test(plain) ? records() : undefined
}
