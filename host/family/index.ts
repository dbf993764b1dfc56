/*
 * Answers the family calls of the account system: founding and renaming a family, inviting,
 * answering invitations, signing in, and changing who belongs. Calls that name a family pass
 * through membership or expectOwner before they touch its rows, since the SQL that follows filters
 * by ids and not by rights. Invitations are tied to a phone number and not to an account;
 * accepting one turns it into a member row through addMember. What can't be done is thrown as a
 * Refusal.
 */
import type { family, FamilyMember } from '../../api/family'
import { accountById } from '../account/accounts'
import { Refusal, type Handlers } from '../core/context'
import { openSession } from '../core/sessions'
import {
  addFamily,
  addMember,
  expectOwner,
  invite,
  memberName,
  membership,
  memberships,
  ownedFamily,
  removeMember,
  type Membership,
} from './families'

/**
 * Families on a page. The query asks for one more, whose presence tells that another page follows.
 */
const PAGE = 20

interface Invitation {
  msg_id: number
  /**
   * Null until it is answered, then 1 for yes and 0 for no.
   */
  accepted: 0 | 1 | null
  family_name: string
  sender_nickname: string
}
/**
 * Null is tested first, as it would otherwise pass for a no.
 */
const statusOf = ({ accepted }: Invitation) => (accepted === null ? '邀请加入家庭' : accepted ? '已同意' : '已拒绝')

export const familyHandlers: Handlers<typeof family> = {
  // The caller's own comes first, then the others as they were joined.
  '/account_sys/search_family'({ next_token = -1 }, { db, user }) {
    // A negative token asks for the first page. Later pages leave the caller's own family out,
    // because it is sorted ahead of the ids that the token counts by. With one own family and 24
    // others, the first page shows the own and 19 others, and the token, the id of the 19th,
    // brings the remaining five.
    const rows = db.all<Membership>(
      `${memberships} WHERE account_id = ?1 AND (?2 < 0 OR (owner_id <> ?1 AND family_member.id > ?2))
       ORDER BY owner_id <> ?1, family_member.id LIMIT ${PAGE + 1}`,
      user.accountId,
      next_token,
    )
    const page = rows.slice(0, PAGE)
    const more = rows.length > PAGE
    return {
      family_msg_list: page.map(({ family_id, family_name, role, nickname_family }) => ({
        family_id,
        family_name,
        role,
        nickname_family,
      })),
      next_token: more ? page.at(-1)!.id : -1,
      has_next: more ? 1 : 0,
    }
  },

  '/account_sys/create_family'({ family_name }, { db, now, user }) {
    if (!addFamily(db, now, user.accountId, family_name)) throw new Refusal('当前用户只能创建 1 个家庭', 42010)
    return {}
  },

  '/account_sys/edit_family_name'({ family_id, new_family_name }, context) {
    // The update below looks at the family's id alone, so ownership has to be settled first.
    expectOwner(context, family_id)
    context.db.run('UPDATE family SET name = ? WHERE id = ?', new_family_name, family_id)
    return {}
  },

  '/account_sys/invite_family'({ invite_user_phone }, { db, now, user }) {
    // The family comes from the caller and not from the request, so nobody can invite into
    // somebody else's.
    const family = ownedFamily(db, user.accountId)
    if (!family) throw new Refusal('请先创建家庭')
    if (invite_user_phone === accountById(db, user.accountId).phonenumber) throw new Refusal('不能邀请自己')
    // A number without an account finds nothing here and is invited all the same.
    const known = db.get(
      'SELECT 1 FROM family_member JOIN account ON account.id = account_id WHERE family_id = ? AND phonenumber = ?',
      family,
      invite_user_phone,
    )
    if (known) throw new Refusal('对方已经是家庭成员')
    invite(db, now, family, invite_user_phone)
    return {}
  },

  '/account_sys/get_family_msgs'(_, { db, user }) {
    // Open invitations come first, since IS NOT NULL gives 0 for them, and within both groups the
    // newest. The sender's name is read from the owner's member row, so an invitation shows only
    // while the owner is a member.
    const invitations = db.all<Invitation>(
      `SELECT family_invitation.id AS msg_id, accepted, family.name AS family_name, ${memberName} AS sender_nickname
       FROM family_invitation JOIN family ON family.id = family_invitation.family_id
       JOIN family_member ON family_member.family_id = family.id AND account_id = owner_id
       JOIN account ON account.id = owner_id
       WHERE family_invitation.phonenumber = ? ORDER BY accepted IS NOT NULL, family_invitation.id DESC`,
      accountById(db, user.accountId).phonenumber,
    )
    const msg_list = invitations.map(invitation => ({
      msg_id: invitation.msg_id,
      msg_status: statusOf(invitation),
      msg_dict: {
        sender_nickname: invitation.sender_nickname,
        content: `邀请你加入「${invitation.family_name}」`,
      },
    }))
    // The query has no limit, so there is never another page.
    return { msg_list, next_token: -1, has_next: 0 }
  },

  '/account_sys/process_family_msg': ({ msg_id, process_result }, { db, now, user }) =>
    db.transaction(() => {
      // Checking and answering are one statement: an invitation to another number, or one answered
      // before, matches no row and comes back empty. The transaction ties the answer to the new
      // membership.
      const invitation = db.get<{ family_id: number }>(
        `UPDATE family_invitation SET accepted = ? WHERE id = ? AND phonenumber = ? AND accepted IS NULL
         RETURNING family_id`,
        process_result,
        msg_id,
        accountById(db, user.accountId).phonenumber,
      )
      if (!invitation) throw new Refusal('邀请不存在或已经处理过')
      if (process_result) addMember(db, now, invitation.family_id, user.accountId)
      return {}
    }),

  '/account_sys/login_family'({ family_id }, context) {
    membership(context, family_id)
    return { family_token: openSession(context.db, context.now, context.user.accountId, family_id) }
  },

  '/account_sys/search_family_members'({ family_id }, context) {
    membership(context, family_id)
    // The id sent out is the account's unique_random_id, the same that kickout_family_member
    // takes.
    const members = context.db.all<FamilyMember>(
      `SELECT unique_random_id AS id, ${memberName} AS nickname_family, joined_at AS join_time,
         iif(owner_id = account_id, 'owner', 'member') AS role
       FROM family_member JOIN family ON family.id = family_id JOIN account ON account.id = account_id
       WHERE family_id = ? ORDER BY family_member.id`,
      family_id,
    )
    return { members }
  },

  '/account_sys/edit_nickname_family'({ family_id, new_nickname }, context) {
    // The nickname sits on the member row, so a user can have a different one in each family.
    const { id } = membership(context, family_id)
    context.db.run('UPDATE family_member SET nickname = ? WHERE id = ?', new_nickname, id)
    return {}
  },

  '/account_sys/kickout_family_member'({ family_id, kickout_id }, context) {
    const { db, user } = context
    expectOwner(context, family_id)
    // Translates the public id into the account's own id, which the comparison and the removal
    // need.
    const member = db.get<{ id: number }>('SELECT id FROM account WHERE unique_random_id = ?', kickout_id)
    if (member?.id === user.accountId) throw new Refusal('户主不能移除自己')
    // Whoever is gone already is as the owner wants it.
    if (member) removeMember(db, family_id, member.id)
    return {}
  },

  '/account_sys/leave_family'({ family_id }, context) {
    // The owner has to stay a member, as the list of invitations joins on the owner's member row.
    if (membership(context, family_id).role === 'owner') throw new Refusal('户主不能退出自己的家庭')
    removeMember(context.db, family_id, context.user.accountId)
    return {}
  },
}
