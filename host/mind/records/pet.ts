import type { Pet } from '../../../api/pets'
import { dayAfter } from '../../core/time'
import { food } from '../../lists/daily'
import { allergens, illnesses } from '../../lists/health'
import { partsOf, type Part } from '../parts'
import { unreadIn } from '../parts/doubts'
import { meant } from '../sentence/corrections'
import { NUMBER } from '../sentence/numbers'
import { GUESSED, THEN, birthdayOf, dayIn, daysOf } from './born'
import { breedOf } from './breed'
import { weightIn } from './events'

const allAllergens = Object.values(allergens).flat()
/** As a list has it, unless more was said: "胰腺炎犯过两次". */
const knownIn = (said: string, names: string[]) =>
  names.find(name => said.includes(name) && said.length < name.length + 3) ?? said

const AVOIDS = /(?:不能|不可以)[吃喝]([^，,。\s]{1,4})/
const MALE = /公猫|公的|男生|男孩(?!名)|小子|老头|小伙/
const FEMALE = /她叫|^她|母猫|母的|女生|闺女|丫头|女孩|女娃|小公主|老太太|奶奶/
const sexOf = (male: boolean, female: boolean, text: string) =>
  male || (!female && MALE.test(text)) ? '男' : female || FEMALE.test(text) ? '女' : '保密'

/** "体重4.1", "有十斤重" */
const HEAVY = new RegExp(`体重\\D{0,3}([\\d.]+\\s*(?:公斤|kg|斤)?)|(${NUMBER}\\s*(?:公斤|kg|斤))多?重`, 'i')

const ARRIVED = /([今昨前]天)[^，,。\s]{0,8}(?:领养|接了|接回|捡|抱回|带回|到家|到的家|来的家)/

/** "刚绝育完一周" tells the day, and "绝育三年了" none. */
function neuteredOn(said: string | undefined, today: string) {
  const since = daysOf(said ?? '')
  return dayIn(said, today) || (since && since < 60 ? dayAfter(today, -since) : '')
}

/** Reads who a pet is; nothing when nobody is described. */
export function readPet(said: string, today: string): { pet?: Omit<Pet, 'avatar_url'>; unread: string[] } {
  const text = meant(said, [], today).replace(/(?<!\d)([012]\d)年(?=\d{1,2}月)/g, '20$1年')
  const { parts } = partsOf('pet', text)
  // "不知道公母"
  const isOpen = /(?:不知道?|不清楚?|看不出|没看)[^，,。]{0,4}公母|公的?母的?[^，,。]{0,6}(?:不|没)/.test(text)
  const all = (label: string) => parts.filter(({ is }) => is === label).map(({ said }) => said)
  const first = (label: string) => all(label)[0]
  // "对鸡肉过敏，只能吃鱼和鸭子"
  const isAllowed = ({ at }: Part) => /能吃[^，,。]{0,8}$/.test(text.slice(0, at))
  for (const part of parts)
    if (part.is === '过敏')
      Object.assign(part, { is: isAllowed(part) ? '' : part.is, said: part.said.replace(/[会就都]$/, '') })
  // "才买回来两天"
  for (const part of parts)
    if (part.is === '年龄' && /(?:[买接领捡抱带]回[来家]?|到家)[了才有]?$/.test(text.slice(0, part.at)))
      Object.assign(part, { is: '到家', said: `${part.said}前` })
  const names = (label: string, known: string[]) =>
    [...new Set(all(label).map(each => knownIn(each, known)))].slice(0, 20)
  const called = parts.filter(({ is, said }) => is === '名' && !/添丁|新成员/.test(said))
  // "叫什么短…名字嘛，就叫老八"
  const isChosen = ({ at }: Part) => /(?:就叫|[取起]名[叫是]?|名字[叫是]?)$/.test(text.slice(0, at))
  const petname = (called.find(isChosen) ?? called[0])?.said ?? ''
  const breed = first('种') ?? ''
  const arrived = ARRIVED.exec(text)
  const unread = unreadIn(text, arrived ? [...parts, { at: arrived.index, end: arrived.index + 1 }] : parts)
  // "肠胃弱不能喝牛奶，一直在吃药"
  const [refusal = '', avoids = ''] = AVOIDS.exec(text) ?? []
  const told = [...all('过敏'), ...all('病史'), ...unread]
  const isTold = told.some(each => each.includes(avoids) || avoids.includes(each))
  // "不能吃鸡肉，一吃就挠" tells of an allergy.
  const itches = avoids && !all('过敏').length && /一[吃碰喝]就|痒|挠/.test(text) ? avoids : ''
  if (avoids && !itches && !isTold) unread.push(refusal)
  if (/(?:一直|每天|还|在)(?:要|在)?吃药/.test(text) && !told.some(each => each.includes('吃药'))) unread.push('在吃药')
  if (!petname && !breed && parts.length < 3) return { unread }

  const home = dayIn(first('到家') ?? arrived?.[1], today)
  const whole = /蛋蛋?(?:都|也)?还在|[没未][阉噶骟]/.test(text)
  // "公公" is a tomcat that was neutered: "蛋蛋上个月刚割"
  const eunuch = /公公|蛋蛋?[^，,。]{0,6}(?:割|噶|嘎|切|摘|没了|掉了)/.test(text)
  const neutered =
    (all('没绝育').some(said => /绝育/.test(said) || !/疫苗|针/.test(said)) && !eunuch) || whole
      ? 2
      : first('绝育') || first('绝育日') || eunuch
        ? 1
        : 0
  const birthday = birthdayOf(text, { born: first('生日'), age: first('年龄'), home }, today)
  const heavy = first('体重') ?? HEAVY.exec(text)?.slice(1).find(Boolean) ?? ''
  const weight = weightIn(/^[\d.]+$/.test(heavy) && /(?<!公)斤/.test(text) ? `${heavy}斤` : heavy) ?? 0
  const sterildate = neutered === 1 ? neuteredOn(first('绝育日'), today) : ''
  // "15年生的" is no day, and 45 grams are no weight that can be kept.
  const unkept = { 生日: birthday, 到家: home, 体重: weight, 绝育日: sterildate }
  for (const [label, value] of Object.entries(unkept)) if (!value) unread.push(...all(label))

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
    allergy: itches ? [knownIn(itches, allAllergens)] : names('过敏', allAllergens),
    medicalhistory: names('病史', illnesses),
    mainfoodpreferences: names('爱吃', food.flavours),
  }
  const isKnown = (said: string) =>
    (itches && said.includes(itches)) ||
    /^[今昨前]天$|没[起取]名/.test(said) ||
    HEAVY.test(said) ||
    (birthday && (THEN.test(said) || GUESSED.test(said)))
  return { pet, unread: [...new Set(unread)].filter(each => !isKnown(each)) }
}
