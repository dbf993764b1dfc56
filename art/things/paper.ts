import { C } from '../colours'
import { at, box, flat, line, oval, path, small, solid, thing } from '../pen'

const bars = (list: number[], tones: string[], w: number, gap: number) =>
  list.map((h, i) =>
    flat(box(i * gap - ((list.length - 1) * gap) / 2 - w / 2, -h, w, h, w / 3), tones[i % tones.length]!),
  )
// A week as seven bars.
export const weekSheet = thing(() => [
  solid(box(-92, -66, 184, 136, 18), C.white, {
    on: [
      flat(box(-100, 46, 200, 40), C.mint[0]),
      at({ y: 30 }, () =>
        bars(
          [30, 46, 36, 62, 42, 54, 70],
          [C.coral[0], C.orange[0], C.yellow[1], C.green[0], C.mint[1], C.blue[1], C.lilac[1]],
          15,
          23,
        ),
      ),
    ],
  }),
])
// A month as a calendar sheet with a rising line.
export const monthSheet = thing(() => [
  solid(box(-92, -66, 184, 138, 18), C.white, {
    on: [
      flat(box(-100, -80, 200, 48), C.coral[0]),
      flat(
        [-30, 0, 30].map(x => oval(x, -49, 7)),
        '#fff',
      ),
      line('M-62 44L-28 12L4 26L56-14', { w: 11, c: C.deep[0] }),
      line('M36-16L58-16L57 6', { w: 11, c: C.deep[0] }),
    ],
  }),
])
export const clip = thing(() =>
  solid(path('M-30 10L-30-6Q-30-14-20-14L-12-14Q-10-26 0-26Q10-26 12-14L20-14Q30-14 30-6L30 10Z'), C.steel, small),
)
