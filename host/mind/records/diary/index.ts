import type { PetRow } from '../../../pets'
import { readItems } from '../../../stock/items'
import type { Home } from '../../home/diary'
import { partsOf, type Place } from '../../parts'
import { doubtsIn, isChatter, unreadIn } from '../../parts/doubts'
import { meant } from '../../sentence/corrections'
import { NUMBER, plainNumbers } from '../../sentence/numbers'
import { literally, petsIn } from '../../sentence/pets'
import { entriesIn, type Entry } from './entries'
import { ROBBED } from './mistaken/words'
import { clauseOf } from '../clauses'
import { merge } from './merge'
import { uncounted } from './uncounted'
import type { ParsedRecord } from './parsed'
import { faced } from './said/faces'
import { paused } from './said/pauses'
import { isCare, placelessIn } from './placeless'
import { unslipped } from './said/slips'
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

/** "12.29小黑猫三联第二针" */
const DATED = /^(1[0-2]|0?[1-9])\.(3[01]|[12]\d)(?=\s*[一-龥]{4})(?!.*\d\.\d)/
/** "刷了一次牙" */
const TIMES = /([刷洗剪梳铲])了([一两三四\d])次(牙|澡|指甲|毛|屎|碗)/g
/** "又喂了一遍🤦": a face ends a piece as a comma does. */
const FACE = /\s*(?:(?!💩|🤮)\p{Extended_Pictographic}(?:[\u{1F3FB}-\u{1F3FF}]|\uFE0F|\u200D|♀|♂)*)+\s*/gu
const COST = /花了?\s*\d+(?:\.\d+)?(?:元|块钱?)?|\d+(?:\.\d+)?(?:元|块钱?)(?!肉|鸡|鱼)/g
/** Who only looks on is told of by nothing else. */
const IDLES = /^[^，,。；;\s]{0,2}(?:[躺趴坐蹲站]着|看热闹|围观|在?旁边看)/
const ENDS = /[，,。；;！!？?\n]/
const ODD = /[白黑绿灰红]|泡沫|怪|不对劲|[很好太]少|[没不]怎么/
const SHARE = new RegExp(`${NUMBER}分之${NUMBER}`, 'g')
/** "三分之一" is 0.333 for whoever reckons with it, and nobody else. */
function asHeard(heard: string) {
  const shares = (heard.match(SHARE) ?? []).map(
    said => [new RegExp(`(?<![\\d.])${literally(plainNumbers(said))}(?!\\d)`, 'g'), said] as const,
  )
  return (text: string) => shares.reduce((rest, [number, said]) => rest.replace(number, said), text)
}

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
  const { rest: text, found: thefts } = withoutTaken(
    paused(
      meant(
        unslipped(faced(heard).replace(FACE, '，').replace(/，+$/, ''), pets)
          .replace(DATED, '$1月$2日')
          .replace(TIMES, (_, verb, many, what) => `${verb}了${what}${many === '一' ? '' : `${many}次`}`),
        pets,
        today,
      ),
      pets,
    ),
    pets,
  )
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
  // "便便颜色发白" has no value of its own.
  const odd = records.flatMap(record =>
    record.input_type === 'pupuniao' &&
    [record.pupu, record.urinevolume].includes('正常') &&
    // "小黑" is no colour.
    ODD.test(pets.reduce((rest, { petname }) => rest.replaceAll(petname, ''), record.notes))
      ? record.notes
      : [],
  )
  /** "布丁51.8" was somebody else on the scales. */
  const heavy = records.flatMap(record => {
    const before = pets.find(({ petid }) => petid === record.petid)?.weight
    const isOdd =
      record.input_type === 'weight' &&
      before &&
      (record.weight < before / 2 || (record.weight > 8 && record.weight > 1.8 * before))
    return isOdd ? known.flatMap(({ is, head }) => (is === '重' ? text.slice(...clauseOf(text, head)) : [])) : []
  })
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
  /** "年糕剩了一半": nobody who is named gets lost. */
  const forgotten = petsIn(text, pets).filter(
    ({ petid, petname }) =>
      !records.some(record => record.petid === petid) &&
      !['除了', '差'].some(but => `${spoken}${text}`.includes(but + petname)) &&
      // "刷牙：小黑✅布丁❌"
      !new RegExp(`${literally(petname)}\\s*[❌❎✖✗×]`).test(heard) &&
      // "把小黑的尾巴当玩具", "布丁躺着看"
      !text.includes(`把${petname}的`) &&
      !(
        IDLES.test(text.slice(text.indexOf(petname) + petname.length)) &&
        isSmallTalk(
          text.split(ENDS).find(piece => piece.includes(petname))!,
          pets,
        )
      ) &&
      // "小黑被布丁堵在门口" stands in a remark.
      !JSON.stringify(records).includes(`被${petname}`) &&
      !spoken.includes(petname) &&
      // "年糕抢了布丁半碗粮"
      !(
        ROBBED.test(text.slice(0, text.indexOf(petname))) &&
        !/^的?(?:$|[，,。；;\s])/.test(text.slice(text.indexOf(petname) + petname.length))
      ),
  )
  const about = forgotten.flatMap(({ petname }) => text.split(ENDS).find(piece => piece.includes(petname)) ?? [])
  const doubtful = [
    ...new Set([...doubts, ...about, ...odd, ...heavy, ...(records.length ? uncounted(text, records) : [])]),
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
