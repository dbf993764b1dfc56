// What an owner does with a pet, one picture for each kind of record.
import { head, lying, palm, paw, sitting, tail } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { hand } from '../hand'
import { line, path, solid } from '../pen'
import * as T from '../things'

const daily: Group['pictures'] = {
  'cat_eat.png': ['吃饭', () => [
    head({ x: 128, y: 84, eyes: 'happy', mouth: 'full', puff: true, look: [0, 2] }), T.crumbs({ x: 150, y: 119 }),
    T.kibble({ x: 128, y: 154 }), T.bowl({ x: 128, y: 176 })]],
  'cat_drink.png': ['喝水', () => [
    tail('M178 226Q230 230 222 178'), sitting({ x: 124, y: 170 }),
    head({ x: 124, y: 74, r: 2, eyes: 'closed', mouth: 'lick', look: [0, 4] }),
    T.water({ x: 124, y: 130 }), paw({ x: 70, y: 196, r: -60 }), paw({ x: 178, y: 196, r: 60 })]],
  'cat_playplay.png': ['玩耍', () => [
    tail('M206 114Q244 84 222 48Q210 30 196 40'),
    lying('M90 114C130 78 200 70 222 120C236 160 232 196 228 216Q226 230 212 230L180 230Q166 230 164 216Q158 204 120 212L70 212Z', 'M140 54L260 54L260 164Q200 144 176 84Z'), line('M188 228L188 219M204 228L204 219'),
    head({ x: 98, y: 92, s: .92, r: -7, ears: -.2, eyes: 'wide', mouth: 'open', look: [-10, 4] }),
    T.yarn({ x: 76, y: 194 }), paw({ x: 112, y: 168, r: -20 })]],
  'cat_pupu.png': ['便便', () => [
    sitting({ x: 104, y: 166 }), head({ x: 104, y: 76, s: .95, ears: .5, eyes: 'squeeze', mouth: 'wavy' }),
    solid(path('M26 208Q24 180 62 182Q108 192 138 181Q178 178 178 208L178 224L26 224Z'), C.sand),
    T.tray({ x: 10, y: 204, w: 184 }), T.paperRoll({ x: 218, y: 200 })]],
}

const health: Group['pictures'] = {
  'cat_supplement.png': ['营养补充', () => [
    T.cape({ x: 6 }), sitting({ x: 112, y: 170 }), head({ x: 114, y: 80, r: -4, eyes: 'firm', mouth: 'smirk', look: [9, 0] }),
    T.jar({ x: 198, y: 190 }), paw({ x: 158, y: 180, r: -50 })]],
  'cat_medication.png': ['用药', () => [
    sitting({ x: 128, y: 160, s: 1.3 }), head({ x: 128, y: 78, r: 5, ears: .65, eyes: 'half', mouth: 'frown', look: [-14, 0] }),
    T.capsule({ x: 128, y: 184, r: -20 }), paw({ x: 66, y: 176, r: 4 }), paw({ x: 176, y: 134, r: 4 })]],
  'cat_insectrepellent.png': ['驱虫', () => [
    head({ x: 128, y: 70, s: .96, eyes: 'firm' }),
    T.noBugs({ x: 128, y: 178 }), paw({ x: 70, y: 134, r: 20 }), paw({ x: 186, y: 134, r: -20 })]],
  'cat_treatment.png': ['去医院', () => [
    sitting({ x: 118, y: 184, s: .9 }), T.coneBack({ x: 118, y: 104 }), head({ x: 118, y: 70, s: .82, ears: .5, eyes: 'worry', mouth: 'frown', look: [0, -2] }),
    T.coneFront({ x: 118, y: 104 }), T.crossTile({ x: 202, y: 200 })]],
  'cat_vaccinum.png': ['疫苗', () => [
    sitting({ x: 100, y: 172 }), T.plaster({ x: 64, y: 187, r: 70 }), head({ x: 106, y: 92, s: .87, r: -5, ears: .85, eyes: 'worry', mouth: 'wavy', look: [14, 0] }),
    T.syringe({ x: 218, y: 146, r: 4 })]],
  'cat_weight.png': ['体重', () => [
    tail('M193 128Q235 130 229 176'), lying('M27 150C17 98 63 70 125 70Q233 76 223 150Z'),
    head({ x: 125, y: 72, s: .92, mouth: 'o', look: [0, 4] }), T.scales({ x: 125, y: 146 })]],
}

const grooming: Group['pictures'] = {
  'cat_bath.png': ['洗澡', () => [
    head({ x: 112, y: 100, eyes: 'happy' }), T.foamHat({ x: 112, y: 36 }), T.duck({ x: 206, y: 134 }), T.tub({ x: 128, y: 168 })]],
  'cat_brush.png': ['梳毛', () => [
    tail('M210 212Q238 198 224 164'), lying('M84 148C126 124 220 134 222 198Q222 240 188 240L92 240Z', 'M56 98L260 98L260 202Q202 208 172 158L56 128Z'),
    head({ x: 104, y: 162, s: .96, r: -3, ears: .35, eyes: 'closed' }), paw({ x: 74, y: 220, s: .9 }), paw({ x: 118, y: 220, s: .9 }),
    T.comb({ x: 106, y: 86, r: -14 }), hand({ x: 194, y: 64, r: -14 })]],
  'cat_brushtooth.png': ['刷牙', () => [
    sitting({ x: 94, y: 172 }), head({ x: 96, y: 84, s: .96, eyes: 'happy', mouth: 'grin', look: [-4, -4] }),
    T.toothbrush({ x: 176, y: 108, r: 68 }), T.foamDab({ x: 146, y: 137 }), hand({ x: 208, y: 190, r: 68 })]],
  'cat_cleaneyes.png': ['擦眼屎', () => [
    sitting({ x: 100, y: 176 }), head({ x: 102, y: 90, r: -3, ears: .25, eyes: 'wink', look: [-8, 0] }),
    T.cottonPad({ x: 166, y: 122, r: 20 }), hand({ x: 200, y: 140, r: 28 })]],
  'cat_cut.png': ['剪指甲', () => [
    sitting({ x: 80, y: 172 }), head({ x: 92, y: 96, s: .84, r: -4, ears: .5, eyes: 'half', mouth: 'full', look: [16, 8] }),
    palm({ x: 170, y: 196, claws: true }), T.scissors({ x: 192, y: 90, r: 10, s: 1.05 })]],
  'cat_cleanear.png': ['洗耳朵', () => [
    sitting({ x: 96, y: 180 }), head({ x: 98, y: 114, s: .92, r: -8, eyes: 'closed', look: [-8, 4] }),
    T.swab({ x: 140, y: 80, r: -27, s: .86 }), hand({ x: 200, y: 49, r: -27 })]],
  'cat_cleanfeet.png': ['剔脚毛', () => [
    sitting({ x: 76, y: 172 }), head({ x: 88, y: 92, s: .86, ears: .1, eyes: 'wide', mouth: 'o', look: [16, 8] }),
    palm({ x: 160, y: 196, s: 1.06, hairy: true }), T.trimmer({ x: 178, y: 146, r: -64, s: .92 }), hand({ x: 206, y: 92, r: -64 })]],
}

const cleaning: Group['pictures'] = {
  'cat_litter.png': ['换猫砂', () => [
    sitting({ x: 86, y: 164, s: .9 }), head({ x: 88, y: 112, s: .88, r: -4, ears: -.2, eyes: 'wide', mouth: 'open', look: [14, -2] }),
    solid([path('M152 94L174 114L182 200L150 200Z'), path('M24 206Q42 186 92 190Q126 192 146 178Q166 166 190 178Q228 190 232 206L232 218L24 218Z')], C.sand),
    T.sandBag({ x: 167, y: 102, r: 38, s: .9 }), T.tray({ x: 10, y: 204, w: 236 }), paw({ x: 56, y: 202 }), paw({ x: 104, y: 202 })]],
  'cat_disinfect.png': ['消毒', () => [
    sitting({ x: 162, y: 172 }), head({ x: 160, y: 84, s: .94, r: 4, eyes: 'firm', mouth: 'smirk', look: [-14, 2] }),
    T.sprayer({ x: 92, y: 178 }), T.mist({ x: 42, y: 112 }), paw({ x: 128, y: 180, r: 60 })]],
  'cat_washdishes.png': ['洗碗', () => [
    head({ x: 128, y: 84, eyes: 'happy', mouth: 'open' }), T.foam([58, 160, 26, 20], [96, 152, 24, 20], [166, 152, 28, 22], [200, 162, 24, 18]),
    T.bowl({ x: 128, y: 176 }), T.sponge({ x: 128, y: 158, r: -8 }), paw({ x: 112, y: 146 }), T.bubble({ x: 26, y: 132 }), T.bubble({ x: 230, y: 122, s: 1.2 }), T.bubble({ x: 222, y: 92, s: .7 })]],
  'cat_washlitterbox.png': ['洗猫砂盆', () => [
    sitting({ x: 84, y: 168, s: .9 }), head({ x: 92, y: 106, s: .88, r: -4, ears: .2, eyes: 'dot', look: [14, 0] }),
    T.shower({ x: 178, y: 84 }), T.foam([40, 200, 22, 18], [80, 196, 30, 20], [124, 198, 26, 18], [170, 188, 34, 24], [212, 198, 24, 18]),
    T.tray({ x: 10, y: 204, w: 236 }), T.brush({ x: 100, y: 176, s: .9 }), paw({ x: 100, y: 158 })]],
  'cat_filter.png': ['换滤芯', () => [
    head({ x: 128, y: 74, s: .96, ears: -.2, eyes: 'wide', look: [8, -6] }),
    T.filter({ x: 128, y: 180 }), paw({ x: 62, y: 150, r: 12 }), paw({ x: 194, y: 150, r: -12 }), T.drop({ x: 226, y: 68, s: 1.2 })]],
  'cat_desiccant.png': ['换干燥剂', () => [
    tail('M60 226Q14 226 26 176'), sitting({ x: 104, y: 170 }), head({ x: 104, y: 80, s: .96, r: -5, look: [12, 2] }),
    T.sachet({ x: 184, y: 174, r: 8 }), paw({ x: 134, y: 182, r: -62 })]],
}

const reports: Group['pictures'] = {
  'week_report.png': ['周报', () => [head({ x: 128, y: 78, s: .96, eyes: 'happy' }), T.weekSheet({ x: 128, y: 176 }), paw({ x: 62, y: 112 }), paw({ x: 194, y: 112 })]],
  'month_report.png': ['月报', () => [head({ x: 126, y: 72, s: .96, eyes: 'wide', look: [0, 2] }), T.monthSheet({ x: 128, y: 174 }), paw({ x: 60, y: 112 }), paw({ x: 196, y: 112 })]],
}

export default [{ folder: 'appimages/index', pixels: 240, pictures: { ...daily, ...health, ...grooming, ...cleaning, ...reports } }] satisfies Group[] as Group[]
