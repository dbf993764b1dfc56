import { apiPost } from '../../core/requests/client'
import { sameAccount } from '../../core/session/session'
import { updateConversation, type ImConversation } from './conversations'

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

/** Fills in the shops of these conversations, where the host knows them. */
export async function repairShops(conversationIds: readonly string[]) {
  const stillMine = sameAccount()
  const shops = await getConvsCommonMsg(conversationIds)
  if (!stillMine()) return
  for (const id of conversationIds) {
    const shop_id = String(shops[id] ?? '').trim()
    if (shop_id) updateConversation(id, { shop_id })
  }
}
