// Faces: of pets without a photo, and of the assistant.
import { head, paw } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { coin } from '../pen'
import * as T from '../things'

export const doctor = () => [
  T.coat({ x: 126, y: 134 }), T.stethoscope({ x: 126, y: 138 }), head({ x: 126, y: 80, mouth: 'open' }), T.chestPiece({ x: 204, y: 180 }), paw({ x: 206, y: 214, r: 176 })]

export default [{
  folder: 'images', pixels: 288, pictures: {
    'cat_avatar_boy.png': ['默认头像 弟弟', () => coin('#c4dcff', [
      T.jumper({ x: 128, y: 176, tone: C.blue }), head({ x: 128, y: 116, s: 1.06 }), T.bow({ x: 128, y: 198, s: 1.1, tone: C.yellow })])],
    'cat_avatar_girl.png': ['默认头像 妹妹', () => coin('#ffccd7', [
      T.jumper({ x: 128, y: 176, tone: C.pink }), T.collar({ x: 128, y: 184 }), head({ x: 128, y: 116, s: 1.06 }), T.heart({ x: 88, y: 90, r: -16 })])],
    'doctor_cat.png': ['猫医生', doctor],
  },
}] satisfies Group[]
