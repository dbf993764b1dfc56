import { apiPost } from '../core/requests/client'
import { sameAccount } from '../core/session/session'
import { serviceEvents } from './events/serviceEvents'
import { getConversationList as storedList, updateConversation, type ImConversation } from './store/conversations'

/** Some rows hold the words that a script has for nothing. */
export const shopIdOf = ({ shop_id }: ImConversation) => {
  const id = String(shop_id ?? '').trim()
  return ['undefined', 'null'].includes(id) ? '' : id
}

/** Which shop each conversation is with, as far as the host knows it. */
export async function getConvsCommonMsg(conversationIds: readonly string[]) {
  if (!conversationIds.length) return {}
  const { result_msg } = await apiPost('/market_process/im_sys/get_convs_common_msg', {
    role: 'buyer',
    conv_ids: [...conversationIds],
  })
  return result_msg ?? {}
}

/** The conversations that are kept here. Nothing new comes in by itself: live messages are switched off. */
export function getConversationList() {
  serviceEvents.emit('conversation_list_loading', undefined)
  const conversations = storedList()
  tellUnknownShops(conversations)
  serviceEvents.emit('conversation_list_loaded', { conversations })
  return conversations
}

function tellUnknownShops(conversations: readonly ImConversation[]) {
  const nameless = conversations
    .filter(({ shop_name }) => !shop_name?.trim())
    .map(row => ({ conversation_id: row.conversation_id, shop_id: shopIdOf(row) }))
  if (!nameless.length) return
  serviceEvents.emit('conversation_list_unknown_shop_diagnostic', {
    no_shop_id: nameless.filter(row => !row.shop_id).map(({ conversation_id }) => ({ conversation_id })),
    shop_detail_empty: nameless.filter(row => row.shop_id),
  })
}

/** Fills in the shops of these conversations, where the host knows them. */
export async function repairShops(conversationIds: readonly string[]) {
  const stillMine = sameAccount()
  const shops = await getConvsCommonMsg(conversationIds)
  if (!stillMine()) return
  for (const id of conversationIds) {
    const shop_id = String(shops[id] ?? '').trim()
    if (shop_id) updateConversation(id, { shop_id })
  }
  serviceEvents.emit('conversation_list_updated', { source: 'repair_shop_info' })
}
