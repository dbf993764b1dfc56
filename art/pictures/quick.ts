// The quick actions of the home page, and the same places on the page about oneself.
import type { Group } from '../group'
import * as T from '../things'
import { doctor } from './portraits'

const middle = { x: 128, y: 128 }

export default [
  {
    folder: 'appimages/index',
    pixels: 132,
    pen: 1.15,
    pictures: {
      'alert.index.png': ['提醒', () => T.clock(middle)],
      'account.index.png': ['记账', () => [T.notebook({ x: 128, y: 124 }), T.money({ x: 182, y: 186 })]],
      'ai.doctor.index.png': ['AI问诊', () => doctor()],
      'addfriend.index.png': ['邀请好友', () => T.invitation(middle)],
      'family.index.png': ['家庭', () => T.house({ x: 128, y: 132 })],
      'lottery.index.png': ['扭蛋机', () => T.machine({ x: 128, y: 130 })],
      'feed.index.png': ['社区', () => T.talk(middle)],
      'discover.index.png': ['发现', () => T.compass(middle)],
    },
  },
  {
    folder: 'appimages/index',
    pixels: 72,
    pen: 1.8,
    pictures: { 'star.png': ['标题', () => T.star({ x: 128, y: 136 })] },
  },
] satisfies Group[] as Group[]
