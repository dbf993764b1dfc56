// The cat that tells how something went.
import { arm, head, lying, paw, sitting, tail } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { type Ink, line, path, solid } from '../pen'
import * as T from '../things'

// Three breaths of a sleeping cat; the dreams come one by one.
const asleep = (breath: number, dreams: Parameters<typeof T.zed>[0][]) => [
  lying(
    `M14 176C14 ${110 - breath} 74 ${80 - breath} 132 ${80 - breath}C190 ${80 - breath} 244 ${112 - breath} 242 172C240 220 190 238 130 238C70 238 14 222 14 176Z`,
    'M0 50L260 50L260 190Q200 180 170 130L0 200Z',
  ),
  head({ x: 108, y: 168, s: 0.88, ears: 0.3 - breath / 40, eyes: 'closed' }),
  tail(`M228 186Q214 232 ${142 + breath} 226`, 26),
  dreams.map(T.zed),
]
const dreams = [
  { x: 160, y: 52, s: 0.62 },
  { x: 190, y: 32, s: 0.8 },
  { x: 222, y: 10 },
]

// Both arms up, for what is on her head.
export const cheering = (prize: Ink) => {
  const arms = (w?: number) => [arm('M92 206Q38 204 28 152', w), arm('M164 206Q218 204 228 152', w)]
  return [
    arms(),
    sitting({ x: 128, y: 184, s: 0.92 }),
    arms(0),
    line('M24 152L23 144M33 150L32 142M232 152L233 144M223 150L224 142'),
    prize,
    head({ x: 128, y: 146, s: 0.88, eyes: 'happy', mouth: 'open' }),
  ]
}

export default [
  {
    folder: 'appimages/showtoast',
    pixels: 288,
    pictures: {
      'cat_success.png': [
        '成功',
        () => [
          cheering(T.tick({ x: 128, y: 56 })),
          T.sparkle({ x: 40, y: 62, s: 1.2 }),
          T.sparkle({ x: 216, y: 62, s: 1.2 }),
        ],
      ],
      'cat_error.png': [
        '出错',
        () => [
          lying('M14 222C14 186 60 176 128 176C196 176 242 186 242 222Q242 240 226 240L30 240Q14 240 14 222Z'),
          head({ x: 128, y: 170, ears: 0.85, eyes: 'squeeze', mouth: 'wavy' }),
          T.alarm({ x: 134, y: 66, r: 10 }),
        ],
      ],
      'cat_warn.png': [
        '提醒',
        () => [
          tail('M186 226Q240 230 228 176'),
          sitting({ x: 128, y: 168, s: 1.12 }),
          head({ x: 128, y: 78, s: 0.96, ears: 0.3, eyes: 'wide', mouth: 'o', look: [0, 4] }),
          T.caution({ x: 128, y: 194, s: 0.74 }),
          paw({ x: 86, y: 206, s: 0.92, r: -50 }),
          paw({ x: 170, y: 206, s: 0.92, r: 50 }),
        ],
      ],
      'cat_loading_0.png': ['等待 一', () => asleep(0, dreams.slice(0, 1))],
      'cat_loading_1.png': ['等待 二', () => asleep(3, dreams.slice(0, 2))],
      'cat_loading.png': ['等待 三', () => asleep(6, dreams)],
    },
  },
  {
    folder: 'appimages',
    pixels: 360,
    pictures: {
      'cat_warn.png': [
        '空列表',
        () => [
          solid(path('M44 128L212 128L212 160L44 160Z'), C.brown[1]),
          head({ x: 128, y: 84, ears: -0.1, eyes: 'up', look: [10, -4] }),
          T.carton({ x: 128, y: 138 }),
          paw({ x: 70, y: 136 }),
          paw({ x: 186, y: 136 }),
        ],
      ],
    },
  },
] satisfies Group[] as Group[]
