import { petStore } from '../pets/petStore'
import { storage } from '../platform/storage'

declare module '../platform/events' {
  interface AppEvents {
    /** Somebody wants to see a pet's day ("YYYYMMDD") in the log. */
    switchToRecordTab: { date?: string; petid?: number | string }
  }
}

declare module '../platform/storage' {
  interface StoredValues {
    /** The day that is looked at, "YYYYMMDD": a form opened from there writes on it. */
    selected_date: string
    selected_petid: number | string
  }
}

/** Leaves the day to the forms, and the pet to whoever reads it. True when the app looks at another pet from now on. */
export function chooseRecords({ date, petid }: { date?: string; petid?: number | string }) {
  if (date) storage.set('selected_date', date)
  const before = petStore.current
  const pet = petStore.find(petid)
  if (pet && pet !== before) petStore.select(pet.petId)
  else if (petid) storage.set('selected_petid', petid)
  return petStore.current !== before
}
