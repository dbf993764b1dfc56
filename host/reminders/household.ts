import type { RemindTarget } from '../../api/reminders'
import { atClock } from '../../app/reminders/rings/rings'
import type { Context } from '../core/context'
import { addReminder, type NewTask } from '.'

type When = Pick<NewTask, 'trigger_type' | 'cron_expr' | 'end_ts'>

const once = (end_ts: number): When => ({ trigger_type: 'once', cron_expr: '', end_ts })
const cron = (cron_expr: string): When => ({ trigger_type: 'cron', cron_expr, end_ts: -1 })
const everyDays = (self_value: number, hour: number, minute: number): When => ({
  trigger_type: 'selfd',
  cron_expr: { self_type: '每隔天数', self_value, hour, minute },
  end_ts: -1,
})

/** What the owner of two cats doesn't want to forget. One of it is due, or soon will be. */
export function fillReminders(
  context: Pick<Context, 'db' | 'now'>,
  owner: number,
  [pudding, ricecake]: [pudding: number, ricecake: number],
) {
  const add = (petid: number, target: RemindTarget, when: When, notes = '') =>
    addReminder(context, owner, { petid, target, notes, timezone: 'Asia/Shanghai', ...when })
  const inDays = (days: number, hour: number, minute: number) =>
    once(atClock(context.now / 1000 + days * 24 * 3600, hour, minute))

  add(pudding, { edit_fc: 'cleaning_care', cleaning_care_type_list: { 洗耳朵: '' } }, inDays(0, 9, 0))
  add(ricecake, { edit_fc: 'eat_msg' }, cron('30 18 * * *'), '冻干先用温水泡软')
  add(pudding, { edit_fc: 'health' }, everyDays(2, 20, 30), '化毛膏，挤2厘米')
  add(ricecake, { edit_fc: 'cleaning_disinf', cleaning_disinf_type_list: { 换猫砂: '' } }, cron('0 10 * * 0'))
  add(ricecake, { edit_fc: 'vaccinum' }, inDays(9, 10, 30), '猫三联第三针，带疫苗本')
  add(pudding, { edit_fc: 'quchong', irtype_list: ['内驱'] }, cron('0 20 15 * *'))
}
