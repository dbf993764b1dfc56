// What an owner writes down about a pet, and the reports on it.
import { head, lying, paw, sitting, tail } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { line, path, solid } from '../pen'
import * as T from '../things'

const daily: Group['pictures'] = {
  'cat_eat.png': [
    '吃饭',
    () => [
      head({ x: 128, y: 84, eyes: 'happy', mouth: 'full', puff: true, look: [0, 2] }),
      T.crumbs({ x: 150, y: 119 }),
      T.kibble({ x: 128, y: 154 }),
      T.bowl({ x: 128, y: 176 }),
    ],
  ],
  'cat_drink.png': [
    '喝水',
    () => [
      tail('M178 226Q230 230 222 178'),
      sitting({ x: 124, y: 170 }),
      head({ x: 124, y: 74, r: 2, eyes: 'closed', mouth: 'lick', look: [0, 4] }),
      T.water({ x: 124, y: 130 }),
      paw({ x: 70, y: 196, r: -60 }),
      paw({ x: 178, y: 196, r: 60 }),
    ],
  ],
  'cat_playplay.png': [
    '玩耍',
    () => [
      tail('M206 114Q244 84 222 48Q210 30 196 40'),
      lying(
        'M90 114C130 78 200 70 222 120C236 160 232 196 228 216Q226 230 212 230L180 230Q166 230 164 216Q158 204 120 212L70 212Z',
        'M140 54L260 54L260 164Q200 144 176 84Z',
      ),
      line('M188 228L188 219M204 228L204 219'),
      head({ x: 98, y: 92, s: 0.92, r: -7, ears: -0.2, eyes: 'wide', mouth: 'open', look: [-10, 4] }),
      T.yarn({ x: 76, y: 194 }),
      paw({ x: 112, y: 168, r: -20 }),
    ],
  ],
  'cat_pupu.png': [
    '便便',
    () => [
      sitting({ x: 104, y: 158, s: 1.06 }),
      head({ x: 104, y: 80, s: 0.95, ears: 0.5, eyes: 'squeeze', mouth: 'wavy' }),
      solid(path('M26 208Q24 180 62 182Q108 192 138 181Q178 178 178 208L178 224L26 224Z'), C.sand),
      T.tray({ x: 10, y: 204, w: 184 }),
      T.paperRoll({ x: 218, y: 200 }),
    ],
  ],
}

const health: Group['pictures'] = {
  'cat_supplement.png': [
    '营养补充',
    () => [
      T.cape({ x: 6 }),
      sitting({ x: 112, y: 170 }),
      head({ x: 114, y: 80, r: -4, eyes: 'firm', mouth: 'smirk', look: [9, 0] }),
      T.jar({ x: 198, y: 190 }),
      paw({ x: 158, y: 180, r: -50 }),
    ],
  ],
  'cat_medication.png': [
    '用药',
    () => [
      sitting({ x: 128, y: 160, s: 1.3 }),
      head({ x: 128, y: 78, r: 5, ears: 0.65, eyes: 'half', mouth: 'frown', look: [-14, 0] }),
      T.capsule({ x: 128, y: 184, r: -20 }),
      paw({ x: 66, y: 176, r: 4 }),
      paw({ x: 176, y: 134, r: 4 }),
    ],
  ],
  'cat_insectrepellent.png': [
    '驱虫',
    () => [
      head({ x: 128, y: 70, s: 0.96, eyes: 'firm' }),
      T.noBugs({ x: 128, y: 178 }),
      paw({ x: 70, y: 134, r: 20 }),
      paw({ x: 186, y: 134, r: -20 }),
    ],
  ],
  'cat_treatment.png': [
    '去医院',
    () => [
      sitting({ x: 114, y: 182, s: 0.98 }),
      T.cone({ x: 114, y: 100 }),
      head({ x: 114, y: 108, s: 0.86, ears: 0.3, eyes: 'worry', mouth: 'frown' }),
      T.crossTile({ x: 204, y: 202 }),
    ],
  ],
  'cat_vaccinum.png': [
    '疫苗',
    () => [
      sitting({ x: 100, y: 172 }),
      T.plaster({ x: 64, y: 187, r: 70 }),
      head({ x: 106, y: 92, s: 0.87, r: -5, ears: 0.85, eyes: 'worry', mouth: 'wavy', look: [14, 0] }),
      T.syringe({ x: 218, y: 146, r: 4 }),
    ],
  ],
  'cat_weight.png': [
    '体重',
    () => [
      tail('M193 128Q235 130 229 176'),
      lying('M27 150C17 98 63 70 125 70Q233 76 223 150Z'),
      head({ x: 125, y: 72, s: 0.92, mouth: 'o', look: [0, 4] }),
      T.scales({ x: 125, y: 146 }),
    ],
  ],
}

const reports: Group['pictures'] = {
  'week_report.png': [
    '周报',
    () => [
      head({ x: 128, y: 78, s: 0.96, eyes: 'happy' }),
      T.weekSheet({ x: 128, y: 176 }),
      paw({ x: 62, y: 112 }),
      paw({ x: 194, y: 112 }),
    ],
  ],
  'month_report.png': [
    '月报',
    () => [
      head({ x: 126, y: 72, s: 0.96, eyes: 'wide', look: [0, 2] }),
      T.monthSheet({ x: 128, y: 174 }),
      paw({ x: 60, y: 112 }),
      paw({ x: 196, y: 112 }),
    ],
  ],
}

export default [
  { folder: 'appimages/index', pixels: 240, pictures: { ...daily, ...health, ...reports } },
] satisfies Group[] as Group[]
