import { z } from 'zod'
import { Day } from './diary'
import { endpoint } from './endpoint'
import { PetId } from './pets'

/** What comes out every Sunday, about the seven days before it; and on the first, about the month before. */
export const ReportType = z.enum(['weekly', 'monthly'])
export type ReportType = z.infer<typeof ReportType>

/** What a pet's diary adds up to. */
export interface ReportRecord {
  /** The day on which it came out, "YYYYMMDD". */
  dateymd: string
  /** As in the pet's profile, but with what it weighed by then. */
  basic_msg: { petname?: string; breed?: string; gender?: string; weight?: number; birthday?: string }
  eat_data?: { dinner_count: number; snack_count: number; all_taste_weight_count: Record<string, number> }
  playplay_data?: { count: number; playname_count: Record<string, number> }
  pupuniao_data?: { u_count: number; p_count: number }
  health_data?: { health_count: number }
  medicine_data?: { medicine_count: number }
}

/** A text for each part of the diary that says something. */
export interface ReportTexts {
  eat_drink?: string
  playplay?: string
  pupuniao?: string
  clean?: string
  quchong_vacc?: string
  health?: string
  medicine?: string
}

const which = { petid: PetId, report_time_type: ReportType }

export const reports = {
  /** The newest first. "-1" asks for the first page. */
  '/report_sys/get_report_date_datas': endpoint({
    ...which,
    last_date: z.union([z.literal(['-1', -1]).transform(() => undefined), Day]).optional(),
  }).replies<{ date_datas: ReportRecord[]; has_next: 0 | 1; last_date: string }>(),
  /** What was written about a diary is kept: asked again, it reads the same until the diary changes. */
  '/report_sys/get_report_llm_result': endpoint({ ...which, dateymd: Day }, { notes: 'again' }).replies<{
    llm_result: ReportTexts
  }>(),
}
