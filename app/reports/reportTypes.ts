import type { ReportType } from '../../api/reports'

export const REPORT_TYPES = { WEEKLY: 'weekly', MONTHLY: 'monthly' } as const satisfies Record<string, ReportType>

/** The page shows one of them at a time. */
export const VIEW_STATES = { WELCOME: 'welcome', REPORT_LIST: 'report_list', REPORT_DETAIL: 'report_detail' } as const
export type ViewState = (typeof VIEW_STATES)[keyof typeof VIEW_STATES]

const isWeekly = (type: ReportType) => type === REPORT_TYPES.WEEKLY

export const nameOf = (type: ReportType) => (isWeekly(type) ? '周报' : '月报')
/** When the next one comes. */
export const updateTip = (type: ReportType) => (isWeekly(type) ? '周报每周日更新' : '月报每月一号更新')

/** "2025年01月05日" of "20250105". */
export const longDay = (day: string) => `${day.slice(0, 4)}年${day.slice(4, 6)}月${day.slice(6, 8)}日`
