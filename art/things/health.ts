import { C } from '../colours'
import { FACE, FINE, type Tone, W, at, box, flat, line, mark, oval, path, small, solid, thing, tube } from '../pen'

export const capsule = thing(() => {
  const shell = box(-100, -37, 200, 74, 37)
  return solid(shell, C.white, {
    on: [mark(box(0, -60, 120, 120), C.coral, shell), line('M0-40L0 40'), line('M28-19L64-19', { w: 7, c: '#ffc9c2' })],
  })
})
const worm = thing(() => [
  tube('M-34 30Q-40 2-22 2Q-6 4-4 20Q0 38 16 30Q30 20 24-16', 19, C.green, W),
  line('M-38 14L-24 18M-14-4L-15 12M-12 24L2 18M8 40L12 24M34 14L18 10', { c: C.green[1], w: 5 }),
  solid(oval(22, -24, 17, 16), C.green),
  flat([oval(16, -25, 3.6, 4.4), oval(29, -25, 3.6, 4.4)], FACE),
])
export const noBugs = thing(() => [
  solid(oval(0, 0, 67), C.coral, {
    on: [flat(oval(0, 0, 53), '#fff'), line('M-36-36L36 36', { w: 12, c: C.coral[0] })],
  }),
  worm({}),
])
// The collar that keeps a cat from licking, seen from the front: her head lies in it.
export const cone = thing(() =>
  solid(oval(0, 0, 102, 88), C.glass, {
    on: [
      line('M-88-66L-50-20M-34-92L-20-40M34-92L20-40M88-66L50-20M-116 12L-60 12M116 12L60 12', { c: '#a9d0e6', w: 5 }),
      line('M-86-6Q-82-42-56-62', { w: 8, c: '#fff' }),
    ],
  }),
)
// The same from aside: the head stands in it, the near wall is drawn over its chin.
const RIM = 'M-104-20C-104-62 104-62 104-20'
export const coneBack = thing(() => solid(path(`${RIM}C104 22-104 22-104-20Z`), C.glass))
export const coneFront = thing(() => {
  const wall = 'M-104-20C-104 22 104 22 104-20L46 82Q0 98-46 82Z'
  return [
    `<g opacity=".72">${flat(path(wall), C.glass[0])}</g>`,
    line(wall, { w: W }),
    line('M-62 24L-30 76M62 24L30 76M0 30L0 82', { c: '#a9d0e6', w: 5 }),
  ]
})
export const plaster = thing(() =>
  solid(box(-19, -9, 38, 18, 9), C.skin, { ...small, on: flat(box(-6, -12, 12, 24), C.skin[1]) }),
)
export const syringe = thing(() => [
  line('M0-122L0-70', { w: 8 }),
  solid(box(-11, -80, 22, 20, 5), C.steel),
  solid(box(-8, 40, 16, 38, 2), C.steel),
  solid(box(-25, 72, 50, 15, 6), C.steel),
  solid(box(-25, -62, 50, 112, 10), C.glass, {
    on: [flat(box(-40, -24, 80, 120), C.mint[0]), line('M24-40L10-40M24-18L10-18M24 4L10 4M24 26L10 26')],
  }),
])
export const scales = thing(() => [
  solid(path('M-58 14L58 14L76 86Q78 98 66 98L-66 98Q-78 98-76 86Z'), C.mint),
  solid(box(-106, 0, 212, 18, 9), C.steel),
  at({ y: 58 }, () =>
    solid(oval(0, 0, 30), C.white, {
      on: [line('M0 2L14-14', { w: W, c: C.coral[1] }), line('M-22-2L-18-2M22-2L18-2M0-24L0-20')],
    }),
  ),
])
export const stethoscope = thing<{ tone?: Tone }>(({ tone = C.mint[1] }) => [
  tube('M-46-4C-48 34-28 44 0 44C28 44 48 34 46-4M0 44L0 62', 12, tone, FINE),
  solid(oval(0, 76, 22), C.steel, { on: flat(oval(0, 76, 11), '#fff') }),
])
