import { NUMBER, numberOf } from '../../sentence/numbers'
import { literally } from '../../sentence/pets'

/** "油条" is a name, "一条" isn't. */
const NAME =
  '(?!一[^一])(?:(?<=[油面薯辣])条|[^，,。；;：:、\\s的只条个公母男女弟妹都是有没不爱吃岁月斤猫狗和跟与\\d]){1,4}?'
/** "一只叫春卷一只叫烧麦", "公的叫珍珠，母的叫奶茶", "黄的叫柠檬蓝的叫蓝莓" */
const EACH =
  /(?:一[只个条]|(?:公|母|大|小|黄|蓝|白|黑|灰|花|橘|绿)的(?:那[只个条])?|哥哥|弟弟|姐姐|妹妹|妈妈|爸爸|孩子)叫/g
/** "还有一只英短叫烧麦" */
const ANOTHER = /(?:还有|另外?)一?[只个条][^，,。]*叫/
/** "汤圆是弟弟，麻薯是妹妹" */
const EACH_IS = new RegExp(`(?<=^|[，,。；;\\s])${NAME}是(?:弟弟|妹妹|哥哥|姐姐|公的|母的|男孩|女孩)`, 'g')
const SIBLINGS = /兄妹|姐弟|姐妹|兄弟|双胞胎|一窝/
const OF_ALL = new RegExp(`[，,。；;\\s]*(?:都|全)(?:[是在有]|(?=${NUMBER}个?半?[月岁]))`)

/** "布偶[两只]", "[一对]猫", but not "两只眼睛" and "生过一窝" */
const SEVERAL =
  /(?<!第)([两俩三仨四五])(?:[只条](?![前后眼耳爪腿脚街])|(?=[猫狗兔]))|(?<!是)一对(?!眼)|(?<=^|[来捡接抱]了?)一窝(?!里)/
const AND = '(?:[和跟与、]|[，,\\s]+)'
const ENDS = '(?=[，,。；;\\s]|$)'
/** "[春卷]和[烧麦]都是布偶", "[芝士]和[年年]是姐妹" */
const TOGETHER = new RegExp(
  `^(?:我们?家)?的?${NAME}[和跟与、]${NAME}(?=[，,\\s]*(?:都|俩|两[兄姐]|姐妹|兄弟|兄妹|姐弟|两[只个条]|一对|是(?:姐妹|兄弟|兄妹|姐弟|双胞胎|一[对窝]|两)))`,
)
/** "春卷三岁，烧麦一岁" */
const TOLD = new RegExp(`(?<=[，,。；;\\s])(?!${NUMBER})${NAME}是?(?=[公母]|${NUMBER}个?[岁月])`, 'g')

/** Where the names of several stand side by side: "布偶两只，[春卷，烧麦]". */
function namesIn(text: string) {
  const together = TOGETHER.exec(text)
  if (together) return { at: 0, said: together[0] }
  const several = SEVERAL.exec(text)
  if (!several) return
  const many = several[1] ? numberOf(several[1].replace('俩', '二').replace('仨', '三')) : 2
  const from = several.index + several[0].length
  const beside = new RegExp(
    `^([^，,。\\s]{0,5}[，,：:\\s]+(?:分别)?[叫是]?)(${NAME}(?:${AND}${NAME}){1,${many - 1}})${ENDS}`,
  )
  const [, between, said] = beside.exec(text.slice(from)) ?? []
  return said ? { at: from + between!.length, said } : undefined
}

/** The clauses that begin with a name: "雪碧母的两岁". */
const clausesOf = (name: string) => new RegExp(`[，,。；;\\s]+${literally(name)}[^，,。；;\\s]*`, 'g')

/** What tells of the first pet, and what of another: a form holds one. */
export function oneOf(text: string) {
  const names = namesIn(text)
  if (names) {
    const [first = '', ...others] = names.said.split(new RegExp(AND))
    const rest = text.slice(names.at + names.said.length)
    const told = others.map(name =>
      [name, ...(rest.match(clausesOf(name)) ?? [])].at(-1)!.replace(/^[，,。；;\s]+/, ''),
    )
    const own = others.reduce((left, name) => left.replace(clausesOf(name), ''), rest)
    const before = text.slice(0, names.at)
    // "两条金毛，叫大宝，…" leaves no doubt of what is the name.
    const ends = /^(?:[，,。；;\s]|$)/.test(own) ? '' : '，'
    return { text: `${before}${/^$|叫$/.test(before) ? '' : '叫'}${first}${ends}${own}`, others: told }
  }
  const [, second] = text.matchAll(EACH)
  const [, next] = SEVERAL.test(text) ? text.matchAll(TOLD) : []
  const [, sister] = text.matchAll(EACH_IS)
  const other = second ?? ANOTHER.exec(text) ?? next ?? sister
  const before = text.slice(0, other?.index)
  if (!other || (other !== next && other !== sister && !/叫|名/.test(before))) return { text, others: severalIn(text) }
  const rest = text.slice(other.index)
  // "哥哥叫可乐，妹妹叫雪碧，金渐层，五个月": brothers and sisters are alike.
  const own = SIBLINGS.test(text) ? /[，,。；;\s]/.exec(rest)?.index : undefined
  const end = OF_ALL.exec(rest)?.index ?? own ?? rest.length
  return { text: before + rest.slice(end), others: [rest.slice(0, end)] }
}

/** "捡了[两只小奶猫]": nobody said which is which. */
function severalIn(text: string) {
  const several = SEVERAL.exec(text)
  // "带了三只崽，我留了一只"
  if (
    !several ||
    /原来|已经有|本来|[再又][添加来多]|[留抱领挑选要]了?(?:其中)?一?[只个条](?!猫)/.test(text.slice(several.index + 2))
  )
    return []
  return [/^[^，,。；;！!\s]*/.exec(text.slice(several.index))![0]]
}
