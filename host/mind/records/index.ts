import { BasicKind, type RecordKind } from '../../../api/diary'
import type { ParsedRecord } from './parsed'
import type { PetRow } from '../../pets'
import type { StockItem } from '../../../api/stock'
import { dayAfter } from '../../core/time'
import { aboutFood } from '../advice'
import { readItems } from '../../stock/items'
import type { Home } from '../home/diary'
import { dangerIn, type Danger } from '../sentence/danger'
import { momentIn, type Moment } from '../sentence/clock'
import { daysNamed, type DaysNamed } from '../sentence/days'
import { marksIn, type MarkOf } from '../sentence/marks'
import { AMOUNT, NUMBER } from '../sentence/numbers'
import { bare, plainOf, readSentence, wordsOf, type Clause } from '../sentence/read'
import { thingsIn, type Thing } from '../sentence/things'
import { signs } from '../sentence/words/signs'
import {
  addToVisit,
  UNKNOWN,
  dewormingIn,
  excretionIn,
  isAboutVisit,
  newVisit,
  playsIn,
  vaccinesIn,
  weightIn,
} from './events'
import { isGiven, portionsIn } from './portions'

type NoPet<R> = R extends ParsedRecord ? Omit<R, 'petid'> : never
type Told = NoPet<ParsedRecord>

export interface Understood {
  records: ParsedRecord[]
  /** What made no sense, in the words of who said it. */
  missed: string[]
  /** What was some time or other. */
  undated: string[]
  /** What is still to come. */
  later: string[]
  /** For whom it is taken to be, where nobody was named. */
  guessed?: PetRow
  /** So many are meant, but nobody said which: their records have no pet yet. */
  open?: number
  /** What shouldn't wait for the diary. */
  danger: Danger
  /** What the owner should know of something that a pet got hold of. */
  worth?: string
}

/** What isn't told but asked. */
const asked = /[?？]|吗$|(?<!不知道?|没|那个|忘了?叫?)(?:什么|多少|怎么)(?!不知道|不清楚|都|的$|来着)/
/** Nobody ate: the food ran out, or wasn't touched. */
const noMeal =
  /(?:不能|(?<!分|特)别|不许|不准|不让)再?给?它*[吃喝]|还没[拉尿]|闻了?[闻一].{0,3}走|一口(?:都|也)?没|没[动碰]|逃过|没(?:有)?(?:给|帮|让)?它*[吃喝喂洗剪打驱滴换刷梳玩](?!完|多少|几)|不(?:肯|爱|想|怎么)?[吃喝]|(?:^|的)(?:猫?粮|罐头|冻干|零食|猫砂|猫条|药)(?:都|也|又|快|已经)*(?:吃|用|喝)?(?:完|没|光)了?$|见底|该买/

const hasTurn = ({ marks }: Clause, ...some: MarkOf<'turn'>['turn'][]) =>
  marks.some(mark => mark.is === 'turn' && some.includes(mark.turn))
/** Poison, a plant or a thing of the house. */
const isNoFood = ({ marks }: Clause) =>
  marks.some(mark => mark.is === 'edible' && (mark.verdict === 'poison' || mark.so !== undefined))
/** "不肯喝水，拿针筒推了20ml" */
const fed = /[推灌喂]了\s*(?:\d|[一二两三四五六七八九十半])/
/** Nothing of it has happened. */
const notTold = (clause: Clause, pets: PetRow[]) =>
  asked.test(clause.text) || (noMeal.test(plainOf(clause.text, pets)) && !fed.test(clause.text)) || isNoFood(clause)

const isBasic = (kind: RecordKind) => BasicKind.options.includes(kind as BasicKind)

/** Adds what is said beside a record, where it has room for that. */
function remark(record: Told, text: string) {
  const join = (before: unknown) => (before ? `${String(before)}，${text}` : text)
  if ('msg_json' in record) record.msg_json = [...record.msg_json.slice(0, -1), join(record.msg_json.at(-1))]
  else if (record.input_type === 'pupuniao') record.notes = join(record.notes)
  else if (record.input_type === 'treatment') Object.assign(record, addToVisit(record, text))
  else if (record.input_type === 'cleaningcare' || record.input_type === 'cleaningdisinf') {
    const list = record.input_type === 'cleaningcare' ? 'cleaning_care_type_list' : 'cleaning_disinf_type_list'
    const remarks = (record as unknown as Record<string, Record<string, string>>)[list]!
    const last = Object.keys(remarks).at(-1)!
    remarks[last] = join(remarks[last])
  } else return false
  return true
}

/** The days of a week or less, one by one. */
function eachOf(named: DaysNamed): DaysNamed[] {
  const { first, last } = named.span
  const days = Array.from({ length: 7 }, (_, index) => dayAfter(first, index)).filter(day => day <= last)
  return days.at(-1) === last ? days.map(day => ({ ...named, span: { first: day, last: day } })) : [named]
}

const HOUR = new RegExp(`(?:早上?|上午|中午|下午|傍晚|晚上?|夜里|凌晨)?${NUMBER}点半?`, 'g')

/** "周一和周三刷了牙" tells of two days. */
function daysOf({ text, when }: Clause, { time, now }: Home): Moment[] {
  // "早八点下午两点晚上八点都点了"
  const hours = text.includes('都') ? (text.match(HOUR) ?? []) : []
  if (hours.length > 1) return hours.map(said => momentIn(said, now, time, { ...when, hour: undefined }) ?? when)
  const days = daysNamed(text, time.day(now)).toSorted((a, b) => a.at - b.at)
  const joined = days.every(({ at }, index) => !index || /^[和跟、及\s]+$/.test(text.slice(days[index - 1]!.end, at)))
  const [only] = days
  if (days.length === 1 && /每天|天天|都/.test(text)) days.splice(0, 1, ...eachOf(only!))
  if (days.length < 2 || !joined) return [when]
  return days.map(({ span: { last: day } }) => {
    const hours = when.hour ?? 12
    return { ...when, day, at: Math.min(now, time.start(day) + hours * 3_600_000) }
  })
}

/** "剪指甲，前脚剪完了后脚死活不让": what is told beside what was done. */
function besides(text: string) {
  const deeds = marksIn(text).filter(({ is }) => is === 'deed')
  const rest = text.slice(deeds[0]?.end).replace(/^[\s了的]+/, '')
  return thingsIn(deeds).length === 1 && rest.length > 3 ? rest : ''
}

/** What one piece of a sentence tells. */
function tell(
  { when, text: clause }: Clause,
  text: string,
  things: Thing[],
  items: StockItem[],
  missed: string[],
): Told[] {
  const timed = { record_ts: String(Math.floor(when.at / 1000)) }
  const dated = { dateymd: when.day }
  // What a vet prescribed isn't given yet.
  const prescribed = things.some(({ kind }) => kind === 'treatment') && /开[了的]/.test(text)
  const [basic] = things.filter(({ kind }) => isBasic(kind) && !prescribed && isGiven(text))
  const { portions = [], unknown = [] } = basic ? portionsIn(text, basic.kind as BasicKind, items) : {}
  missed.push(...(portions.length ? unknown.filter(each => each.length > 1) : unknown.length ? [clause] : []))
  const vaccinated = things.some(({ kind }) => kind === 'vaccinum')
  const others = things.flatMap(({ kind, name }): Told[] => {
    switch (kind) {
      case 'pupuniao':
        return [{ input_type: kind, ...excretionIn(text), ...timed }]
      case 'playplay':
        return playsIn(text).map(play => ({ input_type: kind, ...play, ...timed }))
      case 'insectrepellent':
        return [{ input_type: kind, irtype_list: dewormingIn(clause), ...dated }]
      case 'vaccinum':
        return [{ input_type: kind, irtype_list: vaccinesIn(text), ...dated }]
      case 'cleaningcare':
        return [{ input_type: kind, cleaning_care_type_list: { [name!]: besides(text) }, ...dated }]
      case 'cleaningdisinf':
        return [{ input_type: kind, cleaning_disinf_type_list: { [name!]: '' }, ...dated }]
      case 'treatment':
        // Whoever goes there for a vaccine isn't ill.
        return vaccinated ? [] : [{ input_type: kind, ...addToVisit(newVisit, text), ...timed }]
      case 'weight': {
        const weight = weightIn(text)
        return weight ? [{ input_type: kind, weight, ...timed }] : []
      }
      default:
        return []
    }
  })
  return [...portions.map(({ kind, msg_json }) => ({ input_type: kind, msg_json, ...timed }) as Told), ...others]
}

/** What is done on one day stands in one record: brushed and combed, or two vaccines. So does one look at the litter. */
function merge(records: ParsedRecord[]) {
  const merged: ParsedRecord[] = []
  for (const record of records) {
    // Two of which nobody said who are still two.
    if (!record.petid) {
      merged.push(record)
      continue
    }
    const litter = merged.find(
      each =>
        each.input_type === 'pupuniao' &&
        record.input_type === 'pupuniao' &&
        each.petid === record.petid &&
        each.record_ts === record.record_ts,
    )
    if (litter?.input_type === 'pupuniao' && record.input_type === 'pupuniao') {
      const odd = (one: string, other: string) => (!one || (one === '正常' && other) ? other : one)
      litter.urinevolume = odd(litter.urinevolume, record.urinevolume)
      litter.pupu = odd(litter.pupu, record.pupu)
      litter.notes = [litter.notes, record.notes].filter(Boolean).join('，')
      continue
    }
    const same = merged.find(
      each =>
        'dateymd' in each &&
        'dateymd' in record &&
        each.input_type === record.input_type &&
        each.petid === record.petid &&
        each.dateymd === record.dateymd,
    )
    if (!same) merged.push(record)
    else if (same.input_type === 'cleaningcare' && record.input_type === 'cleaningcare')
      Object.assign(same.cleaning_care_type_list, record.cleaning_care_type_list)
    else if (same.input_type === 'cleaningdisinf' && record.input_type === 'cleaningdisinf')
      Object.assign(same.cleaning_disinf_type_list, record.cleaning_disinf_type_list)
    else if ('irtype_list' in same && 'irtype_list' in record) {
      // "驱虫了，用的外驱滴剂": what is told more exactly holds.
      const [before, after] = [same.irtype_list, record.irtype_list].map(list => list.filter(name => name !== UNKNOWN))
      const both = before!.filter(name => after!.includes(name))
      const known = both.length ? both : [...new Set([...before!, ...after!])]
      if (known.length) same.irtype_list = known
    }
  }
  return merged
}

/** Whose diary was written in last: without a name, it's most likely meant again. */
const usualPet = ({ db, user }: Home, pets: PetRow[]) => {
  const last = db.get<{ petid: number }>(
    `SELECT petid FROM record WHERE petid IN (SELECT petid FROM pet WHERE owner_id = ?) ORDER BY updated_at DESC, id DESC LIMIT 1`,
    user.userId,
  )
  return pets.find(({ petid }) => petid === last?.petid) ?? pets[0]!
}

/** Nobody in particular. */
const OPEN = { petid: 0 }

/** What was told at once: of whom, and what. */
interface Event {
  clause: Clause
  text: string
  things: Thing[]
  whom: { petid: number }[]
  told: Told[]
}

/** "又一次", "早上起来又来一回". */
const AGAIN = /^是?弄的$|又(?:来了?)?[一1]?[次回顿]/
/** Only how much: "80", "五十毫升", "大概一人30克". */
const onlyMuch = (text: string) =>
  /^(?:大概|大约|差不多|一共|总共|一人|每只|每人|各|现在|都|是|约|吧|左右|\s)*$/.test(
    text
      .replace(/平时.*$/, '')
      .replace(AMOUNT, '')
      .replace(/(?<![\d.])\d+(?:\.\d+)?$/, ''),
  )
const denies = /没|不(?!错)|逃|躲|别/

/** What people say while they think. */
const fillers = /嗯+|呃+|额，|(?<!记一下|忘了)那个(?!什么|啥)|就是说?(?=[^，,\s]{0,4}[吃喝])|然后|(?<=[上天])嘛/g
/** "吃了冻干就开始挠脖子": what came of it. */
const AFTER = /(?:就开始|结果|回来|过了.{1,4}[时天]|没多久|后来).+$/

/** Reads the records of a diary from a sentence, by rules. */
export function readRecords(heard: string, pets: PetRow[], home: Home): Understood {
  const spoken = heard.replace(fillers, '')
  // "布丁8.3年糕11.6，都是斤": the measure comes last.
  const said = /(?:[\s，,]|都是)斤(?!\S*\d)/.test(spoken)
    ? spoken.replace(/\d+(?:\.\d+)?(?![\d.]|\s*[斤公千k克g点月日号岁])/gi, '$&斤')
    : spoken
  const usual = usualPet(home, pets)
  const today = home.time.day(home.now)
  const sentence = readSentence(said, { pets, usual: [usual], now: home.now, time: home.time })
  const items = readItems(home.db, home.user.userId)
  const events: Event[] = []
  const missed: string[] = []
  const undated: string[] = []
  const later: string[] = []
  /** What was said of somebody before anything that can be written down. */
  let ahead: Clause | undefined

  const readAs = (clause: Clause, text: string, things: Thing[]): Event => ({
    clause,
    text,
    things,
    whom: clause.open ? Array.from({ length: clause.open }, () => OPEN) : clause.pets,
    told: daysOf(clause, home).flatMap((when, index) =>
      tell({ ...clause, when }, text, things, items, index ? [] : missed),
    ),
  })

  /** What a piece adds to the ones before it; nothing where it has to stand by itself. */
  function goesOn(clause: Clause, text: string): boolean {
    const last = events.at(-1)
    if (!last) return false
    // "刷了牙，布丁", "洗了澡 两只都是"
    if (clause.names && /^(?:都?是)?$/.test(text)) {
      const open = events.filter(
        ({ clause: each, whom }) => each.guessed || (!each.names && whom.length === pets.length),
      )
      for (const event of open) Object.assign(event, { whom: clause.pets, clause: { ...event.clause, guessed: false } })
      return open.length > 0
    }
    const same = last.whom.every(({ petid }) => clause.pets.some(pet => pet.petid === petid))
    if (last.things.some(({ kind }) => isBasic(kind) || kind === 'weight') && onlyMuch(text)) {
      const measured = [AMOUNT, /\d+(?:\.\d+)?/].find(much => much.test(last.text))
      // "喂了布丁20克猫粮年糕30克": the same thing, as much of it. "喝了羊奶 五十毫升": so much was it.
      // "蛋黄，布丁年糕一人半个" tells only now whose it is.
      if (clause.names && last.clause.guessed) events.pop()
      if (clause.names || clause.when.at !== last.clause.when.at)
        events.push(readAs(clause, measured ? last.text.replace(measured, text) : last.text + text, last.things))
      else
        Object.assign(last, { told: readAs(last.clause, `${last.text.replace(AMOUNT, '')} ${text}`, last.things).told })
      return true
    }
    if (AGAIN.test(text) && !thingsIn(clause.marks).length) {
      events.push(readAs({ ...clause, pets: clause.names ? clause.pets : last.clause.pets }, last.text, last.things))
      return true
    }
    // "吃了30g，12:30吃的"
    if (same && /[吃喝喂]的$/.test(clause.text) && /^[^吃喝]{0,6}[吃喝喂]的$/.test(clause.text)) {
      for (const each of last.told) if ('record_ts' in each) each.record_ts = String(Math.floor(clause.when.at / 1000))
      if (!/^[吃喝喂]的?$/.test(text)) for (const each of last.told) remark(each, wordsOf(clause, pets))
      return true
    }
    // "终于拉了，硬球球五六颗" tells of one look.
    // "剩的让年糕舔了"
    if (
      (/剩下?的|另一半/.test(text) || /剩下?的[让给]?$/.test(last.clause.text)) &&
      last.things.some(({ kind }) => isBasic(kind)) &&
      thingsIn(clause.marks).every(({ kind }) => isBasic(kind))
    ) {
      events.push(readAs(clause, last.text.replace(AMOUNT, ''), last.things))
      return true
    }
    const [litter] = last.told
    // "年糕便便正常小黑的有点软"
    if (litter?.input_type === 'pupuniao' && clause.names && !same && excretionIn(`便便${text}`).pupu !== '正常') {
      events.push(readAs(clause, `便便${text}`, last.things))
      return true
    }
    // "玩逗猫棒十五分钟，后面他躺着玩" tells of one game.
    if (
      same &&
      litter?.input_type === 'playplay' &&
      playsIn(text).every(({ playname }) => playname === '陪玩' || playname.length > 6) &&
      /玩/.test(text)
    )
      return true
    if (same && litter?.input_type === 'pupuniao' && clause.when.at === last.clause.when.at) {
      const { pupu, notes } = excretionIn(text)
      if (litter.pupu === '正常' && !['', '正常'].includes(pupu)) Object.assign(litter, { pupu })
      if (!thingsIn(clause.marks).length || notes) return remark(litter, wordsOf(clause, pets))
    }
    const isVisit = last.told[0]?.input_type === 'treatment'
    if (
      same &&
      (/^[吃喝玩]得/.test(text) || (isVisit && clause.when.day === last.clause.when.day && isAboutVisit(text)))
    )
      return last.told.map(each => remark(each, wordsOf(clause, pets))).some(Boolean)
    return false
  }

  for (const clause of sentence.clauses) {
    const text = bare(clause, pets, today)
    if (!text && !clause.names) continue
    // An appetite is no meal.
    const things = thingsIn(clause.marks.filter(({ said }) => said !== '胃口'))
    if (hasTurn(clause, 'later')) later.push(clause.text)
    else if (notTold(clause, pets)) {
      missed.push(clause.text)
      // "给仨各冲了30毫升，布丁闻了闻就走了"
      const last = events.at(-1)
      const others = last?.whom.filter(({ petid }) => !clause.pets.some(pet => pet.petid === petid)) ?? []
      if (clause.names && others.length && last!.whom.length === pets.length) last!.whom = others
    } else if (clause.when.vague && things.length) undated.push(clause.text)
    else if (!goesOn(clause, text)) {
      if (!text) continue
      const before = missed.length
      let event = readAs(clause, text, things)
      // "体重比上个月重了，现在4.5"
      if (!event.told.length && ahead && onlyMuch(text)) {
        const joined = readAs(clause, bare(ahead, pets, today) + text, thingsIn(ahead.marks))
        if (joined.told.length) [event, ahead] = [joined, undefined]
      }
      // "七点半年糕40克" is a meal.
      if (!event.told.length && clause.names && onlyMuch(text) && /[g克]$/i.test(text))
        event = readAs(clause, text, [{ kind: 'eat' }])
      const last = events.at(-1)
      if (event.told.length) {
        events.push(event)
        // No word of an illness is lost, also where a record has no room for it.
        const [after] = AFTER.exec(clause.text) ?? []
        const ill =
          after &&
          (/^(?:就开始|结果)/.test(after) || marksIn(after).some(mark => mark.is === 'worry' && mark.worry in signs))
        if (ill && !event.told.map(each => remark(each, after)).some(Boolean)) missed.push(after)
        if (ahead) {
          const said = wordsOf(ahead, pets)
          // "布丁称重 4.35公斤"
          const alike = thingsIn(ahead.marks.filter(({ said }) => said !== '胃口')).some(({ kind }) =>
            things.some(each => each.kind === kind),
          )
          if (!alike && (ahead.pets[0] !== clause.pets[0] || !event.told.map(each => remark(each, said)).some(Boolean)))
            missed.push(ahead.text)
        }
        ahead = undefined
      } else if (missed.length > before) continue
      else if (last?.clause.guessed && clause.names && !denies.test(text)) {
        // "剪了指甲，年糕很乖"
        Object.assign(last, { whom: clause.pets, clause: { ...last.clause, guessed: false } })
        for (const each of last.told) remark(each, wordsOf(clause, pets))
      } else if (
        last &&
        last.whom.every(({ petid }) => clause.pets.some(pet => pet.petid === petid)) &&
        last.told.map(each => remark(each, wordsOf(clause, pets))).some(Boolean)
      )
        continue
      else if (clause.guessed || ahead) missed.push(clause.text)
      else ahead = clause
    }
  }
  if (ahead) missed.push(ahead.text)
  missed.sort((a, b) => sentence.text.indexOf(a) - sentence.text.indexOf(b))
  // "砂盆里有一坨带血丝的，三个都不承认"
  const nobody = /不承认|分不清|不知道(?:是)?(?:谁|哪)|谁[拉尿吐]的/.test(said)
  if (nobody)
    for (const event of events)
      Object.assign(event, { whom: [OPEN], clause: { ...event.clause, open: 1, guessed: false } })
  const records = events.flatMap(({ whom, told }) =>
    whom.flatMap(({ petid }) => told.map(each => ({ ...structuredClone(each), petid }) as ParsedRecord)),
  )
  // "吃了药，阿莫西林半片" tells of one.
  const unnamed = (record: ParsedRecord) => record.input_type === 'medication' && record.msg_json[1] === '药'
  const told = records.filter(
    record =>
      !unnamed(record) ||
      !records.some(each => each.petid === record.petid && each.input_type === 'medication' && !unnamed(each)),
  )
  const danger = dangerIn(sentence, sentence.clauses[0]?.pets ?? pets, today)
  return {
    records: merge(told),
    missed,
    undated,
    later,
    guessed: pets.length > 1 && events.some(({ clause }) => clause.guessed) ? usual : undefined,
    open: events.findLast(({ clause }) => clause.open)?.clause.open,
    danger,
    worth: sentence.clauses.some(isNoFood) ? aboutFood(sentence, [])?.says : undefined,
  }
}
