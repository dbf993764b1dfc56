const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 }

/**
 * For what holds a button for each of many days, of which Tab reaches one: the arrows go on from there, a day or a week
 * at a time, past those that can't be chosen.
 */
export function walkDays(event: KeyboardEvent) {
  const step = steps[event.key]
  if (!step) return
  event.preventDefault()
  const days = [...(event.currentTarget as HTMLElement).querySelectorAll('button')]
  let place = days.indexOf(event.target as HTMLButtonElement)
  do place += step
  while (days[place]?.disabled)
  days[place]?.focus()
}
