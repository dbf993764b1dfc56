/*
 * Turns a free Chinese description of a pet into the fields of a form, with lists of what was left
 * over or too vague. The text is first cleaned and cut down to one pet, then marked into labelled
 * parts, and the readers for name, breed, dates, weight, neutering and illness work on that same
 * text and those parts. They run in order because later ones need earlier results: the birthday is
 * worked out with the homecoming, then the homecoming is settled by the birthday. Leftovers gather
 * in one `unread` array, which is filtered only once the fields are known.
 */
import type { Pet } from '../../../../api/pets'
import { dayAfter } from '../../../core/time'
import { meant } from '../../sentence/corrections'
import { NUMBER } from '../../sentence/numbers'
import { literally } from '../../sentence/pets'
import { weightIn } from '../events'
import { besidesIn } from './besides'
import { GUESSED, SOON_TURNED, THEN, birthdayOf, bornOn } from './born'
import { IS, apart, breedOf, beastIn, finer, guessedIn, isBreed, mixedIn, rightIn, sortIn } from './breed'
import { dayIn, isOpenYear, isRough } from './day'
import { foodIn } from './food'
import { healthIn } from './health'
import { asKitten, cameHome } from './homecoming'
import { nameIn } from './name'
import { isMaleBy, neuteredAt, neuteredIn, neuteredOn } from './neutered'
import { oneOf } from './others'
import { petParts } from './parts'
import { plain } from './plain'
import { IS_SIBLING, sexOf } from './sex'

/** "体重4.1", "有十斤重" */
const HEAVY = new RegExp(`体重\\D{0,3}([\\d.]+\\s*(?:公斤|kg|斤)?)|(${NUMBER}\\s*(?:公斤|kg|斤))多?重`, 'i')

/** "本来11斤，[现在减到9斤半]", but not "医生建议减到十四斤" */
const NOW_HEAVY = new RegExp(
  `(?<!(?:建议|让|叫|要|想|目标|希望|争取|打算|准备|得)[^，,。]{0,4})(?:现在|目前|[减瘦降胖长涨]到)[^，,。\\d一二两三四五六七八九十]{0,4}(${NUMBER}\\s*(?:公斤|kg|斤)(?:半|${NUMBER}两?)?)`,
  'i',
)

/** "加一只狗狗", "我想加一只猫", "建个档案吧", "能加狗吗" */
const ADDS =
  /^(?:我|想|要|帮|给|你|再|又|也|能|可以|麻烦|家里|新)*(?:加|添|建|记|来了)(?:进来|上|一?[下只个条匹])*新?(?:小?[猫狗兔鸟][咪狗子]*|仓鼠|宠物|档案)?[吧了吗嘛呗]*$/

export interface PetRead {
  /** Nothing when nobody is described. */
  pet?: Omit<Pet, 'avatar_url'>
  /** What the form has no place for. */
  unread: string[]
  /** What was told so roughly that somebody should look it over. */
  doubtful: string[]
}

/** "大宝叫布丁，二宝叫果冻": who is there already isn't new. */
const withoutKnown = (text: string, known: readonly string[]) =>
  known.reduce(
    (left, name) =>
      left.replace(new RegExp(`(?<=^|[，,。；;\\s])[^，,。；;\\s]{0,6}叫${literally(name)}[，,。；;\\s]+(?=.*叫)`), ''),
    text,
  )

/** Reads who a pet is; `known` are the names of those that live there. */
export function readPet(said: string, today: string, known: readonly string[] = []): PetRead {
  // Known names go before the split into pets, so with 布丁 known "大宝叫布丁，二宝叫果冻" becomes "二宝叫果冻" and
  // 果冻 counts as the first pet. Every position used below refers to this shortened text, not to
  // what was said.
  const { text, others } = oneOf(withoutKnown(plain(meant(said, [], today)), known))
  const parts = petParts(text)
  const all = (label: string) => parts.filter(({ is }) => is === label).map(({ said }) => said)
  const first = (label: string) => all(label)[0]

  const came = cameHome(text, today)
  const unread = besidesIn(text, parts, came ? [{ at: came.at, end: came.at + 1 }] : [])
  const food = foodIn(text, parts, unread)
  unread.push(...food.besides)
  // `given` keeps a name's own words from being taken for a breed in the first search of the
  // marked parts.
  const { name, given } = nameIn(text, parts)
  // "白色长毛，应该是波斯串的"
  const { name: petname, breed: sort } = apart(
    text,
    name,
    rightIn(text, parts) ??
      all('种').find(said => isBreed(said) && !given.includes(said)) ??
      guessedIn(text) ??
      first('种') ??
      beastIn(text),
  )
  // "乐乐，十三岁老猫", where the name was marked as both.
  const breed = sort === petname && !isBreed(sort) ? '' : sort
  if (!petname && !breed && parts.length < 2) return { unread, doubtful: [] }

  // A marked birthday that yields a day wins over an earlier one that doesn't. `bornOn` is asked
  // only when nothing was marked at all.
  const born = all('生日').find(said => dayIn(said, today)) ?? first('生日') ?? bornOn(text, today)
  const homecoming = first('到家') ?? came?.said
  const latest = dayIn(homecoming, today) || dayIn(came?.said, today)
  const birthday = birthdayOf(text, { born, age: parts.find(({ is }) => is === '年龄'), home: latest }, today)
  // "今年6月1号生的，好记吧，儿童节"
  const isBirthday = !came && latest === birthday
  // One date told for both is the birthday, so no homecoming is kept. Two empty days are equal as
  // well, and the result is empty either way.
  const home = isBirthday ? '' : born ? asKitten(latest, homecoming, birthday, today) : latest
  // The newest weight comes first: "本来11斤，现在减到9斤半" gives "9斤半". HEAVY fills just one of its two
  // groups, hence the search for the one that isn't empty.
  const heavy = NOW_HEAVY.exec(text)?.[1] ?? first('体重') ?? HEAVY.exec(text)?.slice(1).find(Boolean) ?? ''
  // A bare number takes the unit used elsewhere: "12" becomes "12斤" if the text has a 斤 that isn't
  // part of 公斤. Zero stands for an unknown weight.
  const weight = weightIn(/^[\d.]+$/.test(heavy) && /(?<!公)斤/.test(text) ? `${heavy}斤` : heavy) ?? 0
  const canlay = neuteredIn(text, parts)
  const sterildate = canlay === 1 ? neuteredOn(text, first('绝育日'), birthday, today) : ''
  // 45 grams are no weight that can be kept.
  const unkept = { 生日: birthday, 年龄: birthday, 到家: latest, 体重: weight, 绝育日: sterildate }
  // An age hangs on the birthday too, so it's handed back when no birthday came of it. The
  // homecoming is judged by `latest`, not `home`, so one dropped as the birthday isn't reported as
  // unread.
  for (const [label, value] of Object.entries(unkept)) if (!value) unread.push(...all(label))
  // "半岁的时候绝育的" tells no day where nobody knows when it was born.
  if (canlay === 1 && !sterildate) unread.push(...[neuteredAt(text)].flatMap(said => said ?? []))
  const kind = mixedIn(text, breed) ?? finer(breed, unread) ?? sortIn(text, breed, petname) ?? breed
  // "就叫小聋吧"
  const medicalhistory = healthIn(petname ? text.replaceAll(petname, '') : text, all('病史'))

  const kept = [birthday, home, sterildate]
  const days = [born, first('到家') ?? came?.said, first('绝育日')].flatMap(said => said ?? [])
  // "生日5月20，3.4公斤，已绝育": only a kitten's was surely the latest.
  const isGrown = birthday < dayAfter(today, -183) || canlay === 1 || weight >= 4
  // In the example 3.4 is below 4, but being neutered makes the pet grown, so a birthday without a
  // year is doubtful. An age or a word like 去年 would settle the year.
  const isYearless = birthday && born && isGrown && !all('年龄').length && !/[今去前]年/.test(text) && isOpenYear(born)
  const rough = [...new Set(days)].filter(each => isRough(each) || (isYearless && each === born))

  // True when a leftover is already in the form or adds nothing to it. It compares with the
  // finished name, breed, food and illnesses, so it has to run after them.
  const isRead = (said: string) =>
    said.replace(IS, '') === kind ||
    (said.length > 1 && kind.startsWith(said)) ||
    ADDS.test(said) ||
    food.isRead(said) ||
    medicalhistory.some(each => said.endsWith(each)) ||
    (given && said.includes(given)) ||
    // "柴犬，八公"
    (petname && said.replace(/^(?:简称|小名|昵称|平时[叫喊])/, '') === petname) ||
    // "麻薯，红薯的薯"
    (petname && petname.includes(/^[^，,。]{1,4}的(.)$/.exec(said)?.[1] ?? ' ')) ||
    /^[今昨前]天$|没(?:[起取]|有)?名|[有作做]伴[了啦吧]*$/.test(said) ||
    HEAVY.test(said) ||
    IS_SIBLING.test(said) ||
    (canlay && /绝育[：:]|蛋|^公公$|耳朵?剪/.test(said)) ||
    // "不吃鸡蛋，一吃就吐"
    (food.allergy.length > 0 && /^一[吃喝碰沾]/.test(said)) ||
    // "体重没称"
    /^(?:体重|年龄|生日|品种|性别)[^，,。]{0,2}(?:没[称量测]|不知道|不清楚|不详|不记得|忘了|保密)了?$/.test(said) ||
    // "叫年年，不是年糕"
    said.startsWith('不是') ||
    // An empty field says the same.
    /^(?:没有?|无)(?:任何|什么|啥|别的)?(?:过敏|病|毛病|疾病)史?$/.test(said) ||
    (birthday && /生日|出生/.test(said)) ||
    (birthday && [THEN, GUESSED, SOON_TURNED].some(way => way.test(said)))
  return {
    pet: {
      petname,
      breed: kind && breedOf(kind, text),
      gender: sexOf(text, parts, isMaleBy(text)),
      birthday,
      weight,
      canlay,
      sterildate,
      tohomedate: home,
      allergy: food.allergy,
      medicalhistory,
      mainfoodpreferences: food.likes,
    },
    unread: [
      ...new Set([
        ...unread.filter(each => !isRead(each)),
        ...others.filter(other => other !== petname && !unread.some(each => each.includes(other))),
      ]),
    ],
    doubtful: rough.filter(said => kept.includes(dayIn(said, today))),
  }
}
