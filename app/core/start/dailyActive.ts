import { storage } from '../../platform/storage'
import { apiPost } from '../requests/client'
import { getCurrentDate } from '../values/dates'
import { markActiveDay } from './reviewGate'
import { credential } from '../session/session'

declare module '../../platform/storage' {
  interface StoredValues {
    daily_active_last_call_date: string
  }
}

const LAST_DAY = 'daily_active_last_call_date'

/** Tells the host once a day that the person was here. */
export async function reportDailyActive() {
  const today = getCurrentDate()
  if (storage.get(LAST_DAY) === today) return
  // The first moments belong to what the person came for.
  await new Promise(resolve => setTimeout(resolve, 500))
  if (!credential() || storage.get(LAST_DAY) === today) return
  markActiveDay(today)
  try {
    const answer = await apiPost('/basic_main/login/callback', {})
    if (answer === 'OK') storage.set(LAST_DAY, today)
  } catch (error) {
    console.warn('[日活跃统计]', error)
  }
}
