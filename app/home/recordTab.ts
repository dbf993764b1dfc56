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

/** Leaves the day to the forms, and turns to the pet, or leaves it to whoever knows it. */
export function chooseRecords({ date, petid }: { date?: string; petid?: number | string }) {
  if (date) storage.set('selected_date', date)
  const pet = petStore.find(petid)
  if (pet && pet !== petStore.current) petStore.select(pet.petId)
  else if (petid) storage.set('selected_petid', petid)
}
