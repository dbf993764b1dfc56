import type { HostTime } from '../../../core/context'
import type { PetRow } from '../../../pets'
import { SURE, type Part, type Reading } from '../../parts'
import { groupsOf } from '../../parts/groups'
import type { Moment } from '../../sentence/clock'
import { petsIn, type Whom } from '../../sentence/pets'
import { alike } from './alike'
import { besidesIn, remarksOf } from './remarks'
import { amountsOf } from './amountsOf'
import { clauseOf, isHidden } from '../clauses'
import { doing } from './doing'
import { heads, kindOf } from './kinds'
import { reread, unnamed } from './reread'
import { except, restOf, settle } from './settle'
import { only } from './only'
import { namedBy } from './named'
import { byOwner, ofOwn } from './own'
import { taken, type Taken } from './taken'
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
  /** That it had less of what all had. */
  less: boolean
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

const WATCHES = /^[^，,。；;\s]{0,2}(?:[趴躺坐蹲站][^，,。；;\s]{0,4}看|在?旁边看|就?看着|看热闹)/
/** How much is left of it, nobody knows: "小黑那份被年糕抢了一半"; but "剩下的被年糕吃了" is all. */
const STOLEN = /(?<![^，,。；;\s])(?!剩|[全都]被)[^，,。；;\s]*被[^，,。；;\s]*[抢偷吃舔][^，,。；;\s]*/g

/** "三只分别是4.1、5.3、3.9": nobody knows which is whose. */
const SEVERALLY = /[^，,。；;\s]*分别[^，,。；;\s]*[\d一二两三四五六七八九十半][^，,。；;\s]*/g

/** "都快十斤了": nobody weighed it. */
const NEARLY =
  /[^，,。；;\s]*(?:快|将近|接近|估计|目测|感觉|估摸)[着有得]*[\d一二两三四五六七八九十半.]+[多来]?(?:公?斤|kg)[^，,。；;\s粮砂]*/gi

/** "没动" alone tells nothing of what else it had. */
const REFUSED = /^(?!.*[药喂给])(?=.*(?:[粮饭罐条干包肉汤碗]|吃.)).*(?:没(?:有|怎么)?[吃动碰]|不(?:肯|愿|爱|想)?吃)/

/** Puts together what belongs to each other: whose, when, how much and how it was. */
export function entriesIn(
  text: string,
  said: Reading,
  { pets, now, time, thefts }: { pets: PetRow[]; now: number; time: HostTime; thefts: readonly Taken[] },
): Told {
  const reading = reread(
    text,
    said,
    pets.map(({ petname }) => petname),
  )
  const marked = ofOwn(text, groupsOf(reading, heads, ['谁', '时']), reading, pets)
  const groups = [...marked, ...unnamed(text, reading, marked)].toSorted((a, b) => a.head.at - b.head.at)
  const whomIn = whomOf(text, reading, groups, pets)
  const told: Told = { entries: [], undone: [], later: [], asked: [], besides: [], unclear: [], doubts: [] }
  const [made] = reading.madeUp
  const madeUpFor = made && reading.parts.findLast(({ is, at }) => (is === '没' || is === '后') && at < made.at)
  const names = reading.parts.filter(({ is }) => is === '谁')
  const whenIn = whenOf(text, reading, now, time)
  const refusals: Pick<Entry, 'head' | 'parts' | 'whom'>[] = []

  for (const group of groups) {
    const { head, parts } = group
    const whom = whomIn(group)
    if (head.is === '没') except(told.entries, head.said, whom)
    // "早晚各半片，晚上的还没喂"
    const twice = head.is === '没' && told.entries.findLast(({ when }) => (when?.length ?? 0) > 1)
    const missed = twice && parts.some(({ is }) => is === '时') ? whenIn(group, '').when : undefined
    if (twice && missed) {
      const rest = twice.when!.filter(({ at }) => !missed.some(each => each.at === at))
      // "早晚各25克干粮，没加餐" missed neither.
      if (rest.length) twice.when = rest
    }
    const other = { 没: told.undone, 后: told.later, 问: told.asked }[head.is] ?? (head.sure < SURE && told.unclear)
    // "给小黑剪指甲，右后脚没剪成": but for that it was done.
    const rest = head.is === '没' && restOf(head, whom, told.entries)
    if (rest) {
      rest.remarks.push(head.said)
      continue
    }
    if (other) {
      // "今天忘了喂益生菌，刚补上": it was done after all.
      // So it's told of "驱虫药年糕死活不吃，碾碎拌罐头里吃掉了".
      const isMadeUp = madeUpFor && head.at <= madeUpFor.at && clauseOf(text, head)[0] === clauseOf(text, madeUpFor)[0]
      if (!isMadeUp) other.push(head)
      if (other === told.undone && REFUSED.test(head.said)) refusals.push({ head, parts, whom })
      continue
    }
    const [is, name] = namedBy(text, head)
    // "早饭没碰，中午补了20克" is worth to know.
    const refused =
      head === made && is === '吃' && /没[吃动碰]|不[吃肯]/.test(madeUpFor?.said ?? '') ? [madeUpFor!.said] : []
    const { when, said, open } = whenIn(group, name)
    // Of what a day holds once, nobody keeps the hour: "九点多铲的".
    if (open && !/^(?:cleaning|vaccinum|insectrepellent)/.test(kindOf(is, name))) told.doubts.push(said)
    for (const own of byOwner(text, parts, whom, pets, is))
      told.entries.push({
        is,
        name,
        ...amountsOf(text, { head, parts: own.parts }),
        more: own.parts.some(
          ({ is, at }) => is === '量' && /(?<![差最不])多[抢吃给喂要蹭偷拿加]?了?$/.test(text.slice(0, at)),
        ),
        less: [head, ...own.parts].some(
          ({ is, at }) => is === '量' && /(?<![至最不])少[吃给喂倒放]?了?$/.test(text.slice(0, at)),
        ),
        remarks: [...refused, ...remarksOf(text, { head, parts: own.parts }, when ? '' : said, names)],
        whom: own.whom,
        when,
        head,
        parts: [head, ...own.parts].toSorted((a, b) => a.at - b.at),
      })
  }
  // "吃到一半吐了，后来没再吃": with nothing to write down, an illness must be told.
  const isIll = ({ said }: Part) => /吐|抽搐|喘|血/.test(said)
  const used = new Set(groups.flatMap(({ parts }) => parts.filter(part => told.entries.length || !isIll(part))))
  const free = reading.parts.filter(part => part.is === '况' && !used.has(part))
  // "玩了逗猫棒，布丁就趴着看"
  const watching = reading.parts.flatMap(({ is, said, end }) =>
    is === '谁' && WATCHES.test(text.slice(end)) ? petsIn(said, pets) : [],
  )
  const playing = (some: PetRow[]) => some.filter(pet => !watching.includes(pet))
  const isPlayed = told.entries.some(({ is, whom }) => is === '玩' && (!whom || playing(whom.pets).length))
  const settled = settle(told.entries, text).map(entry => {
    // "趴窗台看雪看了一下午" is a game of its own.
    if (entry.is !== '玩' || !entry.whom || entry.name === '看窗外') return entry
    // "逗猫棒玩了会，布丁全程趴着看": the others played.
    return { ...entry, whom: { ...entry.whom, pets: playing(isPlayed ? entry.whom.pets : pets) } }
  })
  const entries = taken(only(alike(settled, names, text, pets), text, pets), thefts, told.doubts).filter(
    ({ whom }) => !whom || whom.open || whom.pets.length,
  )
  // "都梳了毛，年糕跑了"
  for (const name of reading.parts)
    if (name.is === '谁' && !used.has(name) && isHidden(text, name))
      except(entries, '', { pets: petsIn(name.said, pets) })
  // "吃了点鸡胸肉，猫粮没动": what it refused is told with what it had.
  for (const { head, parts, whom } of refusals) {
    const isSame = (entry: Entry) =>
      entry.is === '吃' &&
      whom?.pets.length === 1 &&
      entry.whom?.pets.length === 1 &&
      entry.whom.pets[0] === whom.pets[0] &&
      parts.every(part => part.is !== '时' || entry.parts.includes(part))
    const meal = entries.findLast(entry => entry.head.at < head.at && isSame(entry)) ?? entries.find(isSame)
    if (!meal) continue
    if (!meal.remarks.includes(head.said)) meal.remarks.push(head.said)
    told.undone.splice(told.undone.indexOf(head), 1)
  }
  // "上周就该换的猫砂，今天才换"
  const isDoneSince = (due: Part) => {
    const said = text.slice(...clauseOf(text, due))
    return (
      !/明天|后天|下[个周次]|再/.test(said) &&
      entries.some(({ is, head }) => head.at > due.end && doing.some(([each, of]) => each === is && of.test(said)))
    )
  }
  return {
    ...told,
    later: told.later.filter(part => !isDoneSince(part)),
    entries,
    unclear: told.unclear.filter(
      ({ is, at }) => !entries.some(entry => entry.is === is || entry.parts.some(part => part.at === at)),
    ),
    besides: besidesIn(text, entries, free, reading, pets),
    doubts: [
      ...told.doubts,
      ...(text.match(SEVERALLY) ?? []),
      ...(/[称秤]/.test(text) ? [] : (text.match(NEARLY) ?? [])),
      ...(text.match(STOLEN) ?? []),
    ],
  }
}
