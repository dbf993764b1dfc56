import { C } from '../colours'
import { FACE, box, flat, line, oval, path, solid, thing } from '../pen'

export const cross = (s: number) =>
  flat([box(-s * 0.34, -s, s * 0.68, s * 2, s * 0.16), box(-s, -s * 0.34, s * 2, s * 0.68, s * 0.16)], '#fff')
export const tick = thing(() => solid(oval(0, 0, 47), C.mint, { on: line('M-22 0L-6 16L23-15', { w: 13, c: '#fff' }) }))
export const alarm = thing(() =>
  solid(oval(0, 0, 54), C.coral, { on: [line('M0-26L0 6', { w: 15, c: '#fff' }), flat(oval(0, 26, 8.5), '#fff')] }),
)
export const heart = thing(() => solid(path('M0 17C-28-2-18-19-8-17Q-2-16 0-9Q2-16 8-17C18-19 28-2 0 17Z'), C.coral))
export const crossTile = thing(() => solid(box(-43, -43, 86, 86, 22), C.coral, { on: cross(27) }))
export const sparkle = thing(() => solid(path('M0-16Q3-3 16 0Q3 3 0 16Q-3 3-16 0Q-3-3 0-16Z'), C.yellow[0]))
export const zed = thing(() => line('M0 0L22 0L0 24L22 24', { w: 9, c: C.deep[0] }))
export const caution = thing(() =>
  solid(path('M-13-48Q0-68 13-48L62 36Q72 56 50 57L-50 57Q-72 56-62 36Z'), C.yellow, {
    on: [line('M0-20L0 12', { w: 14, c: FACE }), flat(oval(0, 34, 8), FACE)],
  }),
)

// A star with soft points.
const STAR =
  Array.from({ length: 10 }, (_, i) => {
    const spoke = (k: number, r: number) =>
      `${(r * Math.sin((k * Math.PI) / 5)).toFixed(1)} ${(-r * Math.cos((k * Math.PI) / 5)).toFixed(1)}`
    return i % 2 ? `L${spoke(i, 55)}` : `${i ? 'L' : 'M'}${spoke(i - 0.24, 86)}Q${spoke(i, 112)} ${spoke(i + 0.24, 86)}`
  }).join('') + 'Z'
export const star = thing(() => solid(path(STAR), C.yellow))
