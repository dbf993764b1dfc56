import { computed, reactive, shallowRef, watch } from 'vue'
import type { LedgerRecord } from '../../../api/ledger'
import { fenToYuanString, yuanStringToFen } from '../../core/values/money'
import { useDraft } from '../../core/writing/draft'
import { changedIn, editsOf, heldNow, showBeside } from '../../core/writing/edits'
import { useAction } from '../../core/useAction'
import { showNotice } from '../../platform/notices'
import { usePage } from '../../platform/pages'
import { categoryStore } from '../categories/categories'
import { secondsOf, today } from '../days'
import type { NewRecord } from '../ledgerApi'
import { LEDGER_TYPES, type LedgerEntry } from './entries'
import { addEntry, changeEntry } from './entryEdits'

const MOST = 999_999_999

const formOf = (entry?: LedgerRecord) => ({
  type: entry?.type ?? LEDGER_TYPES.EXPENSE,
  amountYuan: entry ? fenToYuanString(entry.amount) : '',
  category: entry?.category ?? '',
  remark: entry?.remark ?? '',
  date: entry ? entry.record_time.slice(0, 10) : today(),
})

interface Sheet {
  isOpen: () => boolean
  /** What it was opened for; nothing for a new one. */
  entry: () => LedgerRecord | undefined
  saved: (entries: LedgerEntry[]) => void
  close: () => void
}

/** What is typed of an entry, and how it is saved. */
export function useEntryForm(sheet: Sheet) {
  /** The entry as it was when the sheet opened. */
  const origin = shallowRef<LedgerRecord>()
  const form = reactive(formOf())
  const page = usePage()
  let openings = 0

  /** Each opening saves for itself, also when it was closed meanwhile and the next one is written already. */
  function saving(entry = sheet.entry()) {
    origin.value = entry
    Object.assign(form, formOf(entry))
    const mine = ++openings
    const isOpen = () => page.isOpen() && sheet.isOpen() && openings === mine
    const kept = useDraft<Partial<typeof form>>({
      name: `ledger ${entry?.id ?? ''}`,
      noun: '这笔账',
      isOpen,
      content: () => changedIn(form, formOf(origin.value)),
    })
    Object.assign(form, kept.found)
    const change =
      entry && editsOf<LedgerRecord, LedgerEntry>(entry, (fields, before) => changeEntry(before, fields as NewRecord))
    return useAction(async () => {
      const fields = read()
      const saved = await kept
        .save(async id => (change ? [await change(fields)] : addEntry(id, fields)))
        .catch(error => {
          if (isOpen()) showTheirs(error)
          throw error
        })
      sheet.saved(saved)
      if (isOpen()) sheet.close()
      else showNotice({ title: '这笔账已保存', icon: 'success' })
    })
  }
  const save = shallowRef<ReturnType<typeof saving>>()
  watch(sheet.isOpen, now => now && (save.value = saving()), { immediate: true })

  /** Somebody else was faster: theirs shows beside what was typed here. */
  function showTheirs(error: unknown) {
    const theirs = heldNow<LedgerRecord>(error)
    if (theirs) showBeside(form, formOf(origin.value), formOf(theirs), ['remark'])
    if (theirs) origin.value = theirs
  }

  watch(today, (now, before) => {
    if (!origin.value && form.date === before) form.date = now
  })

  /** The first one until another is chosen. */
  const category = computed({
    get: () => form.category || categoryStore.names[0] || '',
    set: name => (form.category = name),
  })
  const timePart = computed(() => origin.value?.record_time.slice(11) || '00:00:00')

  /** Reads the form, or says what is wrong with it. */
  function read() {
    const { type, date, remark } = form
    const amount = yuanStringToFen(form.amountYuan)
    if (!(amount > 0)) throw new Error('请输入正确金额')
    if (!origin.value && amount > MOST) throw new Error('金额过大')
    if (!category.value) throw new Error('请选择类别')
    if (!date) throw new Error('请选择日期')
    // On its day it keeps its own moment, whatever clock wrote its time.
    const stays = date === origin.value?.record_time.slice(0, 10)
    const record_ts = (stays && origin.value?.record_ts) || secondsOf(date, timePart.value)
    return { amount, type, category: category.value, remark: remark.trim(), record_ts }
  }

  return { origin, form, category, timePart, save: () => save.value?.() }
}
