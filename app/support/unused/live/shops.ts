/*
 * Finds the conversation that belongs to a shop, from memory for five minutes and from the server
 * after that. Callers who ask for the same shop meanwhile share one request through asking.
 * Answers reach known through noteShop, which others may call too when they learn of a
 * conversation.
 */
import { apiPost } from '../../../core/requests/client'
import { credential } from '../../../core/session/session'

const LIFETIME = 300_000

/** Which conversation belongs to a shop, by the shop's id. */
const known = new Map<string, { convId: string; timestamp: number }>()
const asking = new Map<string, Promise<string | null>>()

/** Null: there is none, or nobody could say. */
export async function getConversationIdByShopId(shopId: string) {
  const shop = shopId.trim()
  if (!shop) return null
  const entry = known.get(shop)
  if (entry && Date.now() - entry.timestamp < LIFETIME) return entry.convId
  // The entry goes once the answer is there, so a null isn't remembered and the next call asks
  // anew.
  const answer = asking.get(shop) ?? ask(shop).finally(() => asking.delete(shop))
  asking.set(shop, answer)
  return answer
}

async function ask(shop_id: string) {
  const buyer_id = credential()
  if (!buyer_id) return null
  try {
    const { conv_id } = await apiPost('/market_process/im_sys/buyer/get_conversation_id', { buyer_id, shop_id })
    if (conv_id?.trim()) noteShop(shop_id, conv_id.trim())
    return conv_id?.trim() || null
  } catch (error) {
    console.warn('[support]', (error as Error).message)
    return null
  }
}

export const noteShop = (shopId: string, convId: string) =>
  void known.set(shopId.trim(), { convId, timestamp: Date.now() })
export const invalidateShopConvCache = (shopId: string) => void known.delete(shopId.trim())
export function clearShopConvCache() {
  known.clear()
  asking.clear()
}
