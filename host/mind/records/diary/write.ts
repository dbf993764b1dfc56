import type { Slot } from '../../../../api/diary'
import type { StockItem } from '../../../../api/stock'
import { amounts as levels } from '../../../lists/daily'
import type { PetRow } from '../../../pets'
import type { Moment } from '../../sentence/clock'
import { marksIn } from '../../sentence/marks'
import { numberOf } from '../../sentence/numbers'
import type { Entry } from './entries'
import { fieldsOf } from './fields'
import { merge } from './merge'
import { partOf } from './much'
import type { ParsedRecord } from './parsed'
import { isNoFood, isPrescribed } from './worries'

/** Nobody in particular. */
const OPEN = { petid: 0 }
/** "早晚两顿", and "吃了四顿，七点、十二点、六点，还有刚才": the hours tell them one by one. */
const isTimes = (much: string, whens: readonly Moment[]) => {
  const [, said, unit] = /^([两二三四五六\d])([次顿餐回])$/.exec(much) ?? []
  const isOneDay = /[顿餐]/.test(unit ?? '') && whens.every(({ day }) => day === whens[0]!.day)
  return said !== undefined && (numberOf(said) === whens.length || (isOneDay && numberOf(said) > whens.length))
}
/** "砂盆里有一坨带血丝的，三个都不承认" */
const nobody =
  /不承认|是谁的?[^，,。]{0,4}不(?:知道|晓得|清楚)|分不清(?!谁[多少])|不(?:知道|晓得|清楚)(?:是)?(?:谁|哪)|谁[拉尿吐]的/
/** "布丁和小黑对半分" */
const EVENLY = /平分|对半|[一各]人?一半|均分/
/** "50克分早晚两顿" */
const DIVIDED = /分(?:成|了|为)?(?:早晚|早中晚|[早中晚上午和、]+[两三二23][顿次餐])/
const eaten = new Set(['吃', '喝', '保', '药'])

export interface Scene {
  /** What was said, word for word. */
  heard: string
  /** Whom it's about where nobody is named. */
  usual: PetRow
  today: string
  now: number
  items: StockItem[]
}

/** "把百合叶子啃了两口" is no game, and iodine is poison only to those who drink it. */
function isNoFoodAt(text: string, { is, name, head }: Entry, heard: string) {
  const isOnSkin =
    is === '药' &&
    (/[抹涂擦喷消滴](?:了|过|点|些|一)*$/.test(text.slice(0, head.at)) ||
      /^[^，,。；;\s]{0,4}[抹涂擦喷消滴]/.test(text.slice(head.end)))
  return (
    (eaten.has(is) || is === '玩') &&
    !isOnSkin &&
    isNoFood({ marks: marksIn(name).filter(mark => !isPrescribed(mark, heard)) })
  )
}

/** Writes down what was understood, as the diary keeps it. */
export function write(entries: readonly Entry[], text: string, { heard, usual, today, now, items }: Scene) {
  const noFood = entries.filter(entry => isNoFoodAt(text, entry, heard))
  const rest = entries.filter(entry => !noFood.includes(entry))
  /** Some time or other. */
  const vague = rest.filter(({ when }) => when?.some(({ vague }) => vague))
  const known = rest.filter(entry => !vague.includes(entry))

  const unkept: string[] = []
  /** Whose weight is reckoned from the last one. */
  const since: PetRow[] = []
  let bothWays = false
  let rounded = false
  const unclaimed = nobody.test(text)
  const records = known.flatMap(entry => {
    const said = entry.whom
    const whom = unclaimed || said?.open ? Array.from({ length: said?.open ?? 1 }, () => OPEN) : (said?.pets ?? [usual])
    const whens = entry.when ?? [{ day: today, at: now }]
    // "喂了三次药，七点，三点，九点": each is told apart.
    const hours = known
      // But of "上午拉了两次，下午一次" each hour has a count of its own.
      .filter(({ is, head, whom }) => is === '药' && head === entry.head && whom?.pets[0] === said?.pets[0])
      .flatMap(({ when }) => when ?? whens)
      .filter(({ at }, index, all) => all.findIndex(other => other.at === at) === index)
    // "三只一共倒了150克": nobody knows who had how much.
    // Nor does who had least of it: "170克分着吃，布丁吃得最少".
    const together = known.filter(
      other =>
        other.head === entry.head &&
        other.shared !== '' &&
        entry.shared.endsWith(other.shared.split('，').at(-1)!) &&
        // "小黑一罐，布丁和年糕分一罐" are two.
        other.parts.some(part => '共量'.includes(part.is) && entry.parts.includes(part)),
    )
    const among = Math.max(whom.length, new Set(together.flatMap(({ whom }) => whom?.pets ?? [])).size)
    // "两个罐头，布丁一个，另外两只合吃一个"
    const isOwn =
      entry.amounts.length > 0 &&
      entry.amounts.every(much => /^[俩仨]$/.test(much) || much.at(-1) === entry.shared.at(-1))
    // "一包猫条四根，小黑两根，布丁一根"
    const isOfEach =
      entry.amounts.length > 0 &&
      known.some(
        other => other.head === entry.head && other.amounts.length > 0 && other.whom?.pets[0] !== said?.pets[0],
      )
    const shared = entry.shared && among > 1
    const own = shared && EVENLY.test(text) ? partOf(entry.shared, among) : undefined
    const isDivided = whens.length > 1 && DIVIDED.test(text)
    const told = fieldsOf(
      {
        ...entry,
        // "早晚两顿都吃光了" tells only once more how often it was.
        amounts: (own
          ? [own]
          : entry.shared && !shared && !isOwn && !isOfEach
            ? entry.shared.split('，')
            : entry.amounts
        )
          // "两顿都吃干净" tells of both that were named.
          .filter(
            much =>
              !(/[顿餐]$/.test(much) && text.includes(`${much}都`) && known.filter(({ is }) => is === '吃').length > 1),
          )
          .filter(much => ![whens, hours].some(each => each.length > 1 && isTimes(much, each)))
          .map(much => (isDivided && partOf(much, whens.length)) || much),
        remarks: shared && !own ? [`一共${entry.shared}`, ...entry.remarks] : entry.remarks,
      },
      text,
      items,
    )
    const weighed = told.gained === undefined ? [] : (said?.pets ?? []).filter(({ weight }) => weight > 0)
    if (weighed.length) {
      since.push(...weighed)
      return weighed.map(({ petid, weight }): ParsedRecord => {
        const exact = Math.round((weight + told.gained!) * 1000) / 1000
        const kept = Math.round(exact * 10) / 10
        rounded ||= kept !== exact
        return {
          petid,
          input_type: 'weight',
          weight: kept,
          record_ts: String(Math.floor(whens.at(-1)!.at / 1000)),
        }
      })
    }
    unkept.push(...told.rest)
    bothWays ||= told.bothWays ?? false
    rounded ||= told.rounded ?? false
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
  return { records, known, noFood, vague, unkept, since, bothWays, rounded, unclaimed }
}

const COUNTS = /(?<!第)(?![一1][次回团坨条泡个，])[\d一二两三四五六七八九十半]+(?=[次回团坨条泡个，]|$)/g
/** "吃了根猫条" and "吃了点干粮" say no more than that it had some. */
function plainSlots(slots: readonly Slot[]) {
  const [much, unit] = slots.slice(-3)
  const rest = slots.slice(0, -3).filter(slot => !levels.includes(slot as string))
  return much === 1 || much === -1 ? rest : [...rest, much, unit]
}

/** A record without its remarks, of which only counts matter. */
function plain(record: ParsedRecord) {
  switch (record.input_type) {
    case 'pupuniao':
      return { ...record, notes: record.notes.match(COUNTS) }
    case 'treatment':
      return { ...record, doctorconclusion: '', doctortreatment: '' }
    case 'cleaningcare':
      return { ...record, cleaning_care_type_list: Object.keys(record.cleaning_care_type_list) }
    case 'cleaningdisinf':
      return { ...record, cleaning_disinf_type_list: Object.keys(record.cleaning_disinf_type_list) }
    default:
      return 'msg_json' in record ? { ...record, msg_json: plainSlots(record.msg_json) } : record
  }
}

/** What records say beside their remarks, to be compared with others. */
export const plainly = (records: readonly ParsedRecord[]) =>
  merge(structuredClone([...records]))
    .map(record => JSON.stringify(plain(record)))
    .toSorted()
    .join()
