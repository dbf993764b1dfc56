// What the household keeps in its cupboard, as its owner took it.
import { arm, head, paw, pawprint, sitting, tail } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { FINE, type Ink, type Place, type Tone, W, at, box, line, path, solid } from '../pen'
import { type Room, inRoom } from '../rooms'
import * as T from '../things'

const threeTins = (tone: Tone, motif: () => Ink) =>
  [100, 262, 181].map((x, i) => T.can({ x, y: i < 2 ? 250 : 142, s: 0.9, tone, motif }))

const stolenCubes = () => [
  at({ x: 132, y: 172, s: 1.28 }, T.cubeJar),
  arm('M176 386Q160 350 158 300', W),
  line('M152 298L152 290M164 298L164 290'),
  head({ x: 280, y: 312, s: 0.98, r: -5, eyes: 'wide', mouth: 'lick', look: [-18, -14] }),
]
const kibble = () => [
  head({ x: 262, y: 150, s: 0.8, r: 8, eyes: 'wide', look: [-22, 4] }),
  at({ x: 146, y: 196, s: 1.2 }, () => T.foodBag(C.mint, T.fish({ x: -5, y: 6, s: 1.5, fill: C.coral[0] }))),
  paw({ x: 246, y: 214, s: 0.95, r: 12 }),
]
const feathers = () => [
  line('M352 8L246 52', { w: 11 }),
  line('M246 52Q232 74 244 94', { w: FINE }),
  (
    [
      [26, C.blue],
      [-28, C.yellow],
      [0, C.coral],
    ] as const
  ).map(([r, tone]) =>
    at({ x: 244, y: 88, r, s: 1.15 }, () => solid(path('M0 0C26 22 26 64 0 84C-26 64-26 22 0 0Z'), tone)),
  ),
  arm('M268 390Q284 300 262 214', W),
  line('M256 213L255 205M268 212L267 204'),
  head({ x: 144, y: 300, s: 1.16, ears: -0.2, eyes: 'wide', mouth: 'open', look: [16, -14] }),
]
const scratchBoard = () => [
  tail('M262 226Q330 230 316 160'),
  sitting({ x: 214, y: 206, s: 1.1 }),
  head({ x: 214, y: 106, s: 1.04, eyes: 'happy', mouth: 'open', look: [-10, 2] }),
  at({ x: 110, y: 262, r: -10 }, () =>
    solid(box(-96, -34, 192, 68, 14), C.sand, {
      on: line('M-70-40L-70 40M-42-40L-42 40M-14-40L-14 40M14-40L14 40M42-40L42 40M70-40L70 40', {
        w: 6,
        c: C.sand[1],
      }),
    }),
  ),
  paw({ x: 150, y: 228, r: 16 }),
]

const inside = (says: string, room: Room, draw: () => Ink): Group['pictures'][string] => [says, inRoom(room, draw)]
const one = (says: string, room: Room, draw: () => Ink, place: Place = { x: 180, y: 190, s: 1.28 }) =>
  inside(says, room, () => at(place, draw))

export default [
  {
    folder: 'stock/photos',
    pixels: 480,
    box: [360, 360],
    pen: 1.15,
    pictures: {
      'kibble.jpg': inside('室内猫粮', 'kitchen', kibble),
      'kitten-food.jpg': one('幼猫奶糕', 'kitchen', () =>
        T.foodBag(C.pink, pawprint({ y: 6, s: 1.7, fill: C.pink[1] })),
      ),
      'chicken-tins.jpg': inside('鸡肉主食罐', 'kitchen', () =>
        threeTins(C.coral, () => T.drumstick({ x: -6, y: 44, s: 0.84 })),
      ),
      'tuna-tins.jpg': inside('金枪鱼主食罐', 'kitchen', () =>
        threeTins(C.blue, () => T.fish({ x: -4, y: 41, s: 0.9, fill: C.blue[1] })),
      ),
      'duck-pouch.jpg': inside('鸭肉餐包', 'kitchen', () => [
        T.pouch({ x: 232, y: 186, s: 1.16, r: 7 }),
        T.pouch({ x: 136, y: 206, s: 1.2, r: -5 }),
      ]),
      'chicken-cubes.jpg': inside('鸡胸肉冻干', 'kitchen', stolenCubes),
      'salmon-sticks.jpg': one('三文鱼猫条', 'livingRoom', T.treatSticks),
      'cat-grass.jpg': one('猫草种子', 'balcony', T.catGrass),
      'goat-milk.jpg': one('无乳糖羊奶', 'kitchen', T.milkCarton),
      'probiotic.jpg': one('益生菌冻干粉', 'kitchen', () => T.doses(C.yellow, T.heart({ s: 1.3 }))),
      'hairball-paste.jpg': one('鸡肉味化毛膏', 'livingRoom', () =>
        T.pasteTube(C.orange, T.drumstick({ x: -4, y: 0, s: 0.7 })),
      ),
      'fish-oil.jpg': one('深海鱼油', 'kitchen', T.oilBottle, { x: 164, y: 190, s: 1.28 }),
      'flea-drops.jpg': one('体外驱虫滴剂', 'livingRoom', T.neckDrops),
      'worm-pills.jpg': one('体内驱虫片', 'livingRoom', T.wormPills),
      'stomach-powder.jpg': one('蒙脱石散', 'kitchen', () => T.doses(C.blue, T.drop({ s: 1.5 }))),
      'eye-drops.jpg': one('妥布霉素滴眼液', 'livingRoom', T.eyeDrops),
      'litter.jpg': one('豆腐猫砂', 'balcony', T.litterBag),
      'filter.jpg': one('饮水机滤芯', 'kitchen', () => T.filter({ y: 14, s: 1.2 })),
      'dry-sachets.jpg': inside('猫粮桶干燥剂', 'kitchen', () => [
        T.sachet({ x: 226, y: 176, s: 1.3, r: 10 }),
        T.sachet({ x: 138, y: 212, s: 1.4, r: -8 }),
      ]),
      'disinfectant.jpg': one('宠物消毒液', 'bathroom', () => T.sprayer({ x: 8, y: 16, s: 1.3 })),
      'shampoo.jpg': one('长毛猫香波', 'bathroom', () => T.shampoo({})),
      'toothpaste.jpg': one('鸡肉味牙膏', 'bathroom', () => T.pasteTube(C.mint, T.sparkle({ s: 1.6 }))),
      'ear-wash.jpg': one('洗耳液', 'bathroom', T.earWash),
      'feather-wand.jpg': inside('羽毛逗猫棒', 'livingRoom', feathers),
      'scratch-board.jpg': inside('剑麻抓板', 'livingRoom', scratchBoard),
    },
  },
] satisfies Group[] as Group[]
