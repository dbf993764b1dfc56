import { C } from '../colours'
import { FINE, type Tone, at, both, box, flat, line, oval, path, small, solid, thing, tube } from '../pen'
import { cross } from './signs'

export const bow = thing<{ tone: Tone }>(({ tone }) => [
  solid(both('M0-4C-10-20-34-24-38-16Q-42 0-38 16C-34 24-10 20 0 4Z'), tone),
  solid(box(-9, -11, 18, 22, 8), tone),
])
export const cape = thing(() =>
  solid(path('M84 130C52 150 26 186 8 216Q28 212 36 228Q52 220 64 226L110 200L110 130Z'), C.coral),
)
export const jumper = thing<{ tone: Tone }>(({ tone }) =>
  solid(path('M-88 94C-88 34-48 0 0 0C48 0 88 34 88 94Z'), tone),
)
export const collar = thing(() => solid(both('M1 0C-18-8-52 2-56 18C-44 32-12 30 1 12Z'), C.white))
export const coat = thing(() =>
  solid(path('M-80 100C-78 44-54 0 0 0C54 0 78 44 80 100Q80 111 68 111L-68 111Q-80 111-80 100Z'), C.white, {
    on: [
      solid(path('M-40-14L40-14L0 62Z'), C.lilac[0], small),
      line('M0 66L0 116'),
      at({ x: -50, y: 80 }, () => [flat(box(-15, -15, 30, 30, 8), C.coral[0]), cross(10)]),
    ],
  }),
)
// A doctor's cap, between the ears.
export const cap = thing(() =>
  solid(path('M-44 14L-50-18Q-50-26-42-27Q0-36 42-27Q50-26 50-18L44 14Q0 4-44 14Z'), C.white, {
    on: at({ y: -11 }, () => flat([box(-5, -14, 10, 28, 2.5), box(-14, -5, 28, 10, 2.5)], C.coral[0])),
  }),
)
// Headphones with a microphone, on a head at the same place.
export const headset = thing(() => [
  tube('M-92 8C-92-84 92-84 92 8', 10, C.deep),
  tube('M-92 30Q-92 66-44 62', 6, C.deep, FINE),
  [-92, 92].map(x => solid(box(x - 14, -8, 28, 46, 13), C.coral)),
  solid(oval(-42, 61, 9, 8), C.coral, small),
])
// Worn by a cat sitting at the same place: the pack behind her, its straps before her.
export const backpack = thing(() => solid(box(-72, -40, 144, 96, 30), C.yellow))
export const straps = thing(() => [
  tube('M-28-34Q-34 4-56 22', 9, C.yellow, FINE),
  tube('M28-34Q34 4 56 22', 9, C.yellow, FINE),
])
