import { head, paw, pawprint, sitting } from '../cat'
import { C } from '../colours'
import { FACE, at, box, flat, line, oval, path, small, solid, thing, tube } from '../pen'

const CARD = ['#e9bd8d', '#cf9a66'] as const
// An open carton; its rim is at y 0.
export const carton = thing(() => [
  solid(path('M-84 0L84 0L78 92Q77 100 68 100L-68 100Q-77 100-78 92Z'), CARD, {
    on: pawprint({ y: 68, s: 1.15, fill: '#fff9' }),
  }),
  solid(path('M-84 0L84 0L104 26Q108 34 98 34L-98 34Q-108 34-104 26Z'), CARD),
])
// A closed parcel with its tape.
export const parcel = thing(() =>
  solid(box(-70, -62, 140, 124, 14), CARD, {
    on: [
      flat(box(-17, -70, 34, 52), C.fur[1]),
      line('M-80-18L80-18'),
      at({ x: 34, y: 34 }, () => flat(box(-20, -12, 40, 24, 5), '#fff')),
      line('M20 30L48 30M20 38L38 38', { c: CARD[1], w: 4 }),
    ],
  }),
)
const wheel = (x: number, y: number, r = 24) => solid(oval(x, y, r), C.steel, { on: flat(oval(x, y, r * 0.4), FACE) })
export const truck = thing(() => [
  line('M-120-14L-108-14M-122 14L-110 14', { w: 8, c: C.lilac[1] }),
  solid(path('M40-36L76-36Q86-36 92-26L110 6Q114 12 114 20L114 52L40 52Z'), C.lilac, {
    on: solid(path('M58-18L74-18Q78-18 80-14L92 8L58 8Z'), C.glass, small),
  }),
  solid(box(-92, -66, 138, 120, 16), C.coral, { on: pawprint({ x: -24, y: -10, s: 2 }) }),
  wheel(-48, 62),
  wheel(72, 62),
])
// The cat on her round.
export const scooter = thing(() => [
  line('M-124 44L-112 44M-122 66L-112 66', { w: 8, c: C.lilac[1] }),
  at({ x: -70, y: 2, s: 0.6 }, () => parcel({})),
  tube('M74 10L66-28L44-34', 10, C.steel),
  sitting({ x: -8, y: 20, s: 0.62 }),
  solid(
    path(
      'M-102 74Q-104 40-74 40L-26 40Q-14 40-8 52L2 74L42 74L60 6Q62-4 72-4L80-4Q90-2 88 10L76 82Q74 94 62 94L-90 94Q-102 94-102 74Z',
    ),
    C.coral,
  ),
  wheel(-62, 92, 22),
  wheel(76, 92, 22),
  head({ x: 0, y: -58, s: 0.72, eyes: 'firm', mouth: 'open', look: [14, 0] }),
  solid(path('M-62-66C-62-120 62-120 62-66Q0-82-62-66Z'), C.yellow),
  paw({ x: 42, y: -24, s: 0.76, r: -80 }),
])
