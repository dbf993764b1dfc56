/*
 * Holds the lists and schedules from which writeDiary makes up a diary for each cat. A Cat carries
 * what differs between cats, while food, games and care are shared by them and drawn from at
 * random or by day. The texts end up in records as they stand.
 */
import type { Slot, Visit } from '../../api/diary'

export interface Cat {
  petid: number
  /** Grams of dry food in the morning. */
  portion: number
  /** Kilograms three months ago and now. */
  weight: [first: number, last: number]
  /**
   * Only a key of the table below is accepted, so a new illness has to be added there first.
   */
  illness: keyof typeof illnesses
}

/**
 * Each tin pairs a flavour with a product, drawn together so that the two agree.
 */
export const eating = {
  dry: ['吃得很香，还想再来一碗', '先闻了半天才肯吃', '剩了一小口，晚点又回来吃完了', '开饭前就在碗边等着'],
  tins: [
    ['鸡肉', '鸡肉主食罐'],
    ['金枪鱼', '金枪鱼主食罐'],
  ],
  wet: ['拌了两勺温水', '一听到开罐声就跑过来了', '先把汤汁舔光了'],
  snacks: ['剪完指甲的奖励', '自己坐下换来的', '一口一个'],
} as const

export const drinking = ['饭后自己跑去喝的', '守着饮水机喝了好久', '边喝边用爪子捞水', '换了新鲜的水马上来喝']

/**
 * Type and name of a game. The name 晒太阳 is also compared in live to choose the napping photo, so
 * change both together.
 */
export const games = [
  ['逗猫玩具', '逗猫棒'],
  ['逗猫玩具', '毛绒老鼠'],
  ['逗猫玩具', '羽毛棒'],
  ['自娱自乐', '纸箱'],
  ['外出', '晒太阳'],
  ['运动', '跑酷'],
  ['运动', '钻隧道'],
  ['益智游戏', '漏食球'],
  ['亲子互动', '躲猫猫'],
] as const

/** What comes round again: every so many days, last done so many days ago. */
export const care = [
  ['cleaningcare', '梳毛', 4, 0, ['梳下来一小团毛', '肚子不让碰', '舒服得打呼噜']],
  ['cleaningcare', '刷牙', 3, 1, ['鸡肉味牙膏，很配合', '只刷到一边', '无']],
  ['cleaningcare', '擦眼屎', 8, 5, ['无', '眼角很干净']],
  ['cleaningcare', '剪指甲', 14, 6, ['前爪后爪都剪了', '剪到一半跑了，晚上补完']],
  ['cleaningcare', '洗耳朵', 21, 10, ['耳朵很干净，没有异味']],
  ['cleaningcare', '剃脚毛', 30, 13, ['终于不打滑了']],
  ['cleaningcare', '洗澡', 45, 20, ['全程小声抗议，吹干以后蓬蓬的']],
  ['cleaningdisinf', '换猫砂', 7, 2, ['整盆换新', '加了一包新砂']],
  ['cleaningdisinf', '洗碗', 2, 0, ['无', '食碗水碗都洗了']],
  ['cleaningdisinf', '洗猫砂盆', 14, 2, ['晒干以后才装砂']],
  ['cleaningdisinf', '消毒', 15, 8, ['猫窝和航空箱都擦了一遍']],
  ['cleaningdisinf', '换滤芯', 30, 12, ['饮水机滤芯']],
  ['cleaningdisinf', '换干燥剂', 30, 25, ['猫粮桶里的']],
] as const

interface Illness {
  /** Days before today on which it began, and how long it took. */
  from: number
  /**
   * Counted from the first day on: from 41 and days 6 cover 41 down to 36 days ago.
   */
  days: number
  /**
   * Makes the cat eat less and skip snacks and play while ill.
   */
  stomach: boolean
  visit: Visit
  /**
   * Given on the days after the visit, not on the first.
   */
  medicine: Slot[]
}

/**
 * Checked with satisfies rather than typed as a Record, which would widen the keys to string and
 * let Cat name an illness that isn't here.
 */
export const illnesses = {
  stomach: {
    from: 41,
    days: 6,
    stomach: true,
    visit: {
      hospitalname: '小区宠物诊所',
      cat_health_indicators: {
        血常规检查: { '白细胞（WBC）': '正常', '红细胞比容（HCT）': '正常' },
        粪便检查: { 菌群: '异常', 寄生虫卵: '正常', 猫瘟病毒抗原: '正常' },
      },
      doctorconclusion: '换零食引起的肠胃炎',
      doctortreatment: '吃五天药，这几天少吃多餐',
    },
    medicine: ['肠胃药', '蒙脱石散', '蒙脱石散', -1, '', '饭前半小时'],
  },
  eyes: {
    from: 17,
    days: 7,
    stomach: false,
    visit: {
      hospitalname: '小区宠物诊所',
      cat_health_indicators: { 其他检查: { 体温: '正常', 眼压: '正常', '猫疱疹病毒（PCR）': '正常' } },
      doctorconclusion: '轻微结膜炎',
      doctortreatment: '滴一周眼药水，不用戴圈',
    },
    medicine: ['眼耳用药', '妥布霉素滴眼液', '妥布霉素滴眼液', -1, '', '每次一滴'],
  },
} satisfies Record<string, Illness>
