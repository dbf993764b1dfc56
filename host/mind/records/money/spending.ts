import type { LedgerRecord } from '../../../../api/ledger'
import { partsOf, SURE, type Part, type Place, type Reading } from '../../parts'
import { doubtsIn } from '../../parts/doubts'
import { groupsOf, type Group } from '../../parts/groups'
import { timeWords } from '../../sentence/clock'
import { daysNamed } from '../../sentence/days'
import { petsIn } from '../../sentence/pets'
import { manyIn, shareOf, yuanOf } from './amounts'
import { directed } from './direction'
import { heads, isBeforeRate, paidIn } from './paid'
import { thingsIn } from './goods'
import { dayIn, eachDay } from './paidOn'
import { cameBack, hasNotCome, hasNotLeft } from './moved'
import { purposesIn } from './purpose'
import { toldOf } from './told'
import { unclearIn } from './unclear'
import { withPrices } from './unmarked'

/** Numbers that are no money, whatever they look like. */
const NUMBERED =
  /\d+(?:\.\d+)?%|(?:尾号|卡号|会员号)(?:码)?[:：#\s]*[a-z]*\d[\w-]*|(?:快递单|订单|单号|编号|货号|条码|电话|手机|快递|运单)(?:号码?)?[:：#\s]*[a-z]*\d[\w-]{5,}|(?<![\d.])\d{7,}(?![\d.])|20\d\d(?=全?年)|(?:体温(?!计)|指标|肌酐)[^\d，,。]{0,3}\d+(?:\.\d+)?(?![\d.]|元|块)/gi

export type Spending = Pick<LedgerRecord, 'amount' | 'type' | 'category' | 'remark'> & { day: string }

const WHOLE = /[一总]共花?了?\s*$/
const SUM = /(?:一共|总共|合计|[加合]起来|拢共|共)(?:花了?|是|刚?好|正好|才|也?就)*\s*$/

/** What was paid for one thing: for all of them, less what was taken off. */
function costOf(text: string, { head, parts }: Group, cats: Parameters<typeof manyIn>[3], later: readonly Group[]) {
  const counted = parts.find(({ is, sure }) => is === '数' && sure > SURE)?.said
  // "138元，优惠了20" tells what was paid, and so does "用券减20，实付179".
  const less = parts.filter(
    ({ is, at, end }) =>
      is === '减' &&
      at > head.at &&
      !/(?:(?:优惠|省|便宜)了?|[，,\s]折?合)$/.test(text.slice(0, at)) &&
      !/到手|券后/.test(text) &&
      // "付了168元，返了个5块红包下次用"
      !/^[^，,。]*(?:下[次回]|下个?月|以后)/.test(text.slice(end)) &&
      // "化毛膏68鱼油119，用了张20的券" takes it off once.
      !later.some(group => group.head.at < at && group.parts.some(part => part.at === at)),
  )
  return yuanOf(head.said) * manyIn(text, head, counted, cats) - less.reduce((sum, { said }) => sum + yuanOf(said), 0)
}

/** "替同事买的罐头99，钱给我了", "朋友托我代买的罐头78，他已经转我了" */
const ALL_BACK = /(?:[帮替代](?!我)[^，,。\d]{1,6}买|[托让]我[^，,。\d]{0,4}买).*(?:转|给|还)给?我了(?=$|[，,。；;\s])/
const HALF_BACK = /(?:转|给|还|付)了?给?我一半|报销了?一半/

const isChange = ({ is }: Part) => is === '改'
const MENDS = /[改错删撤]|不[是对]|去掉|弄反|记成|写成|多记|重复/
/** What is marked in a text. "月初那个摄像头199记一下" sounds as if something were to be changed, but it's only told. */
function markedIn(text: string, pets: { petname: string }[]) {
  let read = partsOf('money', text, pets)
  for (const instead of ['买的，', '   '])
    if (read.parts.some(isChange) && !MENDS.test(text))
      read = partsOf(
        'money',
        text.replace(/那[个批笔单次天]|记一下/g, said => instead.slice(0, said.length)),
        pets,
      )
  return read
}

interface Known {
  names: string[]
  today: string
  pets: { petname: string }[]
}

/** What would be wrong in the book: a remark only says it in other words. */
const toldBy = ({ spending }: { spending: Spending[] }) =>
  spending.map(({ amount, type, category, day }) => [amount, type, category, day].join()).join(' ')

/** Reads "餐盒66，纯净水一箱30": what was bought, and what that cost. */
export function spendingIn(text: string, names: string[], today: string, pets: { petname: string }[]) {
  const known = { names, today, pets }
  const read = markedIn(text, pets)
  const { reading, groups, left, others, ...told } = tell(text, read, known)
  const doubts = doubtsIn(text, read, toldBy(told), other => toldBy(tell(text, other, known)))
  // "冻干记不清了好像是八十多"
  const lost = read.parts.filter(
    ({ is, at, end, said }) =>
      is === '改' && /\d|[十百]/.test(said) && !groups.some(({ head }) => head.at < end && head.end > at),
  )
  const doubtful = unclearIn(text, [...doubts, ...lost.map(({ said }) => said)], reading, groups, told.spending, [
    ...others,
    ...left,
  ]).filter(piece => !told.unsure.some(each => piece.includes(each)))
  return { ...told, doubtful }
}

/** What a reading of a text says of money. */
function tell(text: string, read: Reading, { names, today, pets }: Known) {
  const reading = withPrices(text, {
    ...read,
    // "两千块钱" bought no "块钱", and "一共买了三样" doesn't say what.
    parts: read.parts.filter(
      part =>
        !(isChange(part) && !MENDS.test(text)) && !(part.is === '事' && /^(?:[元块钱]+|.[样种])$/.test(part.said)),
    ),
  })
  const found = groupsOf(reading, heads)
  const toldFor = toldOf(
    text,
    found.map(({ head }) => head),
    pets,
  )
  // "小鱼干、猫草、梳子，三样加起来一百"
  const isOfAll = found.length === 1 && SUM.test(text.slice(0, found[0]!.head.at))
  const groups = found.map(({ head, parts }) => ({
    head: directed(text, head, toldFor(head)),
    parts: isOfAll ? reading.parts.filter(part => part.is === '事' || parts.includes(part)) : parts,
  }))
  const has = (label: string) => groups.some(({ head }) => head.is === label)
  const placesOf = (pattern: RegExp) =>
    [...text.matchAll(pattern)].map(({ 0: said, index }) => ({ at: index, end: index + said.length }))
  const numbered = placesOf(NUMBERED)
  const isNumber = ({ at, end }: Place) => numbered.some(other => other.at < end && other.end > at)
  // "20261230" may be an order, but "2026年12月20日" is a day.
  const days = daysNamed(text, today).filter(day => !isNumber(day) || /年.*月/.test(text.slice(day.at, day.end)))
  // Neither a day nor an hour is money, whatever stands beside it.
  const others = [...days, ...numbered, ...placesOf(timeWords)]
  const isPaid = paidIn(text, groups, others)
  const dayOf = dayIn(
    text,
    groups,
    reading.parts.filter(part => !isNumber(part)),
    days,
    today,
  )

  // "猫粮299，湿巾12.9，减了30": nobody gets money for wipes.
  for (const { head, parts } of groups)
    for (const less of parts.filter(({ is, said }) => is === '减' && yuanOf(said) >= yuanOf(head.said))) {
      const dearest = groups.toSorted((a, b) => yuanOf(b.head.said) - yuanOf(a.head.said))[0]!
      if (dearest.head === head || dearest.head.at > less.at || groups.length < 2) continue
      for (const group of groups) group.parts = group.parts.filter(part => part !== less)
      dearest.parts.push(less)
    }
  // What lists know needs no second look.
  for (const part of reading.parts)
    if (
      (part.is === '时' && days.some(({ at, end }) => at <= part.at && end >= part.end)) ||
      (part.is === '事' && thingsIn(part.said, [])[0] === part.said)
    )
      part.sure = 1

  const purposeOf = purposesIn(text, groups, reading, pets, names, days)
  const isBack = has('收')
  const spending: Spending[] = []
  const unsure: string[] = []
  const left: Place[] = []
  let all = 0
  for (const [index, group] of groups.entries()) {
    const { head, parts } = group
    if (head.is === '问' || head.is === '改' || !isPaid(head)) continue
    const type = head.is === '收' ? 1 : 2
    const before = text.slice(0, head.at)
    const earlier = text.slice(0, groups[index - 1]?.head.at)
    // "体检1280，定金交过了，今天把剩下的1080付了", "洗澡88，老板抹零收了85"
    const isOfFirst = /(?:剩下|余下)的?\s*$|抹了?零[^\d，,。]{0,4}$/.test(before)
    const about = isOfFirst ? { ...group, parts: groups[0]!.parts } : group
    const things = about.parts.filter(({ is }) => is === '事')
    const cost = costOf(
      text,
      group,
      {
        named: petsIn(text, pets).length,
        beside: petsIn(/[^，,。；;\d]*$/.exec(before)![0], pets).length,
        all: pets.length,
      },
      groups.slice(index + 1),
    )
    // "总共120，我出60"
    const last = spending.at(-1)
    if (
      last?.type === type &&
      cost < all &&
      /(?<![邮运]费)(?:我[出付给]|先[^，,。\d]{0,6}?[付交给]|(?<=[，,。；;\s])我)了?[^\d，,。]{0,2}$/.test(before)
    ) {
      last.amount = Math.round(cost * 100)
      continue
    }
    // "猫砂79，用了50的购物卡，自己掏了29"
    if (last?.type === type && cost === all && /自己[掏出付花]了?\s*$/.test(before)) continue
    // "罐头30，牙膏20，一共50", "50一次来了3次，转她150", "3袋一共105，35一袋"
    const isNew = things.some(({ said }) => !spending.some(({ remark }) => remark.includes(said)))
    const isSum =
      cost === all && !isNew
        ? spending.length > 1 || /(?:转|付|给|共|对)(?:了|她|他|我|给)*\s*$/.test(before) || cost > yuanOf(head.said)
        : spending.length > 1 && SUM.test(before)
    // "一人一半，她转了我45" is her half.
    const isShare = type === 1 || /我[^，,。\d]{0,4}(?:[出付给掏][了的]?|那份是?)$/.test(before)
    const share =
      isShare || isBack || HALF_BACK.test(text) ? 1 : shareOf(text, parts.find(({ is }) => is === '份')?.said)
    const amount = Math.round(cost * share * 100)
    // "猫粮和零食一共412，猫粮300"
    const isPart =
      last?.type === type && things.some(({ at }) => at > earlier.length) && !isNew && cost < all && WHOLE.test(earlier)
    if (!(amount > 0) || (last && isSum) || isPart) continue
    const told = toldFor(head)
    const hasStayed = type === 1 ? hasNotCome(told) : hasNotLeft(told) || cameBack(told) || isBeforeRate(text, head)
    if (!hasStayed) all += cost
    const { remark, category } = purposeOf(about, cost)
    // It went out, or came in, or was none of it.
    if (hasStayed || head.chance(...(type === 1 ? ['收'] : ['价', '单'])) < SURE) {
      unsure.push(remark.includes(head.said) ? remark : `${remark}${head.said}`)
      left.push(head)
    } else
      for (const day of eachDay(text, groups, days, cost) ?? [dayOf(group)])
        spending.push({ amount, type, category, remark, day })
  }
  // "驱虫药128，室友转了我一半"
  const [only, ...more] = spending
  const back = HALF_BACK.test(text) ? 0.5 : ALL_BACK.test(text) ? 1 : 0
  if (only?.type === 2 && !more.length && back)
    spending.push({ ...only, amount: Math.round(only.amount * back), type: 1 })
  return { spending, unsure, mends: has('改'), asks: has('问'), reading, groups, left, others }
}
