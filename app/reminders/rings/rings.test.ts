/*
 * Checks which ring `ringFor` picks for rules by cron, by every few days and for a single time.
 * The cases lie on both sides of the point where three quarters of the way to the next ring have
 * passed.
 */
import { expect, test } from 'vitest'
import { ringFor, type Rule } from './rings'

const seconds = (text: string) => new Date(`2027-${text.replace(' ', 'T')}:00+08:00`).getTime() / 1000
const cron = (cron_expr: string): Rule => ({ trigger_type: 'cron', cron_expr, end_ts: -1, from: 0 })
const every = (self_value: number): Rule => ({
  trigger_type: 'selfd',
  cron_expr: { self_type: '每隔天数', self_value, hour: 20, minute: 0 },
  end_ts: -1,
  from: seconds('03-10 09:00'),
})
/**
 * Only `end_ts` counts here: there is just one ring, so it is picked at any distance.
 */
const once: Rule = { trigger_type: 'once', cron_expr: '', end_ts: seconds('03-10 20:00'), from: 0 }

// A daily ring at 20:00 has its border 6 hours before: at 13:59 the last ring is meant, at 14:00
// the next. With four days between rings the border is one day before, with 31 days 7.75.
test.each<[string, Rule, string, string]>([
  ['late', cron('0 20 * * *'), '03-10 23:00', '03-10 20:00'],
  ['after midnight', cron('0 20 * * *'), '03-11 00:20', '03-10 20:00'],
  ['the next morning', cron('0 20 * * *'), '03-11 13:59', '03-10 20:00'],
  ['early', cron('0 20 * * *'), '03-11 14:00', '03-11 20:00'],
  ['to the second', cron('0 20 * * *'), '03-11 20:00', '03-11 20:00'],
  ['early in a month', cron('0 20 15 * *'), '04-09 10:00', '04-15 20:00'],
  ['late in a month', cron('0 20 15 * *'), '04-01 10:00', '03-15 20:00'],
  ['early in four days', every(4), '03-13 21:00', '03-14 20:00'],
  ['late in four days', every(4), '03-12 21:00', '03-10 20:00'],
  ['for the only time', once, '03-01 09:00', '03-10 20:00'],
])('what is done %s belongs to its ring', (_, rule, at, ring) => {
  expect(ringFor(rule, seconds(at))).toBe(seconds(ring))
})

test('of which only the day is known belongs to the ring of that day, or to the one that is near', () => {
  // The moment is the last second of 10 March. The ring at 01:00 that day wins although the next
  // is only an hour away, because it isn't before `since`.
  const onDay = (rule: Rule) => ringFor(rule, seconds('03-11 00:00') - 1, seconds('03-10 00:00'))
  expect(onDay(cron('0 1 * * *'))).toBe(seconds('03-10 01:00'))
  expect(onDay(cron('0 20 11 * *'))).toBe(seconds('03-11 20:00'))
})
