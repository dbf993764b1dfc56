import { C } from '../colours'
import { at, box, flat, line, oval, path, small, solid, thing, tube } from '../pen'
import { cross } from './signs'

export const drop = thing(() => solid(path('M0-22Q17-2 17 8Q17 23 0 23Q-17 23-17 8Q-17-2 0-22Z'), C.blue, small))
export const bubble = thing(() =>
  solid(oval(0, 0, 13), C.glass, { ...small, on: line('M-5-3Q-4-6-1-7', { w: 4, c: '#fff' }) }),
)
// Sprays to the left, from -50,-62.
export const sprayer = thing(() => [
  tube('M-14-52Q-20-34-34-30', 8, C.coral[1]),
  solid(path('M-13-60L13-60L15-32Q36-26 36-4L36 54Q36 68 22 68L-22 68Q-36 68-36 54L-36-4Q-36-26-15-32Z'), C.mint, {
    on: [flat(box(-50, -2, 100, 48), '#fff'), at({ y: 22 }, () => [flat(oval(0, 0, 18), C.coral[0]), cross(11)])],
  }),
  solid(path('M-48-74L16-80Q32-80 32-66L32-52L-18-52L-24-58L-48-58Z'), C.coral),
])
export const mist = thing(() =>
  line('M0 0L-16 0M-2-15L-18-21M-2 15L-18 21M-34 0L-36 0M-34-26L-36-27M-34 26L-36 27', { w: 9, c: C.blue[1] }),
)
export const sponge = thing(() =>
  solid(box(-34, -19, 68, 38, 12), C.yellow, {
    on: [
      flat(box(-50, 4, 100, 40), C.green[0]),
      flat([oval(-16, -7, 4), oval(4, -10, 3), oval(18, -4, 4)], C.yellow[1]),
    ],
  }),
)
export const brush = thing(() => [
  solid(path('M-36 4L36 4L42 32L-42 32Z'), C.white, {
    on: line('M-22 0L-24 50M0 0L0 50M22 0L24 50', { c: C.white[1] }),
  }),
  solid(box(-42, -16, 84, 24, 12), C.orange),
])
// A pleated filter of a drinking fountain.
export const filter = thing(() => [
  solid(box(-56, -46, 112, 92), C.white, {
    on: line('M-34-60L-34 60M-11-60L-11 60M12-60L12 60M35-60L35 60', { w: 6, c: C.white[1] }),
  }),
  solid(box(-66, 38, 132, 26, 12), C.blue),
  solid(box(-66, -64, 132, 26, 12), C.blue),
])
// A sachet that keeps food dry.
export const sachet = thing(() =>
  solid(path('M-54-66L-36-60L-18-66L0-60L18-66L36-60L54-66L60 66L40 60L20 66L0 60L-20 66L-40 60L-60 66Z'), C.white, {
    on: [
      flat([box(-80, -80, 160, 36), box(-80, 44, 160, 40)], C.blue[0]),
      drop({ s: 1.25 }),
      line('M-27-28L27 28', { w: 15, c: '#fff' }),
      line('M-27-28L27 28', { w: 8, c: C.coral[1] }),
    ],
  }),
)
