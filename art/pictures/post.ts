// Mail, coins, the grid of the page about oneself, and a parcel's way.
import { head, paw } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import * as T from '../things'
import { doctor } from './portraits'

const middle = { x: 128, y: 128 }

export default [
  {
    folder: 'images/mail',
    pixels: 72,
    pen: 2,
    pictures: { 'envelope.index.png': ['信箱', () => T.letter({ ...middle, tone: C.lilac })] },
  },
  {
    folder: 'images/mail',
    pixels: 144,
    pictures: {
      'envelope.png': ['未读', () => [T.letter({ ...middle, tone: C.lilac }), T.heart({ x: 128, y: 142, s: 1.5 })]],
      'envelope.open.png': ['已读', () => T.openLetter({ ...middle, page: T.page({ y: -20 }) })],
      'envelope.gift.png': ['有礼物', () => T.wrapped(middle)],
      'envelope.gift.open.png': [
        '已读，礼物没领',
        () => T.openLetter({ x: 128, y: 150, tone: C.yellow, page: T.biscuit({ y: -34, s: 1.12 }) }),
      ],
    },
  },
  {
    folder: 'appimages/coins',
    pixels: 144,
    pictures: { 'cat_coins_1.png': ['猫饼', () => T.biscuit({ ...middle, s: 1.7 })] },
  },
  {
    folder: 'appimages/coins',
    pixels: 480,
    pen: 0.8,
    pictures: {
      'cat_coins_6.png': [
        '一堆猫饼',
        () =>
          [
            [66, 182, -10],
            [190, 182, 10],
            [128, 180, 0],
            [94, 126, -8],
            [162, 126, 8],
            [128, 72, 0],
          ].map(([x, y, r]) => T.biscuit({ x: x!, y: y!, r: r!, s: 0.76 })),
      ],
    },
  },
  {
    folder: 'appimages/center',
    pixels: 144,
    pictures: {
      'discover.png': ['发现', () => T.compass(middle)],
      'ai.doctor.png': ['AI问诊', () => doctor()],
      'lottery.png': ['扭蛋机', () => T.machine({ x: 128, y: 130 })],
      'alert.png': ['提醒', () => T.clock(middle)],
      'family.message.png': [
        '家庭消息',
        () => [T.letter({ x: 128, y: 142, tone: C.mint }), T.house({ x: 128, y: 116, s: 0.62 })],
      ],
    },
  },
  {
    folder: 'appimages/center',
    pixels: 180,
    box: [256, 104],
    pictures: { 'lottery.top.png': ['扭蛋机的标签', () => T.ribbonTag({ x: 128, y: 58 })] },
  },
  {
    folder: 'images/delivery',
    pixels: 288,
    pictures: {
      'accept.png': [
        '已揽收',
        () => [
          T.parcel({ x: 128, y: 166, s: 1.1 }),
          head({ x: 128, y: 70, s: 0.8, mouth: 'open' }),
          paw({ x: 74, y: 110 }),
          paw({ x: 182, y: 110 }),
        ],
      ],
      'transport.png': ['运输中', () => T.truck(middle)],
      'delivering.png': ['派送中', () => T.scooter({ x: 134, y: 132 })],
      'sign.png': [
        '已签收',
        () => [
          head({ x: 118, y: 84, s: 0.94, eyes: 'happy', mouth: 'open' }),
          T.carton({ x: 118, y: 138 }),
          paw({ x: 64, y: 136 }),
          paw({ x: 172, y: 136 }),
          T.tick({ x: 206, y: 200, s: 0.86 }),
        ],
      ],
    },
  },
] satisfies Group[] as Group[]
