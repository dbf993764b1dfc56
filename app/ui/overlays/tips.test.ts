import { expect, test } from 'vitest'
import { holeAround, placeTip } from './tips'

const frame = { width: 375, height: 667 }

test.each([
  ['below something high up', { left: 150, top: 94, width: 75, height: 60 }, { above: false, left: 47.5, arrow: 140 }],
  ['above something low', { left: 150, top: 494, width: 75, height: 72 }, { above: true, left: 47.5, arrow: 140 }],
  ['inside the right edge', { left: 330, top: 94, width: 40, height: 40 }, { above: false, left: 83, arrow: 262 }],
  ['inside the left edge', { left: 0, top: 94, width: 20, height: 40 }, { above: false, left: 12, arrow: 18 }],
])('a tip stands %s', (_, target, place) => {
  expect(placeTip(target, frame, 280)).toEqual(place)
})

test('a hole starts inside the frame, and there is none around nothing', () => {
  expect(holeAround({ left: 4, top: 4, width: 40, height: 40 }, 8)).toMatchObject({ left: 0, top: 0 })
  expect(holeAround({ left: 4, top: 4, width: 0, height: 40 }, 8)).toBeUndefined()
})
