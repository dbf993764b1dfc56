import type { Activity } from '../../../api/activities'
import { write } from '../../core/writing/keeper'
import { apiPost } from '../../core/requests/client'
import { expectSignedIn } from '../communityApi'

function given(advId: string) {
  const adv_id = advId.trim()
  if (!adv_id) throw new Error('缺少活动 ID')
  return { adv_id }
}
interface Options {
  showLoading?: boolean
}

export async function fetchActivities({ showLoading = false }: Options = {}) {
  expectSignedIn()
  return apiPost('/activity/get_activities', {}, { showLoading })
}

/** An activity as a host says it: the row itself, or something around it. */
export type DetailReply = Partial<Activity> & { activity?: Partial<Activity> }
export async function fetchActivityDetails(advId: string, { showLoading = false }: Options = {}) {
  expectSignedIn()
  return apiPost('/activity/get_activity_details', given(advId), { showLoading }) as Promise<DetailReply>
}

export async function signUpActivity(advId: string, { showLoading = true }: Options = {}) {
  expectSignedIn()
  return write('/activity/sign_up_activity', given(advId), { showLoading, loadingTitle: '报名中...' })
}
