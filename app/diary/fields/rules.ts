import type { RecordKind } from '../kinds'
import type { NewContents } from '../record'

interface Rules<K extends RecordKind> {
  /** What a new record begins with. */
  blank: () => NewContents[K]
  /** What its time is called; without it the user sees the day alone. */
  timeLabel?: string
  /** Why it can't be saved as it is. */
  refusal?: (content: NewContents[K]) => string | false
}

const taken = { itemName: '', quantity: -1, unit: '', notes: '' }

/** What holds for the rows of each kind, wherever a record is written. */
export const rules: { [K in RecordKind]: Rules<K> } = {
  eat: {
    blank: () => ({ type: '主食', foodClass: '猫粮', flavours: [], amount: '适中', ...taken }),
    timeLabel: '用餐时间',
    refusal: ({ foodClass }) => !foodClass && '请选择食物分类',
  },
  drink: {
    blank: () => ({ type: '水', amount: '适中', ...taken }),
    timeLabel: '饮水时间',
    refusal: ({ type }) => !type && '请选择饮品类型',
  },
  health: {
    blank: () => ({ type: '', name: '', ...taken }),
    timeLabel: '服用时间',
    refusal: ({ name }) => !name && '请选择保健品名称',
  },
  medication: {
    blank: () => ({ type: '', name: '', ...taken }),
    timeLabel: '用药时间',
    refusal: ({ name }) => !name && '请选择药物名称',
  },
  treatment: {
    blank: () => ({ hospitalname: '', cat_health_indicators: {}, doctorconclusion: '', doctortreatment: '' }),
    timeLabel: '就医时间',
  },
  playplay: {
    blank: () => ({ playtype: '', playname: '' }),
    timeLabel: '玩乐时间',
    refusal: ({ playname }) => !playname && '请选择玩乐项目',
  },
  pupuniao: {
    blank: () => ({ urinevolume: '正常', pupu: '正常', notes: '' }),
    timeLabel: '记录时间',
  },
  cleaningcare: { blank: () => ({ name: '洗澡', remark: '' }) },
  cleaningdisinf: { blank: () => ({ name: '消毒', remark: '' }) },
  insectrepellent: {
    blank: () => ({ names: [] }),
    refusal: ({ names }) => !names.length && '请选择驱虫方式',
  },
  vaccinum: {
    blank: () => ({ names: [] }),
    refusal: ({ names }) => !names.length && '请选择至少一种疫苗',
  },
  weight: {
    blank: () => ({ weight: undefined }),
    refusal: ({ weight }) => !weight && '体重须大于0且为一位小数',
  },
}
