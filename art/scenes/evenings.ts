// Other people’s cats at home, in the evening.
import { arm, born, head, lying, nape, sitting, tail } from '../cat'
import { COATS } from '../coats'
import { C } from '../colours'
import { words } from '../letters'
import { W, at, box, flat, line, oval, path, solid } from '../pen'
import * as T from '../things'
import { area, poly, dots } from './ground'

// A window at dusk, snow behind it.
export const snow = () => [
  area(0, 0, 360, 480, '#d9c6e6'),
  area(34, 0, 262, 352, '#8797cf'),
  poly('M34 150Q120 120 200 146T296 130L296 352L34 352Z', '#9dabdc'),
  // roofs
  poly('M34 236L96 196L158 236L158 352L34 352Z', '#6f7db8'),
  poly('M26 240L96 192L166 240L158 248L96 206L34 248Z', '#f2f4ff'),
  poly('M166 262L232 218L296 260L296 352L166 352Z', '#6573ae'),
  poly('M156 268L232 214L304 262L296 272L232 228L166 276Z', '#f2f4ff'),
  flat([box(84, 256, 24, 28, 3), box(218, 280, 24, 28, 3)], '#ffdf8a'),
  dots(
    [
      [62, 40, 4],
      [110, 84, 5.5],
      [82, 138, 3.5],
      [150, 30, 4.5],
      [184, 100, 4],
      [230, 56, 5.5],
      [270, 112, 4.5],
      [252, 176, 3.5],
      [140, 172, 4],
      [54, 188, 4.5],
      [200, 188, 3],
      [276, 28, 3.5],
      [58, 100, 3],
      [180, 250, 4],
      [284, 206, 4],
      [130, 300, 3.5],
    ],
    '#fff',
  ),
  // frame, sill and curtain
  area(156, 0, 14, 352, '#f6effb'),
  area(20, 0, 16, 360, '#f6effb'),
  area(292, 0, 16, 360, '#f6effb'),
  area(0, 346, 360, 26, '#fdf9ff'),
  area(0, 372, 360, 12, '#c3aed4'),
  poly('M300 0L360 0L360 440Q338 452 318 436Q302 300 300 0Z', '#f0b9c6'),
  poly('M330 0L344 0Q344 240 352 446L336 446Q326 260 330 0Z', '#e39fb1'),
  born(COATS.ginger, () => [
    // seen from behind
    at({ x: 148, y: 282 }, () =>
      solid(
        path('M-24-70L-34-38C-62-10-80 30-74 62C-72 84-44 86 0 86S72 84 74 62C80 30 62-10 34-38L24-70Z'),
        COATS.ginger.patch,
        {
          on: line('M-90-6L-52 2M-96 22L-58 26M-96 50L-56 50M90-6L52 2M96 22L58 26M96 50L56 50M0-60L0-34', {
            w: 8,
            c: '#ee9a45',
          }),
        },
      ),
    ),
    tail('M190 356Q226 372 214 412Q206 442 226 452', 21),
    nape({ x: 148, y: 196, s: 0.94, r: 4, on: line('M-17-62L-13-20M0-64L0-12M17-62L13-20', { w: 8, c: '#ee9a45' }) }),
  ]),
  // a pot on the sill
  at({ x: 60, y: 314, s: 0.62 }, () => [
    solid([oval(0, -34, 26, 38), oval(-30, -22, 12, 18), oval(30, -36, 12, 18)], C.green),
    solid(path('M-36 0L36 0L28 52L-28 52Z'), C.coral),
  ]),
]

// New Year's dinner, seen from the other side of the table.
export const dinner = () => [
  area(0, 0, 360, 460, '#7c4a63'),
  poly('M0 0L360 0L360 90Q180 150 0 90Z', '#8d566e'),
  // lanterns
  [
    [64, 70, 0.9],
    [300, 96, 1.1],
  ].map(([x, y, s]) =>
    at({ x: x!, y: y!, s: s! }, () => [
      line('M0-140L0-34', { w: 4, c: '#ffdc70' }),
      flat(oval(0, 0, 46, 38), '#ff8f86'),
      flat([oval(0, 0, 18, 38)], '#e66f6c'),
      flat([box(-20, -42, 40, 9, 4), box(-20, 33, 40, 9, 4)], '#ffdc70'),
      line('M0 44L0 70', { w: 6, c: '#ffdc70' }),
    ]),
  ),
  born(COATS.black, () => [
    lying('M96 330C96 250 140 236 184 236S272 250 272 330Z'),
    head({ x: 184, y: 216, s: 1.1, ears: -0.2, eyes: 'wide', mouth: 'w', look: [0, 8] }),
  ]),
  poly('M0 296L360 296L360 460L0 460Z', '#f2c9a4'),
  poly('M0 296L360 296L360 308L0 308Z', '#d99f78'),
  // a whole fish
  at({ x: 186, y: 378 }, () => [
    solid(oval(0, 0, 146, 50), C.white),
    flat(oval(0, -3, 116, 34), '#f0e7f4'),
    solid(
      path('M-92-4C-62-46 30-46 62-14L92-36Q102-42 100-28Q90-4 100 20Q102 34 92 28L62 8C30 38-62 38-92-4Z'),
      C.orange,
      {
        on: line('M-20-26L-30 20M6-28L-4 24M32-24L22 20', { w: 6, c: C.orange[1] }),
      },
    ),
    flat(oval(-62, -10, 6), '#412a5c'),
    flat([oval(-10, -34, 12, 5, -20), oval(24, -30, 12, 5, 16)], C.green[0]),
  ]),
  born(COATS.black, () => [
    arm('M262 300Q268 322 262 340', W),
    line('M256 340L256 333M268 340L268 333', { c: '#c9b4d8' }),
  ]),
  at({ x: 40, y: 410, s: 0.9 }, () => [
    solid(path('M-50-22L50-22Q46 34 0 34T-50-22Z'), C.coral),
    flat(oval(0, -22, 44, 8), '#fff'),
  ]),
]

// Three in the morning.
export const three = () => [
  area(0, 0, 360, 360, '#3c3360'),
  poly('M210 0L330 0L214 360L60 360Z', '#463c6e'),
  poly('M0 250Q60 210 130 236T280 226T360 246L360 360L0 360Z', '#52477d'),
  poly('M0 292Q90 258 176 286T360 280L360 360L0 360Z', '#5d5189'),
  born(
    {
      fur: ['#2f2750', '#29214a'],
      patch: ['#2f2750', '#29214a'],
      ears: '#4a3f70',
      iris: '#ffe27a',
      lines: '#8b7cb5',
    },
    () => [
      at({ x: 176, y: 300 }, () => sitting({ s: 1.2 })),
      head({ x: 176, y: 186, s: 1.16, ears: -0.2, eyes: 'wide', mouth: 'w' }),
    ],
  ),
  area(272, 40, 62, 30, '#2b2348', 6),
  words('3:07', { x: 303, y: 62, size: 20, c: '#8ff0d2' }),
]

// Two on one sofa: those of the local household.
export const together = () => [
  area(0, 0, 360, 270, '#f4e4ee'),
  poly('M200 0L310 0L240 120L96 120Z', '#fdf3f8'),
  flat(box(16, 58, 328, 130, 26), '#a9cfe8'),
  flat(box(-30, 140, 420, 160, 22), '#bcdcf0'),
  flat(box(-30, 140, 420, 12, 6), '#d2e9f7'),
  lying(
    'M44 178C40 108 120 96 176 118C210 134 206 212 160 216L84 216Q48 214 44 178Z',
    'M110 80L220 80L220 220L190 220Q170 160 110 130Z',
  ),
  lying(
    'M158 190C164 118 236 98 292 118C336 134 334 214 292 218L196 218Q160 216 158 190Z',
    'M230 80L350 80L350 230L310 230Q300 160 230 130Z',
  ),
  tail('M306 196Q300 224 236 218', 22),
  head({ x: 108, y: 168, s: 0.78, r: -6, ears: 0.3, eyes: 'closed' }),
  head({ x: 212, y: 176, s: 0.78, r: 8, ears: 0.3, eyes: 'closed', mouth: 'full' }),
  T.heart({ x: 74, y: 150, r: -20, s: 0.8 }),
  T.bow({ x: 206, y: 224, s: 0.6, tone: C.yellow }),
]
