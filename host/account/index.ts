import type { account } from '../../api/account'
import { Refusal, type Context, type Handlers } from '../context'
import type { Database } from '../database'
import { sendMail } from '../mail'
import { endSession, endSessions } from '../sessions'
import { accountById, noteOrigin, signIn, type Account } from './accounts'
import { linkHandlers, signInByPhone } from './links'
import { expectRoom, opens, seal } from './password'
import { profileHandlers } from './profile'

/** Requests on their way may still carry the credential that asked for the change. */
const MOMENT = 5 * 60_000

const DELETED_AFTER = 7 * 24 * 60 * 60_000

/** The account whose password this is. Guessing ends soon. */
async function knownBy(found: Account | undefined, typed: string, password: string, { secrets, now }: Context) {
  expectRoom()
  const key = found ? `${found.id}` : `?${typed}`
  // Counted before the slow hash, so that many guesses at once are many guesses.
  if (secrets.wrongPasswords.take(key, now)) throw new Refusal('密码错误次数过多，请稍后再试或使用验证码登录', 429)
  const fits = await opens(password, found?.password)
  if (!found || !fits) throw new Refusal('账号或密码错误')
  secrets.wrongPasswords.forget(key)
  return found
}

function find({ db }: Context, { phonenumber = '', account = '' }: { phonenumber?: string; account?: string }) {
  if (!phonenumber && !account) throw new Refusal('请输入手机号或账号')
  return db.get<Account>(
    `SELECT * FROM account WHERE (?1 = '' OR phonenumber = ?1) AND (?2 = '' OR name = ?2)`,
    phonenumber,
    account,
  )
}

/** The phone number was shown to be theirs a moment ago. */
function expectProof({ secrets, now }: Context, phonenumber: string, ticket: string) {
  if (secrets.tickets.use(ticket, now) !== `phone:${phonenumber}`) throw new Refusal('验证已过期，请重新获取验证码')
}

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

export const accountHandlers: Handlers<typeof account> = {
  ...linkHandlers,
  ...profileHandlers,

  '/account_sys/phonenumber_sendcode'({ phonenumber }, { secrets, now, say }) {
    const code = secrets.codes.send(phonenumber, now)
    say(`${phonenumber} 的验证码：${code}`)
    return {}
  },

  '/account_sys/verify_phonenumber_vercode'({ phonenumber, ver_code }, { secrets, now }) {
    secrets.codes.check(phonenumber, ver_code, now)
    return { verify_success_token: secrets.tickets.issue(`phone:${phonenumber}`, now) }
  },

  '/account_sys/regist_login_account'({ phonenumber, verify_success_token, tmp_apple_token, ...origin }, context) {
    expectProof(context, phonenumber, verify_success_token)
    return signInByPhone(context, phonenumber, tmp_apple_token, origin)
  },

  async '/account_sys/app/get_token'({ password, channel_code, ...who }, context) {
    const found = await knownBy(find(context, who), who.phonenumber || who.account!, password, context)
    return signIn(context, found, { channel_code })
  },

  async '/account_sys/findback_pwd'({ phonenumber, verify_success_token, new_password }, context) {
    expectProof(context, phonenumber, verify_success_token)
    const found = find(context, { phonenumber })
    if (!found) throw new Refusal('该手机号尚未注册')
    const password = await seal(new_password)
    context.db.run('UPDATE account SET password = ? WHERE id = ?', password, found.id)
    endSessions(context.db, found.id)
    context.secrets.wrongPasswords.forget(`${found.id}`)
    return {}
  },

  async '/account_sys/set_pwd'({ password }, { db, user }) {
    const { changes } = db.run(
      'UPDATE account SET password = ? WHERE id = ? AND password IS NULL',
      await seal(password),
      user.accountId,
    )
    if (!changes) throw new Refusal('已经设置过密码，请使用修改密码')
    return {}
  },

  async '/account_sys/edit_pwd'({ password, new_password, ...who }, context) {
    const { db, now, session } = context
    // Whoever names nobody means the account they are signed in to.
    const named = who.phonenumber || who.account
    const asked = named ? find(context, who) : accountById(db, context.user.accountId)
    const found = await knownBy(asked, named || '', password, context).catch(error => {
      throw named || !(error instanceof Refusal) || error.code === 429 ? error : new Refusal('旧密码错误')
    })
    if (password === new_password) throw new Refusal('新密码不能与旧密码相同')
    const sealed = await seal(new_password)
    // Only over the password that was just checked: somebody else may have changed it meanwhile.
    const { changes } = db.run(
      'UPDATE account SET password = ? WHERE id = ? AND password = ?',
      sealed,
      found.id,
      found.password,
    )
    if (!changes) throw new Refusal('密码刚刚被修改过，请重新登录')
    endSessions(db, found.id, session?.token)
    if (session?.accountId === found.id) endSession(db, session.token, now + MOMENT)
    return {}
  },

  async '/account_sys/del_account_record'({ password }, context) {
    const { db, now, user, time } = context
    const me = accountById(db, user.accountId)
    if (!me.password) throw new Refusal('请先设置密码，再注销账号')
    await knownBy(me, '', password, context).catch(error => {
      throw error instanceof Refusal && error.code !== 429 ? new Refusal('密码错误') : error
    })
    const due = now + DELETED_AFTER
    db.run('INSERT OR IGNORE INTO deletion VALUES (?, ?)', me.id, due)
    endSessions(db, me.id, user.token)
    endSession(db, user.token, now + MOMENT)
    const day = time.day(due)
    return {
      msg: `<p>您的账号和全部记录将在 <strong>${Number(day.slice(4, 6))}月${Number(day.slice(6))}日</strong> 删除，删除后无法恢复。</p><p>改变主意的话，在那之前重新登录，就会自动取消注销。</p>`,
    }
  },

  // Of whoever asks, whatever number the body holds.
  '/account_sys/channel_review'({ channel_code }, { db, user }) {
    noteOrigin(db, user.accountId, { channel_code })
    return {}
  },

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
}
