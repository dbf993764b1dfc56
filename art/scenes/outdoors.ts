// Other people’s cats on the balcony, outside, dressed up and on the run.
import { born, head, lying, paw, sitting, tail } from '../cat'
import { COATS } from '../coats'
import { C } from '../colours'
import { at, box, flat, line, oval, path, small, solid, tube } from '../pen'
import { area, poly, dots } from './ground'

// Sun on the balcony, a cat on her back.
export const sun = () => [
  area(0, 0, 360, 480, '#dcb98f'),
  line('M72 0L72 480M144 0L144 480M216 0L216 480M288 0L288 480', { w: 5, c: '#cba679' }),
  line('M0 130L72 130M72 300L144 300M144 90L216 90M216 350L288 350M288 180L360 180M144 420L216 420', {
    w: 5,
    c: '#cba679',
  }),
  poly('M40 0L180 0L60 480L-80 480Z', '#f5dcb2'),
  poly('M236 0L360 0L360 60L250 480L116 480Z', '#f5dcb2'),
  // photographed from the wrong end
  born(COATS.calico, () =>
    at({ x: 186, y: 236, r: 172 }, () => [
      tail('M30 150Q84 176 66 224', 24),
      solid(path('M-66-40C-92 30-84 110-50 148Q0 182 50 148C84 110 92 30 66-40Z'), COATS.calico.fur, {
        on: [flat(oval(66, 96, 38, 50), '#ffb868'), flat(oval(-70, 40, 26, 40), '#75668b')],
      }),
      head({ y: -74, s: 1.1, ears: 0.25, eyes: 'closed', mouth: 'open' }),
      paw({ x: -50, y: 16, s: 1.15, r: -150 }),
      paw({ x: 50, y: 16, s: 1.15, r: 150 }),
      paw({ x: -54, y: 128, s: 1.25, r: 30 }),
      paw({ x: 54, y: 128, s: 1.25, r: -30 }),
    ]),
  ),
  at({ x: 326, y: 60, s: 0.9 }, () => [
    solid(
      [oval(-34, -8, 30, 13, 30), oval(30, -14, 30, 13, -36), oval(0, 34, 13, 30), oval(0, -34, 13, 28, 8)],
      C.green,
    ),
    solid(oval(0, 0, 20), C.coral, small),
  ]),
]

// First time out, in her backpack.
export const outside = () => [
  area(0, 0, 360, 450, '#dbe8f7'),
  poly('M0 250Q100 214 200 244T360 232L360 450L0 450Z', '#f3f7ff'),
  poly('M0 366Q120 338 220 364T360 356L360 450L0 450Z', '#e2eafa'),
  [
    [50, 236, 1],
    [316, 226, 1.2],
    [256, 220, 0.7],
  ].map(([x, y, s]) =>
    at({ x: x!, y: y!, s: s! }, () => [
      flat(box(-6, -10, 12, 26), '#a98576'),
      poly('M0-120L44-46L-44-46Z', '#a9cbb9'),
      poly('M0-84L54-4L-54-4Z', '#9cc0ad'),
      poly('M0-124L18-92Q0-84-18-92Z', '#fff'),
    ]),
  ),
  dots(
    [
      [30, 40, 5],
      [92, 90, 4],
      [150, 30, 5],
      [210, 80, 4],
      [282, 34, 5],
      [336, 90, 4],
      [120, 150, 4],
      [20, 130, 4],
    ],
    '#fff',
  ),
  at({ x: 180, y: 290 }, () => [
    line('M-34-142Q0-176 34-142', { w: 24 }),
    line('M-34-142Q0-176 34-142', { w: 11, c: C.yellow[1] }),
    solid(box(-116, -140, 232, 270, 64), C.yellow),
    solid(box(-84, 74, 168, 66, 18), C.orange),
    solid(oval(0, -32, 88), C.glass, {
      on: born(COATS.white, () => [
        lying('M-80 120C-80 30-40 10 0 10S80 30 80 120Z'),
        head({ x: 0, y: -12, s: 0.84, ears: 0.2, eyes: 'wide', mouth: 'o', look: [8, -4] }),
      ]),
    }),
    line('M-62-72Q-50-96-28-102', { w: 9, c: '#fff' }),
  ]),
]

// Dressed up for the year of the goat.
export const horns = () => [
  area(0, 0, 360, 360, '#ffd9d2'),
  poly('M230 0L340 0L220 360L70 360Z', '#ffe7e1'),
  area(0, 290, 360, 70, '#f2a79d'),
  born(COATS.white, () => [
    tail('M250 318Q322 322 312 250', 21),
    at({ x: 180, y: 262, s: 1.24 }, () => sitting({})),
    [-1, 1].map(k =>
      at({ x: 180 + 40 * k, y: 84 }, () => tube(`M0 8Q${8 * k}-46 ${44 * k}-38Q${64 * k}-28 ${50 * k}-8`, 17, C.sand)),
    ),
    head({ x: 180, y: 144, s: 1.12, ears: 0.7, eyes: 'half', mouth: 'full', look: [0, 2] }),
  ]),
  solid(path('M108 204Q180 236 252 204L258 228Q180 262 102 228Z'), C.coral),
  solid(path('M206 232L240 226L250 292L216 296Z'), C.coral, { on: line('M216 276L254 272', { w: 8, c: '#ffdc70' }) }),
  solid(oval(180, 246, 15), C.yellow, small),
]

// A film: gone before the picture was taken.
export const dash = () => [
  area(0, 0, 360, 420, '#f6e7cf'),
  poly('M0 0L120 0L40 420L0 420Z', '#fdf4e3'),
  area(0, 270, 360, 150, '#d7b592'),
  flat(oval(190, 346, 190, 44), '#f3c4cd'),
  flat(oval(190, 346, 150, 32), '#f9dbe0'),
  // a bookcase
  flat(box(214, 40, 170, 190, 10), '#d2ad87'),
  flat([box(226, 54, 150, 74, 4), box(226, 142, 150, 76, 4)], '#b98e68'),
  flat([box(236, 70, 16, 58, 2), box(286, 66, 18, 62, 2)], '#8fb8e6'),
  flat([box(254, 78, 14, 50, 2), box(306, 74, 16, 54, 2)], '#f2a7a0'),
  flat([box(270, 72, 14, 56, 2), box(240, 158, 60, 18, 2)], '#a6dccb'),
  flat(box(236, 178, 70, 18, 2), '#ffdc8c'),
  line('M20 210L76 210M6 250L58 250M24 290L70 290', { w: 9, c: '#fff' }),
  born(COATS.ginger, () => [
    tail('M116 230Q60 204 42 150', 21),
    lying(
      'M96 224C120 176 214 168 268 210C284 250 300 268 322 282Q332 296 316 304Q282 306 250 276Q190 268 150 282L84 320Q66 324 68 306Q74 290 104 266Z',
      'M120 150L250 150L230 222Q170 232 120 226Z',
    ),
    head({ x: 240, y: 188, s: 0.86, r: 6, ears: -0.2, eyes: 'wide', mouth: 'open', look: [18, -4] }),
  ]),
  line('M372 18L338 74', { w: 9 }),
  [34, -6, 14].map((r, i) =>
    at({ x: 338, y: 74, r, s: 0.66 }, () =>
      solid(path('M0 0C26 22 26 64 0 84C-26 64-26 22 0 0Z'), [C.blue, C.yellow, C.coral][i]!),
    ),
  ),
]
