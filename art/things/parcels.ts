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
      flat(box(-54, 22, 40, 24, 5), '#fff'),
      line('M-48 30L-20 30M-48 38L-30 38', { c: CARD[1], w: 4 }),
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
  line('M-128 42L-116 42M-126 64L-114 64', { w: 8, c: C.lilac[1] }),
  at({ x: -70, y: 6, s: 0.58 }, () => parcel({})),
  tube('M78 34L64 2L46 0', 10, C.steel),
  sitting({ x: -8, y: 20, s: 0.74 }),
  solid(
    path(
      'M-100 76Q-102 42-74 42L-28 42Q-16 42-10 54L0 74L42 74L58 30Q60 20 70 20L80 20Q90 22 88 34L76 82Q74 94 62 94L-88 94Q-100 94-100 76Z',
    ),
    C.coral,
  ),
  wheel(-60, 92, 21),
  wheel(74, 92, 21),
  at({ x: -8, y: -50 }, () => [
    head({ s: 0.72, eyes: 'happy', mouth: 'open', look: [12, 0] }),
    solid(path('M-45-26Q-45-62 0-64Q45-62 45-26Q0-40-45-26Z'), C.yellow),
  ]),
  paw({ x: 42, y: 2, s: 0.78, r: -20 }),
])
