import { events } from '../platform/events'
import { petStore } from '../pets/petStore'
import { clearByDate } from './diaryCache'
import type { RecordKind } from './kinds'

declare module '../platform/events' {
  interface AppEvents {
    /** A day "YYYYMMDD" of a pet's diary has changed. */
    recordInserted: { date: string; type: RecordKind; petId: number; timestamp: number }
  }
}

/**
 * Whoever has written into the diary says so here, once for each day: what is kept of that day goes, and everyone who
 * shows it hears of it.
 */
export function dayWritten(day: string, kind: RecordKind, petIds: readonly number[]) {
  const date = day.replaceAll('-', '')
  for (const petId of new Set(petIds)) {
    clearByDate(petId, date)
    events.emit('recordInserted', { date, type: kind, petId, timestamp: Date.now() })
  }
  // The pet's card shows its newest weight.
  if (kind === 'weight') petStore.refresh().catch(error => console.warn('[diary]', error))
}
