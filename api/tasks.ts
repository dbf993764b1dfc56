import { z } from 'zod'
import { endpoint } from './endpoint'

export interface Task {
  title: string
  description: string
  progress: number
  target: number
  reward?: { coins: number }
  completed: boolean
  rewarded: boolean
  period_type: 'daily' | 'weekly' | 'monthly'
}

/** Small things to do each day, week and month, paid in biscuits. */
export const tasks = {
  '/daily_data/get_available_tasks': endpoint({ check_date: z.string().max(8).optional() }).replies<{
    /** By id: "100001" is signing in, "200001" writing something down. */
    result_task_conf: Record<string, Task>
    /** The ids of those that are done and not yet paid. */
    not_rewarded_list: string[]
  }>(),
  '/daily_data/task_user_signin': endpoint({}).writes<{ msg: string }>(),
  /** Pays whatever is due, not what the list says. */
  '/daily_data/get_all_rewards': endpoint({ rewarded_list: z.array(z.unknown()).max(100).optional() }).writes<{
    msg: string
  }>(),
}
