// What is in the cupboard to keep a pet well and clean.
import { pawprint } from '../cat'
import { C } from '../colours'
import { type Ink, type Tone, at, box, flat, line, oval, path, small, solid } from '../pen'
import { fish } from './food'
import { noBugs } from './health'
import { label } from './provisions'

// A box of small bags, one of them taken out.
export const doses = (tone: Tone, motif: Ink) => [
  at({ x: 66, y: 40, r: 12 }, () =>
    solid(box(-24, -58, 48, 116, 6), C.white, {
      on: [flat(box(-40, -64, 80, 22), tone[0]!), flat(box(-40, 42, 80, 22), tone[0]!)],
    }),
  ),
  solid(box(-100, -58, 140, 162, 14), tone, { on: [label(-20, 84), at({ x: -30, y: 22 }, () => motif)] }),
]
export const pasteTube = (tone: Tone, motif: Ink) => [
  solid(path('M-56-104L56-104L42 58L-42 58Z'), tone, {
    on: [flat(box(-80, -110, 160, 24), '#fff7'), label(-56, 76), at({ y: -18 }, () => motif)],
  }),
  solid(path('M-32 54L32 54L36 98Q36 104 30 104L-30 104Q-36 104-36 98Z'), C.white),
]
export const oilBottle = () => [
  solid(path('M-58-34Q-58-54-38-54L38-54Q58-54 58-34L58 86Q58 104 40 104L-40 104Q-58 104-58 86Z'), C.orange, {
    on: [label(-14, 78), fish({ fill: C.blue[1], x: -4, y: 26, s: 1.3 })],
  }),
  solid(box(-46, -96, 92, 44, 12), C.white),
  [
    [92, 92, 0],
    [96, 62, 40],
  ].map(([x, y, r]) => at({ x, y, r }, () => solid(box(-20, -11, 40, 22, 11), C.yellow, small))),
]
// One dose for the neck, beside its box.
export const neckDrops = () => [
  solid(box(-100, -70, 118, 174, 14), C.deep, {
    on: [label(-24, 84), at({ x: -41, y: 18 }, () => pawprint({ s: 1.3, fill: C.deep[0] }))],
  }),
  at({ x: 68, y: 28, r: 8 }, () =>
    solid(path('M-7-76L7-76L9-42Q26-32 26-10L26 60Q26 74 12 74L-12 74Q-26 74-26 60L-26-10Q-26-32-9-42Z'), C.mint, {
      on: flat(box(-40, 0, 80, 40), '#fff'),
    }),
  ),
]
export const wormPills = () => [
  solid(box(-96, -66, 192, 170, 16), C.mint, { on: [label(-70, 80), noBugs({ y: -24, s: 0.5 })] }),
  [-58, -20, 20, 58].map(x => solid(oval(x, 58, 15), C.white, small)),
]
export const eyeDrops = () => [
  solid(path('M-14-60L-6-92Q0-98 6-92L14-60Z'), C.white),
  solid(box(-28, -66, 56, 28, 7), C.blue),
  solid(path('M-44-18Q-44-42-22-42L22-42Q44-42 44-18L44 88Q44 104 28 104L-28 104Q-44 104-44 88Z'), C.glass, {
    on: [label(-8, 74), flat(path('M-34 29Q0-2 34 29Q0 60-34 29Z'), C.blue[0]), flat(oval(0, 29, 11), C.deep[1])],
  }),
]
// A bottle with a nozzle for ears.
export const earWash = () => [
  solid(path('M-10-62L-8-104Q0-114 8-104L10-62Z'), C.white),
  solid(box(-30, -70, 60, 26, 8), C.deep),
  solid(path('M-54-22Q-54-48-30-48L30-48Q54-48 54-22L54 88Q54 104 38 104L-38 104Q-54 104-54 88Z'), C.lilac, {
    on: [
      label(-16, 88),
      solid(path('M-26 52C-40 4-24-14-10-6Q14 8 26 52Z'), C.fur, small),
      flat(path('M-15 46C-22 16-14 6-8 10Q6 20 12 46Z'), C.pink[0]),
    ],
  }),
]
export const litterBag = () => [
  line('M-30-96Q0-130 30-96', { w: 20 }),
  line('M-30-96Q0-130 30-96', { w: 8, c: C.green[1] }),
  solid(path('M-78-84Q-78-96-66-96L66-96Q78-96 78-84L88 88Q88 104 72 104L-72 104Q-88 104-88 88Z'), C.green, {
    on: [
      flat(path('M-120 20Q-40-4 0 20T120 20L120 120L-120 120Z'), C.fur[0]),
      [
        [-52, 60],
        [-26, 78],
        [2, 62],
        [30, 80],
        [54, 60],
        [-60, 88],
        [8, 92],
      ].map(([x, y]) => flat(box(x! - 11, y! - 5, 22, 10, 5), C.sand[1])),
      pawprint({ y: -36, s: 1.9 }),
    ],
  }),
]
