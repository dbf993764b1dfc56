import type { PetRow } from '../pets'
import { advices, type Advice } from './advice'
import { allergiesTo } from './advice/foods'
import { fears } from './home/own'
import { exactAnswer } from './questions'
import type { MarkOf, Worry } from './sentence/marks'
import { NUMBER } from './sentence/numbers'
import { petsIn } from './sentence/pets'
import { asks, type Sentence } from './sentence/read'
import { PRESCRIBED } from './sentence/words/medicines'
import { normal } from './sentence/words/normal'
import type { Sign } from './sentence/words/signs'
import { waysOf } from './ways'
import { isQuestion, lookedUp } from './ways/heard'

/** What an answer goes by first: the own records, a list, general advice, or the exact answer to just that question. */

export const SURELY = 0.8
export const NO_DOUBT = 0.9
/** So sure are only questions in nearly the words that are known. */
export const WORD_BY_WORD = 0.95
/** So sure is nothing. */
const NEVER = 1

export const HEAVY = new RegExp(`${NUMBER}\\s*多?\\s*(?:公斤|千克|kg|斤)`, 'i')

const sureOf = (worry: Worry, plain: string) =>
  waysOf(plain).reduce((sum, { label, sure }) => sum + (label.worries.includes(worry) ? sure : 0), 0)

/**
 * Nobody who is lovesick wants to hear how a cat is put to sleep, for a mere guess; nor does whoever says "今朝乖得勿得了"
 * want to be told what to do with an ill one.
 */
const isGuessed = ({ worry, size }: MarkOf<'worry'>, plain: string) =>
  (worry === '告别' && sureOf(worry, plain) <= 0.7) ||
  (worry === '不舒服' && size === plain.length && sureOf(worry, plain) < 0.5)

export const worriesIn = ({ plain, marks }: Sentence) =>
  marks.flatMap(mark => (mark.is === 'worry' && !isGuessed(mark, plain) ? mark.worry : []))

/** "我关了门，它嚎了一夜": a single word may tell of a cat in heat where the whole doesn't. */
function isMeant(worry: Worry, plain: string) {
  const way = waysOf(plain).find(({ label }) => label.worries.includes(worry))
  return !way || way.sure > 0.03
}

/** "打雷了，它钻我被窝里发抖": so may one sound ill. */
export function signsMeant(sentence: Sentence, signs: Sign[]) {
  const { kind } = waysOf(sentence.plain)[0]!.label
  const soundsIll = kind === 'ill' || kind === 'urgent'
  const worries = worriesIn(sentence)
  return signs.filter(
    sign => (soundsIll || isMeant(sign, sentence.plain)) && (sign !== '不舒服' || worries.includes(sign)),
  )
}

/** What fits, the most pressing first; of what is as pressing, what was told at more length. */
export function advicesFor(sentence: Sentence, signs: Sign[]) {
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
export const CERTAIN = 0.7

/** In so few characters single words say it all: "年糕打过几针疫苗". */
const BARE = 10
const EATS = /[吃喂喝舔啃嚼吞尝咬叼毒]/
const asksToEat = (plain: string) => waysOf(plain)[0]!.label.worries[0] === '能不能吃'
/** "家里养了鱼，它天天蹲缸边上看" and "黄瓜吓猫" ask of nothing to eat. */
export const isToEat = (plain: string) =>
  EATS.test(plain) || waysOf(plain).some(({ label, sure }) => label.worries[0] === '能不能吃' && sure > 0.2)
/** "一到饭点就盯着我们吃，谁受得了" wants nothing out of a diary. */
export const mayLookUp = (plain: string) => plain.length < BARE || chanceOfRecords(plain) > 0.1
const chanceOfRecords = (plain: string) =>
  waysOf(plain).reduce((sum, { label, sure }) => sum + (label.worries[0]!.startsWith('查') ? sure : 0), 0)

/** "昨天给谁梳毛了", "年糕今年打了几针疫苗" */
export const COUNTED =
  /^(?!.*(?:怎么|为什么|正常|算|可以|应该|合适|要不要|[吃拉吐尿].*能)).*(?:谁|[过了]几[次回顿趟针])/
/** What tells people how to look after their own scratch. */
const TENDS = /肥皂水|狂犬|破皮|流脓/

/** "你是公的还是母的" asks of no cat at home. */
export const TO_ZOR = /^(?:hi|hello|你好|嗨|喂)?[，,\s]*(?:zor|你)/i

/** "为什么三花都是母的", "每月存多少看病钱合适" */
const GENERALLY = /为什么|为啥|合适|图啥|图什么|区别|(?:怎么|咋)(?:知道|分得?清|分辨)/

/** "年糕上次打疫苗是几月", "布丁今天喝了多少", "谁更不爱喝水" */
const asksRecords = (sentence: Sentence, text: string, pets: PetRow[]) =>
  (lookedUp(sentence) !== undefined && !TO_ZOR.test(text) && !GENERALLY.test(text)) ||
  /(?:谁|哪[只个])[更最]/.test(sentence.plain) ||
  // "俩都绝育了，图啥呢" asks for none of it.
  (petsIn(text, pets).length > 0 &&
    chanceOfRecords(sentence.plain) > 0.25 &&
    (sentence.marks.some(({ is }) => is === 'deed') || sentence.clauses.some(({ span }) => span)) &&
    (asks(sentence, 'when', 'done', 'what', 'howMuch') || COUNTED.test(sentence.plain)))

/** "布丁几个月做绝育" was answered when she was, and "布丁该喝多少水" can be reckoned. */
export const asksOwn = (sentence: Sentence, text: string, pets: PetRow[]) =>
  asksRecords(sentence, text, pets) ||
  (petsIn(text, pets).length > 0 &&
    advicesFor(sentence, []).some(({ settled, says }) => settled || typeof says === 'function'))

/** What a text is about, if it says so by itself. */
function surelyAbout(plain: string, least: number) {
  const { label, sure } = waysOf(plain)[0]!
  return sure > least ? label.worries : undefined
}
export const isSurely = (plain: string) => surelyAbout(plain, 0.6) !== undefined
/** "新沙发上尿了两回，我快崩溃了" needs more than a hug. */
export function needsAdvice(plain: string) {
  const { label, sure } = waysOf(plain)[0]!
  return label.kind !== 'other' && label.worries[0] !== '告别' && sure > 0.5 && !/哈哈|笑/.test(plain)
}
const isNewFood = (plain: string) => surelyAbout(plain, 0.9)?.includes('换粮') === true

/** Lists know more of a poison, and in few words all of a food or a medicine: "猫能吃三文鱼吗". */
function isListed(sentence: Sentence, named: PetRow[]) {
  const { plain, marks } = sentence
  const isShort = plain.length < BARE
  const mayIt = asksToEat(plain) || asks(sentence, 'may')
  return (
    (isShort && isNewFood(plain)) ||
    marks.some(
      mark =>
        (mark.is === 'medicine' && isShort) ||
        (mark.is === 'edible' &&
          (isShort ||
            allergiesTo(mark.food, plain, named).length > 0 ||
            // "降压药是要吃一辈子吗" is asked of the cat's own.
            (mark.verdict === 'poison' && mayIt && !PRESCRIBED.test(mark.said)))),
    )
  )
}

/** "布丁要不要减肥" is told by her weight, and "布丁几个月做绝育" was answered when she was. */
const isReckoned = (plain: string, fitting: Advice[]) =>
  fitting.some(
    ({ about, says, settled, diary }) =>
      (settled || typeof says === 'function' || diary === 'weight') &&
      surelyAbout(plain, 0.5)?.some(worry => about.includes(worry as Worry)),
  )
const HOW_MUCH = /(?<!没)(?:多少|几)|多重/

/**
 * How likely the exact answer has to be, to go before what else is known. "这个月花了多少" is a matter for the account book,
 * whereas "懒人沙发老被猫尿" has an answer of its own, whatever is said in general to that.
 */
export function leastFor(sentence: Sentence, text: string, pets: PetRow[], signs: Sign[]) {
  const { plain, marks } = sentence
  const fitting = advicesFor(sentence, signs)
  const named = petsIn(text, pets)
  // "张着嘴愣在那，中毒了吗" wants to hear first that it's nothing.
  const isAfraid = /中毒|瘤|病/.test(plain)
  const isNothing = surelyAbout(plain, isAfraid ? 0.5 : 0.9)?.some(worry => worry in normal) === true
  if (isNothing && (isAfraid || !isQuestion(sentence))) return NEVER
  const isOwn = (named.length > 0 || HEAVY.test(plain)) && isReckoned(plain, fitting)
  if (isListed(sentence, named) || (isOwn && (HOW_MUCH.test(plain) || HEAVY.test(plain)))) return NEVER
  if (isOwn || standsOut(fitting[0]) || worriesIn(sentence).includes('被猫抓伤')) return WORD_BY_WORD
  // "开会时看见我家猫屁股了": a word of it may sound ill where the whole doesn't.
  const isIll = signs.some(sign => sureOf(sign, plain) > 0.5)
  const knowsMuch = asksRecords(sentence, text, pets) || isIll || marks.some(({ is }) => is === 'medicine')
  const knowsSome = asks(sentence, 'cost') || marks.some(({ is }) => is === 'edible')
  return Math.max(chanceOfRecords(plain), knowsMuch ? NO_DOUBT : knowsSome ? SURELY : CERTAIN)
}

/** What is told in bold can't be left out. */
const standsOut = (advice?: Advice) => String(advice?.says).startsWith('**')

/** More is known of this pet, or of the people around it, than what is true of all. */
export function knowsMore(sentence: Sentence, text: string, pets: PetRow[], fitting: Advice[]) {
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
    (standsOut(fitting[0]) && (fitting[0]!.about[0] !== '换粮' || isNewFood(plain))) ||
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
