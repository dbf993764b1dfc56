// What is in the cupboard to eat, as it stands on a shelf.
import { pawprint } from '../cat'
import { C } from '../colours'
import { type Ink, type Place, at, box, flat, line, oval, path, small, solid, thing } from '../pen'
import { drop } from './cleaning'
import { fish } from './food'
import { duck } from './grooming'

export const drumstick = (place: Place) =>
  at({ r: -24, ...place }, () => [
    flat([box(14, -5, 30, 10, 4), oval(46, -6, 7.5), oval(46, 6, 7.5)], C.sand[1]),
    flat(path('M22-8C8-26-34-26-34 0C-34 26 8 26 22 8Q26 0 22-8Z'), C.orange[1]),
  ])
export const label = (y: number, h: number) => flat(box(-120, y, 240, h), '#fff')

// A bag of dry food, its top edge crimped.
export const foodBag = (tone: typeof C.mint, motif: Ink) => [
  solid(
    path(
      'M-76-104L-57-96L-38-104L-19-96L0-104L19-96L38-104L57-96L76-104L82-70L88 92Q88 106 74 106L-74 106Q-88 106-88 92L-82-70Z',
    ),
    tone,
    {
      on: [
        flat(box(-120, 62, 240, 60), tone[1]),
        flat(oval(0, 6, 54), '#fff'),
        motif,
        line('M-90-72L90-72', { c: tone[1] }),
        line('M-34 84L34 84', { w: 9, c: '#fff' }),
      ],
    },
  ),
]
// A pouch that stands on its own foot.
export const pouch = thing(() =>
  solid(path('M-60-88L60-88L56 68Q62 92 40 92L-40 92Q-62 92-56 68Z'), C.yellow, {
    on: [flat(box(-80, -100, 160, 26), '#fff7'), flat(oval(0, 8, 42), '#fff'), duck({ x: 2, y: 8, s: 0.86 })],
  }),
)
// Freeze-dried cubes in a jar.
export const cubeJar = () => [
  solid(path('M-70-44Q-70-62-52-62L52-62Q70-62 70-44L70 84Q70 104 50 104L-50 104Q-70 104-70 84Z'), C.glass, {
    on: [
      [
        [-46, 80, 8],
        [-10, 84, -12],
        [28, 82, 14],
        [54, 66, 30],
        [-52, 46, 28],
        [-22, 50, -6],
        [14, 48, 18],
        [44, 34, -10],
        [-38, 16, 10],
        [-4, 18, 34],
        [26, 8, 6],
      ].map(([x, y, r]) => at({ x, y, r }, () => solid(box(-15, -14, 30, 28, 5), ['#ffd9b8', '#efb88c'], small))),
      line('M-50-36L-50 40', { w: 8, c: '#fffc' }),
    ],
  }),
  solid(box(-76, -92, 152, 34, 12), C.coral),
]
// Treats in sticks, in a cup.
export const treatSticks = () => [
  [
    [-44, -18],
    [-16, -6],
    [14, 6],
    [42, 18],
  ].map(([x, r]) =>
    at({ x, y: 4, r }, () =>
      solid(box(-14, -108, 28, 150, 5), C.coral, {
        on: [
          flat(box(-20, -112, 40, 20), '#fff7'),
          flat(box(-20, -64, 40, 46), '#fff'),
          fish({ fill: C.coral[1], x: -2, y: -41, s: 0.5 }),
        ],
      }),
    ),
  ),
  solid(path('M-72 8L72 8L60 92Q58 104 46 104L-46 104Q-58 104-60 92Z'), C.yellow, { on: pawprint({ y: 58, s: 1.3 }) }),
]
export const catGrass = () => [
  [
    [-44, -58, -16],
    [-22, -88, -8],
    [0, -70, 2],
    [20, -92, 8],
    [44, -60, 18],
  ].map(([x, y, r]) =>
    at({ x, r }, () => solid(path(`M-11 40Q-12 ${y! + 30} 2 ${y}Q14 ${y! + 34} 11 40Z`), C.green, small)),
  ),
  solid(path('M-74 18L74 18L62 94Q60 104 50 104L-50 104Q-60 104-62 94Z'), C.coral, { on: label(52, 26) }),
  solid(box(-84, 6, 168, 28, 10), C.coral),
]
export const milkCarton = () => [
  solid(path('M-54-58L-40-98L40-98L54-58L54 88Q54 104 38 104L-38 104Q-54 104-54 88Z'), C.white, {
    on: [
      flat(path('M-120 40Q-60 10 0 40T120 40L120 120L-120 120Z'), C.blue[0]),
      line('M-60-58L60-58'),
      drop({ y: -12, s: 1.3 }),
    ],
  }),
  solid(box(-46, -112, 92, 20, 6), C.blue),
]
