/*
 * Turns a spoken description of a pet into the fields of a pet record, plus the phrases that found
 * no place in it. readPet gets labelled parts from the text, relabels some by the words around
 * them, and fills the fields from them, with patterns over the text as a fallback. The homecoming
 * day comes before the birthday, which may count back from it. Leftover phrases gather in unread
 * along the way, and those that a field took in after all are dropped at the end.
 */
import type { Pet } from '../../../api/pets'
import { dayAfter } from '../../core/time'
import { food } from '../../lists/daily'
import { allergens, illnesses } from '../../lists/health'
import { partsOf, type Part } from '../parts'
import { unreadIn } from '../parts/doubts'
import { meant } from '../sentence/corrections'
import { NUMBER } from '../sentence/numbers'
import { GUESSED, THEN, birthdayOf, dayIn, daysOf } from './born'
import { breedOf, isBreed } from './breed'
import { weightIn } from './events'

const allAllergens = Object.values(allergens).flat()
/** As a list has it, unless more was said: "胰腺炎犯过两次". */
const knownIn = (said: string, names: string[]) =>
  names.find(name => said.includes(name) && said.length < name.length + 3) ?? said

const AVOIDS = /(?:不能|不可以)[吃喝]([^，,。\s]{1,4})/
const MALE = /公猫|公的|男生|男孩(?!名)|小子|老头|小伙/
/**
 * The pronoun counts at the very start or before 叫, since elsewhere 她 may be a person.
 */
const FEMALE = /她叫|^她|母猫|母的|女生|闺女|丫头|女孩|女娃|小公主|老太太|奶奶/
/**
 * A marked sex outweighs words in the text. With nothing marked, male words are tried first, so
 * they win where both kinds occur.
 */
const sexOf = (male: boolean, female: boolean, text: string) =>
  male || (!female && MALE.test(text)) ? '男' : female || FEMALE.test(text) ? '女' : '保密'

/** "体重4.1", "有十斤重" */
const HEAVY = new RegExp(`体重\\D{0,3}([\\d.]+\\s*(?:公斤|kg|斤)?)|(${NUMBER}\\s*(?:公斤|kg|斤))多?重`, 'i')

/**
 * The gap between day and verb may not cross 生, so in "三月生的捡来的" the month of birth isn't taken for
 * the day of arrival.
 */
const ARRIVED =
  /([今昨前]天|刚(?:刚|才)?|上*个?(?:周|星期|礼拜)[一二三四五六日天末]|[\d一二三四五六七八九十]{1,2}月(?:份|[\d一二三四五六七八九十]{1,3}[号日])?)[^，,。\s生]{0,8}?(?:领养|接了|接回|接来|捡|抱回|带回|到家|到的家|来的家)/

/** "新增雪球" */
const COMMAND = /^(?:添加|新增|登记|注册|录入)(?:一?[个只下])?(?:新?宠物|猫咪?|狗狗?)?|^宠物$/
/** "把她的咪咪给我养", "给灰灰建个档案" */
const GIVEN =
  /(?:猫|狗)([^，,。\s的猫狗]{2,3}?)(?:以后|就)+跟着?我|(?:[他她家]的|老猫|老狗)([^，,。\s的猫狗]{2,3}?)(?:留|托付|送)?给我|给([^，,。\s我它他她猫狗]{2,3})(?:建|弄|开)个?[^，,。\s]{0,2}档案?/
const MAIMED = /[三两]条腿|独眼|一只眼|失明|瞎了?|聋|断尾|瘸/
/** "只肯吃湿的" */
const ONLY = /只(?:肯|爱|能|要)?吃[^，,。\s]{1,6}/
/** "别的都不爱就爱吃鱼" */
const LOVES = /爱吃([^，,。\s]{1,6}?)(?:了|的)?(?=$|[，,。\s])/
/** "肠胃不太好" */
const WEAK = /(?:肠胃|肾|心脏|肝|关节|皮肤|牙口?)[^，,。\s]{0,2}(?:不好|不太好|弱|有问题|有毛病)/

/** "刚绝育完一周" tells the day, and "绝育三年了" none. */
function neuteredOn(said: string | undefined, today: string) {
  const since = daysOf(said ?? '')
  // A day that can be named wins. Otherwise a span under 60 days is counted back: 一周 gives today
  // minus 7, while 三年 is 1096 days and gives an empty string.
  return dayIn(said, today) || (since && since < 60 ? dayAfter(today, -since) : '')
}

/** Reads who a pet is; nothing when nobody is described. */
export function readPet(said: string, today: string): { pet?: Omit<Pet, 'avatar_url'>; unread: string[] } {
  // "15年3月" becomes "2015年3月"; the lookbehind leaves years of four digits alone. Offsets in the
  // parts refer to this text, not to what was said.
  const text = meant(said, [], today).replace(/(?<!\d)([012]\d)年(?=\d{1,2}月)/g, '20$1年')
  const { parts } = partsOf('pet', text)
  // "不知道公母"
  const isOpen =
    /(?:不知道?|不清楚?|看不出|没看)[^，,。]{0,4}公母|公的?母的?[^，,。]{0,6}(?:不|没)|(?:妹妹|弟弟|母的|公的|女孩|男孩)吧?(?:还|也)?不(?:太)?确定/.test(
      text,
    )
  // Filters anew at each call, so labels changed by the loops below count for whatever is read
  // after them.
  const all = (label: string) => parts.filter(({ is }) => is === label).map(({ said }) => said)
  const first = (label: string) => all(label)[0]
  // "对鸡肉过敏，只能吃鱼和鸭子"
  const isAllowed = ({ at }: Part) => /(?<!不)能吃[^，,。]{0,8}$/.test(text.slice(0, at))
  // Changes the parts in place. A food that is allowed loses its label but stays in the list, so
  // it still counts among the parts.
  for (const part of parts)
    if (part.is === '过敏')
      Object.assign(part, { is: isAllowed(part) ? '' : part.is, said: part.said.replace(/[会就都]$/, '') })
  // "才买回来两天"
  for (const part of parts)
    if (part.is === '年龄' && /(?:[买接领捡抱带]回[来家]?|到家)[了才有]?$/.test(text.slice(0, part.at)))
      Object.assign(part, { is: '到家', said: `${part.said}前` })
  const knownAs = (label: string, known: string[]) =>
    [...new Set(all(label).map(each => knownIn(each, known)))].slice(0, 20)
  const called = parts.filter(({ is, said }) => is === '名' && !/添丁|新成员/.test(said))
  // "叫什么短…名字嘛，就叫老八"
  const isChosen = ({ at }: Part) => /(?:就叫|[取起]名[叫是]?|名字[叫是]?)$/.test(text.slice(0, at))
  // Stripping a command can leave nothing, as with "宠物" alone; the search for a name below skips
  // such empty strings.
  const nameOf = ({ said, end }: Part) =>
    said.replace(COMMAND, '').replace(text.slice(end).startsWith('付') ? /托$/ : /$^/, '')
  // The sort is stable: names that were expressly chosen come first, the others keep the order in
  // which they were said.
  const names = called.toSorted((a, b) => Number(isChosen(b)) - Number(isChosen(a))).map(nameOf)
  const [given, ...about] = GIVEN.exec(text) ?? []
  const petname = names.find(Boolean) ?? about.find(Boolean) ?? ''
  // "白色长毛，应该是波斯串的"
  const breed = all('种').find(isBreed) ?? first('种') ?? ''
  const arrived = ARRIVED.exec(text)
  const unread = unreadIn(text, arrived ? [...parts, { at: arrived.index, end: arrived.index + 1 }] : parts)
  // "肠胃弱不能喝牛奶，一直在吃药"
  const [refusal = '', avoids = ''] = AVOIDS.exec(text) ?? []
  const told = [...all('过敏'), ...all('病史'), ...unread]
  // Overlap in either direction counts. An empty avoids would match anything, so it has to be
  // tested before this result is used.
  const isTold = told.some(each => each.includes(avoids) || avoids.includes(each))
  // "不能吃鸡肉，一吃就挠" tells of an allergy.
  const itches = avoids && !all('过敏').length && /一[吃碰喝]就|痒|挠/.test(text) ? avoids : ''
  if (avoids && !itches && !isTold) unread.push(refusal)
  if (/(?:一直|每天|还|在)(?:要|在)?吃药/.test(text) && !told.some(each => each.includes('吃药'))) unread.push('在吃药')
  const [only] = ONLY.exec(text) ?? []
  // Looks at unread as it is at that moment, so a phrase pushed earlier keeps a later one that it
  // contains from being added.
  const isNew = (said: string) => !unread.some(each => each.includes(said))
  if (only && isNew(only) && !all('爱吃').some(each => only.includes(each)) && !all('过敏').length) unread.push(only)
  // What a vet ordered is no favourite.
  for (const part of parts) if (part.is === '爱吃' && part.said.includes('处方')) Object.assign(part, { is: '' })
  if (/[吃喂]处方/.test(text) && isNew('处方') && !all('病史').some(said => said.includes('处方')))
    unread.push('吃处方粮')
  // With neither name nor breed, it takes at least three marked parts to count as a description.
  if (!petname && !breed && parts.length < 3) return { unread }

  // "刚捡的" names no day, so it's read as today.
  const home = dayIn(first('到家') ?? arrived?.[1]?.replace(/^刚.*/, '今天'), today)
  const whole = /蛋蛋?(?:都|也)?还在|[没未][阉噶骟]/.test(text)
  // "公公" is a tomcat that was neutered: "蛋蛋上个月刚割"
  const eunuch = /公公|蛋蛋?[^，,。]{0,6}(?:割|噶|嘎|切|摘|没了|掉了)/.test(text)
  // 2 is not neutered, 1 is neutered, 0 is not told. Denials are tested first because they contain
  // 绝育 too. A part marked 没绝育 that speaks of vaccines or needles instead doesn't count.
  const neutered =
    /(?:还没有?|没有|未)做?过?绝育/.test(text) ||
    (all('没绝育').some(said => /绝育/.test(said) || !/疫苗|针/.test(said)) && !eunuch) ||
    whole
      ? 2
      : first('绝育') || first('绝育日') || eunuch
        ? 1
        : 0
  const birthday = birthdayOf(text, { born: first('生日'), age: first('年龄'), home }, today)
  const heavy = first('体重') ?? HEAVY.exec(text)?.slice(1).find(Boolean) ?? ''
  // A bare number takes its unit from elsewhere in the text: "10" becomes "10斤" if 斤 occurs
  // without 公 before it. Zero stands for no weight.
  const weight = weightIn(/^[\d.]+$/.test(heavy) && /(?<!公)斤/.test(text) ? `${heavy}斤` : heavy) ?? 0
  const sterildate = neutered === 1 ? neuteredOn(first('绝育日'), today) : ''
  // "15年生的" is no day, and 45 grams are no weight that can be kept.
  const unkept = { 生日: birthday, 到家: home, 体重: weight, 绝育日: sterildate }
  // Words that were marked but gave no value would otherwise be lost, so they go back to unread.
  for (const [label, value] of Object.entries(unkept)) if (!value) unread.push(...all(label))

  const [, loved = ''] = LOVES.exec(text) ?? []
  const [weak] = WEAK.exec(text) ?? []
  const pet: Omit<Pet, 'avatar_url'> = {
    // "先叫他橘子"
    petname: petname.length > 2 ? petname.replace(/^(?:[他她它做]|作(?!业)|员(?=.))/, '') : petname,
    breed: breed && breedOf(breed, text),
    gender: isOpen ? '保密' : sexOf(Boolean(first('公') || whole || eunuch), Boolean(first('母')), text),
    birthday,
    weight,
    canlay: neutered,
    sterildate,
    tohomedate: home,
    allergy: itches ? [knownIn(itches, allAllergens)] : knownAs('过敏', allAllergens),
    medicalhistory: [
      ...(all('病史').some(said => MAIMED.test(said)) ? [] : (MAIMED.exec(text) ?? [])),
      ...(weak && !all('病史').length ? [weak] : knownAs('病史', illnesses)),
    ],
    mainfoodpreferences:
      loved && !all('爱吃').length ? [knownIn(loved, food.flavours)] : knownAs('爱吃', food.flavours),
  }
  // Covers what patterns, not parts, put into the record; without it the same words would be kept
  // and also reported as unread.
  const isKnown = (said: string) =>
    (itches && said.includes(itches)) ||
    (weak && said.endsWith(weak)) ||
    (loved && said.endsWith(`爱吃${loved}`)) ||
    (given && said.includes(given)) ||
    /^[今昨前]天$|没[起取]名/.test(said) ||
    HEAVY.test(said) ||
    (birthday && (THEN.test(said) || GUESSED.test(said)))
  return { pet, unread: [...new Set(unread)].filter(each => !isKnown(each)) }
}
