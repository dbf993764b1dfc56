import type { HostTime } from '../../core/context'
import type { PetRow } from '../../pets'
import { SURE, type Part, type Reading } from '../parts'
import { doubtsIn } from '../parts/doubts'
import { groupsOf, type Group } from '../parts/groups'
import type { Moment } from '../sentence/clock'
import { marksIn } from '../sentence/marks'
import { petsIn, type Whom } from '../sentence/pets'
import { besidesIn, remarksOf } from './remarks'
import { clauseOf } from './clauses'
import { heads } from './kinds'
import { reread, unnamed } from './reread'
import { except, settle } from './settle'
import { taken, takenIn } from './taken'
import { whenOf } from './when'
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

/**
 * "每只40克，小黑剩了一半" tells of one what isn't true of the others: whom an entry is about, one after the other, with
 * what is told of them.
 */
function ownOf(text: string, parts: Part[], whom: Entry['whom'], pets: PetRow[]) {
  const several = parts.filter(({ is }) => is === '量').length > 1
  const about = new Map(
    parts.flatMap(part => {
      const isTelling = part.is === '况' || (part.is === '量' && several)
      const own = isTelling ? petsIn(text.slice(clauseOf(text, part)[0], part.at), pets) : []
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

/** "左右各三滴" */
const SIDES = /(?:一边|每边|两边各|左右各|每只眼|左右[耳眼]各|左[耳眼]右[耳眼]各|[左右][耳眼边])$/
/** "三管，一管5毫升" */
const EACH_TIME = /[每一][管次顿针](?=(?:[每一][只个人猫])?$)/
const UNDER = /不到$/

const medicineBefore = (text: string, at: number) => marksIn(text.slice(0, at)).findLast(mark => mark.is === 'medicine')

/** What it is and what names it; of "抗生素没吃，刚才补上一颗" only an amount tells. */
function namedBy(text: string, { is, said, at }: Part): [is: string, name: string] {
  if (/^(?:补|喂$)/.test(said) && is === '药') return [is, medicineBefore(text, at)?.said ?? '药']
  if (is !== '量') return [is, is === '水' ? '水' : said]
  if (/[坨泡]$/.test(said)) return ['便', '']
  if (/(?:毫升|ml)$/i.test(said)) return ['喝', '']
  const medicine = /[颗片粒]$/.test(said) && medicineBefore(text, at)
  return medicine ? ['药', medicine.said] : ['吃', said.endsWith('罐') ? '罐头' : '']
}

/** How much each had, and what all had together. */
function amountsOf(text: string, { head, parts }: Group) {
  // Fresh water isn't drunk yet: how much it was stands among the remarks.
  if (head.is === '水') return { amounts: [], shared: '' }
  const much = parts.filter(({ is }) => is === '量')
  const all = [...(head.is === '量' ? [head] : []), ...much].toSorted((a, b) => a.at - b.at)
  const several = all.length + parts.filter(({ is }) => is === '共').length > 1
  const asSaid = ({ at, said }: Part) => {
    const before = text.slice(0, at)
    const [each = ''] = (UNDER.exec(before) ?? SIDES.exec(before) ?? (several && EACH_TIME.exec(before))) || []
    return each + said
  }
  // "三根，一猫一根": one for each.
  const ofEach = all.filter(({ at }) => /[一每各][只个人猫]\s*$/.test(text.slice(0, at)))
  const isSum = ofEach.length === 1 && all.length === 2 && all[0]!.said.at(-1) === all[1]!.said.at(-1)
  const amounts = (isSum ? ofEach : all).map(asSaid)
  // "没咋喝水"
  if (/没(?:怎么|咋|太)$/.test(text.slice(0, head.at)) && !amounts.includes('没怎么')) amounts.push('没怎么')
  // "一人倒了40克" is for each.
  const isEach = ({ at }: Part) => /(?:[每各][人只个]?|一[人只个])[^，,。\d]{0,3}$/.test(text.slice(0, at))
  amounts.push(...parts.flatMap(part => (part.is === '共' && isEach(part) ? part.said : [])))
  const shared = parts.flatMap(part => (part.is === '共' && !isEach(part) ? asSaid(part) : []))
  // "给三只开了两罐", "一包分给布丁跟年糕"
  const isShared =
    !shared.length &&
    (parts.some(({ is, at }) => is === '量' && /(?<![每各一][只个人猫]?)开了?$/.test(text.slice(0, at))) ||
      /分给|分着|平分/.test(text.slice(head.at, head.end + 12)) ||
      /[只个仨们俩](?:猫)?一起[吃喝分]|一起(?:补|喂|倒|放|开|给)了?\d|[只个仨俩]分(?:[的着了吃]|$|[，,。\s])/.test(
        text,
      ))
  return isShared ? { amounts: [], shared: amounts.join('，') } : { amounts, shared: shared.join('，') }
}

const WATCHES = /^[^，,。；;\s]{0,2}(?:[趴躺坐蹲站][^，,。；;\s]{0,4}看|在?旁边看|就?看着|看热闹)/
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
    // "早晚各半片，晚上的还没喂"
    const twice = head.is === '没' && told.entries.findLast(({ when }) => (when?.length ?? 0) > 1)
    const missed = twice && parts.some(({ is }) => is === '时') ? whenIn(group, '').when : undefined
    if (twice && missed) twice.when = twice.when!.filter(({ at }) => !missed.some(each => each.at === at))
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
        ...amountsOf(text, { head, parts: own.parts }),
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
  const thefts = takenIn(text, pets)
  // "玩了逗猫棒，布丁就趴着看"
  const watching = reading.parts.flatMap(({ is, said, end }) =>
    is === '谁' && WATCHES.test(text.slice(end)) ? petsIn(said, pets) : [],
  )
  const settled = settle(told.entries, text).map(entry =>
    entry.is === '玩' && entry.whom
      ? { ...entry, whom: { ...entry.whom, pets: entry.whom.pets.filter(pet => !watching.includes(pet)) } }
      : entry,
  )
  const entries = taken(settled, thefts)
  // "都梳了毛，年糕跑了"
  for (const name of reading.parts)
    if (name.is === '谁' && !used.has(name) && /^(?:跑(?!得)|逃|躲|溜)/.test(text.slice(name.end)))
      except(entries, '', { pets: petsIn(name.said, pets) })
  return {
    ...told,
    entries,
    unclear: told.unclear.filter(({ is }) => !entries.some(entry => entry.is === is)),
    besides: besidesIn(text, entries, free, reading, pets),
    doubts: [...told.doubts, ...doubtsIn(text, reading), ...(thefts.length ? [] : (text.match(STOLEN) ?? []))],
  }
}
