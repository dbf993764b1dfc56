import type { RecordKind } from '../../api/diary'
import type { PetRow } from '../pets'
import { dayAfter } from '../core/time'
import { aboutFood, aboutMedicine, advices, advise, alert, openings, unknownFood, warn, type Advice } from './advice'
import { alarmIn } from './home/alarm'
import { tellCupboard } from './home/cupboard'
import { newest, tellCondition, tellDay, tellDays, tellLast, tellSign, tellWeight, type Home } from './home/diary'
import { tellMoney } from './home/money'
import { noteOn } from './home/notes'
import { tellProfile } from './home/profile'
import type { Told } from './manner'
import { dangerIn, graver, wondersAboutPoison, type Danger } from './sentence/danger'
import type { Span } from './sentence/days'
import type { Worry } from './sentence/marks'
import { petsIn } from './sentence/pets'
import { readSentence, type Sentence } from './sentence/read'
import { lookupsIn, type Lookup, type Thing } from './sentence/things'
import { normal } from './sentence/words/normal'
import { signs, type Sign } from './sentence/words/signs'
import type { Question } from './sentence/words/talk'
import { exactAnswer } from './questions'
import { heard, isClear, lookedUp } from './ways/heard'

export interface Asked {
  text: string
  /** What the same person asked before, the newest last. */
  before: string[]
  /** Those it can be about. */
  pets: PetRow[]
  /** The days of a report that belongs to it. */
  report?: Span
}

const WHERE_TO_NOTE = '我在这里记不了。切换到“智能录入”再说一遍，核对一下就能存。'
const courtesies: [RegExp, string][] = [
  [/^(?:你好|您好|嗨|哈喽|hi|hello|在吗|早上好|晚上好|早安|晚安)/i, '喵～我在呢。想问毛孩子的什么事？'],
  [
    /^(?![^]*(?:吗|呢|怎么|多少|为什么|几|算)).*(?:谢谢|多谢|辛苦了|太好了)|^好的?[。！!]*$/,
    '不客气喵，它们好好的就好。',
  ],
  [
    /去世|离世|喵星|(?:猫|它).{0,2}死了/,
    '抱抱你。它这一生有你陪着，一直被好好爱着。想它的时候，可以翻翻日志里的日子。',
  ],
  [/(?:^|帮|给).{0,8}记(?:一下|录一下|上|个|下)(?!.*(?:吗|什么|多少|[?？]))/, WHERE_TO_NOTE],
  [/提醒我/, '我还不会定提醒。在“我的”里点“提醒”，就能加上。'],
  [
    /你是谁|你叫什么|你会(?:做)?什么|你能(?:做|干|帮)|怎么用$/,
    '我是zor，一只会照顾猫的猫。\n\n- 翻日记：今天吃了多少、上次驱虫是哪天\n- 看家里：猫粮还有多少、什么快过期了、这个月花了多少\n- 出主意：不吃饭、拉肚子、多久洗一次澡\n\n拿不准的我会直说，急事请先去医院。',
  ],
]

/** "养一只猫一个月大概要多少开销" asks of no bill. */
const WOULD_COST = /(?:养|开销|开支).*(?:大概|一般|要|得|需)|(?:大概|一般|要|得|需).*(?:养|开销|开支)/

/** With a report at hand these mean its days; "这两天" is always now. */
const LATELY = /最近(?!一次|[\d一二两三四五六七八九十几半])|近来|这阵子|这段时间/g

/** What a question is about. "那年糕呢？" asks the same as before of somebody else. */
function understand({ text: said, before, pets, report }: Asked, home: Home) {
  const text = report ? said.replace(LATELY, '') : said
  const scene = { pets, usual: pets.slice(0, 3), now: home.now, time: home.time }
  const sentence = readSentence(text, scene)
  const short = /^那?.{1,12}呢[?？]?$/.test(text) && !sentence.marks.some(({ is }) => is === 'deed' || is === 'worry')
  const again = short ? before.findLast(each => !/呢[?？]?$/.test(each)) : undefined
  if (!again) return sentence
  const [named, others] = [petsIn(text, pets), petsIn(again, pets)]
  const rest = named.length ? others.reduce((said, { petname }) => said.replaceAll(petname, ''), again) : again
  return readSentence(`${text.replace(/^那|呢[?？]?$/g, '')}${rest}`, scene)
}

const asks = ({ marks }: Sentence, ...some: Question[]) =>
  marks.some(mark => mark.is === 'question' && some.includes(mark.question))
const worriesIn = ({ marks }: Sentence) => marks.flatMap(mark => (mark.is === 'worry' ? mark.worry : []))

/** What diary, cupboard and account book say about a question. */
export const recordsOn = (asked: Asked, home: Home) => lookUp(understand(asked, home), home, asked.report)

function lookUp(sentence: Sentence, home: Home, report?: Span) {
  const lookups = lookupsIn(sentence)
  if (asks(sentence, 'cost')) return tellMoney(sentence.text, home, lookups[0]?.span, lookedUp(sentence) === '查花费')
  // "家里猫粮还能撑几天"
  const stock = lookedUp(sentence) === '查家里' ? tellCupboard(`${sentence.plain}还有多少`, home) : undefined
  return tellCupboard(sentence.plain, home) ?? stock ?? fromDiaries(sentence, lookups, home, report)
}

/** In so few characters single words say it all, if they are known. */
const SHORT = 14

/** How a question can be taken; the next one counts where the first says nothing. */
function readingsOf(asked: Asked, home: Home): [Sentence, ...Sentence[]] {
  const sentence = understand(asked, home)
  const short = sentence.plain.length < SHORT && !lookedUp(sentence) && !isClear(sentence)
  const byWords = short || asksReport(sentence.plain, asked.report)
  return byWords ? [sentence, heard(sentence)] : [heard(sentence)]
}

/** Answers by rules, from what the host knows; nothing where it knows nothing. */
export function answer(asked: Asked, home: Home): Told | undefined {
  for (const sentence of readingsOf(asked, home)) {
    const told = answerTo(sentence, asked, home)
    if (told) return told
  }
}

function answerTo(sentence: Sentence, asked: Asked, home: Home): Told | undefined {
  const { pets, danger, alarm } = urgentIn(sentence, asked, home)
  const told =
    danger.urgency === 'calm'
      ? calmly(sentence, danger, pets, asked, home)
      : warn(danger, { home, pets, report: asked.report })
  if (!alarm) return told
  // Told already; the vet has to know it, too.
  if (told && graver(danger.urgency, alarm.urgency) === danger.urgency)
    return { ...told, notes: [alarm.said, ...(told.notes ?? [])] }
  // What can be done at home for something else would only hold them up.
  const { says = '', never = '', notes = [] } = told && (!danger.signs.length || alarm.urgency === 'today') ? told : {}
  const besides = danger.signs.length && says ? '这个也一起问问医生。' : ''
  return { ...alert(alarm), notes: [says, never, besides, ...notes] }
}

/** What can't wait: in what was said, and in the diaries of those whose health it is about. */
function urgentIn(sentence: Sentence, { text, pets: all, report }: Asked, home: Home) {
  const named = all.filter(pet => sentence.clauses.some(({ pets, guessed }) => !guessed && pets.includes(pet)))
  const pets = named.length ? named : all
  const danger = dangerIn(sentence, pets, home.time.day(home.now))
  const aboutHealth =
    danger.signs.length > 0 ||
    asksReport(sentence.plain, report) ||
    asksCondition(sentence.plain) ||
    lookupsIn(sentence).some(({ things }) => things.some(({ kind }) => bodily.has(kind)))
  const asksThings =
    asks(sentence, 'cost') ||
    courtesies.some(([pattern]) => pattern.test(text)) ||
    (!danger.signs.length && tellCupboard(sentence.plain, home) !== undefined)
  const alarms = aboutHealth && !asksThings ? pets.flatMap(pet => alarmIn(home, pet) ?? []) : []
  return { pets, danger, alarm: alarms.find(({ urgency }) => urgency === 'now') ?? alarms[0] }
}

const bodily = new Set<RecordKind>(['eat', 'drink', 'medication', 'pupuniao', 'treatment'])

/** With what any answer has to begin, whoever writes it; empty where nothing is urgent. */
export function openingFor(asked: Asked, home: Home) {
  const { danger, alarm } = urgentIn(readingsOf(asked, home)[0], asked, home)
  return openings[graver(danger.urgency, alarm?.urgency ?? 'calm')]
}

function calmly(sentence: Sentence, danger: Danger, pets: PetRow[], asked: Asked, home: Home): Told | undefined {
  const { plain, marks } = sentence
  const say = (says: string | undefined): Told | undefined => (says ? { urgency: 'calm', says } : undefined)
  const courtesy = courtesies.find(([pattern]) => pattern.test(asked.text))
  if (courtesy) return say(courtesy[1])
  if (isDue(sentence, pets, home)) return say(lookUp(sentence, home, asked.report))
  if (asks(sentence, 'cost'))
    return say((WOULD_COST.test(plain) && exactAnswer(asked.text)) || lookUp(sentence, home, asked.report))
  const worries = worriesIn(sentence)
  // Illness goes before habits, unless somebody only wonders whether it is one, or new food explains it.
  const rank = (worry: Worry) =>
    // A person who bleeds goes before any cat.
    worry === '被猫抓伤'
      ? -2
      : (worry in normal && !danger.signs.length) || worry === '换粮'
        ? -1
        : worry === '不舒服'
          ? 2
          : danger.signs.includes(worry as Sign)
            ? 0
            : 1
  const rankOf = ({ about }: Advice) => Math.min(...about.filter(worry => worries.includes(worry)).map(rank))
  /** Whoever says more of something means that; of signs, the table has the more telling first. */
  const sizeOf = ({ about }: Advice) =>
    Math.max(
      ...marks.map(mark => {
        if (mark.is !== 'worry' || !about.includes(mark.worry)) return 0
        const sign = danger.signs.indexOf(mark.worry as Sign)
        return sign < 0 ? mark.size : 1000 - sign
      }),
    )
  // What is known of a thing says more than that it's nothing.
  const known = worries.every(worry => worry === '没事') ? aboutFood(sentence, pets) : undefined
  if (known && worries.length) return known
  /** What is known of this pet, or of the people around it, says more than what is true of all. */
  function precise() {
    const named = petsIn(asked.text, pets).length > 0
    const isOwn =
      fitting.some(({ says, settled, diary }) => typeof says === 'function' || settled || diary === 'weight') &&
      (named || /多少|几克|多重/.test(plain))
    const isFood = marks.some(({ is }) => is === 'edible') && !/需要|必要|天天|每天|长期|影响/.test(plain)
    const isElsewhere =
      (named && marks.some(({ is }) => is === 'deed') && asks(sentence, 'when', 'done', 'what')) ||
      // What stands out there can't be left out.
      String(fitting[0]?.says).startsWith('**') ||
      marks.some(({ is }) => is === 'medicine') ||
      worries.some(worry => worry in normal || worry === '主人过敏' || worry === '被猫抓伤')
    return isOwn || isFood || isElsewhere || lookedUp(sentence) ? undefined : exactAnswer(asked.text)
  }
  const fitting = advices
    .filter(({ about }) => about.some(worry => worries.includes(worry)))
    .toSorted((a, b) => rankOf(a) - rankOf(b) || sizeOf(b) - sizeOf(a))
  const counsel = () => (fitting.length ? advise(fitting, { home, pets, report: asked.report }) : undefined)
  const wantsAdvice = asks(sentence, 'may', 'how', 'why', 'howOften') || FOOD_FOR.test(plain)
  const past =
    marks.some(mark => mark.is === 'turn' && mark.turn === 'past') || sentence.clauses.some(({ span }) => span)
  const wantsRecords = asks(sentence, 'when', 'howMuch', 'what', 'done') && past && !wantsAdvice
  const poisonous = marks.some(mark => mark.is === 'edible' && mark.verdict === 'poison')
  const exact = poisonous || danger.signs.length ? undefined : precise()
  if (exact) return say(exact)
  const harmlessFood = wondersAboutPoison.test(plain) && !poisonous && aboutFood(sentence, pets)
  if (harmlessFood) return harmlessFood
  if ((danger.signs.length || worries.some(worry => worry in normal)) && !poisonous && fitting.length) return counsel()
  const food = worries.includes('主人过敏') ? undefined : aboutFood(sentence, pets)
  if (food && poisonous) return food
  const medicine = wantsRecords ? undefined : aboutMedicine(sentence, worries.includes('喂药'))
  if (medicine) return say(medicine)
  if (food) return food
  if (wantsRecords) return say(lookUp(sentence, home, asked.report)) ?? counsel()
  // Neither what may be nor what has happened stands in a diary.
  const asksForFacts =
    asks(sentence, 'when', 'howMuch', 'what', 'done') ||
    !marks.some(({ is }) => is === 'deed') ||
    asksReport(plain, asked.report)
  const eats = marks.some(mark => mark.is === 'edible' || (mark.is === 'deed' && mark.kind === 'eat'))
  // Somebody tells what was done, as if it were to be written down.
  const tells =
    !marks.some(({ is }) => is === 'question') &&
    !/[吗呢嘛么不没?？]\s*$/.test(plain) &&
    marks.some(({ is }) => is === 'deed')
  return (
    counsel() ??
    (eats ? undefined : unknownFood(plain)) ??
    (tells ? say(WHERE_TO_NOTE) : undefined) ??
    // Whoever needs help isn't helped by what stands in a diary.
    (asksForFacts && !asks(sentence, 'how') && !FOOD_FOR.test(plain)
      ? say(lookUp(sentence, home, asked.report))
      : undefined)
  )
}

const NEXT = /下一?[次针回]|疫苗[^，,。]*到期|(?<!应)该.*了/
/** "下一针疫苗什么时候打": whoever has had one wants to know of theirs, and not when kittens start. */
const isDue = (sentence: Sentence, pets: PetRow[], home: Home) =>
  NEXT.test(sentence.plain) &&
  lookupsIn(sentence).some(({ things }) =>
    things.some(({ kind }) => kind in comesRound && pets.some(({ petid }) => newest(home, petid, kind).length)),
  )

/** "掉毛厉害吃点什么好" */
const FOOD_FOR = /[吃喂补]点?(?:什么|啥)[^，,。]{0,3}(?:好|管用)|该[吃喂]/

const condition = /身体|健康|状态|近况|总结|要注意的|记录.{0,6}正常/
const howItIs = /^(?:怎么样|咋样|好不好|还?好吗|如何)$/
/** "它最近怎么样" is about it, "今天天气怎么样" isn't. */
const asksCondition = (plain: string) =>
  condition.test(plain) ||
  howItIs.test(
    plain.replace(
      /它+|们|俩|仨|三只|猫咪?|最近|近来|这阵子|这段时间|[这上]个?[两几一]?[天周月]|星期|[今昨前]天|现在|\d+天|[一二三四五六七]天|过得|都|的|啊|呢|了|\s|[?？]/g,
      '',
    ),
  )

/** Whoever asks what a report says wants all of it, also "要不要去医院". */
const asksReport = (text: string, report?: Span) => report !== undefined && /报告|异常|注意|问题/.test(text)

/** "把半年的体重列一下" */
const LISTS = /列|每次|所有|全部|记录/
/** "饭量有没有比上礼拜少" */
const APPETITE = /(?:饭量|胃口|吃得?).*(?:比|多了|少了)|谁最能?吃/
/** "圣诞节那天我记了些什么" */
const WRITTEN = /(?:记|做|干|发生)了?(?:些|点|过)?(?:什么|啥)|都记了/

function fromDiaries(sentence: Sentence, lookups: Lookup[], home: Home, report?: Span) {
  const { plain } = sentence
  const whole = asksReport(plain, report)
  const looked = lookedUp(sentence)
  const sign = sentence.clauses
    .flatMap(({ marks }) => marks)
    .flatMap(mark => (mark.is === 'worry' && mark.worry in signs ? (mark.worry as Sign) : []))[0]
  const told = lookups.flatMap(({ pets, things: named, span = report }) => {
    const things = named.filter(({ kind }) => !whole || kind !== 'treatment')
    if (things.length && !pets.length)
      return '还没有宠物。在“我的”里点“我的宠物”，先添加一只吧。记上吃喝拉睡，我就能帮你翻日记了。'
    return pets.flatMap(pet => {
      const profile = tellProfile(plain, pet, home.time.day(home.now))
      if (profile) return profile
      const today = home.time.day(home.now)
      const since = span && /比/.test(plain) ? { first: span.first, last: today } : span
      if (looked === '查体重' && span && LISTS.test(plain)) return tellDays(home, pet, { kind: 'weight' }, span)
      if (looked === '查体重') return tellWeight(home, pet, since)
      if (things.some(({ kind }) => kind === 'eat') && APPETITE.test(plain)) return noteOn('appetite', home, pet)
      if (sign && ['查次数', '查厕所', '查上次'].includes(looked!)) return tellSign(home, pet, sign, span)
      if (!things.length && span?.first === span?.last && span && WRITTEN.test(plain))
        return tellDay(home, pet, span.first)
      if (!things.length)
        return whole || looked === '查近况' || asksCondition(plain) ? tellCondition(home, pet, span) : []
      return things.map(thing => tellThing(sentence, thing, home, pet, span))
    })
  })
  const kinds = new Set(lookups.flatMap(({ things }) => things.map(({ kind }) => kind)))
  const next = AGAIN.test(plain) ? [...kinds].flatMap(kind => comesRound[kind] ?? []) : []
  return told.length ? told.join('\n\n') + (told.length > 1 && next.length ? '\n\n' : '') + next.join('') : undefined
}

/** What comes round again, and how often. */
const comesRound: Partial<Record<RecordKind, string>> = {
  vaccinum: '加强针多数一年打一次，听医生的。',
  insectrepellent: '外驱每月一次，内驱三个月一次。',
}

const AGAIN = /下一?[次针回]|(?<!应)该|到期|还用/

/** "药喂过没有" wants to know of today. */
const whether = /[了过](?:没有?|吗|么|嘛)/

function tellThing(sentence: Sentence, thing: Thing, home: Home, pet: PetRow, asked?: Span) {
  const today = home.time.day(home.now)
  if (thing.kind === 'weight') return tellWeight(home, pet, asked)
  const given = thing.kind === 'medication' || thing.kind === 'health'
  const wonders = whether.test(sentence.plain)
  const span = asked ?? (wonders && given ? { first: today, last: today } : undefined)
  if (wonders && span?.first === span?.last && span) {
    const told = tellDays(home, pet, thing, span)
    return thing.kind === 'medication' ? `${told}没记不等于没喂：拿不准就别补，先问问家里人。` : told
  }
  // What happens every day is asked about today; anything else, about its last time.
  const daily = /^(?:eat|drink|pupuniao|playplay)$/.test(thing.kind)
  const often = /几[次回]|过(?:什么|啥|哪些)|哪些/.test(sentence.plain)
  if (!span && !daily && often) return tellDays(home, pet, thing, { first: dayAfter(today, -365), last: today })
  // "是不是该打了，好像是一月份" asks for no January.
  const next = comesRound[thing.kind] && AGAIN.test(sentence.plain)
  if (next || asks(sentence, 'when') || (!span && !daily)) return tellLast(home, pet, thing)
  return tellDays(home, pet, thing, span ?? { first: today, last: today })
}
