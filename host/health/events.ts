import { dayAfter, shortDay } from '../core/time'
import { daysBetween } from './charts'
import type { Diary } from './diary'
import { abnormalResults, isSerious, usage, type Findings } from './findings'
import { besides, isUrgent, worryingRemarks } from './remarks'
import { shorten } from './lines'
import type { ReportMatter } from './report'
import { datesOf, gather, spans } from './signs'

/** A line of what a vet should know first. */
export interface Event {
  sort: 'serious' | 'odd' | 'care' | 'missing'
  /** Empty where it is about all of the report's days. */
  date: string
  text: string
}

/** So many remarks, visits and medicines, the newest. Visits and medicines have tables further on. */
const MOST = 4
const NOTES = 2
/** Characters of a remark, and of what a vet said. All of it stands further on, or in the diary. */
const LONGEST = { remark: 28, vet: 90 }

const noted = (text: string, notes: string[]) => {
  const more = notes.length > NOTES ? '等' : ''
  const short = notes.slice(0, NOTES).map(note => shorten(note, LONGEST.remark))
  return notes.length ? `${text}（${short.join('；')}${more}）` : text
}

/** What wasn't as it should be: the serious things first, and before all a pet that can't pass urine. */
function troubles(diary: Diary, today: string, { thinner, littleEaten, oddities, blockage }: Findings): Event[] {
  const sortOf = (serious: boolean) => (serious ? 'serious' : 'odd')
  // Whoever couldn't yesterday may still not.
  const urgent = blockage && blockage.last >= dayAfter(today, -1) ? blockage : undefined
  const eaten = littleEaten.map(span => ({ ...span, notes: besides(span.notes) }))
  const signs = gather([...thinner, ...eaten, ...oddities])
    .filter(({ text, rounds }) => text !== urgent?.text || rounds.length > 1)
    .map(({ text, times, rounds, notes }): Event => {
      const often = times > 1 ? `，${rounds.length > 2 ? '断断续续' : ''}${times}次` : ''
      return {
        sort: sortOf(isSerious(text)),
        date: datesOf(rounds),
        text: noted(text + often, notes.toReversed()),
      }
    })
  const remarks = gather(spans(worryingRemarks(diary), 2))
    .slice(0, MOST)
    .map(({ text, rounds }): Event => ({
      sort: sortOf(isUrgent(text, today)),
      date: datesOf(rounds),
      text: `主人写道：${shorten(text, LONGEST.remark)}`,
    }))
  const all = [...signs, ...remarks]
  return [
    ...(urgent
      ? [{ sort: 'serious' as const, date: datesOf([urgent]), text: `${urgent.text}。现在就去医院，半夜也去急诊` }]
      : []),
    ...all.filter(({ sort }) => sort === 'serious'),
    ...all.filter(({ sort }) => sort === 'odd'),
  ]
}

/** What was done about it: visits, then medicines. */
function care({ treatment }: Diary, { medicines }: Findings): Event[] {
  const sort = 'care'
  const visits = treatment.toReversed().map((visit): Event => {
    const { hospitalname, doctorconclusion, doctortreatment } = visit.content
    const said = [doctorconclusion, doctortreatment].filter(Boolean).join('，') || hospitalname || '没有写结论'
    return {
      sort,
      date: shortDay(visit.day),
      text: noted(`就医：${shorten(said, LONGEST.vet)}`, abnormalResults(visit)),
    }
  })
  const taken = gather(medicines).map(({ text, times, notes, rounds }): Event => ({
    sort,
    date: datesOf(rounds),
    text: noted(`用药：${text}，${times}次`, usage(notes)),
  }))
  const more = [
    visits.length > MOST && `还有${visits.length - MOST}次就医`,
    taken.length > MOST && `还用过${taken.length - MOST}种药`,
  ].filter(Boolean)
  return [
    ...visits.slice(0, MOST),
    ...taken.slice(0, MOST),
    ...(more.length ? [{ sort, date: '', text: `${more.join('，')}，见后面的表格` } as const] : []),
  ]
}

/** What of every day should be known, and wasn't written down. */
function gaps(diary: Diary, days: number): Event[] {
  const kinds = [
    ['吃', diary.eat],
    ['喝水', diary.drink],
    ['大小便', diary.pupuniao],
  ] as const
  const counts = kinds.map(([name, records]) => ({ name, days: new Set(records.map(({ day }) => day)).size }))
  const never = [...counts.filter(each => !each.days).map(({ name }) => name), ...(diary.weight.length ? [] : ['体重'])]
  const seldom = counts.filter(each => each.days && each.days < days * 0.8)
  const texts = [
    never.length && `没有记录：${never.join('、')}`,
    seldom.length && `${days}天里只记了一部分：${seldom.map(each => `${each.name}${each.days}天`).join('、')}`,
  ].filter(Boolean)
  return texts.length ? [{ sort: 'missing', date: '', text: texts.join('。') }] : []
}

export const eventsOf = (
  { diary, first, last, today }: Pick<ReportMatter, 'diary' | 'first' | 'last' | 'today'>,
  found: Findings,
) => [...troubles(diary, today, found), ...care(diary, found), ...gaps(diary, daysBetween(first, last).length)]
