import type { Pet } from '../../../api/pets'
import { dayAfter } from '../../core/time'
import { breeds } from '../../lists/breeds'
import { food } from '../../lists/daily'
import { allergens, illnesses } from '../../lists/health'
import { partsOf, type Part } from '../parts'
import { unreadIn } from '../parts/doubts'
import { meant } from '../sentence/corrections'
import { daysIn, monthsAgo } from '../sentence/days'
import { NUMBER, numberOf } from '../sentence/numbers'
import { weightIn } from './events'

const allBreeds = Object.values(breeds)
  .flat()
  .map(([name]) => name)
  .filter(name => name !== '其他')
/** What people call them every day. */
const nicknames: [RegExp, string][] = [
  [/英短|英国短毛/, '英国短毛猫'],
  [/英长/, '英国长毛猫'],
  [/豹猫/, '孟加拉豹猫'],
  [/美短|虎斑/, '美国短毛猫'],
  [/加菲/, '加菲猫'],
  [/橘|大黄|黄猫/, '橘猫'],
  [/黑白/, '奶牛猫'],
  [/田园|土猫|流浪|中华|白猫|黑猫|串/, '中华田园猫'],
  [/无毛/, '斯芬克斯无毛猫'],
  [/折耳/, '苏格兰折耳猫'],
  [/矮脚|短腿/, '曼基康矮脚猫'],
  [/德文/, '德文卷毛猫'],
  [/柯尼斯/, '柯尼斯卷毛猫'],
  [/挪森|挪威/, '挪威森林猫'],
  [/狮子猫/, '临清狮子猫'],
]
/** As the list of breeds calls it. It has cats only: whatever else comes into the house keeps the name that was said. */
const breedOf = (said: string) =>
  (/[犬狗兔]/.test(said) ? said : undefined) ??
  allBreeds.find(name => said.includes(name)) ??
  allBreeds.find(name => name.length > 2 && said.includes(name.replace(/猫$/, ''))) ??
  nicknames.find(([words]) => words.test(said))?.[1] ??
  (said.endsWith('猫') ? '' : said)

const knownIn = (said: string, names: string[]) => names.find(name => said.includes(name)) ?? said
const allAllergens = Object.values(allergens).flat()

/** Only a day, or at least a month: nobody who only tells the year means New Year's Day. */
function dayIn(said: string | undefined, today: string) {
  const days = said && daysIn(said, today)
  if (!days || days.last > dayAfter(days.first, 31)) return ''
  // "7月中旬"
  const later = days.first === days.last ? 0 : /中旬/.test(said) ? 14 : /下旬|月底/.test(said) ? 24 : 0
  return dayAfter(days.first, later)
}

const years = new RegExp(`(${NUMBER})\\s*周?岁(半)?`)
const months = new RegExp(`(${NUMBER}|俩|仨)\\s*个?(半)?多?月(半)?`)
const weeks = new RegExp(`(${NUMBER})\\s*(?:周|个?星期|个?礼拜)`)
const days = new RegExp(`(${NUMBER})\\s*天`)
const half = (said: string | undefined) => (said ? 0.5 : 0)
const many = (said: string) => numberOf(said.replace('俩', '二').replace('仨', '三'))
/** How many days old a pet of such an age is; nothing where it can't be told. */
function ageOf(said: string) {
  const [, year, andHalf] = years.exec(said) ?? []
  const [, month, before, after] = months.exec(said.replace(years, '')) ?? []
  const all = (year ? numberOf(year) + half(andHalf) : 0) * 12 + (month ? many(month) + half(before ?? after) : 0)
  if (all) return Math.round(all * 30.44)
  // "十三了"
  const [, bare] = new RegExp(`^(${NUMBER})$`).exec(said) ?? []
  if (bare && numberOf(bare) < 26) return Math.round(numberOf(bare) * 365.25)
  const [, week] = weeks.exec(said) ?? []
  const [, day] = days.exec(said) ?? []
  return week ? numberOf(week) * 7 : day ? numberOf(day) : undefined
}

/** "医生估摸两个月" */
const GUESSED = /(?<=估摸?着?|估计|看牙[^，,。]{0,4}|差不多|大概)[一二两三四五六七八九十\d]+个?多?[月岁]/
const AVOIDS = /(?:不能|不可以)[吃喝]([^，,。\s]{1,4})/
const MALE = /公猫|公的|男生|男孩|小子|老头/
const FEMALE = /母猫|母的|女生|闺女|丫头|女孩|女娃|小公主|老太太|奶奶/
const sexOf = (male: boolean, female: boolean, text: string) =>
  male || (!female && MALE.test(text)) ? '男' : female || FEMALE.test(text) ? '女' : '保密'

const ARRIVED = /([今昨前]天)[^，,。\s]{0,8}(?:领养|接了|接回|捡|抱回|带回|到家|到的家|来的家)/
/** "去年国庆领回来的，当时两个月" */
const THEN = /(?:当时|那时候?|[来家到]的?时候?)(?:才|就|刚)?$/

/** As it was said, or by how many days old it was on a day. */
function birthdayOf(said: string | undefined, old: number | undefined, today: string, then: string) {
  const born = dayIn(said, today)
  // "十月三号生日，刚满两岁"
  if (born && !/年/.test(said!) && old) return monthsAgo(born, Math.floor(old / 365) * 12)
  return born || (old === undefined ? '' : dayAfter(then, -old))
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
  for (const part of parts) if (part.is === '过敏' && isAllowed(part)) part.is = ''
  const names = (label: string, known: string[]) =>
    [...new Set(all(label).map(each => knownIn(each, known)))].slice(0, 20)
  const [petname = '', breed = ''] = [all('名').find(name => !/添丁|新成员/.test(name)), first('种')]
  const arrived = ARRIVED.exec(text)
  const unread = unreadIn(text, arrived ? [...parts, { at: arrived.index, end: arrived.index + 1 }] : parts)
  // "肠胃弱不能喝牛奶，一直在吃药"
  const [refusal = '', avoids = ''] = AVOIDS.exec(text) ?? []
  const isKnown = parts.some(({ is, said }) => is === '过敏' && (avoids.includes(said) || said.includes(avoids)))
  if (avoids && !isKnown && !unread.some(each => each.includes(avoids))) unread.push(refusal)
  if (/(?:一直|每天|还|在)(?:要|在)?吃药/.test(text) && !unread.some(each => each.includes('吃药')))
    unread.push('在吃药')
  if (!petname && !breed && parts.length < 3) return { unread }

  const home = dayIn(first('到家') ?? arrived?.[1], today)
  const age = parts.find(({ is }) => is === '年龄')
  const wasThen = home && age && THEN.test(text.slice(0, age.at))
  const whole = /蛋蛋?(?:都|也)?还在/.test(text)
  // "公公" is a tomcat that was neutered: "蛋蛋上个月刚割"
  const eunuch = /公公|蛋蛋?[^，,。]{0,6}(?:割|噶|嘎|切|摘|没了|掉了)/.test(text)
  const neutered = (first('没绝育') && !eunuch) || whole ? 2 : first('绝育') || first('绝育日') || eunuch ? 1 : 0
  const pet: Omit<Pet, 'avatar_url'> = {
    // "先叫他橘子"
    petname: petname.length > 2 ? petname.replace(/^[他她它做作]/, '') : petname,
    breed: breed && breedOf(breed),
    gender: isOpen ? '保密' : sexOf(Boolean(first('公') || whole || eunuch), Boolean(first('母')), text),
    birthday: birthdayOf(
      first('生日'),
      ageOf(age?.said ?? GUESSED.exec(text)?.[0] ?? ''),
      today,
      wasThen ? home : today,
    ),
    weight: weightIn(first('体重') ?? '') ?? 0,
    canlay: neutered,
    sterildate: neutered === 1 ? dayIn(first('绝育日'), today) : '',
    tohomedate: home,
    allergy: names('过敏', allAllergens),
    medicalhistory: names('病史', illnesses),
    mainfoodpreferences: names('爱吃', food.flavours),
  }
  return { pet, unread }
}
