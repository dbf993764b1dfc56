import type { RemindTask } from '../../../api/reminders'
import { formatDate, formatDateCompact } from '../../core/values/dates'
import { credential } from '../../core/session/session'
import { storage } from '../../platform/storage'

/** What was done today. Only this device knows it: the host forgets a reminder that rings once when it is done. */

declare module '../../platform/storage' {
  interface StoredValues {
    'remind_completed_v1_*': CompletedMap
  }
}

interface Completion {
  /** Of a reminder that rang once. */
  snapshot: RemindTask | null
  /** "YYYY-MM-DD HH:mm" */
  completedAt: string
  /** When it rings again, in Unix seconds: done late, that may be on the same day. */
  until?: number
}
export type CompletedMap = Record<string, Completion>
export type CompletedTask = RemindTask & { _completedAt: string }

export const getTodayYmd = () => formatDateCompact()
const keyStart = () => `remind_completed_v1_${credential() || '0'}_` as const

export function loadTodayCompletedMap(): CompletedMap {
  const stored = Object.entries(storage.get(`${keyStart()}${getTodayYmd()}`) ?? {})
  return Object.fromEntries(stored.filter(([, { until }]) => !until || Date.now() < until * 1000))
}

function write(map: CompletedMap) {
  const today = `${keyStart()}${getTodayYmd()}` as const
  for (const key of storage.keys()) if (key.startsWith(keyStart()) && key !== today) storage.remove(key)
  storage.set(today, map)
}

export const getCompletedAtToday = (task_uuid: string) => loadTodayCompletedMap()[task_uuid]?.completedAt ?? ''

export function markCompletedToday(
  task_uuid: string,
  snapshot: RemindTask | null = null,
  completedAt = formatDate(new Date(), 'YYYY-MM-DD HH:mm'),
  until?: number,
) {
  if (task_uuid) write({ ...loadTodayCompletedMap(), [task_uuid]: { snapshot, completedAt, until } })
}

export function removeCompletedToday(task_uuid: string) {
  const { [task_uuid]: done, ...others } = loadTodayCompletedMap()
  if (done) write(others)
}

/** Those that the host doesn't list any more. */
export const getCompletedSnapshotsNotInList = (ids: readonly string[] = []): CompletedTask[] =>
  Object.entries(loadTodayCompletedMap()).flatMap(([id, { snapshot, completedAt }]) =>
    snapshot?.task_uuid && !ids.includes(id) ? [{ ...snapshot, _completedAt: completedAt }] : [],
  )
