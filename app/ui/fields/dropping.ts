/** Takes out of a field what can't stand there. A text that is pasted with it is no longer than without. */
export function keepTyped(event: Event, drop?: RegExp, most: number | string = Infinity) {
  const field = event.target as HTMLInputElement
  const kept = drop ? field.value.replace(drop, '').slice(0, Number(most)) : field.value
  if (kept !== field.value) field.value = kept
  return kept
}
