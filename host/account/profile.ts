import type { account } from '../../api/account'
import { Refusal, type Handlers } from '../context'
import { renewSession } from '../sessions'
import { accountById } from './accounts'

/** The app's start, the profile and the session of whoever is signed in. */
export const profileHandlers = {
  '/basic_main/app/version': (_, { settings }) => ({
    app_version: settings.appVersion,
    must_update: settings.mustUpdate ? 1 : 0,
  }),

  '/basic_main/login/callback'(_, { db, now, time, user }) {
    db.run('INSERT OR IGNORE INTO active_day (account_id, dateymd) VALUES (?, ?)', user.accountId, time.day(now))
    return 'OK'
  },

  '/account_sys/get_basic_msg_of_user'(_, { db, user }) {
    const { nickname, gender, phonenumber, unique_random_id, avatar } = accountById(db, user.accountId)
    return { nickname, gender, phonenumber, unique_random_id, avatar }
  },

  '/account_sys/reg_basic_msg_of_user'({ nickname, gender }, { db, user }) {
    db.run(
      'UPDATE account SET nickname = coalesce(?, nickname), gender = coalesce(?, gender) WHERE id = ?',
      nickname ?? null,
      gender ?? null,
      user.accountId,
    )
    return {}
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
