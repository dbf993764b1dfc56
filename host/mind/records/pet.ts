import type { Pet } from '../../../api/pets'
import { breeds } from '../../lists/breeds'
import { food } from '../../lists/daily'
import { allergens, illnesses } from '../../lists/health'
import { dayAfter } from '../../core/time'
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
  [/英短|蓝猫/, '英国短毛猫'],
  [/豹猫/, '孟加拉豹猫'],
  [/美短/, '美国短毛猫'],
  [/田园|土猫|流浪猫/, '中华田园猫'],
  [/无毛猫/, '斯芬克斯无毛猫'],
  [/折耳/, '苏格兰折耳猫'],
  [/矮脚/, '曼基康矮脚猫'],
  [/德文/, '德文卷毛猫'],
  [/柯尼斯/, '柯尼斯卷毛猫'],
]
/** The list has cats only; a dog's breed stands as it was said. */
const dogs =
  /柴犬|秋田|金毛|拉布拉多|泰迪|贵宾|比熊|博美|柯基|边牧|边境牧羊犬|哈士奇|二哈|萨摩耶?|阿拉斯加|德牧|雪纳瑞|吉娃娃|法斗|法国斗牛犬|巴哥|西高地|约克夏|马尔济斯|马犬|杜宾|罗威纳|田园犬|土狗|腊肠|比格|可卡|喜乐蒂|松狮|银狐犬/
const breedIn = (text: string) =>
  dogs.exec(text)?.[0] ??
  allBreeds.find(name => text.includes(name)) ??
  allBreeds.find(name => name.length > 2 && text.includes(name.replace(/猫$/, ''))) ??
  nicknames.find(([words]) => words.test(text))?.[1] ??
  ''

const called =
  /(?:名字是|名叫|取名|叫做?|起名)(?:它|她|他)?[“"「]?([^，。,\s”"」]{1,40}?)(?=[吧啊呀哦呢啦\d]|疫苗|驱虫|绝育|还没|已经|今年|公的|母的|[一二两三四五六七八九十半]+个?[岁月]|[，。,\s”"」]|$)/
/** "以前叫王子，给改名富贵了" */
const renamed =
  /(?:改名叫?|改叫|现在叫|就叫|大名叫?)(?:它|她|他)?([^，。,\s]{1,6}?)(?=[吧啊呀哦呢啦了]|小名|[，。,\s]|$)/
const begins = /^(?:我家的?|我们家的?)?([^，。,\s是]{1,10}?)(?:是|，|,)\s*(?:一只|只|我家|我们家|个|[^，。]{0,6}猫|\d)/

/** "我家咪咪3岁了" */
const ours = /^(?:我家|我们家)的?(?:猫咪?)?([^，。,\s是有的\d]{1,6}?)(?=\d|今年|现在|已经)/
/** What is told right behind a name. */
const beside = new RegExp(`(?:今年|现在|已经|${NUMBER}\\s*(?:岁|个?月|斤|公斤|kg)).*$`)
const boy = /弟弟|公公|小子|少爷|男|公猫|公的|小公|帅哥|儿子|小伙|(?<![一-龥])公(?![一-龥])/
const girl = /妹妹|姑娘|丫头|女|母猫|母的|小母|闺女|(?<![一-龥])母(?![一-龥])/

/** "奶茶 公 狸花 5kg": who lists things without a sentence has the name among them. */
function firstIn(text: string) {
  const pieces = text.trim().split(/[，,、\s]+/)
  const isName = (said: string) =>
    /^[^\d]{1,5}$/.test(said) &&
    !breedIn(said) &&
    !boy.test(said) &&
    !girl.test(said) &&
    !/[是有了的在怕爱会没不只个]|[岁月斤]$|猫$|狗$/.test(said)
  // "边牧可乐 女孩"
  const breed =
    dogs.exec(pieces[0]!)?.[0] ?? nicknames.find(([words]) => words.test(pieces[0]!))?.[0].exec(pieces[0]!)?.[0]
  const rest = breed && pieces[0]!.startsWith(breed) ? pieces[0]!.slice(breed.length) : ''
  if (rest && isName(rest)) return rest
  const described = pieces.some(each => breedIn(each) || boy.test(each) || girl.test(each))
  return described && pieces.length > 1 ? (pieces.slice(0, 3).find(isName) ?? '') : ''
}

const listIn = (text: string | undefined, names: string[]) => {
  const said = (text ?? '').split(/、|和|跟|以及|还有/).map(each => each.replace(/^吃|^喝/, '').trim())
  return [...new Set(said.filter(Boolean).map(each => names.find(name => name === each) ?? each))].slice(0, 20)
}
const allAllergens = Object.values(allergens).flat()
/** "鸡肉过敏" */
const barely = (text: string) => allAllergens.filter(name => text.includes(`${name}过敏`))

/** A day that the piece of a sentence around some words names. */
function dayBeside(text: string, words: RegExp, today: string) {
  const piece = text.split(/[，,。；;]/).find(each => words.test(each))
  const days = piece ? daysIn(piece, today) : undefined
  // Nobody who only tells the year means New Year's Day.
  return days && days.last <= dayAfter(days.first, 31) ? days.first : ''
}
const heavy = new RegExp(`${NUMBER}\\s*(?:kg|公斤|千克|斤)`, 'i')
const age = new RegExp(`(?:(${NUMBER})(?:岁|周岁)(半)?)?(?:[零又多])?(?:(${NUMBER}|俩|仨)个?月(?:大|了|的)?)?`, 'g')

/** "大概俩月" */
const weeks = new RegExp(
  `^(?:大概|差不多|估计|才|刚|也就|应该|应当|现在)*(${NUMBER}|俩|仨)个?多?月(?:大|了|左右|吧|的)*$`,
)

/** About when somebody of that age was born. */
function birthdayIn(text: string, today: string) {
  const said = dayBeside(text, /生日|出生|生于|[\d日号月]生(?!病|气)/, today)
  const [, years] = new RegExp(`(${NUMBER})(?:周?岁)`).exec(text) ?? []
  // "十月三号生日，刚满两岁"
  const whole = /\d{4}年|[今去前]年/.test(text) ? 0 : Math.floor(numberOf(years ?? '零'))
  if (said) return whole ? monthsAgo(said, whole * 12) : said
  const [, months, half] = new RegExp(`(${NUMBER}|俩|仨)个(半)?月(?!前|后|以|之|没|一)`).exec(text) ?? []
  if (months && !years) {
    const age = numberOf(months.replace('俩', '二').replace('仨', '三')) + (half ? 0.5 : 0)
    return dayAfter(today, -Math.round(age * 30.44))
  }
  const [, old] = new RegExp(`(?:[公母]的|今年|都)(${NUMBER})了`).exec(text) ?? []
  if (old) return dayAfter(today, -Math.round(numberOf(old) * 365.25))
  const young = text.split(/[，,。；;\s]/).flatMap(piece => weeks.exec(piece)?.[1] ?? [])[0]
  if (young) return dayAfter(today, -Math.round(numberOf(young.replace('俩', '二').replace('仨', '三')) * 30.44))
  for (const [whole, years, half, months] of text.matchAll(age)) {
    if (!whole || (!years && !/个月(?:大|了)/.test(whole))) continue
    const all =
      (years ? numberOf(years) : 0) * 12 +
      (half ? 6 : 0) +
      (months ? numberOf(months.replace('俩', '二').replace('仨', '三')) : 0)
    return dayAfter(today, -Math.round(all * 30.44))
  }
  return ''
}

const segmenter = new Intl.Segmenter('zh', { granularity: 'word' })
/** "叫馒头去年国庆生的": a name is the first word, where a whole sentence follows it. */
function wordOf(name: string) {
  const [first = ''] = Array.from(segmenter.segment(name), ({ segment }) => segment)
  return name.length < 5 || !/[一-龥]/.test(name) ? name : first.length > 1 ? first : name.slice(0, 2)
}

/** Reads who a pet is; nothing when nobody is described. */
export function readPet(said: string, today: string): Omit<Pet, 'avatar_url'> | undefined {
  const text = meant(said, [], today).replace(/(?<!\d)([012]\d)年(?=\d{1,2}月)/g, '20$1年')
  const breed = breedIn(text)
  const petname =
    renamed.exec(text)?.[1] ??
    called.exec(text.replace(/(?:以前|原来|曾|之前)叫[^，。,\s]*/g, ''))?.[1] ??
    begins.exec(text)?.[1] ??
    ours.exec(text)?.[1] ??
    firstIn(text)
  if (!petname && !breed) return
  const neutered = /没(?:有)?(?:绝育|做绝育)|未绝育|还没绝育|没绝/.test(text)
    ? 2
    : /绝育|[公母]的?绝了|公公|已绝|[噶嘎]了|[噶嘎]蛋/.test(text)
      ? 1
      : 0
  const ill = illnesses.filter(name => text.includes(name))
  const likes = /(?:喜欢|爱)(?:吃|喝)?([^，。,]+)/.exec(text)?.[1]
  return {
    petname: wordOf(petname).replace(beside, ''),
    breed,
    gender: boy.test(text) ? '男' : girl.test(text) ? '女' : '保密',
    birthday: birthdayIn(text, today),
    weight: heavy.test(text) ? (weightIn(text) ?? 0) : 0,
    canlay: neutered,
    sterildate: neutered === 1 ? dayBeside(text, /绝育/, today) : '',
    tohomedate: dayBeside(text, /到家|接回|领养|买回|带回/, today),
    allergy: [
      ...listIn(
        (/对([^，。,]+?)过敏/.exec(text) ??
          /吃([^，。,\s]+?)(?:会|就|容易)(?:身?上?痒|过敏|吐|拉|起疹|掉毛)/.exec(text))?.[1],
        allAllergens,
      ),
      ...barely(text),
    ].filter((name, at, all) => all.indexOf(name) === at),
    medicalhistory: ill,
    mainfoodpreferences: listIn(likes, food.flavours),
  }
}
