import { breeds } from '../../../lists/breeds'
import type { Part } from '../../parts'

const allBreeds = Object.values(breeds)
  .flat()
  .map(([name]) => name)
  .filter(name => name !== '其他')
/** What people call them every day. */
const nicknames: [RegExp, string][] = [
  [/英短|英国短毛|蓝白/, '英国短毛猫'],
  [/梨花|离花/, '狸花猫'],
  [/英长/, '英国长毛猫'],
  [/豹猫/, '孟加拉豹猫'],
  [/美短/, '美国短毛猫'],
  [/加菲|异短|异国短毛/, '加菲猫'],
  [/橘|大黄|黄猫/, '橘猫'],
  [/黑白|牛奶猫/, '奶牛猫'],
  [/俄蓝/, '俄罗斯蓝猫'],
  [/田园|土猫|乌云盖雪|踏雪寻梅|金被银床|流浪|中华|白猫|黑猫|串/, '中华田园猫'],
  [/无毛/, '斯芬克斯无毛猫'],
  [/折耳/, '苏格兰折耳猫'],
  [/矮脚|短腿|曼基康/, '曼基康矮脚猫'],
  [/德文/, '德文卷毛猫'],
  [/柯尼斯/, '柯尼斯卷毛猫'],
  [/挪森|挪威/, '挪威森林猫'],
  [/狮子猫/, '临清狮子猫'],
  [/仙女猫|拉格多尔/, '布偶猫'],
  // A coat that several breeds have.
  [/虎斑/, '虎斑猫'],
]
const OTHERS =
  /[狗犬兔鼠鸟鹦龟貂鸽]|羊驼|刺猬|龙猫|汪星|金毛|泰迪|柯基|边牧|比熊|哈士奇|二哈|拉布拉多|拉拉|萨摩|博美|法斗|英斗|吉娃娃|雪纳瑞|德牧|贵宾|阿拉斯加|西高地|比格|腊肠|京巴|约克夏|马尔济斯|巴哥|松狮|喜乐蒂|杜宾|罗威纳|伯恩山|可卡|西施|牧羊|猎/

/** "白色长毛，可能是狮子猫": where only its looks were marked. */
export const guessedIn = (text: string) =>
  text
    .split(/[，,。；;\s]+/)
    .flatMap(piece => /^(?:可能|应该|好像|大概|估计|看着|说)?就?是一?[只个条]?(.{2,5}?)吧?$/.exec(piece)?.[1] ?? [])
    .find(isBreed)

/** Whether a text names a breed, and not only a colour. */
export const isBreed = (said: string) =>
  allBreeds.some(name => said.includes(name.replace(/猫$/, ''))) || nicknames.some(([words]) => words.test(said))

/** "是只橘猫，不对，应该叫玳瑁" */
export function rightIn(text: string, parts: readonly Part[]) {
  const [wrong, right] = parts.filter(({ is }) => is === '种')
  return right && /不对|不是|[看认搞说]错/.test(text.slice(wrong!.end, right.at)) ? right.said : undefined
}

/** "小奶猫" tells no breed. */
const ANY_CAT = /^(?:[小大老新奶幼浪野母公胖肥瘦家宠那只的]|流浪|可爱|残?疾|退役|三脚)*猫(?:[咪猫]|[娃崽仔]子?)?$/
/** "奶狗", "小花狗" */
const ANY_DOG = /^[小大老新奶幼母公胖肥瘦花黑白灰黄棕的]*[狗犬](?:[狗崽仔]子?)?$/
/** "白颜色", "黑身白爪", "小可爱": how it looks, but no breed. */
const LOOKS =
  /^(?=.*(?:颜色|[身爪肚脸尾头背耳鼻底脚毛]))[纯全小大黑白灰黄橘棕花蓝绿色颜身爪肚脸尾头背耳鼻底脚长短毛的]+$|^[小大黑白灰黄橘]*(?:可爱|家伙|东西|宝贝|宝宝|煤球|毛球|团子|毛孩子?)$/
/** "灰白色的", "纯白异瞳" */
const COLOUR = /^(?:[纯全小]|[灰黑白花黄])+色?的?(?:异瞳)?[小猫]*$/
/** "缅因跟田园的串串", "英短串" */
const MIXED = /(?<=..)(?:串|混|杂交)/

/** "吉娃娃跟博美串的": both, where only one was marked. */
const BOTH = /([^，,。\s是]{2,5}[跟和与][^，,。\s]{2,5}?)的?(?:串|混血?)/
/** "他爸是美短他妈是狸花" */
const PARENTS =
  /(?:爸爸?是([^，,。\s]{2,5}?)[，,\s]*[他她它]?妈妈?|妈妈?是([^，,。\s]{2,5}?)[，,\s]*[他她它]?爸爸?)是([^，,。\s]{2,5})/
export const mixedIn = (text: string, breed: string) => {
  const [, father, mother, other] = PARENTS.exec(text) ?? []
  const one = father ?? mother
  if (one && other && one !== other) return `${one}和${other}串`
  const [mixed, both = ''] = BOTH.exec(text) ?? []
  return breed && both.includes(breed) ? mixed : undefined
}

/** "老金毛", "小泰迪" and "虎皮鹦鹉俩", but not "小鹿犬" */
function plainly(said: string) {
  const one = said.replace(/(?<=..)(?:[俩仨]|幼[犬崽]|幼崽)$|^[黑白灰黄棕红蓝]色的?(?=..)/g, '')
  const [kind = ''] = OTHERS.exec(one) ?? []
  return kind.length > 1 ? one.replace(/^[老小新]/, '') : one
}

/** As the list of breeds calls it. It has cats only: whatever else comes into the house keeps the name that was said. */
export const breedOf = (said: string, text: string) =>
  (ANY_DOG.test(said) || (LOOKS.test(said) && !isBreed(said)) ? '' : undefined) ??
  (MIXED.test(said) && !/^(?:中华)?(?:田园|土)猫?[串混]/.test(said) ? said : undefined) ??
  (OTHERS.test(said) || (!text.includes('猫') && OTHERS.test(text)) ? plainly(said) : undefined) ??
  allBreeds.find(name => said.includes(name)) ??
  allBreeds.find(name => name.length > 2 && said.includes(name.replace(/猫$/, ''))) ??
  nicknames.find(([words]) => words.test(said))?.[1] ??
  (ANY_CAT.test(said) ? '' : COLOUR.test(said) ? '中华田园猫' : said)

/** "哈士奇[二哈]", "[球球]" */
const NICKNAME = /^(?:(.)\1|[二大小阿老].)$/
const KIND = /(?:[狗犬兔鼠鸟龟貂猪猫]|鸽子|羊驼|刺猬|鹦鹉)$/
/** "捡了一只[鸽子]翅膀受伤了", "我孙子那个[兔子]归我养了": where nothing was marked. */
const BEAST = /[只条]([^，,。\s]{0,2}?(?:[兔鸟龟貂]|仓鼠|鸽子|羊驼|刺猬|鹦鹉|乌龟|兔子|金鱼))/
const ANY_BEAST = /^(?!.*[猫狗犬]).*?(?:^|[，,。\s个家的])(兔子|仓鼠|鸽子|羊驼|刺猬|鹦鹉|乌龟|小鸟)/
export const beastIn = (text: string) => (BEAST.exec(text) ?? ANY_BEAST.exec(text))?.[1] ?? ''
export const isKnown = (said: string) => isBreed(said) || OTHERS.test(said)

/** A name and a breed that stand side by side are easily taken for each other, or for one. */
export function apart(text: string, name: string, breed: string) {
  // "金毛寻回犬"
  if (name && /[犬猫]$/.test(name) && text.includes(breed + name)) return { name: '', breed: breed + name }
  const [kind] = OTHERS.exec(breed) ?? []
  const [, rest = ''] = kind && breed.startsWith(kind) ? text.split(kind, 2) : []
  const [next = ''] = /^[^，,。\s]*/.exec(rest) ?? []
  if (!name && NICKNAME.test(next)) return { name: next, breed: kind! }
  // "我妈那只花卷以后跟我住了", "胖虎，公，四岁"
  if (
    !name &&
    // "毛毛今年十岁了"
    (/^(.)\1$/.test(breed) || !/[毛鱼蛇蛙蟹虫蜴]$|守宫/.test(breed)) &&
    /^[^灰黑白黄蓝花色新小老]?[^灰黑白黄蓝色猫]{1,2}$/.test(breed) &&
    !KIND.test(breed) &&
    !isKnown(breed)
  )
    return { name: breed, breed: '' }
  // "大橘，五岁半"
  if (!name && /^[大小阿老][橘黄白黑灰花]$/.test(breed) && /^[，,。\s]/.test(text.split(breed)[1] ?? ''))
    return { name: breed, breed }
  // "咕咕，鸽子"
  return name && breed && KIND.test(name) && !isKnown(breed) ? { name: breed, breed: name } : { name, breed }
}

/** What else lives with people, and how they tell its sorts apart. */
const sorts: Record<string, string> = {
  鹦鹉: '虎皮 玄凤 牡丹 和尚 金刚',
  仓鼠: '三线 一线 布丁 银狐 金丝 紫仓',
  兔: '垂耳 侏儒 道奇',
  龟: '巴西 草',
}
/** "仓鼠，奶茶，三线的" */
export function sortIn(text: string, breed: string, name: string) {
  const kind = Object.keys(sorts).find(each => new RegExp(`^小?${each}子?$`).test(breed))
  const sort =
    kind &&
    sorts[kind]!.split(' ').find(
      each => each !== name && new RegExp(`${each}(?:的|${kind.at(-1)}|[，,。\\s]|$)`).test(text),
    )
  return sort && sort + kind
}

export const IS = /^(?:都|全)?是/
/** "仓鼠叫花生，[布丁仓鼠]", "都是布丁仓鼠": the finer kind, among the words that weren't understood. */
export const finer = (breed: string, unread: readonly string[]) =>
  unread
    .map(said => said.replace(IS, ''))
    .find(said => breed && said.endsWith(breed) && /^[^一只养买送有是]{1,3}$/.test(said.slice(0, -breed.length)))
