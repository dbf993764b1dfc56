import type { PetRow } from '../../../pets'
import { readItems } from '../../../stock/items'
import type { Home } from '../../home/diary'
import { partsOf, type Place } from '../../parts'
import { doubtsIn, isChatter, unreadIn } from '../../parts/doubts'
import { entriesIn, type Entry } from './entries'
import { forgottenIn } from './forgotten'
import { merge } from './merge'
import { uncounted } from './uncounted'
import type { ParsedRecord } from './parsed'
import { oddIn } from './odd'
import { isCare, placelessIn } from './placeless'
import { asHeard, inPlainWords } from './said'
import { ENDS } from '../clauses'
import { isAboutPeople, isLeftOut, isSmallTalk } from '../smallTalk'
import { withoutTaken } from './taken'
import { worriesIn, type Worries } from './worries'
import { plainly, write } from './write'

export interface Understood extends Worries {
  records: ParsedRecord[]
  /** What made no sense, in the words of who said it. */
  missed: string[]
  /** It is a question. */
  asks: boolean
  /** "小黑今天乖得不行": nothing that a diary would keep. */
  isTalk: boolean
  /** What happened and has no place in a diary, and what didn't happen. */
  besides: string[]
  undone: string[]
  /** What was understood, and has no place in such a record. */
  unkept: string[]
  /** What may mean something else than was written down. */
  doubtful: string[]
  /** What was some time or other. */
  undated: string[]
  /** What is still to come. */
  later: string[]
  /** For whom it is taken to be, where nobody was named. */
  guessed?: PetRow
  /** What stands where it fits best, as the diary has nothing of its own for it. */
  placed: string[]
  /** A deworming was taken to be inside and outside, as nobody said. */
  bothWays: boolean
  /** So many are meant, but nobody said which: their records have no pet yet. */
  open?: number
  /** Nobody knows whose it was. */
  unclaimed: boolean
}

/** Whose diary was written in last: without a name, it's most likely meant again. */
const usualPet = ({ db, user }: Home, pets: PetRow[]) => {
  const last = db.get<{ petid: number }>(
    `SELECT petid FROM record WHERE petid IN (SELECT petid FROM pet WHERE owner_id = ?) ORDER BY updated_at DESC, id DESC LIMIT 1`,
    user.userId,
  )
  return pets.find(({ petid }) => petid === last?.petid) ?? pets[0]!
}

const COST = /花了?\s*\d+(?:\.\d+)?(?:元|块钱?)?|\d+(?:\.\d+)?(?:元|块钱?)(?!肉|鸡|鱼)/g
/** How many amounts are told of something that has a name. */
const countedIn = (entries: readonly Entry[]) =>
  new Set(
    entries.flatMap(({ head, parts }) => parts.flatMap(({ is, at }) => (is === '量' && at !== head.at ? at : []))),
  ).size

/** Reads the records of a diary from a sentence, by rules. */
export function readRecords(heard: string, pets: PetRow[], home: Home): Understood {
  const { now, time } = home
  const today = time.day(now)
  const usual = usualPet(home, pets)
  const { rest: text, found: thefts } = withoutTaken(inPlainWords(heard, pets, today), pets)
  const reading = partsOf('diary', text, pets)
  const items = readItems(home.db, home.user.userId)
  const scene = { heard, usual, today, now, items }
  const told = entriesIn(text, reading, { pets, now, time, thefts })
  const { entries, undone, later, asked, besides, unclear } = told
  const { records, known, noFood, vague, unkept, since, bothWays, rounded, unclaimed } = write(entries, text, scene)
  const plain = plainly(records)
  const doubts = [
    ...told.doubts,
    ...doubtsIn(text, reading, plain, (other, isLink) => {
      const others = entriesIn(text, other, { pets, now, time, thefts }).entries
      // "体内驱虫，海乐妙一粒": an amount that belongs to nothing makes no sense.
      const isLost = isLink && countedIn(others) < countedIn(entries)
      return isLost ? plain : plainly(write(others, text, scene).records)
    }).filter(piece => !isSmallTalk(piece, pets)),
  ]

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
  const telling = (places: Place[]) => [...new Set(places.map(around))].filter(each => !isChatter(each))
  const named = (entry: Entry) => telling(entry.parts.filter(({ is }) => is === entry.is))[0] ?? ''
  const undated = vague.map(named)
  const left = [
    ...telling([...undone, ...asked, ...besides, ...unclear]),
    ...noFood.map(named),
    // Whom and when tell nothing by themselves, nor does how much where nothing is known.
    ...unreadIn(text, [
      ...reading.parts.filter(({ is }) => !(records.length ? '谁时' : '谁时量共').includes(is)),
      ...entries.flatMap(({ parts }) => parts),
    ]),
  ]
  // "饮水机没水了赶紧加了一升": whoever reads nothing in all this says so.
  if (![...records, ...left, ...later, ...undated].length) left.push(heard)
  const costs = (text.match(COST) ?? []).filter(said => !JSON.stringify(records).includes(said))
  const mentioned = {
    kinds: records.map(({ input_type }) => input_type),
    pets: pets.filter(({ petid }) => records.some(record => record.petid === petid)),
  }
  // "滤芯该换了，今天换掉了", "九斤六两，过年前得减减了"
  // and "明天过元旦，今天先洗香香", "明天还有两门要考"
  const isIdle = (each: string) =>
    /[该得].*了$|再说|^(?:明|后)天[是过]|^还?剩|考|[上加]班|早起|出差|开会|快乐|等我/.test(each)
  const ahead = telling(later).filter(each => !(isIdle(each) && isSmallTalk(each, pets, mentioned)))
  const spoken = left.concat(unkept, undated, telling(later)).join()
  const doubtful = [
    ...new Set([
      ...doubts,
      ...forgottenIn(heard, text, pets, records, spoken),
      ...oddIn(records, known, text, pets),
      ...(records.length ? uncounted(text, records) : []),
    ]),
  ]
  const said = asHeard(heard)
  const kept = JSON.stringify(records)
  // "本来想洗澡的，她钻床底下去了，就擦了擦脚": only the feet matter.
  const isMeant = (piece: string) =>
    left.some(isCare)
      ? isCare(piece) || !(/^(?:本来|原本|本想)/.test(piece) || isSmallTalk(piece, pets))
      : !isAboutPeople(piece, pets) && !isSmallTalk(piece, pets)
  const missed = records.length
    ? left.filter(piece => !isLeftOut(piece) && (isCare(piece) || !isSmallTalk(piece, pets, mentioned)))
    : left.some(isMeant)
      ? left.filter(isMeant)
      : left
  // What it cost stands in another book.
  const placeless = [
    ...new Set([
      ...unkept.filter(each => !isSmallTalk(each, pets) && !isLeftOut(each)),
      ...costs,
      ...placelessIn(text, records, left),
    ]),
  ].filter(
    (each, _, all) =>
      // "打完疫苗有点发烧，38.9" stands in the visit.
      !kept.includes(each) &&
      !left.some(piece => piece.includes(each)) &&
      // "用的大宠爱" tells "大宠爱" as well.
      !all.some(other => other !== each && other.includes(each)),
  )
  return {
    records: merge(records).map(record =>
      'msg_json' in record
        ? { ...record, msg_json: record.msg_json.map(slot => (typeof slot === 'string' ? said(slot) : slot)) }
        : record,
    ),
    missed: [...new Set(missed)]
      .filter(piece => !missed.some(each => each !== piece && each.includes(piece)) && !ahead.includes(piece))
      .toSorted((a, b) => text.indexOf(a) - text.indexOf(b))
      .map(said),
    unkept: placeless.map(said),
    doubtful: doubtful
      .filter(piece => ![...left, ...placeless].some(each => each.includes(piece) || piece.includes(each)))
      .map(said),
    asks: asked.length > 0,
    isTalk:
      !records.length &&
      !ahead.length &&
      !/\d\.\d/.test(text) &&
      left.every(piece => (isSmallTalk(piece, pets) || isAboutPeople(piece, pets)) && !isCare(piece)),
    besides: [...new Set([...telling(besides), ...left.filter(isCare)])],
    undone: telling(undone),
    undated,
    later: ahead,
    placed: [
      ...(known.some(({ name }) => name === '铲屎') ? ['铲屎记在“洗猫砂盆”里'] : []),
      ...(known.some(({ is }) => is === '水') ? ['换水记在“喝水”里'] : []),
      ...(rounded ? ['体重只记一位小数'] : []),
      ...since.map(({ petname, weight }) => `${petname}是按上次的${weight}kg算的`),
    ],
    bothWays,
    guessed: pets.length > 1 && !unclaimed && known.some(({ whom }) => !whom) ? usual : undefined,
    unclaimed,
    open: unclaimed ? undefined : known.findLast(({ whom }) => whom?.open)?.whom?.open,
    ...worriesIn(heard, known, { pets, usual, now, time }),
  }
}
