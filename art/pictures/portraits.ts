// Faces: of pets without a photo, of the assistant, and the app's own.
import { type Head, head, pawprint, shadow } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { words } from '../letters'
import { type Ink, box, coin, flat, oval } from '../pen'
import * as T from '../things'

export const doctor = (face: Head = {}) => [
  T.coat({ x: 128, y: 137 }),
  T.stethoscope({ x: 128, y: 145 }),
  head({ x: 128, y: 92, s: 0.94, mouth: 'open', ...face }),
  T.cap({ x: 128, y: 42, s: 0.94 }),
]
const assistant = (face: Head = {}, extra: Ink = '') => [
  coin('#e3d3f4', [
    T.coat({ x: 128, y: 178 }),
    T.stethoscope({ x: 128, y: 186 }),
    head({ x: 128, y: 132, s: 1.04, mouth: 'open', ...face }),
    T.cap({ x: 128, y: 76 }),
  ]),
  extra,
]
const thinking = (n: number, look: [number, number]) =>
  [
    '思考中',
    () =>
      assistant(
        { eyes: 'up', mouth: 'full', look },
        [0, 1, 2].map(i => flat(oval(88 + 40 * i, 24, i < n ? 12 : 8), i < n ? C.deep[0] : '#c3a6df')),
      ),
  ] as [string, () => Ink]
const badge = T.tick({ x: 204, y: 204, s: 0.86 })
const face = (face: Head = {}) => head({ x: 128, y: 130, s: 1.24, ...face })

export default [
  {
    folder: 'images',
    pixels: 288,
    pictures: {
      'cat_avatar_boy.png': [
        '默认头像 弟弟',
        () =>
          coin('#c4dcff', [
            T.jumper({ x: 128, y: 176, tone: C.blue }),
            head({ x: 128, y: 116, s: 1.06 }),
            T.bow({ x: 128, y: 198, s: 1.1, tone: C.yellow }),
          ]),
      ],
      'cat_avatar_girl.png': [
        '默认头像 妹妹',
        () =>
          coin('#ffccd7', [
            T.jumper({ x: 128, y: 176, tone: C.pink }),
            T.collar({ x: 128, y: 184 }),
            head({ x: 128, y: 116, s: 1.06 }),
            T.heart({ x: 88, y: 90, r: -16 }),
          ]),
      ],
      'miao.png': ['Tabiro', () => face({ s: 1.34, eyes: 'wide' })],
    },
  },
  {
    folder: 'images',
    pixels: 192,
    pictures: { 'doctor_cat.png': ['助手', () => assistant()] },
  },
  {
    folder: 'drcat',
    pixels: 144,
    pictures: {
      'thinking1.png': thinking(1, [-14, -4]),
      'thinking2.png': thinking(2, [0, -8]),
      'thinking3.png': thinking(3, [14, -4]),
      'complete1.png': ['想好了', () => assistant({ eyes: 'happy' }, badge)],
      'complete2.png': ['想好了', () => assistant({ eyes: 'wink' }, badge)],
    },
  },
  {
    folder: 'icons',
    pixels: 300,
    pictures: {
      'pet-default.png': [
        '还没有宠物',
        () => [
          T.cushion({ x: 128, y: 212 }),
          shadow({ x: 122, y: 202, s: 0.9, fill: '#d3bfe8' }),
          pawprint({ x: 122, y: 72, s: 1.4 }),
        ],
      ],
    },
  },
  {
    folder: 'images',
    pixels: 312,
    box: [208, 108],
    ground: '#efdff3',
    pictures: { 'miaoeu.png': ['喵～', () => words('喵～', { x: 104, y: 88, size: 96, c: '#8a5cb0' })] },
  },
  {
    folder: 'images/login',
    pixels: 180,
    ground: '#ecdef3',
    pictures: {
      'univerify-icon-bg-match.png': [
        '一键登录',
        () => [flat(box(0, 0, 256, 256), '#ecdef3'), face({ s: 1.06, eyes: 'wide' })],
      ],
    },
  },
] satisfies Group[] as Group[]
