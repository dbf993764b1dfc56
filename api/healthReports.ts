import { z } from 'zod'
import { Day, Whole } from './diary'
import { endpoint } from './endpoint'
import { PetId } from './pets'

/** What a pet's diary says of its health between two days, both "YYYYMMDD". */
export interface HealthReportEntry {
  start_date: string
  end_date: string
  /** Where the PDF lies, below the API's address. Only who may see the pet can read it. */
  url_path: string
}

export const healthReports = {
  /** The newest first. */
  '/daily_data/get_health_report_datas': endpoint(
    { petid: PetId, last_token: z.string().max(100).optional() },
    { family: true },
  ).replies<{ report_datas: HealthReportEntry[]; has_next: 0 | 1; last_token: string }>(),
  /** Three months at most. Made again for the same days, it stays one report. `count_msg` tells what went into it. */
  '/daily_data/comp_health_report_datas': endpoint(
    { petid: PetId, start_date: Day, end_date: Day },
    { family: true },
  ).writes<{ url_path: string; count_msg: string }>(),
  '/daily_data/health_report': endpoint({ report_id: Whole }, { method: 'GET', family: true }).sends('application/pdf'),
}
