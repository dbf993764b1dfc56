import type { PetRow } from '../../pets'
import { readItems } from '../../stock/items'
import { aboutFood } from '../advice'
import type { Home } from '../home/diary'
import { partsOf } from '../parts'
import { dangerIn, type Danger } from '../sentence/danger'
import { daysNamed } from '../sentence/days'
import { marksIn } from '../sentence/marks'
import { readSentence, type Clause } from '../sentence/read'
import { entriesIn, type Entry, type Place } from './entries'
import { fieldsOf } from './fields'
import { merge } from './merge'
import type { ParsedRecord } from './parsed'
import { care, cleaning, eaten } from './tidy'

export interface Understood {
  records: ParsedRecord[]
  /** What made no sense, in the words of who said it. */
  missed: string[]
  /** It is a question. */
  asks: boolean
  /** What happened and has no place in a diary, and what didn't happen. */
  besides: string[]
  undone: string[]
  /** What was some time or other. */
  undated: string[]
  /** What is still to come. */
  later: string[]
  /** For whom it is taken to be, where nobody was named. */
  guessed?: PetRow
  /** So many are meant, but nobody said which: their records have no pet yet. */
  open?: number
  /** What shouldn't wait for the diary. */
  danger: Danger
  /** What the owner should know of something that a pet got hold of. */
  worth?: string
}

/** Poison, a plant or a thing of the house. */
const isNoFood = ({ marks }: Pick<Clause, 'marks'>) =>
  marks.some(mark => mark.is === 'edible' && (mark.verdict === 'poison' || mark.so !== undefined))

/** Whose diary was written in last: without a name, it's most likely meant again. */
const usualPet = ({ db, user }: Home, pets: PetRow[]) => {
  const last = db.get<{ petid: number }>(
    `SELECT petid FROM record WHERE petid IN (SELECT petid FROM pet WHERE owner_id = ?) ORDER BY updated_at DESC, id DESC LIMIT 1`,
    user.userId,
  )
  return pets.find(({ petid }) => petid === last?.petid) ?? pets[0]!
}

/** Nobody in particular. */
const OPEN = { petid: 0 }
const ASKS = /[^，,。\s]+[了过]没有?(?:来着|啊|呢|哦|呀)?(?=[?？，,。\s]|$)/g
/** "开了两罐，三只分的" */
const SHARED = /^[^，,。\s]{0,16}(?:平分|分的|分着)/
/** "忘记了，补一下" */
const CHATTER = /^(?:忘(?:记|了|写)*|补(?:一?下|记|上)?|帮?我?记一?下|了|给|\s)*$/
const SUM = /(?:一共|总共|加起来|加一块儿?|合计|平?分了)[^，,。\s]{0,4}$/
const ENDS = /[，,。；;！!？?\n]/
/** "砂盆里有一坨带血丝的，三个都不承认" */
const nobody = /不承认|分不清|不(?:知道|晓得|清楚)(?:是)?(?:谁|哪)|谁[拉尿吐]的/

/** The pieces between commas in which nothing was understood. */
function strangeIn(text: string, parts: ReturnType<typeof partsOf>) {
  const pieces: string[] = []
  let from = 0
  for (let at = 0; at <= text.length; at++) {
    if (at < text.length && !ENDS.test(text[at]!)) continue
    const here = parts.filter(part => part.at < at && part.end > from)
    const known = here.reduce((sum, part) => sum + part.end - part.at, 0)
    if (at - from - known > 2 && here.every(({ is }) => is === '谁' || is === '时'))
      pieces.push(text.slice(from, at).trim())
    from = at + 1
  }
  return pieces
}

/** Reads the records of a diary from a sentence, by rules. */
export function readRecords(heard: string, pets: PetRow[], home: Home): Understood {
  const usual = usualPet(home, pets)
  const sentence = readSentence(heard, { pets, usual: [usual], now: home.now, time: home.time })
  const { text, plain } = sentence
  // "今天给布丁刷牙了没来着"
  const questions = [...plain.matchAll(ASKS)].map(({ 0: said, index }) => ({
    is: '问',
    at: index,
    end: index + said.length,
  }))
  const found = [
    ...partsOf('diary', plain).filter(({ at, end }) => !questions.some(each => each.at < end && each.end > at)),
    ...questions,
  ].toSorted((a, b) => a.at - b.at)
  const [day] = found.some(({ is }) => is === '时') ? [] : daysNamed(plain, home.time.day(home.now))
  const isFree =
    day &&
    !/比[^，,。]{0,3}$/.test(plain.slice(0, day.at)) &&
    !found.some(({ at, end }) => at < day.end && end > day.at)
  const parts = isFree ? [...found, { is: '时', at: day.at, end: day.end }].toSorted((a, b) => a.at - b.at) : found
  const { entries, undone, later, asked, besides } = entriesIn(text, parts, { pets, now: home.now, time: home.time })
  const items = readItems(home.db, home.user.userId)

  /** A part with what stands around it, up to the next comma or entry. */
  const around = ({ at, end }: Place) => {
    const from = Math.max(0, ...entries.map(entry => (entry.end <= at ? entry.end : 0)))
    const to = Math.min(text.length, ...entries.map(entry => (entry.at >= end ? entry.at : text.length)))
    const before = text.slice(from, at).split(ENDS).at(-1)!
    const after = text.slice(end, to).split(ENDS)[0]!
    return (before + text.slice(at, end) + after).replace(/^[做打滴洗换喂吃完好]?[了过的也都又还就]+|\s+/g, '')
  }
  const telling = (places: Place[]) => [...new Set(places.map(around))].filter(each => !CHATTER.test(each))
  const missed = telling([...undone, ...asked, ...besides])
  const undated: string[] = []
  const known: Entry[] = []
  for (const entry of entries) {
    const place = around(entry)
    if (eaten.has(entry.is) && isNoFood({ marks: marksIn(plain.slice(entry.at, entry.end)) })) missed.push(place)
    else if (entry.when?.some(({ vague }) => vague)) undated.push(place)
    else known.push(entry)
  }
  const soon = telling(later)
  // "又喷了一遍消毒水" poisons nobody.
  const scrubbed = known.filter(({ is }) => cleaning.has(is) || care.has(is))
  const unclean = {
    plain: scrubbed.reduce((rest, { at, end }) => rest.slice(0, at) + ' '.repeat(end - at) + rest.slice(end), plain),
    marks: sentence.marks.filter(mark => !scrubbed.some(({ at, end }) => mark.at < end && mark.end > at)),
  }

  const unclaimed = nobody.test(text)
  const records = known.flatMap(entry => {
    const said = entry.whom
    const whom = unclaimed || said?.open ? Array.from({ length: said?.open ?? 1 }, () => OPEN) : (said?.pets ?? [usual])
    const whens = entry.when ?? [{ day: home.time.day(home.now), at: home.now }]
    // "三只一共倒了150克": nobody knows who had how much.
    const sum =
      whom.length > 1 &&
      (SHARED.test(text.slice(entry.at)) ||
        entry.amounts.some(much => SUM.test(text.slice(0, text.indexOf(much, entry.at)))))
        ? entry.amounts.join('')
        : ''
    return whom.flatMap(pet =>
      whens.flatMap(when => {
        const remarks = entry.remarks.filter(({ pets }) => !pets || pets.some(({ petid }) => petid === pet.petid))
        if (sum) remarks.unshift({ text: `一共${sum}` })
        const told = fieldsOf({ ...entry, amounts: sum ? [] : entry.amounts, remarks }, text, items)
        for (const rest of told.rest) missed.push(rest)
        const time = { record_ts: String(Math.floor(when.at / 1000)), dateymd: when.day }
        return told.records.map(({ dated, ...fields }) => {
          const { record_ts, dateymd } = time
          return { ...fields, petid: pet.petid, ...(dated ? { dateymd } : { record_ts }) } as ParsedRecord
        })
      }),
    )
  })
  return {
    records: merge(records),
    missed: [...new Set([...missed, ...strangeIn(text, parts)])].toSorted((a, b) => text.indexOf(a) - text.indexOf(b)),
    asks: asked.length > 0,
    besides: telling(besides),
    undone: telling(undone),
    undated,
    later: soon,
    guessed: pets.length > 1 && !unclaimed && known.some(({ whom }) => !whom) ? usual : undefined,
    open: unclaimed ? 1 : known.findLast(({ whom }) => whom?.open)?.whom?.open,
    danger: dangerIn(unclean, sentence.clauses[0]?.pets ?? pets, home.time.day(home.now)),
    worth: isNoFood(unclean) ? aboutFood({ ...sentence, ...unclean }, [])?.says : undefined,
  }
}
