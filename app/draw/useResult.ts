/*
 * Holds the result of a draw, shows it and leads its foods into the diary. A new draw enters
 * through show and an earlier one through restore; both set the session before they raise the
 * shown flag, whose watcher relies on it. The rows are worked out from the session, the cupboard
 * and the list of pets, and what is still open follows from them. Saved keys are kept in storage
 * as well as here, since the meal form marks its meals there.
 */
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import type { GachaDrawResult } from '../../api/draw'
import { onGachaResultClosed, setBlocker } from '../core/start/reviewGate'
import { useAction } from '../core/useAction'
import { navigateTo, pageUrl } from '../platform/pages'
import { petLabels } from '../pets/pet'
import { petStore } from '../pets/petStore'
import { stockStore } from '../stock/stockStore'
import { useToast } from '../ui/overlays/toast'
import {
  clearGachaRecipeSession,
  loadGachaRecipeSession,
  makeGachaResultKey,
  markGachaRecipeSavedBatch,
  mergeRecipeItemMapWithInventory,
  mergeRecipeItemWithInventory,
  saveGachaEatPrefill,
  saveGachaRecipeSession,
  type GachaEatPrefill,
  type GachaRecipeSession,
} from './drawStorage'
import type { Clock } from './machine'
import {
  batchInsertGachaEat,
  buildGachaBatchEatPayload,
  buildGachaEatPrefill,
  buildGachaEatPrefillForPet,
} from './recording'

const EAT_PAGE = '/package_daily_data_forms/eat/eat'

/** What was drawn. It stays, also beyond the page, until its owner closes it; what is written says so. */
export function useResult(clock: Clock) {
  const toast = useToast()
  const session = shallowRef<GachaRecipeSession>()
  const shown = ref(false)
  const BLOCKER = 'food_gacha_result'
  watch(
    shown,
    now => {
      setBlocker(BLOCKER, now)
      // Forgetting clears the storage but leaves the session in place, so its keys can still be
      // counted here. The watcher runs within the assignment, before another draw can replace the
      // session.
      if (!now) onGachaResultClosed(session.value!.savedKeys.length)
    },
    { flush: 'sync' },
  )
  // Leaving the page is no closing: the blocker goes, while the stored result waits for restore.
  onScopeDispose(() => setBlocker(BLOCKER, false))

  /** The cupboard may call them otherwise by now. */
  const items = computed(() => mergeRecipeItemMapWithInventory(session.value?.itemMap ?? {}, stockStore.items))
  const single = computed(() => {
    const item = session.value?.drawResult
    return item ? mergeRecipeItemWithInventory(item, stockStore.items) : undefined
  })
  const isMatched = ({ item_id }: GachaDrawResult) => Object.hasOwn(items.value, String(item_id).trim())
  // The session is there whenever a row is, as rows come from its results.
  const isSaved = (row: GachaDrawResult) => session.value!.savedKeys.includes(makeGachaResultKey(row))
  /** Nobody writes into the diary of a pet that is gone. */
  const isGone = ({ petid }: GachaDrawResult) => petStore.loaded && !petStore.failure && !petStore.find(petid)

  /** As in the choice, which tells apart those of one name. */
  function nameOf({ petid, petname }: GachaDrawResult) {
    const pets = petStore.list
    // Labels stand in the order of the list. A pet that isn't found has index -1 and so no label,
    // and the name from the draw steps in.
    return petLabels(pets)[pets.findIndex(({ petId }) => String(petId) === String(petid))] ?? (petname || '宠物')
  }

  const rows = computed(() =>
    (session.value?.results ?? []).map(row => ({
      row,
      pet: nameOf(row),
      item: isMatched(row) ? items.value[String(row.item_id)] : undefined,
      saved: isSaved(row),
      gone: isGone(row),
    })),
  )
  const open = computed(() => rows.value.filter(({ item, saved, gone }) => item && !saved && !gone))
  // At least one row must be saved: a result in which no pet got a food has nothing open either,
  // but must stay to be read.
  const allSaved = computed(() => rows.value.some(({ saved }) => saved) && !open.value.length)

  function show(drawn: GachaRecipeSession) {
    saveGachaRecipeSession(drawn)
    session.value = drawn
    shown.value = true
  }
  function forget() {
    clearGachaRecipeSession()
    shown.value = false
  }
  /** The meal form may have written one of it meanwhile. */
  function restore() {
    const stored = loadGachaRecipeSession()
    if (!stored?.results.length && !stored?.drawResult) return
    // Set before the question below, which is answered from this session.
    session.value = stored
    if (allSaved.value) forget()
    else shown.value = true
  }

  async function writeInForm(prefill: GachaEatPrefill | undefined) {
    if (!prefill) throw new Error('未匹配到可记录的食物')
    // Stored before the page opens, because the form takes it from there.
    saveGachaEatPrefill(prefill)
    if (!(await navigateTo(pageUrl(EAT_PAGE, { from: 'gacha', petId: prefill.petId }))))
      throw new Error('跳转干饭日记失败')
  }
  const record = useAction((row?: GachaDrawResult) =>
    writeInForm(
      row
        ? buildGachaEatPrefillForPet(row, items.value, session.value!)
        : single.value && buildGachaEatPrefill(single.value),
    ),
  )

  const recordAll = useAction(
    async () => {
      // Taken before the wait, to tell afterwards whether the stored result is still this one.
      const { savedKeys, id } = session.value!
      const wanted = open.value.map(({ row }) => row)
      const { petid_msgdata, submittedRows } = buildGachaBatchEatPayload(wanted, items.value, savedKeys, session.value!)
      if (!submittedRows.length) throw new Error('没有可批量记录的内容')
      // If this throws, nothing is marked and the rows stay open.
      await batchInsertGachaEat(petid_msgdata, id)
      // Whoever has left may have another result by now, or another account.
      if (loadGachaRecipeSession()?.id === id) keep({ savedKeys: markGachaRecipeSavedBatch(submittedRows) })
      toast.tell('批量记录成功', 'success', 1500)
      // Not awaited, so the action ends without the pause.
      void closeWhenSaved()
    },
    { failed: '批量记录失败' },
  )
  /** Nothing is left to be done with it, once that has been read. */
  async function closeWhenSaved() {
    await clock.wait(800)
    // Asked after the pause, since a pet with two foods has one written by a batch and the other
    // still open. Once the page has gone the wait doesn't end, so a later result isn't cleared
    // from here.
    if (shown.value && allSaved.value) forget()
  }
  function keep(changes: Partial<GachaRecipeSession>) {
    // A new object, because a shallow ref doesn't notice a change inside the old one.
    session.value = { ...session.value!, ...changes }
    saveGachaRecipeSession(session.value)
  }

  return { session, shown, rows, single, open, allSaved, show, forget, restore, record, recordAll }
}
export type Result = ReturnType<typeof useResult>
