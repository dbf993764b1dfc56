import type { Excretion, Play, Visit } from '../../../api/diary'
import { games } from '../../lists/daily'
import { checks, vaccines } from '../../lists/health'
import { oneOf, saidGame } from '../sentence/kinds'
import { NUMBER, numberOf } from '../sentence/numbers'

const first = <T>(text: string, choices: [RegExp, T][]) => choices.find(([words]) => words.test(text))?.[1]

const stools: [RegExp, string][] = [
  [/(?:便|屎|粑|噗)[^，尿]{0,4}血|血便|拉血/, '带血'],
  [/黏液|粘液/, '有黏液'],
  [/虫/, '有虫'],
  [/没(?:有)?(?:拉|便|大便)|不拉|拉不出/, '没有便'],
  [/拉肚子|拉稀|腹泻|水样|水便/, '水样腹泻'],
  [/不成形|烂/, '不成形'],
  [/软|稀/, '偏软'],
  [/干|硬|便秘/, '干硬'],
]
const urines: [RegExp, string][] = [
  [/尿[^，便]{0,4}血|血尿/, '带血'],
  [/没(?:有)?尿|不尿|尿不出/, '没有尿'],
  [/尿频|(?:尿|嘘)[^，]{0,4}(?:好几次|频)/, '次数多量少'],
  [/(?:尿|小便)[^，大]{0,4}少/, '偏少'],
  [/(?:尿|小便)[^，大]{0,4}多/, '偏多'],
  [/(?:尿|小便)[^，大]{0,4}(?:黄|深)/, '颜色偏深'],
]
const times = new RegExp(`${NUMBER}次`)

export const excretionIn = (text: string): Excretion => ({
  urinevolume: first(text, urines) ?? '正常',
  pupu: first(text, stools) ?? '正常',
  notes: times.exec(text)?.[0] ?? '',
})

const allGames = Object.entries(games).flatMap(([playtype, things]) =>
  Object.keys(things).map((playname): Play => ({ playtype, playname })),
)
export function playsIn(text: string): Play[] {
  const known = allGames.filter(({ playname }) => new RegExp(saidGame(playname)).test(text))
  if (known.length) return known
  const [, thing] =
    /玩(?:了|过|起)*(?:会儿?|一会儿?|半天|很久)*(?:[一-龥\d]+分钟)?的?([^，。\s]{0,12})/.exec(text) ?? []
  return [{ playtype: thing ? '自娱自乐' : '亲子互动', playname: thing || '陪玩' }]
}

/** Of which nobody said what it was. */
export const UNKNOWN = '未知疫苗'

export function vaccinesIn(text: string) {
  const names = [...vaccines.main, ...vaccines.others]
  const said = names.filter(name => text.includes(name) || text.includes(name.replace(/^猫|病?疫苗$/g, '')))
  return said.length ? said : [UNKNOWN]
}

export function dewormingIn(text: string) {
  if (/内外/.test(text)) return ['内驱', '外驱']
  const said = ['内驱', '外驱'].filter(way => text.includes(way) || text.includes(way.replace('驱', '')))
  if (said.length) return said
  // Drops go on the neck, pills go down.
  return /滴/.test(text) ? ['外驱'] : /[吃喂]|药片/.test(text) ? ['内驱'] : ['内驱', '外驱']
}

const weight = new RegExp(`(${NUMBER})\\s*(kg|公斤|千克|斤|克|g)(?:(${NUMBER})两?)?`, 'i')
/** In kilograms with one decimal, as it is kept. */
export function weightIn(text: string) {
  const [, number, unit, rest] = weight.exec(text) ?? [undefined, /\d+(?:\.\d+)?/.exec(text)?.[0], 'kg']
  if (!number) return
  const much = numberOf(number) + (rest ? numberOf(rest) / 10 : 0)
  const kilograms = unit === '斤' ? much / 2 : /^(?:克|g)$/i.test(unit!) ? much / 1000 : much
  return Math.round(kilograms * 10) / 10 || undefined
}

const shortOf = (name: string) => /（(\w+)）/.exec(name)?.[1] ?? name
const plainOf = (name: string) => name.replace(/（.*/, '')
const results: [RegExp, string][] = [
  [/偏高|升高|高了|高于|太高|阳性/, '高于正常值'],
  [/偏低|降低|低了|低于|太低/, '低于正常值'],
  [/没(?:有)?(?:问题|事)|正常|阴性|未见异常/, '正常'],
]
const allChecks = Object.entries(checks).flatMap(([group, list]) => Object.keys(list).map(name => ({ group, name })))

/** What was looked at, with what came of it. */
function checksIn(text: string) {
  const found: Visit['cat_health_indicators'] = {}
  const said = allChecks.filter(
    ({ name }, index) =>
      (text.includes(plainOf(name)) || text.includes(shortOf(name))) &&
      // Some are looked for in blood and elsewhere.
      allChecks.findIndex(each => plainOf(each.name) === plainOf(name)) === index,
  )
  for (const { group, name } of said) {
    const about = text.slice(text.indexOf(text.includes(plainOf(name)) ? plainOf(name) : shortOf(name)))
    found[group] = { ...found[group], [name]: first(about.slice(0, 16), results) ?? '异常' }
  }
  return found
}

const place = /(?:去了?|到|在)([^，。去到在]{1,16}?(?:医院|诊所|宠物店|医疗中心))/
const told = /(?:说是?|诊断(?:为|是|出)?|确诊(?:为|是)?|查出(?:来)?(?:是|有)?|得了)(.+)/
const remedy = new RegExp(`开了|打了|吃|滴|涂|输液|住院|手术|忌|复查|休息|观察|${oneOf(['上药', '戴圈'])}`)

/** One more sentence about a visit to the vet. */
export function addToVisit(visit: Visit, text: string): Visit {
  const conclusion = told.exec(text)?.[1]
  const found = checksIn(text)
  const known = Object.keys(found).length > 0
  const treatment = !conclusion && !known && remedy.test(text) ? text : ''
  const rest = !conclusion && !known && !treatment && !place.test(text) ? text : ''
  const join = (...texts: string[]) => texts.filter(Boolean).join('，')
  return {
    hospitalname: place.exec(text)?.[1] ?? visit.hospitalname,
    cat_health_indicators: { ...visit.cat_health_indicators, ...found },
    doctorconclusion: join(visit.doctorconclusion, conclusion ?? ''),
    doctortreatment: join(visit.doctortreatment, treatment || rest),
  }
}
export const newVisit: Visit = {
  hospitalname: '',
  cat_health_indicators: {},
  doctorconclusion: '',
  doctortreatment: '',
}
/** Whether a sentence goes on about a visit. */
export const isAboutVisit = (text: string) =>
  told.test(text) || remedy.test(text) || Object.keys(checksIn(text)).length > 0
