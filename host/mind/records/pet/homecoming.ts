import { dayAfter } from '../../../core/time'
import { daysNamed } from '../../sentence/days'
import { NUMBER, numberOf } from '../../sentence/numbers'
import { dayIn } from './day'
import { clauseOf } from '../clauses'

const FOR = `(?:了|有|也|已经|都|快|大概|差不多|整整|足足|才|刚|满|过)*(${NUMBER}个?半?(?:年半?|月|周|星期|礼拜|天))(?!前|后|内|大|的时候)`
/** "养了五年了", "才买回来两天" */
const HERE_FOR = new RegExp(`(?:(?<!寄)养了?[她他它]?|[买接领捡抱带]回[来家]?|来到?(?:我们?|咱们?)?家里?|到家)${FOR}`)
/** "绝育做了有两个月了" */
const NEUTERED_FOR = new RegExp(`(?:绝育|去势|结扎)(?:手术)?[做完]*${FOR}`)

const CAME =
  /领养|收养|开始养|接(?=[了回来的到])|捡|抱[回来]|买(?=[了的来回])|带回|领(?=[了回的])|到的?(?:我们?|咱们?)?家|来(?:的|到)?(?:我们?|咱们?)?家/g
const JUST =
  /刚(?:刚|才)?[^，,。\s生]{0,8}?(?:领养|接了|接回|接来|捡|抱回|带回|到家|到的家|来的家)|刚[^，,。\s生]{0,8}[带抱领接捡][了回][^，,。\s]{0,6}回[来家]|到家[啦了](?![再就])/
/** "到家第一天" */
const NTH = new RegExp(`(?:到家|来我们?家|[接领抱带买捡]回[来家]?)(?:的|才|都|已经|今天是?)*第(${NUMBER})天`)
/** "抱回来那天是[12月12日]" */
const THAT_DAY = /^[^，,。\d]{0,3}(?:那天|日期|日子|时间)[是：:]*([^，,。]+)/

export interface Told {
  /** What was said of the day, and where. */
  said: string
  at: number
}

/** What a text says of the day on which a pet came home, where nothing was marked. */
export function cameHome(text: string, today: string): Told | undefined {
  for (const { 0: came, index } of text.matchAll(CAME)) {
    const [from] = clauseOf(text, { at: index, end: index })
    const before = text.slice(from, index)
    const day = daysNamed(before, today)
      .toSorted((a, b) => a.at - b.at)
      .at(-1)
    const after = before.slice(day?.end)
    // "十一那天"
    const [itself = ''] = /^[那当]天/.exec(after) ?? []
    const said = day ? before.slice(day.at, day.end) + itself : ''
    // "去年三月生的捡来的猫"
    if (dayIn(said, today) && !/生|绝育|[岁大]/.test(after)) return { said, at: index }
    const [, that = ''] = THAT_DAY.exec(text.slice(index + came.length)) ?? []
    if (dayIn(that, today)) return { said: that, at: index }
  }
  const long = HERE_FOR.exec(text)
  if (long) return { said: `${long[1]}前`, at: long.index }
  const nth = NTH.exec(text)
  if (nth) return { said: `${numberOf(nth[1]!) - 1}天前`, at: nth.index }
  const just = JUST.exec(text)
  return just ? { said: '今天', at: just.index } : undefined
}

/** Between these ages, in days, most come home. */
const [EARLY, LATE] = [40, 150]

/** "2025年6月生，8月20接回家": a day without a year is that of the first summer, not of the last. */
export function asKitten(home: string, said: string | undefined, birthday: string, today: string) {
  if (
    !home ||
    !said ||
    !/^\d|^[一二三四五六七八九十]+月/.test(said) ||
    /年|\d{4}/.test(said) ||
    home >= dayAfter(today, -45)
  )
    return home
  const year = Number(birthday.slice(0, 4))
  const first = [year, year + 1].map(each => `${each}${home.slice(4)}`).find(day => day > birthday)
  return first && first >= dayAfter(birthday, EARLY) && first <= dayAfter(birthday, LATE) ? first : home
}

/** The same of the day on which it was neutered: "绝育三年了". */
export function neuteredFor(text: string): string | undefined {
  const [, long] = NEUTERED_FOR.exec(text) ?? []
  return long && `${long}前`
}
