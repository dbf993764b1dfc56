import type { Weighing } from './weights'

/** The chart's own measure: its height is 0.55 of its width. */
export const CHART = { width: 311, height: 171, left: 30, right: 14, top: 14, bottom: 28 }
const LINES = 4
const LEAST = (LINES - 1) / 10
const LETTER = 6
const ROOM = 8

/** Where the newest weighings stand: at equal distances, the lightest on the lowest line and the heaviest on the highest. */
export function drawCurve(weighings: readonly Weighing[], most: number) {
  const shown = weighings.slice(-Math.max(1, most || 18))
  if (!shown.length) return
  const { width, height, left, right, top, bottom } = CHART
  const weights = shown.map(({ w }) => w)
  let [low, high] = [Math.min(...weights), Math.max(...weights)]
  // Each line has a number of its own, also where hardly anything changed.
  const missing = Math.round(10 * (low === high ? 1 : LEAST - (high - low)))
  if (missing > 0) {
    low = Math.max(0, low - Math.floor(missing / 2) / 10)
    high += Math.ceil(missing / 2) / 10
  }

  const spread = width - left - right
  const drop = height - top - bottom
  const points = shown.map(({ ts, w }, index) => {
    const date = new Date(ts * 1000)
    return {
      x: left + (shown.length === 1 ? spread / 2 : (index / (shown.length - 1)) * spread),
      y: top + ((high - w) / (high - low)) * drop,
      label: `${date.getMonth() + 1}/${date.getDate()}`,
    }
  })

  // Dates that would touch are left out, counted from the newest.
  const widest = Math.max(...points.map(({ label }) => label.length)) * LETTER + ROOM
  const step = shown.length > 1 ? Math.ceil(widest / (spread / (shown.length - 1))) : 1

  return {
    lines: Array.from({ length: LINES }, (_, index) => {
      const part = index / (LINES - 1)
      return { y: top + drop * part, label: (high - (high - low) * part).toFixed(1) }
    }),
    points: points.map((point, index) => ({ ...point, dated: (points.length - 1 - index) % step === 0 })),
    path: smooth(points),
    under: `${smooth(points)}V${height - bottom}H${points[0]!.x}Z`,
  }
}

/** Through every point, with handles of a sixth of the way between its neighbours. */
function smooth(points: readonly { x: number; y: number }[]) {
  const at = (index: number) => points[Math.min(Math.max(index, 0), points.length - 1)]!
  const curves = points.slice(1).map((end, index) => {
    const start = at(index)
    const [before, after] = [at(index - 1), at(index + 2)]
    const numbers = [
      start.x + (end.x - before.x) / 6,
      start.y + (end.y - before.y) / 6,
      end.x - (after.x - start.x) / 6,
      end.y - (after.y - start.y) / 6,
      end.x,
      end.y,
    ]
    return `C${numbers.map(number => number.toFixed(1)).join(' ')}`
  })
  return `M${at(0).x} ${at(0).y}${curves.join('')}`
}
