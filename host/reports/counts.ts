import type { ReportRecord } from '../../api/reports'
import type { Context } from '../core/context'
import { word, wordsOf } from '../diary/slots'
import { weightBy } from '../diary/weights'
import { readDiary } from '../health/diary'
import type { PetRow } from '../pets'
import type { Period } from './periods'

type Host = Pick<Context, 'db' | 'time'>

/** How often each name comes, the most frequent first. */
export function countNames(names: string[]) {
  const counts = new Map<string, number>()
  for (const name of names) if (name) counts.set(name, (counts.get(name) ?? 0) + 1)
  return [...counts].sort(([, a], [, b]) => b - a)
}

/** What the diary of some days adds up to, as it stands now. */
export function countUp(host: Host, pet: PetRow, { first, last, out }: Period): ReportRecord {
  const kinds = ['eat', 'playplay', 'pupuniao', 'health', 'medication'] as const
  const { eat, playplay, pupuniao, health, medication } = readDiary(host, pet.petid, first, last, kinds)
  const snacks = eat.filter(({ content: [sort] }) => word(sort) === '零食').length
  const { petname, breed, gender, birthday } = pet
  return {
    dateymd: out,
    basic_msg: { petname, breed, gender, weight: weightBy(host, pet, out), birthday },
    eat_data: {
      dinner_count: eat.length - snacks,
      snack_count: snacks,
      all_taste_weight_count: Object.fromEntries(
        countNames(eat.flatMap(({ content: [, , flavours] }) => wordsOf(flavours))),
      ),
    },
    playplay_data: {
      count: playplay.length,
      playname_count: Object.fromEntries(
        countNames(playplay.map(({ content }) => content.playname.trim() || content.playtype.trim())),
      ),
    },
    pupuniao_data: {
      u_count: pupuniao.filter(({ content }) => !['', '没有尿'].includes(content.urinevolume)).length,
      p_count: pupuniao.filter(({ content }) => !['', '没有便'].includes(content.pupu)).length,
    },
    health_data: { health_count: health.length },
    medicine_data: { medicine_count: medication.length },
  }
}
