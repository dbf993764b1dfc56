import { z } from 'zod'
import { isWithin } from './characters'
import { endpoint } from './endpoint'

export const Phone = z.string().regex(/^1\d{10}$/, '请输入正确的手机号')
const Text = z.string().max(500)

/** Letters, digits and printable punctuation without the backslash; at least one letter and one digit. */
export const Password = z
  .string()
  .regex(/^(?=.*[A-Za-z])(?=.*\d)[!-[\]-~]{8,30}$/, '密码必须包含字母和数字，长度8-30位')

const isNickname = (text: string) => !isWithin(text, 1) && isWithin(text, 12)

/** Where a new account came from. */
const origin = { channel_code: Text.optional(), click_id: Text.optional() }

/** Sign-up, sign-in, passwords and invitations. */
export const account = {
  '/basic_main/app/version': endpoint({}, { method: 'GET', open: true }).replies<{
    app_version: number
    must_update: 0 | 1
  }>(),
  /** Answers the bare text "OK". */
  '/basic_main/login/callback': endpoint({}, { family: true, notes: 'again' }).replies<string>(),

  '/account_sys/phonenumber_sendcode': endpoint(
    { using_type: z.number().optional(), phonenumber: Phone },
    { open: true },
  ).replies<object>(),
  '/account_sys/verify_phonenumber_vercode': endpoint(
    { phonenumber: Phone, ver_code: z.string().regex(/^\d{6}$/, '请输入6位验证码') },
    { open: true },
  ).replies<{ verify_success_token: string }>(),
  /** Signs in the account of a number, or creates it. */
  '/account_sys/regist_login_account': endpoint(
    { phonenumber: Phone, verify_success_token: Text, tmp_apple_token: Text.optional(), ...origin },
    { open: true },
  ).replies<Refreshed>(),
  /** By phone number, or with an empty one by the name of the account. */
  '/account_sys/app/get_token': endpoint(
    { phonenumber: Text, account: Text.optional(), password: Text, channel_code: Text.optional() },
    { open: true },
  ).replies<Refreshed>(),

  '/account_sys/regist_login_account_1click': endpoint(
    { access_token: Text, openid: Text, tmp_apple_token: Text.optional(), ...origin },
    { open: true },
  ).replies<Refreshed>(),
  '/account_sys/regist_login_account_ios': endpoint(
    { identity_token: z.string().max(5000), channel_code: Text.optional() },
    { open: true },
  ).replies<Refreshed | { tmp_apple_token: string }>(),
  '/account_sys/minipro_login': endpoint({ wxlogin_code: Text }, { open: true }).replies<
    Refreshed | { tmp_wxmini_token: string; phone_not_match: 1 }
  >(),
  '/account_sys/minipro_phone_bind': endpoint(
    { phone_code: Text, tmp_wxmini_token: Text },
    { open: true },
  ).replies<Refreshed>(),

  /** Opens the community's own pages for whoever is signed in: good once, for a minute. */
  '/account_sys/get_token_code': endpoint({ code_type: z.literal('comm_h5') }).replies<{ token_code: string }>(),
  /** There, such a code becomes a session of its own. Whoever has one already goes on with it. */
  '/account_sys/open_by_token_code': endpoint({ token_code: Text }, { open: true }).replies<{
    token: string
    phonenumber: string
  }>(),

  '/account_sys/findback_pwd': endpoint(
    { phonenumber: Phone, verify_success_token: Text, new_password: Password },
    { open: true },
  ).replies<object>(),
  /** Only for an account without a password. */
  '/account_sys/set_pwd': endpoint({ password: Password }).writes<object>(),
  /** By whoever is signed in, or else by anyone who names the account and knows its old password. */
  '/account_sys/edit_pwd': endpoint(
    { account: Text.optional(), phonenumber: Text.optional(), password: Text, new_password: Password },
    { open: true, family: false },
  ).writes<object>(),

  '/account_sys/channel_review': endpoint({ phonenumber: Text, channel_code: Text.min(1) }).writes<object>(),
  '/account_sys/get_invitation_msg': endpoint({}).replies<{
    invite_code: string
    /** How many accounts named this one as their inviter. */
    used_count: number
    /** Whose invitation this account came by; empty without one. */
    used_invite_code: string
  }>(),
  '/account_sys/sign_invite_code': endpoint({ invite_code: Text }).writes<object>(),
  '/basic_main/login/update_device_msg': endpoint(
    { device_type: Text.optional(), dev_version: Text.optional() },
    { notes: 'again' },
  ).replies<object>(),

  '/account_sys/get_basic_msg_of_user': endpoint({}).replies<Profile>(),
  /** Only the fields that change, and for what their sender took them. */
  '/account_sys/reg_basic_msg_of_user': endpoint({
    nickname: z.string().refine(isNickname, '昵称长度需为2-12个字符').optional(),
    gender: z.literal([0, 1, 2]).optional(),
    before: z.object({ nickname: z.string(), gender: z.number() }).partial().optional(),
  }).writes<object>(),
  /** How often the nickname and the picture may still change, in words; the numbers are 0 when they may not. */
  '/account_sys/get_user_msg_update_edit': endpoint({}).replies<EditQuota>(),
  /** The account goes a week later, unless its owner signs in before. Answers what to tell them, as HTML. */
  '/account_sys/del_account_record': endpoint({ password: Text }).writes<{ msg: string }>(),
  '/account_sys/update_token_of_qy_pet': endpoint({ token: z.string() }, { notes: 'again' }).replies<Refreshed>(),
  '/account_sys/store_unicloud_msg': endpoint(
    { unicloud_user_id: z.string().optional(), push_clientid: z.string().min(1).max(200) },
    { notes: 'again' },
  ).replies<object>(),
}

export interface Profile {
  nickname: string
  /** 1 male, 2 female, anything else unknown. */
  gender: number
  phonenumber: string
  /** What other users may know the account by. */
  unique_random_id: string
  /** Below the CDN base; empty without a picture. */
  avatar: string
}

export interface EditQuota {
  nickname_msg: string
  nickname_edit: number
  userpic_msg: string
  userpic_edit: number
}

export interface Refreshed {
  token: string
  has_pwd: 0 | 1
  /** A pending deletion of the account was just cancelled. */
  clear_del_acc_record?: 1
}
