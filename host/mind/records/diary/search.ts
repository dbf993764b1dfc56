import type { SearchRequest } from '../../../../api/sentences'
import type { PetRow } from '../../../pets'
import { dayAfter } from '../../../core/time'
import type { Home } from '../../home/diary'
import { readSentence } from '../../sentence/read'
import { lookupsIn } from '../../sentence/things'

/** What happens every day is looked for in the last week; anything else may lie far back. */
const daily = new Set(['eat', 'drink', 'pupuniao', 'playplay'])

/** Turns a question into queries of the diary, one for each pet; none when it isn't about a diary. */
export function readSearch(text: string, pets: PetRow[], { now, time }: Home): SearchRequest[] {
  const today = time.day(now)
  return lookupsIn(readSentence(text, { pets, now, time })).flatMap(({ pets: asked, things, span }) => {
    const kinds = [...new Set(things.map(({ kind }) => kind))]
    if (!kinds.length && !span && !/记录|日记|日志/.test(text)) return []
    const back = kinds.length && !kinds.every(kind => daily.has(kind)) ? 365 : 6
    const { first, last } = span ?? { first: dayAfter(today, -back), last: today }
    return asked.map(({ petid }) => ({
      petid,
      start_date: first,
      end_date: last,
      search_params: Object.fromEntries(kinds.map(kind => [kind, {}])),
    }))
  })
}
