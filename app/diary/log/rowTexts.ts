/*
 * Turns a diary record of whichever kind into the short texts of its row in the log. The time is
 * worked out once, then a switch on the kind picks the fields and the words that stand in for
 * empty ones. Small helpers join, measure and shorten along the way.
 */
import { shortened } from '../../ui/text/characters'
import type { DiaryRecord } from '../record'
import { shownTime } from '../recordTime'

/** A record's row: the title with the amount beside it, the detail, the remark, and the time with what was used up. */
export interface RowTexts {
  title: string
  amounts?: string[]
  detail?: string
  remark?: string
  time: string
  used?: string
}

/**
 * Empty texts drop out before joining, so no double spaces arise. Each part is cut by itself:
 * 鸡肉、三文鱼 has six characters and becomes 鸡肉、三文..., while 室内成猫粮 has five and stays whole.
 */
const parts = (...texts: string[]) =>
  texts
    .filter(Boolean)
    .map(text => shortened(text, 5))
    .join(' ')
/**
 * Zero and negative quantities count as not given: 45 and g make 45g, -1 and ml make an empty
 * text.
 */
const measured = ({ quantity, unit }: { quantity: number; unit: string }) => (quantity > 0 ? `${quantity}${unit}` : '')

/**
 * Flattens the groups and drops their names: 白细胞 with 正常 under 血常规检查 becomes 白细胞正常.
 */
const resultsOf = ({ cat_health_indicators }: DiaryRecord<'treatment'>) =>
  Object.values(cat_health_indicators).flatMap(group => Object.entries(group).map(([name, result]) => name + result))

export function rowTexts(record: DiaryRecord): RowTexts {
  const time = shownTime(record.time)
  // There is no default branch, so under strict type checks a kind without a case fails to
  // compile.
  switch (record.kind) {
    case 'eat':
    case 'drink': {
      const detail =
        record.kind === 'eat'
          ? parts(record.foodClass, record.flavours.filter(Boolean).join('、'), record.itemName)
          : parts(record.itemName)
      return {
        title: record.type,
        amounts: [record.amount],
        detail,
        remark: shortened(record.notes.trim(), 12),
        time,
        used: measured(record),
      }
    }
    case 'health':
    case 'medication':
      return {
        title: record.name || (record.kind === 'health' ? '保健品' : '用药'),
        amounts: [measured(record)],
        detail: parts(record.type, record.itemName),
        remark: shortened(record.notes.trim(), 12),
        time,
      }
    case 'treatment':
      return {
        title: '就医',
        detail: record.doctortreatment || '无备注',
        remark: shortened(resultsOf(record).join('、'), 60),
        time,
      }
    case 'playplay':
      return { title: record.playname || '玩乐', detail: record.playtype, time }
    case 'pupuniao':
      return {
        title: '尿便记录',
        amounts: [`噗噗：${record.pupu || '无'}`, `尿量：${record.urinevolume || '无'}`],
        remark: shortened(record.notes.trim(), 12),
        time,
      }
    case 'cleaningcare':
    case 'cleaningdisinf':
      // How the forms write that there is none.
      return {
        title: record.name,
        amounts: ['已完成'],
        remark: shortened(record.remark.trim().replace(/^无$/, ''), 12),
        time,
      }
    case 'insectrepellent':
    case 'vaccinum':
      return { title: record.name || '疫苗', amounts: ['已完成'], time }
    case 'weight':
      // A weight of 5 reads 5.0 kg; a missing one or 0 leaves the amounts empty.
      return { title: '体重', amounts: record.weight ? [`${record.weight.toFixed(1)} kg`] : [], time }
  }
}

/** Which record it is, where its row isn't seen beside it. */
export function nameOf(record: DiaryRecord) {
  // Taken from the row itself, so that the fallback titles are the same in both places.
  const { title, time } = rowTexts(record)
  return `${title} ${time}`
}
