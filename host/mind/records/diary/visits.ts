import type { Visit } from '../../../../api/diary'
import { checks } from '../../../lists/health'
import { numberOf } from '../../sentence/numbers'

const first = <T>(text: string, choices: [RegExp, T][]) => choices.find(([words]) => words.test(text))?.[1]

const shortOf = (name: string) => /（(\w+)）/.exec(name)?.[1] ?? name
const plainOf = (name: string) => name.replace(/（.*/, '')
const results: [RegExp, string][] = [
  [/[偏升太稍略微很点挺]高|高(?:[了于，]|$)|阳性/, '高于正常值'],
  [/[偏降太稍略微很点挺]低|低(?:[了于，]|$)/, '低于正常值'],
  [/没(?:有)?(?:问题|事)|(?<!不)(?:正常|合格)|阴性|未见异常/, '正常'],
]
const allChecks = Object.entries(checks).flatMap(([group, list]) => Object.keys(list).map(name => ({ group, name })))

const isOfUrine = ({ group }: { group: string }) => group.includes('尿')

/** By itself it's neither good nor bad, as "潜血" would be. */
const TEST = /抗[原体]|PCR|刮片|培养|检查|灯|光|超|CT|核磁|性状|菌群|酸碱度/
/** A value beside the usual range: "肌酐168" is normal. */
function compared(about: string, group: string, name: string) {
  // "肌酐二百三"
  const value = numberOf(
    /^[^\d，,]{0,12}?，?(\d+(?:\.\d+)?|[一二三四五六七八九十]+点[一二三四五六七八九]|[一二两三四五六七八九]?[十百][一二三四五六七八九十]*)/.exec(
      about.replace(/（.*?）/, ''),
    )?.[1] ?? '',
  )
  const [, low, high] = /([\d.]+)–([\d.]+)/.exec(checks[group]![name]!) ?? []
  // "医生让量体温" and "猫瘟抗体测了" tell no result.
  if (!value && (high || TEST.test(name)) && !/异常|问题|不好|不对|不正常|不合格/.test(about)) return
  if (!value || !high) return '异常'
  return value < Number(low) ? '低于正常值' : value > Number(high) ? '高于正常值' : '正常'
}

const CHANGED =
  /^[^，,。\d]{0,12}(?:[降升涨掉]到|[\d.]*[^，,。\d]{0,3}(?:比(?:上|之前|以前)|[降升涨掉]了?(?:一?点|些))[^，,。\d]*(?:[，,。]|$))/

/** What was looked at, with what came of it. */
function checksIn(told: string) {
  const text = told.replaceAll('磷结合剂', '')
  const found: Visit['cat_health_indicators'] = {}
  // "胆红素" is looked for in blood as well as in urine.
  const order = /尿/.test(text) ? allChecks : allChecks.toSorted((a, b) => Number(isOfUrine(a)) - Number(isOfUrine(b)))
  const said = order.filter(
    ({ name }, index) =>
      (text.includes(plainOf(name)) || text.includes(shortOf(name))) &&
      order.findIndex(each => plainOf(each.name) === plainOf(name)) === index,
  )
  for (const { group, name } of said) {
    const about = text.slice(text.indexOf(text.includes(plainOf(name)) ? plainOf(name) : shortOf(name)))
    // "肌酐比上回降了点" tells no result, nor does "肌酐降到210".
    if (CHANGED.test(about.replace(/（.*?）/, ''))) continue
    // "没有结晶了"
    const isFree = /(?:没有?|无|未见)$/.test(text.slice(0, text.length - about.length))
    const result = isFree ? '正常' : (first(about.slice(0, 16), results) ?? compared(about, group, name))
    if (result) found[group] = { ...found[group], [name]: result }
  }
  return found
}

const place = /(?:去了?|到了?|在)((?!的|成|一?趟)[^，。去到在了]{1,16}?(?:医院|诊所|兽医站|宠物店|医疗中心))/
const told =
  /(?:说是?|诊断(?:为|是|出)?|确诊(?:为|是)?|查出(?:来)?(?:是|有)?|得了)(.+?)(?=(?:给)?(?:开了|打了|让|叫|要(?![拔做切洗手住]))|$)/
const remedy = new RegExp(`开了|打了|吃|滴|涂|输液|住院|手术|忌|复查|休息|观察|上药|戴圈`)

export const isCheck = (said: string) =>
  allChecks.some(({ name }) => said.includes(plainOf(name)) || said.includes(shortOf(name)))
/** What a note says was measured, and what came of it: "体温" and "38.6" are one thing. */
export const isMeasured = (said: string) => Object.keys(checksIn(said)).length > 0
export const withResults = (pieces: string[]) =>
  pieces.reduce<string[]>((all, piece) => {
    const last = all.at(-1)
    const isResult = last && isCheck(last) && !isMeasured(last) && isMeasured(last + piece)
    return isResult ? [...all.slice(0, -1), last + piece] : [...all, piece]
  }, [])

/** One more sentence about a visit to the vet. */
export function addToVisit(visit: Visit, said: string): Visit {
  const text = visit.hospitalname ? said.replace(visit.hospitalname, '') : said
  const conclusion = told.exec(text)?.[1]
  const found = checksIn(text)
  const isMeasured = /\d/.test(text) && allChecks.some(({ name }) => text.includes(plainOf(name)))
  const known = isMeasured || Object.keys(found).length > 0
  // "说是耳螨开了滴耳液"
  const after = conclusion ? text.slice(text.indexOf(conclusion) + conclusion.length) : known ? '' : text
  const treatment = remedy.test(after) || /^[给让叫]/.test(after) ? after : ''
  // "说有两颗要留意": what isn't done about it still matters.
  const whole = conclusion && !treatment ? conclusion + after : conclusion
  const only = /^(?:去|看|了|趟|病|医生|医院|就诊)*$/.test(text)

  const rest = !conclusion && !known && !treatment && !place.test(text) && !only ? text : ''
  const join = (...texts: string[]) => texts.filter(Boolean).join('，')
  return {
    hospitalname: place.exec(text)?.[1] ?? visit.hospitalname,
    cat_health_indicators: Object.entries(found).reduce(
      (all, [group, checks]) => ({ ...all, [group]: { ...all[group], ...checks } }),
      visit.cat_health_indicators,
    ),
    // "肌酐降到180" is worth its number.
    doctorconclusion: join(visit.doctorconclusion, whole ?? (known && /[\d十百点]/.test(text) ? text : '')),
    doctortreatment: join(visit.doctortreatment, treatment || rest),
  }
}
/** A visit of which only the place is known, where even that is told: "去小区宠物诊所看病". */
export const visitIn = (text: string): Visit => ({
  hospitalname: place.exec(text)?.[1] ?? '',
  cat_health_indicators: {},
  doctorconclusion: '',
  doctortreatment: '',
})
