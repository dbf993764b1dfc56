// Things that stand for a place on the page about oneself.
import { pawprint } from '../cat'
import { C } from '../colours'
import { box, flat, line, oval, path, small, solid, thing } from '../pen'

export const calculator = thing(() => [
  solid(box(-76, -100, 152, 200, 26), C.lilac, {
    on: flat(
      [-40, 0, 40].flatMap(x => [6, 42, 78].map(y => box(x - 14, y - 13, 28, 24, 8))),
      '#fff',
    ),
  }),
  flat(box(26, 29, 28, 60, 8), C.coral[0]),
  solid(box(-54, -78, 108, 50, 12), C.glass, { ...small, on: line('M14-53L36-53', { w: 9 }) }),
])
export const gift = thing(() => [
  solid(path('M-4-62C-30-112-74-110-70-80C-68-60-36-56-4-58ZM4-62C30-112 74-110 70-80C68-60 36-56 4-58Z'), C.coral),
  solid(path('M-82-10L82-10L82 82Q82 98 66 98L-66 98Q-82 98-82 82Z'), C.yellow, {
    on: flat(box(-17, -20, 34, 130), C.coral[0]),
  }),
  solid(box(-96, -58, 192, 52, 14), C.yellow, { on: flat(box(-17, -70, 34, 80), C.coral[0]) }),
])
export const pin = thing(() => [
  flat(oval(0, 98, 46, 11), C.claw[0]),
  solid(path('M0 98C-12 98-80 26-80-26C-80-72-46-106 0-106S80-72 80-26C80 26 12 98 0 98Z'), C.coral),
  solid(oval(0, -28, 42), C.white, small),
  pawprint({ y: -29, s: 1.35, fill: C.deep[0] }),
])
export const stamp = thing(() => [solid(oval(0, 0, 104), C.pink), pawprint({ y: 0, s: 3.4 })])
