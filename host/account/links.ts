import type { account } from '../../api/account'
import { Refusal, type Context, type Handlers } from '../core/context'
import { accountOf, signIn, type Account, type Origin } from './accounts'

/**
 * Outside services that know a person. The host has none of its own: where one isn't set up, its way in is closed.
 * Each answers nothing for a proof that it doesn't accept.
 */
export interface Witnesses {
  /** The phone number behind a carrier's one-click sign-in. */
  carrier?(accessToken: string, openid: string): Promise<string | undefined>
  /** The Apple ID that signed an identity token. */
  apple?(identityToken: string): Promise<string | undefined>
  /** The WeChat user, and the phone number that user hands over. */
  wechat?(code: string): Promise<string | undefined>
  wechatPhone?(code: string): Promise<string | undefined>
}

async function ask<Proof extends string[]>(
  witness: ((...proof: Proof) => Promise<string | undefined>) | undefined,
  name: string,
  ...proof: Proof
) {
  if (!witness) throw new Refusal(`暂未开通${name}，请使用验证码登录`, 501)
  const answer = await witness(...proof)
  if (!answer) throw new Refusal(`${name}验证失败，请重试`)
  return answer
}

const linked = ({ db }: Context, subject: string) =>
  db.get<Account>('SELECT * FROM account WHERE id = (SELECT account_id FROM account_link WHERE subject = ?)', subject)

/** Signs in the account of a phone number; with a ticket from a first visit, that way in leads there from now on. */
export function signInByPhone(context: Context, phonenumber: string, ticket: string | undefined, origin?: Origin) {
  const { db, now, secrets } = context
  const subject = ticket && secrets.tickets.use(ticket, now)
  if (ticket && !/^(apple|wechat):/.test(subject ?? '')) throw new Refusal('绑定凭证已过期，请重新登录')
  return db.transaction(() => {
    const account = accountOf(db, now, phonenumber)
    if (subject) db.run('INSERT OR REPLACE INTO account_link (subject, account_id) VALUES (?, ?)', subject, account.id)
    return signIn(context, account, origin)
  })
}

export const linkHandlers: Handlers<
  Pick<
    typeof account,
    | '/account_sys/regist_login_account_1click'
    | '/account_sys/regist_login_account_ios'
    | '/account_sys/minipro_login'
    | '/account_sys/minipro_phone_bind'
  >
> = {
  async '/account_sys/regist_login_account_1click'({ access_token, openid, tmp_apple_token, ...origin }, context) {
    const phonenumber = await ask(context.witnesses.carrier, '一键登录', access_token, openid)
    return signInByPhone(context, phonenumber, tmp_apple_token, origin)
  },

  async '/account_sys/regist_login_account_ios'({ identity_token, ...origin }, context) {
    const subject = `apple:${await ask(context.witnesses.apple, ' Apple 登录', identity_token)}`
    const account = linked(context, subject)
    return account
      ? signIn(context, account, origin)
      : { tmp_apple_token: context.secrets.tickets.issue(subject, context.now) }
  },

  async '/account_sys/minipro_login'({ wxlogin_code }, context) {
    const subject = `wechat:${await ask(context.witnesses.wechat, '微信登录', wxlogin_code)}`
    const account = linked(context, subject)
    return account
      ? signIn(context, account)
      : { tmp_wxmini_token: context.secrets.tickets.issue(subject, context.now), phone_not_match: 1 }
  },

  async '/account_sys/minipro_phone_bind'({ phone_code, tmp_wxmini_token }, context) {
    const phonenumber = await ask(context.witnesses.wechatPhone, '微信登录', phone_code)
    return signInByPhone(context, phonenumber, tmp_wxmini_token)
  },
}
