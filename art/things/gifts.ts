import { pawprint } from '../cat'
import { C } from '../colours'
import { type Tone, at, both, box, flat, line, oval, path, small, solid, thing } from '../pen'
import { letter } from './quick'

const BISCUIT = ['#f3c685', '#d99c55'] as const
// The coin of the app is a biscuit with ears.
export const biscuit = thing(() =>
  solid([oval(0, 6, 60, 54), both('M-56-2C-64-34-62-60-52-60Q-34-56-20-42L0 0Z')], BISCUIT, {
    on: [
      flat([oval(-22, 6, 5.5, 7), oval(22, 6, 5.5, 7)], C.brown[1]),
      line('M-11 20Q-6 27 0 20Q6 27 11 20', { w: 6, c: C.brown[1] }),
      flat(
        [oval(-38, 24, 3.5), oval(38, 24, 3.5), oval(0, -24, 3.5), oval(-16, 44, 3.5), oval(20, 42, 3.5)],
        BISCUIT[1],
      ),
    ],
  }),
)
const knot = (tone: Tone) => [
  solid(both('M0 0C-8-26-36-34-40-20Q-42-4 0 0Z'), tone),
  solid(oval(0, -2, 10), tone, small),
]
export const present = thing<{ tone?: Tone; ribbon?: Tone }>(({ tone = C.lilac, ribbon = C.yellow }) => [
  solid(box(-70, -14, 140, 94, 14), tone, { on: flat(box(-15, -40, 30, 140), (ribbon as readonly string[])[0]!) }),
  solid(box(-80, -38, 160, 36, 10), tone, { on: flat(box(-15, -50, 30, 80), (ribbon as readonly string[])[0]!) }),
  at({ y: -42, s: 1.15 }, () => knot(ribbon)),
])
export const openPresent = thing(() => [
  at({ x: 50, y: -84, r: 28 }, () =>
    solid(box(-80, -18, 160, 34, 10), C.lilac, { on: flat(box(-15, -40, 30, 80), C.yellow[0]) }),
  ),
  solid(box(-70, -14, 140, 94, 14), C.lilac, { on: flat(box(-15, -40, 30, 140), C.yellow[0]) }),
])

// An open letter; page: what lies in it.
export const openLetter = thing<{ tone?: Tone; page?: string }>(({ tone = C.lilac, page = '' }) => [
  solid(path('M-104-10L-14-86Q0-98 14-86L104-10L104 68L-104 68Z'), [C.deep[0], C.deep[1]]),
  page,
  solid(path('M-104-6L0 56L104-6L104 66Q104 88 82 88L-82 88Q-104 88-104 66Z'), tone, {
    on: line('M-98 86L-26 40M98 86L26 40'),
  }),
])
export const page = thing(() =>
  solid(box(-76, -74, 152, 130, 12), C.white, {
    on: line('M-46-42L46-42M-46-16L46-16M-46 10L10 10', { w: 10, c: C.claw[0] }),
  }),
)
export const wrapped = thing(() => [
  letter({ tone: C.yellow }),
  flat(box(-14, -69, 28, 144), C.coral[0]),
  line('M-14-69L-14 75M14-69L14 75'),
  at({ y: 4, s: 1.25 }, () => knot(C.coral)),
])
export const ribbonTag = thing(() => [
  solid(both('M-96-10L-118-34L-70-34L-70 34L-118 34Z'), C.coral),
  solid(box(-88, -44, 176, 76, 20), C.yellow, {
    on: [
      pawprint({ y: -8, s: 1.5, fill: C.brown[1] }),
      flat(
        [
          path('M-56-20Q-53-9-42-6Q-53-3-56 8Q-59-3-70-6Q-59-9-56-20Z'),
          path('M56-20Q59-9 70-6Q59-3 56 8Q53-3 42-6Q53-9 56-20Z'),
        ],
        '#fff',
      ),
    ],
  }),
])
export const stamp = thing(() => [
  line('M-44 4L-12 36L48-32', { w: 34 }),
  line('M-44 4L-12 36L48-32', { w: 22, c: C.mint[0] }),
])
