import { RecordKind } from '../../../api/diary'
import { word } from '../../diary/slots'
import { readDiary, type Entry } from '../../health/diary'
import { excreted } from '../../health/litterBox'
import type { PetRow } from '../../pets'
import type { Span } from '../sentence/days'
import { marksIn } from '../sentence/marks'
import { phraseReader } from '../sentence/phrases'
import { groups } from '../sentence/words/groups'
import { signs, type Sign } from '../sentence/words/signs'
import { shared } from './cupboard'
import type { Home } from './diary'

/** What an owner looks for that is no kind of record: signs such as vomiting, or words as they were written. */
export interface Sought {
  signs: Sign[]
  words: string[]
}

const measured = new Set<Sign>(['不吃', '不吃不喝', '喝得多', '喝得少', '瘦', '尿不出', '尿频', '尿得少'])
/** Whether records tell a sign by themselves, without any remark: "没吃饭", "今天谁还没拉". */
export const isRecorded = (sign: Sign, text: string) =>
  measured.has(sign) || (sign === '便秘' && /[没未不](?:有|再|怎么)?(?:拉|大便|便便|排便|大号)/.test(text))

/** What somebody wrote in words of their own; the name of a thing tells nothing that happened. */
const remarks: { [K in RecordKind]: (record: Entry<K>) => string } = {
  eat: ({ content }) => word(content[7]),
  drink: ({ content }) => word(content[5]),
  health: ({ content }) => word(content[5]),
  medication: ({ content }) => word(content[5]),
  treatment: ({ content }) => `${content.doctorconclusion}，${content.doctortreatment}`,
  playplay: () => '',
  pupuniao: ({ content: { urinevolume, pupu, notes } }) =>
    [excreted('小便', urinevolume), excreted('大便', pupu), notes].join('，'),
  cleaningcare: ({ content }) => content,
  cleaningdisinf: ({ content }) => content,
  insectrepellent: () => '',
  vaccinum: () => '',
  weight: () => '',
}

/** "一直吐" is told of somebody who "吐了三次", too. */
const vomiting: Sign[] = ['吐', '一直吐', '喝水也吐', '吐血', '毛球']
const sameAs = (sign: Sign) => (sign === '吐' || sign === '一直吐' ? vomiting : [sign])

/** Reading every remark closely would take too long: first only for the words of these signs. */
function readerOf(asked: Sign[]) {
  const wanted = new Set(asked.flatMap(sameAs))
  const words = Object.fromEntries([...wanted].map(sign => [sign, signs[sign][1]]))
  const quickly = phraseReader<string>(words, groups)
  return (text: string) =>
    quickly(text).length > 0 && marksIn(text).some(mark => mark.is === 'worry' && wanted.has(mark.worry as Sign))
}

/** How much of a word has to stand there: "溜出门" is told by "溜出去了", too. */
const MOST_OF = 0.6
const says = (text: string, sought: string) => {
  const size = shared(text, sought).length
  return size > 1 && size >= sought.length * MOST_OF
}

/** The records of some days whose remarks speak of something. */
export function mentionsOf({ signs, words }: Sought, home: Home, pet: PetRow, { first, last }: Span) {
  const diary = readDiary(home, pet.petid, first, last)
  const tells = readerOf(signs)
  /** The same is written again and again. */
  const known = new Map<string, boolean>()
  return RecordKind.options.flatMap(kind =>
    (diary[kind] as Entry[]).flatMap(record => {
      const text = (remarks[kind] as (record: Entry) => string)(record)
      if (!known.has(text)) known.set(text, words.some(each => says(text, each)) || (signs.length > 0 && tells(text)))
      return known.get(text) ? { kind, record } : []
    }),
  )
}
