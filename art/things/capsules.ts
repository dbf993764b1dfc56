// The capsules of the food draw.
import { pawprint } from '../cat'
import { C } from '../colours'
import { type Ink, at, box, flat, line, mark, oval, path, solid, thing } from '../pen'

// What a capsule has on it, and its colour.
export const MOTIFS: (() => Ink)[] = [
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
export const CAPSULES = [C.coral, C.orange, C.pink, C.mint, C.blue, C.lilac]
// A capsule: its colour above, clear below, and on it a sign of what may be inside.
export const capsuleBall = thing<{ n: number }>(({ n }) => {
  const tone = CAPSULES[n]!,
    shell = oval(0, 0, 108)
  return [
    solid(shell, C.white, {
      on: [
        mark(path('M-120-120L120-120L120 4Q0 74-120 44Z'), tone, shell),
        line('M-120 44Q0 74 120 4', { w: 7, c: tone[1] }),
      ],
    }),
    at({ y: -24, r: -8 }, MOTIFS[n]!),
  ]
})
