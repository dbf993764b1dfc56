/** On a phone a text field doesn't get the focus back: it would raise the keyboard. */
export const takesFocusBack = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement &&
  element.isConnected &&
  !(element.matches('input, textarea, [contenteditable]') && matchMedia('(pointer: coarse)').matches)
