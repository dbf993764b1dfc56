import { provide, reactive, type Ref } from 'vue'
import type { FailureTexts } from '../../core/failure'
import { useDraft } from '../../core/writing/draft'
import { leftUnsaved } from '../../core/writing/unfinished'
import { ApiError } from '../../core/requests/client'
import { onManualSaveSuccess } from '../../core/start/reviewGate'
import { isLoggedIn } from '../../core/session/session'
import { useAction } from '../../core/useAction'
import { events } from '../../platform/events'
import { showNotice } from '../../platform/notices'
import { usePage } from '../../platform/pages'
import { rowColour, type RowColour } from '../../ui/fields/optionCard'
import { showSuccessThenBack } from '../../ui/overlays/showSuccessThenBack'
import { useToast } from '../../ui/overlays/toast'
import type { Outcome } from '../diaryWriter'
import { kinds, type RecordKind } from '../kinds'
import { readEditData, type EditData } from './editData'
import { usePetsAndDay } from './petsAndDay'
import { failureNotice, type Target } from './saving'

interface Options<Content> {
  kind: RecordKind
  /** Of the rows, wherever they are drawn. */
  colour?: RowColour
  /** All that was typed and chosen, as plain data: it is kept until it is saved. */
  content: Ref<Content>
  /** Something was typed that isn't saved yet. */
  unsaved: () => boolean
  /** What was written keeps its own day, whichever the form shows. */
  datesItself?: boolean
  /** Takes over what the assistant read of a day. What can't be read leaves the form as it was. */
  prefill?: (read: EditData, day: string) => void
  /** Why it can't be saved as it is. */
  refusal: () => string | undefined | false
  /** What was saved leaves the form, so that it doesn't count as unsaved any more. */
  save: (target: Target) => Promise<Outcome>
  /** After a failure the user reads how many entries are concerned, not why. */
  counted?: boolean
  /** For a failure that has no words of its own. */
  failures?: FailureTexts
  /** Runs when everything has been saved. */
  saved?: (petIds: readonly number[]) => void
}

/** What the forms of all kinds have in common: for which pets and which day they write, how they save, and how they are left. */
export function useEntryForm<Content>(options: Options<Content>) {
  const { kind, content, unsaved, datesItself } = options
  provide(rowColour, options.colour ?? 'blue')
  const { query, isFree, isOpen } = usePage()
  const toast = useToast()
  const editData = readQuery(query)
  const { petIds, day, leaveOutMissing, ...petsAndDay } = usePetsAndDay(editData, () => datesItself || !unsaved())

  const noun = `${kinds[kind].title}记录`
  const kept = useDraft({
    name: [kind, query.type, query.data].join(' '),
    noun,
    content: () => (unsaved() ? { petIds: petIds.value, day: day.value, content: content.value } : undefined),
    fits: ({ petIds: before }) => !query.petId || String(before) === query.petId,
  })
  if (kept.found) {
    content.value = kept.found.content
    petIds.value = kept.found.petIds
    if (!datesItself) day.value = kept.found.day
  } else if (editData) prefill(editData)

  function prefill(read: EditData) {
    try {
      options.prefill?.(read, day.value)
    } catch (error) {
      console.warn('[forms]', error)
      showNotice({ title: '数据预填充失败', icon: 'error' })
    }
  }

  const warn = (text: string) => toast.showToast(text, 'warn', 1500)

  /** What couldn't be written stays in the draft. */
  async function send(target: Target) {
    let outcome: Outcome | undefined
    try {
      await kept.save(async () => {
        outcome = await options.save(target)
        if (outcome.failures.length) throw outcome.failures[0]!.error
      })
    } catch (error) {
      if (!outcome) throw error
    }
    return outcome!
  }

  const save = useAction(async () => {
    const target: Target = { petIds: petIds.value, day: day.value }
    const why = options.refusal() || (!target.petIds.length && '未找到宠物ID，请重新选择宠物')
    if (why) return warn(why)
    if (!isLoggedIn.value) return showNotice({ title: '请先登录' })
    tellSaving(true)
    const outcome = await toast.during('保存中', send(target)).finally(() => tellSaving(false))
    // Some of it may be left.
    kept.keep()
    tellAssistant(outcome)
    if (!outcome.failures.length) return done(target)
    const notice = failureNotice(outcome, target, options.failures, options.counted)
    const left = isOpen() ? undefined : leftUnsaved(outcome.failures[0]!.error, noun)
    if (notice) toast.tell(left?.message ?? notice.text, notice.icon, notice.time)
    if (outcome.failures.some(({ error }) => error instanceof ApiError && error.code === 404)) await leaveOutMissing()
  })

  /** What the assistant opened it with. */
  const originalRecord = editData?.isEdit ? editData.originalRecord : undefined
  const tellSaving = (now: boolean) => void (originalRecord && events.emit('doctorCat:recordSaving', now))

  /** Its record is written, or others in its place. */
  function tellAssistant({ saved, failures }: Outcome) {
    if (originalRecord && (!failures.length || saved.some(({ id: each }) => each === originalRecord.key)))
      events.emit('doctorCat:recordSaved', { originalRecord, saved })
  }

  async function done({ petIds }: Target) {
    options.saved?.(petIds)
    // What was corrected or drawn isn't something that its owner came to write.
    if (!editData && query.from !== 'gacha') onManualSaveSuccess()
    const mayClose = () => isFree() && !unsaved()
    await showSuccessThenBack({ tell: toast.tell, mayClose })
  }

  return reactive({ kind, day, ...petsAndDay, editData, unsaved, save, toast, warn })
}
export type EntryForm = ReturnType<typeof useEntryForm>

function readQuery(query: Record<string, string>) {
  try {
    return readEditData(query)
  } catch (error) {
    console.warn('[forms]', error)
    showNotice({ title: '数据格式错误', icon: 'error' })
  }
}
