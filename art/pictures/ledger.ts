// The account book: what money goes to, and its three tabs.
import type { Group } from '../group'
import { symbol } from '../symbols'
import * as T from '../things'

const middle = { x: 128, y: 128 }

export default [
  {
    folder: 'images/account',
    pixels: 132,
    pictures: {
      'food.png': ['食品', () => T.can({ x: 128, y: 118 })],
      'care.png': ['保健', () => T.bottle(middle)],
      'wash.png': ['洗护', () => T.shampoo(middle)],
      'use.png': ['用品', () => T.basket(middle)],
      'treat.png': ['医疗', () => T.kit(middle)],
      'others.png': ['其他', () => T.purse({ x: 128, y: 118 })],
      'newtype.png': ['新类别', () => T.tag(middle)],
    },
  },
  {
    folder: 'images/account',
    pixels: 72,
    colours: 24,
    pictures: {
      'tab.book.png': ['明细', () => symbol('notebook-fill', 'accent')],
      'tab.chart.png': ['统计', () => symbol('chart-pie-slice-fill', 'accent')],
      'tab.type.png': ['类别', () => symbol('squares-four-fill', 'accent')],
    },
  },
] satisfies Group[] as Group[]
