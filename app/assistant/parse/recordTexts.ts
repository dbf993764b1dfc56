import { formatDate } from '../../core/values/dates'
import { CLEANING_CARE_TYPE_TABLE, CLEANING_DISINF_TYPE_TABLE } from '../../diary/forms/careSorts'
import { kinds, type RecordKind } from '../../diary/kinds'
import type { NewRecord } from '../../diary/record'
import { readTime } from '../../diary/recordTime'

// How zor speaks of a record.

const typeNames: Record<RecordKind, string> = {
  eat: '饮食记录',
  drink: '饮水记录',
  health: '营养补充',
  medication: '用药记录',
  treatment: '就医记录',
  playplay: '玩乐记录',
  pupuniao: '尿便记录',
  cleaningcare: '清洁护理',
  cleaningdisinf: '消毒记录',
  insectrepellent: '驱虫记录',
  vaccinum: '疫苗记录',
  weight: '体重',
}
export const getTypeName = (kind?: RecordKind) => (kind ? typeNames[kind] : '其他记录')

/** What is done for a pet has a picture of its own. */
export function getTypeIcon(record?: NewRecord) {
  if (record?.kind === 'cleaningcare' || record?.kind === 'cleaningdisinf') {
    const sorts = record.kind === 'cleaningcare' ? CLEANING_CARE_TYPE_TABLE : CLEANING_DISINF_TYPE_TABLE
    return sorts[record.name]?.icon ?? kinds[record.kind].picture
  }
  return kinds[record?.kind ?? 'eat'].picture
}

const measured = ({ quantity, unit }: { quantity: number; unit: string }) => (quantity > 0 ? `${quantity}${unit}` : '')

/** What a record says, each with its name. What it doesn't say is empty. */
function fields(record: NewRecord): Record<string, string> {
  switch (record.kind) {
    case 'eat':
      return {
        食谱类型: record.type,
        食物分类: record.foodClass,
        口味选择: record.flavours.join('、'),
        用量选择: record.amount,
        食物名称: record.itemName,
        消耗数量: measured(record),
        备注: record.notes,
      }
    case 'drink':
      return {
        饮品种类: record.type,
        饮用量: record.amount,
        饮品名称: record.itemName,
        消耗数量: measured(record),
        备注: record.notes,
      }
    case 'health':
    case 'medication': {
      const noun = record.kind === 'health' ? '保健品' : '药物'
      return {
        [`${noun}种类`]: record.type,
        [`${noun}名称`]: record.name || '-',
        具体名称: record.itemName,
        使用数量: measured(record),
        备注: record.notes,
      }
    }
    case 'treatment': {
      const results = Object.values(record.cat_health_indicators).flatMap(Object.keys)
      return {
        医院: record.hospitalname,
        诊断: record.doctorconclusion,
        备注: record.doctortreatment,
        检查记录: `${results.length} 项`,
      }
    }
    case 'playplay':
      return { 玩乐类型: record.playtype, 玩乐名称: record.playname || '-' }
    case 'pupuniao':
      return { 尿量: record.urinevolume, 噗噗类型: record.pupu, 备注: record.notes }
    case 'cleaningcare':
      return { 清洁护理类型: record.name, 备注: record.remark }
    case 'cleaningdisinf':
      return { 消毒类型: record.name, 备注: record.remark }
    case 'insectrepellent':
      return { 驱虫方式: record.names.join('、') || '-' }
    case 'vaccinum':
      return { 疫苗: record.names.join('、') || '未知疫苗' }
    case 'weight':
      return { 体重: `${record.weight ?? '-'} kg` }
  }
}

export const getFieldsDisplay = (record: NewRecord) =>
  Object.entries({ ...fields(record), 记录时间: timeText(record.time) }).filter(([, value]) => value.trim())

function timeText(time: string) {
  const { day = '', clock = '' } = readTime(time) ?? {}
  return clock ? `${formatDate(day, 'MM/DD')} ${clock}` : formatDate(day, 'MM月DD日')
}
