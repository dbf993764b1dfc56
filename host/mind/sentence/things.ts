import type { RecordKind } from '../../../api/diary'
import type { Span } from './days'
import type { Mark } from './marks'
import type { PetRow } from '../../pets'
import type { Clause, Sentence } from './read'

/** Something that a diary holds: its kind and, where days hold each such thing once, its name. */
export interface Thing {
  kind: RecordKind
  name?: string
}

const given = new Set<RecordKind>(['eat', 'drink', 'health', 'medication', 'insectrepellent', 'vaccinum'])
/** "三斤猫粮" tells no pet's weight. */
const measure = /^(?:斤|公斤|千克|kg|[几多]少?[斤克])$/

/** What of a diary marks speak of. */
function thingsIn(marks: Mark[]): Thing[] {
  const found: (Thing & { said: string })[] = marks.flatMap(mark => {
    // "今天铲屎了吗": a diary has it with the litter box.
    if (mark.is === 'worry' && mark.worry === '砂盆' && /铲/.test(mark.said))
      return { kind: 'cleaningdisinf' as const, name: '洗猫砂盆', said: mark.said }
    if (mark.is === 'medicine') return { kind: 'medication' as const, said: mark.said }
    return mark.is === 'deed' ? { kind: mark.kind, name: mark.name, said: mark.said } : []
  })
  for (const mark of marks)
    if (mark.is === 'verb' && mark.verb !== 'put' && !found.some(({ kind }) => given.has(kind)))
      found.push({ kind: mark.verb, said: mark.said })
  const kinds = new Set(found.map(({ kind }) => kind))
  return found
    .filter(({ kind, said }) => {
      if (kind === 'weight') return kinds.size === 1 || !measure.test(said)
      // Whoever eats a medicine doesn't eat, and drops against fleas are no medicine.
      if (kind === 'eat' || kind === 'drink') return !(kinds.has('medication') && said.length === 1)
      return !(kind === 'medication' && kinds.has('insectrepellent'))
    })
    .filter((each, index, all) => all.findIndex(({ kind, name }) => kind === each.kind && name === each.name) === index)
    .map(({ kind, name }) => (name ? { kind, name } : { kind }))
}

/** "明天带布丁去复查，把她这两周的事理一理" wants nothing of a visit. */
const AHEAD = /^(?:明[天早晚]|后天|下个?(?:周|礼拜|星期|月)|等下|一会儿?|待会儿?)[^，,。]*[去带](?!年)[^几多哪什吗没]*$/

/** What a question wants to know of some diaries. */
export interface Lookup {
  pets: PetRow[]
  things: Thing[]
  span?: Span
}

/** "年糕昨天吃了什么，布丁上周的体重" asks twice; "昨天吃了什么，喝了什么" once for two things. */
export function lookupsIn({ clauses }: Sentence): Lookup[] {
  const found: Lookup[] = []
  for (const { text, pets, marks, span } of clauses as Clause[]) {
    const things = clauses.length > 1 && AHEAD.test(text) ? [] : thingsIn(marks)
    const last = found.at(-1)
    const same = last && last.pets.every(pet => pets.includes(pet)) && last.pets.length === pets.length
    if (last && ((same && last.span === span) || !things.length || !last.things.length)) {
      last.things.push(
        ...things.filter(({ kind, name }) => !last.things.some(each => each.kind === kind && each.name === name)),
      )
      if (things.length || !same) last.pets = pets
      last.span = span ?? last.span
    } else found.push({ pets, things, span })
  }
  return found
}
