import type { ReportRecord, ReportTexts, ReportType } from '../../api/reports'
import { apiPost } from '../core/requests/client'

export type { ReportRecord, ReportTexts, ReportType }

/** A pet's reports by pages, the newest first. The first page is asked for with "-1". */
export async function getReportDataDatas(petid: number, report_time_type: ReportType, last_date = '-1') {
  const body = { petid, report_time_type, last_date }
  const reply = await apiPost('/report_sys/get_report_date_datas', body, { repeatable: true })
  return { rows: reply.date_datas, next: reply.has_next === 1 ? reply.last_date : undefined }
}

/** What a report says in words. A model may need most of a minute for it. */
export async function getReportLlmResult(petid: number, report_time_type: ReportType, dateymd: string) {
  const body = { petid, report_time_type, dateymd }
  return (await apiPost('/report_sys/get_report_llm_result', body, { timeout: 60_000 })).llm_result
}
