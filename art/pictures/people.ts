// Reminders, family, and the page about oneself.
import { type Head, head, paw, sitting, tail } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { INK, type Ink, at, box, clipped, flat, oval, path, solid } from '../pen'
import * as T from '../things'

// Whoever looks over the upper edge of a card: cut off there, but for the paws that lie on it, and shaded just above.
const EDGE = 172
const peek = (face: Head & { y: number; s: number }, hat: Ink = '') => [
  clipped(box(-20, -20, 300, EDGE + 20), [
    head({ ...face, on: flat(box(-110, (EDGE - 9 - face.y) / face.s, 220, 100), C.fur[1]) }),
    hat,
  ]),
  paw({ x: 70, y: EDGE }),
  paw({ x: 186, y: EDGE }),
]

// A biscuit that lacks its upper right corner, with the outline running along the bites.
const BITES = [
  [214, 44, 40],
  [192, 92, 26],
  [222, 82, 18],
  [234, 112, 26],
] as const
const bites = (more: number) => BITES.map(([x, y, r]) => oval(x, y, r + more))
const bitten = () => [
  `<mask id="bites">${flat(box(0, 0, 256, 256), '#fff')}${flat(bites(0), '#000')}</mask>`,
  `<g mask="url(#bites)">`,
  T.biscuit({ x: 128, y: 128, s: 1.7 }),
  clipped(
    '<path transform="translate(128 128) scale(1.7)" d="M-60 6A60 54 0 0 0 60 6A60 54 0 0 0-60 6ZM56-2C64-34 62-60 52-60Q34-56 20-42L0 0Z"/>',
    flat(bites(6.5), INK),
  ),
  '</g>',
]

export default [
  {
    folder: 'images',
    pixels: 264,
    pictures: {
      'cat_alarm.png': [
        '到点提醒',
        () => [
          tail('M62 222Q12 222 26 168'),
          sitting({ x: 98, y: 170 }),
          head({ x: 96, y: 90, s: 0.94, r: -4, ears: -0.2, eyes: 'wide', mouth: 'open', look: [12, 2] }),
          T.clock({ x: 190, y: 176, s: 0.6, r: 8 }),
          paw({ x: 138, y: 168, r: -40 }),
        ],
      ],
    },
  },
  {
    folder: 'images',
    pixels: 300,
    box: [256, 196],
    pictures: {
      'cat_peek.png': ['看看大家', () => peek({ x: 128, y: 112, s: 1.16, look: [-14, 2] })],
      'zor_peek.png': ['zor', () => peek({ x: 128, y: 117, s: 1.04, mouth: 'open' }, T.cap({ x: 128, y: 61 }))],
    },
  },
  {
    folder: 'icons',
    pixels: 216,
    pictures: {
      'family.own.png': [
        '自己的家',
        () => [
          solid(box(182, 30, 30, 64, 5), C.steel),
          solid(path('M128 44L212 108L212 216Q212 236 192 236L64 236Q44 236 44 216L44 108Z'), C.fur, {
            on: solid(path('M72 250L72 176Q72 128 128 128Q184 128 184 176L184 250Z'), C.yellow, { w: 4.6 }),
          }),
          clipped(
            path('M72 236L72 100L184 100L184 236Z'),
            head({ x: 128, y: 200, s: 0.56, eyes: 'happy', mouth: 'open' }),
          ),
          solid(
            path(
              'M113 28Q128 14 143 28L244 112Q253 123 243 134Q233 143 222 134L128 58L34 134Q23 143 13 134Q3 123 12 112Z',
            ),
            C.coral,
          ),
          T.heart({ x: 128, y: 98, s: 0.9 }),
        ],
      ],
    },
  },
  {
    folder: 'appimages/coins',
    pixels: 120,
    pictures: {
      'cat_coins_eaten.png': [
        '猫饼，吃掉了',
        () => [bitten(), flat([oval(216, 72, 6.5), oval(236, 98, 5), oval(238, 52, 4.5)], '#d99c55')],
      ],
    },
  },
  {
    folder: 'images',
    pixels: 600,
    box: [400, 250],
    pictures: {
      'family_home.png': [
        '一家人',
        () => [
          at({ x: 200, y: 134, s: 1.12 }, () => T.house({})),
          at({ x: 78, y: 166, s: 0.74 }, () => [
            sitting({ y: 30, s: 0.9 }),
            head({ y: -54, look: [10, 0] }),
            T.bow({ y: 8, s: 0.9, tone: C.yellow }),
          ]),
          at({ x: 322, y: 166, s: 0.74 }, () => [
            sitting({ y: 30, s: 0.9 }),
            head({ y: -54, eyes: 'happy', look: [-10, 0] }),
            T.heart({ x: 46, y: -88, r: 16, s: 1.1 }),
          ]),
        ],
      ],
    },
  },
] satisfies Group[] as Group[]
