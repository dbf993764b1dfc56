import { pawprint } from '../cat'
import { C } from '../colours'
import { box, flat, line, oval, path, small, solid, thing } from '../pen'

const FISH = 'M-20 0C-12-14 8-14 16-3L26-11Q29-12 28-8Q25 0 28 8Q29 12 26 11L16 3C8 14-12 14-20 0Z'
export const fish = thing<{ fill: string }>(({ fill }) => flat(path(FISH), fill))
export const kibble = thing(() =>
  [
    [0, 0],
    [-28, 4],
    [28, 4],
    [-54, 12],
    [54, 12],
    [-14, 14],
    [14, 14],
    [-76, 22],
    [76, 22],
    [-38, 22],
    [38, 22],
  ].map(([x, y]) => solid(oval(x!, y!, 15, 13), C.brown, small)),
)
export const crumbs = thing(() => flat([oval(0, 0, 4.6, 4), oval(11, 6, 3.6, 3.2)], C.brown[1]))
export const bowl = thing(() =>
  solid(path('M-106 6Q-106 0-98 0L98 0Q106 0 106 6L91 54Q87 68 71 68L-71 68Q-87 68-91 54Z'), C.orange, {
    on: fish({ x: -4, y: 35, s: 1.2, fill: C.fur[0] }),
  }),
)
export const water = thing(() =>
  solid(path('M-56 0L56 0L45 100Q43 115 28 115L-28 115Q-43 115-45 100Z'), C.glass, {
    on: [
      flat(path('M-70 14Q-34 6 0 14Q34 22 70 14L70 130L-70 130Z'), C.blue[0]),
      line('M-34 34L-27 86', { w: 8, c: '#fff' }),
    ],
  }),
)
export const yarn = thing(() =>
  solid(oval(0, 0, 46), C.coral, {
    on: line('M-36-20Q0-34 30-30M-42 2Q-4-20 40-8M-30 30Q-16-6 36 14M6 44Q0 16 34 26', { c: C.coral[1] }),
  }),
)
// A bag of food or litter; its mouth is at 0,0 and it stands on its head.
export const sandBag = thing(() =>
  solid(path('M-30 6L-20 0L-10 6L0 0L10 6L20 0L30 6L40-20L42-84Q42-94 32-94L-32-94Q-42-94-42-84L-40-20Z'), C.pink, {
    on: pawprint({ y: -44, s: 1.3 }),
  }),
)
export const tray = thing<{ w: number }>(({ w }) =>
  solid(path(`M0 6Q0 0 8 0L${w - 8} 0Q${w} 0 ${w} 6L${w - 9} 28Q${w - 12} 38 ${w - 22} 38L22 38Q12 38 9 28Z`), C.mint),
)
export const paperRoll = thing(() => [
  solid([path('M-27-30L27-30L27 38Q0 47-27 38Z'), oval(0, -30, 27, 13)], C.white),
  solid(oval(0, -30, 27, 13), C.white[0], small),
  flat(oval(0, -30, 9, 4.6), '#573c79'),
])
export const jar = thing(() => [
  solid(path('M-42-30Q-42-42-30-42L30-42Q42-42 42-30L42 38Q42 50 30 50L-30 50Q-42 50-42 38Z'), C.yellow, {
    on: [
      flat(box(-60, -20, 120, 50), '#fff'),
      flat(path('M0 23C-30 3-19-15-8-13Q-2-12 0-5Q2-12 8-13C19-15 30 3 0 23Z'), C.coral[0]),
    ],
  }),
  solid(box(-34, -62, 68, 22, 8), C.orange),
])
