import { ref, shallowRef, watch, type Ref } from 'vue'
import { sameAccount } from '../session/session'

export interface ListPage<Row, Cursor> {
  rows: readonly Row[]
  /** Where the next page begins; missing on the last one. */
  next?: Cursor
}

export interface PagedListOptions<Row, Cursor> {
  /** Asks for a page, the first one without a cursor. */
  load(cursor?: Cursor): Promise<ListPage<Row, Cursor>>
  key(row: Row): string | number
  /** What the list belongs to beside the account, such as the pet and the filter. Another one starts it anew. */
  of?(): unknown
  /** Where its first rows are stored: it begins with them, and puts there what it has learnt. */
  stored?: Ref<readonly Row[] | undefined>
}

/** What `QyList` draws. */
export type PagedList<Row> = Pick<
  ReturnType<typeof usePagedList<Row, unknown>>,
  'key' | 'rows' | 'loading' | 'failure' | 'finished' | 'reload' | 'loadMore'
>

/** What fills the screen at first. More would have to be asked for again each time it is opened. */
const MOST_STORED = 30

/**
 * A list that comes page by page. The newest request wins, rows with the same key are one row, and a failure keeps what
 * was there; `failure` tells it until an answer comes.
 */
export function usePagedList<Row, Cursor>({ load, key, of = () => undefined, stored }: PagedListOptions<Row, Cursor>) {
  const rows = shallowRef(stored?.value ?? [])
  const loading = ref(false)
  const failure = shallowRef<unknown>()
  const next = shallowRef<Cursor>()
  const finished = ref(false)
  let newest: symbol | undefined
  let asked: Cursor | undefined
  let running: Promise<void> | undefined

  function put(now: readonly Row[]) {
    rows.value = now
    if (stored) stored.value = now.slice(0, MOST_STORED)
  }

  /** As many pages as it takes to have so many rows. */
  async function read(cursor: Cursor | undefined, wanted: number): Promise<ListPage<Row, Cursor>> {
    const page = await load(cursor)
    if (page.next === undefined || page.rows.length >= wanted) return page
    const more = await read(page.next, wanted - page.rows.length)
    return { ...more, rows: [...page.rows, ...more.rows] }
  }

  const ask = (cursor?: Cursor) => (running = askNow(cursor))
  async function askNow(cursor?: Cursor) {
    const mine = (newest = Symbol())
    asked = cursor
    const still = sameAccount()
    loading.value = true
    try {
      // Whoever has gone on to later pages isn't thrown back to the first.
      const page = await read(cursor, cursor === undefined ? rows.value.length : 0)
      if (newest !== mine || !still()) return
      put(merge(cursor === undefined ? [] : rows.value, page.rows))
      next.value = page.next
      finished.value = page.next === undefined
      failure.value = undefined
    } catch (error) {
      if (newest !== mine) return
      console.warn('[list]', error)
      failure.value = error
    } finally {
      if (newest === mine) loading.value = false
    }
  }

  function merge(before: readonly Row[], more: readonly Row[]) {
    const byKey = new Map(before.map(row => [key(row), row]))
    for (const row of more) byKey.set(key(row), row)
    return [...byKey.values()]
  }

  /** All that is shown again. It stays until the answer comes. */
  const reload = () => ask()

  /** The next page, or again what failed. What is on its way is waited for. */
  async function loadMore() {
    if (loading.value) return running
    if (failure.value) await ask(asked)
    else if (!finished.value) await ask(next.value)
  }

  /** The rows for which this holds. Before it says that there are none, it asks for those that aren't here yet. */
  async function seek(wanted: (row: Row) => boolean): Promise<readonly Row[]> {
    const found = rows.value.filter(wanted)
    const known = finished.value && !loading.value && !failure.value
    if (found.length || known) return found
    await loadMore()
    if (failure.value) throw failure.value
    return seek(wanted)
  }

  /**
   * Puts in what was changed here, and takes where the list goes on from then, if the host says so. An answer still on
   * its way may not know of the change, so it is asked for again.
   */
  function change(how: (rows: readonly Row[]) => readonly Row[], cursor = next.value) {
    put(how(rows.value))
    next.value = cursor
    if (loading.value) void ask(asked)
  }

  watch(of, () => {
    rows.value = stored?.value ?? []
    next.value = undefined
    finished.value = false
    failure.value = undefined
    void reload()
  })

  return { key, rows, loading, failure, finished, reload, loadMore, seek, change }
}
