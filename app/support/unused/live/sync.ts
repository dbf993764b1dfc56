/*
 * Fetches what was said since the last checkpoint and spreads it: into the memory of this run,
 * into the stores and out as events. syncNewMessages drives this and takes the fetching function
 * as a parameter; the default one brings nothing.
 */
import { cdnAddress } from '../../../core/files/webAddress'
import { getSyncCheckpoint, saveSyncCheckpoint, updateConversationWithMessage } from '../../store/conversations'
import { getMessages, saveMessages, type ImMessage } from '../../store/messages'
import { createReceivedMessage, type RawMessage } from './messageHandler'
import { serviceEvents } from '../events/serviceEvents'
import { state } from './state'

/** What was said since a checkpoint, by conversation. */
export interface ImSyncResult {
  success: true
  convidMsgcount: Record<string, number>
  convidMsgs: Record<string, RawMessage[]>
  lastSyncCheckpoint: string | null
  hasNext: boolean
}

/** Nothing new: live messages are switched off. */
export const syncMessageHistory = async (checkpoint: string | null = null): Promise<ImSyncResult> => ({
  success: true,
  convidMsgcount: {},
  convidMsgs: {},
  lastSyncCheckpoint: checkpoint,
  hasNext: false,
})

const MOST_REMEMBERED = 100

export function remember(message: ImMessage) {
  // At 100 messages the oldest 20 go at once, which leaves 81 after the push.
  if (state.messageHistory.length >= MOST_REMEMBERED) state.messageHistory.splice(0, 20)
  state.messageHistory.push(message)
}

/** Puts a message where its conversation and its row find it. */
export function keepMessage(conversationId: string, message: ImMessage) {
  saveMessages(conversationId, [message])
  updateConversationWithMessage(conversationId, message)
}

/**
 * A message without an id can't be recognised and counts as new.
 */
const isKnown = (conversationId: string, { message_id }: RawMessage) =>
  Boolean(message_id) && getMessages(conversationId).some(({ id }) => String(id) === String(message_id))

/** Takes in what is new, each message once; those of `first` before the others. */
export async function syncNewMessages(first?: string, sync = syncMessageHistory) {
  const { convidMsgcount, convidMsgs, lastSyncCheckpoint } = await sync(getSyncCheckpoint())
  // Gives -1 when one is first, 1 when other is, and 0 otherwise, so the rest keep their order.
  const conversations = Object.keys(convidMsgs).sort((one, other) => Number(other === first) - Number(one === first))
  for (const conversation_id of conversations)
    for (const raw of convidMsgs[conversation_id]!) {
      if (isKnown(conversation_id, raw)) continue
      // Stays undefined when there is no such list, so that createReceivedMessage still turns to
      // the other picture fields.
      const pic_url_list = raw.pic_url_list?.filter(Boolean).map(cdnAddress)
      const message = createReceivedMessage({ ...raw, conversation_id, pic_url_list })
      remember(message)
      keepMessage(conversation_id, message)
      serviceEvents.emit('message_received', { type: 'message', ...message })
    }
  // Saved only after the loop: if a message throws, the next sync asks from the old checkpoint
  // again, and isKnown skips what was kept already.
  if (lastSyncCheckpoint) saveSyncCheckpoint(lastSyncCheckpoint)
  serviceEvents.emit('conversation_list_updated', { source: 'new_msg_sync', convidMsgcount, convidMsgs })
}
