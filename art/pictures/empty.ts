// What stands where there is nothing to show.
import { arm, head, lying, paw, sitting, tail } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { at, box, flat, line, path, solid } from '../pen'
import * as T from '../things'

const lookingUp = () => [
  tail('M60 228Q12 228 26 176'),
  sitting({ x: 104, y: 176 }),
  head({ x: 100, y: 106, s: 0.9, r: -4, ears: -0.2, eyes: 'up', look: [12, -4] }),
]

export default [
  {
    folder: 'images',
    pixels: 360,
    pictures: {
      'assistant_cat.png': [
        '帮助',
        () => [
          tail('M178 226Q232 230 222 176'),
          arm('M86 196Q36 190 30 138'),
          sitting({ x: 128, y: 174 }),
          arm('M86 196Q36 190 30 138', 0),
          line('M26 138L25 130M35 137L34 129'),
          head({ x: 130, y: 86, r: 4, mouth: 'open', look: [-6, 0] }),
          T.headset({ x: 130, y: 86, r: 4 }),
        ],
      ],
      'cat_happy.png': [
        '没有任务',
        () => [
          tail('M218 190Q250 150 226 116'),
          lying('M70 160C110 130 214 140 226 190Q232 232 196 232L60 232Z', 'M120 110L260 110L260 190Q196 196 170 150Z'),
          head({ x: 96, y: 146, r: -5, eyes: 'happy', mouth: 'open' }),
          paw({ x: 66, y: 214 }),
          paw({ x: 114, y: 214 }),
          T.flower({ x: 56, y: 92, s: 0.9, r: -10 }),
          T.heart({ x: 188, y: 82, s: 1.1, r: 12 }),
          T.heart({ x: 216, y: 48, s: 0.7, r: -10 }),
        ],
      ],
      // What she sees fades in over her.
      'cat_looks_up.png': ['等消息', lookingUp],
      'empty-message.png': [
        '没有消息',
        () => [
          ...lookingUp(),
          at({ x: 194, y: 44, s: 0.64 }, () =>
            solid(
              path(
                'M-58-50L58-50Q82-50 82-26L82 20Q82 44 58 44L-16 44L-44 68L-42 44L-58 44Q-82 44-82 20L-82-26Q-82-50-58-50Z',
              ),
              C.white,
              { on: line('M-34-3L-34-3M0-3L0-3M34-3L34-3', { w: 15, c: C.lilac[1] }) },
            ),
          ),
        ],
      ],
      'empty_ticket.png': [
        '没有反馈',
        () => [
          head({ x: 128, y: 82, eyes: 'up', mouth: 'full', look: [-10, -4] }),
          T.ticket({ x: 128, y: 182 }),
          paw({ x: 66, y: 134, r: 10 }),
          paw({ x: 190, y: 134, r: -10 }),
        ],
      ],
    },
  },
  {
    folder: 'images',
    pixels: 240,
    pictures: {
      'default-shop.png': ['店铺', () => [flat(box(0, 0, 256, 256), '#f0e4f7'), T.shop({ x: 128, y: 136, s: 0.9 })]],
      'noImage.jpg': [
        '没有图片',
        () => [flat(box(0, 0, 256, 256), '#f0e7f4'), T.photo({ x: 128, y: 128, tone: ['#ffffff', '#e8dcf0'] })],
      ],
      'loaderror.jpg': [
        '图片坏了',
        () => [
          flat(box(0, 0, 256, 256), '#f0e7f4'),
          head({ x: 128, y: 84, s: 0.84, ears: 0.8, eyes: 'worry', mouth: 'frown' }),
          T.tornPhoto({ x: 128, y: 172 }),
          paw({ x: 62, y: 142 }),
          paw({ x: 194, y: 142 }),
        ],
      ],
    },
  },
] satisfies Group[] as Group[]
