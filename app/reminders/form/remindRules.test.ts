import { expect, test } from 'vitest'
import type { RemindTask } from '../../../api/reminders'
import { buildCronExpr, buildMonthlyCronExpr, buildSelfdCronExpr, formatScheduleText } from './remindRules'

const seconds = (text: string) => String(new Date(text).getTime() / 1000)

test.each<[string, Partial<RemindTask>]>([
  ['周六日 09:00', { cron_expr: buildCronExpr(9, 0, [7, 6, 7]) }],
  ['周一二三四五六日 20:30', { cron_expr: '30 20 * * *' }],
  ['周一 09:00', { cron_expr: '0 9 31 * 1' }],
  ['每月 1,15日 09:00', { cron_expr: buildMonthlyCronExpr(9, 0, [15, 1]) }],
  // What another host may write, or nobody can read.
  ['周一二三四五 09:00', { cron_expr: '0 9 *' }],
  ['周一 09:05', { cron_expr: '5 x * * 1' }],
  ['每周 09:00', { cron_expr: '0 9 * * 1-5' }],
  ['每隔 3 天 08:05', { trigger_type: 'selfd', cron_expr: JSON.stringify(buildSelfdCronExpr(3, 8, 5)) }],
  ['每隔1天（次日）07:00', { trigger_type: 'selfd', cron_expr: buildSelfdCronExpr(1, 7, 0) }],
  ['每隔 365 天 00:00', { trigger_type: 'selfd', cron_expr: buildSelfdCronExpr(500, 0, 0) }],
  ['每隔几天', { trigger_type: 'selfd', cron_expr: '每天' }],
  ['单次 2027-01-09 10:30', { trigger_type: 'once', end_ts: seconds('2027-01-09T10:30') }],
  ['单次 —', { trigger_type: 'once', end_ts: `${seconds('2027-01-09T10:30')}000` }],
])('a rule reads as "%s"', (text, rule) => {
  const task = { trigger_type: 'cron', cron_expr: '', end_ts: '-1', next_trigger_ts: 0, ...rule } as const
  expect(formatScheduleText(task)).toBe(text)
})
