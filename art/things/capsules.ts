// The large food-draw machine, in parts that the app lays over each other, and its capsules.
import { head, paw, pawprint } from '../cat'
import { C } from '../colours'
import { FACE, type Ink, type Tone, at, box, flat, line, mark, oval, path, small, solid, thing } from '../pen'

export const lid = (smart: boolean) => [
  head({ x: 110, y: 53, s: 0.8, eyes: smart ? 'happy' : 'wide', mouth: 'open', look: [0, 2] }),
  paw({ x: 40, y: 84, s: 0.72, r: 14 }),
  paw({ x: 180, y: 84, s: 0.72, r: -14 }),
  smart
    ? at({ x: 110, y: 22, s: 0.6 }, () =>
        solid(path('M-38 18L-46-16Q-46-24-38-19L-20-6L-5-25Q0-31 5-25L20-6L38-19Q46-24 46-16L38 18Z'), C.yellow, {
          on: flat(oval(0, 6, 6), C.coral[0]),
        }),
      )
    : '',
]
export const globe = () => [
  solid(oval(110, 102, 103, 97), C.glass, { on: line('M28 92Q32 62 52 44', { w: 9, c: '#fff' }) }),
  solid(box(18, 196, 184, 8, 4), C.steel),
]
export const base = (tone: Tone, ribbon: Tone) => [
  solid([box(22, 196, 34, 18, 8), box(164, 196, 34, 18, 8)], tone),
  solid(path('M24 44L196 44L210 184Q212 206 190 206L30 206Q8 206 10 184Z'), tone, {
    on: flat(box(0, 60, 220, 12), '#fff6'),
  }),
  solid(oval(110, 105, 27), C.white),
  at({ x: 110, y: 105, r: -24 }, () => solid(box(-21, -7, 42, 14, 7), ribbon, small)),
  solid(path('M70 210L70 180Q70 142 110 142Q150 142 150 180L150 210Z'), FACE),
  solid(box(58, 200, 104, 14, 7), ribbon),
]

const motifs: (() => Ink)[] = [
  () => pawprint({ s: 2.2 }),
  () =>
    at({ s: 1.6 }, () =>
      flat(path('M-34 0C-20-20 14-22 28-4L42-15Q47-18 46-12Q41 0 46 12Q47 18 42 15L28 4C14 22-20 20-34 0Z'), '#fff'),
    ),
  () => flat(path('M0 36C-58-4-36-40-15-34Q-4-32 0-18Q4-32 15-34C36-40 58-4 0 36Z'), '#fff'),
  () =>
    at({ r: -35 }, () =>
      flat(
        [box(-30, -9, 60, 18, 4), oval(-32, -10, 13), oval(-32, 10, 13), oval(32, -10, 13), oval(32, 10, 13)],
        '#fff',
      ),
    ),
  () => flat(path('M0-42Q32-4 32 14Q32 42 0 42Q-32 42-32 14Q-32-4 0-42Z'), '#fff'),
  () => flat(path('M0-44Q8-8 44 0Q8 8 0 44Q-8 8-44 0Q-8-8 0-44Z'), '#fff'),
]
// A capsule: its colour above, clear below, and on it a sign of what may be inside.
export const capsuleBall = thing<{ n: number }>(({ n }) => {
  const tone = [C.coral, C.orange, C.pink, C.mint, C.blue, C.lilac][n]!,
    shell = oval(0, 0, 108)
  return [
    solid(shell, C.white, {
      on: [
        mark(path('M-120-120L120-120L120 4Q0 74-120 44Z'), tone, shell),
        line('M-120 44Q0 74 120 4', { w: 7, c: tone[1] }),
      ],
    }),
    at({ y: -24, r: -8 }, motifs[n]!),
  ]
})
