// The grid of the page about oneself, and the dialogs of a family.
import { head } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { line, oval, solid } from '../pen'
import { house, star } from '../things'
import { calculator, gift, pin, stamp } from '../things/places'

const middle = { x: 128, y: 128 }
const add = () =>
  solid(oval(206, 200, 42), C.mint, { on: line('M186 200L226 200M206 180L206 220', { w: 12, c: '#fff' }) })

export default [
  {
    folder: 'appimages/center',
    pixels: 96,
    pen: 1.15,
    pictures: {
      'house.svg': ['家庭', () => house({ x: 128, y: 132 })],
      'calculator.svg': ['记账', () => calculator(middle)],
      'gift.svg': ['礼品', () => gift({ x: 128, y: 134 })],
      'star.svg': ['社区', () => star({ x: 128, y: 136 })],
      'paw.svg': ['邀请好友', () => stamp(middle)],
      'map-pin.svg': ['地址', () => pin({ x: 128, y: 132 })],
    },
  },
  {
    folder: 'icons',
    pixels: 180,
    pictures: {
      'family.create.png': ['创建家庭', () => [house({ x: 122, y: 126 }), add()]],
      'family.invite.png': ['邀请成员', () => [head({ x: 120, y: 116, s: 1.25, eyes: 'happy', mouth: 'open' }), add()]],
    },
  },
] satisfies Group[]
