/*
 * Turns a sentence into diary records by asking a language model, and keeps what the sentence
 * bears out. askForRecords sends the instructions with the pets and the present time, then parses
 * the answer by the Read schema. Each parsed record goes through believed, which may pass it, drop
 * it or take back its amount. The prompt, the schema and amountAt describe the same layouts and
 * have to change together.
 */
import { z } from 'zod'
import { BasicKind, Day, Seconds, Slot } from '../../../api/diary'
import type { ParsedRecord } from './parsed'
import { checks, vaccines } from '../../lists/health'
import { drinks, excretion, food, games, medicines, supplements } from '../../lists/daily'
import type { PetRow } from '../../pets'
import type { Home } from '../home/diary'
import type { Model } from '../model'
import { whole } from '../thoughts'
import { NUMBER, numberOf, plainNumbers } from '../sentence/numbers'
import { read } from '../supplies'
import { weightIn } from './events'

const text = z.string().max(1000)
/**
 * The timestamp leaves the schema as a string, which is why believed turns it back with Number.
 */
const timed = { record_ts: Seconds.transform(String) }
const dated = { dateymd: Day }
const names = z.array(z.string().min(1).max(100)).min(1).max(20)
/**
 * z.record alone would accept {}, so the refinement demands at least one entry.
 */
const remarks = z.record(z.string().min(1).max(100), text).refine(list => Object.keys(list).length > 0)
const kind = <K extends string, Fields extends z.ZodRawShape>(input_type: K, fields: Fields) =>
  z.object({ input_type: z.literal(input_type), petid: z.int(), ...fields })
const basic = z.object({ input_type: BasicKind, petid: z.int(), ...timed, msg_json: z.array(Slot).min(1).max(8) })

/** A model's answer is checked like anything else that comes from outside. */
const Read = z.discriminatedUnion('input_type', [
  basic,
  kind('pupuniao', { ...timed, urinevolume: text, pupu: text, notes: text.default('') }),
  kind('playplay', { ...timed, playtype: text, playname: text }),
  kind('treatment', {
    ...timed,
    hospitalname: text.default(''),
    cat_health_indicators: z.record(z.string(), z.record(z.string(), z.string())).default({}),
    doctorconclusion: text.default(''),
    doctortreatment: text.default(''),
  }),
  kind('weight', { ...timed, weight: z.number().positive().max(999) }),
  kind('insectrepellent', { ...dated, irtype_list: names }),
  kind('vaccinum', { ...dated, irtype_list: names }),
  kind('cleaningcare', { ...dated, cleaning_care_type_list: remarks }),
  kind('cleaningdisinf', { ...dated, cleaning_disinf_type_list: remarks }),
])

/**
 * Built once, when the module loads. The prompt only recommends these names; the schema accepts
 * others too.
 */
const choices = JSON.stringify({
  食物: food,
  饮品: drinks,
  保健品: supplements,
  药物: medicines,
  玩乐: games,
  大小便: excretion,
  疫苗: vaccines,
  检查: checks,
})

/**
 * The places in each msg_json list count: 数量 is sixth for eat and fourth for the others, which
 * amountAt repeats as 5 and 3.
 */
const instructions = (
  pets: PetRow[],
  { now, time }: Home,
) => `你把主人说的话整理成宠物日记的记录，只回答 JSON：{"records":[…]}。
现在是 ${time.day(now)}，Unix 秒 ${Math.floor(now / 1000)}。宠物：${JSON.stringify(pets.map(({ petid, petname }) => ({ petid, petname })))}。
每条记录有 input_type 和 petid；有时刻的用 record_ts（Unix 秒），只有日期的用 dateymd（YYYYMMDD）：
eat：msg_json [主食或零食, 分类, [口味], 少量/适中/大量, 名称, 数量或-1, 单位, 备注]
drink：msg_json [种类, 少量/适中/大量, 名称, 数量或-1, 单位, 备注]
health、medication：msg_json [类型, 名称, 具体名称, 数量或-1, 单位, 备注]
pupuniao：urinevolume, pupu, notes；playplay：playtype, playname；weight：weight（千克）
treatment：hospitalname, doctorconclusion, doctortreatment, cat_health_indicators {检查类别: {项目: 低于正常值/正常/高于正常值/异常}}
insectrepellent、vaccinum：dateymd, irtype_list；cleaningcare：dateymd, cleaning_care_type_list {洗澡/梳毛/刷牙/擦眼屎/剪指甲/洗耳朵/剃脚毛: 备注}
cleaningdisinf：dateymd, cleaning_disinf_type_list {消毒/洗碗/换猫砂/洗猫砂盆/换滤芯/换干燥剂: 备注}
名称尽量从这里选：${choices}
没有发生的、将来的事和提问都不是记录。`

/** Every number that a sentence says, also as half as many kilograms, or a thousandth of the grams. */
function numbersIn(sentence: string) {
  const said = [...plainNumbers(sentence).matchAll(new RegExp(NUMBER, 'g'))].map(([number]) => numberOf(number))
  // "9斤" gives 9, 4.5 and 0, so a weight of 4.5 kilograms is found; 4500 grams gives 4.5 as well.
  // Rounding to tenths has to match what said does in believed.
  return new Set(
    said.flatMap(number => [number, number / 2, number / 1000]).map(number => Math.round(number * 10) / 10),
  )
}

/** Where a record of such a kind has its amount. */
const amountAt: Record<BasicKind, number> = { eat: 5, drink: 3, health: 3, medication: 3 }

/** Only what was said, by somebody who has such a pet, and has happened. */
function believed(record: ParsedRecord, sentence: string, pets: PetRow[], { now, time }: Home): ParsedRecord[] {
  // Dates compare as YYYYMMDD, so today still counts as happened. Timestamps are in seconds and
  // now is in milliseconds.
  const ahead = 'dateymd' in record ? record.dateymd > time.day(now) : Number(record.record_ts) * 1000 > now
  if (ahead || !pets.some(({ petid }) => petid === record.petid)) return []
  const numbers = numbersIn(sentence)
  const said = (number: unknown) => numbers.has(Math.round(Number(number) * 10) / 10)
  // A weight record is nothing without its number, so one that the sentence doesn't support is
  // dropped whole.
  if (record.input_type === 'weight') return said(record.weight) || record.weight === weightIn(sentence) ? [record] : []
  if (!('msg_json' in record)) return [record]
  const at = amountAt[record.input_type]
  const amount = record.msg_json[at]
  // "一碗" may be left out, but not made up.
  if (typeof amount !== 'number' || amount <= 1 || said(amount)) return [record]
  // An amount of 50 that nobody said becomes -1, the prompt's mark for unknown, and the rest of
  // the record stays. with() makes a copy, and the index exists because a number was just read
  // there.
  return [{ ...record, msg_json: record.msg_json.with(at, -1) }]
}

/** Reads records with a language model; nothing where its answer can't be used. */
export async function askForRecords(sentence: string, pets: PetRow[], home: Home, model: Model) {
  // A failed call becomes an empty answer, so the caller gets no exception from it.
  const answer = await whole(
    model([
      { role: 'system', content: instructions(pets, home) },
      { role: 'user', content: sentence },
    ]),
  ).catch(() => '')
  // One record that breaks the schema, or more than 50 of them, fails the whole array, while
  // believed judges records one by one.
  const records = read(z.object({ records: z.array(Read).max(50) }), answer)?.records as ParsedRecord[] | undefined
  const fitting = records?.flatMap(record => believed(record, sentence, pets, home))
  // An empty list becomes undefined too, so the caller has one case of "nothing" to handle.
  return fitting?.length ? fitting : undefined
}
