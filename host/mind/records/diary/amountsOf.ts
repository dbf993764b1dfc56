import type { Part } from '../../parts'
import type { Group } from '../../parts/groups'
import { NUMBER, numberOf } from '../../sentence/numbers'
import { sumOf } from './much'

/** "左右各三滴" */
const SIDES = /(?:一边|每边|两边各|左右各|每只眼|左右[耳眼]各|左[耳眼]右[耳眼]各|[左右][耳眼边])$/
/** "一份大概是15克" */
export const ABOUT = '(?:大概|差不多|大约|约|都?是|也就)*'
/** "三管，一管5毫升" */
const EACH_TIME = new RegExp(`[每一][管次顿针份餐](?=(?:[每一][只个人猫])?${ABOUT}$)`)
const UNDER = /不到$/

const MEASURED = new RegExp(`^(?:大概|差不多)?(${NUMBER})\\s*(克|g|毫升|ml)$`, 'i')
/** "称了50克粮，他吃了40克", "倒了200毫升水喝了一半": what was put out isn't what it had. */
function eaten(text: string, told: Part[]): Part[] {
  // "喂了一次羊奶粉，冲了60毫升，布丁喝了一半": half of what was measured.
  const all = told.length > 2 ? told.filter(({ said }) => !/^[一1][次顿回]$/.test(said)) : told
  // "每天60克，今天早晚各喂了一半"
  const [first] = all
  const [, daily, of] =
    /每天(\d+)(克|g|毫升|ml)$/i.exec(first ? text.slice(0, first.at).slice(-2) + first.said : '') ?? []
  if (daily && all[1]?.said === '一半') return [{ ...all[1], said: `${Number(daily) / 2}${of}` }]
  const [put, had] = all
  // "换了三个罐头才吃了一个"
  const isPicked = had && all.length === 2 && put!.said.at(-1) === had.said.at(-1)
  // "把我一碗鸡胸肉偷吃掉半碗"
  const isHalf = had?.said.startsWith('半') && !/又|再|还|后来/.test(text.slice(put!.end, had!.at))
  if (isPicked && (isHalf ? /[吃喝]掉?了?$/ : /[就只才][吃喝]了$/).test(text.slice(0, had.at))) return [had]
  const [, much, unit] = (put && MEASURED.exec(put.said)) || []
  if (!had || !much || !/[吃喝]了?(?:大概)?$/.test(text.slice(0, had.at))) return all
  // "罐头85克吃了三分之二"
  const share = /^(?:另?一半|半[个罐盒])$/.test(had.said) ? 0.5 : Number(/^0\.\d+$/.exec(had.said))
  if (share) return [{ ...had, said: `${Math.round(numberOf(much) * share)}${unit}` }]
  // "泡了50毫升，就喝了10毫升"
  const isLess = /[就只才][吃喝]了?(?:大概)?$/.test(text.slice(0, had.at))
  return isLess || /[称倒放加盛泡冲]了?(?:大概)?$/.test(text.slice(0, put!.at)) ? [had] : all
}

/** "猫条两根，布丁一根年糕一根": what there was stands before whoever had a part of it. */
function ownOf(text: string, all: Part[], { parts }: Group) {
  const name = parts.find(({ is }) => is === '谁')
  const [first] = all
  const own = all.filter(
    ({ at }) => name && at >= name.end && /^[^，,。；;\s又再还多]{0,3}$/.test(text.slice(name.end, at)),
  )
  const isOwn = name && first && first.end <= name.at && own[0]?.said.at(-1) === first.said.at(-1)
  return isOwn ? own : all
}

/** How much each had, and what all had together. */
export function amountsOf(text: string, group: Group) {
  const { head, parts } = group
  // Fresh water isn't drunk yet: how much it was stands among the remarks.
  if (head.is === '水') return { amounts: [], shared: '' }
  // "抹了点药膏"
  const much = parts.filter(({ is, said }) => is === '量' && (said !== '点' || '吃喝'.includes(head.is)))
  const told = [...(head.is === '量' ? [head] : []), ...much].toSorted((a, b) => a.at - b.at)
  const all = eaten(text, ownOf(text, told, group))
  const several = all.length + parts.filter(({ is }) => is === '共').length > 1
  const asSaid = ({ at, said }: Part) => {
    const before = text.slice(0, at)
    // "吃了两顿各30克"
    const times = before.endsWith('各') && all.find(other => other.end <= at && /[顿餐]$/.test(other.said))
    if (times && parts.filter(({ is }) => is === '谁').length < 2) return `每${times.said.at(-1)}${said}`
    const [each = ''] = (UNDER.exec(before) ?? SIDES.exec(before) ?? (several && EACH_TIME.exec(before))) || []
    return each + said
  }
  // "三根，一猫一根": one for each.
  const ofEach = all.filter(({ at }) => /[一每各][只个人猫]\s*$/.test(text.slice(0, at)))
  const isSum = ofEach.length === 1 && all.length === 2 && all[0]!.said.at(-1) === all[1]!.said.at(-1)
  // "一人一根猫条，年糕多吃了一根"
  const isMore = isSum && all[0] === ofEach[0] && /多[^，,。；;\s\d]{0,3}$/.test(text.slice(0, all[1]!.at))
  // "一人喂了小黑一根猫条，总共三根"
  const total = all.find(({ at }) => /(?:总共|一共|加起来|合计)(?:是|有)?$/.test(text.slice(0, at)))
  const isTotal = total && parts.filter(({ is }) => is === '谁').length < 2 && all[0]!.said.at(-1) === total.said.at(-1)
  const amounts = isTotal
    ? [total.said]
    : isMore
      ? [sumOf([all[0]!.said], [all[1]!.said])]
      : (isSum ? ofEach : all).map(asSaid)
  // "没咋喝水", but "年糕没怎么吃，剩下的被布丁吃了" tells it of 年糕 only
  const isOfNext = parts.some(({ is, at }) => is === '谁' && at > head.end && /[，,]/.test(text.slice(head.end, at)))
  if (/没(?:怎么|咋|太)$/.test(text.slice(0, head.at)) && !isOfNext && !amounts.includes('没怎么'))
    amounts.push('没怎么')
  // "吃了粮喝了点水"
  if (head.is === '喝' && !amounts.length) amounts.push(...(/一?点|几口|好多|不少/.exec(head.said) ?? []))
  // "一人倒了40克" is for each.
  const isEach = ({ at }: Part) => /(?:[每各][人只个]?|一[人只个])[^，,。\d]{0,3}$/.test(text.slice(0, at))
  amounts.push(...parts.flatMap(part => (part.is === '共' && isEach(part) ? part.said : [])))
  // "85克的开了两个，剩了小半罐"
  const asShared = (part: Part) => {
    const [left = ''] = /剩下?了?$/.exec(text.slice(0, part.at)) ?? []
    return left + asSaid(part) + (several && text.startsWith('的', part.end) ? '的' : '')
  }
  const shared = parts.flatMap(part => (part.is === '共' && !isEach(part) ? asShared(part) : []))
  // "给三只开了两罐", "一包分给布丁跟年糕"
  const after = parts.filter(({ is, at }) => is === '谁' && all.some(much => much.end <= at))
  const isShared =
    !shared.length &&
    !ofEach.length &&
    !all.some(isEach) &&
    (parts.some(({ is, at }) => is === '量' && /(?<![每各一][只个人猫]?)开了?$/.test(text.slice(0, at))) ||
      /分给|分着|平分/.test(text.slice(head.at, head.end + 12)) ||
      // "鸡胸肉50克，年糕跟小黑吃的", "一包益生菌拌在三只的罐头里"
      (after.length > 1 && /^[吃分]的/.test(text.slice(after.at(-1)!.end))) ||
      /[拌混掺兑][在进到]?(?:[两三俩仨]只?|它们)的/.test(text.slice(head.end)) ||
      // "布丁年糕一起吃了60克"
      (parts.filter(({ is }) => is === '谁').length > 1 && /一起[吃喝]掉?了?$/.test(text.slice(0, all[0]?.at))) ||
      // "仨货把一袋冻干都造完了"
      /把[一半两\d]+[袋包罐碗根盒][^，,。；;\s\d]{1,6}[吃造炫干啃舔]/.test(text) ||
      /们[放倒加]了\d|[三两仨俩]只?猫?(?:一共)?吃掉?了[一半两\d]+[整大]?[碗包根袋条]/.test(text) ||
      // "全家猫今天喝掉快半升水"
      /(?:全家|它们|[三两仨俩]只)猫?(?:[今昨]天)?(?:一共)?喝[掉了]+[^，,。；;\s]{0,3}[\d一两三半]/.test(text) ||
      /共用|[只个仨们俩](?:猫)?一起[吃喝分\d]|[和跟][^，,。；;\s]{1,6}一起[吃喝]了|一起(?:补|喂|倒|放|开|给)了?\d|[只个仨俩]分(?:[的着了吃]|$|[，,。\s])/.test(
        text,
      ))
  // "小黑一罐，布丁和年糕分一罐", "三只今天一共三罐"
  const isSplit =
    head.is === '量' &&
    parts.some(({ is }) => is === '谁') &&
    /(?:[一总]共|加起来|(?<![每各一][只个人猫])分)[了的]?$/.test(text.slice(0, head.at))
  if (isSplit) return { amounts: [], shared: head.said }
  return isShared ? { amounts: [], shared: amounts.join('，') } : { amounts, shared: shared.join('，') }
}
