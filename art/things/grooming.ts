import { C } from '../colours'
import { FACE, INK, both, box, flat, oval, path, small, solid, thing, tube } from '../pen'

const foam = (...p: [number, number, number, number?][]) => solid(p.map(q => oval(...q)), C.white)
export const foamHat = thing(() => foam([-28, 14, 24, 20], [0, 0, 28, 24], [28, 14, 22, 18]))
export const foamDab = thing(() => foam([-10, -13, 10], [0, 0, 13], [17, 7, 10]))
export const tub = thing(() => [
  foam([-82, -8, 26, 20], [-40, -2, 26, 16], [2, -6, 28, 18], [48, -2, 28, 16], [80, -4, 24, 18]), solid([box(-70, 60, 22, 18, 6), box(48, 60, 22, 18, 6)], C.blue),
  solid(path('M-108 8Q-108 0-100 0L100 0Q108 0 108 8Q108 68 60 68L-60 68Q-108 68-108 8Z'), C.blue)])
export const duck = thing(() => [solid([oval(0, 8, 26, 20), oval(-10, -14, 17)], C.yellow), solid(path('M-25-15L-38-9L-25-6Z'), C.orange, small), flat(oval(-14, -17, 3.2), FACE)])
export const comb = thing(() => solid([box(-56, -18, 116, 26, 12), box(40, -15, 78, 20, 10), [-52, -31, -10, 11, 32].map(x => box(x, -8, 13, 44, 5))], C.coral))
export const toothbrush = thing(() => [solid(box(-20, 4, 48, 26, 6), C.mint), solid(box(-26, -10, 146, 20, 10), C.orange)])
export const scissors = thing(() => [
  both('M-10-20L0-22L10 4Q18 26 14 48Q-4 32-8 8Z').map(b => solid(b, C.steel)),
  ['M-7-20C0-42-16-52-26-46C-36-38-26-20-7-20Z', 'M7-20C0-42 16-52 26-46C36-38 26-20 7-20Z'].map(d => tube(d, 8, C.coral)), flat(oval(0, 2, 3.4), INK)])
