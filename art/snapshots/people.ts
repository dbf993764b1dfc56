// What the household's owner shows of herself, and what she sends to the assistant.
import { head, sitting, tail } from '../cat'
import { C } from '../colours'
import type { Group } from '../group'
import { at, box, flat, oval, path } from '../pen'
import * as T from '../things'

export default [
  {
    folder: 'account/photos',
    pixels: 480,
    pictures: {
      'owner.jpg': [
        '布丁妈妈的头像',
        () => [
          flat(box(0, 0, 256, 256), '#e6dcf3'),
          flat(path('M150 0H232L150 256H40Z'), '#f5effc'),
          flat(oval(128, 262, 150, 54), '#f8d9e3'),
          sitting({ x: 128, y: 238, s: 1.14 }),
          head({ x: 128, y: 132, s: 1.1, r: -6, eyes: 'closed' }),
          T.flower({ x: 70, y: 72, r: -10 }),
        ],
      ],
    },
  },
  {
    // Wide, so that the words around it keep their room.
    folder: 'assistant/photos',
    pixels: 1080,
    box: [360, 240],
    pen: 0.72,
    pictures: {
      'new-food.jpg': [
        '新猫粮，不肯吃',
        () =>
          at({ y: -10 }, () => [
            flat(box(0, 0, 360, 270), '#fdeedb'),
            flat(path('M226 0H322L214 178H96Z'), '#fff8ee'),
            flat(box(0, 178, 360, 92), '#e9cfae'),
            flat(oval(182, 224, 168, 34), '#f7e3c8'),
            at({ x: 66, y: 120, s: 0.66 }, () => T.foodBag(C.mint, T.fish({ x: -4, y: 6, s: 1.4, fill: C.mint[1] }))),
            tail('M306 208Q344 208 334 162'),
            sitting({ x: 262, y: 146, s: 0.96 }),
            head({ x: 264, y: 80, s: 0.84, r: 4, ears: 0.7, eyes: 'half', mouth: 'frown', look: [22, -4] }),
            at({ x: 146, y: 184, s: 0.7 }, () => [T.kibble({ y: -22 }), T.bowl({})]),
          ]),
      ],
    },
  },
] satisfies Group[] as Group[]
