import type { FamilyMsg } from '../../api/family'

export const FAMILY_MSG_STATUS_INVITE = '邀请加入家庭'

/** An invitation that nobody has answered. */
export const isPendingFamilyInvite = (message?: Pick<FamilyMsg, 'msg_status'> | null) =>
  message?.msg_status === FAMILY_MSG_STATUS_INVITE

export function splitFamilyMsgs<Message extends Pick<FamilyMsg, 'msg_status'>>(messages?: readonly Message[] | null) {
  const list = messages ?? []
  return {
    pending: list.filter(isPendingFamilyInvite),
    history: list.filter(message => !isPendingFamilyInvite(message)),
  }
}

export const countPendingFamilyInvites = (messages?: readonly FamilyMsg[] | null) =>
  splitFamilyMsgs(messages).pending.length
