import type { Part, Place, Reading } from '../../parts'
import type { Group } from '../../parts/groups'
import { timeWords } from '../../sentence/clock'
import { NUMBER } from '../../sentence/numbers'
import { anyNameOf, literally, petsIn, type Named } from '../../sentence/pets'
import { yuanOf } from './amounts'
import { feeOf } from './fees'
import { categoryIn, categoryOf, OTHER, thingsIn } from './goods'
import { COUNTED } from './paid'
import { PIECE } from '../prices'

const CLAUSE = /[，,。；;\s]/
/** What says nothing of what it was for. */
const AROUND =
  /^(?:\s|元|块钱|[付交]的|还有|另外|和|跟|又|再|了|的|买了?|给我?|[她他]?转了?我?|在|去|个|件)+|(?:\s|又|先|花了?我?|付了?|交了?|退了?|用了?|给了?|要|是|就|一?共|总共|合计|才|了|补?记一?下|另外|单独|各|每[天次只个]|：|:|[¥￥]|\d+(?:\.\d+)?|[一二两三四五六七八九]?[十百千][一二三四五六七八九十百]*(?:元|块钱?)?|用掉|花掉)+$/g

const JUST = new RegExp(`^(?:[啊哦]?不是?|不对|[每一]${PIECE}|具体|大概|好像|\\d{1,2}号|${NUMBER}[多来]*)$`)
const THING = /[猫狗]?(?:窝|粮|砂|碗|笼子?)/
const BOUGHT = /^[^，,。；;]*买了?一?[个只件包袋瓶]([^，,。；;\s\d]+)/
/** "医生开了120的药" */
const PRICED = /^(?:元|块)?的([^，,。；;\s\d]{1,8})/

/** What was told of a price of which no thing was marked. */
function saidOf(text: string, { head }: Group, from: number, names: string[]) {
  // "花了35块钱给猫买了个碗"
  const [, bought] =
    PRICED.exec(text.slice(head.end)) ??
    BOUGHT.exec(text.slice(from, head.at)) ??
    BOUGHT.exec(text.slice(head.end)) ??
    []
  const clauses = text.slice(from, head.at).split(CLAUSE)
  const told = clauses.map(clause => clause.replace(timeWords, '').replace(AROUND, '').replace(JUST, '').slice(0, 20))
  const said = told.findLast(Boolean) ?? ''
  const [thing] = thingsIn(text, names).concat(THING.exec(text) ?? [], /[定订]金|押金|尾款/.exec(text) ?? [])
  // "在美容店充了张500的卡"
  const [, shop] =
    /([^，,。；;\s在去到]{2,8}[店院馆所])[^，,。\d]{0,2}[充办]了?张?$/.exec(text.slice(from, head.at)) ?? []
  if (shop && bought?.endsWith('卡')) return shop + bought
  // "标价168，我磨了半天150拿下" says before what it was.
  return bought ?? (thingsIn(said, names).length || THING.test(said) ? said : (thing ?? said))
}

/** What is there for all, unless somebody says otherwise. */
const GOODS = new Set(['食品', '用品'])
/** What may stand between a name and what was done: "布丁和小黑都打了疫苗". */
const DONE = '(?:的|[只就也还又都各去是]|单独|另外|花了?|一起|[打做洗剪看滴买]了?)*'

const HOSPITAL = /医院(?!.*打车)[^，,。]{0,4}(?:处理|看|包扎|缝|清创)|出血.*医院|发炎.*医院/

/** Answers what a sum was for: a remark with whose it was and how many, and the category to which that belongs. */
export function purposesIn(
  text: string,
  groups: readonly Group[],
  { parts }: Reading,
  pets: Named[],
  names: string[],
  days: readonly Place[],
) {
  const [whose, ...others] = petsIn(text, pets)
  const name = anyNameOf(pets)
  const named = new RegExp(`(?<!除了?)${name}(?:\\s*[和跟与、]?\\s*${name})*(?=${DONE}\\s*$)`, 'i')
  const left = petsIn(new RegExp(`除了?(${name}(?:[和跟与、]?${name})*)`, 'i').exec(text)?.[1] ?? '', pets)
  const rest = pets.filter(pet => !left.includes(pet)).map(({ petname }) => petname)
  const labelled = (is: string, own: readonly Part[]) => own.filter(part => part.is === is)

  // "双十二囤的那批货" is kept on its day, not by it.
  const undated = days.reduce((rest, { at, end }) => rest.slice(0, at) + ' '.repeat(end - at) + rest.slice(end), text)
  /** "前天小黑的驱虫药85昨天猫抓板23" tells of another day. */
  const isApart = (from: number, to: number) =>
    labelled('时', parts).some(
      ({ at }) =>
        at < to &&
        groups.some(({ head }) => head.at > from && head.at < at) &&
        labelled('事', parts).some(part => part.at > at && part.at < to),
    )

  /** What is marked as paid for; not the blood test of "验血180，药是65", where another word is right beside the price. */
  function thingsOf({ head, parts: own }: Group) {
    const things = labelled('事', own)
    const earlier = groups.findLast(other => other.head.at < head.at)?.head.end ?? 0
    const beside = undated.slice(earlier, head.at).split(CLAUSE).at(-1)!.replace(AROUND, '')
    const isOther =
      things.every(({ end }) => end <= earlier) &&
      thingsIn(beside, names)[0] === beside &&
      !/尾款|[定订]金/.test(beside)
    if (isOther) return []
    // "买了猫罐头和冻干，罐头96"
    const again = things.some(({ said }) => said.includes(beside))
      ? undefined
      : labelled('事', parts).find(({ said, end }) => beside.length > 1 && end <= head.at && said.endsWith(beside))
    return again ? [again] : things
  }

  function thingOf(group: Group) {
    const { head } = group
    const things = thingsOf(group)
    const [first, last] = [things[0], things.at(-1)]
    if (!first || !last) {
      const earlier = groups.findLast(other => other.head.at < head.at)?.head.end ?? 0
      return saidOf(undated, group, /[一-龥]{2}/.test(text.slice(earlier, head.at)) ? earlier : 0, names)
    }
    const before = text.slice(0, first.at)
    // "洗澡布丁120年糕150" tells each time whose.
    const own = [elsewhere.slice(0, head.at), elsewhere.slice(0, first.at)].flatMap(
      each => named.exec(each)?.[0] ?? [],
    )[0]
    const many = new RegExp(`(?<!第)${COUNTED}的?$`).exec(before)?.[0] ?? ''
    const after = many ? '' : (new RegExp(`^${COUNTED}(?!\\s*\\d)`).exec(text.slice(last.end, head.at))?.[0] ?? '')
    return (own ?? '') + many + things.map(({ said }) => said).join('、') + after
  }

  const categoryFor = (things: readonly Part[], remark: string) =>
    // What a hospital does is no grooming.
    HOSPITAL.test(text) && names.includes('医疗') && things.length === 1 && groups.length === 1
      ? '医疗'
      : things.length
        ? categoryOf(things.map(({ said }) => said).join(''), names)
        : (categoryIn(remark, names) ?? OTHER)

  /** "猫窝69布丁的，猫抓板25": a name right behind a price is that of this only. */
  const behind = new RegExp(`(?<=\\d(?:元|块)?\\s*)(?:是?给)?(${name})的(?=$|[，,。；;\\s])`, 'gi')
  const elsewhere = text.replace(behind, said => ' '.repeat(said.length))
  const ownerOf = ({ head }: Group) =>
    [...text.matchAll(behind)].find(
      ({ index }) => /^(?:元|块)?\s*$/.test(text.slice(head.end, index)) && index >= head.end,
    )?.[1]

  /** "小黑看病，挂号20，验血180": all of it was for him. But the cans of "小黑看病100，罐头100" weren't. */
  function isHis({ head }: Group, category: string) {
    if (!whose || others.length || left.length) return false
    const at = elsewhere.lastIndexOf(whose.petname, head.at)
    const first = groups.find(other => other.head.at > at && other.head.at < head.at)
    const isOwn = first && /^[^，,。；;\s]*$/.test(text.slice(at, first.head.at))
    return (
      groups.length === 1 ||
      (at >= 0 &&
        at < head.at &&
        !isApart(at, head.at) &&
        // "给布丁买了化毛膏45，给自己买了杯奶茶18"
        !/给我?自己/.test(text.slice(at, head.at)) &&
        (!isOwn || !GOODS.has(category) || categoryFor(labelled('事', first.parts), '') === category)) ||
      new RegExp(`都是给?${literally(whose.petname)}的(?:$|[，,。；;\\s])`).test(text.slice(head.end))
    )
  }

  return (group: Group, cost: number) => {
    const fee = feeOf(text, group.head)
    if (fee) return { remark: fee, category: categoryOf(fee, names) }
    const things = thingsOf(group)
    const said = thingOf(group)
    const category = categoryFor(things, said)
    // "疫苗一针八十，三只都打了": it wasn't one; and of "两袋猫砂，一袋32一袋36" each was.
    const isOneOf = things.some(part => groups.filter(({ parts }) => parts.includes(part)).length > 1)
    const isMore = cost > yuanOf(group.head.said) || /[两三仨俩]只?都/.test(text)
    const thing = said.replace(
      new RegExp(isOneOf ? `^${COUNTED}` : isMore ? `^一${PIECE}的|(?<=.)一${PIECE}$` : '$^'),
      '',
    )
    const owner = ownerOf(group)
    const own =
      owner && !said.includes(owner)
        ? owner
        : left.length && groups.length === 1
          ? rest.join('和')
          : whose && !said.includes(whose.petname) && isHis(group, category)
            ? whose.petname
            : ''
    return { remark: own + thing, category }
  }
}
