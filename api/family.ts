import { z } from 'zod'
import { Phone } from './account'
import { Whole } from './diary'
import { endpoint } from './endpoint'

const which = { family_id: Whole }
const Name = (missing: string) => z.string().trim().min(1, missing).max(20, '最多20个字')
const FamilyName = Name('请输入家庭名称')
const next_token = Whole.optional()

export type FamilyRole = 'owner' | 'member'

/** A family as one of its members sees it. */
export interface FamilyRecord {
  family_id: number
  family_name: string
  role: FamilyRole
  /** The member's own name in there; empty when not given. */
  nickname_family: string
}

export interface FamilyMember {
  /** What other users may know the account by. */
  id: string
  nickname_family: string
  role: FamilyRole
  /** Seconds since 1970. */
  join_time: number
}

export interface FamilyMsg {
  msg_id: number
  /** "邀请加入家庭" while it waits for an answer. */
  msg_status: string
  msg_dict: { sender_nickname: string; content: string }
}

interface Page {
  /** -1 after the last page. */
  next_token: number
  has_next: 0 | 1
}

/** Families and who is in them. A family's sub-account can do none of this: members come with their own credential. */
export const family = {
  '/account_sys/search_family': endpoint({ next_token }).replies<{ family_msg_list: FamilyRecord[] } & Page>(),
  /** One for each account; a second is refused with 42010. */
  '/account_sys/create_family': endpoint({ family_name: FamilyName }).writes<object>(),
  '/account_sys/edit_family_name': endpoint({ ...which, new_family_name: FamilyName }).writes<object>(),

  /** Into the family that the caller owns. Whoever has that number finds it, also when they sign up later. */
  '/account_sys/invite_family': endpoint({ invite_user_phone: Phone }).writes<object>(),
  /** All of them at once, those that wait for an answer first. */
  '/account_sys/get_family_msgs': endpoint({ next_token }).replies<{ msg_list: FamilyMsg[] } & Page>(),
  /** 1 accepts, 0 declines. */
  '/account_sys/process_family_msg': endpoint({
    msg_id: Whole,
    process_result: z.literal([0, 1]),
  }).writes<object>(),

  /** Answers a credential with which the member acts on what the family's owner shares. */
  '/account_sys/login_family': endpoint(which, { notes: 'again' }).replies<{ family_token: string }>(),
  '/account_sys/search_family_members': endpoint(which).replies<{ members: FamilyMember[] }>(),
  '/account_sys/edit_nickname_family': endpoint({
    ...which,
    new_nickname: Name('请输入家庭昵称'),
  }).writes<object>(),
  '/account_sys/kickout_family_member': endpoint({ ...which, kickout_id: z.string().max(40) }).writes<object>(),
  '/account_sys/leave_family': endpoint(which).writes<object>(),
}
