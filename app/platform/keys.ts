/** An input method still chooses the characters, and the key is meant for it. Safari says so by the code alone. */
export const isComposing = (event: KeyboardEvent) => event.isComposing || event.keyCode === 229

/** A return in a field of one line, which says that what was typed is done. */
export const endsTyping = (event: KeyboardEvent) =>
  event.key === 'Enter' && event.target instanceof HTMLInputElement && !isComposing(event)
