import { dayAfter } from '../core/time'
import type { Diary } from './diary'
import { spans, type Sign, type Span } from './signs'

/** "小便偏多"; and what wasn't there has no state. */
export const excreted = (what: '大便' | '小便', state: string) =>
  /^没有[便尿]$/.test(state) ? `没有${what}` : state && `${what}${state}`

const healthy = ['', '正常']

/** The days without any stool, each with how many there had been by then. A day of which nothing is said ends them. */
function daysWithoutStool({ pupuniao }: Diary) {
  const none = new Map<string, boolean>()
  for (const { day, content } of pupuniao)
    if (content.pupu) none.set(day, content.pupu === '没有便' && none.get(day) !== false)
  const found = new Map<string, number>()
  for (const [day, empty] of none) if (empty) found.set(day, (found.get(dayAfter(day, -1)) ?? 0) + 1)
  return found
}

/** What wasn't as it should be in the litter box: by day, and brought together. */
export function litterBox(diary: Diary) {
  const seen = diary.pupuniao.flatMap(({ day, content: { pupu, urinevolume, notes } }): Sign[] =>
    [
      healthy.includes(pupu) || pupu === '没有便' ? '' : excreted('大便', pupu),
      healthy.includes(urinevolume) ? '' : excreted('小便', urinevolume),
    ].flatMap(text => (text ? { day, text, notes: notes ? [notes] : [] } : [])),
  )
  // One day without is nothing yet.
  const days = daysWithoutStool(diary)
  const missed = [...days]
    .filter(([, count]) => count > 1)
    .map(([day, count]) => ({ day, count, text: `连续${count}天没有大便` }))
  const stretches = missed
    .filter(({ day }) => !days.has(dayAfter(day, 1)))
    .map(({ day, count, text }): Span => ({ first: dayAfter(day, 1 - count), last: day, times: 1, text, notes: [] }))
  return {
    signs: [...seen, ...missed],
    oddities: [...spans(seen, 2), ...stretches].sort((a, b) => a.first.localeCompare(b.first)),
  }
}

/** How long it has been since a pet that was seen to strain last passed urine: nothing where it did since. */
export function blockage({ pupuniao }: Diary): Span | undefined {
  const tries = pupuniao.filter(({ content }) => content.urinevolume)
  const since = tries.slice(tries.findLastIndex(({ content }) => content.urinevolume !== '没有尿') + 1)
  if (!since.length) return
  const notes = [...new Set(since.flatMap(({ content }) => content.notes || []))]
  return { first: since[0]!.day, last: since.at(-1)!.day, times: since.length, text: excreted('小便', '没有尿'), notes }
}
