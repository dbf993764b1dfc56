import type { HostTime } from '../../core/context'
import type { PetRow } from '../../pets'
import type { Part } from '../parts/learn'
import { momentIn, type Moment } from '../sentence/clock'
import { whomIn, type Whom } from '../sentence/pets'
import { hoursIn, momentsIn } from './moments'
import { cleaning, isEntry, tidy } from './tidy'

/** Something that a sentence says was done. */
export interface Entry {
  /** What it is, as the examples call it. */
  is: string
  /** The words that name it. */
  name: string
  amounts: string[]
  /** How it was; where it was so with some of them only, with whom. */
  remarks: { text: string; pets?: PetRow[] }[]
  whom?: Whom<PetRow>
  when?: Moment[]
  /** Whose it is was said of something before. */
  inherited: boolean
  /** Where it stands, with all that belongs to it. */
  at: number
  end: number
}

export type Place = Pick<Part, 'at' | 'end'>

export interface Told {
  entries: Entry[]
  /** What was left undone or refused. */
  undone: Place[]
  later: Place[]
  asked: Place[]
  /** What happened and belongs to nothing that was done. */
  besides: Place[]
}

/** What was said since the last name or hour. */
interface Context {
  whom?: Whom<PetRow>
  when?: Moment[]
  amounts: Place[]
  remarks: Place[]
  last?: Entry
}

/** "一人一根猫条" and "都喂过了" tell of all, but of "碗都洗了" it's the bowls. */
const isAll = (is: string, text: string, at: number) =>
  !cleaning.has(is) &&
  (/(?:[一每][人只猫个]|各)\s*$/.test(text.slice(0, at)) || /都.{0,3}$/.test(text.slice(0, at + 3)))
/** What is weighed or measured, where "根" and "片" count. */
const measured = /(?:[克g升l斤]|公斤|kg|ml)$/i
const DONE = /^[喂吃喝滴打洗刷剪换拉尿涂抹擦喷点上](?:了|过)/
const gap = /^[的了\s]*$/

/** "给两个公的各开了一包" */
function sexed(text: string, at: number, pets: PetRow[]) {
  const before = text.slice(Math.max(0, at - 10), at)
  return /[公母][的猫]/.test(before) ? whomIn(before, pets) : undefined
}

/** "三个" and "一只一把" are all of them, "两个" are two. */
const whomOf = (run: string, pets: PetRow[]) =>
  whomIn(run, pets) ?? (/^一[只个人猫]$/.test(run) ? { pets } : whomIn(`${run}都`, pets))

/** What is counted or measured without a name: "七点半年糕40克" is a meal. */
function unnamed(much: string, before: string) {
  if (/铲/.test(before)) return ''
  if (/[坨泡]$/.test(much)) return '便'
  if (/(?:毫升|ml)$/i.test(much) || /喝[^，,。\s]{0,3}$/.test(before)) return '喝'
  return /(?:克|g|罐|碗|勺|根|条)$/i.test(much) || /[吃喂][^，,。]{0,8}$/.test(before) ? '吃' : ''
}

/** Puts together what belongs to each other: whose, when, how much and how it was. */
export function entriesIn(
  text: string,
  marked: readonly Part[],
  { pets, now, time }: { pets: PetRow[]; now: number; time: HostTime },
): Told {
  const parts = tidy(text, marked)
  const told: Told = { entries: [], undone: [], later: [], asked: [], besides: [] }
  const { entries } = told
  const alone = hoursIn(text) === 1
  const said = ({ at, end }: Place) => text.slice(at, end)
  let here: Context = { amounts: [], remarks: [] }
  /** Amounts of some for whom the thing is named only later: "布丁30克年糕20克猫粮". */
  let waiting: Context[] = []

  function add(context: Context, is: string, name: string, place: Place) {
    const own = [...context.amounts, ...context.remarks, place]
    const at = Math.min(...own.map(each => each.at))
    const entry: Entry = {
      is,
      name,
      amounts: context.amounts.map(said),
      // "在沙发上乱尿"
      remarks: context.remarks.map(({ at, end }) => ({ text: text.slice(at, end === place.at ? place.end : end) })),
      whom: context.whom ?? sexed(text, at, pets) ?? (isAll(is, text, at) ? { pets } : undefined),
      when: context.when,
      inherited: context.last !== undefined,
      at,
      end: Math.max(...own.map(({ end }) => end)),
    }
    entries.push(entry)
    Object.assign(context, { amounts: [], remarks: [], last: entry })
    return entry
  }

  /** Ends what was said of somebody: an amount without a thing is one of what was named before. */
  function close() {
    if (!here.amounts.length || here.last) return
    const last = entries.at(-1)
    const [much] = here.amounts
    const fits = last && !(last.is === '喝' && /[克g]$/i.test(said(much!)))
    if (!fits) {
      waiting.push(here)
      here = { whom: here.whom, when: here.when, amounts: [], remarks: [] }
      return
    }
    // "猫粮布丁30克年糕20克" tells only now whose it was.
    const half = /^[各一]?(?:人|只|个)?一?半$/.test(said(much!)) && last.amounts.length === 1
    const later = (!last.whom && here.whom) || (!last.when && here.when)
    const open = later && (half || !last.amounts.length)
    if (open) entries.pop()
    // "一猫一包，小黑只吃了半包"
    const others = last.whom?.pets.filter(pet => !here.whom?.pets.includes(pet)) ?? []
    if (here.whom !== last.whom && others.length) last.whom = { pets: others }
    const entry = add(here, last.is, last.name, { at: here.amounts[0]!.at, end: here.amounts.at(-1)!.end })
    // "一根猫条，它俩一人一半"
    if (half) entry.amounts = [last.amounts[0]!.replace(/^[一1](?!\d)/, '半')]
  }
  function turn(change: Partial<Context>) {
    close()
    here = { whom: here.whom, when: here.when, amounts: [], remarks: [], ...change }
  }

  for (let index = 0; index < parts.length; index++) {
    const part = parts[index]!
    const next = parts[index + 1]
    switch (part.is) {
      case '谁':
      case '时': {
        // "脚毛剃了布丁和小黑的，年糕没逮着" speaks of two and one.
        while (
          parts[index + 1]?.is === part.is &&
          !/[的，,。；;]/.test(text.slice(parts[index]!.end, parts[index + 1]!.at))
        )
          index++
        const run = text.slice(part.at, parts[index]!.end)
        const after = parts.slice(index + 1).find(({ is }) => is !== '谁' && is !== '时')
        const again = parts.slice(index + 1).find(({ is }) => is === part.is)
        // "滴耳液早上滴了，晚上的还没滴"
        const done =
          part.is === '时' && DONE.test(text.slice(parts[index]!.end)) && !isEntry(after) && after?.is !== '量'
        const leads = after && !done && !(again && again.at < after.at)
        if (part.is === '谁') {
          // "年糕小黑滴了驱虫，一猫一支"
          if (here.whom && /^[一每][只个人猫]$/.test(run)) break
          const whom = whomOf(run, pets)
          if (!whom) break
          close()
          // "给布丁吃了冻干，又拿激光笔逗了年糕十分钟"
          const last = entries.at(-1)
          const joined = last?.inherited && !/[，,。；;\s]/.test(text.slice(last.end, part.at))
          if (joined && !isEntry(after) && after?.is !== '没') {
            last.whom = whom
            here = { whom, when: here.when, amounts: [], remarks: [], last }
            break
          }
          // "刷了牙，布丁" and "剪了指甲，年糕很乖"
          const open = entries.filter(each => !each.whom)
          const tells = leads && (isEntry(after) || after.is !== '况')
          if (!tells) for (const each of open) each.whom = whom
          if (leads) turn({ whom })
          else if (!open.length && last && /^\s*[也都]/.test(text.slice(parts[index]!.end)))
            entries.push({ ...last, whom, remarks: [] })
        } else {
          const all = /^[^，,。]{0,3}(?:每天|天天|都)/.test(text.slice(parts[index]!.end))
          const when = momentsIn(run, all, alone, here.when?.at(-1), now, time)
          if (!when || (when.length < 2 && !momentIn(run, now, time))) {
            // "饭后吃的"
            entries.at(-1)?.remarks.push({ text: run })
            break
          }
          if (leads) turn({ when })
          else {
            // "砂是昨天换的" speaks of the litter alone.
            const open = entries.filter(({ when }) => !when)
            for (const each of text[part.at - 1] === '是' ? open.slice(-1) : open) each.when = when
          }
        }
        break
      }
      case '量': {
        const { last } = here
        const touches = last && gap.test(text.slice(last.end, part.at))
        const leads = isEntry(next) && gap.test(text.slice(part.end, next!.at))
        const own = leads && parts[index + 2]?.is === '量' && gap.test(text.slice(next!.end, parts[index + 2]!.at))
        const forward = leads && (last?.amounts.length || !touches || !(own || measured.test(said(part))))
        if (!last || forward) here.amounts.push(part)
        else {
          // "一边三滴"
          const [side = ''] = /(?:一边|每边|两边各|每只眼)$/.exec(text.slice(0, part.at)) ?? []
          last.amounts.push(side + said(part))
          last.end = part.end
        }
        break
      }
      case '况': {
        // "昨晚拉了，今早又拉一回，都挺干"
        if (here.last && text[part.at - 1] === '都')
          for (const each of entries.slice(0, -1)) if (each.is === here.last.is) each.remarks.push({ text: said(part) })
        if (here.last) {
          here.last.remarks.push({ text: said(part) })
          here.last.end = part.end
          break
        }
        const until = parts.findIndex(({ is }, at) => at > index && is === '谁')
        const follows = parts.slice(index + 1, until < 0 ? undefined : until).some(isEntry)
        if (follows) {
          here.remarks.push(part)
          break
        }
        const pets = here.whom?.pets ?? []
        const of = entries.findLast(({ whom }) => !here.whom || pets.every(pet => whom?.pets.includes(pet)))
        // "带年糕看了，大夫说耳螨"
        if (!of && /医生|大夫|兽医|^开了/.test(said(part))) add(here, '病', '', part).remarks.push({ text: said(part) })
        else if (of) of.remarks.push({ text: said(part), pets: pets.length ? pets : undefined })
        else told.besides.push(part)
        break
      }
      case '没': {
        // "给仨各冲了30毫升，布丁闻了闻就走了"
        const last = entries.at(-1)
        // "想给小黑掏耳朵的没掏成，光擦了擦眼"
        here.whom ??= whomIn(said(part), pets)
        const some = here.whom?.pets ?? []
        // "年糕那半粒死都不肯吃"
        here.amounts = here.amounts.filter(({ end }) => /[，,。；;\s]/.test(text.slice(end, part.at)))
        // "三只都剪了指甲，小黑后脚没剪成"
        if (last && !here.last && some.length && /[前后左右]|一半/.test(said(part))) {
          last.remarks.push({ text: said(part), pets: some })
          break
        }
        if (last?.whom && !here.last && some.length < last.whom.pets.length)
          last.whom = { ...last.whom, pets: last.whom.pets.filter(pet => !some.includes(pet)) }
        told.undone.push(part)
        break
      }
      case '后':
        told.later.push(part)
        break
      case '问':
        told.asked.push(part)
        break
      default:
        for (const each of waiting) add(each, part.is, said(part), part)
        waiting = []
        add(here, part.is, said(part), part)
    }
  }
  close()
  const is = waiting.map(({ amounts: [much] }) => unnamed(said(much!), text.slice(0, much!.at))).find(Boolean)
  for (const each of waiting) {
    const [much] = each.amounts
    if (is) add(each, is, said(much!).endsWith('罐') ? '罐头' : '', much!)
    else told.besides.push(much!)
  }
  return told
}
