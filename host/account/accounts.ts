import { randomInt } from 'node:crypto'
import type { Refreshed } from '../../api/account'
import type { Context } from '../core/context'
import type { Database } from '../core/database'
import { filesIn } from '../core/files'
import { openSession } from '../core/sessions'
import { sendMail } from '../mail'

export const accountTables = `
CREATE TABLE IF NOT EXISTS account (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  phonenumber TEXT NOT NULL UNIQUE,
  -- Another name to sign in by.
  name TEXT UNIQUE,
  password TEXT,
  nickname TEXT NOT NULL DEFAULT '',
  gender INTEGER NOT NULL DEFAULT 0,
  avatar TEXT NOT NULL DEFAULT '',
  unique_random_id TEXT NOT NULL UNIQUE,
  invite_code TEXT NOT NULL UNIQUE,
  invited_by INTEGER REFERENCES account ON DELETE SET NULL,
  channel_code TEXT,
  click_id TEXT,
  created_at INTEGER NOT NULL
) STRICT;
-- Other ways in: an Apple ID or a WeChat user.
CREATE TABLE IF NOT EXISTS account_link (
  subject TEXT PRIMARY KEY,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE
) STRICT;
CREATE TABLE IF NOT EXISTS active_day (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  dateymd TEXT NOT NULL,
  PRIMARY KEY (account_id, dateymd)
) STRICT;
CREATE TABLE IF NOT EXISTS device (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  device_type TEXT NOT NULL,
  dev_version TEXT NOT NULL,
  seen_at INTEGER NOT NULL,
  PRIMARY KEY (account_id, device_type, dev_version)
) STRICT;
-- Where a push message goes: a phone belongs to whoever signed in there last.
CREATE TABLE IF NOT EXISTS push_client (
  push_clientid TEXT PRIMARY KEY,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE
) STRICT;
-- Accounts that their owners want deleted. Whoever signs in before the time is up stays.
CREATE TABLE IF NOT EXISTS deletion (
  account_id INTEGER PRIMARY KEY REFERENCES account ON DELETE CASCADE,
  due_at INTEGER NOT NULL
) STRICT;
CREATE TABLE IF NOT EXISTS nickname_change (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  changed_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS nickname_change_account ON nickname_change (account_id);
`

export interface Account {
  id: number
  phonenumber: string
  password: string | null
  nickname: string
  gender: number
  avatar: string
  unique_random_id: string
  invite_code: string
  invited_by: number | null
}

// Without the signs that are taken for one another.
const letters = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'
const word = (length: number, from = letters) => Array.from({ length }, () => from[randomInt(from.length)]).join('')

/** Deletes, with all that is theirs, the accounts whose time is up. Files go that nobody else has, too. */
export function deleteDueAccounts(db: Database, now: number, discard: (files: Iterable<string>) => void) {
  if (!db.get('SELECT 1 FROM deletion WHERE due_at <= ?', now)) return
  db.transaction(() => {
    const files = filesIn(db)
    db.run('DELETE FROM account WHERE id IN (SELECT account_id FROM deletion WHERE due_at <= ?)', now)
    for (const file of filesIn(db)) files.delete(file)
    // Before the end, so that a host which is cut off here does it again.
    discard(files)
  })
}

const welcome = {
  sender: 'Tabiro',
  title: '欢迎来到 Tabiro',
  content:
    '从今天起，毛孩子的一日三餐、喝水、玩耍和体重都有地方记了。\n点首页的卡片就能开始，记错了也可以随时修改。\n这点猫饼是见面礼，请收下，喵～',
  coins: 50,
}

/** The account of a phone number. When there is none it is created, and finds a letter of welcome. */
export function accountOf(db: Database, now: number, phonenumber: string) {
  const { changes, id } = db.run(
    `INSERT INTO account (phonenumber, unique_random_id, invite_code, created_at) VALUES (?, ?, ?, ?)
     ON CONFLICT (phonenumber) DO NOTHING`,
    phonenumber,
    word(10, '0123456789'),
    word(8),
    now,
  )
  if (changes) sendMail(db, now, id, welcome)
  return db.get<Account>('SELECT * FROM account WHERE phonenumber = ?', phonenumber)!
}

export const accountById = (db: Database, id: number) => db.get<Account>('SELECT * FROM account WHERE id = ?', id)!

/** How somebody came to the app. */
export interface Origin {
  channel_code?: string
  click_id?: string
}

/** The first origin that is known stays. */
export function noteOrigin(db: Database, accountId: number, { channel_code, click_id }: Origin) {
  db.run(
    'UPDATE account SET channel_code = coalesce(channel_code, ?), click_id = coalesce(click_id, ?) WHERE id = ?',
    channel_code || null,
    click_id || null,
    accountId,
  )
}

export function signIn({ db, now }: Context, account: Account, origin: Origin = {}): Refreshed {
  noteOrigin(db, account.id, origin)
  const stays = db.run('DELETE FROM deletion WHERE account_id = ?', account.id).changes > 0
  return {
    token: openSession(db, now, account.id),
    has_pwd: account.password ? 1 : 0,
    ...(stays && { clear_del_acc_record: 1 }),
  }
}
