import type { PetRow } from '../../../pets'
import type { Part, Reading } from '../../parts'
import type { Group } from '../../parts/groups'
import { marksIn, type Mark } from '../../sentence/marks'
import { petsIn } from '../../sentence/pets'
import { plainOf } from '../../sentence/read'
import { signs } from '../../sentence/words/signs'
import type { Entry } from './entries'
import { kinds } from './kinds'
import { clauseOf } from '../clauses'
import { ACCIDENT } from './overseen/health'
import { MACHINE } from './worries'

/** "开了七天｜的药" is told whole. */
const isWithin = (part: Part, parts: readonly Part[]) =>
  parts.some(({ is, at, end }) => is === '况' && at <= part.at && end >= part.end && end - at > part.end - part.at)

const PARTLY = /尾巴|屁股|[脚爪腿背肚]|擦|[免干]洗/
const NEW_SAND = /换成|牌子|豆腐|膨润|矿砂|松木|混合|加|添/
/** How it was: in the speaker's words, or told by what stands around. */
export function remarksOf(text: string, { head, parts }: Group, when: string, names: readonly Part[]) {
  function told(part: Part) {
    const [from, to] = clauseOf(text, part)
    // "小黑舔了两口剩下的全叫年糕吃了"
    if (parts.some(({ is, at }) => is === '谁' && at > part.at && at < to)) return part.said
    const whose = names.findLast(name => name.at >= from && name.at < part.at)
    if (!whose || parts.includes(whose)) return part.said
    // "小黑那粒舔了两口给我吐地上了" is told in short.
    return part.at - whose.end < 8
      ? text.slice(whose.at, part.end)
      : (/[只个仨们俩都]/.test(whose.said) ? '' : whose.said) + part.said
  }
  const clause = text.slice(...clauseOf(text, head))
  // "加了两升水"
  const poured = head.at - (/[换加倒添][^，,。；;\s]{0,6}$/.exec(text.slice(0, head.at))?.[0].length ?? 0)
  // "换了水布丁喝了好几口" tells two things.
  const next = names.find(({ at }) => at >= head.end)?.at ?? text.length
  const fresh = text
    .slice(poured, Math.min(clauseOf(text, head)[1], next))
    .slice(0, 14)
    .replace(/[还又再也]*给?$/, '')
  const much = parts.flatMap(({ is, said }) => (is === '量' || is === '共' ? said : []))
  // "在沙发上尿的", "尿在沙发上了"
  const isLitter = /[便尿]/.test(head.is)
  const [before = ''] =
    (isLitter && /(?:(?<!现)在[^，,。\s]{1,6}[上里外下边旁]|把[^，,。\s]{1,6})$/.exec(text.slice(0, head.at))) || []
  const [after = ''] =
    (isLitter &&
      /^(?:在[^，,。\s]{1,6}|了?到?我?(?:[^，,。\s]{0,3}[床窝发毯垫板柜包鞋服]))[上里外下边旁]/.exec(
        text.slice(head.end),
      )) ||
    []
  return [
    ...(before || after ? [before + head.said + after] : []),
    // "只剪了前爪", "耳朵洗了左边"
    ...(kinds[head.is] === 'cleaningcare'
      ? /[前后左右]|一半/.test(head.said)
        ? [head.said.replace(/[洗刷剪掏擦]$/, '$&了')]
        : (/(?<=[洗刷剪掏擦]了)[左右前后][边侧爪脚耳]/.exec(clause) ?? []).filter(
            side => !parts.some(({ said }) => said.includes(side)),
          )
      : []),
    // The list has neither a fountain nor a scoop, and fresh water isn't drunk yet.
    ...(head.is === '洗碗' && !/[碗盆]|^[刷洗冲](?:了|干净)*$/.test(head.said) ? [head.said] : []),
    ...(head.is === '水' ? [fresh, ...much.filter(each => !fresh.includes(each))] : []),
    ...(/铲/.test(head.said) ? ['铲屎'] : []),
    // "猫砂换成豆腐的了", "尾巴洗了一下", but "洗香香啦" says it all
    ...((head.is === '换猫砂' && clause.length < 14 && NEW_SAND.test(clause)) ||
    (head.is === '洗澡' && !/澡/.test(text) && PARTLY.test(clause))
      ? [clause]
      : []),
    ...parts.flatMap(part =>
      part.is === '况' && !(before + after).includes(part.said) && !isWithin(part, parts) ? told(part) : [],
    ),
    // "喝水比平时多"
    ...(
      /^[^，,。]{0,4}?(比(?:平时|之前|昨天|以前)[多少大小]了?[^，,。\s]?)/.exec(text.slice(head.end))?.slice(1) ?? []
    ).filter(each => !parts.some(({ is, said }) => is === '况' && said.includes(each))),
    // "复查了布丁的牙"
    ...(head.is === '病' ? (ORGAN.exec(text.slice(head.end))?.slice(1) ?? []) : []).filter(
      organ => !parts.some(({ said }) => said.includes(organ)),
    ),
    // "又去喝马桶水了"
    ...(head.is === '喝' ? (ODD_WATER.exec(text.slice(Math.max(0, head.at - 3), head.end)) ?? []) : []),
    // "被子湿了，小黑干的"
    ...(head.is === '尿' && head.said === '干'
      ? (ACCIDENT.exec(text) ?? []).map(said => said.replace(/^.*(?:发现|看[到见]|在)/, ''))
      : []),
    // "毛结剪掉了"
    ...(head.is === '梳毛' && /^(?!.*[前后左右]).*[剪剃]/.test(head.said) ? [head.said] : []),
    // "饭后吃的"
    ...(/[前后](?:.{1,4}(?:小时|分钟))?$|空腹|^从/.test(when) ? [when] : []),
  ]
}

const ODD_WATER = /(?:马桶|鱼缸|花瓶|洗脚|洗澡|地上的?|雨)水/
const ORGAN = /^(?:一?下|了)*[^，,。；;\s]{0,4}?的?(牙[龈齿]?|耳朵|眼睛|肾|心脏|皮肤|肠胃|伤口|猫癣|尿路)/
const HOUR = /一早|[今昨前][早晚天]|早上|[上中下]午|晚上|半?夜|[\d一二两三四五六七八九十]+点/
/** "测血糖8.6，胰岛素打了1个单位": so does what a dose goes by. */
const MEASURED = /血糖\D{0,3}\d/
/** "鼻子上被挠了一道，碘伏擦过了", "三天没拉的小黑终于拉了": what a thing was done for, or how long it took. */
const REASON = /^这[^，,。]*第.次$|被[^，,。]*[咬抓挠]|出血|流血|破了?点?皮|[天夜]没[拉尿]/
const isSign = (mark: Mark) => mark.is === 'worry' && mark.worry in signs

/** "喂了三只罐头，八点年糕全吐出来了": whose it was and when belong to it. */
function whole({ head, whom }: Entry, clause: string, said: string, own: PetRow[]) {
  const isOfSome = own.length > 0 && own.length < (whom?.pets.length ?? 1)
  const names = own.map(({ petname }) => petname)
  if (clause.includes(head.said)) return isOfSome ? names.join('和') + said : said
  const from = Math.min(...(isOfSome ? names.map(name => clause.indexOf(name)) : []), clause.search(HOUR) >>> 0)
  return clause.slice(from) + said
}

const lastNamed = (parts: readonly Part[], before: number) =>
  parts.findLast(({ is, at }) => is === '谁' && at < before)?.said ?? ''

/** What happened and belongs to nothing that was done; but what tells of an illness is kept where a vet will find it. */
export function besidesIn(
  text: string,
  entries: readonly Entry[],
  free: readonly Part[],
  { parts }: Reading,
  pets: PetRow[],
) {
  const unread = marksIn(plainOf(text, pets)).filter(
    mark =>
      isSign(mark) &&
      // "幼儿园运动会晒蔫了" tells of no cat.
      parts.some(part => part.end > clauseOf(text, mark)[0] && part.at < clauseOf(text, mark)[1]) &&
      !(mark.said === '卡住' && MACHINE.test(text)) &&
      !parts.some(({ at, end }) => at < mark.end && end > mark.at),
  )
  const besides: Part[] = []
  for (const place of [...free, ...unread]) {
    const { at, end, said = text.slice(at, end) } = place
    const of = entries.findLast(({ head }) => head.at < at) ?? entries[0]
    const [clause = ''] = /[^，,。；;！\s]*$/.exec(text.slice(0, at)) ?? []
    // "冻干一人五颗，小黑没给，他肚子不舒服"
    const isOfLast = /^[他她它](?!们)/.test(clause + said)
    const own = petsIn(clause + said, pets).concat(isOfLast ? petsIn(lastNamed(parts, at), pets) : [])
    // "三只都剪了，小黑剪出血了" is told of one only.
    const isOfAll = !own.length || own.length === (of?.whom?.pets.length ?? 1)
    if (
      of &&
      (MEASURED.test(said) || (REASON.test(said) && isOfAll) || marksIn(said).some(isSign)) &&
      own.every(pet => of.whom?.pets.includes(pet))
    )
      of.remarks.push(whole(of, clause, said, own))
    else if ('sure' in place) besides.push(place)
  }
  return besides
}
