/*
 * Turns a choice of pets, foods and a wish into one list of results, by either of two ways. One
 * sends the trimmed wish and the normalized foods to the host; the other picks locally and leaves
 * the wish aside. Both answer in the same shape, so the draw can treat them alike.
 */
import type { BodyOf } from '../../api'
import type { GachaDrawResult } from '../../api/draw'
import type { StockItem } from '../../api/stock'
import { apiPost } from '../core/requests/client'
import { ApiInterceptorState } from '../core/requests/requestLine'
import type { PetListEntry } from '../pets/pet'
import { allergenIn } from './ingredients'

type Candidate = BodyOf<'/voveruzore_cat/doc_recipe_creation'>['sel_item_datas'][number]

/** What the host reads of a supply. */
export const normalizeSelItemData = (item: StockItem): Candidate => ({
  del_tag: item.del_tag ?? 0,
  details_msg: item.details_msg || {},
  gram_weight: item.gram_weight ?? -1,
  item_pic_url: item.item_pic_url || '',
  item_version: String(item.item_version ?? ''),
  itembigclass: item.itembigclass || '',
  itemclass: item.itemclass || '',
  itemname: item.itemname || '',
  overdue_date: item.overdue_date ?? -1,
  price: item.price ?? 0,
  production_date: item.production_date ?? -1,
  qgperiod_unit: item.qgperiod_unit || 'day',
  qgperiod_value: item.qgperiod_value ?? -1,
  remind_date: item.remind_date ?? -1,
  stock_amount: item.stock_amount ?? 0,
  used_amount: item.used_amount ?? 0,
  using_amount: item.using_amount ?? 0,
  item_id: String(item.item_id),
})

/** As many as the host reads. */
export const LONGEST_WISH = 200
/**
 * Trimmed before it is cut, so blanks in front don't use up the limit.
 */
export const normalizeUserInputText = (text = '') => text.trim().slice(0, LONGEST_WISH)

/** What was said goes behind what was written. */
export function appendPreferenceText(text: string, addition: string, limit = LONGEST_WISH) {
  const more = addition.trim()
  // With nothing to add, the text keeps its blanks and is merely cut.
  if (!more) return text.slice(0, limit)
  // The cut falls on the end, so the addition suffers first: behind 199 written characters there
  // is room for the space and nothing more.
  return [text.trimEnd(), more].filter(Boolean).join(' ').slice(0, limit)
}

export interface Choice {
  pets: readonly PetListEntry[]
  foods: readonly StockItem[]
  wish: string
}

/**
 * Sending and cancelling must name the same id, or the cancel would miss the request.
 */
const REQUEST = 'gacha-recipe'
/** Nobody waits for it any more. */
export const dropGachaRecipe = () => ApiInterceptorState.cancelRequest(REQUEST)

/** The host chooses, as the owner wishes. */
export async function createGachaRecipe({ pets, foods, wish }: Choice): Promise<GachaDrawResult[]> {
  const body = {
    user_input_text: normalizeUserInputText(wish),
    petid_list: pets.map(({ petId }) => String(petId)),
    sel_item_datas: foods.map(normalizeSelItemData),
  }
  const { result } = await apiPost('/voveruzore_cat/doc_recipe_creation', body, { timeout: 60_000, requestId: REQUEST })
  // An empty list is no success: the draw makes an error of it.
  return Array.isArray(result) ? result : []
}

/** Chance chooses, for each pet anew, but nothing that makes it ill. */
export const drawRandomItemsForPets = ({ pets, foods }: Choice): GachaDrawResult[] =>
  pets.map(({ petId, petname, allergy }) => {
    const good = foods.filter(food => !allergenIn(food, allergy))
    // With 3 foods, 0.99 gives 2.97 and so index 2. With none the index is 0, which finds nothing
    // and leads on to the reason.
    const item = good[Math.floor(Math.random() * good.length)]
    const row = { petid: String(petId), petname }
    if (item) return { ...row, item_id: String(item.item_id), itemname: item.itemname }
    // Two beef foods name 牛肉 once.
    const why = [...new Set(foods.flatMap(food => allergenIn(food, allergy) ?? []))].join('、')
    // The row stays in the list without a food, so the result can show the reason; its key is
    // empty and can't be marked as saved.
    return { ...row, item_id: '', itemname: '', reason: `选的食物都不合适：${petname}对${why}过敏` }
  })
