import type { account } from '../../api/account'
import { changesIn } from '../core/changes'
import { Refusal, type Handlers } from '../core/context'
import type { Database } from '../core/database'
import { AVATAR_DAYS, avatarsLeft } from '../pets'
import { renewSession } from '../core/sessions'
import { accountById } from './accounts'

const NICKNAME_DAYS = 30
const NICKNAMES = 4

function nicknamesLeft(db: Database, now: number, accountId: number) {
  const since = now - NICKNAME_DAYS * 24 * 60 * 60_000
  const { changes } = db.get<{ changes: number }>(
    'SELECT count(*) AS changes FROM nickname_change WHERE account_id = ? AND changed_at > ?',
    accountId,
    since,
  )!
  return Math.max(0, NICKNAMES - changes)
}

/** The app's start, the profile and the session of whoever is signed in. */
export const profileHandlers = {
  '/basic_main/app/version': (_, { settings }) => ({
    app_version: settings.appVersion,
    must_update: settings.mustUpdate ? 1 : 0,
  }),

  '/basic_main/login/callback'(_, { db, now, ownTime: time, user }) {
    db.run('INSERT OR IGNORE INTO active_day (account_id, dateymd) VALUES (?, ?)', user.accountId, time.day(now))
    return 'OK'
  },

  '/basic_main/login/update_device_msg'({ device_type = '', dev_version = '' }, { db, now, user }) {
    db.run(
      `INSERT INTO device (account_id, device_type, dev_version, seen_at) VALUES (?, ?, ?, ?)
       ON CONFLICT DO UPDATE SET seen_at = excluded.seen_at`,
      user.accountId,
      device_type,
      dev_version,
      now,
    )
    return {}
  },

  '/account_sys/get_basic_msg_of_user'(_, { db, user }) {
    const { nickname, gender, phonenumber, unique_random_id, avatar } = accountById(db, user.accountId)
    return { nickname, gender, phonenumber, unique_random_id, avatar }
  },

  '/account_sys/reg_basic_msg_of_user'({ nickname: name, gender: sex, before }, { db, now, user }) {
    const { accountId } = user
    return db.transaction(() => {
      const held = accountById(db, accountId)
      const labels = { nickname: '昵称', gender: '性别' }
      const profile = { nickname: held.nickname, gender: held.gender }
      const { nickname, gender } = changesIn<typeof profile>(profile, { nickname: name, gender: sex }, before, labels)
      if (nickname !== undefined && nickname !== held.nickname) {
        if (!nicknamesLeft(db, now, accountId))
          throw new Refusal(`${NICKNAME_DAYS}天内只能修改${NICKNAMES}次昵称，请过几天再试`, 429)
        db.run('UPDATE account SET nickname = ? WHERE id = ?', nickname, accountId)
        db.run('INSERT INTO nickname_change VALUES (?, ?)', accountId, now)
      }
      if (gender !== undefined) db.run('UPDATE account SET gender = ? WHERE id = ?', gender, accountId)
      return {}
    })
  },

  '/account_sys/get_user_msg_update_edit'(_, { db, now, user }) {
    const nickname_edit = nicknamesLeft(db, now, user.accountId)
    const userpic_edit = avatarsLeft(db, now, user.accountId)
    const says = (days: number, left: number) =>
      left ? `近${days}天还可以修改${left}次` : `近${days}天的修改次数已用完`
    return {
      nickname_msg: says(NICKNAME_DAYS, nickname_edit),
      nickname_edit,
      userpic_msg: says(AVATAR_DAYS, userpic_edit),
      userpic_edit,
    }
  },

  '/account_sys/update_token_of_qy_pet'({ token }, { db, now, settings, user }) {
    if (token !== user.token) throw new Refusal('用户信息不一致', 403)
    const has_pwd = accountById(db, user.accountId).password ? 1 : 0
    if (!settings.rotateCredential) return { token, has_pwd }
    return { token: renewSession(db, now, user), has_pwd }
  },

  '/account_sys/store_unicloud_msg'({ push_clientid }, { db, user }) {
    db.run(
      'INSERT OR REPLACE INTO push_client (push_clientid, account_id) VALUES (?, ?)',
      push_clientid,
      user.accountId,
    )
    return {}
  },
} satisfies Partial<Handlers<typeof account>>
