// A short guide to the app, and where a phone's switch for notifications is.
import { arm, head, paw, sitting, tail } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { words } from '../letters'
import { ACCENT, TEXT, card, left, page, pages, phone } from '../pages'
import { at, box, clipped, flat, miniature, oval, path, solid } from '../pen'
import * as T from '../things'
import care from './care'
import diary from './diary'
import { assistant, doctor } from './portraits'

const records = { ...diary[0]!.pictures, ...care[0]!.pictures }
const mini = (name: string, x: number, y: number, size: number) =>
  miniature({ x, y, s: size / 256 }, records[`cat_${name}.png`]![1])

const section = (title: string, y: number, entries: string[][]) => [
  card(14, y, 272, 48 + Math.ceil(entries.length / 2) * 118),
  miniature({ x: 40, y: y + 29, s: 0.13 }, () => T.star({})),
  left(title, 62, y + 37, 22),
  entries.map(([name, says], i) => {
    const x = 88 + (i % 2) * 124,
      down = y + 44 + Math.floor(i / 2) * 118
    return [mini(name!, x - 43, down, 86), words(says!, { x, y: down + 106, size: 18, c: TEXT })]
  }),
]
const homePage = () =>
  phone(150, 214, () => [
    section('日常记录', 20, [
      ['eat', '干饭日记'],
      ['drink', '吨水日记'],
      ['playplay', '玩乐日记'],
      ['pupu', '尿便日记'],
    ]),
    section('健康记录', 318, [
      ['supplement', '保健品'],
      ['medication', '用药'],
    ]),
  ])
const log = () =>
  phone(150, 214, () =>
    [
      ['饮食', '#e9a9b5', 'eat', '干粮 45g'],
      ['饮水', '#ddafc5', 'drink', '水 60ml'],
      ['玩乐', '#b9cea5', 'playplay', '逗猫棒'],
    ].map(([kind, tone, name, says], i) => {
      const y = 30 + i * 148
      return [
        card(14, y, 272, 132, tone),
        card(14, y + 40, 272, 92),
        left(kind!, 34, y + 29, 20),
        mini(name!, 26, y + 46, 78),
        left(says!, 120, y + 82, 21),
        flat(box(120, y + 96, 110, 9, 4.5), '#e8dcf0'),
      ]
    }),
  )
const talk = () => [
  card(214, 216, 330, 76, ACCENT, 34),
  words('布丁今天喝了60ml水', { x: 379, y: 264, size: 27, c: '#fff' }),
  miniature({ x: 44, y: 318, s: 0.36 }, () => assistant()),
  card(152, 326, 300, 76, '#fff', 34),
  words('记好啦，喵～', { x: 302, y: 374, size: 27, c: TEXT }),
  miniature({ x: 140, y: 430, s: 1.3 }, () => doctor({ eyes: 'happy' })),
]
const shelf = () => [
  at({ x: 128, y: 320, s: 0.82 }, () => T.can({})),
  at({ x: 300, y: 296, s: 1 }, () => T.bottle({})),
  at({ x: 460, y: 298, s: 1 }, () => T.shampoo({})),
  solid(box(34, 396, 532, 26, 10), C.orange),
  solid(box(34, 716, 532, 26, 10), C.orange),
  at({ x: 470, y: 612, s: 1 }, () => T.parcel({ s: 1.3 })),
  at({ x: 200, y: 628, s: 1.05 }, () => [
    tail('M-78 82Q-128 84-118 30'),
    sitting({ y: 20 }),
    head({ y: -76, eyes: 'up', mouth: 'open', look: [10, -6] }),
  ]),
]
const money = () => [
  at({ x: 204, y: 380, s: 1.5 }, () => T.notebook({})),
  at({ x: 436, y: 330 }, () => [
    solid(oval(0, 0, 96), C.coral, {
      on: [
        flat(path('M0 0L0-120L120-120L120 40Z'), C.yellow[0]),
        flat(path('M0 0L120 40L120 120L-40 120Z'), C.mint[0]),
      ],
    }),
    solid(oval(0, 0, 40), '#fff'),
  ]),
  at({ x: 196, y: 640, s: 1.1 }, () => T.purse({})),
  at({ x: 436, y: 626 }, () =>
    [
      [-62, 54],
      [62, 54],
      [0, 50],
      [-30, -10],
      [34, -10],
    ].map(([x, y]) => T.biscuit({ x: x!, y: y!, s: 0.8 })),
  ),
]
const alarms = () => [
  at({ x: 178, y: 350, s: 1.36 }, () => T.clock({})),
  at({ x: 408, y: 560, s: 1.2 }, () => [
    tail('M52 92Q104 96 94 44'),
    sitting({ y: 40 }),
    head({ y: -60, ears: -0.2, eyes: 'wide', mouth: 'open', look: [-14, -4] }),
  ]),
  [
    ['驱虫', '3天后'],
    ['疫苗', '下个月'],
  ].map(([what, when], i) => [
    card(46, 548 + i * 92, 250, 76, '#fff', 26),
    left(what!, 74, 596 + i * 92, 27),
    words(when!, { x: 272, y: 595 + i * 92, size: 22, c: ACCENT, align: 'right' }),
  ]),
]
const home = () => [
  at({ x: 300, y: 410, s: 1.9 }, () => T.house({})),
  at({ x: 150, y: 640, s: 0.94 }, () => [
    sitting({ y: 30, s: 0.9 }),
    head({ y: -54, eyes: 'happy', look: [8, 0] }),
    T.bow({ y: 8, s: 0.9, tone: C.blue }),
  ]),
  at({ x: 450, y: 640, s: 0.94 }, () => [
    sitting({ y: 30, s: 0.9 }),
    head({ y: -54, eyes: 'happy', look: [-8, 0] }),
    T.heart({ x: 46, y: -88, r: 16, s: 1.1 }),
  ]),
  at({ x: 300, y: 676, s: 0.72 }, () => [sitting({ y: 30, s: 0.9 }), head({ y: -54, eyes: 'wide', mouth: 'open' })]),
]
const reports = () => [
  at({ x: 216, y: 440, s: 1.46 }, () => [
    head({ y: -94, eyes: 'happy' }),
    T.weekSheet({}),
    paw({ x: -60, y: -64 }),
    paw({ x: 60, y: -64 }),
  ]),
  at({ x: 384, y: 630, s: 1.5, r: 5 }, () => T.monthSheet({})),
]

export default [
  pages('mxzimages', {
    '1.jpeg': page('#ffe9e6', '#ffdcd8', '随手记一笔', '吃饭、喝水、玩耍，点一下就能记', homePage),
    '2.jpg': page('#e4efff', '#d5e6ff', '每天都有日志', '每一笔记录，按天排好', log),
    '3.jpg': page('#f0e4f7', '#e6d5f1', '有事问 zor', '说一句话，帮你记、查、问', talk),
    '4.png': page('#fff3d0', '#ffe9b0', '囤货心里有数', '粮和用品还剩多少，一看就知道', shelf),
    '5.png': page('#def5ee', '#cbeee3', '花销记清楚', '买了什么、花了多少，都在账本里', money),
    '6.png': page('#ffe9e6', '#ffdcd8', '到点提醒你', '驱虫、疫苗，不再忘记', alarms),
    '7.png': page('#e4efff', '#d5e6ff', '一家人一起养', '邀请家人，共享宠物的记录', home),
    '8.png': page('#f0e4f7', '#e6d5f1', '周报和月报', '看看它这段时间过得怎么样', reports),
  }),
  {
    folder: 'images/vip',
    pixels: 720,
    box: [400, 260],
    pictures: {
      'notification.png': [
        '通知开关',
        () =>
          clipped(box(0, 0, 400, 260, 28), [
            flat(box(0, 0, 400, 260), '#e6d5f1'),
            solid(path('M50 270L50 46Q50 12 84 12L316 12Q350 12 350 46L350 270Z'), '#f3ebf8', {
              on: [
                flat(box(166, 26, 68, 12, 6), '#d9c9e6'),
                words('Tabiro', { x: 200, y: 74, size: 20, c: TEXT }),
                card(70, 92, 260, 64, '#fff', 16),
                left('允许通知', 90, 132, 22),
                card(70, 168, 260, 52, '#fff', 16),
                flat(box(90, 188, 96, 11, 5.5), '#e3d6ec'),
                card(70, 232, 260, 52, '#fff', 16),
              ],
            }),
            flat(box(256, 107, 58, 34, 17), C.mint[1]),
            flat(oval(297, 124, 13.5), '#fff'),
            arm('M400 290Q366 220 316 168'),
            paw({ x: 308, y: 160, r: 136 }),
          ]),
      ],
    },
  },
] satisfies Group[] as Group[]
