import type { ReportRecord, ReportTexts } from './reportApi'

export interface Section {
  title: string
  /** Name of its cat; care has none. */
  picture?: string
  /** Name of its colours. */
  kind: string
  counts: { label: string; count: number }[]
  text?: string
  /** How often each flavour came. */
  tastes?: [name: string, count: number][]
  games?: [name: string, count: number][]
}

const isName = (name: string) => !['', 'null', 'undefined'].includes(name.trim())

/** Counts by name, without names that say nothing. */
export const sanitizeObjectKeys = (counts: Record<string, number> = {}) =>
  Object.fromEntries(Object.entries(counts).flatMap(([name, count]) => (isName(name) ? [[name.trim(), count]] : [])))

/** What a report tells beside who the pet is: of each part of the diary only where something is in it. */
export function sectionsOf(report: ReportRecord, texts: ReportTexts): Section[] {
  const { eat_data: eat, playplay_data: play, pupuniao_data: litter, health_data, medicine_data } = report
  const once = (label: string, count = 0) => [{ label, count }]
  const dinners = eat?.dinner_count ?? 0
  const games = Object.entries(sanitizeObjectKeys(play?.playname_count))
  const sections: (Section & { needs?: number })[] = [
    {
      title: '吃吃喝喝',
      picture: 'eat',
      kind: 'eat',
      counts: [...once('正餐次数', dinners), ...once('零食次数', eat?.snack_count)],
      needs: dinners,
      text: texts.eat_drink,
      tastes: dinners ? Object.entries(sanitizeObjectKeys(eat?.all_taste_weight_count)) : [],
    },
    {
      title: '玩乐时光',
      picture: 'playplay',
      kind: 'playplay',
      counts: once('玩乐次数', play?.count),
      text: texts.playplay,
      games,
    },
    {
      title: '尿便记录',
      picture: 'pupu',
      kind: 'pupuniao',
      counts: [...once('尿尿次数', litter?.u_count), ...once('噗噗次数', litter?.p_count)],
      text: texts.pupuniao,
    },
    { title: '清洁护理', kind: 'cleaningcare', counts: [], text: texts.clean },
    { title: '驱虫疫苗', picture: 'vaccinum', kind: 'vaccinum', counts: [], text: texts.quchong_vacc },
    {
      title: '保健营养',
      picture: 'supplement',
      kind: 'health',
      counts: once('使用次数', health_data?.health_count),
      text: texts.health,
    },
    {
      title: '用药记录',
      picture: 'medication',
      kind: 'medication',
      counts: once('用药次数', medicine_data?.medicine_count),
      text: texts.medicine,
    },
  ]
  // Snacks alone make no page without a text.
  return sections.filter(({ text, counts, needs }) => text || (needs ?? counts.some(({ count }) => count > 0)))
}
