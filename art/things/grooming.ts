import { C } from '../colours'
import { FACE, INK, at, box, flat, line, oval, path, small, solid, thing, tube } from '../pen'

export const foam = (...p: [number, number, number, number?][]) =>
  solid(
    p.map(q => oval(...q)),
    C.white,
  )
export const foamHat = thing(() => foam([-28, 14, 24, 20], [0, 0, 28, 24], [28, 14, 22, 18]))
export const foamDab = thing(() => foam([-10, -13, 10], [0, 0, 13], [17, 7, 10]))
export const tub = thing(() => [
  foam([-82, -8, 26, 20], [-40, -2, 26, 16], [2, -6, 28, 18], [48, -2, 28, 16], [80, -4, 24, 18]),
  solid([box(-70, 60, 22, 18, 6), box(48, 60, 22, 18, 6)], C.blue),
  solid(path('M-108 8Q-108 0-100 0L100 0Q108 0 108 8Q108 68 60 68L-60 68Q-108 68-108 8Z'), C.blue),
])
export const duck = thing(() => [
  solid([oval(0, 8, 26, 20), oval(-10, -14, 17)], C.yellow),
  solid(path('M-25-15L-38-9L-25-6Z'), C.orange, small),
  flat(oval(-14, -17, 3.2), FACE),
])
export const comb = thing(() =>
  solid(
    [box(-56, -18, 116, 26, 12), box(40, -15, 78, 20, 10), [-52, -31, -10, 11, 32].map(x => box(x, -8, 13, 44, 5))],
    C.coral,
  ),
)
export const toothbrush = thing(() => [
  solid(box(-20, 4, 48, 26, 6), C.mint),
  solid(box(-26, -10, 146, 20, 10), C.orange),
])
// Open, the points down.
export const scissors = thing(() => [
  [21, -21].map(r =>
    at({ r }, () =>
      solid(
        path(`M${r > 0 ? -9 : -13}-24L${r > 0 ? 13 : 9}-24L${r > 0 ? 9 : 11} 34Q${r / 4} 66 ${r > 0 ? -9 : -11} 34Z`),
        C.steel,
      ),
    ),
  ),
  tube('M-8-18C-2-44-14-66-30-62C-48-56-36-28-8-18Z', 10, C.coral),
  tube('M8-18C2-44 14-66 30-62C48-56 36-28 8-18Z', 10, C.coral),
  flat(oval(0, -6, 5), INK),
])
export const cottonPad = thing(() =>
  solid(oval(0, 0, 26, 29), C.mint, { on: line('M-8-13Q-15 0-8 13', { c: '#fff' }) }),
)
// A cotton bud, one tip at 0,0, the stick along the x axis.
export const swab = thing(() => [tube('M0 0L84 0', 6, C.white[0]), solid(box(-16, -10, 40, 20, 10), C.mint)])
// Wrapped around a cat up to her chin, so that she holds still.
export const towel = thing(() =>
  solid(path('M-50-40C-84-20-92 30-80 52Q-76 60-66 60L66 60Q76 60 80 52C92 30 84-20 50-40Z'), C.blue, {
    on: [flat(path('M-100 26L100 26L100 40L-100 40Z'), '#fff8'), line('M46-50Q10 10-30 70')],
  }),
)
// An electric trimmer, its teeth at 0,0, the grip along the x axis.
export const trimmer = thing(() => [
  solid(
    [-19, -7, 5].map(y => box(-10, y, 22, 13, 3)),
    C.steel,
    small,
  ),
  solid(path('M6-22L28-26L116-20Q126-18 126-8L126 8Q126 18 116 20L28 26L6 22Z'), C.mint, {
    on: flat(box(52, -9, 30, 18, 9), '#fff'),
  }),
])
