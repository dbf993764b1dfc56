import { NUMBER, numberOf } from '../../sentence/numbers'
import { clauseOf } from '../clauses'
import type { ParsedRecord } from './parsed'

/** "每次15克" counts together with how often it was. */
const AMOUNT = new RegExp(
  `(?<![第\\d.一二两三四五六七八九十百])(?<!每[次顿餐][^，,。；;]{0,4}|一[次顿]|[轻重瘦胖涨掉]了?|药还有|少[吃给喂放]了?|比[^，,。；;\\s]{1,3}[多少])(${NUMBER})\\s*[来多]?(?:克|g|毫升|ml|[片颗粒包条根勺罐碗滴支袋])|(?<=[吃喝]了)(\\d{2,3})(?![\\d.点:：])`,
  'gi',
)

/** "一碗，算30克吧", "一碗，五十克上下": what is measured says more. */
const MEASURED = new RegExp(
  `^[^，,。；;\\s\\d]*[，,\\s]*(?:(?:算|大概|差不多|大约|约|也就|估计|应该|是|有|得|能)+${NUMBER}(?:克|g|毫升|ml)|${NUMBER}(?:克|g|毫升|ml)(?:左右|上下|的|吧|那[种个])*(?=$|[，,。；;\\s]))`,
  'i',
)

/** What was counted or measured, and stands in no record: the clause that tells it. */
export function uncounted(text: string, records: readonly ParsedRecord[]) {
  const kept = JSON.stringify(records.map(record => ({ ...record, petid: '', record_ts: '', dateymd: '' })))
  // Of a deworming only the day is kept.
  if (records.every(({ input_type }) => input_type === 'insectrepellent')) return []
  const numbers = (kept.match(/\d+(?:\.\d+)?/g) ?? []).map(Number)
  // "85克吃了三分之二"
  const shares = (text.match(/(?<!\d)0\.\d+/g) ?? []).map(Number)
  return [...text.matchAll(AMOUNT)].flatMap(({ 0: said, 1: measured, 2: bare, index: at }) => {
    const rest = text.slice(at + said.length)
    // "一勺半"
    const much = numberOf(measured ?? bare!) + (rest.startsWith('半') ? 0.5 : 0)
    if (!/[克gl升]$/i.test(said) && MEASURED.test(rest)) return []
    // A portion may be halved, and litres are kept as millilitres.
    const isKept =
      // "一共吃了80克，早上30克晚上50克"
      (numbers.length > 1 && numbers.reduce((sum, each) => sum + each, 0) === much) ||
      // "一人三颗，小黑多吃了一颗" makes four.
      (/多[^，,。；;\s]{0,3}$/.test(text.slice(0, at)) && numbers.some(each => numbers.includes(each + much))) ||
      shares.some(share => numbers.includes(Math.round(much * share))) ||
      kept.includes(said.trim()) ||
      // So is "3580克", as 3.6 kg.
      numbers.some(
        each =>
          // "80克的，三只平分" are 26.7 each.
          [1, 2, 1000, records.length].some(many => Math.abs(much / each - many) < many / 100) ||
          Math.round(much / 100) / 10 === each,
      )
    return isKept ? [] : text.slice(...clauseOf(text, { at, end: at + said.length }))
  })
}
