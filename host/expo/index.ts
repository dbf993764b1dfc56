import { randomInt } from 'node:crypto'
import type { expo, OfficialColour, StampColour } from '../../api/expo'
import { accountOf } from '../account/accounts'
import { Refusal, type Context, type Handlers } from '../core/context'
import type { Database } from '../core/database'
import type { Register } from '../core/plainPages'
import { qrPicture } from './qr'

export const expoTables = `
-- Who stands at the fair, and under which colour.
CREATE TABLE IF NOT EXISTS expo_official (
  account_id INTEGER PRIMARY KEY REFERENCES account ON DELETE CASCADE,
  colour TEXT NOT NULL
) STRICT;
-- One row: how many last gifts were brought, and where yellow stands.
CREATE TABLE IF NOT EXISTS expo_stand (
  id INTEGER PRIMARY KEY CHECK (id = 1),
  gifts INTEGER NOT NULL,
  position TEXT NOT NULL DEFAULT ''
) STRICT;
CREATE TABLE IF NOT EXISTS expo_visitor (
  account_id INTEGER PRIMARY KEY REFERENCES account ON DELETE CASCADE,
  code TEXT NOT NULL UNIQUE,
  -- When the last gift was given.
  used_at INTEGER
) STRICT;
CREATE TABLE IF NOT EXISTS expo_stamp (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  colour TEXT NOT NULL,
  official_id INTEGER REFERENCES account ON DELETE SET NULL,
  stamped_at INTEGER NOT NULL,
  -- The visitor's first, which comes with a gift.
  is_first INTEGER NOT NULL,
  PRIMARY KEY (account_id, colour)
) STRICT, WITHOUT ROWID;
`

const stampColours: readonly string[] = ['蓝色', '绿色', '红色'] satisfies StampColour[]
const GIVES_LAST: OfficialColour = '黄色'

/** The staff of the fair in the first household, who sign in with a code. */
const officials: Record<string, OfficialColour> = {
  13700137001: '蓝色',
  13700137002: '绿色',
  13700137003: '红色',
  13700137004: '黄色',
}

export function openExpo(db: Database, now: number) {
  db.run('INSERT INTO expo_stand (id, gifts) VALUES (1, 126)')
  for (const [phonenumber, colour] of Object.entries(officials))
    db.run('INSERT INTO expo_official VALUES (?, ?)', accountOf(db, now, phonenumber).id, colour)
}

const stand = (db: Database) =>
  db.get<{ gifts: number; position: string }>('SELECT gifts, position FROM expo_stand') ?? { gifts: 0, position: '' }

const giftsLeft = (db: Database) =>
  stand(db).gifts - db.get<{ given: number }>('SELECT count(used_at) AS given FROM expo_visitor')!.given

interface Stamp {
  colour: StampColour
  stamped_at: number
}
const stampsOf = (db: Database, visitor: number) =>
  db.all<Stamp>('SELECT colour, stamped_at FROM expo_stamp WHERE account_id = ? ORDER BY stamped_at', visitor)

function official({ db, user }: Pick<Context, 'db' | 'user'>) {
  const found = db.get<{ colour: OfficialColour }>(
    'SELECT colour FROM expo_official WHERE account_id = ?',
    user.accountId,
  )
  if (!found) throw new Refusal('非官方工作人员，不能使用盖章台', 8100004)
  return found.colour
}

function visitorOf(db: Database, code: string) {
  const found = db.get<{ account_id: number; used_at: number | null }>(
    'SELECT account_id, used_at FROM expo_visitor WHERE code = ?',
    code,
  )
  return found ?? refuse('没有找到这位访客，请核对二维码')
}

function refuse(text: string): never {
  throw new Refusal(text)
}

export const expoHandlers: Handlers<typeof expo> = {
  '/ad/temp_ad/gen_qrcode'(_, { db, user }) {
    const code = String(randomInt(1e11, 1e12))
    const { changes } = db.run(
      'INSERT OR IGNORE INTO expo_visitor (account_id, code) VALUES (?, ?)',
      user.accountId,
      code,
    )
    if (!changes) throw new Refusal('二维码已成功生成过', 8100002)
    return {}
  },

  '/ad/temp_ad/get_qrcode'(_, { db, user, origin }) {
    const visitor = db.get<{ code: string; used_at: number | null }>(
      'SELECT code, used_at FROM expo_visitor WHERE account_id = ?',
      user.accountId,
    )
    const stamps = stampsOf(db, user.accountId)
    return {
      qrcode_url: visitor ? `${origin}/cdn/expo/${visitor.code}.png` : '',
      collect: Object.fromEntries(stamps.map(({ colour, stamped_at }) => [colour, stamped_at])),
      collect_used_ts: visitor?.used_at ?? -1,
      base_used_ts: stamps[0]?.stamped_at ?? -1,
      position: stamps.length === stampColours.length && !visitor?.used_at ? stand(db).position : '',
    }
  },

  '/ad/temp_ad/gf_get_color_count'(_, context) {
    const color = official(context)
    const { db, user } = context
    const { count } = db.get<{ count: number }>(
      'SELECT count(*) AS count FROM expo_stamp WHERE official_id = ? AND is_first = 1',
      user.accountId,
    )!
    return { color, count, position: stand(db).position }
  },

  '/ad/temp_ad/gf_scan_qrcode'({ qrcode }, context) {
    const { db, now, user } = context
    return db.transaction(() => {
      const colour = official(context)
      if (!stampColours.includes(colour)) refuse('只有蓝、绿、红色工作人员可以盖章')
      const visitor = visitorOf(db, qrcode).account_id
      const before = stampsOf(db, visitor)
      if (before.some(stamp => stamp.colour === colour)) return { get_basic_gift: 0, msg: `${colour}印章已经盖过了` }
      const first = before.length ? 0 : 1
      db.run('INSERT INTO expo_stamp VALUES (?, ?, ?, ?, ?)', visitor, colour, user.accountId, now, first)
      return { get_basic_gift: first, msg: first ? '第一枚印章，请送出见面礼' : '盖章成功' }
    })
  },

  '/ad/temp_ad/gf_scan_qrcode_finalgift'({ qrcode }, context) {
    const { db, now } = context
    return db.transaction(() => {
      if (official(context) !== GIVES_LAST) refuse('只有黄色工作人员可以结算终极奖励')
      const { account_id, used_at } = visitorOf(db, qrcode)
      if (used_at) refuse('这位访客已经领过终极奖励')
      const missing = stampColours.length - stampsOf(db, account_id).length
      if (missing) refuse(`还差${missing}枚印章，集齐后再来`)
      if (giftsLeft(db) <= 0) refuse('终极奖励已经送完了')
      db.run('UPDATE expo_visitor SET used_at = ? WHERE account_id = ?', now, account_id)
      return { get_final_gift: 1, msg: '请送出终极奖励' }
    })
  },

  '/ad/temp_ad/get_final_gift_left': (_, { db }) => ({ left_count: Math.max(0, giftsLeft(db)) }),

  '/ad/temp_ad/update_finalcolor_position'({ position }, context) {
    if (official(context) !== GIVES_LAST) refuse('只有黄色工作人员可以更改位置')
    context.db.run('UPDATE expo_stand SET position = ?', position)
    return {}
  },
}

/** Draws any code; whose it is stays with the host. */
export const expoPictures: Register = server => {
  server.get<{ Params: { code: string } }>('/cdn/expo/:code(^\\d{8,20}).png', async (request, reply) =>
    reply
      .type('image/png')
      .header('cache-control', 'max-age=31536000, immutable')
      .send(await qrPicture(request.params.code)),
  )
}
