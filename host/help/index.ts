import type { Advice, FeedbackRecord, help } from '../../api/help'
import type { Handlers } from '../core/context'
import { before, LIMIT, pageOf } from '../core/paging'
import { holdOne } from '../core/sendings'

export const helpTables = `
CREATE TABLE IF NOT EXISTS advice (
  adv_id INTEGER PRIMARY KEY AUTOINCREMENT,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  advice_text TEXT NOT NULL,
  -- Lists are JSON.
  pictures TEXT NOT NULL,
  videos TEXT NOT NULL,
  create_ts INTEGER NOT NULL,
  adv_tag TEXT NOT NULL DEFAULT '',
  redeem_code TEXT NOT NULL DEFAULT ''
) STRICT;
CREATE INDEX IF NOT EXISTS advice_account ON advice (account_id);
CREATE TABLE IF NOT EXISTS feedback (
  record_id INTEGER PRIMARY KEY AUTOINCREMENT,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  fb_content TEXT NOT NULL,
  pictures TEXT NOT NULL,
  create_time INTEGER NOT NULL,
  update_time INTEGER NOT NULL,
  engineer_reply TEXT NOT NULL DEFAULT '',
  status_tag INTEGER NOT NULL DEFAULT 0
) STRICT;
CREATE INDEX IF NOT EXISTS feedback_account ON feedback (account_id);
`

type AdviceRow = Omit<Advice, 'adv_id' | 'pic_url_list' | 'video_url_list'> & {
  adv_id: number
  pictures: string
  videos: string
}
type FeedbackRow = Omit<FeedbackRecord, 'pic_url_list'> & { pictures: string }

const seconds = (ms: number) => Math.floor(ms / 1000)
const list = (json: string, address: (path: string) => string) => (JSON.parse(json) as string[]).map(address)

export const helpHandlers: Handlers<typeof help> = {
  '/voveruzore_cat/assistant/feedback'(ticket, { db, user, now, path }) {
    const media = [ticket.pic_url_list, ticket.video_url_list].map(list => JSON.stringify(list.map(path))) as [
      string,
      string,
    ]
    const said = [ticket.advice_text, ...media] as const
    const add = 'INSERT INTO advice (account_id, create_ts, advice_text, pictures, videos) VALUES (?, ?, ?, ?, ?)'
    const change = 'UPDATE advice SET advice_text = ?, pictures = ?, videos = ? WHERE adv_id = ?'
    holdOne(db, user.accountId, ticket, {
      kind: 'advice',
      add: () => db.run(add, user.accountId, seconds(now), ...said).id,
      change: id => db.run(change, ...said, id).changes,
    })
    return {}
  },
  '/voveruzore_cat/assistant/get_u_advice'({ last_token }, { db, user, address }) {
    const rows = db.all<AdviceRow>(
      `SELECT adv_id, advice_text, pictures, videos, create_ts, adv_tag, redeem_code FROM advice
       WHERE account_id = ? AND adv_id < ? ORDER BY adv_id DESC LIMIT ${LIMIT}`,
      user.accountId,
      before(last_token),
    )
    const { shown, ...rest } = pageOf(rows, row => row.adv_id)
    const datas = shown.map(({ adv_id, pictures, videos, ...row }) => ({
      ...row,
      adv_id: String(adv_id),
      pic_url_list: list(pictures, address),
      video_url_list: list(videos, address),
    }))
    return { datas, ...rest }
  },
  '/voveruzore_cat/assistant/delete_adv'({ adv_id }, { db, user }) {
    db.run('DELETE FROM advice WHERE account_id = ? AND adv_id = ?', user.accountId, adv_id)
    return {}
  },

  async '/voveruzore_cat/assistant_cat_feedback_collect'({ fb_content }, { db, user, now, files, keep }) {
    const pictures = []
    for (const file of files) pictures.push(await keep('photos', file.path))
    db.run(
      'INSERT INTO feedback (account_id, fb_content, pictures, create_time, update_time) VALUES (?, ?, ?, ?, ?)',
      user.accountId,
      fb_content,
      JSON.stringify(pictures),
      seconds(now),
      seconds(now),
    )
    return {}
  },
  '/voveruzore_cat/get_feedback_record'({ last_record_id }, { db, user, address }) {
    const rows = db.all<FeedbackRow>(
      `SELECT record_id, fb_content, pictures, create_time, update_time, engineer_reply, status_tag FROM feedback
       WHERE account_id = ? AND record_id < ? ORDER BY record_id DESC LIMIT ${LIMIT}`,
      user.accountId,
      before(String(last_record_id)),
    )
    const recordlist = pageOf(rows, row => row.record_id).shown.map(({ pictures, ...row }) => ({
      ...row,
      pic_url_list: list(pictures, address),
    }))
    return { recordlist }
  },
}
