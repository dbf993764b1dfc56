import type { Part } from '../../../parts'
import { heads } from '../kinds'

export interface Around {
  text: string
  before: string
  after: string
  /** What stands with it, up to the next comma on both sides. */
  clause: string
  parts: Part[]
  /** Whether it is told of such a part. */
  belongsTo(isMeant: (other: Part) => boolean): boolean
}

/** What is marked as one thing, when the words around it say that it's another, and what it is then. */
export type Mistake = [
  is: string,
  isOther: (part: Part, around: Around) => boolean,
  becomes: Partial<Part> | ((part: Part, around: Around) => Partial<Part>),
]

/** What a vet says to do at home. */
export const CURE = /^(?:[滴吃涂喷抹上休]|[开给配]了)/

export const MEAL = /^[早午中晚][饭餐]$/

export const isHead = ({ is }: Part) => heads.has(is)
export const isAmount = ({ is }: Part) => is === '量'

/**
 * "给自动喂食器补了一公斤猫粮", "新开了一包猫粮", but not "喂食器里加了30克粮": what lies in store nobody has eaten yet.
 */
export const IN_STORE = new RegExp(
  [
    String.raw`(?:喂食[器机]|粮[桶仓])里?(?:又|都|也)*[加补倒添装]`,
    String.raw`[倒装放加][进到入]了?[^，,。；;\s]{0,4}(?:喂食[器机]|粮[桶仓])`,
    String.raw`(?:新开|新拆|开封|拆封?)了?[一1]?[大新]?[包袋](?:新的?)?[猫干]粮`,
  ]
    .map(way => String.raw`${way}(?![^，,。；;\s]*(?:(?<!\d)\d{1,2}(?:克|g)|[吃喂]))`)
    .join('|'),
  'i',
)

/** Whoever stands behind it had nothing. */
export const ROBBED = /[抢偷][吃喝走]?了$/

/** "一勺磷结合剂混在小黑的罐头里" */
export const MIXED_INTO = /[拌混掺兑藏抹撒塞](?:在|进|到)?[^，,。；;\s]{0,5}$/

export const INGREDIENT = /(?:里面?|[，,\s克g碗勺])(?:有|放了)$/

/** "今天吃喝都跟平常一样", "吃饭喝水都正常" */
export const AS_EVER =
  /吃(?:饭|东西)?(喝水?)?(拉撒?|拉屎|便便)?睡?[都也全还]*(?:很|挺|一切)?(?:正常|如常|照常|没问题|好(?=$|[，,。；;！!\s])|[跟和](?:平[常时]|往常|昨天)一样)|能吃(?:能喝)?(能拉)/

export const ROMPS = /[打追闹咬]着玩|追来追去|互相追|你追我/

/** "拉肚子好了", but not "好了一点" */
export const OVER = /^(?:已经|终于|也)?(?:好了(?!一?[点些])|止住)/

/** What a vet looked at. */
export const EXAMINED =
  /(?:拍了?|照了?|做了?|抽了?|验了?|化验了?)[一两二三四\d]?[个张次点管]?(?:片子?|x光|b超|彩超|心超|ct|血|尿)/i

/** "上个月还", "刚来的时候才": a month, a season or a childhood is no day on which anybody was weighed. */
export const ONCE = String.raw`(?:上个?(?:月|星期|礼拜)|上周(?![一二三四五六日天])|去年|前年|[春夏秋冬]天|刚(?:来|接|到家)|小时候|以前|平时)[^，,。；;\s\d]{0,6}?`

export const sure = 1
