import { readPets, type PetRow } from '../pets'
import { aboutFood, aboutMedicine, advices, advise, unknownFood, type Advice } from './advice'
import { courtesyFor, moodIn } from './courtesies'
import { whereToNote } from './elsewhere'
import type { Home } from './home/diary'
import { asPeople } from './home/humanAge'
import { asksReport, asksShop, countsDays, isDue, LISTS, lookUp, mustBuy } from './home/lookUp'
import { fears, tellOwn } from './home/own'
import type { Told } from './manner'
import { answerForWell, exactAnswer, MAYBE, tellExactly } from './questions'
import { weightIn } from './records/events'
import { tendsOwnWound, wondersAboutPoison, type Danger } from './sentence/danger'
import type { Span } from './sentence/days'
import type { Worry } from './sentence/marks'
import { NUMBER } from './sentence/numbers'
import { petsIn } from './sentence/pets'
import { asks, type Sentence } from './sentence/read'
import { unfoundedIn } from './sentence/unfounded'
import { normal } from './sentence/words/normal'
import type { Sign } from './sentence/words/signs'
import { waysOf } from './ways'
import { asksIn, isQuestion, lookedUp } from './ways/heard'

/** "养一只猫一个月大概要多少开销" asks of no bill. */
const WOULD_COST = /(?:养|开销|开支).*(?:大概|一般|要|得|需)|(?:大概|一般|要|得|需).*(?:养|开销|开支)/

/** "掉毛厉害吃点什么好" */
const FOOD_FOR = /[吃喂补]点?(?:什么|啥)[^，,。]{0,3}(?:好|管用)|该[吃喂]/

/** "一天吃80克干粮多不多" */
const ENOUGH = /[吃喂][^，,。]{0,4}\d+\s*(?:克|g)[^，,。]*(?:多不多|够不够|少不少|[多够少]吗)/i

/** "布丁这个月是不是在发福", "小黑这体重超没超": what the number means. */
const TOO_HEAVY =
  /^(?!.*(?:会|绝育|怎么|为什么|疫苗)).*(?:发福|发胖|超重|超没超|体重[^，,。]{0,4}(?:超|标准|正常|合适|达标))/

const SURELY = 0.8
const NO_DOUBT = 0.9

const HEAVY = new RegExp(`${NUMBER}\\s*多?\\s*(?:公斤|千克|kg|斤)`, 'i')

/** Nobody who is lovesick wants to hear how a cat is put to sleep, for a mere guess. */
const isGuessed = (worry: Worry, plain: string) =>
  worry === '告别' && !waysOf(plain).some(({ label, sure }) => label.worries.includes(worry) && sure > 0.7)

const worriesIn = ({ plain, marks }: Sentence) =>
  marks.flatMap(mark => (mark.is === 'worry' && !isGuessed(mark.worry, plain) ? mark.worry : []))

/** "我关了门，它嚎了一夜": a single word may tell of a cat in heat where the whole doesn't. */
function isMeant(worry: Worry, plain: string) {
  const way = waysOf(plain).find(({ label }) => label.worries.includes(worry))
  return !way || way.sure > 0.03
}

/** What fits, the most pressing first; of what is as pressing, what was told at more length. */
function advicesFor(sentence: Sentence, signs: Sign[]) {
  const worries = worriesIn(sentence)
  // Illness goes before habits, unless somebody only wonders whether it is one, or new food explains it.
  function rank(worry: Worry) {
    // A person who bleeds goes before any cat.
    if (worry === '被猫抓伤') return -2
    if ((worry in normal && !signs.length && isMeant(worry, sentence.plain)) || worry === '换粮') return -1
    if (worry === '不舒服') return 2
    return signs.includes(worry as Sign) ? 0 : 1
  }
  const rankOf = ({ about }: Advice) => Math.min(...about.filter(worry => worries.includes(worry)).map(rank))
  /** Whoever says more of something means that; of signs, the table has the more telling first. */
  const sizeOf = ({ about }: Advice) =>
    Math.max(
      ...sentence.marks.map(mark => {
        if (mark.is !== 'worry' || !about.includes(mark.worry)) return 0
        const sign = signs.indexOf(mark.worry as Sign)
        return sign < 0 ? mark.size : 1000 - sign
      }),
    )
  return advices
    .filter(({ about }) => about.some(worry => worries.includes(worry)))
    .toSorted((a, b) => rankOf(a) - rankOf(b) || sizeOf(b) - sizeOf(a))
}

/** So sure, the exact answer counts more than a guess of what is normal. */
const CERTAIN = 0.7

/** In so few characters single words say it all: "年糕打过几针疫苗". */
const BARE = 10
const EATS = /[吃喂喝舔啃嚼吞尝咬叼毒]/
/** "家里养了鱼，它天天蹲缸边上看" and "黄瓜吓猫" ask of nothing to eat. */
const isToEat = (plain: string) =>
  EATS.test(plain) || waysOf(plain).some(({ label, sure }) => label.worries[0] === '能不能吃' && sure > 0.2)
/** "一到饭点就盯着我们吃，谁受得了" wants nothing out of a diary. */
const mayLookUp = (plain: string) => plain.length < BARE || looksUp(plain) > 0.1
const looksUp = (plain: string) =>
  waysOf(plain).reduce((sum, { label, sure }) => sum + (label.worries[0]!.startsWith('查') ? sure : 0), 0)

/** "昨天给谁梳毛了", "年糕今年打了几针疫苗" */
const COUNTED = /^(?!.*(?:怎么|为什么|正常|算|可以|应该|合适|要不要|[吃拉吐尿].*能)).*(?:谁|[过了]几[次回顿趟针])/
/** What tells people how to look after their own scratch. */
const TENDS = /肥皂水|狂犬|破皮|流脓/

/** "你是公的还是母的" asks of no cat at home. */
const TO_ZOR = /^(?:hi|hello|你好|嗨|喂)?[，,\s]*(?:zor|你)/i

/** "年糕上次打疫苗是几月", "布丁今天喝了多少", "谁更不爱喝水" */
const asksRecords = (sentence: Sentence, text: string, pets: PetRow[]) =>
  (lookedUp(sentence) !== undefined && !TO_ZOR.test(text)) ||
  /(?:谁|哪[只个])[更最]/.test(sentence.plain) ||
  // "俩都绝育了，图啥呢" asks for none of it.
  (petsIn(text, pets).length > 0 &&
    looksUp(sentence.plain) > 0.25 &&
    (sentence.marks.some(({ is }) => is === 'deed') || sentence.clauses.some(({ span }) => span)) &&
    (asks(sentence, 'when', 'done', 'what', 'howMuch') || COUNTED.test(sentence.plain)))

/** "布丁几个月做绝育" was answered when she was, and "布丁该喝多少水" can be reckoned. */
export const asksOwn = (sentence: Sentence, text: string, pets: PetRow[]) =>
  asksRecords(sentence, text, pets) ||
  (petsIn(text, pets).length > 0 &&
    advicesFor(sentence, []).some(({ settled, says }) => settled || typeof says === 'function'))

/** Whether a text says by itself what it's about, and whether that's the one. */
function isSurely(plain: string, worry?: Worry) {
  const { label, sure } = waysOf(plain)[0]!
  return worry ? sure > 0.9 && label.worries.includes(worry) : sure > 0.6
}
/** "张着嘴愣在那，中毒了吗" wants to hear first that it's nothing. */
const FEARS = /中毒|瘤|病/
function isSurelyNormal(plain: string) {
  const { label, sure } = waysOf(plain)[0]!
  return sure > 0.5 && label.worries.some(worry => worry in normal)
}

/** Lists know more of a price, a poison, a medicine and a weight, and in few words all of a food: "猫能吃三文鱼吗". */
const isListed = (sentence: Sentence) =>
  asks(sentence, 'cost') ||
  isSurely(sentence.plain, '换粮') ||
  HEAVY.test(sentence.plain) ||
  (FEARS.test(sentence.plain) && isSurelyNormal(sentence.plain)) ||
  sentence.marks.some(
    mark =>
      mark.is === 'medicine' ||
      (mark.is === 'edible' && (sentence.plain.length < BARE || (mark.verdict === 'poison' && asks(sentence, 'may')))),
  )

/** More is known of this pet, or of the people around it, than what is true of all. */
function knowsMore(sentence: Sentence, text: string, pets: PetRow[], fitting: Advice[]) {
  const { plain, marks } = sentence
  const named = petsIn(text, pets).length > 0
  const isOwn = fitting.some(({ settled, diary }) => settled || diary === 'weight')
  // "年糕只喝水龙头的水" asks not how much she needs.
  const isReckoned = fitting.some(({ says }) => typeof says === 'function') && !exactAnswer(text, SURELY)
  const isFood =
    marks.some(({ is }) => is === 'edible') &&
    isToEat(plain) &&
    !worriesIn(sentence).includes('大病') &&
    !/需要|必要|天天|每天|长期|影响/.test(plain)
  return (
    ((isOwn || isReckoned) && named) ||
    (fitting.some(({ says, diary }) => typeof says === 'function' || diary === 'weight') &&
      /多少|几克|多重/.test(plain)) ||
    isFood ||
    asksRecords(sentence, text, pets) ||
    // What stands out there can't be left out.
    (String(fitting[0]?.says).startsWith('**') && (fitting[0]!.about[0] !== '换粮' || isSurely(plain, '换粮'))) ||
    marks.some(({ is }) => is === 'medicine') ||
    // "打过狂犬疫苗，又被抓了还要补吗" has its own answer, which says as well when to see a doctor.
    (worriesIn(sentence).includes('被猫抓伤') && !TENDS.test(exactAnswer(text, NO_DOUBT) ?? '')) ||
    (worriesIn(sentence).includes('主人过敏') && !exactAnswer(text, SURELY)) ||
    (worriesIn(sentence).some(worry => worry in normal && isMeant(worry, plain)) &&
      (fears(plain) || !exactAnswer(text, CERTAIN))) ||
    // "小黑今天怎么不吃饭": that may be anything, and his diary tells more.
    ((named || /今天|突然/.test(plain)) && worriesIn(sentence).some(worry => worry === '不吃' || worry === '没精神')) ||
    // "小黑最近吃得正常不", "年糕该打什么针了"
    (named && /(?:最近|这阵子|这几天|记的).*正常|(?<!应)该.*了/.test(plain)) ||
    (sentence.clauses.some(({ span }) => span) && COUNTED.test(plain))
  )
}

/** "我妈天天给他喂火腿肠，猫粮吃几顿合适": the story before a question isn't what it's about. */
function afterStory(text: string) {
  const [last = '', ...before] = text
    .split(/[，,。；;！!\s]+/)
    .filter(Boolean)
    .toReversed()
  // "怎么让他别那么怕" doesn't say of what.
  const isStory = before.length > 0 && !before.some(asksIn) && !/[那这][么样]|让[他她它]/.test(last)
  return isStory && asksIn(last) && last.length > 7 ? tellExactly(last, SURELY) : undefined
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
  const records = () => say(lookUp(sentence, home, report))
  const facts = () => (report || mayLookUp(plain) ? records() : undefined)
  const certain =
    report || danger.signs.length || !isQuestion(sentence) || asksOwn(sentence, text, pets) || isListed(sentence)
      ? undefined
      : tellExactly(text, NO_DOUBT)
  const courtesy =
    courtesyFor(text) ??
    asPeople(plain, text, pets, home) ??
    (certain ? undefined : whereToNote(text, readPets(home), home))
  if (courtesy) return say(courtesy)
  if (isDue(sentence, pets, home) || countsDays(sentence) || mustBuy(sentence) || asksShop(sentence)) return records()
  const on = (worry: Worry) =>
    advise(
      advices.filter(({ about }) => about.includes(worry)),
      { home, pets, report },
    )
  if (TOO_HEAVY.test(plain) && petsIn(text, pets).length && !danger.signs.length) return on('减肥')
  if (certain && TO_ZOR.test(text)) return say(certain)
  const own = tellOwn(sentence, text, pets, home)
  if (own) return own === 'records' ? records() : say(own)
  if (certain) return say(certain)
  // "体检才99，便宜得我心慌，能去吗" wants no price.
  if (asks(sentence, 'cost')) {
    const wondersMore = WOULD_COST.test(plain) || asks(sentence, 'may')
    return (wondersMore ? say(tellExactly(text)) : undefined) ?? records()
  }

  if (ENOUGH.test(plain) && !danger.signs.length) return on('食量')

  const worries = worriesIn(sentence)
  const isForPeople = tendsOwnWound(plain)
  const food = isForPeople ? undefined : aboutFood(sentence, pets)
  // What is known of a thing says more than that it's nothing.
  if (food && worries.length && worries.every(worry => worry === '没事')) return food
  const fitting = advicesFor(sentence, danger.signs)
  // "十斤多的公猫一天喂多少"
  const [heavy] = (worries.includes('食量') && HEAVY.exec(plain)) || []
  const whom = { home, pets, report, kilograms: heavy ? weightIn(heavy) : undefined }
  const counsel = () => (fitting.length ? advise(fitting, whom) : undefined)
  const isPoison = !isForPeople && marks.some(mark => mark.is === 'edible' && mark.verdict === 'poison')
  if (!isPoison) {
    const isIll = danger.signs.length > 0
    const isKnown =
      asksReport(plain, report) || knowsMore(sentence, text, pets, fitting) || (isIll && !isQuestion(sentence))
    const exact = () =>
      isIll
        ? // How to prevent an emergency is told with what to do in one.
          tellExactly(text, fitting[0]?.ahead ? NO_DOUBT : SURELY)
        : // "复查回来了，石头没了" asks for nothing.
          (tellExactly(text, isQuestion(sentence) ? undefined : CERTAIN) ?? afterStory(text))
    // What is over and healed needs no advice for the ill.
    const over: Worry[] = unfoundedIn(plain)
    const isOver = worries.some(worry => over.includes(worry))
    const known = (isOver ? answerForWell(text) : undefined) ?? (isKnown ? undefined : exact())
    if (known) return say(known)
    // A question that might be about anything is rather the one it comes near to.
    const near =
      isIll || isKnown || !isQuestion(sentence) || isSurely(plain) || unknownFood(plain)
        ? undefined
        : tellExactly(text, MAYBE)
    if (near) return say(near)
    // "孩子哭着跟布丁告别，布丁打了个哈欠，哈哈" wants no advice.
    const mood = isIll || isQuestion(sentence) || worries.some(worry => worry in normal) ? undefined : moodIn(text)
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
