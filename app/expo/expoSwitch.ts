/** Midnight after the fair's last day, where it takes place. */
export const YACHONG_EXPO_EXPIRE_AT_MS = Date.parse('2026-08-23T16:00:00.000Z')

/** Whether the fair still goes on, by the phone's own clock. */
export const isYachongExpoOpen = (now = Date.now()) => now < YACHONG_EXPO_EXPIRE_AT_MS
