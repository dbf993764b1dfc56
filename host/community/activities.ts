/*
 * Lists activities and signs accounts up for them. Reading goes through find, which adds to a
 * stored row how many come and whether the caller is among them, and shown turns that row into
 * what the app gets. Signing up takes the same row through one, holds it against the clock and the
 * limit, and then writes a guest that the next find counts. Activities themselves are neither
 * added nor changed here.
 */
import { SIGN_UP, type activities, type Activity } from '../../api/activities'
import { Refusal, type Context, type Handlers } from '../core/context'

export const activityTables = `
CREATE TABLE IF NOT EXISTS activity (
  id INTEGER PRIMARY KEY,
  activity_type TEXT NOT NULL,
  -- Seconds since 1970; 0 without one.
  start_ts INTEGER NOT NULL,
  end_ts INTEGER NOT NULL,
  -- 0 without a limit.
  limit_user INTEGER NOT NULL,
  -- How many come who signed up elsewhere.
  others INTEGER NOT NULL,
  title TEXT NOT NULL,
  text TEXT NOT NULL,
  -- JSON: the paths of pictures.
  pictures TEXT NOT NULL,
  -- The path of a page of the host's own, or of the app's. Empty without one.
  web_page TEXT NOT NULL,
  app_page TEXT NOT NULL
) STRICT;
CREATE TABLE IF NOT EXISTS activity_guest (
  activity_id INTEGER NOT NULL REFERENCES activity ON DELETE CASCADE,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  PRIMARY KEY (activity_id, account_id)
) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS activity_guest_account ON activity_guest (account_id);
`

interface Row extends Pick<Activity, 'activity_type' | 'start_ts' | 'end_ts' | 'limit_user' | 'is_signed_up'> {
  id: number
  guests: number
  title: string
  text: string
  pictures: string
  web_page: string
  app_page: string
}

/** `which` is SQL of ours. */
const find = ({ db, user }: Context, which: string, ...values: string[]) =>
  db.all<Row>(
    `SELECT activity.*, others + (SELECT count(*) FROM activity_guest WHERE activity_id = id) AS guests,
       EXISTS (SELECT 1 FROM activity_guest WHERE activity_id = id AND account_id = ?1) AS is_signed_up
     FROM activity WHERE ${which} ORDER BY id`,
    user.accountId,
    ...values,
  )

/**
 * The id is bound as ?2 because find keeps ?1 for the caller. Where no row matches it throws, so
 * callers need no check of their own.
 */
function one(context: Context, id: string) {
  const [found] = find(context, 'id = ?2', id)
  if (!found) throw new Refusal('活动不存在或已下线', 404)
  return found
}

/**
 * An empty web_page stays empty instead of turning into the bare origin.
 */
const shown = ({ address, origin }: Context, row: Row): Activity => ({
  adv_id: String(row.id),
  activity_type: row.activity_type,
  start_ts: row.start_ts,
  end_ts: row.end_ts,
  sign_up_user: row.guests,
  limit_user: row.limit_user,
  is_signed_up: row.is_signed_up,
  activity_datas: {
    activity_title: row.title,
    activity_text: row.text,
    activity_image_list: (JSON.parse(row.pictures) as string[]).map(address),
    activity_video_list: [],
    activity_url: row.web_page && origin + row.web_page,
    activity_local_path: row.app_page,
  },
})

export const activityHandlers: Handlers<typeof activities> = {
  '/activity/get_activities': (_, context) => ({
    activities: find(context, 'true').map(row => shown(context, row)),
  }),

  '/activity/get_activity_details': ({ adv_id }, context) => shown(context, one(context, adv_id)),

  '/activity/sign_up_activity'({ adv_id }, context) {
    const { id, activity_type, start_ts, end_ts, limit_user, guests, is_signed_up } = one(context, adv_id)
    // Stands before the other checks: whoever is in gets the same answer again, even once the
    // activity is full or over, and the insert below doesn't run into the primary key.
    if (is_signed_up) return {}
    if (activity_type !== SIGN_UP) throw new Refusal('该活动无需报名')
    // now is in milliseconds, the columns are in seconds. The very moments of start and end still
    // count as open.
    if (context.now < start_ts * 1000) throw new Refusal('活动尚未开始')
    if (end_ts && context.now > end_ts * 1000) throw new Refusal('报名已截止')
    // guests includes others. With a limit of 20 and 15 from elsewhere, the fifth account finds 19
    // and gets in, the sixth finds 20 and is refused.
    if (limit_user && guests >= limit_user) throw new Refusal('名额已满')
    context.db.run('INSERT INTO activity_guest VALUES (?, ?)', id, context.user.accountId)
    return {}
  },
}
