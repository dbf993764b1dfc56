import type { Part } from '../../parts'
import { NUMBER, numberOf } from '../../sentence/numbers'
import { clauseOf } from '../clauses'
import { PIECE } from '../prices'

const HOW_MANY = new RegExp(NUMBER)
const amountOf = (said: string) => numberOf(HOW_MANY.exec(said.replace('俩', '两'))?.[0] ?? '一')

const BOUGHT = /买|囤|到了|到货|下单|收到|补了|快递/
/** "只剩五个", "开了新的一支，柜子里还有一支", "改成5包" */
const LEFT =
  /(?:剩(?:下|了)?|拿(?:出来?|走)了?|改[成为到]|里[^，,。；;\s]{0,4}[还只]有|(?<!刚|医生|大夫|医院|兽医)开了(?:新的?)?)\s*$/
/** "消炎药开了两板，一板十片" came from the vet. */
const isPrescribed = (text: string, { said, end }: Part) =>
  /[片粒颗]$/.test(said) || new RegExp(`^[，,\\s]*[一每]${said.at(-1)}(?:有|装)?${NUMBER}`).test(text.slice(end))
const REST = new RegExp(`还?剩了?${NUMBER}${PIECE}[^，,。；;\\s]{0,4}$`)
/** "送了十罐给朋友" */
const GAVE = /[送给分]了?\s*$/
export const OTHERS = '(?:朋友|邻居|同事|同学|隔壁|楼下|别人|人家?|流浪|救助|闺蜜|亲戚|室友|我?[姐妹哥弟爸妈姨叔])'
const AWAY = new RegExp(`^[^，,。；;\\s]*给${OTHERS}`)
/** "分给隔壁猫5根" */
const GAVE_TO = new RegExp(`[送分]给?了?${OTHERS}[^，,。；;\\s\\d]{0,3}$`)
/** "湿巾、尿垫、垃圾袋都没了" */
const ALL_EMPTY = /(?:没|[用吃喝喂]完|[用吃喝]光|见底)了[呀啊哦]?$/
/** "翻出来三罐主食罐，过期了，扔了", "年糕不吃，送同事了", but not "买了新猫窝，旧的扔了" */
const ALL_WENT = new RegExp(
  `(?<!${NUMBER}${PIECE}[^，,。；;\\s\\d]{1,4})(?:^|[，,。；;\\s])(?:就|都|全|也|只好|直接|已经|被?我)*(?:[扔丢倒]掉?了|送给?了?${OTHERS}了?)(?=$|[，,。；;\\s])(?!.*(?:买|囤|补|新|到了))`,
)
/** "199，送了3小包": what came with a thing is none of it. */
const BONUS = new RegExp(`(?:^|[\\s，,。；;\\d元块]|${PIECE})(?:又|还|另外|额外)*[送赠]了?(?:送|了)*\\s*$`)
/** "又买了2包" */
const AGAIN = /[又再](?:[买加来补囤拿要入]|下单)?了?\s*$/
/** "猫粮放在阳台柜子里" */
const OPENED = /(?:打开|拆开|开封|加满)了|[放搁]在?[^，,。；;\s]{0,4}(?:[柜箱]子?|阳台|厨房|冰箱|抽屉|架子)/
/** "冻干又拆了一桶，柜子里现在剩两桶", "刚拆了一袋新粮，就剩一袋没开的" */
const OPENED_ANOTHER = new RegExp(`(?:又|刚(?=.*剩))[拆开]封?了${NUMBER}${PIECE}`)
/** "F32" is a sort. */
const LETTER = /[a-z]$/i

/** "送了三个给朋友" where nobody marked it */
const GIVEN = new RegExp(`[送给分]了?${NUMBER}${PIECE}给(?:朋友|邻居|同事|别人|人家|隔壁)`)
export const givenIn = (text: string) => GIVEN.exec(text)?.[0] ?? []

/** "猫粮7公斤，1月底[得再买]": that day nothing expires. */
const BUYS_THEN = /^[^，,。；;\s]{0,4}[再又][去来]?[买囤补]/

/** "羊奶24罐到了，漏了两罐", "又抓烂一个" */
const BROKEN = /(?:[抓咬弄摔压用][烂坏破碎]|[烂坏破碎漏]了|[扔丢]了)\s*$/

/** "驱虫药，4公斤[以下的猫用的]" tells no size of the thing. */
const FOR_WHOM = /^以[下上内]|^的?[小大成幼]?[猫狗犬]咪?(?:[用吃]|$|[，,。；;\s])/

type Role = 'own' | 'more' | 'bonus' | 'given' | 'kept back' | 'no price' | 'old price' | 'next time' | 'for whom'

/** What a count or a price is to the thing of which it seems to tell. */
function roleOf(text: string, part: Part, names: Part[]): Role {
  const before = text.slice(0, part.at)
  if (part.is === '价' || part.is === '单')
    return LETTER.test(before) ? 'no price' : /原价\s*$/.test(before) ? 'old price' : 'own'
  // "开封后一个月内吃完"
  if (part.is === '期' && /开封?[之以]?后?[^，,。；;\s\d]{0,2}$/.test(before)) return 'next time'
  if (part.is === '期' && BUYS_THEN.test(text.slice(part.end))) return 'next time'
  if (part.is === '规' && FOR_WHOM.test(text.slice(part.end))) return 'for whom'
  // "送了俩罐头" tells how many cans.
  if ((part.is !== '数' && part.is !== '每') || names.some(({ at }) => at === part.end)) return 'own'
  if (LEFT.test(before) && !(before.endsWith('开了') && isPrescribed(text, part))) return 'kept back'
  if (BROKEN.test(before)) return 'given'
  if ((GAVE.test(before) && AWAY.test(text.slice(part.end))) || GAVE_TO.test(before)) return 'given'
  const isTold = names.some(({ end }) => end <= part.at) && (/\d/.test(before) || BOUGHT.test(before))
  if (isTold && BONUS.test(before)) return 'bonus'
  return AGAIN.test(before) ? 'more' : 'own'
}

/** Which parts tell what came, how many and for how much; `others` look alike, and their owner should know. */
export function counted(text: string, parts: Part[]) {
  const names = parts.filter(({ is }) => is === '名')
  const roles = new Map(parts.map(part => [part, roleOf(text, part, names)]))
  const having = (...some: Role[]) => parts.filter(part => some.includes(roles.get(part)!))
  // "买了10罐，送了2罐" are all alike.
  const isAlike = ({ said }: Part) =>
    names.length < 2 && having('own').some(part => part.is === '数' && part.said.at(-1) === said.at(-1))
  const isPriced = having('own').some(({ is }) => is === '价' || is === '单')
  // "打八折，原价20" leaves open what was paid.
  const others = [
    ...having('given', 'next time', 'for whom'),
    ...(isPriced ? [] : having('old price')),
    ...having('bonus').filter(part => !isAlike(part)),
  ]
  // "赠了2小包20克的"
  const isOfOthers = (part: Part) =>
    part.is === '规' && others.some(other => other.end <= part.at && clauseOf(text, other)[1] >= part.end)
  const own = having('own').filter(part => !isOfOthers(part))
  for (const more of having('more')) {
    const first = own.findIndex(({ is, said }) => (is === '数' || is === '每') && said.at(-1) === more.said.at(-1))
    const { said } = own[first] ?? more
    if (first < 0) own.push(more)
    else own[first] = { ...own[first]!, said: `${amountOf(said) + amountOf(more.said)}${said.at(-1)}` }
  }
  // "滤网换新的了，还剩三个备用"
  const isRest = REST.test(text) && own.every(({ is }) => is === '名') && !BOUGHT.test(text)
  // "罐头只剩五个", "羊奶粉打开了，只能放一个月": nothing came.
  const isGone =
    ALL_WENT.test(text) ||
    isRest ||
    (ALL_EMPTY.test(text) && !BOUGHT.test(text)) ||
    ((OPENED_ANOTHER.test(text) ||
      ((having('given', 'kept back', 'next time').length > 0 || OPENED.test(text)) &&
        own.every(({ is }) => is === '名' || is === '保'))) &&
      !BOUGHT.test(text.replace('买多', '')))
  return { parts: own.toSorted((a, b) => a.at - b.at), others, isGone }
}
