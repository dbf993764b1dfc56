import type { Excretion, Play, Visit } from '../../../api/diary'
import { games } from '../../lists/daily'
import { checks, vaccines } from '../../lists/health'
import { phraseReader } from '../sentence/phrases'
import { NUMBER, numberOf } from '../sentence/numbers'
import { stools, urines } from '../sentence/words/litter'

const first = <T>(text: string, choices: [RegExp, T][]) => choices.find(([words]) => words.test(text))?.[1]

const stoolsIn = phraseReader(stools)
const urinesIn = phraseReader(urines)
const gravest = <Name extends string>(list: Record<Name, string>, found: { name: Name }[]) =>
  (Object.keys(list) as Name[]).find(name => found.some(each => each.name === name))

const soft = new Set(['不成形', '偏软'])
/** "没带血", "不拉稀了" */
const DENIED =
  /差不多|干净|软硬(?=还|也|适|正|刚|合|可以|度)|[没不](?:有|带|见|看见|看到|发现|再|算)?(?:血|拉稀|拉肚子|软|稀|硬|干|臭|(?:寄生)?虫|黏液)/
/** "三坨屎，有一坨软塌塌" */
const ONE_OF = /^有一[坨条]/
/** "终于拉了，三天没拉了都" */
const NOT_BEFORE = /没(?:有|能)?[拉尿便]/
/** What says no more than was found. */
const SHORT = /^(?:有点|一点|偏|很|挺|太|蛮|有些)*(?:偏?软|稀|硬|干|带?血|黄|深|少|多)(?:了|的|便)*$/
/** A look at the litter: `side` tells what was spoken of. How it was stands in the words for it or beside them. */
export function excretionIn(side: '便' | '尿', name: string, amounts: string[], remarks: string[]): Excretion {
  // "布丁1次，年糕2次，小黑0"
  if (/^(?:0|零)[次坨条泡团]?$/.test(amounts.join('')))
    return {
      urinevolume: side === '尿' ? '没有尿' : '',
      pupu: side === '便' ? '没有便' : '',
      notes: remarks.join('，'),
    }
  // "比昨天硬一点了，正常了"
  const isWell = remarks.some(each => /^(?:又|也|都|恢复|已经)*正常了?$/.test(each))
  const find = (said: string) => {
    const text = said
      .replace(new RegExp(DENIED, 'g'), '')
      .replace(/味道?[^，,]{0,3}[大重]/g, '')
      .replace(isWell ? /^比.*/ : '', '')
    return side === '便' ? gravest(stools, stoolsIn(`便${text}`)) : gravest(urines, urinesIn(`尿${text}`))
  }
  const much = [...new Set(amounts)].join('')
  // "软便好多了，成型了"
  const isFormed = remarks.some(each => /(?<!不)成[形型条]/.test(each))
  const known = find(isFormed ? much : much + name)
  // "两天没拉屎，刚才总算出来一条"
  const telling = known
    ? -1
    : remarks.findIndex(
        each =>
          !NOT_BEFORE.test(each) &&
          !(much && each.startsWith('没')) &&
          // "便便一直软软的，今天终于成形了"
          !(isFormed && each.startsWith('一直')) &&
          find(each),
      )
  const told = known ?? find(remarks[telling] ?? '') ?? '正常'
  // "拉稀，软软的不成形" was no water.
  const closer =
    told === '水样腹泻' && !/水/.test(name) ? remarks.map(find).find(each => each && soft.has(each)) : undefined
  const found = closer ?? told
  // "今天没怎么尿"
  const isHardly = side === '尿' && /[没不]怎么/.test(much)
  const both = /厕所|两便|大小便|铲/.test(name) ? '正常' : ''
  // "偏软" and "正常" say no more than what was found.
  const notes = remarks.filter(
    (each, index) => !(index === telling && SHORT.test(each)) && !/^(?:很|都|挺|还|算|也)*正常$/.test(each),
  )
  return {
    urinevolume: side === '尿' ? (isHardly ? '偏少' : found) : both,
    pupu: side === '便' ? found : both,
    // "两坨都是年糕的"
    notes: [
      DENIED.test(name) || /[坨条]$|颜色/.test(name) ? name : '',
      [...new Set(amounts)].join('，'),
      ONE_OF.test(name) && much ? name : '',
      ...notes,
    ]
      .filter(Boolean)
      .join('，'),
  }
}

const allGames = Object.entries(games).flatMap(([playtype, things]) =>
  Object.keys(things).map((playname): Play => ({ playtype, playname })),
)
/** "晒了会太阳" is one of the games, too. */
const gamesIn = phraseReader(
  Object.fromEntries(allGames.map(({ playname: name }) => [name, `${name} ${name[0]}…${name.slice(1)}`])),
)
/** "晒太阳" is a game of its own. */
export const isGame = (said: string) => allGames.some(({ playname }) => playname === said)
export function playIn(name: string, together = false): Play {
  const [said] = gamesIn(
    name.replace(/红外线|小?红点|激光(?!笔)/, '激光笔').replace(/握手(?!击掌)|(?<!握手)击掌/, '握手击掌'),
  )
  const known = allGames.find(({ playname }) => playname === said?.name)
  if (known) return known
  // "玩了会隧道"
  const thing = name
    .replace(/^(?:了?一?会儿?|一下)(?=.)/, '')
    // "快递箱比玩具好使"
    .replace(/(?<=.)比.*$/, '')
  const nothing = /^(?:陪?[^，]?玩(?:了|的|耍|游戏)*|玩玩|疯|闹)$/.test(name)
  if (nothing) return { playtype: '亲子互动', playname: '陪玩' }
  return { playtype: together ? '亲子互动' : '自娱自乐', playname: thing }
}

/** Of which nobody said what it was. */
export const UNKNOWN = '未知疫苗'

/** What vets and owners call them by. */
const brands: Record<string, RegExp> = { 猫三联: /妙三多|喵三多/, 狂犬病疫苗: /瑞比克|卫佳/ }

export function vaccinesIn(text: string) {
  const names = [...vaccines.main, ...vaccines.others]
  const said = names.filter(
    name => brands[name]?.test(text) || text.includes(name) || text.includes(name.replace(/^猫|病?疫苗$/g, '')),
  )
  return said.length ? said : [UNKNOWN]
}

/** In which ways worms and fleas were fought; none where nobody said. */
export function dewormingIn(told: string): ('内驱' | '外驱')[] {
  // "除年糕外都驱虫了"
  const text = told.replace(/另外|外(?=都|全)/g, '')
  // "外驱滴了，大宠爱": whoever says so means just that.
  const [only, ...more] = (['内驱', '外驱'] as const).filter(way => new RegExp(`${way}|体${way[0]}`).test(text))
  if (only && !more.length && !/内外/.test(text)) return [only]
  if (/内外|爱沃克|博来恩|大宠爱/.test(text)) return ['内驱', '外驱']
  if (/福来恩|滴剂/.test(text)) return ['外驱']
  if (/海乐妙|拜宠清/.test(text)) return ['内驱']
  const said = (['内驱', '外驱'] as const).filter(way => text.includes(way[0]!))
  if (said.length) return said
  // Drops go on the neck, pills go down.
  return /滴/.test(text) ? ['外驱'] : /[吃喂]|药片|[\d一二两半][片颗粒]/.test(text) ? ['内驱'] : []
}

const weight = new RegExp(
  `(${NUMBER})\\s*[来多]?(kg|公斤|千克|斤|克|g)(?:([1-9半一二两三四五六七八九])(两?)(?![\\d.]))?`,
  'i',
)
const toGrams = (kilograms: number) => Math.round(kilograms * 1000) / 1000 || undefined
/** In kilograms, down to the gram. */
export function weighedIn(said: string) {
  // "三点九"
  const text = said.replace(
    /([零一二两三四五六七八九十]+)点([零一二三四五六七八九]+)/g,
    (_, whole: string, part: string) => `${numberOf(whole)}.${Array.from(part, numberOf).join('')}`,
  )
  // "抱着它上秤59.2，我自己53.6"
  const [, both, alone] = /[抱上]\D*(\d+(?:\.\d+)?)\D*我\D*(\d+(?:\.\d+)?)/.exec(text) ?? []
  if (both) return toGrams(Number(both) - Number(alone))
  const [, now] = /(?:变成?|现在|降到|涨到|长到)了?(\d+(?:\.\d+)?)/.exec(text) ?? []
  if (now && !/斤|克|g/i.test(text)) return toGrams(Number(now))
  // "瘦了得有半斤" tells how much less, not how heavy.
  if (/[瘦胖轻重掉长涨减少多]秤?了[^\d]{0,6}(?:\d|[一二两三四五六七八九十半])(?!.*(?:现在|今天))/.test(text)) return
  const [, number, unit, rest, tael] = weight.exec(text) ?? [undefined, /\d+(?:\.\d+)?/.exec(text)?.[0], 'kg']
  if (!number) return
  // "四公斤二两": ten of these are a 斤.
  const tenths = tael && unit !== '斤' ? 20 : 10
  const much = numberOf(number) + (rest ? (rest === '半' ? 0.5 : numberOf(rest) / tenths) : 0)
  const kilograms = unit === '斤' ? much / 2 : /^(?:克|g)$/i.test(unit!) ? much / 1000 : much
  return toGrams(kilograms)
}
/** With one decimal, as it is kept. */
export const weightIn = (said: string) => Math.round((weighedIn(said) ?? 0) * 10) / 10 || undefined

const shortOf = (name: string) => /（(\w+)）/.exec(name)?.[1] ?? name
const plainOf = (name: string) => name.replace(/（.*/, '')
const results: [RegExp, string][] = [
  [/[偏升太稍略微很点挺]高|高(?:[了于，]|$)|阳性/, '高于正常值'],
  [/[偏降太稍略微很点挺]低|低(?:[了于，]|$)/, '低于正常值'],
  [/没(?:有)?(?:问题|事)|(?<!不)(?:正常|合格)|阴性|未见异常/, '正常'],
]
const allChecks = Object.entries(checks).flatMap(([group, list]) => Object.keys(list).map(name => ({ group, name })))

export const isCheck = (said: string) => allChecks.some(({ name }) => [plainOf(name), shortOf(name)].includes(said))

const isOfUrine = ({ group }: { group: string }) => group.includes('尿')

/** By itself it's neither good nor bad, as "潜血" would be. */
const TEST = /抗[原体]|PCR|刮片|培养|检查|灯|光|超|CT|核磁|性状|菌群|酸碱度/
/** A value beside the usual range: "肌酐168" is normal. */
function compared(about: string, group: string, name: string) {
  // "肌酐二百三"
  const value = numberOf(
    /^[^\d，,]{0,12}?，?(\d+(?:\.\d+)?|[一二两三四五六七八九]?[十百][一二三四五六七八九十]*)/.exec(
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

/** One more sentence about a visit to the vet. */
export function addToVisit(visit: Visit, text: string): Visit {
  const conclusion = told.exec(text)?.[1]
  const found = checksIn(text)
  const isMeasured = /\d/.test(text) && allChecks.some(({ name }) => text.includes(plainOf(name)))
  const known = isMeasured || Object.keys(found).length > 0
  // "说是耳螨开了滴耳液"
  const after = conclusion ? text.slice(text.indexOf(conclusion) + conclusion.length) : known ? '' : text
  const treatment = remedy.test(after) || /^[给让叫]/.test(after) ? after : ''
  // "说有两颗要留意": what isn't done about it still matters.
  const whole = conclusion && !treatment ? conclusion + after : conclusion
  const only = /^(?:去|看|了|病|医生|医院|就诊)+$/.test(text)

  const rest = !conclusion && !known && !treatment && !place.test(text) && !only ? text : ''
  const join = (...texts: string[]) => texts.filter(Boolean).join('，')
  return {
    hospitalname: place.exec(text)?.[1] ?? visit.hospitalname,
    cat_health_indicators: Object.entries(found).reduce(
      (all, [group, checks]) => ({ ...all, [group]: { ...all[group], ...checks } }),
      visit.cat_health_indicators,
    ),
    // "肌酐降到180" is worth its number.
    doctorconclusion: join(visit.doctorconclusion, whole ?? (known && /\d/.test(text) ? text : '')),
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
