/*
 * Reads the stored conversations or repairs their shops, and tells each step on serviceEvents.
 * Reading is synchronous: loading comes first, then a diagnostic if some row lacks a shop name,
 * then loaded with the same rows that the caller gets back.
 */
import { getConversationList as storedList, type ImConversation } from '../store/conversations'
import { repairShops as repair, shopIdOf } from '../store/shops'
import { serviceEvents } from './events/serviceEvents'

export { getConvsCommonMsg } from '../store/shops'

/** The conversations that are kept here, for whoever follows the customer service's events. */
export function getConversationList() {
  serviceEvents.emit('conversation_list_loading', undefined)
  const conversations = storedList()
  tellUnknownShops(conversations)
  serviceEvents.emit('conversation_list_loaded', { conversations })
  return conversations
}

function tellUnknownShops(conversations: readonly ImConversation[]) {
  // A name made of blanks counts as missing too.
  const nameless = conversations
    .filter(({ shop_name }) => !shop_name?.trim())
    .map(row => ({ conversation_id: row.conversation_id, shop_id: shopIdOf(row) }))
  if (!nameless.length) return
  serviceEvents.emit('conversation_list_unknown_shop_diagnostic', {
    no_shop_id: nameless.filter(row => !row.shop_id).map(({ conversation_id }) => ({ conversation_id })),
    shop_detail_empty: nameless.filter(row => row.shop_id),
  })
}

export async function repairShops(conversationIds: readonly string[]) {
  // Awaited first: when the repair rejects, no update is told.
  await repair(conversationIds)
  serviceEvents.emit('conversation_list_updated', { source: 'repair_shop_info' })
}
