/** A mouse brings up the rest of a row that scrolls sideways with its wheel. At the row's end the page scrolls on. */
export function wheelSideways(event: WheelEvent) {
  if (event.deltaX || event.ctrlKey) return
  const row = event.currentTarget as HTMLElement
  const before = row.scrollLeft
  row.scrollLeft += event.deltaY
  if (row.scrollLeft !== before) event.preventDefault()
}
