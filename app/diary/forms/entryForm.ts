import { computed, provide, reactive, ref, shallowRef, watch } from 'vue'
import type { FailureTexts } from '../../core/failure'
import { ApiError } from '../../core/requests/client'
import { convertYYYYMMDDToYYYY_MM_DD, getCurrentDate, isValidDate } from '../../core/dates'
import { isLoggedIn } from '../../core/session/session'
import { tellFailure, useAction } from '../../core/useAction'
import { events } from '../../platform/events'
import { showToast } from '../../platform/notices'
import { onPageShow, pageCovered, usePage } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { rowColour, type RowColour } from '../../ui/optionCard'
import { useToast } from '../../ui/toast'
import type { PetListEntry } from '../../pets/pet'
import { petStore } from '../../pets/petStore'
import type { RecordKind } from '../kinds'
import { readEditData, type EditData } from './editData'
import type { Outcome } from '../diaryWriter'
import { readTime } from '../recordTime'
import { failureNotice, type Target } from './saving'
import { showSuccessThenBack } from './showSuccessThenBack'

interface Options {
  kind: RecordKind
  /** Of the rows, wherever they are drawn. */
  colour?: RowColour
  /** Something was typed that isn't saved yet. */
  unsaved: () => boolean
  /** Why it can't be saved as it is. */
  refusal: () => string | undefined | false
  /** What was saved leaves the form, so that it doesn't count as unsaved any more. */
  save: (target: Target) => Promise<Outcome>
  /** After a failure the user reads how many entries are concerned, not why. */
  counted?: boolean
  /** For a failure that has no words of its own. */
  failures?: FailureTexts
  /** Runs when everything has been saved. */
  saved?: () => void
}

/** What the forms of all kinds have in common: for which pets and which day they write, how they save, and how they are left. */
export function useEntryForm({
  kind,
  colour = 'blue',
  unsaved,
  refusal,
  save: send,
  counted,
  failures,
  saved,
}: Options) {
  provide(rowColour, colour)
  const { query, isTop } = usePage()
  const toast = useToast()
  const editData = readQuery(query)

  let first = startDay(editData)
  const day = ref(first)
  /** Left open over midnight, an empty form goes on with the new day. */
  function followDay() {
    if (day.value === first && !unsaved()) day.value = first = startDay(editData)
  }
  onPageShow(followDay)
  const given = editData?.petId ?? query.petId
  const chosen = shallowRef<readonly number[]>(given ? [Number(given)] : [])
  const pets = computed(() => chosen.value.flatMap(petId => petStore.find(petId) ?? []))
  // The pet of the moment, and from then on that one, whoever else is looked at meanwhile.
  watch(
    () => petStore.current,
    pet => pet && !chosen.value.length && (chosen.value = [pet.petId]),
    { immediate: true },
  )
  if (!petStore.list.length && !petStore.restore()) void loadPets()

  /** A single pet is the one that the whole app looks at from then on. Without any, the first one stays. */
  function choosePets(next: readonly PetListEntry[]) {
    chosen.value = next.length ? next.map(pet => pet.petId) : chosen.value.slice(0, 1)
    if (next.length === 1) petStore.select(next[0]!.petId)
  }

  const warn = (text: string) => toast.showToast(text, 'warn', 1500)

  const save = useAction(async () => {
    const target: Target = { petIds: chosen.value, day: day.value }
    const why = refusal() || (!target.petIds.length && '未找到宠物ID，请重新选择宠物')
    if (why) return warn(why)
    if (!isLoggedIn.value) return showToast({ title: '请先登录' })
    toast.showToast('保存中', 'loading', 0)
    const outcome = await send(target)
    toast.hideToast()
    if (!outcome.failures.length) return done()
    const notice = failureNotice(outcome, target, failures, counted)
    if (notice) toast.showToast(notice.text, notice.icon, notice.time)
    if (outcome.failures.some(({ error }) => error instanceof ApiError && error.code === 404)) await leaveOutMissing()
  })

  /** A pet that was deleted on another phone would keep the others' entries from being saved, too. */
  async function leaveOutMissing() {
    await petStore.refresh().catch(error => console.warn('[pets]', error))
    chosen.value = chosen.value.filter(petId => petStore.find(petId))
  }

  async function done() {
    if (editData?.isEdit && editData.originalRecord)
      events.emit('doctorCat:recordSaved', { originalRecord: editData.originalRecord })
    saved?.()
    const mayClose = () => isTop.value && !pageCovered.value && !unsaved()
    await showSuccessThenBack({ showToast: toast.showToast, mayClose })
  }

  return reactive({ kind, day, followDay, pets, choosePets, editData, unsaved, save, toast, warn })
}
export type EntryForm = ReturnType<typeof useEntryForm>

function readQuery(query: Record<string, string>) {
  try {
    return readEditData(query)
  } catch (error) {
    console.warn('[forms]', error)
    showToast({ title: '数据格式错误', icon: 'error' })
  }
}

/** Takes over what the assistant read. What can't be read leaves the form as it was. */
export function prefill(fill: () => void) {
  try {
    fill()
  } catch (error) {
    console.warn('[forms]', error)
    showToast({ title: '数据预填充失败', icon: 'error' })
  }
}

/** The day of the record to correct, else the one that was chosen in the diary, else today. */
function startDay(editData?: EditData) {
  const { date, timestamp = '' } = editData ?? {}
  const days = [date ?? readTime(timestamp)?.day, storage.get('selected_date')]
  const given = days.map(day => String(day ?? '')).find(isValidDate)
  return given ? convertYYYYMMDDToYYYY_MM_DD(given) : getCurrentDate()
}

/** False: nobody could say which pets there are. */
export async function loadPets() {
  try {
    if (isLoggedIn.value) await petStore.refresh()
    else showToast({ title: '请先登录' })
    return isLoggedIn.value
  } catch (error) {
    tellFailure(error, '网络错误，获取宠物列表失败')
    return false
  }
}
