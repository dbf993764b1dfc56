// What other cat people show in the community, and their faces: each is their cat, from near.
import { born, head, sitting, type Head } from '../cat'
import { COATS } from '../coats'
import type { Group } from '../group'
import { at, flat, oval, type Ink } from '../pen'
import care from '../pictures/care'
import diary from '../pictures/diary'
import { area, poly } from '../scenes/ground'
import * as evenings from '../scenes/evenings'
import * as events from '../scenes/events'
import * as home from '../scenes/home'
import * as outdoors from '../scenes/outdoors'
import * as T from '../things'

type Coat = keyof typeof COATS

const face =
  (coat: Coat, ground: string, light: string, pose: Head, more: Ink = '') =>
  () => [
    area(0, 0, 256, 256, ground),
    poly('M150 0H232L150 256H40Z', light),
    born(COATS[coat], () => [sitting({ x: 128, y: 238, s: 1.1 }), head({ x: 128, y: 132, s: 1.14, ...pose })]),
    more,
  ]

// What the app's own cat does in her pictures, done by others.
const poses = { ...diary[0]!.pictures, ...care[0]!.pictures }
const likewise =
  (coat: Coat, pose: string, [wall, light, floor, rug]: [string, string, string, string]) =>
  () => [
    area(0, 0, 360, 360, wall),
    poly('M214 0H316L196 236H74Z', light),
    area(0, 236, 360, 124, floor),
    flat(oval(180, 296, 158, 40), rug),
    born(COATS[coat], () => at({ x: 40, y: 44, s: 1.09 }, poses[`cat_${pose}.png`]![1])),
  ]

// Photos have shapes of their own: so many points high at a width of 360, begun so far below the scene's top.
const photo = (height: number, pictures: Group['pictures'], top = 0): Group => ({
  folder: 'community/photos',
  pixels: 900,
  box: [360, height],
  pen: 0.8,
  pictures: top
    ? Object.fromEntries(
        Object.entries(pictures).map(([name, [says, draw]]) => [name, [says, () => at({ y: -top }, draw)]]),
      )
    : pictures,
})

export default [
  {
    folder: 'community/photos',
    pixels: 240,
    pictures: {
      'face-ginger.jpg': ['橘猫', face('ginger', '#cfe6d2', '#e3f3e1', { r: -5, eyes: 'happy', mouth: 'open' })],
      'face-grey.jpg': ['蓝猫', face('grey', '#ffe1c7', '#fff0e0', { eyes: 'half', mouth: 'full', look: [8, 2] })],
      'face-tuxedo.jpg': ['奶牛猫', face('tuxedo', '#ffd3d8', '#ffe6e8', { r: 6, eyes: 'dot' })],
      'face-tabby.jpg': ['狸花', face('tabby', '#c9dcf8', '#e0ecfd', { eyes: 'wink', mouth: 'w', r: 4 })],
      'face-calico.jpg': [
        '三花',
        face('calico', '#d6d0f2', '#e8e4fa', { eyes: 'closed', r: -6 }, T.flower({ x: 198, y: 70, r: 10 })),
      ],
      'face-black.jpg': ['黑猫', face('black', '#f9dfa0', '#fdecc3', { eyes: 'wide', ears: -0.2 })],
      'face-siamese.jpg': ['暹罗', face('siamese', '#bfe3dc', '#d9f1ec', { eyes: 'dot', r: 3 })],
      'face-white.jpg': ['白猫', face('white', '#f2b9c6', '#f8d0d9', { eyes: 'dot', mouth: 'o' })],
    },
  },
  photo(480, { 'snow.jpg': ['看雪', evenings.snow], 'sun.jpg': ['晒太阳', outdoors.sun] }),
  photo(460, { 'dinner.jpg': ['年夜饭', evenings.dinner] }),
  photo(450, { 'outside.jpg': ['第一次出门', outdoors.outside] }),
  photo(420, { 'basin.jpg': ['占了洗手池', home.basin], 'dash.jpg': ['一溜烟', outdoors.dash] }),
  photo(360, {
    'three.jpg': ['凌晨三点', evenings.three],
    'nose.jpg': ['离镜头太近', home.nose],
    'cone.jpg': ['戴上了圈', home.cone],
    'horns.jpg': ['羊年造型', outdoors.horns],
  }),
  photo(340, {
    'scales.jpg': ['上秤', likewise('ginger', 'weight', ['#d3e6f5', '#eaf5fd', '#b3cfe2', '#f7fbff'])],
    'yarn.jpg': ['玩毛线', likewise('tabby', 'playplay', ['#fbe3d3', '#fff1e6', '#e2bd9c', '#f9d4c4'])],
  }),
  photo(300, { 'bed.jpg': ['新窝和纸箱', home.bed] }),
  photo(290, { 'desk.jpg': ['年终总结', home.desk] }, 26),
  photo(290, { 'coneful.jpg': ['圈里开饭', home.coneful] }),
  photo(270, { 'together.jpg': ['一起睡', evenings.together] }),
  photo(216, {
    'contest.jpg': ['摄影比赛', events.contest],
    'adoption.jpg': ['领养日', events.adoption],
    'lesson.jpg': ['养宠课', events.lesson],
    'fair.jpg': ['市集', events.fair],
  }),
] satisfies Group[] as Group[]
