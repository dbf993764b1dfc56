// The stamp card.
import { head, paw, sitting, tail } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { line } from '../pen'
import * as T from '../things'
import { cheering } from './notices'

const confetti = () => [
  line('M26 60L18 46M56 26L54 12M214 44L224 32M238 92L250 88M16 108L8 108', { w: 8, c: C.coral[0] }),
  line('M80 18L77 8M182 16L186 6M28 84L16 78M236 62L248 54', { w: 8, c: C.mint[1] }),
]

export default [
  {
    folder: 'appimages/event',
    pixels: 180,
    pen: 1.4,
    pictures: { 'check.png': ['已盖章', () => T.stamp({ x: 128, y: 126, s: 1.9 })] },
  },
  {
    folder: 'appimages/event',
    pixels: 600,
    pictures: {
      'fist.gift.png': [
        '第一份礼物',
        () => [
          confetti(),
          tail('M176 232Q232 236 224 186'),
          sitting({ x: 128, y: 182, s: 0.9 }),
          head({ x: 128, y: 88, s: 0.86, eyes: 'happy', mouth: 'open' }),
          T.present({ x: 128, y: 190, s: 0.74 }),
          paw({ x: 66, y: 190, r: -50 }),
          paw({ x: 190, y: 190, r: 50 }),
        ],
      ],
      'last.gift.get.png': [
        '终极奖励',
        () => [confetti(), cheering(T.present({ x: 128, y: 62, s: 0.58, tone: C.coral }))],
      ],
      'last.gift.getted.png': [
        '终极奖励已领',
        () => [
          confetti(),
          T.openPresent({ x: 112, y: 166, s: 0.9 }),
          head({ x: 112, y: 106, s: 0.78, eyes: 'happy', mouth: 'open' }),
          paw({ x: 70, y: 150 }),
          paw({ x: 154, y: 150 }),
          T.tick({ x: 204, y: 204, s: 0.86 }),
        ],
      ],
    },
  },
] satisfies Group[] as Group[]
