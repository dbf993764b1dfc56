import type { account } from '../../api/account'
import { Refusal, type Context, type Handlers } from '../core/context'
import { endSession, endSessions, openSession } from '../core/sessions'
import { accountById, noteOrigin, signIn, type Account } from './accounts'
import { invitationHandlers } from './invitations'
import { linkHandlers, signInByPhone } from './links'
import { inTurn, opens, seal } from './password'
import { profileHandlers } from './profile'

/** Requests on their way may still carry the credential that asked for the change. */
const MOMENT = 5 * 60_000

const DELETED_AFTER = 7 * 24 * 60 * 60_000

/** The account whose password this is. Guessing ends soon. */
async function knownBy(found: Account | undefined, typed: string, password: string, { secrets, now, from }: Context) {
  const key = found ? `${found.id}` : `?${typed}`
  const here = `${from} ${key}`
  const fits = await inTurn(from, () => {
    // Counted before the slow hash, so that many guesses at once are many guesses.
    if (secrets.wrongPasswords.take(here, now) || secrets.allPasswords.take(key, now))
      throw new Refusal('密码错误次数过多，请稍后再试或使用验证码登录', 429)
    return opens(password, found?.password)
  })
  if (!found || !fits) throw new Refusal('账号或密码错误')
  secrets.wrongPasswords.forget(here)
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

export const accountHandlers: Handlers<typeof account> = {
  ...linkHandlers,
  ...profileHandlers,
  ...invitationHandlers,

  '/account_sys/phonenumber_sendcode'({ phonenumber }, { secrets, from, now, say }) {
    const code = secrets.codes.send(phonenumber, from, now)
    say(`${phonenumber} 的验证码：${code}`)
    return {}
  },

  '/account_sys/verify_phonenumber_vercode'({ phonenumber, ver_code }, { secrets, from, now }) {
    secrets.codes.check(phonenumber, ver_code, from, now)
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

  '/account_sys/get_token_code': (_, { user, secrets, now }) => ({
    token_code: secrets.entryCodes.issue(user.accountId, now),
  }),

  '/account_sys/open_by_token_code'({ token_code }, { db, now, secrets, session }) {
    const accountId = secrets.entryCodes.use(token_code, now)
    if (!accountId) throw new Refusal('社区登录已过期，请重新进入')
    const { phonenumber } = accountById(db, accountId)
    const token = session?.accountId === accountId ? session.token : openSession(db, now, accountId)
    return { token, phonenumber }
  },

  async '/account_sys/findback_pwd'({ phonenumber, verify_success_token, new_password }, context) {
    expectProof(context, phonenumber, verify_success_token)
    const found = find(context, { phonenumber })
    if (!found) throw new Refusal('该手机号尚未注册')
    const password = await seal(new_password, context.from)
    context.db.run('UPDATE account SET password = ? WHERE id = ?', password, found.id)
    endSessions(context.db, found.id)
    context.secrets.wrongPasswords.forget(`${context.from} ${found.id}`)
    context.secrets.allPasswords.forget(`${found.id}`)
    return {}
  },

  async '/account_sys/set_pwd'({ password }, { db, user, from }) {
    const { changes } = db.run(
      'UPDATE account SET password = ? WHERE id = ? AND password IS NULL',
      await seal(password, from),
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
    const sealed = await seal(new_password, context.from)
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
}
