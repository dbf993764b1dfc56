import { pawprint } from '../cat'
import { C } from '../colours'
import { at, box, flat, line, path, solid, thing } from '../pen'

const CARD = ['#e9bd8d', '#cf9a66'] as const
// An open carton; its rim is at y 0.
export const carton = thing(() => [
  solid(path('M-84 0L84 0L78 92Q77 100 68 100L-68 100Q-77 100-78 92Z'), CARD, { on: pawprint({ y: 68, s: 1.15, fill: '#fff9' }) }),
  solid(path('M-84 0L84 0L104 26Q108 34 98 34L-98 34Q-108 34-104 26Z'), CARD)])
// A closed parcel with its tape.
export const parcel = thing(() => solid(box(-70, -62, 140, 124, 14), CARD, { on: [flat(box(-17, -70, 34, 52), C.fur[1]), line('M-80-18L80-18'), at({ x: 34, y: 34 }, () => flat(box(-20, -12, 40, 24, 5), '#fff')), line('M20 30L48 30M20 38L38 38', { c: CARD[1], w: 4 })] }))
