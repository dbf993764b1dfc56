/** On a phone a text field doesn't get the focus back: it would raise the keyboard. */
export const takesFocusBack = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement &&
  element.isConnected &&
  !(element.matches('input, textarea, [contenteditable]') && matchMedia('(pointer: coarse)').matches)

/** What a key scrolls that is pressed outside of it. */
export const scrollerIn = (element: Element) =>
  [...element.querySelectorAll<HTMLElement>('[tabindex="-1"]')].find(area => area.scrollHeight > area.clientHeight)

/**
 * The focus never ends on nothing. Where what has it is taken away, whatever stood around that gets it, up to its page or
 * sheet: keys and screen readers go on there, unless somebody knows a better place.
 */
export function keepFocus() {
  let path: Element[] = []
  const isNowhere = () => document.activeElement === document.body
  addEventListener('focusin', event => {
    const around = event.composedPath().filter(each => each instanceof Element)
    path = around.slice(0, around.findIndex(each => each.matches('.page-view, [role=dialog]')) + 1)
  })
  // A tap beside it means nothing to have it.
  addEventListener('focusout', () => queueMicrotask(() => path[0]?.isConnected && isNowhere() && (path = [])))
  new MutationObserver(() => {
    if (!path.length || path[0]!.isConnected || !isNowhere()) return
    const still = path.find(each => each.isConnected)
    path = []
    if (!(still instanceof HTMLElement)) return
    const place = scrollerIn(still) ?? still
    if (!place.hasAttribute('tabindex')) {
      place.tabIndex = -1
      place.addEventListener('blur', () => place.removeAttribute('tabindex'), { once: true })
    }
    place.focus({ preventScroll: true })
  }).observe(document.body, { subtree: true, childList: true })
}
