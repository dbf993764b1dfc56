import { head, paw, pawprint, sitting } from '../cat'
import { C } from '../colours'
import { FACE, at, box, flat, line, oval, path, small, solid, thing, tube } from '../pen'

const CARD = ['#e9bd8d', '#cf9a66'] as const
// An open carton; its rim is at y 0.
export const carton = thing(() => [
  solid(path('M-84 0L84 0L78 92Q77 100 68 100L-68 100Q-77 100-78 92Z'), CARD, { on: pawprint({ y: 68, s: 1.15, fill: '#fff9' }) }),
  solid(path('M-84 0L84 0L104 26Q108 34 98 34L-98 34Q-108 34-104 26Z'), CARD)])
// A closed parcel with its tape.
export const parcel = thing(() => solid(box(-70, -62, 140, 124, 14), CARD, { on: [flat(box(-17, -70, 34, 52), C.fur[1]), line('M-80-18L80-18'), at({ x: 34, y: 34 }, () => flat(box(-20, -12, 40, 24, 5), '#fff')), line('M20 30L48 30M20 38L38 38', { c: CARD[1], w: 4 })] }))
const wheel = (x: number, y: number, r = 24) => solid(oval(x, y, r), C.steel, { on: flat(oval(x, y, r * .4), FACE) })
export const truck = thing(() => [
  line('M-120-14L-108-14M-122 14L-110 14', { w: 8, c: C.lilac[1] }),
  solid(path('M40-36L76-36Q86-36 92-26L110 6Q114 12 114 20L114 52L40 52Z'), C.lilac, { on: solid(path('M58-18L74-18Q78-18 80-14L92 8L58 8Z'), C.glass, small) }),
  solid(box(-92, -66, 138, 120, 16), C.coral, { on: pawprint({ x: -24, y: -10, s: 2 }) }), wheel(-48, 62), wheel(72, 62)])
// The cat on her round.
export const scooter = thing(() => [
  line('M-122 40L-108 40M-122 64L-112 64', { w: 8, c: C.lilac[1] }),
  at({ x: -62, y: 10, s: .62 }, () => parcel({})),
  sitting({ x: 0, y: 30, s: .62 }), tube('M74 78L46-2L24-6', 11, C.steel),
  solid(path('M-96 52Q-92 36-74 36L-20 36Q-6 36 0 50L12 64L44 64L54 20L74 20L70 72Q68 90 52 90L-70 90Q-96 90-96 70Z'), C.coral), wheel(-62, 92, 22), wheel(76, 92, 22),
  head({ x: 6, y: -56, s: .72, eyes: 'firm', mouth: 'open', look: [14, 0] }), solid(path('M-56-64C-56-118 68-118 68-64Q6-80-56-64Z'), C.yellow), paw({ x: 28, y: 0, s: .8, r: -80 })])
