/*
 * Turns the host's reading of a sentence about money into one assistant message. Entries already
 * written come first, then a query, then plain words, so an answer that holds several of these
 * shows only the first. A query is merely attached here as ledgerDeferredQuery; its results are
 * fetched later, by loadLedgerDeferredQuery.
 */
import type { ReplyOf } from '../../../api'
import type { LedgerReading } from '../../../api/sentences'
import { normalizeRecord } from '../../ledger/entries/entries'
import type { SearchParams } from '../../ledger/ledgerApi'
import { createAssistantMessage, type DoctorCatMessage } from '../messages'
import type { LedgerDeferredQuery } from './results'

const searchParams = (params?: object) => params as SearchParams | undefined

/** What is to be looked up, if anything. */
function queryOf(reading: LedgerReading): [text: string, query: LedgerDeferredQuery] | undefined {
  // The host may nest the search or send it flat; the nested one wins. Beside a sum it serves as
  // the fallback for finding the entries behind it.
  const search = searchParams(reading.search_record?.search_params ?? reading.search_record_params)
  const { search_year_stat: year, search_month_stat: month, search_week_stat: week } = reading
  const behind = (stat: { search_record_params?: object }) => searchParams(stat.search_record_params)
  // A message holds one query, so the order decides: year, week, month, and a plain search only
  // when there is no sum.
  if (year?.search_params)
    return [
      '已为你汇总年度数据',
      { kind: 'year', params: year.search_params, search_record_params: behind(year) ?? search },
    ]
  if (week?.search_params)
    return [
      '已为你汇总周期数据',
      { kind: 'week', params: week.search_params, search_record_params: behind(week) ?? search },
    ]
  if (month?.search_params)
    return [
      '已为你汇总月度数据',
      { kind: 'month', params: month.search_params, search_record_params: behind(month) ?? search },
    ]
  return search && ['正在查询明细', { kind: 'search_record', search_params: search }]
}

/** Makes a message of what the host read out of a sentence. */
export function readLedgerAnswer(answer: ReplyOf<'/voveruzore_cat/parse_text2ledger'>): DoctorCatMessage {
  const { process_result: reading = {}, resp_text = '', msg = '' } = answer
  // An empty resp_text falls through to msg, which a ?? would not allow.
  const said = (resp_text || msg).trim()
  const written = reading.insert_new_record?.insert_record_list ?? []
  if (written.length)
    return Object.assign(createAssistantMessage(`已解析并记账 ${written.length} 条（服务端已保存），点击条目可修改`), {
      ledgerInsert: written.map(normalizeRecord),
      ledgerRespText: said,
    })
  const query = queryOf(reading)
  if (query)
    return Object.assign(createAssistantMessage(query[0]), { ledgerDeferredQuery: query[1], ledgerRespText: said })
  // With none set, its own response goes before the general words; the fixed texts keep the bubble
  // from being empty.
  return createAssistantMessage(
    reading.none ? reading.none.response || said || '未能识别' : said || '未识别到可处理的记账指令',
  )
}
