import type { ChatEntry, ConsultationConv, Content } from '../../api/assistant'
import { Refusal, type Context } from '../core/context'
import { before, LIMIT, pageOf } from '../core/paging'

export const consultationTables = `
CREATE TABLE IF NOT EXISTS consultation (
  conv_id INTEGER PRIMARY KEY AUTOINCREMENT,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  family_id INTEGER NOT NULL DEFAULT 0,
  name TEXT NOT NULL,
  petid INTEGER NOT NULL,
  petname TEXT NOT NULL,
  hp_start_date TEXT NOT NULL,
  hp_end_date TEXT NOT NULL,
  created_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS consultation_account ON consultation (account_id, family_id);
CREATE TABLE IF NOT EXISTS consultation_message (
  message_id INTEGER PRIMARY KEY AUTOINCREMENT,
  conv_id INTEGER NOT NULL REFERENCES consultation ON DELETE CASCADE,
  role TEXT NOT NULL,
  content TEXT NOT NULL,
  cut INTEGER NOT NULL DEFAULT 0,
  entry_id TEXT
) STRICT;
CREATE INDEX IF NOT EXISTS consultation_message_conv ON consultation_message (conv_id);
`

type Row = Omit<ConsultationConv['refer_msg'], 'petid'> & {
  conv_id: number
  name: string
  petid: number
  created_at: number
}

const place = ({ user }: Context) => [user.accountId, user.familyId ?? 0] as const

export function findConsultation(context: Context, id: string) {
  const found = context.db.get<Row>(
    'SELECT * FROM consultation WHERE account_id = ? AND family_id = ? AND conv_id = ?',
    ...place(context),
    id,
  )
  if (!found) throw new Refusal('问诊记录不存在或已被删除', 404)
  return found
}

/** Opens one about a pet, named after its first question; answers its id. */
export const openConsultation = (
  context: Context,
  { name, petid, petname, hp_start_date, hp_end_date }: Omit<Row, 'conv_id' | 'created_at'>,
) =>
  context.db.run(
    `INSERT INTO consultation (account_id, family_id, name, petid, petname, hp_start_date, hp_end_date, created_at)
     VALUES (?, ?, ?, ?, ?, ?, ?, ?)`,
    ...place(context),
    name,
    petid,
    petname,
    hp_start_date,
    hp_end_date,
    Math.floor(context.now / 1000),
  ).id

/** An answer may have been cut off. */
/** Takes a question back that is sent again, with whatever was answered. Answers the consultation in which it stood. */
export function withdrawMessage(context: Context, entry_id = '') {
  const found = context.db.get<{ conv_id: number; message_id: number }>(
    `SELECT conv_id, message_id FROM consultation_message JOIN consultation USING (conv_id)
     WHERE account_id = ? AND family_id = ? AND entry_id = ?`,
    ...place(context),
    entry_id,
  )
  if (!found) return
  const { conv_id, message_id } = found
  context.db.run('DELETE FROM consultation_message WHERE conv_id = ? AND message_id >= ?', conv_id, message_id)
  return String(conv_id)
}

/** It wasn't taken back meanwhile. */
export const isKept = ({ db }: Context, message: number) =>
  db.get('SELECT 1 FROM consultation_message WHERE message_id = ?', message) !== undefined

export const keepMessage = (
  { db }: Context,
  consultation: number,
  role: 'user' | 'assistant',
  content: Content,
  { cut = false, entry_id }: { cut?: boolean; entry_id?: string } = {},
) =>
  db.run(
    'INSERT INTO consultation_message (conv_id, role, content, cut, entry_id) VALUES (?, ?, ?, ?, ?)',
    consultation,
    role,
    JSON.stringify(content),
    Number(cut),
    entry_id ?? null,
  ).id

/** The one last spoken in comes first. */
export function readConsultations(context: Context, token?: string) {
  const rows = context.db.all<Row & { newest: number }>(
    `SELECT consultation.*, max(message_id) AS newest FROM consultation JOIN consultation_message USING (conv_id)
     WHERE account_id = ? AND family_id = ? GROUP BY conv_id HAVING newest < ? ORDER BY newest DESC LIMIT ${LIMIT}`,
    ...place(context),
    before(token),
  )
  const { shown, ...rest } = pageOf(rows, row => row.newest)
  const conv_list = shown.map(
    ({ conv_id, name, created_at, petid, petname, hp_start_date, hp_end_date }): ConsultationConv => ({
      conv_id: String(conv_id),
      conv_name: name,
      create_ts: created_at,
      refer_msg: { petid: String(petid), petname, hp_start_date, hp_end_date },
    }),
  )
  return { conv_list, ...rest }
}

export function readMessages(context: Context, id: string, token?: string) {
  const { conv_id } = findConsultation(context, id)
  const rows = context.db.all<{ message_id: number; role: 'user' | 'assistant'; content: string; cut: 0 | 1 }>(
    `SELECT message_id, role, content, cut FROM consultation_message WHERE conv_id = ? AND message_id < ?
     ORDER BY message_id DESC LIMIT ${LIMIT}`,
    conv_id,
    before(token),
  )
  const { shown, ...rest } = pageOf(rows, row => row.message_id)
  const before_contents = shown.map(({ role, content, cut }): ChatEntry => ({
    role,
    content: JSON.parse(content) as Content,
    ...(cut && { is_aborted: cut }),
  }))
  return { before_contents, ...rest }
}

export const removeConsultation = (context: Context, id: string) =>
  context.db.run('DELETE FROM consultation WHERE conv_id = ?', findConsultation(context, id).conv_id)
