/*
 * Drives the paged list by hand: each page request is held in `asked` until a test answers or
 * fails it. That lets the tests set the order in which answers arrive, and check what is merged,
 * kept or dropped.
 */
import { expect, test } from 'vitest'
import { nextTick, ref } from 'vue'
import { usePagedList, type ListPage } from './usePagedList'

interface Row {
  id: number
  text: string
}
type Page = ListPage<Row, number>

/** A list whose answers come when the test says so. */
function manualList() {
  const asked: { cursor?: number; answer: (page: Page) => void; fail: () => void }[] = []
  const pet = ref(1)
  const list = usePagedList<Row, number>({
    load: cursor =>
      new Promise((resolve, reject) => asked.push({ cursor, answer: resolve, fail: () => reject(new Error()) })),
    key: row => row.id,
    of: () => pet.value,
  })
  // A timer fires after the pending promise callbacks, so the list has taken in the answer by
  // then.
  return { ...list, asked, pet, settled: () => new Promise(resolve => setTimeout(resolve)) }
}
const row = (id: number, text = '') => ({ id, text })

test('merges pages, and keeps them when the next one fails', async () => {
  const { rows, failure, finished, asked, reload, loadMore, settled } = manualList()
  void reload()
  asked[0]!.answer({ rows: [row(3), row(2)], next: 2 })
  await settled()
  void loadMore()
  void loadMore()
  // The second `loadMore` finds the list loading and waits for the running request, so there are
  // two requests, not three.
  expect(asked).toHaveLength(2)
  asked[1]!.fail()
  await settled()
  expect([rows.value.length, failure.value]).toEqual([2, new Error()])
  void loadMore()
  asked[2]!.answer({ rows: [row(2, 'edited'), row(1)] })
  await settled()
  // Row 2 came in both pages: the later text wins, but it keeps its earlier place.
  expect(rows.value).toEqual([row(3), row(2, 'edited'), row(1)])
  expect([asked[2]!.cursor, failure.value, finished.value]).toEqual([2, undefined, true])
})

test("never shows another pet's rows", async () => {
  const { rows, asked, pet, reload, settled } = manualList()
  void reload()
  pet.value = 2
  // The watcher on the pet runs with the next tick; before that `asked[1]` doesn't exist.
  await nextTick()
  asked[1]!.answer({ rows: [row(20)] })
  // The older request answers last and must change nothing.
  asked[0]!.answer({ rows: [row(10)] })
  await settled()
  expect(rows.value).toEqual([row(20)])
})
