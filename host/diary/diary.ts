/*
 * Answers the diary's reading calls. Nearly all of them end in `read`, which checks the pet, turns
 * the asked days into bounds, has `readPage` fetch the records and hands them to the converter of
 * their kind. The handlers differ mainly in the kind and in the name under which the cursor
 * arrives. The monthly overview goes to `recordedDays` instead.
 */
import { RecordKind, type Blocks, type diary } from '../../api/diary'
import { Refusal, type Context, type Handlers } from '../core/context'
import { ownPet } from '../pets'
import { dayAfter, timeIn } from '../core/time'
import { blocks } from './blocks'
import { recordedDays } from './days'
import { isDated, readPage } from './records'

interface Range {
  petid: number
  start_date: string
  end_date: string
  timezone?: string
}

/** One page of a kind. `cursor` is the time or day at which the page before ended, or -1. */
function read<K extends RecordKind>(
  context: Context,
  kind: K,
  { petid, start_date, end_date, timezone }: Range,
  cursor = -1,
  name?: string,
): Blocks[K] {
  ownPet(context, petid)
  // Days are YYYYMMDD text of equal length, so comparing them as text puts them in the order of
  // time.
  if (start_date > end_date) throw new Refusal('开始日期不能晚于结束日期')
  const time = timeIn(timezone, context.time)
  // The upper bound is exclusive. For dated kinds it is the day's number plus one: 20260531 gives
  // 20260532, which is no day but still lies above the last one and below 20260601. Timed kinds
  // end where the next day starts in the chosen zone.
  const [from, end] = isDated(kind)
    ? [Number(start_date), Number(end_date) + 1]
    : [time.start(start_date) / 1000, time.start(dayAfter(end_date)) / 1000]
  // A cursor later than the range cannot widen it.
  const before = cursor === -1 ? end : Math.min(cursor, end)
  return blocks[kind](readPage(context.db, { petid, kind, from, before, name }), context.address)
}

export const diaryHandlers: Handlers<typeof diary> = {
  '/daily_data/get_date_msg'({ search_params, ...range }, context) {
    // Naming no kind means all of them.
    const asked = RecordKind.options.filter(kind => search_params[kind])
    return Object.fromEntries(
      (asked.length ? asked : RecordKind.options).map(kind => {
        const place = search_params[kind]
        // Takes whichever cursor name was sent. If none was, undefined lets `read` fall back on
        // -1.
        return [kind, read(context, kind, range, place?.last_record_ts ?? place?.last_time_ts ?? place?.last_dateymd)]
      }),
    )
  },
  '/daily_data/check_record_data_sqlserver'({ petid, date, last_date, timezone }, context) {
    // `recordedDays` does not check whose pet it is, so this has to come first.
    ownPet(context, petid)
    const host = { db: context.db, time: timeIn(timezone, context.time) }
    // "2026-05" becomes "202605". Without a date the newest month with records before `last_date`
    // is taken.
    return recordedDays(host, petid, date?.replace('-', ''), last_date)
  },

  '/daily_data/get_date_single_basic_type_msg': (body, context) =>
    read(context, body.input_type, body, body.last_record_ts),
  '/daily_data/get_date_single_eat_and_drink': (body, context) =>
    read(context, body.input_type, body, body.last_record_ts),
  '/daily_data/get_date_quchong': (body, context) =>
    read(context, 'insectrepellent', body, body.last_dateymd, body.irtype_key),
  '/daily_data/get_date_vaccinum': (body, context) =>
    read(context, 'vaccinum', body, body.last_dateymd, body.irtype_key),
  '/daily_data/get_date_playplay': (body, context) => read(context, 'playplay', body, body.last_time_ts),
  '/daily_data/get_date_goto_hospital': (body, context) => read(context, 'treatment', body, body.last_time_ts),
  '/daily_data/get_pupuniao_daily': (body, context) => read(context, 'pupuniao', body, body.last_time_ts),
  '/daily_data/get_cleaning_care': (body, context) => read(context, 'cleaningcare', body, body.last_dateymd),
  '/daily_data/get_cleaning_disinf': (body, context) => read(context, 'cleaningdisinf', body, body.last_dateymd),
  '/daily_data/get_weight_record': (body, context) => read(context, 'weight', body, body.last_record_ts),
}
