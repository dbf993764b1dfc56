import { C } from '../colours'
import { FINE, W, at, box, flat, line, mark, oval, path, small, solid, thing, tube } from '../pen'

export const capsule = thing(() => { const shell = box(-100, -37, 200, 74, 37); return solid(shell, C.white, { on: [mark(box(0, -60, 120, 120), C.coral, shell), line('M0-40L0 40'), line('M28-19L64-19', { w: 7, c: '#ffc9c2' })] }) })
export const noBugs = thing(() => [
  solid(oval(0, 0, 67), C.coral, { on: [flat(oval(0, 0, 53), '#fff'), line('M-36-36L36 36', { w: 12, c: C.coral[0] })] }),
  at({ s: 1.14 }, () => [line('M-17-4L-30-12M-18 8L-34 8M-16 20L-28 30M17-4L30-12M18 8L34 8M16 20L28 30M-6-24L-14-36M6-24L14-36', { w: W }), solid(oval(0, -17, 13, 11), C.brown, { ...small, on: flat([oval(-4.5, -23.5, 2.4), oval(4.5, -23.5, 2.4)], '#fff') }), solid(oval(0, 8, 20, 24), C.green, { ...small, on: line('M0-16L0 34') })])])
export const cone = thing(() => [solid(oval(0, 0, 106, 86), C.glass), line('M-83 40L-60 29M83 40L60 29M-30 78L-22 62M30 78L22 62M-84-40L-66-31M84-40L66-31', { c: '#a9d0e6' })])
export const plaster = thing(() => solid(box(-19, -9, 38, 18, 9), C.skin, { ...small, on: flat(box(-6, -12, 12, 24), C.skin[1]) }))
export const syringe = thing(() => [
  line('M0-122L0-70', { w: 8 }), solid(box(-11, -80, 22, 20, 5), C.steel), solid(box(-8, 40, 16, 38, 2), C.steel), solid(box(-25, 72, 50, 15, 6), C.steel),
  solid(box(-25, -62, 50, 112, 10), C.glass, { on: [flat(box(-40, -24, 80, 120), C.mint[0]), line('M24-40L10-40M24-18L10-18M24 4L10 4M24 26L10 26')] })])
export const scales = thing(() => [
  solid(path('M-58 14L58 14L76 86Q78 98 66 98L-66 98Q-78 98-76 86Z'), C.mint), solid(box(-106, 0, 212, 18, 9), C.steel),
  at({ y: 58 }, () => solid(oval(0, 0, 30), C.white, { on: [line('M0 2L14-14', { w: W, c: C.coral[1] }), line('M-22-2L-18-2M22-2L18-2M0-24L0-20')] }))])
export const stethoscope = thing(() => [tube('M-42 0C-44 38-24 56 0 56C28 56 44 34 42 0', 9, C.mint[1], FINE), tube('M2 56C6 86 34 92 56 70', 9, C.mint[1], FINE)])
export const chestPiece = thing(() => solid(oval(0, 0, 25), C.steel, { on: flat(oval(0, 0, 13), '#f6f8fd') }))
