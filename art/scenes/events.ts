// What the community does together: wide, with room for a title at the foot.
import { born, head, sitting } from '../cat'
import { COATS } from '../coats'
import { C } from '../colours'
import { doctor } from '../pictures/portraits'
import { at, box, flat, line, oval, path, small, solid } from '../pen'
import * as T from '../things'
import { area, poly, dots } from './ground'

const flags = (y: number) => [
  line(`M-10 ${y}Q180 ${y + 44} 370 ${y}`, { w: 4, c: '#c3a6df' }),
  Array.from({ length: 9 }, (_, i) => {
    const x = 12 + i * 42,
      t = (x + 10) / 380,
      top = y + 88 * t * (1 - t)
    return poly(
      `M${x - 13} ${top}L${x + 13} ${top}L${x} ${top + 28}Z`,
      ['#ff8f86', '#ffdc70', '#94dfcb', '#92cbff'][i % 4]!,
    )
  }),
]
export const contest = () => [
  area(0, 0, 360, 216, '#f6dbe6'),
  poly('M0 0L200 0L90 216L0 216Z', '#fbe9f0'),
  flags(-6),
  flat(oval(210, 200, 190, 40), '#eac3d4'),
  at({ x: 216, y: 176, s: 0.62 }, () => sitting({})),
  head({ x: 216, y: 112, s: 0.66, r: -3, eyes: 'happy', mouth: 'open' }),
  born(COATS.ginger, () => [
    at({ x: 302, y: 180, s: 0.56 }, () => sitting({})),
    head({ x: 300, y: 122, s: 0.58, r: 8, eyes: 'wink', look: [-8, 0] }),
  ]),
  // the camera on its legs
  line('M76 120L44 216M76 120L76 216M76 120L108 216', { w: 13 }),
  line('M76 120L44 216M76 120L76 216M76 120L108 216', { w: 6, c: C.steel[0] }),
  solid(box(52, 44, 38, 20, 7), C.lilac),
  solid(box(24, 58, 104, 72, 16), C.lilac, { on: flat(box(0, 76, 160, 10), '#fff6') }),
  solid(oval(80, 96, 27), C.steel),
  solid(oval(80, 96, 16), '#573c79', { ...small, on: flat(oval(75, 90, 5), '#fff') }),
]
export const adoption = () => [
  area(0, 0, 360, 216, '#d5ecf6'),
  poly('M0 138Q90 108 190 130T360 122L360 216L0 216Z', '#c4e3b8'),
  dots(
    [
      [40, 106, 34],
      [76, 114, 26],
      [330, 92, 40],
      [290, 110, 26],
    ],
    '#a9d3a0',
  ),
  flags(-10),
  born(COATS.tabby, () => head({ x: 122, y: 96, s: 0.5, r: -6, eyes: 'wide' })),
  born(COATS.calico, () => head({ x: 240, y: 96, s: 0.5, r: 6, eyes: 'happy', mouth: 'open' })),
  born(COATS.black, () => head({ x: 181, y: 84, s: 0.56, eyes: 'wide', mouth: 'w' })),
  at({ x: 181, y: 124, s: 1.08 }, () =>
    solid(path('M-92 0L92 0L84 100L-84 100Z'), ['#e9bd8d', '#cf9a66'], { on: T.heart({ y: 28, s: 1.2 }) }),
  ),
]
export const lesson = () => [
  area(0, 0, 360, 216, '#d5efe8'),
  poly('M150 0L270 0L160 216L20 216Z', '#e6f8f3'),
  solid(box(24, 24, 170, 112, 14), '#4f8f80', {
    ink: '#b98e68',
    on: [
      T.drop({ x: 66, y: 80, s: 1.5 }),
      line('M104 62L166 62M104 84L154 84M104 106L166 106', { w: 7, c: '#e3f5f0' }),
    ],
  }),
  flat(oval(250, 206, 120, 26), '#b7ddd3'),
  at({ x: 146, y: 34, s: 0.76 }, () => doctor({ look: [-10, 0] })),
]
export const fair = () => [
  area(0, 0, 360, 216, '#fff0c4'),
  poly('M0 0L170 0L70 216L0 216Z', '#fff7de'),
  flags(-8),
  T.shop({ x: 74, y: 128, s: 0.8, awning: C.mint }),
  T.shop({ x: 296, y: 128, s: 0.8 }),
  flat(oval(184, 206, 170, 22), '#f2d88f'),
  at({ x: 184, y: 168, s: 0.72 }, () => [T.backpack({}), sitting({}), T.straps({})]),
  head({ x: 184, y: 106, s: 0.7, eyes: 'happy', mouth: 'open' }),
]
