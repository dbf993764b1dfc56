import type { HostTime } from '../../core/context'
import type { PetRow } from '../../pets'
import { SURE, type Part, type Reading } from '../parts'
import { doubtsIn } from '../parts/doubts'
import { groupsOf, type Group } from '../parts/groups'
import type { Moment } from '../sentence/clock'
import { marksIn, type Mark } from '../sentence/marks'
import { petsIn, type Whom } from '../sentence/pets'
import { plainOf } from '../sentence/read'
import { signs } from '../sentence/words/signs'
import { kinds } from './kinds'
import { clauseOf, heads, reread, unnamed } from './reread'
import { except, settle } from './settle'
import { whenOf } from './when'
import { MACHINE } from './worries'
import { whomOf } from './whom'

/** Something that a sentence says was done. */
export interface Entry {
  /** What it is, as the examples call it. */
  is: string
  /** The words that name it. */
  name: string
  amounts: string[]
  /** That came on top of what all had. */
  more: boolean
  /** What all of them had together. */
  shared: string
  /** How it was. */
  remarks: string[]
  whom?: Whom<PetRow>
  when?: Moment[]
  /** What names it, and all else that tells of it. */
  head: Part
  parts: Part[]
}

export interface Told {
  entries: Entry[]
  /** What was left undone or refused. */
  undone: Part[]
  later: Part[]
  asked: Part[]
  /** What happened and belongs to nothing that was done. */
  besides: Part[]
  /** What may have been something else. */
  unclear: Part[]
  /** What was taken for something that it may not be. */
  doubts: string[]
}

const HOUR = /一早|[今昨前][早晚天]|早上|[上中下]午|晚上|半?夜|[\d一二两三四五六七八九十]+点/
const isSign = (mark: Mark) => mark.is === 'worry' && mark.worry in signs

/** "喂了三只罐头，八点年糕全吐出来了": whose it was and when belong to it. */
function whole({ head, whom }: Entry, clause: string, said: string, own: PetRow[]) {
  const isOfSome = own.length > 0 && own.length < (whom?.pets.length ?? 1)
  const names = own.map(({ petname }) => petname)
  if (clause.includes(head.said)) return isOfSome ? names.join('和') + said : said
  const from = Math.min(...(isOfSome ? names.map(name => clause.indexOf(name)) : []), clause.search(HOUR) >>> 0)
  return clause.slice(from) + said
}

/** What happened and belongs to nothing that was done; but what tells of an illness is kept where a vet will find it. */
function besidesIn(text: string, entries: readonly Entry[], free: readonly Part[], { parts }: Reading, pets: PetRow[]) {
  const unread = marksIn(plainOf(text, pets)).filter(
    mark =>
      isSign(mark) &&
      // "幼儿园运动会晒蔫了" tells of no cat.
      parts.some(part => part.end > clauseOf(text, mark)[0] && part.at < clauseOf(text, mark)[1]) &&
      !(mark.said === '卡住' && MACHINE.test(text)) &&
      !parts.some(({ at, end }) => at < mark.end && end > mark.at),
  )
  const besides: Part[] = []
  for (const place of [...free, ...unread]) {
    const { at, end, said = text.slice(at, end) } = place
    const of = entries.findLast(({ head }) => head.at < at) ?? entries[0]
    const [clause = ''] = /[^，,。；;！\s]*$/.exec(text.slice(0, at)) ?? []
    const own = petsIn(clause + said, pets)
    if (of && marksIn(said).some(isSign) && own.every(pet => of.whom?.pets.includes(pet)))
      of.remarks.push(whole(of, clause, said, own))
    else if ('sure' in place) besides.push(place)
  }
  return besides
}

/**
 * "每只40克，小黑剩了一半" tells of one what isn't true of the others: whom an entry is about, one after the other, with
 * what is told of them.
 */
function ownOf(text: string, parts: Part[], whom: Entry['whom'], pets: PetRow[]) {
  const about = new Map(
    parts.flatMap(part => {
      const own = part.is === '况' ? petsIn(text.slice(clauseOf(text, part)[0], part.at), pets) : []
      const isOfSome = own.length < (whom?.pets.length ?? 0) && own.every(pet => whom!.pets.includes(pet))
      return own.length && isOfSome ? [[part, own] as const] : []
    }),
  )
  if (!whom || !about.size) return [{ whom, parts }]
  const [apart, rest] = [true, false].map(is =>
    whom.pets.filter(pet => [...about.values()].some(own => own.includes(pet)) === is),
  ) as [PetRow[], PetRow[]]
  return [
    ...(rest.length ? [{ whom: { ...whom, pets: rest }, parts: parts.filter(part => !about.has(part)) }] : []),
    ...apart.map(pet => ({
      whom: { pets: [pet] },
      parts: parts.filter(part => about.get(part)?.includes(pet) ?? true),
    })),
  ]
}

const NEW_SAND = /换成|牌子|豆腐|膨润|矿砂|松木|混合|加|添/
/** How it was: in the speaker's words, or told by what stands around. */
function remarksOf(text: string, { head, parts }: Group, when: string, names: readonly Part[]) {
  function told(part: Part) {
    const [from] = clauseOf(text, part)
    const whose = names.find(name => name.at >= from && name.at < part.at && !parts.includes(name))
    return whose ? text.slice(whose.at, part.end) : part.said
  }
  const clause = text.slice(...clauseOf(text, head))
  // "加了两升水"
  const poured = head.at - (/[换加倒添][^，,。；;\s]{0,6}$/.exec(text.slice(0, head.at))?.[0].length ?? 0)
  // "在沙发上尿的", "尿在沙发上了"
  const isLitter = /[便尿]/.test(head.is)
  const [before = ''] =
    (isLitter && /(?:(?<!现)在[^，,。\s]{1,6}[上里外下边旁]|把[^，,。\s]{1,6})$/.exec(text.slice(0, head.at))) || []
  const [after = ''] =
    (isLitter &&
      /^(?:在[^，,。\s]{1,6}|了?到?我?(?:[^，,。\s]{0,3}[床窝发毯垫板柜包鞋服]))[上里外下边旁]/.exec(
        text.slice(head.end),
      )) ||
    []
  return [
    ...(before || after ? [before + head.said + after] : []),
    // "只剪了前爪"
    ...(/[前后左右]|一半/.test(head.said) && head.is in kinds && kinds[head.is] === 'cleaningcare' ? [head.said] : []),
    // The list has neither a fountain nor a scoop, and fresh water isn't drunk yet.
    ...(head.is === '洗碗' && !/[碗盆]/.test(head.said) ? [head.said] : []),
    ...(head.is === '水' ? [text.slice(poured, clauseOf(text, head)[1]).slice(0, 14)] : []),
    ...(/铲/.test(head.said) ? ['铲屎'] : []),
    // "猫砂换成豆腐的了", "尾巴洗了一下"
    ...((head.is === '换猫砂' && clause.length < 14 && NEW_SAND.test(clause)) ||
    (head.is === '洗澡' && !/澡/.test(text))
      ? [clause]
      : []),
    ...parts.flatMap(part => (part.is === '况' && !(before + after).includes(part.said) ? told(part) : [])),
    // "喝水比平时多"
    ...(/^[^，,。]{0,4}?(比(?:平时|之前|昨天|以前)[多少大小]了?[^，,。\s]?)/.exec(text.slice(head.end))?.slice(1) ??
      []),
    // "饭后吃的"
    ...(/[前后](?:.{1,4}(?:小时|分钟))?$|空腹/.test(when) ? [when] : []),
  ]
}

/** "左右各三滴" */
const SIDES = /(?:一边|每边|两边各|左右各|每只眼|左右[耳眼]各|左[耳眼]右[耳眼]各|[左右][耳眼边])$/
/** "三管，一管5毫升" */
const EACH_TIME = /[每一][管次顿针](?=(?:[每一][只个人猫])?$)/
const UNDER = /不到$/

/** What it is and what names it; of "抗生素没吃，刚才补上一颗" only an amount tells. */
function namedBy(text: string, { is, said, at }: Part): [is: string, name: string] {
  if (is !== '量') return [is, is === '水' ? '水' : said]
  if (/[坨泡]$/.test(said)) return ['便', '']
  if (/(?:毫升|ml)$/i.test(said)) return ['喝', '']
  const medicine = /[颗片粒]$/.test(said) && marksIn(text.slice(0, at)).findLast(mark => mark.is === 'medicine')
  return medicine ? ['药', medicine.said] : ['吃', said.endsWith('罐') ? '罐头' : '']
}

/** How much each had, and what all had together. */
function amountsOf(text: string, { head, parts }: Group) {
  const much = parts.filter(({ is }) => is === '量')
  const all = [...(head.is === '量' ? [head] : []), ...much].toSorted((a, b) => a.at - b.at)
  const several = all.length + parts.filter(({ is }) => is === '共').length > 1
  const asSaid = ({ at, said }: Part) => {
    const before = text.slice(0, at)
    const [each = ''] = (UNDER.exec(before) ?? SIDES.exec(before) ?? (several && EACH_TIME.exec(before))) || []
    return each + said
  }
  const amounts = all.map(asSaid)
  // "没咋喝水"
  if (/没(?:怎么|咋|太)$/.test(text.slice(0, head.at))) amounts.push('没怎么')
  // "一人倒了40克" is for each.
  const isEach = ({ at }: Part) => /(?:[每各][人只个]?|一[人只个])[^，,。\d]{0,3}$/.test(text.slice(0, at))
  amounts.push(...parts.flatMap(part => (part.is === '共' && isEach(part) ? part.said : [])))
  const shared = parts.flatMap(part => (part.is === '共' && !isEach(part) ? asSaid(part) : []))
  // "给三只开了两罐", "一包分给布丁跟年糕"
  const isShared =
    !shared.length &&
    // "给仨猫都加了水，大概三百毫升": nobody drank it yet.
    (head.is === '水' ||
      parts.some(({ is, at }) => is === '量' && /(?<![每各一][只个人猫]?)开了?$/.test(text.slice(0, at))) ||
      /分给|分着|平分/.test(text.slice(head.at, head.end + 12)) ||
      /[只个仨们俩](?:猫)?一起[吃喝分]|一起(?:补|喂|倒|放|开|给)了?\d|[只个仨俩]分(?:[的着了吃]|$|[，,。\s])/.test(
        text,
      ))
  return isShared ? { amounts: [], shared: amounts.join('，') } : { amounts, shared: shared.join('，') }
}

/** How much is left of it, nobody knows: "小黑那份被年糕抢了一半". */
const STOLEN = /[^，,。；;\s]*被[^，,。；;\s]*[抢偷吃舔][^，,。；;\s]*/g

/** Puts together what belongs to each other: whose, when, how much and how it was. */
export function entriesIn(
  text: string,
  said: Reading,
  { pets, now, time }: { pets: PetRow[]; now: number; time: HostTime },
): Told {
  const reading = reread(
    text,
    said,
    pets.map(({ petname }) => petname),
  )
  const marked = groupsOf(reading, heads, ['谁', '时'])
  const groups = [...marked, ...unnamed(text, reading, marked)]
  const whomIn = whomOf(text, reading, groups, pets)
  const told: Told = { entries: [], undone: [], later: [], asked: [], besides: [], unclear: [], doubts: [] }
  const names = reading.parts.filter(({ is }) => is === '谁')
  const whenIn = whenOf(text, reading, now, time)

  for (const group of groups) {
    const { head, parts } = group
    const whom = whomIn(group)
    if (head.is === '没') except(told.entries, head.said, whom)
    const other = { 没: told.undone, 后: told.later, 问: told.asked }[head.is] ?? (head.sure < SURE && told.unclear)
    if (other) {
      other.push(head)
      continue
    }
    const [is, name] = namedBy(text, head)
    const { when, said, open } = whenIn(group, name)
    if (open) told.doubts.push(said)
    for (const own of ownOf(text, parts, whom, pets))
      told.entries.push({
        is,
        name,
        ...amountsOf(text, group),
        more: parts.some(({ is, at }) => is === '量' && /多[抢吃给喂要蹭偷拿加]?了?$/.test(text.slice(0, at))),
        remarks: remarksOf(text, { head, parts: own.parts }, when ? '' : said, names),
        whom: own.whom,
        when,
        head,
        parts: [head, ...own.parts].toSorted((a, b) => a.at - b.at),
      })
  }
  const used = new Set(groups.flatMap(({ parts }) => parts))
  const free = reading.parts.filter(part => part.is === '况' && !used.has(part))
  const entries = settle(told.entries, text)
  // "都梳了毛，年糕跑了"
  for (const name of reading.parts)
    if (name.is === '谁' && !used.has(name) && /^(?:跑(?!得)|逃|躲|溜)/.test(text.slice(name.end)))
      except(entries, '', { pets: petsIn(name.said, pets) })
  return {
    ...told,
    entries,
    unclear: told.unclear.filter(({ is }) => !entries.some(entry => entry.is === is)),
    besides: besidesIn(text, entries, free, reading, pets),
    doubts: [...told.doubts, ...doubtsIn(text, reading), ...(text.match(STOLEN) ?? [])],
  }
}
