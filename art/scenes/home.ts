// Other people’s cats at home.
import { born, head, lying, paw, sitting, tail } from '../cat'
import { COATS } from '../coats'
import { C } from '../colours'
import { words } from '../letters'
import { at, box, flat, line, oval, path, small, solid, tube } from '../pen'
import * as T from '../things'
import { area, poly } from './ground'

// A year's summary with a cat on it.
export const desk = () => [
  area(0, 0, 360, 360, '#f3e3d4'),
  poly('M0 0L250 0L170 360L0 360Z', '#fbeee1'),
  area(0, 236, 360, 124, '#d9b48f'),
  area(0, 236, 360, 10, '#c79f78'),
  // books
  flat(box(292, 150, 20, 86, 3), '#9fc3ee'),
  flat(box(314, 138, 18, 98, 3), '#f2a7a0'),
  flat(box(334, 158, 26, 78, 3), '#a6dccb'),
  // screen
  solid(box(54, 44, 226, 164, 14), C.steel),
  area(66, 56, 202, 140, '#fff', 6),
  words('年终总结', { x: 82, y: 88, size: 21, c: '#43354d', align: 'left' }),
  words('今年我完成了', { x: 82, y: 116, size: 14, c: '#6e6078', align: 'left' }),
  words('jjjjjjjjjjjjjjjjjjjjjjjj', { x: 82, y: 138, size: 14, c: '#6e6078', align: 'left' }),
  words('jjjjjjjjjjjjjjjjjjjjjjjj', { x: 82, y: 160, size: 14, c: '#6e6078', align: 'left' }),
  // keyboard
  solid(path('M40 208L294 208L326 304Q328 314 316 314L18 314Q6 314 8 304Z'), C.steel),
  poly('M58 222L276 222L292 268L42 268Z', '#a5abc6'),
  born(COATS.grey, () => [
    tail('M262 268Q330 262 322 206', 22),
    lying('M96 212C150 176 268 190 276 254Q280 300 244 302L84 302Z'),
    head({ x: 108, y: 238, s: 0.92, r: -6, ears: 0.4, eyes: 'half', mouth: 'full', look: [-6, 6] }),
    paw({ x: 86, y: 298, r: 6 }),
    paw({ x: 138, y: 300, r: -4 }),
  ]),
  at({ x: 330, y: 308, s: 0.7 }, () => [
    tube('M-34-14Q-64-14-60 12Q-56 30-34 26', 9, C.coral),
    solid(path('M-36-34L36-34L32 40Q30 50 20 50L-20 50Q-30 50-32 40Z'), C.coral),
  ]),
]

// The basin is taken.
export const basin = () => [
  area(0, 0, 360, 420, '#d3e8ee'),
  line(
    'M0 84L360 84M0 168L360 168M0 252L360 252M60 0L60 84M180 0L180 84M300 0L300 84M120 84L120 168M240 84L240 168M60 168L60 252M300 168L300 252',
    { w: 4, c: '#bfdbe3' },
  ),
  solid(box(46, -60, 210, 172, 28), C.glass, { ink: '#a3c6d4', on: poly('M70-60L140-60L60 112L-10 112Z', '#fff') }),
  poly('M0 296L360 296L360 420L0 420Z', '#f4e6d8'),
  area(0, 296, 360, 10, '#dcc9b6'),
  born(COATS.tuxedo, () => [
    lying('M66 306C66 240 110 212 180 212S306 236 306 306Z', 'M180 190L330 190L330 320L240 320Q200 262 180 190Z'),
    head({ x: 138, y: 210, s: 1.04, r: -5, eyes: 'half', mouth: 'full', look: [6, 2] }),
  ]),
  // the tap drips on nobody's face
  tube('M300 276L300 180Q300 148 268 148L258 148Q240 148 240 164', 17, C.steel),
  solid(box(284, 120, 32, 14, 7), C.steel, small),
  line('M300 134L300 148', { w: 9 }),
  T.drop({ x: 240, y: 194, s: 0.5 }),
  solid(path('M30 274L330 274Q342 274 340 286Q328 376 244 376L116 376Q32 376 20 286Q18 274 30 274Z'), C.white),
  born(COATS.tuxedo, () => [paw({ x: 88, y: 276, s: 1.1 }), paw({ x: 190, y: 276, s: 1.1 })]),
]

// The new bed and the box it came in.
export const bed = () => [
  area(0, 0, 360, 300, '#e3dbf2'),
  poly('M186 0L290 0L170 196L46 196Z', '#f2edfb'),
  area(0, 190, 360, 110, '#d8b794'),
  line('M0 222L360 222M0 262L360 262M96 190L96 222M250 222L250 262M60 262L60 300M300 262L300 300', {
    w: 4,
    c: '#c9a57f',
  }),
  // the bed, with its label on
  at({ x: 276, y: 214, s: 0.86 }, () => [
    solid(path('M-92-6C-92-54 92-54 92-6L92 30Q92 52 66 52L-66 52Q-92 52-92 30Z'), C.pink),
    solid(oval(0, -6, 66, 22), C.white),
    line('M70-20L96-58', { w: 4 }),
    at({ x: 102, y: -68, r: 18 }, () => solid(box(-22, -14, 44, 28, 6), C.yellow, small)),
  ]),
  poly('M46 134L160 134L160 168L46 168Z', '#9c6446'),
  born(COATS.tabby, () => head({ x: 104, y: 104, s: 0.8, eyes: 'happy', mouth: 'w' })),
  at({ x: 104, y: 150, s: 0.98 }, () => T.carton({})),
  born(COATS.tabby, () => [paw({ x: 62, y: 150, s: 0.84 }), paw({ x: 146, y: 150, s: 0.84 })]),
]

// Too near to the lens.
export const nose = () => [
  area(0, 0, 360, 360, '#d8ead2'),
  poly('M0 0L150 0L80 360L0 360Z', '#ecf6e4'),
  poly('M0 300L360 300L360 360L0 360Z', '#c3d9b8'),
  born(COATS.siamese, () => [head({ x: 176, y: 196, s: 2.5, r: -8, eyes: 'wide', mouth: 'w', look: [-4, 4] })]),
]

// After the vet.
export const cone = () => [
  area(0, 0, 360, 360, '#efe3d6'),
  poly('M0 0L130 0L60 360L0 360Z', '#faf1e6'),
  area(0, 262, 360, 98, '#cdb6dd'),
  poly('M0 262Q180 244 360 262L360 280L0 280Z', '#dccbe8'),
  born(COATS.ginger, () => [
    tail('M226 318Q300 318 292 250', 21),
    at({ x: 176, y: 262, s: 1.2 }, () => sitting({})),
    T.coneBack({ x: 176, y: 176, s: 1.24 }),
    head({ x: 176, y: 134, s: 0.98, ears: 0.5, eyes: 'half', mouth: 'frown', look: [-4, 2] }),
    T.coneFront({ x: 176, y: 176, s: 1.24 }),
  ]),
]

// The cone turns out to be a bowl.
export const coneful = () => [
  area(0, 0, 360, 300, '#f6e2cf'),
  poly('M0 0L130 0L60 300L0 300Z', '#fdf0e1'),
  area(0, 236, 360, 64, '#ddb892'),
  born(COATS.ginger, () => [
    at({ x: 180, y: 262, s: 1.2 }, () => sitting({})),
    T.coneBack({ x: 180, y: 150, s: 1.36 }),
    head({ x: 180, y: 104, s: 0.98, eyes: 'happy', mouth: 'full', puff: true, look: [0, 2] }),
    T.kibble({ x: 180, y: 150, s: 1.08 }),
    T.coneFront({ x: 180, y: 150, s: 1.36 }),
  ]),
]
