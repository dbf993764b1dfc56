/** How a wheel moves. Places are in rows, times in milliseconds. */

/** A flung wheel loses its speed in this time, a pushed one goes to its row in the other. */
export const fling = 320
export const push = 70

export const lastRow = (count: number) => Math.max(0, count - 1)

/** The row where a wheel will stop. */
export function restingRow(place: number, speed: number, count: number) {
  return Math.min(Math.max(Math.round(place + speed * fling), 0), lastRow(count))
}

/** Where it is after some time on its way to a row. */
export function placeAfter(time: number, from: number, to: number, slowness: number) {
  const left = (from - to) * Math.exp(-time / slowness)
  return Math.abs(left) < 0.005 ? to : to + left
}

/** Pulled past an end, it follows the finger reluctantly. */
export function stretched(place: number, count: number) {
  const inside = Math.min(Math.max(place, 0), lastRow(count))
  return inside + (place - inside) * 0.3
}
