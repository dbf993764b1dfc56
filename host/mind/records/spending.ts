/*
 * Turns a sentence about money into ledger entries. The marked parts are gathered into groups
 * around their sums, and a sum that was left unmarked is added first where it can be found. The
 * groups are then walked from left to right, each checked for being money at all, for its
 * direction, count, discount and share, and for merely repeating what was booked before. That walk
 * depends on its order, as a running total and the last entry decide what a later sum means. Sums
 * that are too uncertain are handed back as text instead of being booked.
 */
import type { LedgerRecord } from '../../../api/ledger'
import { partsOf, SURE, type Part, type Place, type Reading } from '../parts'
import { doubtsIn } from '../parts/doubts'
import { groupsOf, type Group } from '../parts/groups'
import { timeWords } from '../sentence/clock'
import { daysIn, daysNamed, monthsAgo } from '../sentence/days'
import { NUMBER } from '../sentence/numbers'
import { petsIn } from '../sentence/pets'
import { manyIn, shareOf, yuanOf } from './amounts'
import { categoryIn, categoryOf, OTHER } from './goods'
import { PIECE, priceIn } from './prices'

/** Numbers that are no money, whatever they look like. */
const NUMBERED =
  /(?:尾号|卡号|会员)(?:号码?)?[:：#\s]*[a-z]*\d[\w-]*|(?:快递单|订单|单号|编号|货号|条码|电话|手机|快递|运单)(?:号码?)?[:：#\s]*[a-z]*\d[\w-]{5,}|(?<![\d.])\d{7,}(?![\d.])/gi

/**
 * The amount is in hundredths of a yuan, `type` is 1 for money that came in and 2 for money that
 * went out, and `day` is written as YYYYMMDD.
 */
export type Spending = Pick<LedgerRecord, 'amount' | 'type' | 'category' | 'remark'> & { day: string }

/**
 * Parts that a group can form around. Of these, 改 and 问 never become an entry: they only set
 * `mends` and `asks`.
 */
const heads = new Set(['价', '单', '收', '改', '问'])
const CLAUSE = /[，,。；;\n]/
/** What says nothing of what it was for. */
const AROUND =
  /^(?:\s|还有|另外|和|跟|又|再|了|的|买了?|给我?|[她他]?转了?我?|在|去|个|件)+|(?:\s|花了?|付了?|用了?|给了?|要|是|就|一?共|总共|合计|才|了|：|:|[¥￥]|\d+(?:\.\d+)?)+$/g
/**
 * 块 is taken out because after a number it means yuan, so "35块" stays money. The lookahead does
 * the same for "30包邮", a price with free postage and not thirty packs.
 */
const COUNTS = new RegExp(`^${PIECE.replace('块', '')}(?!邮)`)
const COUNTED = `${NUMBER}${PIECE.replace('块', '')}`

const JUST = new RegExp(`^(?:[啊哦]?不是?|不对|[每一]${PIECE}|具体|大概|好像|\\d{1,2}号|${NUMBER}[多来]*)$`)
const BOUGHT = /^[^，,。；;]*买了?一?[个只件包袋瓶]([^，,。；;\s\d]+)/

/** What a sum was for, with whose it was and how many. Where nothing was marked, all that's said. */
function remarkOf(text: string, { head, parts }: Group, pets: { petname: string }[]) {
  const things = parts.filter(({ is }) => is === '事')
  const [first, last] = [things[0], things.at(-1)]
  if (!first || !last) {
    // "花了35块钱给猫买了个碗"
    const [, bought] = BOUGHT.exec(text.slice(0, head.at)) ?? BOUGHT.exec(text.slice(head.end)) ?? []
    // With nothing marked, the clause nearest before the sum that still says something wins. Of
    // "洗牙了，花了300" the last clause "花了" is stripped to nothing, so "洗牙" is left.
    const clauses = text.slice(0, head.at).split(CLAUSE)
    const told = clauses.map(clause => clause.replace(timeWords, '').replace(AROUND, '').replace(JUST, '').slice(0, 20))
    return bought ?? told.findLast(Boolean) ?? ''
  }
  const before = text.slice(0, first.at)
  // "洗澡布丁120年糕150" tells each time whose.
  const whose = pets.find(({ petname }) =>
    [before, text.slice(0, head.at)].some(each =>
      each
        .replace(/的?\s*$/, '')
        .toLowerCase()
        .endsWith(petname.toLowerCase()),
    ),
  )
  const many = new RegExp(`${COUNTED}的?$`).exec(before)?.[0] ?? ''
  // A count behind the thing is looked for only where none stood before it. Where the sum comes
  // before the thing, the slice is empty and no count is added.
  const after = many ? '' : (new RegExp(`^${COUNTED}(?!\\s*\\d)`).exec(text.slice(last.end, head.at))?.[0] ?? '')
  return (whose?.petname ?? '') + many + things.map(({ said }) => said).join('、') + after
}

/** "猫抓板27，喂食器219，圣诞节那天买的" */
const BOTH = /^(?:那天)?(?:都|一起)?[买付]的/
const SUM = /(?:一共|总共|合计|加起来|拢共|共)(?:花了?|是)?\s*$/

/** What stands before 元 is a price, where there is no other. */
function withSum(text: string, reading: Reading): Reading {
  const { parts, together } = reading
  // "花了四百三，其中拍片200，药是230"
  const detail = text.search(/其中/)
  // Without 其中 the search gives -1 and this slice means nothing, which is why the result is used
  // only where `detail` is above 0. A sum already marked before 其中 makes this needless.
  const whole = parts.some(({ is, at }) => heads.has(is) && at < detail) ? undefined : priceIn(text.slice(0, detail))
  // The parts after 其中 are dropped, so 200 and 230 are not booked beside the 430 that holds them.
  // All that was said before it is tied to the whole.
  if (detail > 0 && whole)
    return {
      ...reading,
      parts: [...parts.filter(({ at }) => at < detail), { is: '价', ...whole, sure: 1, chance: () => 1 }],
      together: () => 1,
    }
  const [only, ...more] = text.matchAll(/(?<![\d.])\d+(?:\.\d+)?(?=元|块)|(?<=原价|标价|售价|充值?了?)\d+(?:\.\d+)?/g)
  const has = parts.some(({ is }) => heads.has(is))
  // The number is taken only if it is the single candidate, no sum was marked, and no marked part
  // covers it. Otherwise it could be a second reading of something known.
  if (!only || more.length || has || parts.some(({ at, end }) => at <= only.index && end > only.index)) return reading
  const price = { is: '价', at: only.index, end: only.index + only[0].length, said: only[0], sure: 1, chance: () => 1 }
  return {
    ...reading,
    parts: [...parts, price].toSorted((a, b) => a.at - b.at),
    // The new price belongs to everything; other pairs keep their old measure. It is recognised by
    // identity, so the very same object has to stay in `parts`.
    together: (one, other) => (one === price || other === price ? 1 : together(one, other)),
  }
}

/** Where money comes in, words tell so; where somebody sells, it does. */
const GETS =
  /退|卖|收|转|还|报销|红包|返|赚|赔|补了?[我给差]|补偿|差价|到账|闲鱼|二手|出掉|出手|给了?我|塞|中奖|奖金|工资|押金|AA/i
const SELLS = /(?:闲鱼|转转|二手).*[出卖]|卖[了掉出]|出掉|出手/
const COUNT_BEFORE = new RegExp(`[一-龥]${COUNTED}\\s*$`)
/**
 * The first rule that fits decides. "闲鱼出掉猫爬架150" passes the price rules, since 闲鱼 is a word of
 * income and no count stands before the sum, and turns into 收 at the end. A copy is returned, so
 * the marked part keeps its label.
 */
function wayOf(text: string, head: Part): Part {
  if (head.is === '收' && !GETS.test(text)) return { ...head, is: '价', sure: 1, chance: () => 1 }
  // "要了我一袋猫砂，给了我二十五"
  if (head.is === '价' && /给了?我\s*$/.test(text.slice(0, head.at)))
    return { ...head, is: '收', sure: 1, chance: () => 1 }
  // "纯净水一箱30"
  if (
    head.is === '价' &&
    (COUNT_BEFORE.test(text.slice(0, head.at)) || !GETS.test(text)) &&
    /^\s*(?:元|块)?(?:$|[，,。；;\n])/.test(text.slice(head.end))
  )
    return { ...head, sure: 1, chance: () => 1 }
  return head.is !== '收' && SELLS.test(text) && !/买|淘|邮费|运费/.test(text)
    ? { ...head, is: '收', sure: 1, chance: () => 1 }
    : head
}

/** Reads "餐盒66，纯净水一箱30": what was bought, and what that cost. */
export function spendingIn(text: string, names: string[], today: string, pets: { petname: string }[]) {
  const reading = withSum(text, partsOf('money', text, pets))
  const groups = groupsOf(reading, heads)
  const has = (label: string) => groups.some(({ head }) => head.is === label)
  const placesOf = (pattern: RegExp) =>
    [...text.matchAll(pattern)].map(({ 0: said, index }) => ({ at: index, end: index + said.length }))
  // Ends are exclusive, so two places that only touch do not meet.
  const meets = ({ at, end }: Place, others: Place[]) => others.some(other => other.at < end && other.end > at)
  const numbered = placesOf(NUMBERED)
  const days = daysNamed(text, today).filter(day => !meets(day, numbered))
  // Neither a day nor an hour is money, whatever stands beside it.
  const others = [...days, ...numbered, ...placesOf(timeWords)]
  const several = groups.filter(({ head }) => head.is === '价' || head.is === '单').length > 1
  // 0 stands for "not said" and switches the rule off. In "168，用券减20，实付148" the word begins at 10,
  // so 168 at 0 is refused and 148 at 12 is kept.
  const paid = Math.max(0, text.search(/实付|实际付|实际花/))
  // "一共640，验血280，剩下的是药" tells once more what the sum was for.
  const prices = groups.filter(({ head }) => head.is === '价')
  const sums = prices.map(({ head }) => yuanOf(head.said))
  // "看牙花了860，洗牙600拿药260" tells the sum first.
  const first = sums.length > 2 && sums[0] === sums.slice(1).reduce((all, each) => all + each) && prices[0]!.head
  // Where a rest is mentioned, only the largest price counts: of 640 and 280 the 280 is refused,
  // being part of the 640. 0 switches the rule off.
  const whole = /剩下|其余|剩余/.test(text) ? Math.max(...sums) : 0
  const isMoney = ({ at, end, said }: Part) => {
    const before = text.slice(0, at)
    return !(
      meets({ at, end }, others) ||
      (first && at === first.at) ||
      // "10包鸡肉冻干"
      COUNTS.test(text.slice(end)) ||
      // "168，用券减20，实付148"
      (paid && at <= paid) ||
      (whole && yuanOf(said) !== whole) ||
      // "本来180，打了折收我100"
      (several && /(?:本来|原价|平时|标价)[^\d，,。]{0,4}$/.test(before)) ||
      // "充五百送一百", "看病630，里面化验费380"
      /[送返赠]了?\s*$|(?:里[面头]|其中|包括)[^\d，,。]{0,8}$/.test(before)
    )
  }
  const dated = reading.parts.filter(part => part.is === '时' && !meets(part, numbered))
  const after = ({ end }: Place) => text.slice(end)
  const spending: Spending[] = []
  const unsure: string[] = []
  // In yuan, before any share is taken, and with the unsure sums too, so that a total said later
  // can be compared with what the sentence itself added up.
  let all = 0
  for (const { head: marked, parts } of groups) {
    const head = wayOf(text, marked)
    const group = { head, parts }
    if (head.is === '问' || head.is === '改' || !isMoney(head)) continue
    const saidAs = (label: string) => parts.filter(({ is }) => is === label).map(part => part.said)
    // "138元，优惠了20" tells what was paid, and so does "用券减20，实付179".
    const less = parts.reduce(
      (sum, { is, at, said }) =>
        sum +
        (is === '减' && at > head.at && !/(?:优惠|省|便宜)了?$/.test(text.slice(0, at)) && !/到手|券后/.test(text)
          ? yuanOf(said)
          : 0),
      0,
    )
    // A count multiplies the price only where its marking is sure enough; otherwise manyIn gets
    // none and has to judge by the text and the number of pets named.
    const whole =
      yuanOf(head.said) *
        manyIn(text, head, parts.find(({ is, sure }) => is === '数' && sure > SURE)?.said, petsIn(text, pets).length) -
      less
    // "一人一半，她转了我45" is her half.
    const isOwn = /我[^，,。\d]{0,4}[出付给掏][了的]?$/.test(text.slice(0, head.at))
    // Money that came in, or that is told as "我出45", is already one's own part and must not be
    // divided again.
    const share = head.is === '收' || isOwn ? 1 : shareOf(saidAs('份')[0])
    const amount = Math.round(whole * share * 100)
    // "总共120，我出60"
    const last = spending.at(-1)
    // "总共120，我出60" first books 12000. Then 60 is below the running 120 and follows 我出, so the
    // entry is set to 6000 and no second one is made.
    if (
      last &&
      last.type === (head.is === '收' ? 1 : 2) &&
      whole < all &&
      /(?:我[出付给]|先[付交给])了?[^\d，,。]{0,2}$/.test(text.slice(0, head.at))
    ) {
      last.amount = Math.round(whole * 100)
      continue
    }
    // "罐头30，牙膏20，一共50", "50一次来了3次，转她150"
    const own = parts.some(part => part.is === '事' && !spending.some(({ remark }) => remark.includes(part.said)))
    // A sum equal to the running total, naming nothing new, is a repetition if a word like 共 or 转
    // stands before it. Any other needs two entries already booked and a word like 合计, but then
    // its number need not agree.
    const sums =
      whole === all && !own
        ? /(?:转|付|给|共)(?:了|她|他|我|给)*\s*$/.test(text.slice(0, head.at))
        : spending.length > 1 && SUM.test(text.slice(0, head.at))
    // Written this way round, the test also drops an amount that is not a number. It has to come
    // before the total grows, or a repeated sum would count twice.
    if (!(amount > 0) || (last && sums)) continue
    all += whole
    const remark = remarkOf(text, group, pets)
    // It went out, or came in, or was none of it.
    if (head.chance(...(head.is === '收' ? ['收'] : ['价', '单'])) < SURE) {
      unsure.push(remark.includes(head.said) ? remark : `${remark}${head.said}`)
      continue
    }
    const told = parts.filter(part => dated.includes(part))
    // One day at the beginning is that of all.
    const isOfAll = dated.length === 1 && (groups.length === 1 || dated[0]!.at < head.at || BOTH.test(after(dated[0]!)))
    const when = (told.length ? told : isOfAll ? dated : []).map(part => part.said).join(' ')
    // The words tied to the sum come first. Failing them, a day named anywhere serves, but only if
    // it has a digit in it or follows "记到" or "记在".
    const day =
      (when && daysIn(when, today)) ||
      days.find(({ at, end }) => /\d/.test(text.slice(at, end)) || /记[到在]$/.test(text.slice(0, at)))?.span
    // "元旦的寄养付了" was today, where New Year is still ahead.
    const isAhead = day && day.last < monthsAgo(today, 9) && !/\d|年/.test(when)
    spending.push({
      amount,
      type: head.is === '收' ? 1 : 2,
      category: saidAs('事').length ? categoryOf(saidAs('事').join(''), names) : (categoryIn(remark, names) ?? OTHER),
      remark,
      // "双十二抢的，今天才付", "双十二囤的猫砂退了一箱"
      day:
        (!isAhead &&
          !(head.is === '收' && /(?:囤|买|抢|订)的/.test(text)) &&
          !/今天才?[付给交]|刚刚?[付交]/.test(text) &&
          day?.last) ||
        today,
    })
  }
  // "还有一瓶洗耳液，忘了多少钱"
  const unpaid = reading.parts.flatMap(part =>
    part.is === '事' && !groups.some(({ parts }) => parts.includes(part)) ? part.said : [],
  )
  // Things without a price are reported only if something else was booked. Pieces that contain an
  // unsure sum are left out, as `unsure` tells of them already.
  const doubtful = [...doubtsIn(text, reading), ...(spending.length ? unpaid : [])].filter(
    piece => !unsure.some(each => piece.includes(each)),
  )
  return { spending, unsure, doubtful, mends: has('改'), asks: has('问') }
}
