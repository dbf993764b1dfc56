import type { SearchRequest } from '../../../api/sentences'
import type { PetRow } from '../../pets'
import { dayAfter } from '../../core/time'
import { daysIn } from '../sentence/days'
import { thingsIn } from '../sentence/kinds'
import { petsIn } from '../sentence/pets'

/** What happens every day is looked for in the last week; anything else may lie far back. */
const daily = new Set(['eat', 'drink', 'pupuniao', 'playplay'])

/** Turns a question into queries of the diary, one for each pet; none when it isn't about a diary. */
export function readSearch(text: string, pets: PetRow[], today: string): SearchRequest[] {
  const named = petsIn(text, pets)
  const topic = pets.reduce((rest, { petname }) => rest.replaceAll(petname, ' '), text)
  const kinds = [...new Set(thingsIn(topic).map(({ kind }) => kind))]
  const said = daysIn(text, today)
  if (!kinds.length && !said && !/记录|日记|日志/.test(text)) return []
  const back = kinds.length && !kinds.every(kind => daily.has(kind)) ? 365 : 6
  const { first, last } = said ?? { first: dayAfter(today, -back), last: today }
  return (named.length ? named : pets).map(({ petid }) => ({
    petid,
    start_date: first,
    end_date: last,
    search_params: Object.fromEntries(kinds.map(kind => [kind, {}])),
  }))
}
