import { pawprint } from '../cat'
import { C } from '../colours'
import { type Tone, box, flat, line, oval, path, small, solid, thing } from '../pen'

// A pet's bed that nobody lies in yet.
export const bed = thing(() => [
  solid(path('M-108 0C-108-50 108-50 108 0L100 40Q94 62 66 62L-66 62Q-94 62-100 40Z'), C.pink),
  solid(oval(0, -4, 80, 23), C.pink[1], { ...small, on: flat(oval(0, 16, 78, 20), C.fur[0]) }),
  pawprint({ y: 42, s: 0.9 }),
])
export const flower = thing(() =>
  solid(
    [0, 72, 144, 216, 288].map(a => oval(17 * Math.sin((a * Math.PI) / 180), -17 * Math.cos((a * Math.PI) / 180), 13)),
    C.white,
    { on: flat(oval(0, 0, 10), C.yellow[0]) },
  ),
)
export const ticket = thing(() =>
  solid(
    path(
      'M-96-52L96-52Q106-52 106-42L106-20Q88-16 88 2Q88 20 106 24L106 46Q106 56 96 56L-96 56Q-106 56-106 46L-106 24Q-88 20-88 2Q-88-16-106-20L-106-42Q-106-52-96-52Z',
    ),
    C.yellow,
    {
      on: [
        line('M48-36L48-28M48-10L48-2M48 16L48 24M48 42L48 48', { w: 6, c: C.yellow[1] }),
        line('M-62-16L18-16M-62 6L18 6M-62 28L-16 28', { w: 9, c: '#fff' }),
      ],
    },
  ),
)
export const shop = thing<{ awning?: Tone }>(({ awning = C.coral }) => [
  solid(box(-80, -20, 160, 116, 12), C.fur, {
    on: [
      solid(path('M10 110L10 34Q10 24 20 24L46 24Q56 24 56 34L56 110Z'), C.lilac, small),
      solid(box(-58, 24, 48, 40, 8), C.glass, small),
    ],
  }),
  solid(
    path(
      `M-78-74L78-74L100-18${[80, 40, 0, -40, -80].map(x => `Q${x + 20} 10 ${x} 10Q${x - 20} 10 ${x - 20}-18`).join('')}Z`,
    ),
    awning,
    {
      on: flat(
        [-1, 1].map(k => path(`M${k * 15.6}-80L${k * 46.8}-80L${k * 60}-18L${k * 60} 20L${k * 20} 20L${k * 20}-18Z`)),
        C.fur[0],
      ),
    },
  ),
])
const VIEW = 'M-90 70L-90 34L-34-10L6 26L32 6L90 44L90 70Z'
export const photo = thing<{ tone: Tone }>(({ tone }) =>
  solid(box(-82, -68, 164, 136, 24), tone, {
    ink: '#c3a6df',
    on: [flat(path(VIEW), '#dccbed'), flat(oval(36, -28, 15), '#dccbed')],
  }),
)
export const tornPhoto = thing(() =>
  solid(path('M-82-34L-20-34L-8-14L10-40L26-20L36-34L82-34L82 56Q82 66 72 66L-72 66Q-82 66-82 56Z'), C.white, {
    on: [flat(path('M-90 80L-90 40L-40 4L0 36L30 16L90 52L90 80Z'), C.lilac[0])],
  }),
)
