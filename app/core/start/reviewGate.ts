import { phone } from '../../platform/phone'
import { storage } from '../../platform/storage'
import { formatDate, getCurrentDate } from '../values/dates'
import { isFamilyMode } from '../session/session'

/**
 * Decides when an iPhone asks for a review in the App Store: after something went well, once in 90 days at most, and
 * never over something that waits for an answer. Elsewhere nobody is ever asked.
 */
interface ReviewGateState {
  /** In milliseconds. All but the last field begins anew with a cycle. */
  cycleStartAt: number
  manualSaveCount: number
  smartEntrySessionCount: number
  /** "YYYY-MM-DD", the oldest first. */
  activeDates: readonly string[]
  requestedInCycle: boolean
  gachaTriggeredInCycle: boolean
  /** Whoever went to the App Store by themselves is never asked. */
  manualReviewedForever: boolean
}

declare module '../../platform/storage' {
  interface StoredValues {
    in_app_review_gate_v1: Partial<ReviewGateState>
  }
}

const KEY = 'in_app_review_gate_v1'
const CYCLE = 90 * 24 * 60 * 60_000
/** What opens right after a success comes first. */
const PAUSE = 700

/** Of this run of the app. */
const blockers = new Set<string>()
let sessionRequested = false
let asking: ReturnType<typeof setTimeout> | undefined

function read(): ReviewGateState {
  const stored = storage.get(KEY)
  const state: ReviewGateState = {
    cycleStartAt: 0,
    manualSaveCount: 0,
    smartEntrySessionCount: 0,
    activeDates: [],
    requestedInCycle: false,
    gachaTriggeredInCycle: false,
    manualReviewedForever: false,
    ...stored,
  }
  if (Date.now() - state.cycleStartAt < CYCLE) return state
  const { manualReviewedForever } = state
  storage.set(KEY, { cycleStartAt: Date.now(), manualReviewedForever })
  return read()
}

function change(fields: Partial<ReviewGateState>) {
  const state = { ...read(), ...fields }
  storage.set(KEY, state)
  return state
}

function isClosed() {
  const { manualReviewedForever, requestedInCycle } = read()
  return manualReviewedForever || requestedInCycle || !phone.askForReview || isFamilyMode()
}
const isHeldBack = () => sessionRequested || blockers.size > 0

/** False: this isn't the moment, or there is none any more. */
export function tryRequest(trigger: string) {
  if (isClosed() || isHeldBack()) return false
  clearTimeout(asking)
  asking = setTimeout(ask, PAUSE, trigger)
  return true
}

function ask(trigger: string) {
  if (isClosed() || isHeldBack()) return
  sessionRequested = true
  change({ requestedInCycle: true })
  phone.askForReview!().catch(error => console.warn('[reviewGate]', trigger, error))
}

/** The person was here on that day. */
export function markActiveDay(day = getCurrentDate()) {
  const days = new Set([...read().activeDates, day])
  change({ activeDates: [...days].sort().slice(-14) })
}

function wasHereThreeDays({ activeDates }: ReviewGateState) {
  const now = new Date()
  return [0, 1, 2].every(ago =>
    activeDates.includes(formatDate(new Date(now.getFullYear(), now.getMonth(), now.getDate() - ago, 12))),
  )
}

/** Somebody wrote something new into a diary by hand. */
export function onManualSaveSuccess() {
  const state = change({ manualSaveCount: read().manualSaveCount + 1 })
  if (state.manualSaveCount >= 5) tryRequest('manual_save_5')
  else if (wasHereThreeDays(state)) tryRequest('streak3_plus_record')
}

/** What the assistant read out of a sentence stands in the diary. */
export function onSmartEntrySessionSuccess() {
  const state = change({ smartEntrySessionCount: read().smartEntrySessionCount + 1 })
  if (state.smartEntrySessionCount >= 2) tryRequest('smart_entry_2')
  else if (wasHereThreeDays(state)) tryRequest('streak3_plus_record')
}

/** Somebody is done with what was drawn for their pets, and so much of it stands in the diary. */
export function onGachaResultClosed(savedCount: number) {
  if (savedCount < 1 || read().gachaTriggeredInCycle) return
  // Held back only, it has another chance.
  if (tryRequest('gacha_meal_close') || isClosed()) change({ gachaTriggeredInCycle: true })
}

/** While it is on, something lies on the screen over which nobody is asked. */
export const setBlocker = (name: string, on: boolean) => void (on ? blockers.add(name) : blockers.delete(name))
export const hasReviewBlocker = () => blockers.size > 0

export const markManualReviewedForever = () => void change({ manualReviewedForever: true })

export const getReviewGateState = () => ({ ...read(), blockers: [...blockers], sessionRequested })
