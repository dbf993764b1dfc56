// What money goes to.
import { C } from '../colours'
import { FACE, type Ink, type Tone, at, box, flat, line, oval, path, small, solid, thing } from '../pen'
import { heart } from './signs'

const FISH = 'M-46 0C-26-32 20-34 44-6L66-26Q74-30 72-20Q64 0 72 20Q74 30 66 26L44 6C20 34-26 32-46 0Z'
const bigFish = () => at({ x: -6, y: 38, s: 0.62 }, () => flat(path(FISH), C.orange[1]))
export const can = thing<{ tone?: Tone; motif?: () => Ink }>(({ tone = C.coral, motif = bigFish }) => [
  solid([box(-86, -36, 172, 92, 8), oval(0, 56, 86, 26), oval(0, -36, 86, 30)], tone, {
    on: [flat(path('M-100 0Q0 40 100 0L100 40Q0 80-100 40Z'), '#fff'), motif()],
  }),
  solid(oval(0, -36, 86, 30), C.steel, small),
  solid(oval(14, -40, 26, 9), C.white, small),
])
export const bottle = thing(() => [
  solid(path('M-50-34Q-50-56-30-56L30-56Q50-56 50-34L50 82Q50 100 32 100L-32 100Q-50 100-50 82Z'), C.mint, {
    on: [flat(box(-70, -12, 140, 76), '#fff'), heart({ y: 28, s: 1.4 })],
  }),
  solid(box(-38, -96, 76, 40, 10), C.yellow),
])
export const shampoo = thing(() => [
  line('M0-58L0-86L-44-86', { w: 22 }),
  line('M0-58L0-86L-44-86', { w: 10, c: C.steel[0] }),
  solid(path('M-58-14Q-58-56-22-56L22-56Q58-56 58-14L58 80Q58 100 38 100L-38 100Q-58 100-58 80Z'), C.blue, {
    on: [flat(oval(0, 26, 36), '#fff'), flat(path('M0 2Q20 22 20 33Q20 50 0 50Q-20 50-20 33Q-20 22 0 2Z'), C.blue[0])],
  }),
])
export const basket = thing(() => [
  line('M-52-10Q-50-92 0-92Q50-92 52-10', { w: 24 }),
  line('M-52-10Q-50-92 0-92Q50-92 52-10', { w: 11, c: C.yellow[0] }),
  solid(path('M-90-6L90-6L76 82Q73 98 56 98L-56 98Q-73 98-76 82Z'), C.orange, {
    on: line('M-40 20L-34 74M0 20L0 74M40 20L34 74', { w: 11, c: C.orange[1] }),
  }),
  solid(box(-102, -22, 204, 32, 14), C.orange),
])
export const kit = thing(() => [
  line('M-34-44L-34-72Q-34-84-22-84L22-84Q34-84 34-72L34-44', { w: 20 }),
  line('M-34-44L-34-72Q-34-84-22-84L22-84Q34-84 34-72L34-44', { w: 8, c: C.steel[0] }),
  solid(box(-98, -52, 196, 144, 26), C.coral, {
    on: [
      flat(oval(0, 20, 48), '#fff'),
      at({ y: 20 }, () => flat([box(-11, -32, 22, 64, 5), box(-32, -11, 64, 22, 5)], C.coral[0])),
    ],
  }),
])
export const purse = thing(() => [
  solid(path('M-84-30L84-30C116 20 106 92 60 92L-60 92C-106 92-116 20-84-30Z'), C.lilac),
  solid(box(-92, -52, 184, 30, 14), C.yellow),
  solid([oval(-13, -62, 15), oval(13, -62, 15)], C.yellow),
  at({ y: 34 }, () => [
    flat([oval(-26, 0, 6, 8), oval(26, 0, 6, 8)], FACE),
    line('M-12 14Q-6 22 0 14Q6 22 12 14', { c: FACE, w: 6 }),
  ]),
])
export const tag = thing(() => [
  solid(
    path('M-92-18L-20-88Q-12-96 0-96L72-96Q96-96 96-72L96 0Q96 12 88 20L18 92Q4 104-10 92L-92 12Q-106-4-92-18Z'),
    C.pink,
  ),
  solid(oval(54, -54, 15), C.white, small),
  line('M-26 4L26 4M0-22L0 30', { w: 17, c: '#fff' }),
])
