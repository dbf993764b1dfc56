import { expect, test } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { useTestApp } from '../../testing'
import { secondsOf } from '../days'
import { addEntry, changeEntry } from './entryEdits'
import { ledgerApi, type NewRecord } from '../ledgerApi'
import { useEntries } from './useEntries'

const app = useTestApp()
const SEARCH = '/ledger_sys/search_record'

const entry = (day: number, more: Partial<NewRecord> = {}): NewRecord => ({
  record_ts: secondsOf(`2026-05-${String(day).padStart(2, '0')}`),
  amount: 100 * day,
  type: 2,
  category: '食品',
  remark: '',
  ...more,
})

/** The list of a type's entries, as a page has it. */
async function openList() {
  const type = ref<1 | 2>(2)
  const list = effectScope().run(() => useEntries(() => ({ type: type.value })))!
  await list.reload()
  const settled = () => expect.poll(() => list.loading.value).toBe(false)
  return { ...list, type, settled }
}

test('one added and one moved while the list is read are there once', async () => {
  await ledgerApi.insertNewRecord(
    Array.from({ length: 45 }, (_, index) => entry(5 + (index % 20))),
    'many',
  )
  const { rows, add, reload, loadMore, finished, settled } = await openList()
  const before = rows.value.length
  add(await addEntry('a', entry(1)))
  await changeEntry(rows.value[3]!, entry(2))
  // It goes on from where the page ended, not from the two that lie further down by now.
  const loading = loadMore()
  add(await addEntry('b', entry(3)))
  await loading
  await settled()
  while (!finished.value) await loadMore()

  expect(before).toBeLessThan(45)
  const all = app.host.db.all<{ id: number }>('SELECT id FROM ledger_entry ORDER BY record_time DESC, id DESC')
  expect(rows.value.map(({ id }) => id)).toEqual(all.map(({ id }) => id))
  expect(rows.value).toHaveLength(47)
  // Whoever has scrolled down stays there.
  await reload()
  expect(rows.value).toHaveLength(47)
})

test('another filter shows only its own entries, however late the answer to the first one comes', async () => {
  await ledgerApi.insertNewRecord([entry(1), entry(2, { type: 1 })], 'both')
  const { rows, reload, type, settled } = await openList()
  app.host.faults.add({ path: SEARCH, delay: 100, times: 1 })
  const late = reload()
  type.value = 1
  await nextTick()
  expect(rows.value).toEqual([])
  await settled()
  await late
  expect(rows.value.map(row => row.type)).toEqual([1])
})
