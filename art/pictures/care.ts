// Keeping a pet and its things clean.
import { head, lying, palm, paw, sitting, tail } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { hand } from '../hand'
import { path, solid } from '../pen'
import * as T from '../things'

const grooming: Group['pictures'] = {
  'cat_bath.png': [
    '洗澡',
    () => [
      head({ x: 112, y: 100, eyes: 'happy' }),
      T.foamHat({ x: 112, y: 36 }),
      T.duck({ x: 206, y: 134 }),
      T.tub({ x: 128, y: 168 }),
    ],
  ],
  'cat_brush.png': [
    '梳毛',
    () => [
      tail('M210 212Q238 198 224 164'),
      lying('M84 148C126 124 220 134 222 198Q222 240 188 240L92 240Z', 'M56 98L260 98L260 202Q202 208 172 158L56 128Z'),
      head({ x: 104, y: 162, s: 0.96, r: -3, ears: 0.35, eyes: 'closed' }),
      paw({ x: 74, y: 220, s: 0.9 }),
      paw({ x: 118, y: 220, s: 0.9 }),
      T.comb({ x: 106, y: 86, r: -14 }),
      hand({ x: 194, y: 64, r: -14 }),
    ],
  ],
  'cat_brushtooth.png': [
    '刷牙',
    () => [
      sitting({ x: 94, y: 172 }),
      head({ x: 96, y: 84, s: 0.96, eyes: 'happy', mouth: 'grin', look: [-4, -4] }),
      T.toothbrush({ x: 176, y: 108, r: 68 }),
      T.foamDab({ x: 146, y: 137 }),
      hand({ x: 208, y: 190, r: 68 }),
    ],
  ],
  'cat_cleaneyes.png': [
    '擦眼屎',
    () => [
      sitting({ x: 100, y: 176 }),
      head({ x: 102, y: 90, r: -3, ears: 0.25, eyes: 'wink', look: [-8, 0] }),
      T.cottonPad({ x: 166, y: 122, r: 20 }),
      hand({ x: 200, y: 140, r: 28 }),
    ],
  ],
  'cat_cut.png': [
    '剪指甲',
    () => [
      sitting({ x: 80, y: 172 }),
      head({ x: 92, y: 96, s: 0.84, r: -4, ears: 0.5, eyes: 'half', mouth: 'full', look: [16, 8] }),
      palm({ x: 170, y: 196, claws: true }),
      T.scissors({ x: 192, y: 90, r: 10, s: 1.05 }),
    ],
  ],
  'cat_cleanear.png': [
    '洗耳朵',
    () => [
      T.towel({ x: 92, y: 192, s: 0.96 }),
      head({ x: 92, y: 132, s: 0.92, r: -6, ears: -0.25, eyes: 'closed', mouth: 'wavy', look: [-10, 4] }),
      T.swab({ x: 152, y: 88, r: -40, s: 0.8 }),
      hand({ x: 195, y: 52, r: -40 }),
    ],
  ],
  'cat_cleanfeet.png': [
    '剔脚毛',
    () => [
      sitting({ x: 76, y: 172 }),
      head({ x: 88, y: 92, s: 0.86, ears: 0.1, eyes: 'wide', mouth: 'o', look: [16, 8] }),
      palm({ x: 160, y: 196, s: 1.06, hairy: true }),
      T.trimmer({ x: 178, y: 146, r: -64, s: 0.92 }),
      hand({ x: 206, y: 92, r: -64 }),
    ],
  ],
}

const cleaning: Group['pictures'] = {
  'cat_litter.png': [
    '换猫砂',
    () => [
      sitting({ x: 86, y: 164, s: 0.9 }),
      head({ x: 88, y: 112, s: 0.88, r: -4, ears: -0.2, eyes: 'wide', mouth: 'open', look: [14, -2] }),
      solid(
        [
          path('M152 94L174 114L182 200L150 200Z'),
          path('M24 206Q42 186 92 190Q126 192 146 178Q166 166 190 178Q228 190 232 206L232 218L24 218Z'),
        ],
        C.sand,
      ),
      T.sandBag({ x: 167, y: 102, r: 38, s: 0.9 }),
      T.tray({ x: 10, y: 204, w: 236 }),
      paw({ x: 56, y: 202 }),
      paw({ x: 104, y: 202 }),
    ],
  ],
  'cat_disinfect.png': [
    '消毒',
    () => [
      sitting({ x: 162, y: 172 }),
      head({ x: 160, y: 84, s: 0.94, r: 4, eyes: 'firm', mouth: 'smirk', look: [-14, 2] }),
      T.sprayer({ x: 88, y: 186, s: 0.9 }),
      T.mist({ x: 40, y: 128, s: 0.9 }),
      paw({ x: 122, y: 190, r: 60 }),
    ],
  ],
  'cat_washdishes.png': [
    '洗碗',
    () => [
      head({ x: 128, y: 84, eyes: 'happy', mouth: 'open' }),
      T.foam([58, 160, 26, 20], [96, 152, 24, 20], [166, 152, 28, 22], [200, 162, 24, 18]),
      T.bowl({ x: 128, y: 176 }),
      T.sponge({ x: 128, y: 158, r: -8 }),
      paw({ x: 112, y: 146 }),
      T.bubble({ x: 26, y: 132 }),
      T.bubble({ x: 230, y: 122, s: 1.2 }),
      T.bubble({ x: 222, y: 92, s: 0.7 }),
    ],
  ],
  'cat_washlitterbox.png': [
    '洗猫砂盆',
    () => [
      sitting({ x: 104, y: 164, s: 0.9 }),
      head({ x: 102, y: 98, s: 0.92, r: -4, eyes: 'happy', mouth: 'open', look: [8, 2] }),
      T.foam([40, 202, 24, 18], [84, 200, 28, 18], [128, 202, 28, 16], [176, 196, 32, 22], [214, 204, 24, 20]),
      T.tray({ x: 10, y: 204, w: 236 }),
      T.brush({ x: 178, y: 182, r: -8 }),
      paw({ x: 172, y: 158 }),
      T.bubble({ x: 224, y: 152, s: 1.1 }),
      T.bubble({ x: 208, y: 120, s: 0.75 }),
      T.bubble({ x: 236, y: 112, s: 0.9 }),
    ],
  ],
  'cat_filter.png': [
    '换滤芯',
    () => [
      head({ x: 128, y: 74, s: 0.96, ears: -0.2, eyes: 'wide', look: [8, -6] }),
      T.filter({ x: 128, y: 180 }),
      paw({ x: 62, y: 150, r: 12 }),
      paw({ x: 194, y: 150, r: -12 }),
      T.drop({ x: 226, y: 68, s: 1.2 }),
    ],
  ],
  'cat_desiccant.png': [
    '换干燥剂',
    () => [
      tail('M60 226Q14 226 26 176'),
      sitting({ x: 104, y: 170 }),
      head({ x: 104, y: 80, s: 0.96, r: -5, look: [12, 2] }),
      T.sachet({ x: 188, y: 180, s: 0.9, r: 8 }),
      paw({ x: 140, y: 186, r: -62 }),
    ],
  ],
}

export default [
  { folder: 'appimages/index', pixels: 240, pictures: { ...grooming, ...cleaning } },
] satisfies Group[] as Group[]
