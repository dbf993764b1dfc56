import type { PetRow } from '../../pets'
import { readItems } from '../../stock/items'
import { aboutFood } from '../advice'
import type { Home } from '../home/diary'
import { partsOf, type Part } from '../parts'
import { dangerIn, type Danger } from '../sentence/danger'
import { marksIn } from '../sentence/marks'
import { meant } from '../sentence/corrections'
import { readSentence, type Clause } from '../sentence/read'
import { entriesIn, type Entry } from './entries'
import { fieldsOf } from './fields'
import { kinds } from './kinds'
import { merge } from './merge'
import type { ParsedRecord } from './parsed'

type Place = Pick<Part, 'at' | 'end'>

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

const BREATHLESS = '玩完喘一会儿，几分钟内缓过来就好；缓不过来，或者常常这样，马上去医院。'
/** Nobody in particular. */
const OPEN = { petid: 0 }
/** "忘记了，补一下" */
const CHATTER = /^(?:忘(?:记|了|写)*|补(?:一?下|记|上)?|帮?我?记一?下|了|给|\s)*$/
const ENDS = /[，,。；;！!？?\n]/
/** "砂盆里有一坨带血丝的，三个都不承认" */
const nobody = /不承认|分不清|不(?:知道|晓得|清楚)(?:是)?(?:谁|哪)|谁[拉尿吐]的/
const eaten = new Set(['吃', '喝', '保', '药'])

/** The pieces of a sentence in which nothing was understood. */
const strangeIn = (text: string, parts: Part[]) =>
  [...text.matchAll(/[^\s，,。；;！!？?、…]+/g)].flatMap(({ 0: piece, index }) => {
    const known = parts.some(({ at, end }) => end > index && at < index + piece.length)
    return known || piece.length < 4 || CHATTER.test(piece) ? [] : piece
  })

/** Reads the records of a diary from a sentence, by rules. */
export function readRecords(heard: string, pets: PetRow[], home: Home): Understood {
  const { now, time } = home
  const today = time.day(now)
  const usual = usualPet(home, pets)
  const text = meant(heard, pets, today)
  const reading = partsOf('diary', text, pets)
  const { entries, undone, later, asked, besides, unclear } = entriesIn(text, reading, { pets, now, time })
  const items = readItems(home.db, home.user.userId)

  /** A part with what stands around it, up to the next comma or entry. */
  const around = (part: Place) => {
    const others = entries.flatMap(({ parts }) => parts).filter(({ is }) => is !== '谁' && is !== '时')
    const from = Math.max(0, ...others.map(({ end }) => (end <= part.at ? end : 0)))
    const to = Math.min(text.length, ...others.map(({ at }) => (at >= part.end ? at : text.length)))
    const before = text.slice(from, part.at).split(ENDS).at(-1)!
    const after = text.slice(part.end, to).split(ENDS)[0]!
    return (before + text.slice(part.at, part.end) + after).replace(
      /^[做打滴洗换喂吃完好]?[了过的也都又还就]+|\s+/g,
      '',
    )
  }
  const telling = (places: Place[]) => [...new Set(places.map(around))].filter(each => !CHATTER.test(each))
  const missed = [
    ...telling([...undone, ...asked, ...besides, ...unclear]),
    ...strangeIn(text, [...reading.parts, ...entries.flatMap(({ parts }) => parts)]),
  ]
  const undated: string[] = []
  const known: Entry[] = []
  for (const entry of entries) {
    const [place = ''] = telling(entry.parts.filter(({ is }) => is === entry.is))
    if (eaten.has(entry.is) && isNoFood({ marks: marksIn(entry.name) })) missed.push(place)
    else if (entry.when?.some(({ vague }) => vague)) undated.push(place)
    else known.push(entry)
  }

  const unclaimed = nobody.test(text)
  const records = known.flatMap(entry => {
    const said = entry.whom
    const whom = unclaimed || said?.open ? Array.from({ length: said?.open ?? 1 }, () => OPEN) : (said?.pets ?? [usual])
    const whens = entry.when ?? [{ day: today, at: now }]
    // "三只一共倒了150克": nobody knows who had how much.
    const shared = entry.shared && whom.length > 1
    const told = fieldsOf(
      {
        ...entry,
        amounts: entry.shared && !shared ? [entry.shared] : entry.amounts,
        remarks: shared ? [`一共${entry.shared}`, ...entry.remarks] : entry.remarks,
      },
      text,
      items,
    )
    missed.push(...told.rest)
    return whom.flatMap(({ petid }) =>
      whens.flatMap(({ at, day: dateymd }) =>
        told.records.map(({ dated, ...fields }) => {
          const fresh = structuredClone(fields)
          return {
            ...fresh,
            petid,
            ...(dated ? { dateymd } : { record_ts: String(Math.floor(at / 1000)) }),
          } as ParsedRecord
        }),
      ),
    )
  })

  const sentence = readSentence(heard, { pets, usual: [usual], now, time })
  // "又喷了一遍消毒水" poisons nobody.
  const scrubbed = known.flatMap(({ is, name }) => (kinds[is]!.startsWith('cleaning') ? name : []))
  const unclean = {
    plain: scrubbed.reduce((rest, name) => rest.replace(name, ' '.repeat(name.length)), sentence.plain),
    marks: sentence.marks.filter(({ said }) => !scrubbed.some(name => name.includes(said))),
  }
  const danger = dangerIn(unclean, sentence.clauses[0]?.pets ?? pets, today)
  const played = known.some(({ is }) => is === '玩')
  const breathless = played && danger.signs.includes('喘')
  // A cat that hides from a sitter isn't ill.
  const hides = /躲/.test(text)
  const isCalm = danger.signs.every(sign => (sign === '喘' && played) || (sign === '没精神' && hides))
  return {
    records: merge(records),
    missed: [...new Set(missed)].toSorted((a, b) => text.indexOf(a) - text.indexOf(b)),
    asks: asked.length > 0,
    besides: telling(besides),
    undone: telling(undone),
    undated,
    later: telling(later),
    guessed: pets.length > 1 && !unclaimed && known.some(({ whom }) => !whom) ? usual : undefined,
    open: unclaimed ? 1 : known.findLast(({ whom }) => whom?.open)?.whom?.open,
    danger: isCalm && !danger.poison ? { ...danger, urgency: 'calm' } : danger,
    worth: breathless ? BREATHLESS : isNoFood(unclean) ? aboutFood({ ...sentence, ...unclean }, [])?.says : undefined,
  }
}
