import type { EditData } from './editData'

interface Sort {
  /** What the pet did, after its name; or what was done for it. */
  title: string
  icon: string
  placeholder: string
}

const sort = (name: string, picture: string, placeholder: string): [string, Sort] => [
  name,
  {
    title: `${name}了`,
    icon: `/static/appimages/index/${picture}.png`,
    placeholder: `可以记录一下今天的${placeholder}等`,
  },
]

export const CLEANING_CARE_TYPE_TABLE = Object.fromEntries([
  sort('洗澡', 'cat_bath', '洗澡情况哦~，比如：用了什么洗护产品、毛发状况如何、宝贝配合度'),
  sort('梳毛', 'cat_brush', '梳毛情况哦~，比如：用了什么梳子、毛发打结情况、梳出了多少毛'),
  sort('刷牙', 'cat_brushtooth', '刷牙情况哦~，比如：用了什么牙膏、牙齿状况如何、宝贝配合度'),
  sort('擦眼屎', 'cat_cleaneyes', '眼部清洁情况哦~，比如：眼屎多少、眼睛是否红肿、用了什么清洁产品'),
  sort('剪指甲', 'cat_cut', '指甲修剪情况哦~，比如：剪了几个爪子、指甲长度、宝贝配合度'),
  sort('洗耳朵', 'cat_cleanear', '耳朵清洁情况哦~，比如：耳垢多少、有无异味、用了什么清洁产品'),
  sort('剃脚毛', 'cat_cleanfeet', '脚毛修剪情况哦~，比如：剃了几只脚、毛发长度、宝贝配合度'),
])

export const CLEANING_DISINF_TYPE_TABLE = Object.fromEntries([
  sort('消毒', 'cat_disinfect', '消毒情况哦~，比如：用了什么消毒产品、消毒范围、消毒效果'),
  sort('洗碗', 'cat_washdishes', '洗碗情况哦~，比如：用了什么清洁剂、碗具清洁程度、是否彻底晾干'),
  sort('换猫砂', 'cat_litter', '换猫砂情况哦~，比如：换了什么品牌的猫砂、用量多少、猫砂状态'),
  sort('洗猫砂盆', 'cat_washlitterbox', '洗猫砂盆情况哦~，比如：用了什么清洁产品、清洗是否彻底、是否完全晾干'),
  sort('换滤芯', 'cat_filter', '换滤芯情况哦~，比如：更换的是什么设备的滤芯、滤芯品牌型号、旧滤芯状态'),
  sort('换干燥剂', 'cat_desiccant', '换干燥剂情况哦~，比如：更换的位置、干燥剂类型、旧干燥剂状态'),
])

/** What the forms of care have in common: one sort of it on one day, with a remark. */
export function careOf(table: Record<string, Sort>, asked = '') {
  const name = asked in table ? asked : Object.keys(table)[0]!
  return {
    start: ({ careType, disinfType = careType ?? name, remark = '' }: EditData) => ({
      // Both spellings occur.
      name: disinfType.replace('剔脚毛', '剃脚毛'),
      remark: remark === '无' ? '' : remark,
    }),
    /** A sort that nobody foresaw goes by its own name. */
    heading: ({ name }: { name: string }) => ({ doing: table[name]?.title ?? name, picture: table[name]?.icon }),
    hint: ({ name }: { name: string }) => table[name]?.placeholder ?? '请输入备注',
  }
}
