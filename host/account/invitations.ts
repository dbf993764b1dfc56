import type { account } from '../../api/account'
import { Refusal, type Handlers } from '../core/context'
import type { Database } from '../core/database'
import { sendMail } from '../mail'
import { accountById, type Account } from './accounts'

/** For entering a friend's code. */
const WELCOME = 300
/** For so many friends who entered one's own. The app shows the same. */
const inviteRewards = [
  { friends: 1, coins: 300 },
  { friends: 5, coins: 600 },
  { friends: 30, coins: 5000 },
]

const reward = (db: Database, now: number, accountId: number, coins: number, title: string, content: string) =>
  sendMail(db, now, accountId, { sender: 'Tabiro', title, content, coins })

/** Who brought whom to the app, and what both get for it. */
export const invitationHandlers = {
  '/account_sys/get_invitation_msg'(_, { db, user }) {
    return db.get<{ invite_code: string; used_count: number; used_invite_code: string }>(
      `SELECT invite_code,
         (SELECT count(*) FROM account WHERE invited_by = me.id) AS used_count,
         coalesce((SELECT invite_code FROM account WHERE id = me.invited_by), '') AS used_invite_code
       FROM account AS me WHERE id = ?`,
      user.accountId,
    )!
  },

  '/account_sys/sign_invite_code'({ invite_code }, { db, now, user }) {
    const me = accountById(db, user.accountId)
    const code = invite_code.trim().toUpperCase()
    if (me.invited_by) throw new Refusal('您已经填写过邀请码')
    if (code === me.invite_code) throw new Refusal('不能填写自己的邀请码')
    const friend = db.get<Account>('SELECT * FROM account WHERE invite_code = ?', code)
    if (!friend) throw new Refusal('邀请码不存在')
    db.transaction(() => {
      db.run('UPDATE account SET invited_by = ? WHERE id = ?', friend.id, me.id)
      reward(db, now, me.id, WELCOME, '好友邀请奖励', '感谢您填写好友的邀请码，这是送给您和毛孩子的见面礼。')
      const { count } = db.get<{ count: number }>(
        'SELECT count(*) AS count FROM account WHERE invited_by = ?',
        friend.id,
      )!
      const reached = inviteRewards.find(({ friends }) => friends === count)
      if (reached)
        reward(
          db,
          now,
          friend.id,
          reached.coins,
          '邀请好友奖励',
          `您已成功邀请${count}位好友，谢谢您把 Tabiro 介绍给他们。`,
        )
    })
    return {}
  },
} satisfies Partial<Handlers<typeof account>>
