import type { Pet } from '../../../api/pets'
import { dayAfter } from '../../core/time'
import { breeds } from '../../lists/breeds'
import { food } from '../../lists/daily'
import { allergens, illnesses } from '../../lists/health'
import { partsOf } from '../parts'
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
  allBreeds.find(name => said.includes(name)) ??
  allBreeds.find(name => name.length > 2 && said.includes(name.replace(/猫$/, ''))) ??
  nicknames.find(([words]) => words.test(said))?.[1] ??
  (said.endsWith('猫') ? '' : said)

const knownIn = (said: string, names: string[]) => names.find(name => said.includes(name)) ?? said
const allAllergens = Object.values(allergens).flat()

/** "对鸡蛋和虾过敏" lists all of them. */
const listed = (text: string) =>
  (/对([^，。,]{1,20}?)过敏/.exec(text)?.[1] ?? '')
    .split(/、|和|跟|以及|还有/)
    .flatMap(each => knownIn(each.trim(), allAllergens) || [])

/** Only a day, or at least a month: nobody who only tells the year means New Year's Day. */
function dayIn(said: string | undefined, today: string) {
  const days = said && daysIn(said, today)
  return days && days.last <= dayAfter(days.first, 31) ? days.first : ''
}

/** The day that the piece of a sentence around some words names. */
const dayBeside = (text: string, words: RegExp, today: string) =>
  text.split(/[，,。；;\s]/).flatMap(each => (words.test(each) && dayIn(each, today)) || [])[0] ?? ''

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

const CALLED = /叫做?(?:[它她他])?([^，,。\s\d]{1,4})(?=[，,。\s]|$)/
const HEAVY = new RegExp(`${NUMBER}\\s*(?:kg|公斤|千克|斤)[半\\d一二三四五六七八九]?`, 'i')
/** Reads who a pet is; nothing when nobody is described. */
export function readPet(said: string, today: string): Omit<Pet, 'avatar_url'> | undefined {
  const text = meant(said, [], today).replace(/(?<!\d)([012]\d)年(?=\d{1,2}月)/g, '20$1年')
  const parts = partsOf('pet', text)
  const all = (label: string) => parts.filter(({ is }) => is === label).map(({ at, end }) => text.slice(at, end).trim())
  const first = (label: string) => all(label)[0]
  const names = (label: string, known: string[]) =>
    [...new Set(all(label).map(each => knownIn(each, known)))].slice(0, 20)
  const nameless = /(?:名字?|大名)(?:都|也)?(?:还|没)[^，,。]{0,3}(?:没|想|起|取|定)|没起名|没取名|没名字/.test(text)
  const called = parts.filter(({ is, at }) => is === '名' && /叫做?$/.test(text.slice(0, at)))
  // "卷毛那种德文叫泡面", "叫馒头，不对，叫花卷"
  const name = text.includes('不对') ? called.at(-1) : called[0]
  const [petname = '', breed = ''] = [
    nameless ? '' : name ? text.slice(name.at, name.end) : (first('名') ?? CALLED.exec(text)?.[1]),
    first('种'),
  ]
  if (!petname && !breed && parts.length < 3) return

  // "公母看不出来"
  const sexes = /公母|是公是母|公的?还是母/.test(text) ? [] : parts.filter(({ is }) => is === '公' || is === '母')
  // "公的，不对，母的"
  const sex = text.includes('不对') ? sexes.at(-1) : sexes[0]
  // "生日是去年中秋那天"
  const born = dayIn(first('生日'), today) || dayBeside(text, /生日|出生/, today)
  const old = ageOf(first('年龄') ?? '')
  const unsaid = born && !/年/.test(first('生日')!) && old
  const unknown = /绝没绝|(?:不知道|不清楚)[^，,。]{0,6}绝育|绝育[^，,。]{0,4}(?:不知道|不清楚)/.test(text)
  const neutered = unknown ? 0 : first('没绝育') ? 2 : first('绝育') || (first('绝育日') && !/生日/.test(text)) ? 1 : 0
  return {
    // "就叫橘子吧"
    petname: petname.length > 1 ? petname.replace(/[嘛吧呀啦呢哦]$/, '') : petname,
    breed: breed
      ? breedOf(breed)
      : (allBreeds.find(name => name.length > 2 && text.includes(name.replace(/猫$/, ''))) ?? ''),
    gender: sex
      ? { 公: '男' as const, 母: '女' as const }[sex.is as '公' | '母']
      : /她叫|^她/.test(text)
        ? '女'
        : '保密',
    // "十月三号生日，刚满两岁"
    birthday: unsaid
      ? monthsAgo(born, Math.floor(old / 365) * 12)
      : born || (old === undefined ? '' : dayAfter(today, -old)),
    weight: weightIn(first('体重') ?? HEAVY.exec(text)?.[0] ?? '') ?? 0,
    canlay: neutered,
    sterildate:
      neutered === 1
        ? dayBeside(text.replace(first('生日') ?? '', ''), /绝育|[噶嘎蛋阉]/, today) || dayIn(first('绝育日'), today)
        : '',
    tohomedate: dayIn(first('到家'), today) || dayBeside(text, /到家|接回|领养|带回|捡/, today),
    allergy: [...new Set([...names('过敏', allAllergens), ...listed(text)])].slice(0, 20),
    medicalhistory: names('病史', illnesses),
    mainfoodpreferences: names('爱吃', food.flavours),
  }
}
