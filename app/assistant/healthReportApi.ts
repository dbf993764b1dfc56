import type { HealthReportEntry } from '../../api/healthReports'
import { write } from '../core/writing/keeper'
import { apiFile, apiPost } from '../core/requests/client'
import { credential } from '../core/session/session'
import { openDocument } from '../platform/files/documents'
import { dropFile } from '../platform/files'

export type { HealthReportEntry }

const signedIn = () => {
  if (!credential()) throw new Error('请先登录')
}

/** A pet's health reports, the newest first. The first page is asked for without a token. */
export async function getHealthReportDatas(petid: number | string, last_token = '') {
  signedIn()
  const body = { petid: String(petid), ...(last_token && { last_token }) }
  const reply = await apiPost('/daily_data/get_health_report_datas', body, { repeatable: true })
  return { reportDatas: reply.report_datas, hasNext: reply.has_next === 1, lastToken: reply.last_token }
}

/** Has a report made of the days between two, "YYYYMMDD". */
export async function compHealthReportDatas(petid: number | string, start_date: string, end_date: string) {
  signedIn()
  const body = { petid: String(petid), start_date, end_date }
  const reply = await write('/daily_data/comp_health_report_datas', body)
  return { urlPath: reply.url_path, countMsg: reply.count_msg }
}

export const buildReportPdfStorageName = (startDate = '', endDate = '') =>
  `health_report_${startDate || 'unknown'}_${endDate || 'unknown'}.pdf`

let opened = ''

/** Fetches a report as it is now, and opens it. */
export async function previewReportPdf(url_path: string, startDate?: string, endDate?: string) {
  if (!url_path) throw new Error('暂无预览链接')
  const path = await apiFile(url_path, { showLoading: true, loadingTitle: '加载中…' })
  if (opened) dropFile(opened)
  opened = path
  await openDocument(path, buildReportPdfStorageName(startDate, endDate))
}
