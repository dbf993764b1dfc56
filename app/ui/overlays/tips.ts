/** Lengths in pixels from the upper left corner of the app's frame. */
export interface Box {
  left: number
  top: number
  width: number
  height: number
}

/** Where an element or a box of the window lies in the frame; on a wide screen the frame stands in its middle. */
export function inFrame(box: Box, frame: Element): Box {
  const { left, top } = frame.getBoundingClientRect()
  return { left: box.left - left, top: box.top - top, width: box.width, height: box.height }
}

/** A box with room around it, as far as the frame's upper left corner allows. None if nothing is left of it. */
export function holeAround({ left, top, width, height }: Box, padding: number): Box | undefined {
  const hole = {
    left: Math.max(0, left - padding),
    top: Math.max(0, top - padding),
    width: width + 2 * padding,
    height: height + 2 * padding,
  }
  return width > 0 && height > 0 ? hole : undefined
}

/**
 * Where a tip of that width stands beside what it speaks of: centred, but never over the frame's edges, with its arrow
 * still pointing at the middle. It stands above only if there is more room and enough of it.
 */
export function placeTip(target: Box, frame: { width: number; height: number }, width: number, side = 'auto') {
  const middle = target.left + target.width / 2
  const below = frame.height - (target.top + target.height)
  const left = Math.max(12, Math.min(frame.width - width - 12, middle - width / 2))
  return {
    above: side === 'top' || (side !== 'bottom' && target.top > below && target.top > 140),
    left,
    arrow: Math.max(18, Math.min(width - 18, middle - left)),
  }
}
