/** Who asks, and where the phone is by now: its days begin there, wherever the host stands. */
export const callerHeaders = (sender: string) => ({
  'x-user-id': sender,
  'x-time-zone': Intl.DateTimeFormat().resolvedOptions().timeZone,
})
