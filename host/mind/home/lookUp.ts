/*
 * Finds the answer to a question in the records of a household. lookUp tries the sources in a
 * fixed order: shop remarks, money, the cupboard, then the diaries, and the first that has
 * something to say wins. For the diaries, fromDiaries goes through the pets and spans read from
 * the sentence and picks one kind of answer for each pet, while tellThing decides whether a named
 * thing is asked about today, its last time, its next time or a longer span. Patterns overlap, so
 * the order of the tests is part of the meaning. isDue separately judges whether a question is
 * about a pet's next round.
 */
import { dayAfter } from '../../core/time'
import type { PetRow } from '../../pets'
import type { Span } from '../sentence/days'
import { asks, type Sentence } from '../sentence/read'
import { lookupsIn, type Lookup, type Thing } from '../sentence/things'
import { signs, type Sign } from '../sentence/words/signs'
import { lookedUp } from '../ways/heard'
import { tellCupboard } from './cupboard'
import {
  newest,
  tellCondition,
  tellDay,
  tellDays,
  tellKinds,
  tellLast,
  tellExtreme,
  judgeLitter,
  tellFirstWeight,
  tellLastSign,
  tellSign,
  tellWeight,
  type Home,
} from './diary'
import { alike } from './alike'
import { EVER } from './days'
import { comesRound, roundOf, tellDue } from './due'
import { isRecorded } from './mentions'
import { tellMoney } from './money'
import { noteOn } from './notes'
import { tellProfile } from './profile'

/** "布丁驱虫到期没" asks for no package. */
const EXPIRES = /(?:疫苗|狂犬|三联|[内外]驱|驱虫(?![药片滴]))[^，,。]*(?:到期|快到了?[吗吧?？]*$|到时间|到日子)/
/** "猫砂盆多久没刷了", "布丁洗完澡几天了", "从上次驱虫到今天多少天了" */
export const SINCE =
  /^(?!.*(?:能|可以|要|会|该|正常|怎么|医院)).*(?:(?:多久|几天|多少天|好久|多长时间)没|[完过][^，,。]{0,3}(?:几天|多少天|多久)了|[剪洗刷]了有[^，,。]{1,4}[天周月][了没吗]|[剪洗刷换驱]了(?:多久|几天|多少天|几个?月)了|上[次回][^，,。]{0,6}到(?:今天|现在))/
/** "一个月吃掉多少罐头" asks for no money. */
const USES = /^(?!.*[钱花块费贵]).*[吃喝用]掉/

/** "一个月吃掉多少罐头" is told by the last one. */
const A_MONTH = /(?<![\d上下这前后第])[一每]个?月(?!大|龄|的).*(?:多少|几)/
/** "小黑一个星期大概拉几次" */
const A_WEEK = /(?<![\d上下这前后第])[一每]个?(?:周|星期|礼拜).*(?:多少|几)/
/** "哪家店买的猫砂便宜来着" */
export const asksShop = ({ plain }: Sentence) => /(?:哪里|哪儿|哪|哪家店?|哪个店|什么店|谁家)买的/.test(plain)

/** What diary, cupboard and account book say about a question. */
export function lookUp(sentence: Sentence, home: Home, report?: Span) {
  // Only a remark may tell the shop.
  if (asksShop(sentence))
    return `店名没有单独记，只看得到备注。${tellMoney(`上次${sentence.text}`, home, undefined, true)}`
  const lookups = lookupsIn(sentence)
  // Questions of cost end here, before cupboard and diary are tried. Those about using things up
  // are let through, as they ask for amounts.
  if (asks(sentence, 'cost') && !USES.test(sentence.plain))
    return tellMoney(
      sentence.text,
      home,
      lookups[0]?.span,
      lookedUp(sentence) === '查花费' || /省了|上[次回]|最贵的?一?[次笔]/.test(sentence.plain),
    )
  // "家里猫粮还能撑几天"
  const stock =
    (lookedUp(sentence) === '查家里' && !EXPIRES.test(sentence.plain)) || mustBuy(sentence)
      ? tellCupboard(`${sentence.plain}还有多少`, home)
      : undefined
  // "Is the vaccine due" and "how long since" may name something that is also kept in the
  // cupboard, yet the answer stands in the diary.
  const isThing = !EXPIRES.test(sentence.plain) && !SINCE.test(sentence.plain)
  // Each ?? goes on only when the source before it returned null or undefined, so a source must
  // not return an empty text for "nothing found".
  return (
    (isThing ? tellCupboard(sentence.plain, home) : undefined) ?? stock ?? fromDiaries(sentence, lookups, home, report)
  )
}

/** Some days or other until now; "这两天" is always now. */
export const LATELY = /最近(?!一次|[\d一二两三四五六七八九十几半])|近来|这阵子|这段时间/g

const condition = /身体|健康|状态|近况|总结|[捋理]一[捋理下]|梳理|要注意的|记录.{0,6}正常|都好着|都没事吧/
/**
 * Anchored at both ends, so it fits only when nothing else is left after pets, times and particles
 * are removed. "它最近怎么样" leaves "怎么样" and fits; "今天天气怎么样" leaves "天气怎么样" and doesn't.
 */
const howItIs = /^(?:怎么样|咋样|好不好|还?好吗|如何)$/
/** "它最近怎么样" is about it, "今天天气怎么样" isn't. */
export const asksCondition = (plain: string) =>
  condition.test(plain) ||
  howItIs.test(
    plain.replace(
      /它+|们|俩|仨|三只|猫咪?|最近|近来|这阵子|这段时间|[这上]个?[两几一]?[天周月]|星期|[今昨前]天|现在|\d+天|[一二三四五六七]天|过得|都|的|啊|呢|了|\s|[?？]/g,
      '',
    ),
  )

/** Whoever asks what a report says wants all of it, also "要不要去医院". */
export const asksReport = (text: string, report?: Span) => report !== undefined && /报告|异常|注意|问题/.test(text)

/** "把半年的体重列一下" */
export const LISTS = /列|每次|所有|全部|记录/
/** "今天出去玩了一天，猫喂过没有" */
const PEOPLE_PLAY = /(?:出去|出门|我们?|回来)[^，,。它猫]{0,3}玩/
/** "布丁最重的时候多重" */
const EXTREME = /最[重胖轻瘦](?:的|是|时)|哪天[^，,。]{0,4}最[重胖轻瘦]/
/** "年糕最近一次拉肚子是几号" */
const LAST_TIME = /(?:上|最近一|最后一)[次回][^，,。]*(?:时候|哪天|几[号月]|多久)/
/** "年糕第一次称多重", "布丁刚来的时候几斤" */
const AT_FIRST = /第一次称|最[早初开]|刚[来到接抱](?!.*[比多少重])|小时候/
/** "布丁比刚来的时候重了多少" */
const SINCE_FIRST = /[比跟和](?:刚[来到接抱]|小时候|第一次称|最[早初开])/
/** "饭量有没有比上礼拜少" */
const APPETITE = /(?:饭量|胃口|吃得?).*(?:比|多了|(?<!多)少了)|谁最能?吃/
/** "圣诞节那天我记了些什么" */
const WRITTEN = /(?:(?:记|做|干|发生)了?|写[了过的])(?:些|点|过)?(?:什么|啥)|都[记写]了|干嘛了?(?=$|[，,\s?？])/
/** "这周的日记给我看看" */
const NOTED = /[记写]了(?:些|点)?(?:什么|啥)|都[记写]了|日记(?:都?给我)看/

function fromDiaries(sentence: Sentence, lookups: Lookup[], home: Home, report?: Span) {
  const { plain } = sentence
  const whole = asksReport(plain, report)
  const looked = lookedUp(sentence)
  // Takes the first worry that is a known sign; further signs in the same sentence are not
  // followed.
  const sign = sentence.clauses
    .flatMap(({ marks }) => marks)
    .flatMap(mark => (mark.is === 'worry' && mark.worry in signs ? (mark.worry as Sign) : []))[0]
  // "总共吐过几回" counts every time.
  const counted = sign === '一直吐' ? '吐' : sign
  const today = home.time.day(home.now)
  // Today and the 29 days before it, 30 in all.
  const month = A_MONTH.test(plain) ? { first: dayAfter(today, -29), last: today } : undefined
  // "平均一天喂几顿": today isn't over yet.
  const usual =
    /平均|平时|每天/.test(plain) || A_WEEK.test(plain)
      ? { first: dayAfter(today, -7), last: dayAfter(today, -1) }
      : month
  // "年糕现在多重，比上个月胖了没" asks once.
  const asked = lookups.filter(
    ({ pets, span }) =>
      looked !== '查体重' || span || !lookups.some(other => other.span && pets.every(pet => other.pets.includes(pet))),
  )
  // Things named for any of the pets, used to judge the sentence as a whole.
  const all = lookups.flatMap(({ things }) => things)
  // "你那边有没有记年糕的疫苗" asks for no weight, whatever it's like.
  const isWeight =
    looked === '查体重' && (!all.length || all.some(({ kind }) => kind === 'weight') || /[斤重胖瘦]/.test(plain))
  // A span named in the question goes before that of the report, and the usual one comes last.
  const told = asked.flatMap(({ pets, things: named, span = report ?? usual }) => {
    // In a question about a report, a word like 医院 asks for a judgement and not for past visits;
    // and when people went out to play, that is no record of the pet's.
    const things = named.filter(
      ({ kind }) => !(whole && kind === 'treatment') && !(kind === 'playplay' && PEOPLE_PLAY.test(plain)),
    )
    if ((things.length || WRITTEN.test(plain)) && !pets.length)
      return '还没有宠物。在“我的”里点“我的宠物”，先添加一只吧。记上吃喝拉睡，我就能帮你翻日记了。'
    // The first test that fits answers for the pet, so special questions stand before general ones
    // and tellThing comes last.
    return pets.flatMap(pet => {
      const profile = tellProfile(plain, pet, today)
      if (profile) return profile
      // Taken where a question needs a long look back but names no days.
      const year = { first: dayAfter(today, -365), last: today }
      // "最近胖了吗" asks of more than a week.
      const isLately = plain.search(LATELY) >= 0 && isWeight
      // For a comparison the span runs on to today: "heavier than last month" needs the weights of
      // then and of now. LATELY has the g flag, so search is used with it above, as test would
      // remember its position from one call to the next.
      const since = isLately ? undefined : span && /比/.test(plain) ? { first: span.first, last: today } : span
      // With a span, the word 记录 is enough to ask for a list; without one a clearer word is
      // needed.
      if (isWeight && (span ? LISTS : /列|每次|所有|全部/).test(plain))
        return tellDays(home, pet, { kind: 'weight' }, span ?? year)
      // Must come before AT_FIRST, since "比第一次称的时候重了多少" fits both and wants the change, not the
      // first weight.
      if (isWeight && SINCE_FIRST.test(plain)) return tellWeight(home, pet, { first: EVER, last: today })
      if (isWeight && AT_FIRST.test(plain)) return tellFirstWeight(home, pet)
      if (isWeight && EXTREME.test(plain)) return tellExtreme(home, pet, /[轻瘦]/.test(plain))
      if (isWeight) return tellWeight(home, pet, since)
      if (things.some(({ kind }) => kind === 'eat') && APPETITE.test(plain)) return noteOn('appetite', home, pet)
      // Only without a span, because tellLastSign looks for the latest bout by itself and would
      // ignore the days asked for.
      if (counted && LAST_TIME.test(plain) && !isRecorded(counted, plain) && !span)
        return tellLastSign(home, pet, counted)
      // Without a span, a question about when looks back over a year; otherwise tellSign keeps to
      // its own 30 days.
      if (counted && !isRecorded(counted, plain) && ['查次数', '查厕所', '查上次'].includes(looked!))
        return tellSign(
          home,
          pet,
          counted,
          span ?? (asks(sentence, 'when') || /哪个?月/.test(plain) ? year : undefined),
        )
      // The last check for span is needed: without one both sides are undefined and therefore
      // equal.
      if (!things.length && span?.first === span?.last && span && WRITTEN.test(plain))
        return tellDay(home, pet, span.first)
      if (!things.length && span && NOTED.test(plain)) return tellKinds(home, pet, span)
      // An empty list disappears in flatMap, so a pet with nothing to tell leaves no blank answer.
      if (!things.length)
        return whole || looked === '查近况' || asksCondition(plain) ? tellCondition(home, pet, span) : []
      return things.map(thing => tellThing(sentence, thing, home, pet, span))
    })
  })
  const things = lookups.flatMap(each => each.things)
  const isDue = AGAIN.test(plain) && things.some(comesRound)
  // The set keeps an interval from being told twice when two pets or two things share it.
  const rounds = isDue ? [...new Set(things.map(roundOf))].join('') : ''
  // Asked about a next time that follows no known round, the answer first says that the diary
  // knows only the past.
  const isAhead = !isDue && things.length > 0 && NEXT_TIME.test(plain)
  // Returns undefined, not an empty text, so the caller can tell that there was no answer.
  if (!told.length) return
  const pets = lookups.flatMap(each => each.pets)
  return [...(isAhead ? [ONLY_PAST] : []), ...alike(told, pets), rounds].filter(Boolean).join('\n\n')
}

/** "下次体检约的几号" */
const NEXT_TIME = /下一?[次回]/
const ONLY_PAST = '日记里只有做过的，下次约在哪天我不知道。'

/**
 * The lookbehind keeps 应该, which merely supposes, from counting as 该, which asks whether it is
 * time.
 */
const AGAIN = /下一?[次针回]|再[打驱]|(?<!应)该|到期|快到了?[吗吧?？]*$|到时间|到日子|还用/

/** "药喂过没有" wants to know of today. */
const whether = /[了过](?:没有?|吗|么|嘛)|([喂吃滴打])没\1/

function tellThing(sentence: Sentence, thing: Thing, home: Home, pet: PetRow, asked?: Span) {
  const today = home.time.day(home.now)
  if (thing.kind === 'weight') return tellWeight(home, pet, asked)
  const given = thing.kind === 'medication' || thing.kind === 'health'
  // Marks a yes-or-no question. For medicine and supplements it sets the span to today when none
  // is named, as a dose is asked about for the current day.
  const wonders = whether.test(sentence.plain)
  if (thing.kind === 'pupuniao' && /(?<!不)正常[吗吧不没么]|不正常/.test(sentence.plain))
    return judgeLitter(home, pet, asked ?? { first: today, last: today })
  const span = asked ?? (wonders && given ? { first: today, last: today } : undefined)
  // Stands before the tests for due and last time, so a yes-or-no question about one day is
  // answered from that day alone.
  if (wonders && span?.first === span?.last && span) {
    const told = tellDays(home, pet, thing, span)
    if (thing.kind === 'medication') return `${told}没记不等于没喂：拿不准就别补，先问问家里人。`
    return told
  }
  // "老公说晚饭喂过了，信谁"
  const day = span ?? { first: today, last: today }
  // Meals of today come before the general rules, so that a missing record can be told with the
  // warning that it doesn't prove the pet went unfed.
  if (thing.kind === 'eat' && day.first === today && !asks(sentence, 'when')) {
    const told = tellDays(home, pet, thing, day)
    return told.includes('没有') ? `${told}没记不等于没喂，先问问家里人。` : told
  }
  // What happens every day is asked about today; anything else, about its last time.
  const daily = /^(?:eat|drink|pupuniao|playplay)$/.test(thing.kind)
  const month = { first: dayAfter(today, -30), last: today }
  // "Eaten for how many days" needs the single days, which the last time alone would not show, so
  // it reads a month.
  if (!span && countsDays(sentence)) return tellDays(home, pet, thing, month)
  const often = /几[次回趟]|过(?:什么|啥|哪些)|哪些/.test(sentence.plain)
  // Asking how often or which ones, about what doesn't happen daily, needs a long span; a year
  // stands in for the missing one.
  if (!span && !daily && often) return tellDays(home, pet, thing, { first: dayAfter(today, -365), last: today })
  // "是不是该打了，好像是一月份" asks for no January.
  if (comesRound(thing) && AGAIN.test(sentence.plain)) return tellDue(home, pet, thing)
  // Comes after tellDue, whose answer already contains the last time.
  if (asks(sentence, 'when') || (!span && !daily)) return tellLast(home, pet, thing)
  // What is left has a span of its own or is a daily kind, which is told for today.
  return tellDays(home, pet, thing, span ?? { first: today, last: today })
}

/** "益生菌吃了几天了" */
export const countsDays = (sentence: Sentence) =>
  /(?<![要该得能])[吃滴喂用涂抹]了?(?:几天|多少天|多久)(?:眼?药水?)?了?[啊呀呢]?[?？]?$/.test(sentence.plain) &&
  lookupsIn(sentence).some(({ things }) => things.some(({ kind }) => kind === 'medication' || kind === 'health'))

/** "猫砂该买了吗" */
export const mustBuy = ({ plain }: Sentence) => /(?:该|要不要)[买囤]了/.test(plain)

/** "下次她还肯让我剪吗" asks for no day. */
const UNSURE = /肯|愿意|还?会(?=[^，,。]*[吗不])|让我|[配疼怕]/
/**
 * Built on the source of EXPIRES, so a change there also changes what counts as a question about
 * the next round.
 */
const NEXT = new RegExp(`下一?[次针回]|(?:什么|啥)时候再[打驱]|${EXPIRES.source}|(?<!应)该.*了`)
/** "下一针疫苗什么时候打": whoever has had one wants to know of theirs, and not when kittens start. */
export function isDue(sentence: Sentence, pets: PetRow[], home: Home) {
  // "指甲该剪了怎么剪"
  if (asks(sentence, 'how') || UNSURE.test(sentence.plain)) return false
  const isNamed = sentence.clauses.some(({ guessed }) => !guessed)
  const things = NEXT.test(sentence.plain) ? lookupsIn(sentence).flatMap(each => each.things) : []
  // The thing must come round at all. If each clause is only a guess, at least one pet also needs
  // a record of that kind; otherwise the question may be a general one.
  return things.some(
    thing => comesRound(thing) && (isNamed || pets.some(({ petid }) => newest(home, petid, thing.kind).length)),
  )
}
