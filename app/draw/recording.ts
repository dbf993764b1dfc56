/*
 * Carries drawn foods into the diary, either through the meal form or straight to the host. Both
 * ways start from the same prefill, which for a pet also holds the entry id of the meal. A batch
 * gathers these by pet, is written in one request, and then the diary is told which pets changed.
 */
import type { BodyOf } from '../../api'
import type { GachaDrawResult, Meal } from '../../api/draw'
import { today } from '../core/values/today'
import { write } from '../core/writing/keeper'
import { isUnanswered } from '../core/writing/edits'
import { dayWritten } from '../diary/changes'
import { fitText } from '../ui/text/characters'
import { getEatMeatList } from './candidates'
import {
  makeGachaResultKey,
  type DrawnItem,
  type GachaEatPrefill,
  type GachaRecipeSession,
  type ItemMap,
} from './drawStorage'

/** A drawn food as the meal form takes it over. */
export const buildGachaEatPrefill = (item: DrawnItem): GachaEatPrefill => ({
  itemId: item.item_id,
  itemname: item.itemname,
  itemclass: item.itemclass || '未分类',
  itembigclass: item.itembigclass || '默认大类',
  item_pic_url: item.item_pic_url ?? '',
  eatmeatlist: getEatMeatList(item),
})

type Draw = Pick<GachaRecipeSession, 'id' | 'newIds'>

export function buildGachaEatPrefillForPet(row: GachaDrawResult, items: ItemMap, { id, newIds }: Draw) {
  const { petid, petname, item_id, reason = '' } = row
  // An inherited name such as "constructor" must not pass for a food.
  const item = Object.hasOwn(items, item_id) ? items[item_id] : undefined
  const key = makeGachaResultKey(row)
  // Draw "abc", pet 7 and food 12 give "abc:7:12", the same at each attempt. An id in newIds goes
  // first, because there the usual one already names what another pet ate.
  const entryId = newIds?.[key] ?? `${id}:${key}`
  return item && { ...buildGachaEatPrefill(item), petId: String(petid), petname, reason, entryId }
}

const LONGEST_NOTE = 200
/**
 * The host reads these by position, so their order must stay. A reason of nothing but blanks gives
 * way to the fixed note.
 */
const buildGachaEatMsgtext = ({ itemclass, eatmeatlist, itemname, reason = '' }: GachaEatPrefill): Meal => [
  '主食',
  itemclass,
  [...eatmeatlist],
  '适中',
  itemname,
  1,
  '份',
  fitText(reason.trim(), LONGEST_NOTE) || '来自扭蛋机',
]

type Meals = BodyOf<'/daily_data/ndj_eat_insert'>['petid_msgdata']

/** One meal for each pet. A second one for the same stays open for the next batch. */
export function buildGachaBatchEatPayload(
  rows: readonly GachaDrawResult[],
  items: ItemMap,
  savedKeys: readonly string[],
  draw: Draw,
) {
  const petid_msgdata: Meals = {}
  const submitted = new Map<string, GachaDrawResult>()
  for (const row of rows) {
    const prefill = buildGachaEatPrefillForPet(row, items, draw)
    // Passes over foods that aren't in the map and rows that already stand in the diary.
    if (!prefill?.petId || savedKeys.includes(makeGachaResultKey(row))) continue
    const { petId, entryId: entry_id } = prefill
    petid_msgdata[petId] = { msgtext: buildGachaEatMsgtext(prefill), pic_url_list: [], entry_id }
    // Both collections are keyed by pet, so they agree on the row that is sent. Of 7:12 and then
    // 7:15 the later stays, and 7:12 isn't among the submitted rows, so it isn't marked.
    submitted.set(prefill.petId, row)
  }
  return { petid_msgdata, submittedRows: [...submitted.values()] }
}

/** Writes them all or none. Sent again, alone or together, each stands once. */
export async function batchInsertGachaEat(petid_msgdata: Meals, id: string) {
  const tell = () => dayWritten(today.value, 'eat', Object.keys(petid_msgdata).map(Number))
  try {
    await write('/daily_data/ndj_eat_insert', { petid_msgdata, entry_id: id })
    tell()
  } catch (error) {
    // It may have arrived all the same.
    if (isUnanswered(error)) tell()
    // Thrown on even after the diary was told, so the caller marks nothing as saved and the rows
    // can be sent again under their old ids.
    throw error
  }
}
