// Whole grounds: behind signing in, while the app starts, and its icon.
import { head, sitting, tail } from '../cat'
import type { Group } from '../group'
import { words } from '../letters'
import { at, box, flat } from '../pen'
import * as T from '../things'

export default [
  {
    folder: 'images/login',
    pixels: 1125,
    box: [375, 812],
    colours: 256,
    pictures: { 'login-auth-bg-placeholder.png': ['登录背景', () => T.hills('login', T.couple())] },
  },
  {
    folder: 'images',
    pixels: 900,
    box: [375, 812],
    pen: 0.72,
    pictures: {
      'launch.webp': [
        '启动',
        () => [
          T.hills('launch'),
          at({ x: 92, y: 262, s: 0.75 }, () => [
            tail('M178 226Q232 230 222 176'),
            sitting({ x: 128, y: 170 }),
            head({ x: 128, y: 80, eyes: 'wide', mouth: 'open' }),
          ]),
          words('Tabiro', { x: 187.5, y: 500, size: 44, c: '#8a5cb0' }),
        ],
      ],
    },
  },
  {
    folder: 'images',
    pixels: 1024,
    colours: 128,
    pictures: {
      'icon.png': [
        '应用图标',
        () => [flat(box(0, 0, 256, 256), '#dcc8f0'), head({ x: 128, y: 134, s: 1.12, eyes: 'wide' })],
      ],
    },
  },
] satisfies Group[] as Group[]
