// Things that stand for a place in the app: reminders, account book, invitation, family, food draw, community.
import { head, pawprint } from '../cat'
import { C } from '../colours'
import { FACE, type Tone, at, box, flat, line, oval, path, small, solid, thing, tube } from '../pen'
import { heart } from './signs'

export const clock = thing(() => [
  tube('M-50 70L-66 96', 15, C.coral[1]),
  tube('M50 70L66 96', 15, C.coral[1]),
  tube('M0-84L0-104', 9, C.steel),
  solid([oval(-54, -72, 35, 24, -38), oval(54, -72, 35, 24, 38)], C.yellow),
  solid(oval(0, 6, 88), C.coral),
  solid(oval(0, 6, 61), C.white, {
    ...small,
    on: [
      line('M0-44L0-38M0 56L0 50M50 6L44 6M-50 6L-44 6', { w: 7, c: C.claw[1] }),
      line('M0-26L0 8L26 22', { w: 12, c: FACE }),
    ],
  }),
])
const YUAN = 'M-20-26L0 0L20-26M0 0L0 32M-19 6L19 6M-19 19L19 19'
export const money = thing(() => solid(oval(0, 0, 44), C.yellow, { on: line(YUAN, { w: 8, c: C.brown[1] }) }))
export const notebook = thing<{ tone?: Tone }>(({ tone = C.blue }) => [
  solid(box(-64, -92, 150, 196, 20), C.white),
  solid(box(-76, -100, 156, 194, 20), tone, {
    on: [flat(box(-90, -110, 44, 230), '#fff8'), flat(box(-28, -66, 84, 34, 12), '#fff')],
  }),
  [-62, -20, 22, 64].map(y => tube(`M-92 ${y}L-62 ${y}`, 9, C.steel)),
])
export const letter = thing<{ tone?: Tone }>(({ tone = C.pink }) => [
  solid(box(-104, -72, 208, 150, 22), tone, { on: line('M-104 78L-30 6M104 78L30 6') }),
  solid(path('M-98-66Q-92-72-84-72L84-72Q92-72 98-66L20 14Q0 32-20 14Z'), tone),
])
export const invitation = thing(() => [letter({}), heart({ y: 22, s: 1.9 })])
export const house = thing<{ roof?: Tone }>(({ roof = C.coral }) => [
  solid(box(42, -92, 28, 60, 5), C.steel),
  solid(path('M0-84L78-20L78 78Q78 96 60 96L-60 96Q-78 96-78 78L-78-20Z'), C.fur, {
    on: [solid(path('M-26 110L-26 54Q-26 28 0 28Q26 28 26 54L26 110Z'), C.orange, small), flat(oval(14, 66, 5), FACE)],
  }),
  solid(path('M-13-94Q0-106 13-94L104-14Q112-4 104 6Q96 14 86 6L0-66L-86 6Q-96 14-104 6Q-112-4-104-14Z'), roof),
  heart({ y: -14, s: 1.15 }),
])
const bubble = (side: number) =>
  path(
    `M-60-50L60-50Q84-50 84-26L84 22Q84 46 60 46L${side * 34} 46L${side * 58} 76L${side * 4} 46L-60 46Q-84 46-84 22L-84-26Q-84-50-60-50Z`,
  )
export const talk = thing(() => [
  at({ x: 26, y: -44, s: 0.92 }, () =>
    solid(bubble(1), C.mint, { on: line('M-34-16L46-16M-6 12L46 12', { w: 11, c: '#fff' }) }),
  ),
  at({ x: -20, y: 32 }, () => [solid(bubble(-1), C.lilac), pawprint({ y: -3, s: 1.75 })]),
])
export const compass = thing(() => [
  solid(oval(0, 0, 102), C.lilac),
  solid(oval(0, 0, 76), C.white, {
    ...small,
    on: line('M0-62L0-54M0 62L0 54M62 0L54 0M-62 0L-54 0', { w: 8, c: C.claw[1] }),
  }),
  at({ r: 38 }, () => [
    solid(path('M0-56L21 0L-21 0Z'), C.coral, small),
    solid(path('M0 56L21 0L-21 0Z'), C.blue, small),
    flat(oval(0, 0, 7), '#fff'),
  ]),
])
const ball = (x: number, y: number, tone: Tone) =>
  solid(oval(x, y, 20), tone, { ...small, on: flat(box(x - 30, y, 60, 30), '#fff') })
// The little food-draw machine, and who got into it.
export const machine = thing(() => [
  solid(oval(0, -26, 98, 88), C.glass, { on: line('M-82-50Q-76-74-60-88', { w: 8, c: '#fff' }) }),
  head({ y: -42, s: 0.78, eyes: 'wide' }),
  [ball(-58, 24, C.yellow), ball(-20, 30, C.pink), ball(21, 30, C.mint), ball(58, 24, C.blue)],
  solid(path('M-72 46L72 46L84 100Q86 114 72 114L-72 114Q-86 114-84 100Z'), C.coral, {
    on: [
      solid(path('M-25 130L-25 98Q-25 76 0 76Q25 76 25 98L25 130Z'), FACE, small),
      flat(oval(0, 101, 15), C.yellow[0]),
    ],
  }),
  solid(box(-88, 34, 176, 22, 11), C.yellow),
])
