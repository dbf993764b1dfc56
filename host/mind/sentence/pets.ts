import { NUMBER, numberOf } from './numbers'

export interface Named {
  petname: string
}

/** A text as a pattern that means nothing but itself. */
export const literally = (text: string) => text.replaceAll(/[.*+?^${}()|[\]\\]/g, '\\$&')

/** A pattern for any of the names, whatever owners call their pets; without pets, it finds nothing. */
export const anyNameOf = (pets: readonly Named[]) =>
  `(?:${
    pets
      .flatMap(({ petname }) => petname || [])
      .toSorted((a, b) => b.length - a.length)
      .map(literally)
      .join('|') || '(?!)'
  })`

/** Writes a character in place of each name, and another for the rest of it: the text stays as long as it was. */
export const withoutNames = (text: string, pets: readonly Named[], first: string, rest: string) =>
  // "下巴小黑点" names nobody.
  text.replace(
    new RegExp(`${anyNameOf(pets)}(?!(?<=[黑白红])[点斑](?![了眼药滴上过完一心]))`, 'gi'),
    name => first + rest.repeat(name.length - 1),
  )

/** Whom a sentence names, in the order in which it does. */
export function petsIn<Pet extends { petname: string }>(said: string, pets: Pet[]) {
  let rest = said.toLowerCase()
  return pets
    .toSorted((a, b) => b.petname.length - a.petname.length)
    .flatMap(pet => {
      const name = pet.petname.toLowerCase()
      const at = rest.indexOf(name)
      // A longer name may hold a shorter one.
      rest = rest.replaceAll(name, ' '.repeat(name.length))
      return at < 0 ? [] : { pet, at }
    })
    .toSorted((a, b) => a.at - b.at)
    .map(({ pet }) => pet)
}

const all =
  /它们|他们|她们|[崽娃猫宝贝孩子]们|都有份|每个(?!月|星期|礼拜|小时|钟头)|全(?=喂|吃|都)|大家|全员|全体|猫咪们|[每各]只|[一每]猫|一人(?=[一半两\d来喂给])|每人|^[^和跟、早晚]*各(?=[\d一二两三半]+(?!次))|全部|所有(?:的)?猫|全家|孩子们/
const some = new RegExp(
  `(?<![吃喝喂买]了?|[我你咱])((?:俩|仨)(?!礼拜|星期|个?月|小时|钟头|次|天|年)|${NUMBER}(?=只|[个位](?:猫|公|母|女|男|弟|妹|崽|娃|伢|宝|家伙|都|小|毛孩|主子|祖宗)|猫|小只|小家伙|毛孩子|主子))`,
)
const number: Record<string, number> = { 俩: 2, 仨: 3 }

/** Whoever speaks of one brother may mean a person, of two that live there hardly. */
const brothers = '弟弟|小子|儿子|小伙子?|兄弟|公'
const sisters = '妹妹|姑娘|闺女|女儿|丫头|姐妹|小公主|母'
const HE = new RegExp(`(?<!是)公的|公猫|男孩子?|男生|[个俩只](?:${brothers})|(?:${brothers})们`)
const SHE = new RegExp(`(?<!是)母的|母猫|女孩子?|女生|[个俩只](?:${sisters})|(?:${sisters})们`)

export interface Whom<Pet> {
  pets: Pet[]
  /** So many are meant, but nobody said which. */
  open?: number
}

/** Whom a piece of a sentence is about; nothing where it doesn't say. */
export function whomIn<Pet extends { petname: string; gender?: string }>(
  text: string,
  pets: Pet[],
): Whom<Pet> | undefined {
  const everybody = petsIn(text, pets)
  // "年糕偷吃了布丁的粮" is about 年糕.
  const named = everybody.filter(
    // "小黑跟布丁的疫苗" is about both.
    ({ petname }, index) => !index || !new RegExp(`(?<![和跟与、])${literally(petname)}的`, 'i').test(text),
  )
  // "打了狂犬的是小黑跟年糕，布丁跑了"
  const done = named.filter(({ petname }) => {
    const at = text.toLowerCase().indexOf(petname.toLowerCase())
    return !(
      /[了过]/.test(text.slice(0, at)) && /^(?:流|没|不|跑|逃|躲|溜|吐|发烧|有点)/.test(text.slice(at + petname.length))
    )
  })
  if (done.length && done.length < named.length) return { pets: done }
  const except = /除了?(?=.{1,12}(?:都|全|其他|别的|外))/.exec(text)
  if (named.length && except) return { pets: pets.filter(pet => !named.includes(pet)) }
  if (named.length) return { pets: named }
  // "俩公的", but "室友非说是公的" tells of the one before.
  const sex = HE.test(text) ? '男' : SHE.test(text) ? '女' : ''
  const alike = sex ? pets.filter(({ gender }) => gender === sex) : []
  const [, count] = some.exec(text) ?? []
  const many = count ? (number[count] ?? numberOf(count)) : sex && /[那这][只个]/.test(text) ? 1 : 0
  // "两个母的", where only one is known to be: it's for the owner to say which.
  if (alike.length) return many && many !== alike.length ? { pets: [], open: many } : { pets: alike }
  if (many > 1 && many < pets.length) return { pets: [], open: many }
  // "尿团五个" counts no cats.
  if ((many > 1 && many <= pets.length) || all.test(text)) return { pets }
}

const GROUP = new RegExp(
  `(?:[那这我]|我家|家里)?(?:[公母]的?[两三四][只个]|(?:[俩仨]|[两三四][只个位])小?(?:[公母][的猫]|男生|女生|男孩子?|女孩子?|${brothers}|${sisters})|(?:${brothers}|${sisters})们)(?![们给帮陪喂带的猫])`,
  'g',
)
/** "老大老三都吃了，就年糕剩了点", but not "老大放学回来喂的": by age, or as many as are left when all others are named. */
const BORN = /(?:老[大二三四五][和跟、]?)+(?=[^，,。；;\s喂给帮说放]{0,5}[吃喝舔剩拉尿吐])/g
function byAge<Pet extends { petname: string; birthday?: string }>(
  said: string,
  pets: readonly Pet[],
  left: readonly Pet[],
) {
  const many = said.match(/老/g)!.length
  const days = new Set(pets.map(({ birthday }) => birthday || ''))
  if (days.size < pets.length || days.has('')) return many === left.length ? left : []
  const eldest = pets.toSorted((a, b) => (a.birthday! < b.birthday! ? -1 : 1))
  return [...said.matchAll(/老(.)/g)].flatMap(([, rank]) => eldest['大二三四五'.indexOf(rank!)] ?? [])
}

/** "我家那个胖小子", where just one is male. */
const ONLY_ONE = new RegExp(
  `(?:我家)?(?:[那这][个只])?[小大胖肥臭傻坏]{1,2}(?:${brothers}|${sisters}|妞)(?![们给帮陪喂带的猫])`,
  'g',
)
/** "三个幺儿", "两位祖宗": cats that are counted. */
const DEARS =
  /(?<=[两三四五俩仨])[个位只]?小?(?:幺儿|幺妹|崽崽?|娃儿?|乖乖|宝贝|宝宝|毛孩子?|家伙|祖宗|主子|吃货|活宝|冤家|东西)(?![们的])/g

/** "俩妹妹" are "布丁和年糕", where just these two are female. */
export function withNames(
  text: string,
  pets: readonly { petname: string; gender?: string; birthday?: string; weight?: number }[],
) {
  const left = pets.filter(pet => !petsIn(text, [pet]).length)
  const named = (some: readonly { petname: string }[]) => some.map(({ petname }) => petname).join('和')
  return text
    .replace(BORN, said => named(byAge(said, pets, left)) || said)
    .replace(ONLY_ONE, said => {
      const alike = whomIn(`的${said.slice(-2)}们`, [...pets])?.pets ?? []
      // Of two, it's the fat one.
      const [one, next] = alike.toSorted((a, b) => (b.weight ?? 0) - (a.weight ?? 0))
      // "大丫头吃了半碗，小丫头没动" tells of two.
      const isAlone = new Set(text.match(ONLY_ONE)).size === 1
      const isOnly = isAlone && one && (!next || (/[胖肥]/.test(said) && one.weight! > next.weight! * 1.1))
      return isOnly && left.includes(one) ? one.petname : said
    })
    .replace(DEARS, '只猫')
    .replace(GROUP, said => {
      const whom = whomIn(said, [...pets])
      // Of whom nobody said what it is, the rest is meant.
      const isOpen = whom?.open === left.length || (whom?.pets.length === 1 && left.length > 1)
      const meant = isOpen ? left : (whom?.pets ?? [])
      return meant.length > 1 && meant.length < pets.length ? named(meant) : said
    })
}

const dogs =
  /狗(?!的|用|粮)|犬(?!用)|金毛|泰迪|柯基|柴犬|边牧|比熊|哈士奇|二哈|拉布拉多|萨摩|博美|法斗|吉娃娃|雪纳瑞|德牧|贵宾|阿拉斯加/
/** Whom a question is about. "狗的驱虫药" is something that a cat got. */
export const speciesIn = (text: string) =>
  text.includes('猫') ? '猫' : dogs.test(text) ? '狗' : /兔(?!肉)/.test(text) ? '兔子' : '猫'
