import { openCommunity } from '../community/web/communityNavigate'
import { openDoctorCatConsultation } from '../core/ways/assistantEntry'
import { FAMILY_LIST_PAGE, LEDGER_PAGE, REMIND_LIST_PAGE } from '../core/ways/pageRoutes'
import { navigateTo, pageUrl } from '../platform/pages'

/** A way from the home page to another one. */
export interface Entry {
  label: string
  /** Name of its picture. */
  picture: string
  url: string
}

const form = (label: string, picture: string, name: string, type?: string): Entry => ({
  label,
  picture,
  url: pageUrl(`/package_daily_data_forms/${name}/${name}`, { type }),
})
const care = (label: string, picture: string, type = label) => form(label, picture, 'cleaning-care', type)
const cleaning = (label: string, picture: string) => form(label, picture, 'cleaning-disinf', label)
const report = (label: string, picture: string, type: string): Entry => ({
  label,
  picture,
  url: pageUrl('/package_vip/pet-paper/index', { reportType: type }),
})

export const sections = [
  {
    key: 'petCare',
    title: '日常记录',
    entries: [
      form('干饭日记', 'cat_eat', 'eat'),
      form('吨水日记', 'cat_drink', 'drink'),
      form('玩乐日记', 'cat_playplay', 'playplay'),
      form('尿便日记', 'cat_pupu', 'pee-poo'),
    ],
  },
  {
    key: 'medical',
    title: '健康记录',
    entries: [
      form('保健品', 'cat_supplement', 'supplement'),
      form('用药', 'cat_medication', 'use-medication'),
      form('驱虫', 'cat_insectrepellent', 'quchong'),
      form('看病', 'cat_treatment', 'to-hospital'),
      form('疫苗', 'cat_vaccinum', 'vaccinum'),
      form('体重', 'cat_weight', 'weight'),
    ],
  },
  {
    key: 'clear',
    title: '洗护记录',
    entries: [
      care('洗澡', 'cat_bath'),
      care('梳毛', 'cat_brush'),
      care('刷牙', 'cat_brushtooth'),
      care('擦眼屎', 'cat_cleaneyes'),
      care('剪指甲', 'cat_cut'),
      care('洗耳朵', 'cat_cleanear'),
      // The form has its own name for this one.
      care('剔脚毛', 'cat_cleanfeet', '剃脚毛'),
    ],
  },
  {
    key: 'nutrition',
    title: '清洁记录',
    entries: [
      cleaning('消毒', 'cat_disinfect'),
      cleaning('洗碗', 'cat_washdishes'),
      cleaning('换猫砂', 'cat_litter'),
      cleaning('洗猫砂盆', 'cat_washlitterbox'),
      cleaning('换滤芯', 'cat_filter'),
      cleaning('换干燥剂', 'cat_desiccant'),
    ],
  },
  {
    key: 'reports',
    title: '宠物报告',
    entries: [report('周报', 'week_report', 'weekly'), report('月报', 'month_report', 'monthly')],
  },
]

export const quickActions = [
  { id: 'reminder', title: '提醒', picture: 'alert.index', open: () => navigateTo(REMIND_LIST_PAGE) },
  { id: 'accounting', title: '记账', picture: 'account.index', open: () => navigateTo(LEDGER_PAGE) },
  { id: 'aiConsultation', title: 'AI问诊', picture: 'ai.doctor.index', open: openDoctorCatConsultation },
  {
    id: 'redeemInvite',
    title: '邀请好友',
    picture: 'addfriend.index',
    open: () => navigateTo('/pages/redeem-invite/redeem-invite'),
  },
  { id: 'family', title: '家庭', picture: 'family.index', open: () => navigateTo(FAMILY_LIST_PAGE) },
  {
    id: 'foodGacha',
    title: '扭蛋机',
    picture: 'lottery.index',
    open: () => navigateTo('/package_vip/food-gacha/pages/index'),
  },
  {
    id: 'community',
    title: '社区',
    picture: 'feed.index',
    open: () => openCommunity(),
  },
]
