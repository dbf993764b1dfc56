import type { SearchRequest } from '../../../../api/sentences'
import { dayAfter } from '../../../core/time'
import { readDiary } from '../../../health/diary'
import { lookOver } from '../../../health/findings'
import type { PetRow } from '../../../pets'
import type { Home } from '../../home/diary'
import { mentionsOf, type Sought } from '../../home/mentions'
import { daysNamed, type Span } from '../../sentence/days'
import { marksIn, type Mark, type MarkOf } from '../../sentence/marks'
import type { Sentence } from '../../sentence/read'
import { signs, type Sign } from '../../sentence/words/signs'

/** Says that something is looked for, but not what. */
const ASKING = new RegExp(
  [
    '我?[跟和][你我][说讲]过?|[你我]|[查搜找翻看][查搜找翻看索]?一?下?|[调列挑拿]?出来|显示|打开|帮忙?我?|[给让]我|我们?家?|当时|记得|得到|一起',
    '有没有|[记写][过了]?(?:一笔|下来)?|来着|记录|日[记志]|内容|情况|有关|关于|相关|事情?|全部|所有|一般|平均|次数|好像',
    '我?要?[拿发带]给(?:医生|大夫)看?|[那哪]一?[次回条天阵个些里儿]?(?:子|时候)?|什么|啥|时候|干[嘛吗]|发生|几[号月天次回]份?|多少|多久|猫?[们咪]?(?:[咋怎]么?样|如何)|怎么|谁|还是',
    '上一?[次回]|最[近后早]一?[次回]?|第一[次条回]|前后|左右|[早晚]上|[它跟和都在是的了过吗呢啊吧呀嘛么有没不就把去被到]',
    '[^\\p{L}\\p{N}]',
  ].join('|'),
  'gu',
)

/** Words that may stand in a remark as they were said: "布丁睡在洗手池里那条". */
function wordsIn(plain: string, today: string) {
  let rest = plain
  for (const { at, end } of daysNamed(plain, today)) rest = rest.slice(0, at) + ' '.repeat(end - at) + rest.slice(end)
  return rest
    .replace(ASKING, ' ')
    .split(' ')
    .filter(word => word.length > 1)
}

const DIAGNOSIS = /^.{1,2}[炎病症]$/

/** What is looked for that isn't a kind of record, and how it was said; nothing where only kinds or days are. */
export function soughtIn({ plain, marks }: Sentence, hasKinds: boolean, today: string) {
  // "打跳蚤的药" tells of a medicine.
  const isSign = (mark: Mark) => mark.is === 'worry' && mark.worry in signs && !/^的?[药针]/.test(plain.slice(mark.end))
  // "发过烧没有"
  const bare = plain.replace(/(?<=\p{L})[过了](?=\p{L})/gu, '')
  const [text, told] = marks.some(isSign) ? [plain, marks.filter(isSign)] : [bare, marksIn(bare).filter(isSign)]
  const [first] = told
  if (first) {
    const all = text.slice(first.at, told.at(-1)!.end)
    const name = (all.length < 5 ? all : first.said).replace(/(?<=.)[过了]/g, '')
    // What a vet calls it stands there by its name: other soft stools tell of no "肠胃炎".
    return DIAGNOSIS.test(name)
      ? { signs: [], words: [name], name }
      : { signs: told.map(mark => (mark as MarkOf<'worry'>).worry as Sign), words: [], name }
  }
  const words = hasKinds ? [] : wordsIn(plain, today)
  return words.length ? { signs: [], words, name: words.join('”、“') } : undefined
}

const MOST = 10

/** Queries of the days on which they ate little, the newest first. */
export const daysOfLittle = (pets: PetRow[], { first, last }: Span, home: Home) =>
  pets
    .flatMap(({ petid }) =>
      lookOver(readDiary(home, petid, first, last, ['eat'])).littleEaten.map((days): SearchRequest => ({
        petid,
        start_date: days.first,
        end_date: days.last,
        search_params: { eat: {} },
      })),
    )
    .toSorted((a, b) => b.end_date.localeCompare(a.end_date))
    .slice(0, MOST)

/** Queries of the days on which remarks speak of it, the newest first; days that follow each other are one. */
export function mentioned(sought: Sought, pets: PetRow[], span: Span, home: Home) {
  const found: SearchRequest[] = []
  for (const pet of pets) {
    const mentions = mentionsOf(sought, home, pet, span).toSorted((a, b) => a.record.day.localeCompare(b.record.day))
    let last: SearchRequest | undefined
    for (const { kind, record } of mentions) {
      if (!last || record.day > dayAfter(last.end_date))
        found.push((last = { petid: pet.petid, start_date: record.day, end_date: record.day, search_params: {} }))
      last.end_date = record.day
      last.search_params[kind] = {}
    }
  }
  return found.toSorted((a, b) => b.end_date.localeCompare(a.end_date)).slice(0, MOST)
}
