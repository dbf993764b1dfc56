import { z } from 'zod'
import { endpoint } from './endpoint'

const activity = { adv_id: z.string().trim().min(1, '缺少活动 ID').max(40, '活动不存在或已下线') }

/** The one type for which people sign up. */
export const SIGN_UP = '报名活动'

export interface Activity {
  adv_id: string
  activity_type: string
  /** Seconds since 1970; 0 without one. */
  start_ts: number
  end_ts: number
  sign_up_user: number
  /** 0 without a limit. */
  limit_user: number
  is_signed_up: 0 | 1
  activity_datas: {
    activity_title: string
    /** A paragraph a line. */
    activity_text: string
    activity_image_list: string[]
    activity_video_list: string[]
    /** A web page of its own. */
    activity_url: string
    /** A page of the app. */
    activity_local_path: string
  }
}

/** What the people behind the app invite to. */
export const activities = {
  '/activity/get_activities': endpoint({}).replies<{ activities: Activity[] }>(),
  '/activity/get_activity_details': endpoint(activity).replies<Activity>(),
  /** Whoever signs up twice is signed up. */
  '/activity/sign_up_activity': endpoint(activity).writes<object>(),
}
